/*
 * Sends gem and talisman requests to a running server as the player tom and checks what comes
 * back. A test lays out the player's belongings as JSON, plays him in, asks, and then reads the
 * replies in the order in which the server sends them. Reading a reply also drops whatever came
 * before it, so the order of the expectations matters as much as their values. The last two tests
 * send no request: they walk the gem tables and check rules that the data itself has to keep.
 */
#include "game/item/GemstoneGrowInfo.h"
#include "game/item/GemstoneInfo.h"
#include "proto/Ask.h"
#include "proto/Gems.h"
#include "proto/Items.h"
#include "proto/item.pb.h"
#include "tests/server/Playing.h"

using testing::ElementsAre;
using testing::SizeIs;
using testing::StartsWith;

namespace {

// The ids are fixed because a set gem names its talisman by id: its container is WORN or SPARE,
// and its cell is the hole, counted from 0.
constexpr int WORN = 10'001, SPARE = 10'002, GEM = 10'003, OTHER = 10'004;  // two talismans and their gems
constexpr int BRONZE = 3, STONE = 2, IRON = 4;                              // with 4, 3 and 5 holes

class GemsTest : public Playing {
 protected:
  // The container is either the talisman bag or the id of the hero who wears it. In the bag it
  // takes cell 0, so a test can put one talisman there and no more.
  static json talisman(int id, int row, int container = Bag::Talisman) {
    return {{"id", id},
            {"type", ItemType::Talisman},
            {"row", row},
            {"container", container},
            {"cell", container == Bag::Talisman ? 0 : TALISMAN_SLOT}};
  }
  // Without further arguments the gem lies in the first cell of the gem bag, at level 1 and
  // untrained. With a talisman's id as the container, the cell is the hole in which it sits.
  static json gem(int id, int row, int container = Bag::Gem, int cell = 0, int level = 1, int exp = 0) {
    return {{"id", id},     {"type", ItemType::Gem}, {"row", row}, {"container", container},
            {"cell", cell}, {"level", level},        {"exp", exp}};
  }
  int fragmentsGained() { return tom.hear<msg::PropertiesResMsg>()->piece1(); }
};

}  // namespace

TEST_F(GemsTest, aGemServesWhoWearsIt) {
  constexpr int RED_OF_MAGIC = 7, RED_OF_FIRST_STRIKE = 13;
  play({{"items",
         {talisman(WORN, BRONZE, ROLE_HERO), gem(GEM, RED_OF_MAGIC, Bag::Gem, 7),
          gem(OTHER, RED_OF_FIRST_STRIKE)}}});
  ask(Ask::MoveItem, {ROLE_HERO, TALISMAN_SLOT, Bag::Talisman, 0});
  ask(Ask::MoveItem, {Bag::Talisman, 0, ROLE_HERO, TALISMAN_SLOT});
  // The first hero list is passed over. The one read next is the state with the talisman worn and
  // no gem in it, from which the gains are measured.
  tom.hear<msg::HeroListResMsg>();
  // Copied, since the message that holds the hero is gone at the end of the statement.
  const msg::HeroInfoResMsg before = tom.hear<msg::HeroListResMsg>()->hero(0);
  ask(Ask::SetGem, {Bag::Gem, 7, ROLE_HERO, TALISMAN_SLOT, GemWay::Plain});
  const msg::HeroInfoResMsg after = tom.hear<msg::HeroListResMsg>()->hero(0);
  EXPECT_EQ(after.attack() - before.attack(), 61) << "the bonus that it wakes, and 2 % of the line-up";
  EXPECT_EQ(after.mp() - before.mp(), 40);
  EXPECT_EQ(after.strengthadd() - before.strengthadd(), 2);
  // The request names no hole, because the gem's own position decides it. This gem belongs in hole
  // five, and bronze has four.
  ask(Ask::SetGem, {Bag::Gem, 0, ROLE_HERO, TALISMAN_SLOT, GemWay::Plain});
  EXPECT_TRUE(refused()) << "the talisman has no fifth hole";
}

TEST_F(GemsTest, aGemComesOffForGoldOnly) {
  // The purse holds the price of one removal exactly, and the gem sits in the first hole.
  play({{"purse", {{"gold", GemPrice::Remove}}},
        {"items", {talisman(WORN, BRONZE, ROLE_HERO), gem(GEM, 1, WORN)}}});
  // A plain move out of the talisman would cost nothing, so it has to be refused.
  ask(Ask::MoveItem, {WORN, 0, Bag::Gem, 0});
  EXPECT_TRUE(refused());
  ask(Ask::RemoveGem, {ROLE_HERO, TALISMAN_SLOT, 0});
  // The message carries the change and not the balance, hence the negative price.
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -GemPrice::Remove);
}

