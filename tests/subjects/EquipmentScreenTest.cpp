/*
 * Plays the equipment screen by finger: things are put on, taken off, carried, sold and scrolled
 * past, and both the requests and what the player can read are checked. A test first fills the
 * models with meet and own, then opens the screen, touches it and compares sent() with the
 * expected request. It then delivers the server's answer by hand, so the state between request and
 * answer can be examined too. Things are found by their place in a bag or on a hero, not by their
 * order on the screen.
 */
#include <gmock/gmock.h>

#include "game/guide/GuideModel.h"
#include "game/item/BagView.h"
#include "game/item/BestItem.h"
#include "game/item/EquipModel.h"
#include "game/item/HeroListRenderer.h"
#include "game/item/ItemQuestions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/connection.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// SWORD + 1 is ARMOUR and SWORD + 2 is RING, so a test that counts up from one of them must not
// use the others for different things.
constexpr int SWORD = 10'001, ARMOUR = 10'002, RING = 10'003, ZHOU_CANG = 1, WANG_YUN = 2;
constexpr int SEAL = 21;  // a magic weapon that serves the player himself alone

class EquipmentScreen : public PlayedScreen {
 protected:
  void openEquipment() {
    open(EQUIPMENT);
    ASSERT_TRUE(comes("con_bag"));
    stage.pass(1s);
    // Reading the requests also empties the record, so a test starts without those that the
    // opening made.
    sent();
  }

  // Finds a visible cell by its index in the bag. It throws when no such cell is in sight, and the
  // tests use that to tell how far the bag has scrolled.
  BagListItemRenderer& cell(int index) {
    for (auto* each : all<BagListItemRenderer>(stage))
      if (each->visible() && each->place().containerIndex == index) return *each;
    throw std::out_of_range("no cell " + std::to_string(index));
  }
  // The container of a worn thing is the hero's id and its index is the item type less one: a
  // magic weapon, type 3, sits in place 2. Heroes who are not shown are not found.
  HeroEquipmentUI& slot(int heroId, int itemType) {
    for (auto* each : all<HeroEquipmentUI>(stage))
      if (each->shown() && each->place().containerId == heroId &&
          each->place().containerIndex == itemType - 1)
        return *each;
    throw std::out_of_range("no slot of hero " + std::to_string(heroId));
  }
  std::vector<int> heroesInSight() {
    // The slots of one hero stand at the same height, so the map keeps one entry for a row and
    // sorts the rows from top to bottom.
    std::map<float, int> byHeight;
    for (const auto* each : all<HeroEquipmentUI>(stage))
      if (each->shown()) byHeight[each->bounds(stage).y] = each->place().containerId;
    std::vector<int> heroes;
    for (const auto& [height, hero] : byHeight) heroes.push_back(hero);
    return heroes;
  }
  // The levels that are to be read in it: none when it looks empty.
  static std::vector<std::string> reads(ItemCell& cell) {
    std::vector<std::string> texts;
    for (const Label* label : all<Label>(cell))
      if (label->shown()) texts.push_back(label->text());
    return texts;
  }
  // The arrow is the last button of a slot that has more than one. Null means that the bag offers
  // this hero nothing for the slot.
  static Button* arrow(HeroEquipmentUI& slot) {
    const auto buttons = all<Button>(slot);
    return buttons.size() > 1 ? buttons.back() : nullptr;
  }

  void scroll(const ItemCell& under) {  // to the end
    // The pause lets the rolling come to rest, so that the cells are looked up where they stay.
    stage.roll(200, middle(under));
    stage.pass(3s);
  }
};

}  // namespace

