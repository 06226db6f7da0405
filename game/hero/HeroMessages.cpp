/*
 * Takes the server's messages about heroes into HeroModel, or passes them on as events for the
 * views. Lists and departures change the model, while grants and new stars are only announced.
 */
#include "engine/scene/Stage.h"
#include "game/hero/HeroModel.h"
#include "game/hero/Received.h"
#include "game/net/Handles.h"
#include "game/net/News.h"
#include "game/net/WholeList.h"
#include "proto/Ask.h"

namespace {

// Who is told without his training has not lost it.
void put(const msg::HeroInfoResMsg& message) {
  HeroVo hero = heroOf(message);
  // A hero known at star 3 keeps that star if the message has no training. One who is not known
  // yet stays as heroOf() made him.
  const HeroVo* known = message.has_train() ? nullptr : model<HeroModel>().getHeroVo(hero.id);
  if (known) {
    hero.trainLevel = known->trainLevel;
    hero.star = known->star;
  }
  model<HeroModel>().putHero(hero);
}

void tellOfRoster() {
  model<HeroModel>().sumUpLineUp();
  emit(UpdateUpStarInfo{});
}

// Forgets those who are gone, puts the rest, and sums up once at the end, so that listeners meet
// the finished roster.
const Handles<msg::HeroListResMsg> heroes{[](const msg::HeroListResMsg& message) {
  HeroModel& heroes = model<HeroModel>();
  for (const int64_t id : goneFrom(heroes.getHeroList(), message, message.hero(), &msg::HeroInfoResMsg::id))
    heroes.forget(static_cast<int>(id));
  for (const msg::HeroInfoResMsg& hero : message.hero()) put(hero);
  tellOfRoster();
}};

const Handles<msg::HeroResMsg> newHero{
    [](const msg::HeroResMsg& message) { emit(HeroGranted{message.heroid()}); }};

const News heroGranted(Told::HeroGranted,
                       [](const msg::IntResMsg& news) { emit(HeroGranted{numberOf(news, 0)}); });

const News heroLeft(Told::HeroLeft,
                    [](const msg::IntResMsg& news) { model<HeroModel>().removeHeroItem(numberOf(news, 0)); });

// The hero's new values follow the answer: whoever shows the new star wants them too.
const Handles<msg::HeroStarResMsg> star{[](const msg::HeroStarResMsg& message) {
  // Waits 100 ms and carries copies, since the message itself may be gone by then.
  stage().steadyClock().after(model<HeroModel>(), 100ms, [heroId = message.heroid(), star = message.star()] {
    emit(PlayUpStarInfoCartoon{heroId, star});
  });
}};

}  // namespace
