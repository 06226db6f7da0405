/*
 * Plays the line-up window, ZHENGFA, by taps on the drawn stage and checks the marks, the figures
 * and the exact messages that leave for the server. Most tests plant a formation and heroes with
 * know(), open the window, tap, close it and compare sent() with save(). sent() hands over what
 * has gone out since it was last asked, so a call whose result is ignored clears the record. A
 * hero who wears something can't simply be replaced: a request to pass the equipment on goes out
 * first, and his seat changes when the answer comes. Many tests therefore turn on what the player
 * does between that request and its answer.
 */
#include <gmock/gmock.h>

#include "engine/scene/TapGuard.h"
#include "game/award/SpecialAward.h"
#include "game/battle/BattlePosition.h"
#include "game/formation/FormationModel.h"
#include "game/formation/FormationPickers.h"
#include "game/formation/FormationTipViews.h"
#include "game/formation/LineUpDraft.h"
#include "game/growth/BookModel.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroModel.h"
#include "game/item/ItemModel.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Codec.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/battle.pb.h"
#include "proto/connection.pb.h"
#include "proto/formation.pb.h"
#include "proto/hero.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// Sixteen seats, counted from 1: 0 is free, -1 is closed and 900 is the player himself. Here he
// stands on seat 6, and seats 2, 3, 7 and 10 are free.
constexpr auto BEGINNER = "-1,0,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1";
constexpr int PLAIN_LEAD = 1903, RIDING_LEAD = 1904;

class LineUpScreen : public PlayedScreen {
 protected:
  // The expected text of a save: the message number 12, then the encoded request in hex. Tests
  // compare it whole, so seats, lead skill and source must all agree.
  static std::string save(const std::string& seats, int skill, int from = 0) {
    msg::ZhenfaReqMsg request;
    request.set_currentlyzhenfaid(1);
    msg::ZhenfaParams& formation = *request.add_params();
    formation.set_id(1);
    formation.set_position(seats);
    request.set_skillid(skill);
    // Set just when a source is given, so that an ordinary save is expected without it.
    if (from) request.set_datasrc(from);
    return "12 " + hex(encode(request));
  }

  // What the server tells of one formation. The role's hero id is looked up from the lead skill,
  // so the two agree.
  static msg::ZhenfaResMsg lineUpsWith(const std::string& seats, int lead = PLAIN_LEAD) {
    msg::ZhenfaResMsg lineUps;
    lineUps.set_currentlyzhenfaid(1);
    lineUps.set_roleheroid(getHeroSkillInfo(lead)->roleId);
    lineUps.set_roleskillid(lead);
    msg::Zhenfa& formation = *lineUps.add_list();
    formation.set_id(1);
    formation.set_position(seats);
    return lineUps;
  }

  // The strongest first.
  void know(const std::string& seats, const std::vector<int>& heroes = {}, int lead = PLAIN_LEAD) {
    handle(lineUpsWith(seats, lead));
    msg::HeroListResMsg list;
    // Lowered before each use: {12, 15} get 800 and 700, and a list of thirteen ends at -400. The
    // order of the ids thus decides who is stronger.
    int power = 900;
    for (const int id : heroes) {
      list.add_hero()->set_id(id);
      list.mutable_hero()->rbegin()->set_combatpower(power -= 100);
    }
    // The player is in each list too, but without any power.
    list.add_hero()->set_id(ROLE_HERO);
    handle(list);
  }

  void openLineUp(FormationMode mode = FormationMode::EditOnly) {
    open(ZHENGFA, mode);
    // A failed ASSERT leaves just this helper and not the test that called it.
    ASSERT_TRUE(soon([this] { return stage.find("btn_guanbibutton") != nullptr; }));
  }
  void closeLineUp() {
    tapOn("btn_guanbibutton");
    ASSERT_TRUE(soon([] { return !isOpen(ZHENGFA); }));
  }
  static void giveSword(int hero) {
    ItemVo sword;
    // The same id each time, so a second call tells of the same sword on another hero.
    sword.signalId = 7;
    sword.containerId = hero;
    model<ItemModel>().putItem(sword);
  }
  // Hero 12 wears it, and his seat is chosen.
  void openBesideTheSword(const std::vector<int>& heroes) {
    know("-1,12,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1", heroes);
    giveSword(12);
    openLineUp();
    tapSeat(2);
    tapOn("img_openwujiang");
    // Gives the drawer time to open before anybody in it is tapped.
    stage.pass(1s);
  }
  void saveSomebodyNew() {  // of whom the server doesn't know yet that he stands there
    know(BEGINNER, {12});
    openLineUp();
    // A tap on a free seat opens the drawer by itself; a taken one needs img_openwujiang as well.
    tapSeat(2);
    stage.pass(1s);
    tapPartner(0);
    closeLineUp();
  }
  // Message 3, with the receiver before the giver. A receiver of 0 means that the equipment is put
  // away and goes to no other hero.
  static std::string passOn(int to, int from) {
    return "3 " + hex(encode(request(Ask::PassOnEquip, {to, from, 1})));
  }
  // From 12 to 13, who takes his seat when the answer comes.
  void passOnTheSword() {
    openBesideTheSword({12, 13, 14});
    tap(*find("13"));
    tapOn("btn_quedingbutton");
    // Asking here also clears the record, so callers see just what goes out afterwards.
    EXPECT_THAT(sent(), ElementsAre(passOn(13, 12)));
  }
  static constexpr auto WITH_13 = "-1,13,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1";
  // The middle of a seat's mark, which for camp 2 lies 16 below battlePosition(). Taps and
  // marked() share it, so both mean the same spot.
  static Point seatPoint(int camp, int seat) {
    return battlePosition(camp, seat) + Point{0, camp == 2 ? 16.f : 0};
  }
  void tapSeat(int seat, int camp = 1) { tap(seatPoint(camp, seat)); }
  // In the drawer, when it is open: from 0 on.
  void tapPartner(int place) {
    // The centre of a cell, with four to a row, 69 apart across and 76 down. Place 5 is row 1,
    // column 1: x = 69 + 69 = 138 and y = 218 + 76 = 294.
    tap({28.f + 16 + 25 + 69 * static_cast<float>(place % 4),
         193.f + 25 + 76 * static_cast<float>(place / 4)});
  }