TEST_F(EquipmentScreen, anArrowPutsOnTheBestAndNothingMovesBeforeTheAnswer) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 1}, {ARMOUR, ItemType::Armor, 0, Bag::Equip, 1}});
  openEquipment();
  EXPECT_THAT(all<BagListItemRenderer>(stage), SizeIs(8));
  EXPECT_THAT(reads(cell(0)), ElementsAre("+1"));
  EXPECT_THAT(reads(cell(1)), ElementsAre("+0"));
  EXPECT_FALSE(arrow(slot(ROLE_HERO, ItemType::MagicWeapon))) << "the bag has none";

  tap(*arrow(slot(ROLE_HERO, ItemType::Weapon)));
  // The numbers are the container and cell that the thing leaves, then those it goes to. For a
  // hero the container is his id.
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {Bag::Equip, 0, ROLE_HERO, 0})));
  // After a tap on the arrow the sword still shows in the bag and the slot is still empty. The
  // server's answer moves it.
  EXPECT_THAT(reads(cell(0)), ElementsAre("+1"));
  EXPECT_THAT(reads(slot(ROLE_HERO, ItemType::Weapon)), IsEmpty());
  answer(moved(SWORD, ROLE_HERO, 0));
  EXPECT_THAT(reads(cell(0)), IsEmpty());
  EXPECT_THAT(reads(slot(ROLE_HERO, ItemType::Weapon)), ElementsAre("+1"));
  EXPECT_FALSE(arrow(slot(ROLE_HERO, ItemType::Weapon)));
  EXPECT_EQ(textOf("lb_strenghthenLevel"), lang("equip_equipDetail_addValue", {{"value", 1}}))
      << "it is selected, as nothing was";
}

TEST_F(EquipmentScreen, twoArrowsThatAreTappedQuicklyPutOnTwoThings) {
  meet({ROLE_HERO, ZHOU_CANG});
  own({{SWORD, ItemType::Weapon, 7}, {SWORD + 1, ItemType::Weapon, 3, Bag::Equip, 1}});
  openEquipment();
  for (const int hero : {ROLE_HERO, ZHOU_CANG}) tap(*arrow(slot(hero, ItemType::Weapon)));
  // The second tap is held back until the first move is answered. By then the +7 sword is gone
  // from the bag, so the second hero gets the +3 one.
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {Bag::Equip, 0, ROLE_HERO, 0})));
  answer(moved(SWORD, ROLE_HERO, 0));
  stage.pass(100ms);
  EXPECT_TRUE(waiting<MoveItem>());
  answer(moved(SWORD + 1, ZHOU_CANG, 0));
  EXPECT_THAT(reads(slot(ZHOU_CANG, ItemType::Weapon)), ElementsAre("+3"));
}

TEST_F(EquipmentScreen, whatWasTappedIsDoneThoughTheScreenHasClosed) {
  meet({ROLE_HERO, ZHOU_CANG});
  own({{SWORD, ItemType::Weapon, 7}, {SWORD + 1, ItemType::Weapon, 3, Bag::Equip, 1}});
  openEquipment();
  for (const int hero : {ROLE_HERO, ZHOU_CANG}) tap(*arrow(slot(hero, ItemType::Weapon)));
  close(EQUIPMENT);
  // Clears the record. The move that waits now must come from the second tap, carried out after
  // the screen has gone.
  sent();
  answer(moved(SWORD, ROLE_HERO, 0));
  EXPECT_TRUE(waiting<MoveItem>());
}

TEST_F(EquipmentScreen, whoAndWhatComesMeanwhileIsThere) {
  meet({ROLE_HERO, ZHOU_CANG});
  openEquipment();
  // One message both removes a hero and brings another, and the rows have to follow while the
  // screen is open.
  msg::HeroHireResMsg squad;
  squad.add_absentheros(ZHOU_CANG);
  squad.add_heros(WANG_YUN);
  answer(squad);
  EXPECT_THAT(heroesInSight(), ElementsAre(ROLE_HERO, WANG_YUN));

  // This sword comes alone and not in a list. The hero who has just joined must be offered it as
  // well.
  msg::ItemInfoResMsg sword;
  sword.set_signalid(SWORD);
  sword.set_itemtype(ItemType::Weapon);
  sword.set_itemid(7);
  sword.set_count(1);
  sword.set_containerid(Bag::Equip);
  sword.set_containerindex(0);
  answer(sword);
  EXPECT_THAT(reads(cell(0)), ElementsAre("+7"));
  EXPECT_TRUE(arrow(slot(WANG_YUN, ItemType::Weapon)));
}

