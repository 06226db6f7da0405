/*
 * Builds the tips shown for items and heroes and compares their texts line by line, or their
 * height with the screen's. A tip maker builds a new body each time it is called and reads the
 * model at that moment, so a changed state shows in the next body. Ids from the tables describe a
 * kind of thing, while a signal id such as OWN refers to state put into the item model beforehand.
 * Where no such state exists, the tip falls back to what the table says of the kind.
 */
#include <gmock/gmock.h>

#include "game/award/ItemIcon.h"
#include "game/hero/HeroVo.h"
#include "game/hero/TipHeroIcon.h"
#include "game/item/ItemModel.h"
#include "game/item/ItemTips.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/player/UserModel.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class ItemTips : public PlayedScreen {
 protected:
  // Its texts in their order; grey ones in brackets.
  static std::vector<std::string> linesOf(const TipMaker& tip) {
    std::vector<std::string> lines;
    // The body owns its labels, so it must stay alive until their texts have been copied.
    const auto body = tip();
    for (const Label* label : all<Label>(*body))
      lines.push_back(label->style().color == 0x999999 ? "(" + label->text() + ")" : label->text());
    return lines;
  }
};

}  // namespace

TEST_F(ItemTips, equipmentTellsWhatTheNextLevelAdds) {
  // The underscore accepts any single line, so that line has to exist but its wording is left
  // open.
  EXPECT_THAT(linesOf(tipOf(EasyGet::getWeapon(1))),
              ElementsAre("桃木剑 +1", _, "攻击：32", "强化后+12", "法力：16", "强化后+6", "兵力：40",
                          "强化后+10", "售价：166钱币"));
  EXPECT_THAT(linesOf(tipOf(EasyGet::getArmor(100))), AllOf(SizeIs(6), Contains(HasSubstr("防御："))));
}

TEST_F(ItemTips, magicWeaponsTellWhatTheyAreOrCanBecome) {
  constexpr int RING = 1, OWN = 10001;
  EXPECT_THAT(linesOf(tipOf(EasyGet::getFabao(RING))),
              ElementsAre("虎骨扳指", _, "弓箭兵", "攻击+142", "命中+5%"));
  // The lowest level gives 50 attack and the grey line what is still to come: 50 + 92 is the 142
  // of the finished weapon above.
  EXPECT_THAT(linesOf(tip<TipMinLevelMagicweapon>(RING)),
              ElementsAre("虎骨扳指", "攻击+50", _, "(弓箭兵)", "(攻击+92)", "(命中+5%)"));
  model<ItemModel>().magicWeapons.put(OWN, {OWN, 2, {{1, "64"}}});
  // With a signal id the tip shows the stored state, here 64 attack, and not the best the weapon
  // can become.
  EXPECT_THAT(linesOf(tipOf(EasyGet::getFabao(RING, OWN))), ElementsAre("虎骨扳指", "攻击+64"));
  // Has the same signal id as the stored weapon, yet the tip must show the 90 attack handed to it,
  // not the stored 64. Property 10 appears as a named ability with its grade, ahead of the plain
  // attack.
  const MagicWeaponTipVo ofAnother{OWN, 5, {{10, "2"}, {1, "90"}}};
  EXPECT_THAT(linesOf(tip<TipMagicWeapon>(2, ofAnother)),
              ElementsAre("青铜灯", "背水一战", "背水二重", _, "攻击+90"));
}

TEST_F(ItemTips, magicWeaponsAtTheirBestStillFitOnTheScreen) {
  constexpr int SCREEN = 450;
  // Goes through the whole table, so a new weapon with too many lines fails here under its own
  // name.
  for (const MagicWeaponInfo& weapon : table<MagicWeaponInfo>())
    EXPECT_LT(TipMaxLevelMagicweapon(weapon.id).extent()->height, SCREEN) << weapon.name;
}

TEST_F(ItemTips, aTalismanTellsWhatItsGemsGive) {
  constexpr int OWN = 10002, GEM = 10003;
  const TalismanVo state{
      .signalId = OWN, .bonuses = readBonuses("4,300,0,201;1,20,1,10;"), .gemstoneCount = 2, .scrap = 300};
  ItemModel& items = model<ItemModel>();
  items.talismans.put(OWN, state);
  // Each gem is stored twice: as an item whose container ties it to the talisman, and as a gem
  // with level and scrap.
  for (const auto& [gem, level, scrap] : {std::tuple(GEM, 1, 50), std::tuple(GEM + 1, 3, 120)}) {
    items.putItem({.signalId = gem, .containerId = OWN, .itemType = ItemType::Gem});
    items.gemstones.put(gem, {.signalId = gem, .level = level, .scrap = scrap});
  }
  const auto lines = linesOf(tipOf(EasyGet::getAmulet(1, OWN)));
  // The inactive bonus is grey, and its 201 appears as the gem counts 2, 0 and 1. The active one
  // keeps its normal colour.
  EXPECT_THAT(lines, IsSupersetOf({"(兵力＋300)", "(未激活)", "(2)", "(0)", "(1)", "攻击＋20", "已激活"}));
  // The talisman's 300 already include its gems. Only the gem of level 3 loses a fifth of its 120,
  // which is 24, and 300 - 24 is 276; the gem of level 1 keeps its 50.
  EXPECT_EQ(lines.back(), "276个碎片") << "trained gems lose a fifth";
  // Four fifths of 101 are 80.8, cut to 80.
  EXPECT_EQ(ownFragments(TalismanVo{.scrap = 101}), 80) << "on sale";
  EXPECT_THAT(readBonuses("4,777,1;"), SizeIs(1)) << "it needs no gems";
}