TEST_F(GemsTest, theirValuesAddUpInTheTalisman) {
  constexpr int ATTACK = 1, TROOPS = 10;
  play(
      {{"items",
        {talisman(WORN, BRONZE, ROLE_HERO), gem(GEM, ATTACK, WORN, 0, FULL_GEM_LEVEL), gem(OTHER, TROOPS)}}});
  ask(Ask::SetGem, {Bag::Gem, 0, ROLE_HERO, TALISMAN_SLOT, GemWay::Plain});
  const auto state = tom.hear<msg::ProtectItemDescListResMsg>()->protectitemdesc(0);
  // The text is a row of pairs, property number and value. The gem already set gives the first
  // one: 40 + 72 + 10 = 122. The second gem joins it without replacing anything.
  EXPECT_EQ(state.jeweleffect(), "1,122;4,240;8,7;")
      << "attack: 40 of its own, 72 of its level, 10 of full training";
}

TEST_F(GemsTest, trainingRaisesTheMainProperty) {
  constexpr int OF_DEFENCE = 4;
  play({{"purse", {{"gemFragments", 100}, {"gold", 100}}},
        {"items", {talisman(WORN, BRONZE, ROLE_HERO), gem(GEM, OF_DEFENCE, WORN, 1, 1, 150)}}});
  ask(Ask::TrainGem, {ROLE_HERO, TALISMAN_SLOT, GEM, GemWay::Plain});
  const msg::JewelResMsg state = tom.hear<msg::JewelDescListResMsg>()->jewel(0);
  EXPECT_EQ(state.level(), 2);
  EXPECT_THAT(state.effect(), StartsWith("2,38;"));
  // The gain is random. From 150, a training of 10, 20 or 50 reaches 160, 170 or 200; the level
  // takes 160, which leaves 0, 10 or 40.
  EXPECT_THAT((std::vector{0, 10, 40}), testing::Contains(state.exp())) << "usual, double, lucky";
  ask(Ask::TrainGem, {ROLE_HERO, TALISMAN_SLOT, GEM, GemWay::Plain});
  EXPECT_TRUE(refused()) << "no fragments are left";
  ask(Ask::TrainGem, {ROLE_HERO, TALISMAN_SLOT, GEM, GemWay::ForGold});
  // Training for gold adds a fixed 100, so the result is exact whatever the first training left.
  // At most 40 + 100 = 140 comes together.
  EXPECT_EQ(tom.hear<msg::JewelDescListResMsg>()->jewel(0).exp(), state.exp() + 100);
}

TEST_F(GemsTest, gemsMoveOverIntoABetterTalisman) {
  play({{"items",
         {talisman(WORN, BRONZE, ROLE_HERO), talisman(SPARE, IRON), gem(GEM, 1, WORN, 0),
          gem(OTHER, 10, WORN, 3)}}});
  ask(Ask::ReplaceTalisman, {Bag::Talisman, 0, ROLE_HERO, TALISMAN_SLOT});
  std::vector<int> moved;
  const auto moves = tom.hear<msg::ItemMoveResMsg>();
  for (const msg::ItemMove& move : moves->itemmove()) moved.push_back(move.signalid());
  // The talismans change places first and the gems follow, so a gem's new container is in place
  // when its move is read.
  EXPECT_THAT(moved, ElementsAre(SPARE, WORN, GEM, OTHER));
  // The gem's new container is the id of the better talisman, and it keeps its hole.
  EXPECT_EQ(moves->itemmove(3).tocontainerid(), SPARE);
  EXPECT_EQ(moves->itemmove(3).tocontainerindex(), 3);
  // The old talisman now lies in the bag cell that the new one left, so the same request turns the
  // exchange round.
  ask(Ask::ReplaceTalisman, {Bag::Talisman, 0, ROLE_HERO, TALISMAN_SLOT});
  EXPECT_TRUE(tom.hear<msg::ItemMoveResMsg>()) << "and back, since there is a hole for each";
}