  // The seats of a side that have such a mark; an arrow floats above its own.
  std::vector<int> marked(std::string_view part, int camp) {
    const bool isArrow = part.ends_with("jian");
    std::vector<int> seats;
    each(stage, [&](Node& node) {
      if (node.name() != part || !node.shown()) return;
      const Point middle = node.bounds(stage).center();
      for (int seat = 1; seat <= LineUp::SEATS; ++seat) {
        const Point way = middle - seatPoint(camp, seat);
        // Two units of tolerance. An arrow is matched by x alone, because its height says nothing
        // about the seat.
        if (std::abs(way.x) < 2 && (isArrow || std::abs(way.y) < 2)) seats.push_back(seat);
      }
    });
    // Nodes come in drawing order, so the seats are sorted to be compared as a plain list.
    std::ranges::sort(seats);
    return seats;
  }
  // Collects the nodes of one type below and including the given one. The pointers are borrowed
  // from the tree and shouldn't be kept while the stage goes on.
  template <class Kind>
  std::vector<const Kind*> all(Node& within) {
    std::vector<const Kind*> found;
    each(within, [&](Node& node) {
      if (const auto* one = dynamic_cast<const Kind*>(&node)) found.push_back(one);
    });
    return found;
  }
  // Names the models of both sides, so enemies count too when a fight is set.
  std::vector<std::string> figures() {
    std::vector<std::string> models;
    for (const auto* figure : all<DisplayAvatarClip>(stage)) models.push_back(figure->name());
    return models;
  }
  // The player's figure depends on his lead skill, which is how tests see that another skill was
  // chosen.
  static std::string modelOf(int leadSkill) { return "M" + figureOfRole(leadSkill)->modelRes; }
  std::vector<std::string> texts(Node& within) {
    std::vector<std::string> texts;
    for (const Label* label : all<Label>(within)) texts.push_back(label->text());
    return texts;
  }
  // Depth first, a parent before its children. aCardTellsOfWhoeverWasTapped relies on this order
  // when it takes the first text of a card.
  static void each(Node& node, const std::function<void(Node&)>& look) {
    look(node);
    for (int i = 0; i < node.children(); ++i) each(node.child(i), look);
  }
};

}  // namespace

