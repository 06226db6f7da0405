#include "engine/scene/Stage.h"
#include "game/formation/FormationModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/Received.h"
#include "game/net/Handles.h"
#include "game/net/News.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"
#include "proto/Ask.h"

namespace {

void sumUpLineUp() {
  UserVo& user = model<UserModel>().userVo;
  user.fightForce = 0;
  user.firstFightValue = 0;
  for (const HeroVo* hero : model<HeroModel>().getUpFormation()) {
    user.fightForce += hero->combatPower;
    user.firstFightValue += hero->firstValue;
  }
}

// Who is told without his training has not lost it.
void put(const msg::HeroInfoResMsg& message) {
  HeroVo hero = heroOf(message);
  const HeroVo* known = message.has_train() ? nullptr : model<HeroModel>().getHeroVo(hero.id);
  if (known) {
    hero.trainLevel = known->trainLevel;
    hero.star = known->star;
  }
  model<HeroModel>().putHero(hero);
}

void tellOfRoster() {
  sumUpLineUp();
  emit(UpdatePower{});
  emit(UpdateUpStarInfo{});
  refreshBadge(EQUIPMENT);
  refreshBadge(HERO_UP_STAR);
}

void removeAll(const std::vector<int64_t>& gone) {
  for (const int64_t id : gone) model<HeroModel>().forget(static_cast<int>(id));
  tellOfRoster();
}

const Handles<msg::HeroListResMsg> heroes{[](const msg::HeroListResMsg& message) {
  HeroModel& heroes = model<HeroModel>();
  heroes.rollCall.hear(heroes.getHeroList(), message.hero(), &msg::HeroInfoResMsg::id, removeAll);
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
  stage().steadyClock().after(model<HeroModel>(), 100ms, [heroId = message.heroid(), star = message.star()] {
    emit(PlayUpStarInfoCartoon{heroId, star});
  });
}};

}  // namespace