TEST_F(GemsTest, noGemIsLostInASmallerTalisman) {
  // Stone has holes 0 to 2, so a gem in hole 3 finds no place there.
  play({{"items", {talisman(WORN, BRONZE, ROLE_HERO), talisman(SPARE, STONE), gem(GEM, 10, WORN, 3)}}});
  ask(Ask::ReplaceTalisman, {Bag::Talisman, 0, ROLE_HERO, TALISMAN_SLOT});
  EXPECT_TRUE(refused());
  // A plain exchange moves the two talismans and no gem: the gem stays in the old one and goes to
  // the bag with it.
  ask(Ask::MoveItem, {Bag::Talisman, 0, ROLE_HERO, TALISMAN_SLOT});
  EXPECT_THAT(tom.hear<msg::ItemMoveResMsg>()->itemmove(), SizeIs(2)) << "it keeps its gem, in the bag";
}

// The client promises four fifths of what all trained gems are worth together.
TEST_F(GemsTest, takingApartYieldsWhatIsPromised) {
  // The fragments that a gem of quality 2 is worth at this level, as the growth table has them.
  const auto worth = [](int level) { return getGemstoneGrow(level, 2)->piece; };
  json items = {talisman(WORN, BRONZE, ROLE_HERO), talisman(SPARE, BRONZE)};
  // Both talismans get the same three gems, so that the two ways of taking apart can be compared.
  // The ids stay apart: 10'101, 10'201 and 10'301 in one, 10'102, 10'202 and 10'302 in the other.
  for (const int holder : {WORN, SPARE})
    for (const int level : {1, 2, 3})
      items.push_back(gem(holder + 100 * level, 3 * level, holder, level - 1, level));
  play({{"purse", {{"gold", GemPrice::TakeApart}}}, {"items", items}});
  // Only the gems of levels 2 and 3 count as trained and lose a fifth. The rest is paid in full
  // either way.
  const int trained = worth(2) + worth(3), rest = 40 + worth(1);
  ask(Ask::TakeApart, {ROLE_HERO, TALISMAN_SLOT, GemWay::Plain, 0});
  // Multiplied before it is divided, since 4 / 5 alone would be 0 in whole numbers. A sum of 9
  // would give 36 / 5 = 7.
  EXPECT_EQ(fragmentsGained(), rest + trained * 4 / 5);
  ask(Ask::TakeApart, {Bag::Talisman, 0, GemWay::ForGold, 0});
  // The gold and the fragments come in two messages, the gold first. Read the other way round, the
  // gold would be lost.
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -GemPrice::TakeApart);
  EXPECT_EQ(fragmentsGained(), rest + trained);
  ask(Ask::TakeApart, {Bag::Talisman, 0, GemWay::ForGold, 0});
  EXPECT_TRUE(refused());
}

TEST_F(GemsTest, theHoleOfAGemNamesItsMainPropertyAtEveryLevel) {
  // Indexed by position less one. The numbers don't simply follow the holes: the sixth has
  // property 7 and the seventh property 6. The comma keeps "1," from matching "15,".
  const std::vector<std::string> ofHoles = {"1,", "2,", "3,", "4,", "5,", "7,", "6,", "15,"};
  for (const GemstoneInfo& gem : table<GemstoneInfo>())
    for (const GemstoneGrowInfo& level : table<GemstoneGrowInfo>()) {
      // The table holds the levels of all qualities, and a gem grows by those of its own.
      if (level.quality != gem.quality) continue;
      const GemProperties grown = raised(gem.properties, level.properties);
      EXPECT_THAT(effectOf(grown, gem.position), StartsWith(ofHoles[static_cast<size_t>(gem.position - 1)]))
          << gem.name << " " << level.lv;
      // A level must not bring attack to a gem that has none of its own.
      EXPECT_EQ(grown.attack > 0, gem.properties.attack > 0) << gem.name << " " << level.lv;
    }
}

// Else fragments could be made out of nothing: a training brings 13.5 of experience for its 100 on average.
TEST_F(GemsTest, trainingNeverPaysForItself) {
  const GemstoneGrowInfo* before = nullptr;
  for (const GemstoneGrowInfo& level : table<GemstoneGrowInfo>()) {
    if (before && before->quality == level.quality) {
      // The left side is what the gem gains in worth by one level, the right side what that level
      // costs on average. An experience of 160 costs 160 * 100 / 13.5, about 1185 fragments.
      EXPECT_LT(level.piece - before->piece, before->exp * 100 / 13.5) << level.id;
    }
    // Set for every row, so the first level of a quality is compared with nothing and serves the
    // next one. This relies on the table listing the levels of a quality one after the other.
    before = &level;
  }
}
