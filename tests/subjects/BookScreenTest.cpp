/*
 * Plays the book whose stars are lit for battle souls, with the answers of the server handed over
 * by the test. openBook() puts the book and the souls into the models before the screen opens; a
 * tap then asks for the star, and the answer is a whole book with the number of the next one. The
 * tests tell an answer that was asked for, which is celebrated before the page turns, from a book
 * that comes unasked, which is simply shown.
 */
#include "engine/controls/Button.h"
#include "game/formation/FormationModel.h"
#include "game/growth/BookModel.h"
#include "game/growth/GrowthQuestions.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/home.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int SKILL_STAR = 7, SKILL = 1904;  // the last star of the first page
constexpr const char* SOULS = "img_jindutiaoh";

class BookScreen : public PlayedScreen {
 protected:
  // The star is the next one to be lit, not the last one that shines: bookAt(8) means that star 7
  // is done. The four gains differ so that a mixed-up label is noticed.
  static msg::BookResMsg bookAt(int star) {
    msg::BookResMsg book;
    for (const int gain : {100, 90, 80, 70}) book.add_properties(gain);
    book.set_nowid(star);
    return book;
  }
  // The model is changed directly, so the event has to be sent by hand for an open screen to hear
  // of it.
  static void have(int battleSouls) {
    model<UserModel>().userVo.battleSoul = battleSouls;
    emit(UserBaseDataChange());
  }
  void openBook(int star, int battleSouls) {
    handle(bookAt(star));
    have(battleSouls);
    open(BOOK);
    ASSERT_TRUE(comes("btn_jihuobutton"));
    stage.pass(1s);
    sent();
  }
  static std::string lights(int star) { return asked(Ask::LightStar, {star}); }
  static std::vector<std::string> openBooks() {
    std::vector<std::string> books;
    for (const char* book : {"btn_qinglongbutton", "btn_baihubutton", "btn_xuanwubutton", "btn_zhuquebutton"})
      if (dynamic_cast<Button&>(*find(book)).enabled()) books.emplace_back(book);
    return books;
  }
};

}  // namespace

TEST_F(BookScreen, aStarIsCelebratedOnceItShinesAndThePageTurns) {
  // The star costs 10 souls, so 15 leave the 5 that are set below.
  openBook(SKILL_STAR, 15);
  EXPECT_FALSE(sees("btn_zuojtbutton")) << "the first page";
  tapOn("btn_jihuobutton");
  tapOn("btn_jihuobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 10 10 07"));
  tapOn("btn_guanbibutton");
  EXPECT_TRUE(isOpen(BOOK)) << "while the answer is on its way";

  have(5);
  answer(bookAt(SKILL_STAR + 1));
  EXPECT_EQ(textOf("lb_txt"), "5/20");
  // A full bar is 244 wide, and 5 of 20 souls make a quarter of it. Star 8 is already counted
  // here, while the first page stays until the star has shone.
  EXPECT_EQ(find(SOULS)->width(), 61);
  EXPECT_EQ(textOf("lb_txt5") + " " + textOf("lb_txt6") + " " + textOf("lb_txt7") + " " + textOf("lb_txt8"),
            "100 80 90 70");
  EXPECT_EQ(model<FormationModel>().newSkillId, SKILL);
  EXPECT_FALSE(sees("btn_zuojtbutton"));
  stage.pass(3s);
  EXPECT_TRUE(sees("btn_zuojtbutton"));
  ASSERT_TRUE(comes("btn_chakan")) << "the skill is announced";
  tapOn("btn_chakan");
  EXPECT_FALSE(isOpen(BOOK));
  EXPECT_TRUE(isOpen(ZHENGFA));
}

// No time passes between the answer and the next tap: the button must work while the last star is
// still being celebrated.
TEST_F(BookScreen, aHastyTapLightsTheNextStar) {
  openBook(SKILL_STAR - 2, 100);
  for (const int star : {SKILL_STAR - 2, SKILL_STAR - 1}) {
    tapOn("btn_jihuobutton");
    EXPECT_THAT(sent(), ElementsAre(lights(star)));
    answer(bookAt(star + 1));
  }
}

