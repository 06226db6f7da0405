/*
 * Turns a fight from the server, or a report in JSON, into a BattleResList in which the player is
 * camp 1, whichever side he fought on. A report is first filled into the same kind of message, so
 * FightReader reads both; tellValues then adds the heroes' values straight from the JSON. Whether
 * the sides are turned is settled before reading starts, and campOf and sideOf translate between
 * the message's sides and the camps. Unknown sides, unknown seats and two heroes on one seat end
 * the reading with an exception.
 */
#include "game/battle/BattleReader.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "game/adviser/ArmyAdviserModel.h"
#include "game/arena/ArenaModel.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/core/Cell.h"
#include "game/core/Json.h"
#include "game/core/Split.h"
#include "game/hero/HeroModel.h"
#include "game/player/UserModel.h"
#include "game/training/WorldBossModel.h"
#include "proto/Battle.h"
#include "proto/Messages.h"

namespace {

constexpr int SEATS = 16;

// "name,sex,level"; a stronghold is its id alone.
struct OwnerText {
  // "hero7,1,30" has three parts and is a player, "1204" has one and is a stronghold. isPlayer is
  // set before the body pads the parts to three, so the padding does not change it, and parts 0 to
  // 2 can be read in either case.
  explicit OwnerText(std::string_view text) : parts(split(text, ',')), isPlayer(parts.size() > 1) {
    parts.resize(std::max<size_t>(3, parts.size()));
  }
  // Views into the text given, which has to outlive them.
  std::vector<std::string_view> parts;
  bool isPlayer;
};

// Sides count from 1. A half that is missing reads as an empty one, so a shorter text is no error.
template <class Part>
Part half(const std::vector<Part>& halves, int side) {
  return side <= static_cast<int>(halves.size()) ? halves[static_cast<size_t>(side) - 1] : Part();
}

class FightReader {
 public:
  // The message is kept by reference and has to live until read is done.
  FightReader(const msg::OnceBattleRes& message, int battleType, bool turned)
      : message_(message), turned_(turned) {
    fight_.battleType = battleType;
    fight_.isDefence = turned;
  }

  // To be called once, as it gives fight_ away. The camps come first because decide needs the
  // survivors they leave.
  BattleResList read() {
    for (int camp : {1, 2}) {
      // Turned, camp 1 reads eh and ehre, and camp 2 reads mh and mhre.
      const bool first = (camp == 1) != turned_;
      readCamp(camp, first ? message_.mh() : message_.eh(), first ? message_.mhre() : message_.ehre());
    }
    for (const msg::BattleResult& action : message_.bre()) readAction(action);
    for (const msg::Commander& cast : message_.com())
      fight_.casts.push_back(
          {cast.rd(), campOf(cast.sd()), cast.sid(), results(cast.sre()), results(cast.sex())});
    decide();
    return std::move(fight_);
  }

 private:
  int campOf(int side) const {
    if (side != 1 && side != 2) throw std::runtime_error("a fight has no side " + std::to_string(side));
    // 3 - 1 is 2 and 3 - 2 is 1, so turning twice gives the same side back.
    return turned_ ? 3 - side : side;
  }
  BattleSeat seatOf(int side, int position) const {
    if (position < 0 || position >= SEATS)
      throw std::runtime_error("a field has no seat " + std::to_string(position));
    // The message counts positions from 0 to 15, seats go from 1 to 16.
    return {campOf(side), position + 1};
  }
  int sideOf(int camp) const { return turned_ ? 3 - camp : camp; }

  using Heroes = google::protobuf::RepeatedPtrField<msg::Hero>;
  // seatOf expects a side, so the camp is turned back into one first; the two turns cancel out and
  // the hero stands in the camp given.
  BattleHeroVo heroOf(int camp, const msg::Hero& hero) const {
    // std::clamp needs an upper bound that is not below the lower one, so a negative maximum
    // becomes 0 first.
    const int most = std::max(0, hero.mhp());
    return {.id = hero.id(),
            .at = seatOf(sideOf(camp), hero.pos()),
            .health = std::clamp(hero.hp(), 0, most),
            .maxHealth = most,
            .rage = std::max(0, hero.rg()),
            .heroInfo = getHeroInfo(hero.id())};
  }

  void readCamp(int camp, const Heroes& atStart, const Heroes& atEnd) {
    BattleResultVo& summary = camp == 1 ? fight_.mine : fight_.enemy;
    for (const msg::Hero& hero : atStart) {
      const BattleHeroVo read = heroOf(camp, hero);
      // Asked before the hero is added, or he would be found on his own seat.
      if (fight_.hero(read.at)) throw std::runtime_error("two heroes stand on " + read.at.key());
      fight_.heroes.push_back(read);
      summary.currentHP += read.health;
      summary.totalHP += read.maxHealth;
    }
    // Counted from the total, not from the health at the start: of 1000, with survivors holding
    // 300 and 200, the loss is 500, including what was already missing before the fight.
    summary.lossHP = summary.totalHP;
    for (const msg::Hero& hero : atEnd) {
      fight_.survivors.push_back(heroOf(camp, hero));
      summary.lossHP -= fight_.survivors.back().health;
    }
    readOwner(camp, summary);
    readAdviser(camp);
  }

