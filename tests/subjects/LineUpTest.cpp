/*
 * Feeds formation and hero messages into the shared models and checks what follows for the
 * fighting force, the draft of a line-up, the tips and the choice of a target. A line-up is a
 * comma-separated text of up to sixteen seats: a hero's id, 0 for an open empty seat, -1 for a
 * closed one. Lists go in through handle(), a LineUpDraft built afterwards holds the player's
 * unsaved moves, and addTo() writes them into a battle request. Formations and heroes come in
 * separate messages, so tests that need both handle both first.
 */
#include "game/formation/FormationModel.h"
#include "game/formation/FormationTarget.h"
#include "game/formation/FormationTips.h"
#include "game/formation/LineUpDraft.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"
#include "proto/Heroes.h"
#include "proto/battle.pb.h"
#include "proto/formation.pb.h"
#include "proto/hero.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

// Counted from 1, seat 1 holds 900 and seat 6 holds hero 12; seats 2 and 5 are open and empty, the
// other twelve closed.
constexpr auto SAVED = "900,0,-1,-1,0,12,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1";

class LineUpTest : public Playing {
 protected:
  FormationModel& formations = model<FormationModel>();

  // Ids follow the order of the texts from 1, and formation 1 is the current one, so the first
  // text is the line-up in use. It needs at least one text for that id to exist.
  static msg::ZhenfaResMsg saved(const std::vector<std::string>& lineUps) {
    msg::ZhenfaResMsg message;
    message.set_currentlyzhenfaid(1);
    message.set_roleheroid(table<HeroAllSkillInfo>()[0].roleId);
    message.set_roleskillid(table<HeroAllSkillInfo>()[0].skillId);
    for (const std::string& lineUp : lineUps) {
      msg::Zhenfa& formation = *message.add_list();
      formation.set_id(message.list_size());
      formation.set_position(lineUp);
    }
    return message;
  }

  // The powers differ so that a sum tells who was counted: 120 + 80 = 200 with hero 12, 120 + 999
  // = 1119 with hero 13. The second number of the train text is what arrives as the star.
  static msg::HeroListResMsg heroes() {
    msg::HeroListResMsg message;
    for (const auto& [id, power] : {std::pair{ROLE_HERO, 120}, {12, 80}, {13, 999}}) {
      msg::HeroInfoResMsg& hero = *message.add_hero();
      hero.set_id(id);
      hero.set_combatpower(power);
      hero.set_train("[3,2]");
    }
    return message;
  }
};

}  // namespace

TEST_F(LineUpTest, onlyThoseWhoStandInItCount) {
  note<UpdatePower, UpdateUpStarInfo>();
  handle(saved({SAVED}));
  handle(heroes());
  EXPECT_EQ(model<UserModel>().userVo.fightForce, 200);
  EXPECT_EQ(model<HeroModel>().getHeroVo(12)->star, 2);
  EXPECT_THAT(heard, ElementsAre("UpdatePower", "UpdateUpStarInfo"));

  note<RefreshBadge>();
  handle(saved({"900,13,-1,-1,0,0,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1"}));
  EXPECT_EQ(model<UserModel>().userVo.fightForce, 1119) << "the heroes needn't be told last";
  EXPECT_THAT(heard, Contains("RefreshBadge")) << "whoever has come may have nothing on";
}

TEST_F(LineUpTest, aChangeWaitsUntilItIsSaved) {
  handle(saved({SAVED}));
  handle(heroes());
  LineUpDraft draft;
  EXPECT_FALSE(draft.isChanged());
  draft.place(12, 2);
  EXPECT_EQ(draft.lineUp().text(), "900,12,-1,-1,0,0,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1");
  EXPECT_EQ(formations.getAllFormation().find(1)->text(), SAVED);
  // LineUp and LineUpDraft count seats from 1, so seat 3 is the first -1 in the text. Hero 12 must
  // keep seat 2 and not vanish from the line-up.
  draft.place(12, 3);
  EXPECT_EQ(draft.lineUp().seatOf(12), 2) << "a closed seat takes nobody";
  draft.exchange(1, 2);
  EXPECT_EQ(draft.lineUp().heroOn(1), 12);

  // After the exchange the draft begins with 12,900. Hero 12 is gone from the model by the time
  // the request is written, so his seat goes out as 0 while 900 stays on seat 2.
  model<HeroModel>().removeHeroItem(12);
  msg::BattleReqMsg battle;
  draft.addTo(battle);
  EXPECT_EQ(battle.position(), "0,900,-1,-1,0,0,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1")
      << "whoever has left leaves an open seat";
}

TEST_F(LineUpTest, whoIsPutBackOnHisSeatStandsThere) {
  handle(saved({SAVED}));
  handle(heroes());
  LineUpDraft draft;
  draft.place(13, 6);
  // The draft now equals the saved line-up again, yet the player has decided about seat 6. When a
  // list with 13 on that seat arrives, follow() must keep 12 there.
  draft.place(12, 6);
  handle(saved({"900,0,-1,-1,0,13,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1"}));  // what he has thought better of
  draft.follow();
  msg::BattleReqMsg battle;
  draft.addTo(battle);
  EXPECT_EQ(battle.position(), SAVED);
}