TEST_F(LineUpScreen, aBeginnerTakesAnotherSeat) {
  know(BEGINNER);
  openLineUp();
  EXPECT_THAT(marked("img_huangs", 1), ElementsAre(6)) << "the player himself is chosen";
  EXPECT_THAT(marked("img_langezi", 1), ElementsAre(2, 3, 6, 7, 10, 11));
  // Seat 11 is closed in BEGINNER and yet drawn, with a lock. The other closed seats have no mark
  // at all.
  EXPECT_THAT(marked("img_suo", 1), ElementsAre(11));
  tapSeat(6);
  // Seat 6 is chosen, so the next tap names the partner of the exchange: 900 goes to seat 2 and
  // the 0 from there to seat 6.
  tapOn("btn_huanweibutton");
  tapSeat(2);
  closeLineUp();
  EXPECT_THAT(sent(), ElementsAre(save("-1,900,0,-1,-1,0,0,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
  openLineUp();
  closeLineUp();
  // A window closed without a change sends nothing.
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(LineUpScreen, aHeroFromTheListChangesSeatsWithAnother) {
  know("900,0,-1,-1,0,12,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1", {12, 15});
  openLineUp();
  tapSeat(2);
  stage.pass(1s);
  // Whoever is free comes first in the drawer, so place 0 is 15 although 12 is stronger. He takes
  // seat 2, and the exchange with seat 6 then puts 12 on 2 and 15 on 6.
  tapPartner(0);
  tapOn("btn_huanweibutton");
  tapSeat(6);
  closeLineUp();
  EXPECT_THAT(sent(), ElementsAre(save("900,12,-1,-1,0,15,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));

  know("900,12,-1,-1,0,15,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1", {12, 15});  // with 800 and 700 of power
  openLineUp();
  // 800 + 700; the player adds nothing, since know() sends him without power.
  EXPECT_EQ(dynamic_cast<Label&>(*stage.find("lb_power")).text(), "1500");
}

// Figures reach up over the seats behind them. Where a seat lies under the finger the seat
// decides; a figure counts where there is none.
TEST_F(LineUpScreen, aSeatIsTappedThroughWhoeverStandsBeforeIt) {
  know("-1,0,14,-1,-1,12,900,-1,-1,0,-1,-1,-1,-1,-1,-1", {12, 14});
  openLineUp();
  tapSeat(2);
  EXPECT_THAT(marked("img_huangs", 1), ElementsAre(2));
  tapSeat(3);
  EXPECT_THAT(marked("img_huangs", 1), ElementsAre(3)) << "where somebody stands too";
  // Ten above the middle still belongs to seat 7.
  tap(battlePosition(1, 7) - Point{0, 10});
  EXPECT_THAT(marked("img_huangs", 1), ElementsAre(7));
  tap(battlePosition(1, 6) - Point{0, 70});
  EXPECT_THAT(marked("img_huangs", 1), ElementsAre(6)) << "by his head, where no seat lies";
}

TEST_F(LineUpScreen, everybodyShowsWhomHeStrikes) {
  know(BEGINNER);
  model<FormationModel>().fight = {
      .type = BattleType::Storyline,
      .stronghold = 20003,
      .enemies = {{.heroId = 1009, .position = 2, .hp = 180}, {.heroId = 1014, .position = 3, .hp = 180}}};
  openLineUp(FormationMode::BeforeBattle);
  EXPECT_THAT(marked("img_hongk", 2), ElementsAre(1, 2, 3, 4));
  EXPECT_THAT(marked("img_lanjian", 2), ElementsAre(2));

  // With an enemy tapped the view turns round: the marks leave his side, and the arrow shows that
  // he strikes the player on seat 6.
  tapSeat(2, 2);
  EXPECT_THAT(marked("img_hongk", 2), IsEmpty());
  EXPECT_THAT(marked("img_hongjian", 1), ElementsAre(6));

  // Tapping an enemy hasn't let go of the player's own choice, so a single tap on seat 7 moves him
  // there from 6.
  tapOn("btn_huanweibutton");
  tapSeat(7);
  EXPECT_THAT(marked("img_lanjian", 2), ElementsAre(3)) << "whoever moved tells it anew";
  EXPECT_THAT(marked("img_huangs", 1), IsEmpty()) << "the next two taps are another exchange";
  // Picks the player as the first of another exchange. The tap at {780, 60} drops him, so the one
  // on seat 2 begins afresh instead of completing a swap, and the cancel button leaves him on 7.
  tapSeat(7);
  // The tap beside the seats is meant for the full-width background, so that has to take touches
  // first.
  ASSERT_TRUE(soon([this] {
    return std::ranges::any_of(all<Image>(stage), [this](const Image* each) {
      return each->touchable() && each->bounds(stage).width >= stage.width();
    });
  })) << "the field is there";
  tap({780, 60});
  tapSeat(2);
  tapOn("btn_quxiaobutton");
  closeLineUp();
  EXPECT_THAT(sent(), ElementsAre(save("-1,0,0,-1,-1,0,900,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)))
      << "a tap beside the seats lets go of who was chosen";
}

TEST_F(LineUpScreen, nobodySeesTheFieldBeforeItsGroundAndFigures) {
  know("900,12,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1", {12});
  model<FormationModel>().fight = {
      .type = BattleType::Storyline, .stronghold = 20003, .enemies = {{.heroId = 1009, .position = 2}}};
  openLineUp(FormationMode::BeforeBattle);
  // The player, 12 and the enemy. No time is passed after opening: as soon as the close button can
  // be found, figures and background must be there as well.
  EXPECT_EQ(figures().size(), 3);
  EXPECT_TRUE(std::ranges::any_of(all<Image>(stage), [this](const Image* each) {
    return each->picture() && each->touchable() && each->bounds(stage).width >= stage.width();
  }));
}

TEST_F(LineUpScreen, theTournamentsLineUpIsLeftAsItWasUnlessItIsSaved) {
  know(BEGINNER);
  model<BookModel>().bookSkillIds = {PLAIN_LEAD, RIDING_LEAD};
  // Opens the window, checks that it starts with the plain lead's figure, then picks the second
  // cell of the skill list. On its second run that first check proves that closing threw the
  // earlier choice away.
  const auto tryToRide = [this] {
    openLineUp(FormationMode::ForTournament);
    EXPECT_TRUE(soon([this] { return figures() == std::vector{modelOf(PLAIN_LEAD)}; }));
    tapOn("img_openjineng");
    stage.pass(1s);
    tap({28 + 71 + 34, 193 + 26 + 34});
    EXPECT_TRUE(soon([this] { return figures() == std::vector{modelOf(RIDING_LEAD)}; }));
  };
  tryToRide();
  closeLineUp();
  EXPECT_THAT(sent(), IsEmpty());
  tryToRide();
  tapOn("btn_baocunzxbutton");
  // An explicit save does go out, and it names the tournament as its source.
  EXPECT_THAT(sent(), ElementsAre(save(BEGINNER, RIDING_LEAD, LineUpFrom::Tournament)));
}

TEST_F(LineUpScreen, theLastOfThreeStandsOnTheSeatAlone) {
  know(BEGINNER, {12, 13, 14});
  openLineUp();
  tapSeat(2);
  stage.pass(1s);
  tapPartner(0);
  tapPartner(1);  // the list is sorted anew: 12, 14, 13 and the player
  tapPartner(1);
  EXPECT_TRUE(soon([this] { return figures().size() == 2; }));
  // A model that was still loading for 12 or 13 would show itself within this second.
  stage.pass(1s);
  EXPECT_THAT(figures(), UnorderedElementsAre(modelOf(PLAIN_LEAD), getHeroInfo(14)->modelRes));
  closeLineUp();
  EXPECT_THAT(sent(), ElementsAre(save("-1,14,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
}

TEST_F(LineUpScreen, whoWearsSomethingLeavesWhenItIsPutAway) {
  // Thirteen heroes, the player and the place that takes somebody down make fifteen. The last has
  // index 14, in the third column (14 % 4 = 2) and far enough down that the list must be scrolled.
  know("-1,12,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13});
  giveSword(12);
  openLineUp();
  tapOn("img_openwujiang");
  stage.pass(1s);
  press({200, 330});
  // A drag in small steps with the stage running between them, so that the list follows the finger
  // up to its end.
  for (float y = 330; y > 30; y -= 20) {
    move({200, y});
    stage.step();
  }
  lift({200, 30});
  stage.pass(2s);

  // Ends with the request to put the sword away. Hero 12 still stands on his seat until the answer
  // comes.
  const auto takeDown = [this] {
    tapSeat(2);
    tap({28 + 69 * 2 + 30, 330});  // the last place of the list
    tapOn("btn_quedingbutton");
    EXPECT_THAT(sent(), ElementsAre(passOn(0, 12)));
  };
  takeDown();
  msg::ErrorResMsg refusal;
  refusal.set_errorcode(1);
  // A refusal must leave the seat and the sword as they were, since takeDown() then repeats the
  // same taps and expects the same request.
  answer(refusal);
  EXPECT_TRUE(isAlertOpen()) << "there is no room, and the player reads so";
  removeAlert();
  takeDown();
  // Closing with a request under way is just remembered. The answer empties seat 2, sends the save
  // and closes the window.
  tapOn("btn_guanbibutton");
  EXPECT_TRUE(isOpen(ZHENGFA)) << "there may be no room";
  server.say(frame(msg::ZhenfaAutoResMsg()));
  EXPECT_THAT(sent(), Contains(save("-1,0,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
  EXPECT_FALSE(isOpen(ZHENGFA)) << "as he wished";
}

TEST_F(LineUpScreen, whoIsReplacedStaysUntilTheAnswerComes) {
  // From here to the answer 12 is still seen on seat 2, which is already promised to 13.
  passOnTheSword();
  const auto stands = [this](int hero) { return std::ranges::count(figures(), getHeroInfo(hero)->modelRes); };
  EXPECT_TRUE(soon([&] { return stands(12); }));
  tap(*find("14"));
  EXPECT_FALSE(isAlertOpen()) << "nobody else takes his seat meanwhile";
  tapSeat(3);
  tap(*find("13"));
  EXPECT_FALSE(stands(13)) << "nor has he another one";
  // Unlike 13, hero 14 is free and takes seat 3 at once.
  tap(*find("14"));
  tapOn("btn_huanweibutton");
  // Moves 14 from seat 3 to 7. The next two taps exchange seats 2 and 3, so the promised seat
  // moves along with 12, and 13 must turn up on 3 and not on 2.
  tapSeat(7);
  tapSeat(2);
  tapSeat(3);
  tapOn("btn_quxiaobutton");
  tapOn("btn_baocunzxbutton");
  // The save waits for the answer, because it couldn't name 13 before.
  EXPECT_TRUE(isOpen(ZHENGFA));
  server.say(frame(msg::ZhenfaAutoResMsg()));
  EXPECT_THAT(sent(), Contains(save("-1,0,13,-1,-1,900,14,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
  EXPECT_FALSE(isOpen(ZHENGFA));
}

TEST_F(LineUpScreen, whoTakesOverTheEquipmentIsChosenAsAnybodyWhoComes) {
  know("900,12,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1", {15, 12});
  giveSword(12);
  model<GuideModel>().isSomebodyNew = true;
  model<FormationModel>().fight = {
      .type = BattleType::Storyline, .stronghold = 20003, .enemies = {{.heroId = 1009, .position = 2}}};
  openLineUp(FormationMode::BeforeBattle);
  tapSeat(2);
  const std::vector<int> before = marked("img_hongk", 2);
  tapOn("img_openwujiang");
  stage.pass(1s);
  tap(*find("15"));
  tapOn("btn_quedingbutton");
  // The new formation arrives ahead of the answer to the request, and the window has to cope with
  // that order.
  handle(lineUpsWith("900,15,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1"));
  answer(msg::ZhenfaAutoResMsg());
  EXPECT_EQ(hint(), lang("guidShangZhen2"));
  const std::vector<int> struck = marked("img_hongk", 2);
  EXPECT_NE(struck, before);
  tapSeat(2);
  // Choosing 15 by hand changes nothing, so the marks were already his and not those of 12.
  EXPECT_EQ(marked("img_hongk", 2), struck);
}

// They only move the equipment.
TEST_F(LineUpScreen, theSeatFollowsHoweverLateOthersServersAnswer) {
  server.say(playerInfo(0, false));
  ASSERT_TRUE(soon([] { return !hasOurRules(); }));
  // Once with the window left closed and once with it opened again before the late answer. The
  // save must go out in both cases.
  for (const bool isBack : {false, true}) {
    openBesideTheSword({12, 13});
    tap(*find("13"));
    tapOn("btn_quedingbutton");
    tapOn("btn_guanbibutton");
    EXPECT_TRUE(isOpen(ZHENGFA));
    EXPECT_TRUE(soon([] { return !isOpen(ZHENGFA); })) << "he is not held up";
    if (isBack) openLineUp();
    // Clears away the request to pass the sword on, so that the save stands alone below.
    sent();
    server.say(frame(msg::ZhenfaAutoResMsg()));
    EXPECT_THAT(sent(), ElementsAre(save(WITH_13, PLAIN_LEAD)));
    if (!isBack) continue;
    EXPECT_TRUE(soon([&] { return std::ranges::count(figures(), getHeroInfo(13)->modelRes) > 0; }));
    closeLineUp();
    // The answer has already saved the new seat, so closing has nothing to add.
    EXPECT_THAT(sent(), IsEmpty());
  }
}

TEST_F(LineUpScreen, aBrokenLineTellsAfterTheLoginWhoWearsItNow) {
  // The line breaks before the answer, so the client can't know whether the sword was passed on.
  // If 13 wears it after the login he gets the seat and a save goes out; if 12 still does, no
  // line-up is saved at all.
  for (const int wearer : {12, 13}) {
    SCOPED_TRACE(wearer);
    passOnTheSword();
    tapOn("btn_baocunzxbutton");
    server.hangUp();
    // A ping that can't be sent shows that the client has noticed the break.
    EXPECT_TRUE(soon([] { return !send(msg::PingReqMsg()); }));
    giveSword(wearer);
    reconnect();
    EXPECT_TRUE(isOpen(ZHENGFA)) << "he sees first what has come of it";
    closeLineUp();
    const auto is = [](std::string_view begin) {
      return [begin](const std::string& each) { return each.starts_with(begin); };
    };
    const std::vector<std::string> saved = sent();
    EXPECT_EQ(std::ranges::any_of(saved, is(save(WITH_13, PLAIN_LEAD))), wearer == 13);
    EXPECT_EQ(std::ranges::any_of(saved, is("12 ")), wearer == 13);
  }
}

TEST_F(LineUpScreen, aFightThatComesMeanwhileFindsTheSuccessor) {
  passOnTheSword();
  // Closed from outside and not by its button, the window can't wait for the answer, so it saves
  // 13 on the seat straight away.
  close(ZHENGFA);
  EXPECT_THAT(sent(), ElementsAre(save(WITH_13, PLAIN_LEAD)));

  openLineUp();  // and he thinks better of it before the answer comes
  tapSeat(2);
  tapOn("img_openwujiang");
  stage.pass(1s);
  tap(*find("12"));
  closeLineUp();
  // Taking 12 back needs no new request for the sword, just another save.
  EXPECT_THAT(sent(), ElementsAre(save("-1,12,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
}

TEST_F(LineUpScreen, aFormationThatHeHasOnlyLookedAtIsNotSaved) {
  msg::ZhenfaResMsg two = lineUpsWith(BEGINNER);
  two.add_list()->set_id(2);
  two.mutable_list(1)->set_position(BEGINNER);
  handle(two);
  LineUpDraft draft;
  // Looks at formation 2 and returns. Since the exchange touches formation 1 alone, the request
  // must hold that one and not both.
  draft.choose(2);
  draft.choose(1);
  draft.exchange(6, 2);
  draft.save();
  EXPECT_THAT(sent(), ElementsAre(save("-1,900,0,-1,-1,0,0,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
}

TEST_F(LineUpScreen, theTournamentSavesNothingByItself) {
  know("-1,12,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1", {12, 13});
  giveSword(12);
  openLineUp(FormationMode::ForTournament);
  tapSeat(2);
  tapOn("img_openwujiang");
  stage.pass(1s);
  // Hero 13, who is free and therefore comes before 12.
  tapPartner(0);
  tapOn("btn_quedingbutton");
  tapOn("btn_guanbibutton");
  EXPECT_TRUE(isOpen(ZHENGFA));
  // Drops the request for the sword, so that whatever follows the answer would show.
  sent();
  server.say(frame(msg::ZhenfaAutoResMsg()));
  EXPECT_THAT(sent(), IsEmpty()) << "the server has changed the seat along with the sword";
  EXPECT_FALSE(isOpen(ZHENGFA));
}

TEST_F(LineUpScreen, theTipTellsValuesAsShortAsTheyCanBe) {
  msg::HeroListResMsg list;
  msg::HeroInfoResMsg& role = *list.add_hero();
  role.set_id(ROLE_HERO);
  role.set_strength(100);
  role.set_strengthadd(1);
  // As doubles, 0.29 * 100 falls just short of 29 and 0.07 * 100 just above 7. Cutting off would
  // give 28, and printing in full a long tail of digits.
  role.set_evade(0.29);
  role.set_hit(0.07);
  handle(list);
  FormationAttributeTip tip(ROLE_HERO);
  EXPECT_THAT(texts(tip), IsSupersetOf({"101", "+29%", "+7%"}));
  // Strength is 100 + 1 = 101, and three quarters and one quarter of it are 75.75 and 25.25:
  // decimals stay where they are needed.
  EXPECT_THAT(texts(tip), Contains(AllOf(HasSubstr("75.75"), HasSubstr("25.25"))));
}

TEST_F(LineUpScreen, whatIsChangedWhileTheLineIsBrokenIsSavedAfterTheLogin) {
  know(BEGINNER);
  openLineUp();
  tapSeat(6);
  tapOn("btn_huanweibutton");
  tapSeat(2);
  server.hangUp();
  ASSERT_TRUE(soon([] { return !send(msg::PingReqMsg()); }));
  tapOn("btn_baocunzxbutton");
  // The window closes although nothing can go out now; the change is kept and sent after the
  // login.
  EXPECT_FALSE(isOpen(ZHENGFA));
  reconnect();
  // Contains, because the login may send messages of its own.
  EXPECT_THAT(sent(), Contains(save("-1,900,0,-1,-1,0,0,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
}

TEST_F(LineUpScreen, theBattleTakesTheLineUpAlongAndIsAskedForOnce) {
  know(BEGINNER);
  model<FormationModel>().fight = {.type = BattleType::Storyline, .stronghold = 20003, .mapId = 301};
  openLineUp(FormationMode::BeforeBattle);
  tapOn("btn_kaishizdbutton");
  tapOn("btn_kaishizdbutton");
  tapOn("btn_guanbibutton");
  EXPECT_TRUE(isOpen(ZHENGFA)) << "the battle has been called for";
  // One battle request despite two taps, followed by the line-up. In the varints A3 9C 01 is 35 +
  // 28 * 128 + 16384 = 20003, the stronghold, and AD 02 is 45 + 2 * 128 = 301, the map.
  EXPECT_THAT(sent(), ElementsAre(Eq("2 08 01 10 A3 9C 01 10 AD 02"), StartsWith("12 ")));
}

// Which some contests decide before the player hears of it.
TEST_F(LineUpScreen, aBattleWhoseAnswerIsLostBeginsAnewOnlyWhereItCantBeOver) {
  know(BEGINNER);
  for (const auto& [type, mayBeOver] :
       {std::pair(BattleType::Storyline, false), std::pair(BattleType::Merit, false),
        std::pair(BattleType::Training, true), std::pair(BattleType::WorldBoss, true)}) {
    model<FormationModel>().fight = {.type = type, .stronghold = 1, .mapId = 301};
    openLineUp(FormationMode::BeforeBattle);
    tapOn("btn_kaishizdbutton");
    // The request went out and no answer came before the new login. The window stays for the kinds
    // that can be started anew and is gone for the others.
    reconnect();
    EXPECT_EQ(isOpen(ZHENGFA), !mayBeOver) << type;
    close(ZHENGFA);
  }
}

TEST_F(LineUpScreen, theTutorialLeadsAllWhoAreFreeOntoTheField) {
  know(BEGINNER, {12, 13});
  model<GuideModel>().setGuidArr(
      {{.questId = GuidActionId::FillLineUp, .actionId = GuidActionId::FillLineUp}});
  openLineUp();
  // The first two steps choose a seat and put 12 on it, and the next two do the same for 13. The
  // hint after them leads to the save.
  for (const char* step : {"guidShangZhen1", "guidShangZhen3", "guidShangZhen4", "guidShangZhen3"}) {
    EXPECT_EQ(hint(), lang(step));
    obey();
    stage.pass(1s);
  }
  EXPECT_EQ(hint(), lang("guidShangZhen2"));
  obey();
  EXPECT_THAT(sent(), ElementsAre(save("-1,12,13,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
}

TEST_F(LineUpScreen, nobodyIsSentOffWithoutWhoeverHasJustCome) {
  know("900,12,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1", {12, 15});
  msg::HeroListResMsg news;
  news.add_hero()->set_id(15);
  // Lifts 15 from the 700 that know() gave him above the 800 of 12, so that replacing somebody
  // pays.
  news.mutable_hero(0)->set_combatpower(1000);
  handle(news);
  model<GuideModel>().isSomebodyNew = true;
  openLineUp();
  for (const char* step : {"guidShangZhen6", "guidShangZhen3", "guidShangZhen3"}) {  // no seat is free
    EXPECT_EQ(hint(), lang(step));
    obey();
    stage.pass(1s);
  }
  EXPECT_EQ(hint(), lang("guidShangZhen2"));
}

TEST_F(LineUpScreen, whoeverHasJustComeReplacesNobodyStronger) {
  // By know()'s scale 13 has 800, 12 has 700 and 15 has 600. An idle hero is stronger than the one
  // on the field, and still no hint may appear.
  know("900,12,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1", {13, 12, 15});  // 13 has long been idle
  model<GuideModel>().isSomebodyNew = true;
  openLineUp();
  stage.pass(1s);
  EXPECT_FALSE(hintInSight());
}

TEST_F(LineUpScreen, theTutorialHearsOfAnotherLeadSkillAtOnce) {
  know(BEGINNER);
  model<BookModel>().bookSkillIds = {PLAIN_LEAD, RIDING_LEAD};
  model<GuideModel>().setGuidArr(
      {{.questId = GuidActionId::SwitchLeadSkill, .actionId = GuidActionId::SwitchLeadSkill}});
  openLineUp();
  tapOn("img_openjineng");
  stage.pass(1s);
  tap({28 + 71 + 34, 193 + 26 + 34});
  // Sent as soon as the skill is tapped, while the window is still open.
  EXPECT_THAT(sent(), ElementsAre(save(BEGINNER, RIDING_LEAD)));
  EXPECT_EQ(hint(), lang("guidShangZhen2"));  // and not back to the old one, before the answer is here
}

TEST_F(LineUpScreen, aHastySecondTapSeatsNobodyElse) {
  know(BEGINNER, {12, 13, 14, 15});
  openLineUp();
  // Touches one fixed point twice, with a step and a drawn frame after each touch. The list has
  // moved by the second, so another hero lies under the finger; seat 3 must nevertheless keep 13.
  const auto tapTwice = [this](Point at) {
    TapGuard fingers;
    for (int time = 0; time < 2; ++time) {
      fingers.touch(0, Phase::Began, at);
      fingers.touch(0, Phase::Ended, at);
      stage.step();
      fingers.drawn();
    }
  };
  tapSeat(2);
  stage.pass(1s);
  tapPartner(0);
  tapSeat(3);
  tapTwice(middle(*find("13")));  // whom the list then moves behind those who are free
  closeLineUp();
  EXPECT_THAT(sent(), ElementsAre(save("-1,12,13,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
}

TEST_F(LineUpScreen, aCardTellsOfWhoeverWasTapped) {
  know(BEGINNER, {12, 13, 14, 15});
  giveSword(13);
  openLineUp();
  // Taps a hero in the drawer and returns the first text of the card that appears, or "none" when
  // there is no card.
  const auto cardOf = [this](int hero) {
    tap(*find(std::to_string(hero)));
    stage.pass(100ms);
    const auto cards = PlayedScreen::all<FormationTip>(stage);
    return cards.empty() ? "none" : texts(*cards.front()).front();
  };
  tapSeat(2);
  stage.pass(1s);
  EXPECT_EQ(cardOf(12), getHeroInfo(12)->heroName);
  tapSeat(3);
  EXPECT_EQ(cardOf(13), getHeroInfo(13)->heroName) << "the list has sorted itself under the finger";
  EXPECT_EQ(cardOf(14), getHeroInfo(14)->heroName);
  // Seat 3 still holds 13, who wears the sword, so tapping 14 raises the question instead of
  // replacing him.
  EXPECT_TRUE(isAlertOpen()) << "whose sword is it now?";
}

TEST_F(LineUpScreen, changingSeatsIsAlwaysAtHand) {
  know("900,12,0,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1,-1", {12});
  model<FormationModel>().fight = {
      .type = BattleType::Storyline, .stronghold = 20003, .enemies = {{.heroId = 1009, .position = 8}}};
  openLineUp(FormationMode::BeforeBattle);
  tapSeat(2);
  tapOn("img_openwujiang");
  stage.pass(1s);
  tapPartner(2);  // 下阵
  // The emptied seat stays chosen, so an exchange can begin from it at once.
  EXPECT_THAT(marked("img_huangs", 1), ElementsAre(2));
  tapOn("btn_huanweibutton");
  tapSeat(8, 2);
  EXPECT_THAT(marked("img_huangs", 2), IsEmpty()) << "the darkened drawer lies over him";
  tapOn("btn_quxiaobutton");
  EXPECT_TRUE(sees("btn_huanweibutton"));
}

TEST_F(LineUpScreen, aFreeSeatIsChosenHoweverTheFingerSlides) {
  know(BEGINNER);
  openLineUp();
  press(battlePosition(1, 2));
  // The finger ends 30 away in both directions, and the seat where it was pressed still counts.
  move(battlePosition(1, 2) + Point{30, 30});
  lift(battlePosition(1, 2) + Point{30, 30});
  EXPECT_THAT(marked("img_huangs", 1), ElementsAre(2));
}

TEST_F(LineUpScreen, theLeadSkillThatMattersIsInSight) {
  constexpr int TWELFTH = 1914, SIXTEENTH = 1918, NONE = -1;
  know(BEGINNER, {}, TWELFTH);
  model<BookModel>().bookSkillIds = {PLAIN_LEAD, TWELFTH, SIXTEENTH};
  const struct {
    int learnt, wanted, inSight;
  } cases[] = {{NONE, 0, TWELFTH}, {SIXTEENTH, 0, SIXTEENTH}, {SIXTEENTH, PLAIN_LEAD, PLAIN_LEAD}};
  for (const auto& [learnt, wanted, inSight] : cases) {
    model<FormationModel>().newSkillId = learnt;
    model<GuideModel>().leadSkill = wanted;
    openLineUp();
    tapOn("img_openjineng");
    stage.pass(1s);
    EXPECT_TRUE(isInReach(*all<HeroSkillShowView>(stage).front()->list.itemOf(inSight))) << inSight;
    closeLineUp();
  }
}

TEST_F(LineUpScreen, whatIsNewJoinsWhatHeHasChanged) {
  know(BEGINNER, {12, 13});
  openLineUp();
  tapSeat(2);
  stage.pass(1s);
  tap(*find("12"));
  // Arrives while the window is open: seat 11 turns free, 14 joins, and the server still shows
  // seat 2 empty. The unsaved 12 on that seat must survive it.
  know("-1,0,0,-1,-1,900,0,-1,-1,0,0,-1,-1,-1,-1,-1", {12, 13, 14});
  EXPECT_THAT(marked("img_langezi", 1), Contains(11));
  tapSeat(11);
  tap(*find("14"));

  msg::HeroHireResMsg dismissed;
  dismissed.add_absentheros(13);
  handle(dismissed);
  know("-1,0,0,-1,-1,900,0,-1,-1,0,0,-1,-1,-1,-1,-1", {12, 14});
  EXPECT_FALSE(find("13"));
  close(ZHENGFA);  // as a fight does
  EXPECT_THAT(sent(), ElementsAre(save("-1,12,0,-1,-1,900,0,-1,-1,0,14,-1,-1,-1,-1,-1", PLAIN_LEAD)));
}

TEST_F(LineUpScreen, whoeverIsWantedThereIsPointedAtThoughItWasOpen) {
  know(BEGINNER, {12});
  openLineUp();
  EXPECT_FALSE(hintInSight());
  // Asks for somebody to be seated while the window is already open, so the hint can't depend on
  // its opening.
  seatSomebody();
  EXPECT_EQ(hint(), lang("guidShangZhen1"));
}

TEST_F(LineUpScreen, whatWasSavedIsThereAgainBeforeTheServerHasAnswered) {
  saveSomebodyNew();
  sent();
  // The server's older formation, without 12, comes in after the save and mustn't undo it.
  know(BEGINNER, {12});  // was on its way
  openLineUp();
  EXPECT_THAT(figures(), UnorderedElementsAre(modelOf(PLAIN_LEAD), getHeroInfo(12)->modelRes));
}

TEST_F(LineUpScreen, aSaveThatTheServerRefusesDoesNotHold) {
  saveSomebodyNew();
  // The same old formation, but this time as the answer to the save, so it does replace what was
  // saved.
  answer(lineUpsWith(BEGINNER));
  EXPECT_EQ(model<FormationModel>().getAllFormation().find(1)->text(), BEGINNER);
}

// Others tell of heroes in several lists, or of nobody who is known already.
TEST_F(LineUpScreen, whoeverIsNotToldAnewKeepsHisSeat) {
  know("-1,12,13,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1", {12, 13});
  openLineUp();
  tapOn("btn_huanweibutton");
  // The player is chosen from the start and moves from seat 6 to 7, a change that isn't saved yet
  // when the line is renewed.
  tapSeat(7);
  reconnect();
  ASSERT_TRUE(soon([] { return model<UserModel>().isLoginComplete; }));
  const auto tell = [](int hero) {
    msg::HeroListResMsg list;
    list.add_hero()->set_id(hero);
    handle(list);
  };
  // A list with nobody but 12 in it. Neither 13 nor the player may be taken for gone, so three
  // figures remain and the unsaved move still goes out at the end.
  tell(12);
  EXPECT_EQ(figures().size(), 3);
  closeLineUp();
  EXPECT_THAT(sent(), Contains(save("-1,12,13,-1,-1,0,900,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
}
