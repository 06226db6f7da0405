/*
 * Plays the screen on which heroes are searched for with coins or gold. The face offers one button
 * for each currency; choose turns it to the card, search taps a price there, and the server's
 * reply, built by found, lays the finds on it. The tests follow a search through its waiting time:
 * refused, answered late, answered after the player has left, or lost with the connection. A
 * second theme is the free search, whose countdown follows the server's clock while the card's
 * turns follow the time of the stage.
 */
#include "engine/controls/Button.h"
#include "game/core/Countdowns.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroExtractHelp.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/hero.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int ZHOU_CANG = 1;

// One find of the reply; for Hero and HeroSouls the id names the hero.
struct Find {
  int type, id = 0, count = 1;
};

// Opens the search screen as it is after a login: no finds, the coin search free at once and the
// one for gold an hour away.
class HeroSearchScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    // The free times are moments on the server's clock, so it must be set before found reckons
    // with it.
    setServerTime(wallClock());
    answer(found({}));  // as the login tells it
    open(HERO_EXTRACT);
    ASSERT_TRUE(comes("lb_coinmiefen"));
  }

  // Builds the server's reply. Without finds it merely tells the free times, as at a login or on a
  // new day. nextForCoins is a moment in milliseconds, and the default 0 lies in the past, so the
  // coin search is free.
  static msg::HeroLotteryResMsg found(const std::vector<Find>& finds, int64_t nextForCoins = 0) {
    msg::HeroLotteryResMsg message;
    for (const Find& find : finds) {
      msg::HeroLottery& result = *message.add_result();
      result.set_type(find.type);
      result.set_itemid(find.id);
      result.set_itemcount(find.count);
      // The comparison gives 1 star to a hero and 0 to everything else.
      result.set_star(find.type == LotteryPrize::Hero);
    }
    message.set_freecoin(5);
    message.set_freecointime(nextForCoins);
    // Always an hour ahead, so a search for gold has its price in all these tests.
    message.set_freeyuanbaotime(serverTime() + HOUR);
    return message;
  }
  // The request as it stands in sent. times is 1 for a single search and 2 for ten; currency is 1
  // for coins and 2 for gold.
  static std::string asks(int times, int currency) {
    return "3 " + hex(encode(request(Ask::SearchHeroes, {times, currency})));
  }

  // The buttons of the face, then those of the card.
  void choose(const char* currency) {
    tapOn(currency);
    // The card has to finish turning before its buttons can be tapped.
    stage.pass(1100ms);
  }
  void search(const char* times) { tap(*find(times)); }

  // Waits for a hero's card, taps it and tells whether it went away. False means that it never
  // came or that it stayed.
  bool turnsCard() {
    if (!soon([] { return find("lb_texing") != nullptr; })) return false;
    stage.pass(200ms);
    tapOn("lb_texing");
    return soon([] { return find("lb_texing") == nullptr; });
  }
};

}  // namespace