  void readOwner(int camp, BattleResultVo& summary) const {
    const OwnerText owner(sideOf(camp) == 1 ? message_.mn() : message_.en());
    // fv holds both sides' values with a comma between them. From "120,95" a turned fight gives
    // camp 1 the 95.
    summary.aggressiveValue = Cell(half(split(message_.fv(), ','), sideOf(camp)));
    // Camp 1 is read as a player even if its text has a single part; sex is then empty.
    if (camp == 1 || owner.isPlayer) {
      summary.name = owner.parts[0];
      summary.sex = owner.parts[1];
      summary.level = Cell(owner.parts[2]);
    } else {
      summary.strongholdId = Cell(owner.parts[0]);
    }
  }

  // "51|5,4,2,3,1:0"
  void readAdviser(int camp) {
    // In the example side 1 has an adviser of level 51 with five skills, in the order listed, and
    // side 2 has level 0, which means none.
    const auto parts = split(half(split(message_.cl(), ':'), sideOf(camp)), '|');
    const int level = parts.empty() ? 0 : int{Cell(parts[0])};
    if (level <= 0) return;
    BattleMainArmyadviserMCVo adviser{camp, level, table<ArmyAdviserLevelInfo>().find(level), {}};
    // An id without an entry in the table is passed over, and the rest keep their order.
    for (const int id : Listed<int>(Cell(parts.size() > 1 ? parts[1] : "")))
      if (const auto* skill = table<ArmyAdviserSkillInfo>().find(id)) adviser.skills.push_back(skill);
    fight_.advisers.push_back(std::move(adviser));
  }

  template <class Results>
  std::vector<BattleSkillVo> results(const Results& messages) const {
    std::vector<BattleSkillVo> read;
    for (const msg::SkillResult& result : messages)
      read.push_back({seatOf(result.sd(), result.pos()), result.t(), result.rg(), result.hp(), result.bid(),
                      result.sts(), result.rd()});
    return read;
  }

  template <class Hits>
  std::vector<BattleAttackResultVo> hits(const Hits& messages, int round, int camp) {
    std::vector<BattleAttackResultVo> read;
    for (const msg::AttackResult& hit : messages) {
      // hits_ runs on through the whole fight, so no two keys are alike: the fight's second hit,
      // struck in round 1 by camp 2, is "1_2_2".
      const std::string key =
          std::to_string(round) + "_" + std::to_string(++hits_) + "_" + std::to_string(camp);
      // Only the seat is wanted here; side 1 just lets seatOf check the position and add 1.
      read.push_back({hit.sid(), key, seatOf(1, hit.did()).seat, results(hit.sre()), results(hit.sex()),
                      results(hit.spe())});
    }
    return read;
  }

  void readAction(const msg::BattleResult& action) {
    BattleVo read{action.rd(), seatOf(action.sd(), action.aid()), action.rg(), action.poi(), {}, {}};
    read.attacks = hits(action.atk(), read.round, read.actor.camp);
    // The strikes are dealt by the camp opposite the actor's. They are read after the attacks, so
    // their numbers follow on.
    read.strikes = hits(action.ste(), read.round, read.actor.otherCamp());
    fight_.actions.push_back(std::move(read));
  }

  // A camp stands if the message lists a hero of it at the end, whatever health he has. Both
  // standing is a draw and camp 2 alone a win for the enemy; if camp 2 has nobody left, whoIsWin
  // keeps its initial value.
  void decide() {
    auto stands = [this](int camp) {
      return std::ranges::any_of(fight_.survivors, [&](const auto& hero) { return hero.at.camp == camp; });
    };
    if (stands(2)) fight_.whoIsWin = stands(1) ? BattleResList::Draw : BattleResList::Enemy;
  }

  const msg::OnceBattleRes& message_;
  const bool turned_;
  int hits_ = 0;  // so far, strikes included
  BattleResList fight_;
};

// The player stands on side 2 when somebody has attacked him.
bool isAttacked(const msg::OnceBattleRes& message) {
  const std::string& player = user().name;
  const OwnerText defender(message.en());
  // When both sides bear the player's name he counts as the attacker, and nothing is turned.
  return defender.isPlayer && defender.parts[0] == player && OwnerText(message.mn()).parts[0] != player;
}

// Key for key. What is missing is 0, empty or none.
void fill(Message& message, const Json& object) {
  if (!object.is_object()) throw std::runtime_error("a report has no " + message.GetTypeName());
  const auto* reflection = message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const auto* field = message.GetDescriptor()->field(i);
    const auto value = object.find(field->name());
    if (value == object.end()) continue;
    // A repeated field has to hold messages, and any other a string or an int32, because these are
    // the only kinds of setter used here. Each element fills a new message of its own, in order.
    if (field->is_repeated()) {
      for (const Json& element : *value) fill(*reflection->AddMessage(&message, field), element);
    } else if (field->cpp_type() == field->CPPTYPE_STRING) {
      reflection->SetString(&message, field, textIn(object, field->name()));
    } else {
      using Limits = std::numeric_limits<int32_t>;
      const int64_t number = numberIn(object, field->name());
      // A number too large for the field stops at the limit: 3000000000 becomes 2147483647 instead
      // of wrapping round to a negative one.
      reflection->SetInt32(&message, field,
                           static_cast<int32_t>(std::clamp<int64_t>(number, Limits::min(), Limits::max())));
    }
  }
}