TEST_F(EquipmentScreen, whoeverLacksSomethingIsInSight) {
  const std::vector<int> heroes = {ROLE_HERO, ZHOU_CANG, 2, 3, 4};
  std::vector<Owned> swords = {{SWORD, ItemType::Weapon, 1}};
  for (const int hero : heroes)
    if (hero != ZHOU_CANG) swords.push_back({SWORD + hero, ItemType::Weapon, 1, hero});
  meet(heroes, heroes);
  own(swords);
  openEquipment();
  EXPECT_TRUE(arrow(slot(ZHOU_CANG, ItemType::Weapon)));
}

TEST_F(EquipmentScreen, theTipOfAThingLeavesItsButtonsInSight) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 1, ROLE_HERO}});
  openEquipment();
  tap(slot(ROLE_HERO, ItemType::Weapon));
  // What was added to the stage last is its last child. The width tells the small tip from a layer
  // that fills the screen, and the tip has to begin below the lower edge of the button.
  const Node& tip = stage.child(stage.children() - 1);
  ASSERT_LT(tip.width(), stage.width() / 2) << "it is open";
  EXPECT_GT(tip.bounds(stage).y, find("btn_qianghuabutton")->bounds(stage).bottom());
}

TEST_F(EquipmentScreen, aRestingFingerLiftsAThingAndAHeroTakesItAnywhere) {
  meet({ROLE_HERO, ZHOU_CANG});
  own({{SWORD, ItemType::Weapon, 1}});
  openEquipment();
  // Dropped on its own cell, the sword causes no request, but it counts as selected from then on.
  carry(cell(0), middle(cell(0)));
  EXPECT_THAT(sent(), IsEmpty()) << "it is back in its cell";
  EXPECT_THAT(reads(cell(0)), ElementsAre("+1"));
  EXPECT_TRUE(model<EquipModel>().selectedItemVo()) << "but the player has touched it";

  // This point lies 75 to the left of the weapon slot, outside it. The request still names cell 0,
  // since the kind of the thing decides the slot and not the spot where it is dropped.
  const Point face = middle(slot(ZHOU_CANG, ItemType::Weapon)) - Point{75, 0};
  carry(cell(0), face);
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {Bag::Equip, 0, ZHOU_CANG, 0})));
  // A carried thing leaves its cell at once, unlike one that an arrow puts on, so a refusal has to
  // bring it back.
  EXPECT_THAT(reads(cell(0)), IsEmpty());
  msg::ErrorResMsg no;
  // The arrival of the message is the refusal, even with the code 0.
  no.set_errorcode(0);
  answer(no);
  EXPECT_THAT(reads(cell(0)), ElementsAre("+1")) << "refused: it shows where it was";
}

