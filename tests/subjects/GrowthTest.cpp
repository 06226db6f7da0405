/*
 * Feeds server messages and table rows to the growth models and checks what they compute; no test
 * here opens a screen. A message goes in through handle, the model is read back through model<>,
 * and the events named in note leave their names in heard, in the order they were raised. Many
 * expected values come from the tables themselves, so these tests survive a change of the numbers
 * there.
 */
#include "game/growth/BookModel.h"
#include "game/growth/DanceSoulLvInfo.h"
#include "game/growth/DanceSoulModel.h"
#include "game/growth/HeroStars.h"
#include "game/growth/HeroTrainModel.h"
#include "game/ui/Badges.h"
#include "proto/Souls.h"
#include "proto/hero.pb.h"
#include "proto/home.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

using GrowthTest = Playing;

TEST_F(GrowthTest, theBookTellsWhatItsStarsGive) {
  note<BookDataUpdate, RefreshBadge>();
  const BookInfo &first = table<BookInfo>()[0], &second = table<BookInfo>()[1];
  EXPECT_EQ(bookOf(first.id).name, "");
  EXPECT_EQ(bookOf(first.id).atk, 0);
  // The given id is the first row not counted: first.id gives 0, while second.id + 1 adds both
  // rows and takes its name from the second.
  const BookVo two = bookOf(second.id + 1);
  EXPECT_EQ(two.hp, first.hp + second.hp);
  EXPECT_EQ(two.name, second.name + "(" + lang("book_" + second.bg) + ")");

  msg::BookResMsg book;
  book.set_nowid(static_cast<int>(table<BookInfo>().size()) + 1);
  handle(book);
  EXPECT_EQ(model<BookModel>().nextStar(), nullptr);
  EXPECT_THAT(heard, ElementsAre("BookDataUpdate", "RefreshBadge"));
}

TEST_F(GrowthTest, upToTwoWarSoulsGrowBeforeThePlayersEyes) {
  note<DanceSoulLvUp, DanceSoulServerRes>();
  msg::BookUpgradeResMsg souls;
  souls.set_crit(0.05);
  // Appends to the one message, so the second handle carries the first three entries again besides
  // 3, 4 and 5.
  const auto grow = [&](int id) {
    souls.add_souls()->set_id(id);
    souls.mutable_souls()->rbegin()->set_level(1);
  };
  grow(WarSoul::Troops);
  grow(WarSoul::Tenacity);
  // An id that stands for no soul must raise no third DanceSoulLvUp.
  grow(99);
  handle(souls);
  EXPECT_THAT(heard, ElementsAre("DanceSoulLvUp", "DanceSoulLvUp"));
  DanceSoulModel& model = ::model<DanceSoulModel>();
  EXPECT_EQ(model.getVo(WarSoul::Tenacity)->lv, 1);
  EXPECT_EQ(model.getVo(WarSoul::Crit)->value, 0.05);

  heard.clear();
  for (const int id : {3, 4, 5}) grow(id);
  handle(souls);
  // With more than two grown at once, a single DanceSoulServerRes replaces the separate events.
  EXPECT_THAT(heard, ElementsAre("DanceSoulServerRes"));

  for (int id = 1; id <= 8; ++id) model.getVo(id)->lv = 0;
  EXPECT_FALSE(model.isFullLv()) << "a newcomer can train them";
  for (int id = 1; id <= 8; ++id) model.getVo(id)->lv = table<DanceSoulLvInfo>().highest().level;
  EXPECT_TRUE(model.isFullLv());
}

TEST_F(GrowthTest, starsAddUpToFullGrowth) {
  const HeroUpStarInfo& info = table<HeroUpStarInfo>()[0];
  EXPECT_EQ(getHeroUpStarProInfo(info.type, 199)->level, 200);
  // The next level stops at the highest: 199 leads to 200, and 200 stays there instead of giving
  // null.
  EXPECT_EQ(getHeroUpStarProInfo(info.type, 200)->level, 200);
  EXPECT_EQ(getHeroUpStarProInfo(info.type, 0)->level, 1);

  HeroVo hero{.id = info.heroId, .star = 1};
  EXPECT_THAT(getPropertyGrowValue(hero), Each(0));
  hero.star = 2;
  hero.trainLevel = 20;
  const auto oneStar = getPropertyGrowValue(hero);
  EXPECT_THAT(oneStar, Each(Gt(0)));
  // At trainLevel 20 one star or two make no difference; the growth has to come from the training.
  hero.star = 1;
  EXPECT_EQ(getPropertyGrowValue(hero), oneStar);
  hero.star = 5;
  hero.trainLevel = 200;
  EXPECT_THAT(getPropertyGrowValue(hero), Each(DoubleNear(1, 0.05)));
}

TEST_F(GrowthTest, specialTrainingGoesByLinesAndGreatSteps) {
  note<HeroTrainUpdate>();
  msg::HtHeroResMsg hero;
  hero.set_heroid(520);
  hero.add_lines()->set_line(1);
  hero.mutable_lines(0)->set_level(9);
  handle(hero);
  const HeroTrainModel& model = ::model<HeroTrainModel>();
  EXPECT_EQ(model.getNextLvLine(520, 1)->level, 10);
  EXPECT_EQ(model.getSpecialUpInfo(520, 1)->level, 10);
  EXPECT_EQ(model.getNextLvLine(520, 2)->level, 1) << "a line that was never trained";
  hero.mutable_lines(0)->set_level(50);
  handle(hero);
  EXPECT_EQ(model.getNextLvLine(520, 1), nullptr);
  EXPECT_EQ(model.getSpecialUpInfo(520, 1), nullptr);
  EXPECT_EQ(heard.size(), 2);
}

TEST_F(GrowthTest, questsLeadToIt) {
  const HeroUpgradeQuestInfo &first = table<HeroUpgradeQuestInfo>()[0],
                             &next = table<HeroUpgradeQuestInfo>()[1];
  msg::HuDetailResMsg hero;
  hero.set_heroid(520);
  // One id is written as a number and the other as a string, and the list has to accept both. The
  // details belong to the quests by position, so "[1]" finishes the first.
  hero.set_quests("[" + std::to_string(first.id) + ",\"" + std::to_string(next.id) + "\"]");
  hero.set_detail("[1]");
  handle(hero);
  // Taken once and read after later messages, so handle must update this entry in place.
  const HeroUpgradeVo& quests = *model<HeroTrainModel>().heroUpgradeHash.find(520);
  EXPECT_EQ(quests.nextQuest(), &next);
  hero.set_detail("[1,1]");
  handle(hero);
  EXPECT_EQ(quests.nextQuest(), nullptr);
  // Broken JSON must empty the list, not keep the former quests.
  hero.set_quests("{");
  handle(hero);
  EXPECT_TRUE(quests.questsList.empty());
}