// Keeps the JSON beside the message made from it, as read takes values from both.
struct Report {
  explicit Report(std::string_view json) : object(readJson(json)) { fill(message, object); }
  Json object;
  msg::OnceBattleRes message;
};

// A rate that is missing or not a number counts as 0, so the report can still be read.
double rateIn(const Json& object, const char* key) {
  const auto value = object.find(key);
  return value != object.end() && value->is_number() ? value->get<double>() : 0;
}

void tellValues(BattleHeroVo& hero, const Json& told) {
  constexpr std::pair<const char*, int BattleHeroVo::*> NUMBERS[] = {
      {"str", &BattleHeroVo::str}, {"cmd", &BattleHeroVo::cmd}, {"inte", &BattleHeroVo::inte},
      {"bP", &BattleHeroVo::bP},   {"atk", &BattleHeroVo::atk}, {"dfs", &BattleHeroVo::dfs},
      {"mp", &BattleHeroVo::mp},   {"hi", &BattleHeroVo::hi},   {"ti", &BattleHeroVo::ti}};
  constexpr std::pair<const char*, double BattleHeroVo::*> RATES[] = {
      {"h", &BattleHeroVo::h},   {"e", &BattleHeroVo::e},   {"c", &BattleHeroVo::c},
      {"ac", &BattleHeroVo::ac}, {"pv", &BattleHeroVo::pv}, {"sv", &BattleHeroVo::sv}};
  for (const auto& [key, value] : NUMBERS) hero.*value = static_cast<int>(numberIn(told, key));
  for (const auto& [key, value] : RATES) hero.*value = rateIn(told, key);
}

// The heroes stand in the report's order, the player's before the others.
BattleResList read(const Report& report, bool turned) {
  BattleResList fight = FightReader(report.message, report.message.bt(), turned).read();
  // One iterator runs through both camps and moves on by one for each hero told. So mH and eH must
  // match the message's heroes in number and order, and the turned case must start with eH, as
  // readCamp did.
  auto hero = fight.heroes.begin();
  for (const char* key : {turned ? "eH" : "mH", turned ? "mH" : "eH"})
    if (const auto heroes = report.object.find(key); heroes != report.object.end())
      for (const Json& told : *heroes) tellValues(*hero++, told);
  return fight;
}

template <class Map, class Point>
Fight strongholdOn(int pointId) {
  // An unknown point gives an empty place rather than an error.
  const Point* point = table<Point>().find(pointId);
  if (!point) return {};
  Fight place{.strongholdName = point->pointName, .pointLevel = point->pointLevel};
  for (const Map& map : table<Map>())
    if (std::ranges::count(map.allPoint, pointId)) place.battleMapUrl = map.battleSceneRes;
  return place;
}

Fight placeOf(const BattleResList& report) {
  const int stronghold = report.enemy.strongholdId;
  switch (report.battleType) {
    case BattleType::Storyline:
      return strongholdOn<StorylineMapInfo, StorylinePointInfo>(stronghold);
    case BattleType::Challenge:
      return strongholdOn<ChallengeMapInfo, ChallengePointInfo>(stronghold);
    case BattleType::Arena:
      return {.battleMapUrl = ARENA_FIELD};
  }
  return {};  // open country
}

}  // namespace

BattleResList readFight(const msg::OnceBattleRes& message, int battleType) {
  BattleResList fight = FightReader(message, battleType, isAttacked(message)).read();
  // Replaces whatever level readOwner has found for the enemy.
  if (battleType == BattleType::WorldBoss) fight.enemy.level = model<WorldBossModel>().bossLv;
  return fight;
}

BattleResList readReport(std::string_view json) {
  const Report report(json);
  BattleResList fight = read(report, isAttacked(report.message));
  fight.isReport = true;
  // Comes after reading, since it needs the battle type and the strongholdId that readOwner has
  // set.
  fight.place = placeOf(fight);
  return fight;
}

BattleResList readFirstBattle(std::string_view json) {
  BattleResList fight = read(Report(json), false);
  fight.isFirst = true;
  // The owner named in the text gives way to the present player, who is camp 1 because nothing is
  // turned here.
  fight.mine.name = user().name;
  fight.mine.sex = user().sex;
  fight.mine.level = user().level;
  return fight;
}
