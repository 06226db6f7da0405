/*
 * Plays a lord's dealings with his heroes against a server: hiring and dismissing, handing on
 * equipment, souls, stars, war souls, the quarry and the searches. A test usually prepares the
 * player as JSON with play(), sends requests as tom and then checks the replies one after the
 * other; refused() is expected where the server has to say no. What one request leaves behind is
 * the ground for the next, so the steps inside a test can't be reordered. Two tests do without
 * requests and compute the values of heroes from a Player in memory.
 */
#include <limits>
#include <set>

#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "game/growth/DanceSoulLvInfo.h"
#include "game/growth/HeroUpStarInfo.h"
#include "game/growth/HeroUpStarProInfo.h"
#include "game/hero/HeroInfo.h"
#include "game/hero/HeroMaterialInfo.h"
#include "game/hero/RecruitHeroInfo.h"
#include "proto/Ask.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/Souls.h"
#include "proto/formation.pb.h"
#include "proto/home.pb.h"
#include "proto/item.pb.h"
#include "server/hero/Heroes.h"
#include "tests/server/MysticalPrices.h"
#include "tests/server/Playing.h"

using testing::ElementsAre;

namespace {

// Both helpers only send. The test itself has to read the answer, with hear() or refused().
class HeroesTest : public Playing {
 protected:
  // The state names where the hero is now, and the request moves him on from there: Open recruits
  // him for souls, InSquad sends him away and Left calls him back.
  void hire(int state, int heroId) {
    msg::HireHeroReqMsg wish;
    wish.set_msgtype(state);
    wish.set_heroid(heroId);
    tom.send(wish);
  }

  // A template because starting and growing a training are separate message types that share
  // set_collecttype(). The wish comes by value, so that a temporary can be filled in here.
  template <class Wish>
  void collect(Wish wish, int kind) {
    wish.set_collecttype(kind);
    tom.send(wish);
  }
};

}  // namespace

TEST_F(HeroesTest, joinForTheirSoulsAndLeaveWithoutTheirThings) {
  const RecruitHeroInfo& first = table<RecruitHeroInfo>()[0];
  // The purse holds exactly his price. He has a weapon and a seat even before he is hired, so that
  // his dismissal has something to clear.
  play({{"purse", {{"blueSoul", first.heroSoul}}},
        {"items", {{{"id", 1}, {"type", ItemType::Weapon}, {"row", 1}, {"container", first.heroId}}}},
        {"lineUps", {{{"formation", 1}, {"seats", {0, first.heroId, 0, 0, 0, 900}}}}}});
  hire(RecruitState::Open, 520);
  EXPECT_TRUE(refused()) << "a special hero has no price";
  hire(RecruitState::Open, first.heroId);
  EXPECT_THAT(tom.hear<msg::HeroHireResMsg>()->heros(), ElementsAre(first.heroId));
  EXPECT_EQ(tom.hear<msg::HeroListResMsg>()->hero_size(), 2);
  hire(RecruitState::Open, first.heroId);
  EXPECT_TRUE(refused()) << "he is here already";

  // The lord's own hero can't be sent away.
  hire(RecruitState::InSquad, ROLE_HERO);
  EXPECT_TRUE(refused());
  hire(RecruitState::InSquad, first.heroId);
  // His weapon has to be back in the bag when he goes, else it would be out of reach with him.
  EXPECT_EQ(tom.hear<msg::ItemMoveResMsg>()->itemmove(0).tocontainerid(), Bag::Equip);
  EXPECT_THAT(tom.hear<msg::HeroHireResMsg>()->absentheros(), ElementsAre(first.heroId));
  // Seats are indexed by the cells of this string. The formation opens cells 1, 2, 5, 6 and 9, and
  // the closed ones read -1. Cell 1 was his and is 0 now, while 900 keeps cell 5.
  EXPECT_EQ(tom.hear<msg::ZhenfaResMsg>()->list(0).position(),
            "-1,0,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1");

  // Calling him back costs no souls: the purse was emptied by the first hire.
  hire(RecruitState::Left, first.heroId);
  EXPECT_THAT(tom.hear<msg::HeroHireResMsg>()->heros(), ElementsAre(first.heroId));
}

