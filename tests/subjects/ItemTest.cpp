/*
 * Hands item messages to the item model as the server would, then checks where things lie, which
 * events were raised and what the texts about bonuses were read into. An item is known by its
 * signal id, while its place is a container and an index. The container may be a bag, a hero or,
 * for a gem, the talisman that holds it, and several tests let these numbers collide on purpose. A
 * later message about a known signal id changes or removes that item, so the order of the messages
 * is part of each test.
 */
#include "game/award/RewardVo.h"
#include "game/battle/FightModel.h"
#include "game/item/ItemModel.h"
#include "game/item/TalismanInfo.h"
#include "game/item/TalismanQuestions.h"
#include "game/item/WeaponInfo.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "proto/item.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class ItemTest : public Playing {
 protected:
  // SWORD is a signal id and HERO a container id; they are numbers of different kinds.
  static constexpr int SWORD = 7, HERO = 12;

  ItemModel& items = model<ItemModel>();

  // Everything made here claims index 3 of its container, so two items in one container compete
  // for the same cell unless a test moves one.
  static msg::ItemInfoResMsg item(int signalId, int type, int itemId, int container = Bag::Equip) {
    msg::ItemInfoResMsg item;
    item.set_signalid(signalId);
    item.set_itemtype(type);
    item.set_itemid(itemId);
    item.set_count(1);
    item.set_containerid(container);
    item.set_containerindex(3);
    return item;
  }

  // The result points into the message and is valid only until that message is cleared.
  static msg::ItemMove& move(msg::ItemMoveResMsg& moves, int signalId, int container, int index) {
    msg::ItemMove& move = *moves.add_itemmove();
    move.set_signalid(signalId);
    move.set_tocontainerid(container);
    move.set_tocontainerindex(index);
    return move;
  }
};

}  // namespace

TEST_F(ItemTest, aMoveEmptiesOneCellAndFillsAnother) {
  handle(item(SWORD, ItemType::Weapon, 5));
  std::vector<ItemPlace> places;
  const Owner listener;
  on<EquipExchangePositionSuccess>(listener, [&](const auto& moved) { places = moved.places; });
  msg::ItemMoveResMsg moves;
  move(moves, SWORD, HERO, 0);
  handle(moves);
  // A place with signal id -1 stands for a cell that was left empty.
  EXPECT_THAT(places, ElementsAre(ItemPlace{-1, Bag::Equip, 3}, ItemPlace{SWORD, HERO, 0}));
  EXPECT_EQ(items.getBagItemCount(Bag::Equip), 0);
  EXPECT_EQ(items.getHeroItemList(HERO)[0]->signalId, SWORD);

  // The sword has left cell 3 of the bag, so item 8 can take it. The two then swap within one
  // message, and since both cells are filled again, no empty place is reported.
  handle(item(8, ItemType::Weapon, 6));
  moves.Clear();
  move(moves, 8, HERO, 0);
  move(moves, SWORD, Bag::Equip, 3);
  handle(moves);
  EXPECT_THAT(places, ElementsAre(ItemPlace{8, HERO, 0}, ItemPlace{SWORD, Bag::Equip, 3}));

  // Both items now leave for cells that were free: two filled places and two emptied ones make
  // four.
  moves.Clear();
  move(moves, 8, 13, 0);
  move(moves, SWORD, 14, 0);
  handle(moves);
  EXPECT_EQ(places.size(), 4) << "two cells are empty now";
}

// Some servers never say that something has gone while the line was broken.
TEST_F(ItemTest, somethingNewIsSeenWhereAnotherStillLies) {
  handle(item(SWORD, ItemType::Weapon, 5));
  // Both items claim cell 3. The newcomer gets it and the older one goes to cell 0 instead of
  // being lost.
  handle(item(8, ItemType::Weapon, 6));
  EXPECT_EQ(items.getCell(Bag::Equip, 3).signalId, 8);
  EXPECT_EQ(items.getCell(Bag::Equip, 0).signalId, SWORD);
}