TEST_F(EquipmentScreen, aSlowScrollLiftsNothing) {
  std::vector<Owned> many;
  for (int i = 0; i < BagSize::Equip; ++i) many.push_back({SWORD + i, ItemType::Weapon, i, Bag::Equip, i});
  own(many);
  meet({ROLE_HERO});
  openEquipment();
  EXPECT_LT(all<BagListItemRenderer>(stage).size(), 30u) << "only those in sight are there";
  Point at = middle(cell(4));
  press(at);
  // The finger moves one unit in each step, 120 in all. That is slow enough to be mistaken for a
  // finger that rests, which would lift the thing instead of scrolling.
  for (int i = 0; i < 120; ++i, stage.step()) move(at = at - Point{0, 1});
  lift(at);
  stage.pass(1s);
  EXPECT_FALSE(model<EquipModel>().selectedItemVo());
  EXPECT_THROW(cell(0), std::out_of_range) << "it has scrolled";
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(EquipmentScreen, theBagShowsWhateverLiesInItAndRoomForWhatIsWorn) {
  meet({ROLE_HERO});
  // Cell 13 lies beyond the eight cells that a nearly empty bag shows, so the bag has to grow to
  // reach it.
  own({{SWORD, ItemType::Weapon, 1, Bag::Equip, 13}});
  openEquipment();
  scroll(cell(0));
  EXPECT_THAT(reads(cell(13)), ElementsAre("+1"));
  close(EQUIPMENT);
  stage.pass(1s);

  std::vector<Owned> nine = {{SWORD, ItemType::Weapon, 1, ROLE_HERO, 0}};
  // Eight pieces of armour fill cells 0 to 7 and the sword is worn. The bag still has twelve
  // cells, up to index 11, so that the sword could come back.
  for (int i = 1; i < 9; ++i) nine.push_back({SWORD + i, ItemType::Armor, i, Bag::Equip, i - 1});
  own(nine);
  openEquipment();
  scroll(cell(0));
  EXPECT_NO_THROW(cell(11));
  EXPECT_THROW(cell(12), std::out_of_range);
}

TEST_F(EquipmentScreen, nothingGoesWhereItCannot) {
  meet({ROLE_HERO, ZHOU_CANG, WANG_YUN});
  std::vector<Owned> things = {{RING, ItemType::MagicWeapon, SEAL},
                               {SWORD, ItemType::Weapon, 7, ROLE_HERO, 0}};
  // With the seal in cell 0 these fill the bag to its last cell.
  for (int i = 1; i < BagSize::Equip; ++i) things.push_back({RING + i, ItemType::Armor, 0, Bag::Equip, i});
  own(things);
  openEquipment();
  // The seal may not go to another hero, whichever of his slots it is dropped on, so an alert
  // comes up and no request goes out.
  carry(cell(0), middle(slot(ZHOU_CANG, ItemType::Armor)));
  EXPECT_TRUE(isAlertOpen());
  removeAlert();
  stage.pass(500ms);
  carry(slot(ROLE_HERO, ItemType::Weapon), middle(cell(2)));
  EXPECT_TRUE(isAlertOpen()) << "the bag is full";
  removeAlert();
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_THAT(reads(slot(ROLE_HERO, ItemType::Weapon)), ElementsAre("+7"));
}

TEST_F(EquipmentScreen, theBagThatSomethingGoesToComesToTheFront) {
  meet({ROLE_HERO});
  own({{RING, ItemType::Talisman, 1, ROLE_HERO, 3}, {ARMOUR, ItemType::Armor, 4, Bag::Equip, 5}});
  openEquipment();
  carry(slot(ROLE_HERO, ItemType::Talisman), middle(cell(5)));
  // The talisman is dropped on cell 5 of the equipment bag but asks for cell 0 of its own bag.
  // Taking a thing off sends a fifth value, 1, which putting on does not.
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {ROLE_HERO, 3, Bag::Talisman, 0, 1})));
  answer(moved(RING, Bag::Talisman, 0));
  EXPECT_EQ(cell(0).place().signalId, RING);
  EXPECT_TRUE(arrow(slot(ROLE_HERO, ItemType::Talisman)));
  EXPECT_TRUE(sees("btn_insert"));
}

TEST_F(EquipmentScreen, whatIsTakenOffIsExchangedForNothingThatLiesInTheHiddenBag) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 7, ROLE_HERO, 0}, {SWORD + 1, ItemType::Weapon, 1}});
  openEquipment();
  // The talisman bag is in front now, so the cell under the finger is not the one the sword goes
  // to. In the equipment bag cell 0 is taken, and naming it would exchange the two swords, so the
  // request names the free cell 1.
  press("btn_hufu");
  carry(slot(ROLE_HERO, ItemType::Weapon), middle(cell(0)));
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {ROLE_HERO, 0, Bag::Equip, 1, 1})));
}