TEST_F(HeroesTest, whoeverIsFoundForAFullSquadWaitsToBeCalledBack) {
  constexpr int FOUND = 1;  // by everybody's first search
  // Everybody from the recruiting table joins except the one who is to be found. Together with the
  // lord's own hero they must fill the squad exactly, or the search would not meet a full one; the
  // assertion below stops the test if the table changes.
  json heroes = {{{"id", ROLE_HERO}}};
  for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>())
    if (hero.heroId != FOUND) heroes.push_back({{"id", hero.heroId}});
  ASSERT_EQ(heroes.size(), MOST_HEROES);
  play({{"heroes", heroes}});
  ask(Ask::SearchHeroes, {1, static_cast<int>(SearchKind::Coins)});
  EXPECT_THAT(tom.hear<msg::HeroHireResMsg>()->absentheros(), ElementsAre(FOUND));
  // There is still no room for him. Only after somebody else has been sent away does the same
  // request succeed.
  hire(RecruitState::Left, FOUND);
  EXPECT_TRUE(refused());
  hire(RecruitState::InSquad, heroes.back()["id"]);
  EXPECT_TRUE(tom.hear<msg::HeroHireResMsg>());
  hire(RecruitState::Left, FOUND);
  EXPECT_THAT(tom.hear<msg::HeroHireResMsg>()->heros(), ElementsAre(FOUND));
}

TEST_F(HeroesTest, whoTakesASeatTakesOverWhatWasWornThere) {
  const RecruitHeroInfo& first = table<RecruitHeroInfo>()[0];
  play({{"purse", {{"blueSoul", first.heroSoul}}},
        {"items",
         {{{"id", 1}, {"type", ItemType::Armor}, {"row", 1}, {"container", ROLE_HERO}, {"cell", 1}}}}});
  // The parameters are the receiver first and then the giver. A receiver of 0 means the bag, as at
  // the end of this test.
  ask(Ask::PassOnEquip, {first.heroId, ROLE_HERO});
  EXPECT_TRUE(refused()) << "his quests come first";
  hire(RecruitState::Open, first.heroId);
  ask(Ask::PassOnEquip, {first.heroId, ROLE_HERO});
  EXPECT_EQ(tom.hear<msg::ItemMoveResMsg>()->itemmove(0).tocontainerid(), first.heroId);
  EXPECT_TRUE(tom.hear<msg::ZhenfaAutoResMsg>());
  ask(Ask::PassOnEquip, {0, first.heroId});
  EXPECT_EQ(tom.hear<msg::ItemMoveResMsg>()->itemmove(0).tocontainerid(), Bag::Equip);
}

TEST_F(HeroesTest, theSeatGoesAlongWithWhatIsWornThere) {
  play({{"heroes", {{{"id", ROLE_HERO}}, {{"id", 12}}, {{"id", 13}}}},
        {"items", {{{"id", 1}, {"type", ItemType::Armor}, {"row", 1}, {"container", 12}, {"cell", 1}}}},
        {"lineUps", {{{"formation", 1}, {"seats", {0, 12, 13, 0, 0, ROLE_HERO}}}}}});
  // The third parameter hands on the seat, too. 13 leaves cell 2 for cell 1, where 12 stood, so
  // his old cell is 0 afterwards and 12 has none.
  ask(Ask::PassOnEquip, {13, 12, 1});
  EXPECT_EQ(tom.hear<msg::ZhenfaResMsg>()->list(0).position(),
            "-1,13,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1");
  // With the bag as receiver nobody takes the seat, and cell 1 becomes empty.
  ask(Ask::PassOnEquip, {0, 13, 1});
  EXPECT_EQ(tom.hear<msg::ZhenfaResMsg>()->list(0).position(),
            "-1,0,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1");
}

