/*
 * Each handler takes one message from the server, writes it into a model and then emits an event,
 * so listeners find the new state in place. A message that lists heroes clears the old entries
 * first, while one about a single hero puts just his entry and names him in the event.
 */
#include "game/core/Json.h"
#include "game/growth/BookModel.h"
#include "game/growth/DanceSoulModel.h"
#include "game/growth/HeroTrainModel.h"
#include "game/net/Handles.h"
#include "game/ui/Badges.h"
#include "proto/Souls.h"
#include "proto/hero.pb.h"
#include "proto/home.pb.h"

namespace {

const Handles<msg::BookResMsg> book{[](const msg::BookResMsg& message) {
  BookModel& book = model<BookModel>();
  book.bookSkillIds.assign(message.skillids().begin(), message.skillids().end());
  book.bookProperties.assign(message.properties().begin(), message.properties().end());
  book.currentNowId = message.nowid();
  emit(BookDataUpdate{});
  refreshBadge(BOOK);
}};

// The message has a field of its own for each bonus, so this list ties the fields to soul ids. A
// bonus whose soul isn't in the model is dropped.
void tellBonuses(const msg::BookUpgradeResMsg& message) {
  const std::pair<int, double> bonuses[] = {
      {WarSoul::Troops, message.hp()},        {WarSoul::Tenacity, message.tenacity()},
      {WarSoul::Defence, message.dfs()},      {WarSoul::Crit, message.crit()},
      {WarSoul::NoCrit, message.avoidcrit()}, {WarSoul::Attack, message.atk()},
      {WarSoul::Magic, message.mp()},         {WarSoul::Heroic, message.heroic()}};
  for (const auto& [id, bonus] : bonuses)
    if (DanceSoulTypeVo* soul = model<DanceSoulModel>().getVo(id)) soul->value = bonus;
}

// The board lets one or two souls grow before the player's eyes; otherwise it shows the result.
const Handles<msg::BookUpgradeResMsg> warSouls{[](const msg::BookUpgradeResMsg& message) {
  std::vector<DanceSoulLvUp> changed;
  for (const msg::BookPro& told : message.souls()) {
    DanceSoulTypeVo* soul = model<DanceSoulModel>().getVo(told.id());
    if (!soul) continue;
    // This has to come before lv and exp are overwritten, or no soul would count as changed.
    if (soul->lv != told.level() || soul->exp != told.exp())
      changed.push_back({told.id(), told.level(), told.exp()});
    soul->lv = told.level();
    soul->exp = told.exp();
  }
  // The bonuses go in before the events, whose listeners read the model.
  tellBonuses(message);
  // Two changed souls give two DanceSoulLvUp, three give a single DanceSoulServerRes. No change
  // gives that one too, as the bonuses may still have moved.
  if (changed.empty() || changed.size() > 2) return emit(DanceSoulServerRes{});
  for (const DanceSoulLvUp& soul : changed) emit(soul);
}};

// Starts from an empty HeroTrainVo, so a line that the message leaves out is missing from the
// result.
HeroTrainVo trainingOf(const msg::HtHeroResMsg& message) {
  HeroTrainVo hero;
  for (const msg::HtProperty& property : message.properties())
    hero.properties[property.type()] = property.value();
  for (const msg::HtLine& line : message.lines()) hero.lines[line.line()] = line.level();
  return hero;
}

const Handles<msg::HeroTrainResMsg> training{[](const msg::HeroTrainResMsg& message) {
  auto& heroes = model<HeroTrainModel>().heroList;
  heroes.clear();
  for (const msg::HtHeroResMsg& hero : message.heros()) heroes.put(hero.heroid(), trainingOf(hero));
  emit(HeroTrainTold{});
}};

const Handles<msg::HtHeroResMsg> trained{[](const msg::HtHeroResMsg& message) {
  model<HeroTrainModel>().heroList.put(message.heroid(), trainingOf(message));
  emit(HeroTrainUpdate{message.heroid()});
}};

HeroUpgradeVo questsOf(const msg::HuDetailResMsg& message) {
  // The number of entries in detail is also the index of the next quest: with two entries, quests
  // 0 and 1 are done.
  HeroUpgradeVo quests{.done = readJson(message.detail()).size()};
  for (const Json& quest : readJson(message.quests()))
    if (quest.is_number_integer()) quests.questsList.push_back(quest);
  return quests;
}

const Handles<msg::HeroUpgradeResMsg> quests{[](const msg::HeroUpgradeResMsg& message) {
  auto& heroes = model<HeroTrainModel>().heroUpgradeHash;
  heroes.clear();
  for (const msg::HuDetailResMsg& hero : message.list()) heroes.put(hero.heroid(), questsOf(hero));
  emit(HeroTrainTold{});
}};

const Handles<msg::HuDetailResMsg> questDone{[](const msg::HuDetailResMsg& message) {
  model<HeroTrainModel>().heroUpgradeHash.put(message.heroid(), questsOf(message));
  emit(HeroDegreeUpdate{message.heroid()});
}};

}  // namespace