TEST_F(ItemTest, aStrongerSwordHasItsNewNameAtOnce) {
  note<EquipUpdateSuccess>();
  handle(item(SWORD, ItemType::Weapon, 5));
  // The pointer is taken before the second message and read after it, so an update has to change
  // the stored item in place. Replacing the object would leave such pointers dangling.
  const ItemVo* sword = items.getItem(SWORD);
  handle(item(SWORD, ItemType::Weapon, 6));
  EXPECT_EQ(sword->baseItemInfo()->name, table<WeaponInfo>().find(6)->name);
  EXPECT_EQ(items.allItemList().size(), 1);
  EXPECT_THAT(heard, ElementsAre("EquipUpdateSuccess"));
}

TEST_F(ItemTest, whatIsGoneIsToldOnce) {
  note<EquipSellSuccess>();
  handle(item(SWORD, ItemType::Weapon, 5));
  // An item id of -1 says that the item is gone. The second message concerns a signal id no longer
  // known and must raise no event.
  for (int i = 0; i < 2; ++i) handle(item(SWORD, ItemType::Weapon, -1));
  EXPECT_EQ(items.getItem(SWORD), nullptr);
  EXPECT_THAT(heard, ElementsAre("EquipSellSuccess"));
}

TEST_F(ItemTest, someGainsWaitForTheEndOfTheBattle) {
  msg::ItemInfoResMsg won = item(SWORD, ItemType::Weapon, 5);
  won.set_source(ItemSource::AfterBattle);
  // The battle has to be entered before the item arrives, since that is when its gain is held back
  // for the campaign's end.
  model<FightModel>().enter({});
  handle(won);
  // Taking the reward also removes it from the pool; otherwise the check after the silent gain
  // would still find it.
  const Reward reward = model<RewardPool>().take(AwardShowType::Campaign);
  ASSERT_TRUE(reward);
  EXPECT_EQ(reward->awardItemList[0].name, table<WeaponInfo>().find(5)->name);
  won.set_signalid(8);
  won.set_source(ItemSource::Silent);
  handle(won);
  EXPECT_FALSE(model<RewardPool>().isReward(AwardShowType::Campaign));
  EXPECT_EQ(items.allItemList().size(), 2);
}

TEST_F(ItemTest, aHeroWearsHisThingsInTheirOrder) {
  msg::ItemListResMsg list;
  // The things arrive as talisman, armour and weapon, all with index 3. The expected 3, 2, 1 can
  // thus come neither from arrival nor from the index, but from the item type.
  const int talisman = table<TalismanInfo>()[0].id;
  *list.add_item() = item(1, ItemType::Talisman, talisman, HERO);
  *list.add_item() = item(2, ItemType::Armor, 1, HERO);
  *list.add_item() = item(3, ItemType::Weapon, 1, HERO);
  handle(list);
  std::vector<int> worn;
  for (const ItemVo* each : items.getHeroItemList(HERO)) worn.push_back(each->signalId);
  EXPECT_THAT(worn, ElementsAre(3, 2, 1));
}

TEST_F(ItemTest, aTalismanIsNotTakenForAHeroOfItsNumber) {
  // TALLY is a talisman whose signal id equals the hero's number, 12. Container 12 therefore means
  // the talisman for a gem and the hero for anything worn.
  constexpr int HIS = 8, TALLY = HERO, GEM = 9, OTHER = 900;
  // The gem comes before its talisman, so its own type must be enough to tell what its container
  // is.
  handle(item(GEM, ItemType::Gem, 1, TALLY));
  handle(item(TALLY, ItemType::Talisman, 1, OTHER));
  handle(item(HIS, ItemType::Talisman, 1, HERO));
  EXPECT_EQ(items.getCell(HERO, 3).signalId, HIS);
  EXPECT_EQ(items.getGem(TALLY, 3).signalId, GEM);
  EXPECT_EQ(items.getHeroItemList(HERO).size(), 1);
  EXPECT_TRUE(items.holdsGems(TALLY));
  EXPECT_FALSE(items.holdsGems(HIS));
  EXPECT_THAT(TakeApart{HIS}.message().params(), ElementsAre(HERO, 3, GemWay::Plain, 0));
  // A gem is addressed through its talisman: container 900, index 3, then 1 and the gem's own
  // index. A talisman is named by its own place, followed by 0.
  EXPECT_THAT(TakeApart{GEM}.message().params(), ElementsAre(OTHER, 3, GemWay::Plain, 1, 3));
}