// The lost request is remembered beyond the connection: the first book after the login proves that
// the star was lit and names the skill. The same book a second time must stay silent.
TEST_F(BookScreen, aSkillLearntOverABrokenLineIsNamedOnceAfterTheNextLogin) {
  openBook(SKILL_STAR, 15);
  tapOn("btn_jihuobutton");
  server.hangUp();
  ASSERT_TRUE(soon([] { return !waiting<LightStar>(); }));
  tapOn("btn_jihuobutton");  // in vain
  stage.pass(3s);
  EXPECT_FALSE(isOpen(SPECIAL_AWARD));
  reconnect();
  answer(bookAt(SKILL_STAR + 1));
  ASSERT_TRUE(comes("btn_chakan"));
  tapOn("btn_chabutton");
  answer(bookAt(SKILL_STAR + 1));
  stage.pass(3s);
  EXPECT_FALSE(isOpen(SPECIAL_AWARD));
}

TEST_F(BookScreen, whoeverOpensItAgainMeanwhileSeesTheStarShine) {
  openBook(SKILL_STAR, 100);
  tapOn("btn_jihuobutton");
  // Closes it past its own button, which would refuse while the answer is awaited. The new screen
  // has no star to celebrate, so it turns the page at once.
  close(BOOK);  // a fight begins, say
  open(BOOK);
  ASSERT_TRUE(comes("btn_jihuobutton"));
  answer(bookAt(SKILL_STAR + 1));
  EXPECT_TRUE(sees("btn_zuojtbutton")) << "the next one is on the second page";
}

TEST_F(BookScreen, aBookThatComesByItselfIsNoNews) {
  openBook(SKILL_STAR, 100);
  answer(bookAt(SKILL_STAR + 1));
  EXPECT_TRUE(sees("btn_zuojtbutton")) << "it shows how far the player is";
  stage.pass(3s);
  EXPECT_FALSE(isOpen(SPECIAL_AWARD));
  EXPECT_NE(model<FormationModel>().newSkillId, SKILL);
}

// 9 souls are one short of the price, so the player gets a message and the server gets nothing.
TEST_F(BookScreen, withoutSoulsNothingIsAsked) {
  openBook(SKILL_STAR, 9);
  tapOn("btn_jihuobutton");
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_TRUE(comes("btn_ok")) << "a word about it";
}

TEST_F(BookScreen, theBarShowsHowFarTheSoulsGo) {
  struct Case {
    int star, souls;
    std::string text;
    float width;  // 0: nothing to be seen
  };
  openBook(2, 0);
  // 1 of 250 would be less than one pixel, so the bar is drawn 25 wide at least; 300 of 250 stop
  // at the full 244. No souls hide the bar, except when the book is full, where it stays whole.
  for (const Case& each : {Case{2, 0, "0/10", 0}, Case{150, 1, "1/250", 25}, Case{150, 300, "300/250", 244},
                           Case{197, 0, lang("book_full"), 244}}) {
    handle(bookAt(each.star));
    have(each.souls);
    EXPECT_EQ(textOf("lb_txt"), each.text);
    EXPECT_EQ(sees(SOULS) ? find(SOULS)->width() : 0, each.width) << each.text;
  }
}

TEST_F(BookScreen, whoHasLitNoneSeesTheBooksFirst) {
  openBook(1, 50);
  EXPECT_TRUE(sees("btn_qinglongbutton"));
  EXPECT_THAT(openBooks(), ElementsAre("btn_qinglongbutton"));
  tapOn("btn_baihubutton");
  EXPECT_FALSE(sees("btn_jihuobutton"));
  tapOn("btn_qinglongbutton");
  EXPECT_TRUE(sees("btn_jihuobutton"));
  // A book at star 99 reaches into the third volume, so three of the four buttons are open.
  handle(bookAt(99));
  tapOn("btn_tianshuzlbutton");
  EXPECT_THAT(openBooks(), ElementsAre("btn_qinglongbutton", "btn_baihubutton", "btn_xuanwubutton"));
}