TEST_F(EquipmentScreen, aTextOfSomebodyElsesCanNameTheStarOfAMagicWeapon) {
  const std::string ours = lang("equip_equipDetail_levelName");
  const auto say = [](const std::string& text) {
    readLanguage("<lang id='zh'><text id='equip_equipDetail_levelName'>" + text + "</text></lang>");
  };
  meet({ROLE_HERO});
  own({{RING, ItemType::MagicWeapon, 1, ROLE_HERO, 2, 11}});
  say("%quality%-%starLevel%");
  openEquipment();
  tap(slot(ROLE_HERO, ItemType::MagicWeapon));
  // The usual text is put back as soon as the label has been written, before the check, because
  // the language is shared with other tests. Level 11 reads as quality 2 and star 3.
  say(ours);
  EXPECT_EQ(textOf("lb_level"), "2-3");
}

TEST_F(EquipmentScreen, eachBagStaysWhereThePlayerLeftIt) {
  meet({ROLE_HERO});
  std::vector<Owned> many;
  for (int i = 0; i < BagSize::Equip; ++i) many.push_back({SWORD + i, ItemType::Weapon, 1, Bag::Equip, i});
  own(many);
  openEquipment();
  scroll(cell(0));
  // The last cell is found only while the bag is scrolled to its end. The talisman bag must open
  // at its own top, and coming back must find the equipment bag at the end again.
  EXPECT_NO_THROW(cell(BagSize::Equip - 1));
  tapOn("btn_hufu");
  stage.pass(100ms);
  EXPECT_NO_THROW(cell(0));
  tapOn("btn_equip");
  stage.pass(100ms);
  EXPECT_NO_THROW(cell(BagSize::Equip - 1));
}

TEST_F(EquipmentScreen, onlyWhoeverClosesItForgetsWhatHeHasTouched) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 3, ROLE_HERO}, {RING, ItemType::Talisman, 1, ROLE_HERO, 3}});
  openEquipment();
  tap(slot(ROLE_HERO, ItemType::Talisman));
  tapOn("btn_insert");
  ASSERT_TRUE(comes("con_heroTalisman"));
  close(HUFU);
  stage.pass(1s);
  // The way through the talisman screen keeps the selection, so the button for the talisman is
  // there again. Closing with the button on the screen drops it.
  openEquipment();
  EXPECT_TRUE(sees("btn_insert"));
  tapOn("btn_guanbibutton");
  stage.pass(1s);
  openEquipment();
  EXPECT_FALSE(sees("btn_insert"));
}

TEST_F(EquipmentScreen, anAnswerThatWasLostIsSeenAfterTheNextLogin) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 1},
       {ARMOUR, ItemType::Armor, 2, ROLE_HERO, 1},
       {RING, ItemType::MagicWeapon, 1, ROLE_HERO, 2, 1}});
  openEquipment();
  // No move or rise is announced here. The list that follows the login is the one source for the
  // sword's new place and for both new levels, and the open screen has to take them over.
  model<UserModel>().loginOk();
  own({{SWORD, ItemType::Weapon, 1, ROLE_HERO, 0},
       {ARMOUR, ItemType::Armor, 3, ROLE_HERO, 1},
       {RING, ItemType::MagicWeapon, 1, ROLE_HERO, 2, 2}});
  stage.step();
  EXPECT_TRUE(cell(0).isEmpty());
  EXPECT_THAT(reads(slot(ROLE_HERO, ItemType::Weapon)), ElementsAre("+1"));
  EXPECT_THAT(reads(slot(ROLE_HERO, ItemType::Armor)), ElementsAre("+3"));
  EXPECT_THAT(reads(slot(ROLE_HERO, ItemType::MagicWeapon)), ElementsAre("2"));
}