TEST_F(ItemTest, aSoldMagicWeaponLeavesTheListAndItsState) {
  note<EquipSellSuccess, MagicUpgradeSuccess>();
  msg::MagicStageResMsg stage;
  stage.set_signalid(SWORD);
  stage.set_level(2);
  for (const int type : {1, 12, 17, 10}) {
    stage.add_hasproperty()->set_type(type);
    stage.mutable_hasproperty()->rbegin()->set_value("3");
  }
  // The state arrives before the weapon itself and must be kept until then. Of the four
  // properties, type 12 is dropped, and 17 and 10 are put ahead of 1.
  handle(stage);
  handle(item(SWORD, ItemType::MagicWeapon, 1));
  std::vector<int> types;
  for (const ItemProperty& property : items.magicWeapons.find(SWORD)->currStageProperties)
    types.push_back(property.type);
  EXPECT_THAT(types, ElementsAre(17, 10, 1));

  stage.set_msgtype(MagicAction::Upgrade);
  handle(stage);
  // A sale has to clear two stores, the item list and the magic weapon's state, or the state would
  // outlive its weapon.
  stage.set_msgtype(MagicAction::Sell);
  handle(stage);
  EXPECT_EQ(items.getItem(SWORD), nullptr);
  EXPECT_EQ(items.magicWeapons.find(SWORD), nullptr);
  EXPECT_THAT(heard, ElementsAre("MagicUpgradeSuccess", "EquipSellSuccess"));
}

TEST_F(ItemTest, talismansAndGemsSayWhatTheyGive) {
  note<UpdateTalismanTip>();
  msg::ProtectItemDescListResMsg talismans;
  msg::ProtectItemDescResMsg& talisman = *talismans.add_protectitemdesc();
  talisman.set_signalid(1);
  // Each part holds type, value, whether it is active, and the gems needed as digits. In 100 the
  // first digit is one purple gem; 11 has no purple, and its two ones add up to 2. The unreadable
  // third part is skipped.
  talisman.set_effect("1,20,1,100;3,15,0,11;broken");
  handle(talismans);
  EXPECT_THAT(heard, IsEmpty());
  // The same message again: the first only fills in the state, the second counts as a change and
  // raises the event.
  handle(talismans);
  EXPECT_THAT(heard, ElementsAre("UpdateTalismanTip"));
  const auto& bonuses = items.talismans.find(1)->bonuses;
  ASSERT_EQ(bonuses.size(), 2);
  EXPECT_TRUE(bonuses[0].isActive);
  EXPECT_EQ(bonuses[0].purple, 1);
  EXPECT_EQ(bonuses[1].orange + bonuses[1].blue, 2);

  const GemstoneInfo& info = table<GemstoneInfo>()[0];
  const GemstoneVo onSale = getGemstoneVo(info.id, 1);
  ASSERT_FALSE(onSale.properties.empty());
  EXPECT_EQ(onSale.properties[0],
            (ItemProperty{GemProperty::Attack, std::to_string(info.properties.attack)}));
  // An id missing from the table gives a gem without properties.
  EXPECT_TRUE(getGemstoneVo(-5, 1).properties.empty());
}

TEST_F(ItemTest, aMagicWeaponsLevelsAddUp) {
  using Properties = std::vector<ItemProperty>;
  EXPECT_EQ(getAllPropertyArr(1), (Properties{{17, "7"}, {1, "142"}, {4, "5"}}));
  // Limited to these levels, the weapon gives 50 attack of the 142 it reaches over all of them.
  EXPECT_EQ(getAllPropertyArr(1, 1, 2), (Properties{{1, "50"}}));
  EXPECT_EQ(getAllPropertyArr(12)[1], (ItemProperty{16, "4"}));  // an ability has the grade of its last level
  EXPECT_EQ(getAllPropertyArr(-1), Properties());
}