TEST_F(HeroesTest, soulsAreTrainedAndTaken) {
  play({{"purse", {{"coin", 3000}}}});
  collect(msg::GrowHeroSoulReqMsg(), SoulKind::Blue);
  EXPECT_TRUE(refused()) << "nothing is in training";
  collect(msg::InitHeroSoulReqMsg(), SoulKind::Purple);
  EXPECT_TRUE(refused()) << "from level 40";
  collect(msg::InitHeroSoulReqMsg(), SoulKind::Blue);
  ASSERT_EQ(tom.hear<msg::InitHeroSoulResMsg>()->herosoul_size(), 8) << "the first of a day is free";
  // A second start would replace the eight balls that have not been grown yet, so it is refused
  // until they are.
  collect(msg::InitHeroSoulReqMsg(), SoulKind::Blue);
  EXPECT_TRUE(refused()) << "it would throw the balls away";
  collect(msg::GrowHeroSoulReqMsg(), SoulKind::Blue);
  auto grown = tom.hear<msg::GrowHeroSoulResMsg>();
  ASSERT_TRUE(grown);
  int sum = 0;
  // Each ball lists several counts, and the last one is what it is worth in the end. Their sum is
  // what the player must receive below.
  for (const auto& ball : grown->herosoul()) sum += *ball.soulcount().rbegin();

  auto again = tom.comeBack("tom");
  EXPECT_EQ(again->cursoul().herosoul_size(), 8) << "a training outlives the connection";
  ASSERT_TRUE(tom.hear<msg::HeroHireResMsg>());
  msg::ReceiveHeroSoulReqMsg take;
  take.set_msgtype(SoulGain::Take);
  tom.send(take);
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->bluesoul(), sum);
  // The souls can be taken once; the training is gone with them.
  tom.send(take);
  EXPECT_TRUE(refused());
}

TEST_F(HeroesTest, soulsAreExchangedInOneMessage) {
  play({{"purse", {{"blueSoul", 100}}}});
  msg::Blue2PurpleReqMsg wish;
  wish.set_bluesoul(100);
  tom.send(wish);
  const auto exchanged = tom.hear<msg::PropertiesResMsg>();
  ASSERT_TRUE(exchanged);
  // PropertiesResMsg carries changes and not balances, so the 100 souls spent read as -100. Ten
  // blue ones make a purple one: 100 / 10 = 10. Both changes must be in this one message.
  EXPECT_EQ(exchanged->bluesoul(), -100);
  EXPECT_EQ(exchanged->purplesoul(), 10);
  // The purse is down to 0, so the same wish can't be paid again.
  tom.send(wish);
  EXPECT_TRUE(refused());
}