TEST_F(HeroSearchScreen, theFirstOneIsFreeAndShowsTheHero) {
  EXPECT_TRUE(sees("img_coinmianfei"));
  EXPECT_FALSE(sees("lb_coinTime"));
  choose("btn_annioubutton1");
  EXPECT_EQ(textOf("lb_txtone"), "免费一次");
  EXPECT_FALSE(sees("lb_txt1"));
  search("lb_txtone");
  EXPECT_THAT(sent(), ElementsAre("3 08 61 10 01 10 01"));
  // The next free one is 600'000 ms away, ten minutes; the countdown checked below may have lost
  // some seconds by then.
  answer(found({{LotteryPrize::Hero, ZHOU_CANG}}, serverTime() + 600'000));
  EXPECT_TRUE(comes("mov_openBox"));
  EXPECT_TRUE(comes("img_kapai"));
  stage.pass(200ms);
  EXPECT_EQ(textOf("lb_name"), "周仓");
  std::vector<float> bars;
  for (const char* bar : {"img_tiao1", "img_tiao2", "img_tiao3", "img_tiao4"})
    bars.push_back(find(bar)->width());
  EXPECT_THAT(bars, ElementsAre(94, 69, 43, 86));
  stage.pass(5s);
  EXPECT_FALSE(sees("btn_quding")) << "he waits for a tap";
  EXPECT_TRUE(turnsCard());
  EXPECT_EQ(textOf("lb_txtone"), "探寻一次");
  tapOn("btn_quding");
  tapOn("btn_guanbibutton");
  // The first closing has led from the card back to the face; the second one leaves the screen.
  EXPECT_THAT(textOf("lb_coinTime"), AnyOf("00:10:00", StartsWith("00:09:5")));
  tapOn("btn_guanbibutton");
  EXPECT_FALSE(isOpen(HERO_EXTRACT));
}

TEST_F(HeroSearchScreen, whoeverClosesTheFirstLessonIsLedOnToTheSecond) {
  // The second lesson is set as a running quest, without a server list, so closing the card has a
  // next step to point at.
  model<GuideModel>().setGuidArr({{GuidActionId::SecondSearch, GuidActionId::SecondSearch, 0}});
  choose("btn_annioubutton1");
  tapOn("btn_guanbibutton");
  EXPECT_EQ(hint(), lang("guidtanxun2"));
  EXPECT_TRUE(sees("btn_anniohbutton1"));
  tapOn("btn_guanbibutton");
  EXPECT_FALSE(isOpen(HERO_EXTRACT));
}

TEST_F(HeroSearchScreen, tenFindsComeInTwoRowsAndEachHeroWaits) {
  // A reference to the purse itself, so the later assignments change what the screen reads.
  int64_t& gold = model<UserModel>().userVo.goldCoin;
  // One less than the 2700 that ten cost: the search must end in an alert, with nothing sent.
  gold = 2699;
  choose("btn_annioubutton2");
  search("lb_txtshi");
  EXPECT_TRUE(comes("btn_qwczbutton"));
  EXPECT_EQ(textOf("lb_infomation"), "元宝不足，请去充值。");
  EXPECT_THAT(sent(), IsEmpty());
  removeAlert();
  stage.pass(500ms);
  gold = 2700;
  search("lb_txtshi");
  EXPECT_THAT(sent(), ElementsAre(asks(2, 2)));

  std::vector<Find> finds(10, {LotteryPrize::Merit, 0, 100});
  // The fourth find is a hero and the last one souls of a hero. Each halts the row until its card
  // is tapped, hence the two turns below.
  finds[3] = {LotteryPrize::Hero, ZHOU_CANG};
  finds[9] = {LotteryPrize::HeroSouls, ZHOU_CANG, 60};
  answer(found(finds));
  EXPECT_TRUE(turnsCard());
  EXPECT_FALSE(sees("btn_quding"));
  // Tapped between the two cards, while finds are still to come.
  search("lb_txtshi");
  EXPECT_THAT(sent(), IsEmpty()) << "not before everything is there";
  EXPECT_TRUE(turnsCard());
  EXPECT_TRUE(soon([] { return sees("btn_quding"); }));

  // The labels with a '*' are counted by their height on the stage; two heights with 5 labels each
  // are the two rows.
  std::map<float, int> rows;
  for (const Label* label : all<Label>(mainView()))
    if (label->text().find('*') != std::string::npos) ++rows[label->bounds(stage).y];
  EXPECT_THAT(rows, ElementsAre(Pair(_, 5), Pair(_, 5)));
}

TEST_F(HeroSearchScreen, aRefusalLeavesTheButtonsAliveAndASlowServerIsPaidOnce) {
  choose("btn_annioubutton1");
  // The second round proves that the error has freed the buttons again. Within a round the second
  // tap, and even one after 9 seconds, sends nothing while the answer is still due.
  for (int round = 0; round < 2; ++round) {
    search("lb_txtone");
    search("lb_txtone");
    EXPECT_THAT(sent(), ElementsAre(asks(1, 1)));
    stage.pass(9s);
    search("lb_txtone");
    EXPECT_THAT(sent(), IsEmpty());
    answer(msg::ErrorResMsg());
  }
}

TEST_F(HeroSearchScreen, whoeverHasSpentHisGoldMeanwhileReadsWhyNothingIsFound) {
  int64_t& gold = model<UserModel>().userVo.goldCoin;
  gold = 2700;
  choose("btn_annioubutton2");
  search("lb_txtshi");
  // Screen and gold are both gone before the refusal arrives, so the question must come without
  // the card and go by what he has now.
  close(HERO_EXTRACT);
  gold = 0;
  answer(msg::ErrorResMsg());
  EXPECT_EQ(question(), lang("goldBuyNotice"));
}

TEST_F(HeroSearchScreen, oldFindsDoNotPassForThoseOfASearchBehindABrokenLine) {
  choose("btn_annioubutton1");
  search("lb_txtone");
  answer(found({{LotteryPrize::Merit, 0, 20}}));
  stage.pass(5s);
  // Kept for its address alone, which is compared after the reconnection and never followed, as
  // the node may be gone by then.
  const Node* card = find("lb_txtone");
  search("lb_txtone");
  // The connection breaks with a search unanswered. The card still shows the earlier finds, which
  // could be taken for its result, so a new card has to replace it.
  reconnect();
  EXPECT_TRUE(soon([] { return isAlertOpen(); }));
  EXPECT_TRUE(reads(lang("heroExtract_lost")));
  EXPECT_NE(find("lb_txtone"), card) << "a new one, with nothing on it";
}

TEST_F(HeroSearchScreen, whoeverHasLeftHearsOfASearchBehindABrokenLine) {
  choose("btn_annioubutton1");
  search("lb_txtone");
  close(HERO_EXTRACT);
  reconnect();
  EXPECT_EQ(question(), lang("heroExtract_lost"));
  EXPECT_FALSE(isOpen(HERO_EXTRACT));
}

TEST_F(HeroSearchScreen, theCardFollowsTheClockAndWhoeverHasReadAPricePaysIt) {
  model<UserModel>().userVo.coin = 100'000;
  answer(found({}, serverTime() + HOUR));
  choose("btn_annioubutton1");
  EXPECT_TRUE(sees("lb_txt1"));
  search("lb_txtone");
  // A search with a price shown carries one more value than a free one, the player's consent to
  // pay.
  EXPECT_THAT(sent(), ElementsAre(asks(1, 1) + " 10 01"));
  answer(msg::ErrorResMsg());
  // The clock reaches the free moment, but the card notices it with the TimeUpdate that follows;
  // the price goes, and so does the consent in the request.
  setServerTime(serverTime() + HOUR);
  emit(TimeUpdate{});
  EXPECT_FALSE(sees("lb_txt1"));
  search("lb_txtone");
  EXPECT_THAT(sent(), ElementsAre(asks(1, 1)));
}

TEST_F(HeroSearchScreen, whereNobodyTellsOfFreeOnesTheServerDecides) {
  server.say(playerInfo(0, false));
  ASSERT_TRUE(soon([] { return !hasOurRules(); }));
  // Nothing is known of a free time now, and there are no coins either. Ten are refused on the
  // spot, while a single one is sent, since it may be free for all the client can tell.
  model<HeroExtractModel>().freeCoinTime.reset();
  model<UserModel>().userVo.coin = 0;
  choose("btn_annioubutton1");
  sent();
  search("lb_txtshi");
  EXPECT_THAT(sent(), IsEmpty()) << "ten are never free";
  // The refused ten have left a box open, which would be in the way of the next tap.
  dismiss();
  search("lb_txtone");
  EXPECT_THAT(sent(), ElementsAre(asks(1, 1)));
}

TEST_F(HeroSearchScreen, whatIsFoundShowsAlsoWhenThePlayerHasLeftTheCard) {
  choose("btn_annioubutton1");
  search("lb_txtone");
  tapOn("btn_guanbibutton");
  answer(found({{LotteryPrize::Peaches, 0, 2}}));
  EXPECT_TRUE(soon([] { return sees("btn_quding"); }));
  // A reply without finds must not clear those on the card.
  answer(found({}));  // a new day
  EXPECT_TRUE(sees("btn_quding")) << "nothing new takes its place";

  search("lb_txtone");
  close(HERO_EXTRACT);
  answer(found({{LotteryPrize::Hero, ZHOU_CANG}}));
  // The unseen hero has to outlast this empty reply too, and be shown when the screen opens; the
  // second opening shows him no more.
  answer(found({}));  // he has logged in again
  open(HERO_EXTRACT);
  EXPECT_TRUE(turnsCard()) << "he has not seen it yet";
  close(HERO_EXTRACT);
  open(HERO_EXTRACT);
  ASSERT_TRUE(comes("lb_coinmiefen"));
  stage.pass(1s);
  EXPECT_FALSE(sees("mov_openBox")) << "and sees it once";
}

TEST_F(HeroSearchScreen, whatCoinsHaveFoundLiesBesideTheirOwnCard) {
  choose("btn_annioubutton1");
  search("lb_txtone");
  tapOn("btn_guanbibutton");
  choose("btn_annioubutton2");
  // The gold card is open when the coins' finds arrive, so the screen has to change over to the
  // coin card.
  EXPECT_TRUE(sees("img_yuanbaotu"));
  answer(found({{LotteryPrize::Peaches, 0, 2}}));
  EXPECT_TRUE(soon([] { return sees("btn_quding"); }));
  EXPECT_TRUE(sees("img_qianbitu"));
  EXPECT_FALSE(sees("img_yuanbaotu"));
}

TEST_F(HeroSearchScreen, whatIsFoundUnderThePlayersFingerOpensOneCard) {
  choose("btn_annioubutton1");
  search("lb_txtone");
  tapOn("btn_guanbibutton");
  const Point button = middle(*find("btn_annioubutton2"));
  // The finds arrive between press and lift. They open the coin card, and the lift must not open
  // that for gold as well; a second card would show after the first is closed.
  press(button);
  answer(found({{LotteryPrize::Peaches, 0, 2}}));
  lift(button);
  EXPECT_TRUE(soon([] { return sees("btn_quding"); }));
  tapOn("btn_guanbibutton");
  stage.pass(100ms);
  EXPECT_FALSE(sees("btn_quding"));
  EXPECT_TRUE(sees("btn_annioubutton2")) << "the face is there again";
}

TEST_F(HeroSearchScreen, theFaceTellsWhenTheNextOneIsFree) {
  answer(found({}, serverTime() + 1500));
  EXPECT_TRUE(sees("lb_coinTime"));
  EXPECT_FALSE(sees("img_coinmianfei"));
  answer(found({}, serverTime() + 20));
  // The server's clock runs in real time, so passing time on the stage would not do; 30ms go
  // safely beyond the 20 of the reply.
  std::this_thread::sleep_for(30ms);
  emit(TimeUpdate{});
  EXPECT_FALSE(sees("lb_coinTime"));
  EXPECT_TRUE(sees("img_coinmianfei"));
}

TEST_F(HeroSearchScreen, findsShowByTheirKind) {
  // Souls with id 0 belong to no hero and get the general name. The kinds 8 and 0 are unknown and
  // must give an empty name, white and no icon.
  const struct {
    HeroExtractVo find;
    const char* name;
    uint32_t color;
    bool hasIcon = true;
  } cases[] = {{{LotteryPrize::Hero, ZHOU_CANG}, "周仓", 0x3C6DF0},
               {{LotteryPrize::HeroSouls, 0}, "将魂石", 0xD73AED},
               {{LotteryPrize::StrengthenStones}, "强化石", 0xFFFFFF},
               {{LotteryPrize::Peaches}, "兵书残卷", 0xFFFFFF},
               {{8}, "", 0xFFFFFF, false},
               {{0}, "", 0xFFFFFF, false}};
  for (const auto& [find, name, color, hasIcon] : cases) {
    EXPECT_EQ(HeroExtractHelp::getName(find), name);
    EXPECT_EQ(HeroExtractHelp::getColor(find), color) << name;
    EXPECT_EQ(HeroExtractHelp::getIcon(find, {41, 41}) != nullptr, hasIcon) << name;
  }
}