TEST_F(ItemTips, sayWhoKeepsAMagicWeapon) {
  constexpr int HUA_TUO = 9, HIS = 6, RING = 1, LONGEST = 20, SCREEN = 450;
  const std::string way = "战胜江东猎场的华佗可得";
  EXPECT_EQ(linesOf(tip<TipMinLevelMagicweapon>(HIS)).back(), way);
  // A weapon that nobody keeps must not mention a victory at all.
  EXPECT_THAT(linesOf(tip<TipMinLevelMagicweapon>(RING)), Not(Contains(HasSubstr("战胜"))));
  for (const TipMaker& hero : {tip<TipHeroIcon>(HUA_TUO), tip<TipRecruitHeroIcon>(HUA_TUO)})
    EXPECT_THAT(linesOf(hero), IsSupersetOf({std::string("青囊书"), way}));
  EXPECT_LT(TipMinLevelMagicweapon(LONGEST).extent()->height, SCREEN);
}

TEST_F(ItemTips, aTalismanFullOfGemsStillFitsOnTheScreen) {
  constexpr int JADE = 7, SCREEN = 450;
  // Five bonuses and twelve gem properties are given directly, so this tall case needs nothing in
  // the model.
  const auto bonuses = readBonuses("1,180,1,100;2,180,1,10;3,180,1,1;4,1500,1,111;1,480,1,222;");
  const auto gems = readProperties("1,314;2,208;3,252;4,912;5,31;7,7;6,16;8,25;9,12;10,20;15,1.1;16,0.5;");
  const TipTalisman tip(JADE, {.bonuses = bonuses, .gemstoneProperties = gems, .digest = 188}, 262'596);
  EXPECT_LT(tip.extent()->height, SCREEN);
}

TEST_F(ItemTips, aGemTellsHowFarItIs) {
  constexpr int OWN = 10003, OF_DEFENCE = 4;
  model<ItemModel>().putItem({.signalId = OWN, .itemType = ItemType::Gem, .itemId = OF_DEFENCE});
  // The reference leads to the stored gem itself, which is why changing its level below alters the
  // next body of the same tip.
  GemstoneVo& state = model<ItemModel>().gemstones.put(OWN, {.signalId = OWN,
                                                             .level = 4,
                                                             .exp = 12,
                                                             .properties = readProperties("2,50;8,3;"),
                                                             .maxTrainValue = 10,
                                                             .scrap = 16,
                                                             .digest = 3});
  const TipMaker tip = tipOf(EasyGet::getGem(OF_DEFENCE, OWN));
  // Scrap loses a fifth here too: 16 * 0.8 is 12.8, shown as 12. The essence stays at 3.
  EXPECT_THAT(linesOf(tip),
              ElementsAre("赤焰璇石", "可镶嵌在泽孔", "宝石属性：", "防御+50(等级4，经验12/640)",
                          "培养加成：", "(攻击+10(满级后激活))", "拆解可得：", "12个碎片,3个精华"));
  state.level = 10;
  // At level 10 the training bonus loses its grey, so the outer brackets are gone although its
  // words remain.
  EXPECT_THAT(linesOf(tip), IsSupersetOf({"防御+50(等级10，已满级)", "攻击+10(满级后激活)"}));
  EXPECT_THAT(linesOf(tipOf(EasyGet::getGem(OF_DEFENCE))), Contains("30个碎片,2个精华")) << "any of its kind";
  // A gem without a known kind still builds a body, but one without lines.
  EXPECT_THAT(linesOf([] { return std::make_unique<TipGemstone>(GemstoneVo{.signalId = 99}); }), IsEmpty());
}

TEST_F(ItemTips, aHeroIsToldWithWhatHeWears) {
  UserVo& user = model<UserModel>().userVo;
  user.name = "玄德";
  // Hero 5 is made the player's own, so his tip must take its level, 7, from the user.
  user.roleHeroId = 5;
  user.level = 7;
  EXPECT_THAT(linesOf(tipOf(EasyGet::getHero({.id = 5}))), AllOf(Contains("7级"), Contains("战技：")));
  constexpr int OWN = 10001;
  // The container is the hero's id; this is what makes the weapon count as worn and adds its
  // property as the last line.
  model<ItemModel>().putItem({.signalId = OWN, .containerId = ROLE_HERO, .itemType = ItemType::MagicWeapon});
  model<ItemModel>().magicWeapons.put(OWN, {OWN, 1, {{16, "2"}}});
  const auto lines = linesOf(tipOf(EasyGet::getHero({.id = ROLE_HERO})));
  EXPECT_EQ(lines.front(), "玄德");
  EXPECT_EQ(lines.back(), "初始怒气：+2");
}