TEST_F(HeroesTest, soulsAreSoldInBatches) {
  play({{"level", 40}, {"purse", {{"coin", 100'000}, {"gold", 120}}}});
  const auto buy = [this](int count) {
    msg::ReceiveHeroSoulReqMsg batches;
    batches.set_msgtype(SoulGain::BuyBatches);
    batches.set_count(count);
    tom.send(batches);
  };
  // Counts come from the client and have to be checked before they are multiplied: 1 << 30 times 2
  // is already more than a 32-bit int holds.
  for (int count : {-1, 0, 3, 100, 1 << 30}) {
    buy(count);
    EXPECT_TRUE(refused()) << count;
  }
  buy(2);
  // Two messages of the same type follow each other: the first takes the price, the second brings
  // the souls.
  ASSERT_TRUE(tom.hear<msg::PropertiesResMsg>()) << "the price";
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->purplesoul(), 240);
}

TEST_F(HeroesTest, trainToTheEndOfTheirStarAndRise) {
  const HeroUpStarInfo& info = table<HeroUpStarInfo>()[0];
  json materials;
  // Exactly the materials that the table asks for this rise, as pairs of id and count.
  for (const auto& [id, count] : info.items[1]) materials.push_back({id, count});
  play({{"heroes", {{{"id", 900}}, {{"id", info.heroId}, {"training", 19}}}},
        {"purse", {{"heroSoul", 100000}}},
        {"materials", materials}});
  // Reads the second hero of the list, as the lord's own comes first. The text is his training and
  // his star, so "[20,1]" is level 20 at star 1.
  const auto trained = [this] { return tom.hear<msg::HeroListResMsg>()->hero(1).train(); };
  // A first parameter of 1 trains by one level, 2 raises the star. He starts at 19, and the star
  // needs 20.
  ask(Ask::TrainHero, {2, info.heroId});
  EXPECT_TRUE(refused()) << "one level is missing";
  ask(Ask::TrainHero, {1, info.heroId});
  EXPECT_EQ(trained(), "[20,1]");
  // Level 20 is the end for this star, however many souls are left.
  ask(Ask::TrainHero, {1, info.heroId});
  EXPECT_TRUE(refused());
  ask(Ask::TrainHero, {2, info.heroId});
  EXPECT_EQ(tom.hear<msg::HeroStarResMsg>()->star(), 2);
  EXPECT_EQ(trained(), "[20,2]");
  ask(Ask::TrainHero, {1, ROLE_HERO});
  EXPECT_TRUE(refused());
}

TEST_F(HeroesTest, countAllThatThePlayerHasPaidFor) {
  Player player;
  Hero zhouCang{.id = 1, .training = 20}, guanYu{.id = 520};
  const HeroValues before = valuesOf(player, zhouCang);
  EXPECT_EQ(before.troops, 1168);
  zhouCang.star = 2;
  // The star multiplies the sum of everything else: 1168 * 1.05 = 1226.4, of which 1226 remain.
  EXPECT_EQ(valuesOf(player, zhouCang).troops, 1226) << "5 percent of all the rest";

  player.adviser.level = 2;
  // Compared with the values from before the star, so this also shows that a star leaves heroic
  // and tenacity alone.
  EXPECT_EQ(valuesOf(player, zhouCang).heroic, before.heroic + 2);
  EXPECT_EQ(valuesOf(player, zhouCang).tenacity, before.tenacity + 2);

  player.star = 29;  // the one before it is the first that teaches force
  // Taken after the star of the player is set, so that the differences below come from the lines
  // alone.
  const HeroValues untrained = valuesOf(player, guanYu);
  player.specialHeroes[guanYu.id].lines = {{2, 5}, {3, 5}};  // four levels and the first that is a rate
  const msg::HeroInfoResMsg told = heroTold(player, guanYu);
  EXPECT_EQ(told.strengthadd(), 5 + 4);
  // Both lines stand at level 5, whose gain is a rate: a hundredth of crit from one and of
  // skillHarm from the other.
  EXPECT_DOUBLE_EQ(valuesOf(player, guanYu).crit, untrained.crit + 0.01);
  EXPECT_DOUBLE_EQ(valuesOf(player, guanYu).skillHarm, untrained.skillHarm + 0.01);
}

// His screen has a place for each of them.
TEST_F(HeroesTest, linesRaiseEverythingThatTheyShow) {
  Player player;
  player.specialHeroes[520].lines = {{1, 50}, {2, 50}, {3, 50}};
  // Asks for the share of the lines alone. In the full values of a hero the other sources would
  // hide a line that adds nothing.
  const HeroValues bonus = bonusOfLines(player, 520);
  for (const auto value : {&HeroValues::attack, &HeroValues::defence, &HeroValues::magic, &HeroValues::force,
                           &HeroValues::intelligence, &HeroValues::command, &HeroValues::troops})
    EXPECT_GT(bonus.*value, 0);
}

TEST_F(HeroesTest, areToldAnewWhenAStudyRaisesTheAdviser) {
  // One point short of the next level, so that whatever the offering brings is enough to rise.
  play({{"adviser", {{"exp", table<ArmyAdviserLevelInfo>().find(1)->exp - 1}}}});
  ask(Ask::OfferToAdviser, {1});
  // Taken from the reply and not assumed to be 2, as one offering may carry the adviser past
  // several levels.
  const int level = tom.hear<msg::CommanderResMsg>()->level();
  auto heroes = tom.hear<msg::HeroListResMsg>();
  ASSERT_TRUE(heroes);
  // This can be an equality because nothing else gives this new player's hero any heroic.
  EXPECT_EQ(heroes->hero(0).heroic(), table<ArmyAdviserLevelInfo>().find(level)->heroic);
}

TEST_F(HeroesTest, warSoulsWakeOneAfterTheOther) {
  play({{"purse", {{"battleSoul", 100}}}});
  ask(Ask::TrainWarSouls, {});
  auto souls = tom.hear<msg::BookUpgradeResMsg>();
  ASSERT_TRUE(souls);
  EXPECT_GT(souls->hp(), 0);
  // Checks both directions at once: the soul of the troops must be awake, and every other one must
  // still be at level 0.
  for (const auto& soul : souls->souls()) EXPECT_EQ(soul.level() > 0, soul.id() == WarSoul::Troops);
  ask(Ask::TrainWarSouls, {});
  EXPECT_TRUE(refused()) << "the battle souls are spent";
}

TEST_F(HeroesTest, aWarSoulWakesAsSoonAsTheOneBeforeItIsFarEnough) {
  const auto awake = [this] {
    const auto souls = tom.hear<msg::BookUpgradeResMsg>();
    // The set sorts the ids, so ElementsAre below has to name the souls in ascending order.
    std::set<int> awake;
    for (const auto& soul : souls->souls())
      if (soul.level()) awake.insert(soul.id());
    return awake;
  };
  // One point below the end of level 9. A single training then reaches level 10, which wakes the
  // next soul.
  const int almost = table<DanceSoulLvInfo>().find(9)->exp - 1;
  // Numbers can't be the keys of a JSON object, so the souls are written as a list of pairs of id
  // and soul.
  play({{"purse", {{"battleSoul", 100}}},
        {"warSouls", json::array({{WarSoul::Troops, {{"level", 9}, {"exp", almost}}}})}});
  ask(Ask::TrainWarSouls, {});
  EXPECT_THAT(awake(), ElementsAre(WarSoul::Troops, WarSoul::Tenacity));
  // This player is stored at level 10 with the second soul missing. No training happens here, so
  // the login itself has to wake it.
  playAgain(preparedPlayer(json{{"warSouls", json::array({{WarSoul::Troops, {{"level", 10}}}})}}.dump()));
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_THAT(awake(), ElementsAre(WarSoul::Troops, WarSoul::Tenacity)) << "whenever he got there";
}

TEST_F(HeroesTest, theQuarryOffersStonesForItsMultiplier) {
  // He left in the middle of a choice: 80 stones are on offer at a multiplier of 8, and one shovel
  // is left.
  play({{"purse", {{"hoe", 1}}}, {"quarry", {{"multiplier", 8}, {"offer", 80}}}});
  ASSERT_TRUE(tom.comeBack("tom"));
  const auto left = tom.hear<msg::MiningResMsg>();
  ASSERT_TRUE(left) << "the login tells how he left it";
  EXPECT_EQ(std::tuple(left->stone(), left->multi(), left->isselect()), std::tuple(80, 8, 1));
  // He has a shovel, so only the open choice can be the reason. A dig now would overwrite the
  // offer.
  ask(Ask::Dig, {1});
  EXPECT_TRUE(refused()) << "the player has to choose first";
  // Choice 1 takes the offer: all 80 stones, for which the multiplier falls back to 1.
  ask(Ask::ChooseAfterDig, {1});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->strengthenstone(), 80);
  EXPECT_EQ(tom.hear<msg::MiningResMsg>()->multi(), 1);
  ask(Ask::Dig, {1});
  EXPECT_TRUE(tom.hear<msg::MiningResMsg>());
  ask(Ask::Dig, {1});
  EXPECT_TRUE(refused()) << "the shovel is worn out";
}

TEST_F(HeroesTest, aVeinThatIsKeptBringsAFewStones) {
  play({{"quarry", {{"multiplier", 8}, {"offer", 80}}}});
  ask(Ask::ChooseAfterDig, {3});
  EXPECT_TRUE(refused());
  // Choice 2 gives up the 80 stones for 5, and the multiplier of 8 stays for the next dig.
  ask(Ask::ChooseAfterDig, {2});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->strengthenstone(), 5);
  const auto vein = tom.hear<msg::MiningResMsg>();
  EXPECT_EQ(vein->multi(), 8);
  EXPECT_FALSE(vein->isselect());
}

// Else more would rise than the choice promises.
TEST_F(HeroesTest, aDigBringsStonesOrAChoice) {
  constexpr int DIGS = 20;
  play({{"purse", {{"hoe", DIGS}}}, {"quarry", {{"multiplier", 32}}}});
  // The dice decide what a dig brings, so the loop accepts either outcome and checks that the rest
  // fits to it.
  for (int dig = 0; dig < DIGS; ++dig) {
    ask(Ask::Dig, {1});
    const auto heard = tom.hearUntil<msg::MiningResMsg>();
    // One PropertiesResMsg is for the shovel that was spent. A second one before the MiningResMsg
    // means that the dig has brought stones already, and then nothing may be left to choose.
    const bool hasStones = std::ranges::count(heard, msg::PropertiesResMsg().GetTypeName()) > 1;
    ask(Ask::ChooseAfterDig, {2});
    if (hasStones) {
      EXPECT_TRUE(refused());
    } else {
      EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->strengthenstone(), 5);
      // Has to be read here, or the hearUntil() of the next round would stop at this message.
      EXPECT_TRUE(tom.hear<msg::MiningResMsg>());
    }
  }
}

TEST_F(HeroesTest, goldenShovelsAreForVips) {
  play({{"purse", {{"gold", 100}}}});
  ask(Ask::Dig, {2});
  EXPECT_TRUE(refused());
}

TEST_F(HeroesTest, theFirstSearchForCoinsFindsTheHeroOfTheStory) {
  play({{"purse", {{"coin", 900'000}}}});
  // Without a connection the pointer stays null, and the assertion below reports it instead of a
  // crash.
  const auto state = tom.comeBack("tom") ? tom.hear<msg::HeroLotteryResMsg>() : nullptr;
  ASSERT_TRUE(state) << "the login tells it";
  EXPECT_EQ(state->result_size(), 0);
  EXPECT_EQ(state->freecoin(), 5);
  EXPECT_EQ(state->freecointime(), 0);
  tom.hear<msg::HeroHireResMsg>();

  // The parameters are the size of the search, 1 for one and 2 for ten, and the currency, 1 for
  // coins and 2 for gold. There is no gold in the purse, so this one is free.
  ask(Ask::SearchHeroes, {1, 2});
  EXPECT_EQ(tom.hear<msg::HeroLotteryResMsg>()->result_size(), 1) << "another search comes before";
  ask(Ask::SearchHeroes, {1, 1});
  const auto found = tom.hear<msg::HeroLotteryResMsg>();
  ASSERT_EQ(found->result_size(), 1);
  EXPECT_EQ(found->result(0).type(), LotteryPrize::Hero);
  // The search for gold before it must not have used up the promise of the first search for coins.
  EXPECT_EQ(found->result(0).itemid(), 1);
  EXPECT_EQ(found->freecoin(), 4);
  EXPECT_GT(found->freecointime(), 0) << "it was free";
  ask(Ask::SearchHeroes, {2, 1});
  EXPECT_EQ(tom.hear<msg::HeroLotteryResMsg>()->result_size(), 10);
  // Nothing is left for another ten, there never was any gold and its free search is gone, and a
  // currency 3 does not exist.
  for (const auto& [times, currency] : {std::pair(2, 1), std::pair(2, 2), std::pair(1, 2), std::pair(1, 3)}) {
    ask(Ask::SearchHeroes, {times, currency});
    EXPECT_TRUE(refused()) << times << " for " << currency;
  }
}

TEST_F(HeroesTest, whoeverHasReadThePriceOfASearchKeepsHisFreeOne) {
  play({{"purse", {{"coin", 100'000}}}});
  // The third parameter says that the player agrees to pay, though a free search is waiting. The
  // count of free ones must therefore stay at 5.
  ask(Ask::SearchHeroes, {1, 1, 1});
  auto found = tom.hear<msg::HeroLotteryResMsg>();
  if (!found->result_size()) found = tom.hear<msg::HeroLotteryResMsg>();  // that was the login's
  EXPECT_EQ(found->result_size(), 1);
  EXPECT_EQ(found->freecoin(), 5);
  ask(Ask::SearchHeroes, {1, 1, 1});
  EXPECT_TRUE(refused()) << "he has paid for it";
}

TEST_F(HeroesTest, aSearchKeepsItsPromise) {
  play({{"purse", {{"coin", 100 * 900'000}, {"gold", 101 * 2700}}}});
  // Tells whether at least one find has the quality or a better one. Finds without an item don't
  // count, and materials count only in a search for coins: one for gold has to keep its promise
  // with a hero.
  const auto finds = [this](int times, int currency, int quality) {
    ask(Ask::SearchHeroes, {times, currency});
    const auto found = tom.hear<msg::HeroLotteryResMsg>();
    return std::ranges::any_of(found->result(), [&](const msg::HeroLottery& find) {
      if (!find.itemid()) return false;
      if (find.type() != LotteryPrize::Material)
        return table<HeroInfo>().find(find.itemid())->quality >= quality;
      return currency == 1 && table<HeroMaterialInfo>().find(find.itemid())->quality >= quality;
    });
  };
  constexpr int BLUE = 3, PURPLE = 4;
  EXPECT_TRUE(finds(1, 2, PURPLE)) << "the first one for gold";
  // The finds are random, so the promise is tried a hundred times for each currency.
  for (int i = 0; i < 100; ++i) {
    EXPECT_TRUE(finds(2, 2, PURPLE)) << i;
    EXPECT_TRUE(finds(2, 1, BLUE)) << i;
  }
}

// The lowest unit price among all goods of that name, so that a search is measured against the
// best bargain. The name must match exactly; without a match the result is the largest double.
double priceInMysticalStore(const std::string& name) {
  double price = std::numeric_limits<double>::max();
  for (const MysticalStoreItemInfo& goods : table<MysticalStoreItemInfo>())
    if (goods.name == name) price = std::min(price, unitPrice(goods));
  return price;
}

TEST_F(HeroesTest, aPaidSearchIsWorthItsPriceInTheMysticalStore) {
  constexpr int SEARCHES = 150;
  constexpr int64_t NOT_SOON = 4'000'000'000'000;
  // One search of each kind is behind him, so the gifts of the first ones don't count, and the
  // next free ones are millennia of minutes away: every search here is paid.
  play({{"purse", {{"coin", SEARCHES * 100'000}, {"gold", SEARCHES * 300}}},
        {"heroSearch",
         {{"searches", 1}, {"searchesForGold", 1}, {"freeForCoins", NOT_SOON}, {"freeForGold", NOT_SOON}}}});
  const std::map<int, std::string> names = {{LotteryPrize::HeroSouls, "将魂石"},
                                            {LotteryPrize::StrengthenStones, "强化石"},
                                            {LotteryPrize::Merit, "功勋"},
                                            {LotteryPrize::Prestige, "声望"},
                                            {LotteryPrize::Peaches, "兵书残卷"}};
  // Prices are compared in coins, with a piece of gold taken as 5000 of them: 300 * 5000 =
  // 1,500,000.
  for (const auto& [currency, price] : {std::pair(1, 100'000), std::pair(2, 300 * 5000)}) {
    std::set<int> found;
    for (int i = 0; i < SEARCHES; ++i) {
      ask(Ask::SearchHeroes, {1, currency});
      const msg::HeroLottery find = tom.hear<msg::HeroLotteryResMsg>()->result(0);
      if (!names.contains(find.type())) continue;  // a hero whom he has already leaves souls
      const std::string& name = names.at(find.type());
      EXPECT_GE(find.itemcount() * priceInMysticalStore(name), price) << name;
      found.insert(find.type());
    }
    // Every kind of prize has to turn up for each currency, or its worth would not have been
    // tested.
    EXPECT_EQ(found.size(), names.size());
  }
}

TEST_F(HeroesTest, questsLeadToASpecialHeroAndMartialSoulsOn) {
  play({{"heroes", {{{"id", 900}}, {{"id", 2}}}},
        {"purse", {{"coin", 100'000}, {"gold", 1100}, {"heroSoul", 4000}, {"wuSoul", 10}}}});
  ASSERT_TRUE(tom.hear<msg::HeroTrainResMsg>());
  ask(Ask::TrainHeroLine, {300, 1});
  EXPECT_TRUE(refused()) << "he is not here yet";
  ask(Ask::AdvanceHero, {12, 0});
  EXPECT_TRUE(refused()) << "no quests lead to him";
  for (int quest = 1; quest <= 4; ++quest) {
    // Only the third quest is sent with a 1. The list in the reply grows by one entry for each
    // quest that is done, and the fourth brings the hero.
    ask(Ask::AdvanceHero, {300, quest == 3});
    EXPECT_EQ(json::parse(tom.hear<msg::HuDetailResMsg>()->detail()).size(), quest);
  }
  EXPECT_THAT(tom.hear<msg::HeroHireResMsg>()->heros(), ElementsAre(300));
  EXPECT_EQ(tom.hear<msg::HeroResMsg>()->heroid(), 300) << "the player reads of it";
  ask(Ask::AdvanceHero, {300, 0});
  EXPECT_TRUE(refused());

  ask(Ask::TrainHeroLine, {300, 1});
  auto paid = tom.hear<msg::PropertiesResMsg>();
  // The level costs 28 souls: all 10 that he has, and gold in place of the other 18.
  EXPECT_EQ(paid->wusoul(), -10);
  EXPECT_EQ(paid->yuanbao(), -2) << "for the 18 souls that were missing";
  EXPECT_EQ(tom.hear<msg::HtHeroResMsg>()->lines(0).level(), 1);
  ask(Ask::TrainHeroLine, {300, 9});
  EXPECT_TRUE(refused());
}