TEST_F(EquipmentScreen, sellsPlainThingsAtOnceAndAsksBeforeOthers) {
  meet({ROLE_HERO, ZHOU_CANG});
  // The first sword is +0 and lies in the bag, so it is sold without a question. The others are
  // strengthened, have risen in level or are worn, and each of these is reason enough to ask.
  own({{SWORD, ItemType::Weapon, 0},
       {ARMOUR, ItemType::Armor, 3, Bag::Equip, 1},
       {RING, ItemType::MagicWeapon, 1, Bag::Equip, 2, 2},
       {RING + 1, ItemType::Weapon, 0, ZHOU_CANG, 0}});
  openEquipment();
  tap(cell(0));
  tapOn("btn_sell");
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::SellEquip, {Bag::Equip, 0})));
  msg::ItemInfoResMsg gone;
  gone.set_signalid(SWORD);
  gone.set_itemtype(ItemType::Weapon);
  // An item leaves the bag by a message for its own place with this id. The selection goes with
  // it, and so does the button.
  gone.set_itemid(ITEM_GONE);
  gone.set_count(1);
  gone.set_containerid(Bag::Equip);
  gone.set_containerindex(0);
  answer(gone);
  EXPECT_FALSE(sees("btn_sell"));
  EXPECT_TRUE(cell(0).isEmpty());

  tap(slot(ZHOU_CANG, ItemType::Weapon));
  tapOn("btn_sell");
  EXPECT_TRUE(isAlertOpen()) << "it is worn";
  removeAlert();
  for (const int index : {1, 2}) {
    stage.pass(500ms);
    tap(cell(index));
    tapOn("btn_sell");
    ASSERT_TRUE(isAlertOpen()) << index;
    EXPECT_THAT(sent(), IsEmpty());
    tapOn("btn_quedingbutton");
    EXPECT_THAT(sent(), SizeIs(1));
    stage.pass(500ms);
    // The sale is confirmed but not answered yet, so another tap must not ask or send again.
    tapOn("btn_sell");
    EXPECT_EQ(question(), "") << "it is being sold";
  }
}

TEST_F(EquipmentScreen, sellsNothingElseThanWhatThePlayerChose) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 3}, {ARMOUR, ItemType::Armor, 4, Bag::Equip, 1}});
  openEquipment();
  carry(cell(0), middle(cell(1)));
  EXPECT_THAT(sent(), SizeIs(1));
  tapOn("btn_sell");
  // While the question is open the two things change places. The sale is tied to the sword and not
  // to its cell, so the request names cell 1.
  msg::ItemMoveResMsg swap = moved(SWORD, Bag::Equip, 1);
  *swap.add_itemmove() = moved(ARMOUR, Bag::Equip, 0).itemmove(0);
  answer(swap);
  stage.pass(500ms);
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::SellEquip, {Bag::Equip, 1}))) << "the sword lies there now";
}

TEST_F(EquipmentScreen, sellsNothingThatAHeroIsAboutToWear) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 0}});
  openEquipment();
  tap(cell(0));
  tapOn("btn_xiangshangjtbutton");
  // A +0 sword would be sold at once, but its move is still unanswered. The sale waits, finds the
  // sword worn after the answer and has to ask first.
  tapOn("btn_sell");
  sent();
  answer(moved(SWORD, ROLE_HERO, 0));
  EXPECT_EQ(question(), lang("equip_isSellGoodOnHero"));
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(EquipmentScreen, listsTheHeroesWhoMatterMostFirstAndKeepsNothingOfAnother) {
  meet({3, 4, 5, 6, 7, 8, 9, 10, 11, 12, ROLE_HERO}, {5, 7});
  own({{SWORD, ItemType::Weapon, 2, 5, 0}, {ARMOUR, ItemType::Armor, 3, 6, 1}});
  openEquipment();
  // The player comes first, then the line-up in its order, then whoever wears something. The
  // others follow from the highest id down, which puts 9, 8, 4 and 3 at the end.
  EXPECT_THAT(heroesInSight(), ElementsAre(ROLE_HERO, 5, 7, 6));
  scroll(slot(7, ItemType::Weapon));
  EXPECT_THAT(heroesInSight(), ElementsAre(9, 8, 4, 3));
  // A row that showed the sword of hero 5 before the scroll must not go on showing it for the hero
  // who stands there now.
  for (const int hero : heroesInSight()) EXPECT_THAT(reads(slot(hero, ItemType::Weapon)), IsEmpty());
}