TEST_F(LineUpTest, tellsWhatHasOpenedSinceTheLastList) {
  note<SeatOpened, FormationOpened>();
  handle(saved({SAVED}));
  handle(saved({SAVED}));
  EXPECT_THAT(heard, IsEmpty());
  // Entries that are left out count as closed, so this short text differs from SAVED by the
  // opening of seat 3 alone. The two equal lists before it told nothing.
  handle(saved({"900,0,0,-1,0,12"}));
  EXPECT_THAT(heard, ElementsAre("SeatOpened"));
  // The second formation has seven open seats against five in the first. It is told as a new
  // formation, without another SeatOpened.
  handle(saved({"900,0,0,-1,0,12", "0,0,0,0,0,0,0"}));
  EXPECT_THAT(heard, ElementsAre("SeatOpened", "FormationOpened")) << "which has more seats than the first";
  EXPECT_EQ(formations.newFormationId, 2);
}

TEST_F(LineUpTest, readsWhateverComes) {
  EXPECT_EQ(LineUp::read("").openSeats(), 0);
  EXPECT_EQ(LineUp::read("1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18").openSeats(), 16);
  // Of two seats naming the same hero the later one counts, and occupied seats are open seats too:
  // 12,0,12 gives seat 3 and three open seats.
  const LineUp twice = LineUp::read("12,0,12");
  EXPECT_EQ(twice.seatOf(12), 3);
  EXPECT_EQ(twice.openSeats(), 3);
}

TEST_F(LineUpTest, theRoleIsTheFigureOfItsLeadSkill) {
  handle(saved({SAVED}));
  handle(heroes());
  model<UserModel>().userVo.sex = "w";
  const HeroAllSkillInfo& other = table<HeroAllSkillInfo>()[1];
  // The saved message named the first row of the table; the skill now belongs to the second. The
  // tips must follow the skill for both its name and the initial hp.
  model<UserModel>().userVo.roleSkillId = other.skillId;
  const FormationTipsVo tips = getHeroTips(*model<HeroModel>().getHeroVo(ROLE_HERO));
  EXPECT_EQ(tips.zhanJi, table<SkillInfo>().find(other.skillId)->skillName);
  EXPECT_EQ(tips.bingLi, table<HeroInfo>().find(other.roleId)->initHp);
  EXPECT_EQ(tips.headImageRes, "Face_WZhanShi.png");
}

TEST_F(LineUpTest, anEnemyHasNoneOfThePlayersStars) {
  HeroVo own{.id = 12, .star = 3};
  model<HeroModel>().putHero(own);
  EXPECT_EQ(getHeroTips(own).star, 3);
  EXPECT_EQ(getEnemyTips({.heroId = own.id}, 1).star, 0);
}

// Targets and attackers are counted from 0 here, unlike the seats of a draft, and -1 means no
// target. With defenders on 2 and 7, attacker 3 hits 2 by the Short rule and 7 by the Long one. An
// unknown rule, an attacker outside 0 to 15 or an effectObject of 1 gives -1.
TEST(TargetTest, followsTheRuleOfTheSkill) {
  enum { Short = 1, Long = 2, Back = 3 };
  const auto one = "0,0,0,0,0,12", corners = "7,0,0,0,0,0,0,0,0,0,0,0,0,0,0,9", lanes = "0,0,5,0,0,0,0,6";
  const struct {
    int rule, attacker;
    const char* defenders;
    int target;
  } cases[] = {
      {Short, 3, one, 5},       {Long, 3, one, 5},      {Back, 3, one, 5},        {Short, 0, corners, 0},
      {Long, 4, corners, 0},    {Back, 0, corners, 15}, {Short, 3, lanes, 2},     {Long, 3, lanes, 7},
      {Short, 0, "0,0,-1", -1}, {4, 0, corners, -1},    {Short, 16, corners, -1}, {Short, -1, corners, -1},
  };
  for (const auto& [rule, attacker, defenders, target] : cases) {
    SkillInfo skill;
    skill.effectObject = 2;
    skill.attackAimRule = rule;
    EXPECT_EQ(getTarget(skill, attacker, LineUp::read(defenders)), target) << rule << " " << defenders;
    skill.effectObject = 1;
    EXPECT_EQ(getTarget(skill, attacker, LineUp::read(defenders)), -1);
  }
}

TEST_F(LineUpTest, starsAreForBlueAndPurpleHeroesOnly) {
  // The leading colons are needed: the new variable already hides the function of the same name in
  // its own initializer.
  HeroModel& model = ::model<HeroModel>();
  // Takes the first hero of that quality in the table who is not yet owned, so repeated calls give
  // different heroes; 0 means that none was left.
  const auto add = [&](int quality, int power) {
    for (const HeroInfo& info : table<HeroInfo>()) {
      if (info.quality != quality || info.isNotRole == 1 || model.getHeroVo(info.heroId)) continue;
      model.putHero({.id = info.heroId, .combatPower = power});
      return info.heroId;
    }
    return 0;
  };
  const int blue = add(3, 900), weak = add(4, 10), strong = add(4, 50), alike = add(4, 50);
  add(5, 999);
  std::vector<int> sorted;
  for (const HeroVo* hero : model.getHeroSort()) sorted.push_back(hero->id);
  // Quality 4 comes before 3 whatever the power, then the stronger first. The hero of quality 5 is
  // left out despite his 999, but he is in the total below: 1 + 3 + 1 = 5.
  EXPECT_THAT(sorted, ElementsAre(strong, alike, weak, blue));
  const HeroInfoVo counts = model.countHeroes();
  EXPECT_EQ(counts.heroTotal, 5);
  EXPECT_EQ(counts.lanHeroNumber, 1);
  EXPECT_EQ(counts.ziHeroNumber, 3);
  EXPECT_EQ(counts.teshuHeroNumber, 1);
}