TEST_F(EquipmentScreen, theBestOfTheBagIsChosen) {
  struct Case {
    std::vector<Owned> bag;
    int heroId, itemType, best;
  };
  // With weapons the highest row wins, and the first of two equals. With magic weapons level 12
  // beats 7, and the higher row decides between equal levels. The player gets a SEAL, here the one
  // of level 3, even before another magic weapon of level 16. A SEAL alone leaves another hero
  // with nothing, which is null and counts as -1.
  const std::vector<Case> cases = {
      {{{1, 1, 5}, {2, 1, 9}, {3, 1, 9}}, 900, ItemType::Weapon, 2},
      {{{1, 3, 1, -1, 0, 12}, {2, 3, 2, -1, 1, 12}, {3, 3, 3, -1, 2, 7}}, 900, ItemType::MagicWeapon, 2},
      {{{1, 3, SEAL, -1, 0, 10}, {2, 3, SEAL, -1, 1, 3}, {3, 3, 1, -1, 2, 16}},
       ROLE_HERO,
       ItemType::MagicWeapon,
       2},
      {{{1, 3, SEAL}}, ZHOU_CANG, ItemType::MagicWeapon, -1}};
  for (const Case& each : cases) {
    // Without this the things of the last case would still lie in the bag.
    forgetModels();
    own(each.bag);
    const ItemVo* best = getBestBagItem(each.itemType, each.heroId);
    EXPECT_EQ(best ? best->signalId : -1, each.best) << each.bag.size();
  }
}

TEST_F(EquipmentScreen, theLessonInStrengtheningIsAboutWhatCanRise) {
  meet({ROLE_HERO, ZHOU_CANG}, {ROLE_HERO, ZHOU_CANG});
  own({{SWORD, ItemType::Weapon, 5, ROLE_HERO},
       {ARMOUR, ItemType::Armor, 2, ZHOU_CANG, 1},
       {RING, ItemType::Weapon, 0}});
  UserVo& user = model<UserModel>().userVo;
  // The sword is already +5 at player level 5 and can rise no further. The armour of the second
  // hero is at +2, so the lesson has to lead there and not to the first hero.
  user.level = 5, user.coin = 9'000, user.strengthenStone = 9;
  constexpr int LESSON = GuidActionId::StrengthenEquipment;
  model<GuideModel>().setGuidArr({{.questId = LESSON, .actionId = LESSON}});
  openEquipment();
  EXPECT_EQ(hint(), lang("guidZhuangbQiangHua1"));
  tap(cell(0));
  EXPECT_EQ(hint(), lang("guidZhuangbQiangHua1")) << "that one is for sale";
  obey();
  EXPECT_EQ(model<EquipModel>().selectedItemVo()->signalId, ARMOUR) << "the sword is at its top";
  EXPECT_EQ(hint(), lang("guidZhuangbQiangHua2"));
}

TEST_F(EquipmentScreen, aLessonPointsAtAHeroInSightHoweverFarTheyAreScrolled) {
  meet({ROLE_HERO, 1, 2, 3, 4, 5, 6, 7, 8});
  own({{SWORD, ItemType::Weapon, 1}});
  msg::GuideResMsg lesson;
  msg::Quest& task = *lesson.add_quests();
  task.set_questid(GuidActionId::WearEquipment);
  task.set_actionid(GuidActionId::WearEquipment);
  answer(lesson);
  openEquipment();
  // Nine heroes do not fit on the screen, so the first rows are out of sight now. The hint must
  // still come, pointing at a hero who can be seen.
  scroll(slot(ROLE_HERO, ItemType::Weapon));
  tap(cell(0));
  EXPECT_EQ(hint(), lang("guidZhuangb1"));
}
