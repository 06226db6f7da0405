/*
 * Plays the screen where heroes are trained and raised by stars, with taps on one side and server
 * messages on the other, and checks what is shown and which requests go out. A test first sets the
 * souls, materials, lesson or line-up it needs, because the hero chosen at the start depends on
 * them. Then openWith() delivers the heroes and opens the screen. Souls and materials are written
 * straight into the user model, so a test that spends them must lower them itself before the next
 * answer.
 */
#include "engine/controls/Button.h"
#include "game/formation/FormationModel.h"
#include "game/guide/GuideModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/connection.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int ZHOU_CANG = 1, LIAO_HUA = 3;
constexpr int BAMBOO_SLIPS = 4, SEEDS = 11, SADDLES = 106;

class HeroStarsScreen : public PlayedScreen {
 protected:
  struct Growing {
    int id, training, star;
  };
  // Builds the server's hero list. Power is 1000 less the id, so Zhou Cang gets 999 and Liao Hua
  // 997, and the two never tie.
  static msg::HeroListResMsg listOf(const std::vector<Growing>& heroes) {
    msg::HeroListResMsg list;
    for (const Growing& hero : heroes) {
      msg::HeroInfoResMsg& told = *list.add_hero();
      told.set_id(hero.id);
      // These setters share one signature, so a single loop over member pointers can zero all
      // seven values.
      for (const auto rate : {&msg::HeroInfoResMsg::set_sentevalue, &msg::HeroInfoResMsg::set_evade,
                              &msg::HeroInfoResMsg::set_hit, &msg::HeroInfoResMsg::set_parryvalue,
                              &msg::HeroInfoResMsg::set_crit, &msg::HeroInfoResMsg::set_damagedec,
                              &msg::HeroInfoResMsg::set_nocrit})
        (told.*rate)(0);
      told.set_combatpower(1000 - hero.id);
      // Training and star travel together as text: {ZHOU_CANG, 19, 1} becomes "[19,1]".
      told.set_train("[" + std::to_string(hero.training) + "," + std::to_string(hero.star) + "]");
    }
    return list;
  }

  // A failed ASSERT here leaves only this helper; the test that called it goes on.
  void openWith(const std::vector<Growing>& heroes) {
    handle(listOf(heroes));
    open(HERO_UP_STAR);
    ASSERT_TRUE(comes("con_HeroInfo"));
    stage.pass(1s);
    // Reading the requests also empties them, so later expectations see just what the test itself
    // caused.
    sent();
  }
  static void fights(int heroId) {
    LineUp lineUp;
    lineUp.seats = {ROLE_HERO, heroId};
    model<FormationModel>().setFormations({{1, lineUp}});
  }
  // Replaces both the souls and the whole list of materials; nothing is added to what was there.
  void has(int heroSouls, std::vector<ItemCount> materials) {
    model<UserModel>().userVo.heroSoul = heroSouls;
    model<UserModel>().userVo.heroItems = std::move(materials);
  }
  // Reports the new star alone. The list with the raised hero is a separate answer, and a test may
  // send either without the other.
  void told(int heroId, int star) {
    msg::HeroStarResMsg risen;
    risen.set_heroid(heroId);
    risen.set_star(star);
    answer(risen);
  }
  // A hidden bar counts as width 0, so an empty bar may be drawn or left out.
  static float widthOf(std::string_view bar) { return sees(bar) ? find(bar)->width() : 0; }
  // The stars that shine on the panel, and in the chosen hero's entry of the list.
  static std::string stars() {
    // The panel's stars come before the slash and the entry's after it: "1/12" is one star on the
    // panel and two in the list.
    std::string shining;
    for (const char* row : {"img_xx", "img_star"}) {
      shining += row == std::string("img_star") ? "/" : "";
      for (char star = '1'; star <= '5'; ++star)
        if (sees(row + std::string(1, star))) shining += star;
    }
    return shining;
  }
  static Point next() {  // hero in the list's row
    // With two heroes in the list, a tap at this point chooses the second.
    const Rect list = find("con_HeroItem")->bounds(::stage());
    return {list.x + 140, list.y + 45};
  }
  bool isAsked(const std::string& text) {
    return std::ranges::any_of(all<Label>(::stage().root()),
                               [&](const Label* label) { return label->shown() && label->text() == text; });
  }
};

}  // namespace

TEST_F(HeroStarsScreen, aLessonBeginsWithSomebodyWhoCanFollowIt) {
  has(12, {});
  model<GuideModel>().setGuidArr({{GuidActionId::TrainHero, GuidActionId::TrainHero, 0}});
  openWith({{ZHOU_CANG, 19, 1}, {LIAO_HUA, 0, 1}});
  EXPECT_EQ(textOf("lb_HeroName"), "廖化") << "the other one costs 24";
  EXPECT_TRUE(sees("img_ydkuang"));
  tapOn("btn_guanbibutton");

  // With no souls neither hero can train, so the choice falls back to the first and the lesson's
  // frame stays away.
  has(0, {});
  openWith({{ZHOU_CANG, 19, 1}, {LIAO_HUA, 0, 1}});
  EXPECT_EQ(textOf("lb_HeroName"), "周仓");
  EXPECT_FALSE(sees("img_ydkuang")) << "it would lead nowhere";
}

TEST_F(HeroStarsScreen, whoLeavesMakesRoomForTheNext) {
  openWith({{ZHOU_CANG, 19, 1}, {LIAO_HUA, 0, 1}});
  // Each answer names the chosen hero as absent. The first one passes the choice to Liao Hua, the
  // second leaves nobody to choose.
  for (const int gone : {ZHOU_CANG, LIAO_HUA}) {
    EXPECT_EQ(textOf("lb_HeroName"), gone == ZHOU_CANG ? "周仓" : "廖化");
    msg::HeroHireResMsg squad;
    squad.add_absentheros(gone);
    answer(squad);
  }
  EXPECT_TRUE(sees("img_nobody"));
}

TEST_F(HeroStarsScreen, soulsLeadToSomebodyWhoFightsAndCanTrainWithThem) {
  has(24, {});
  // The round without a lesson has to come first, since nothing takes the lesson away again. 24
  // souls are enough for either hero, so it is the line-up that decides.
  for (const bool isLesson : {false, true}) {
    if (isLesson) model<GuideModel>().setGuidArr({{GuidActionId::TrainHero, GuidActionId::TrainHero, 0}});
    for (const auto& [fighter, name] : {std::pair{LIAO_HUA, "廖化"}, {ZHOU_CANG, "周仓"}}) {
      fights(fighter);
      openWith({{ZHOU_CANG, 19, 1}, {LIAO_HUA, 0, 1}});
      EXPECT_EQ(textOf("lb_HeroName"), name) << isLesson;
      EXPECT_EQ(sees("img_ydkuang"), isLesson);
      tapOn("btn_guanbibutton");
      stage.step();
    }
  }
}

TEST_F(HeroStarsScreen, aLessonPointsOnlyAtWhoeverCanFollowIt) {
  // The materials cover Zhou Cang's star but not Liao Hua's, so the frame must vanish once Liao
  // Hua is chosen.
  has(0, {{BAMBOO_SLIPS, 9}, {SEEDS, 9}, {SADDLES, 9}});
  model<GuideModel>().setGuidArr({{GuidActionId::RaiseHeroStar, GuidActionId::RaiseHeroStar, 0}});
  openWith({{ZHOU_CANG, 20, 1}, {LIAO_HUA, 20, 1}});
  EXPECT_NE(hint(), "");
  tap(next());
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_HeroName"), "廖化");
  EXPECT_FALSE(sees("img_ydkuang")) << "his star costs other things";
}

TEST_F(HeroStarsScreen, aHeroTrainsToTheEndOfHisStarAndThenRises) {
  has(24, {{BAMBOO_SLIPS, 1}, {SEEDS, 2}, {SADDLES, 2}});
  openWith({{ZHOU_CANG, 19, 1}});
  // The full bar is 148 wide for the first star's 20 levels: 148 * 19 / 20 is 140.6, cut to 140.
  EXPECT_EQ(widthOf("img_HeroTrain"), 140);
  EXPECT_EQ(textOf("lb_TrianNumber"), "24/24");
  tapOn("btn_heroTrian");
  tapOn("btn_heroTrian");  // once more before the answer
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::TrainHero, {1, ZHOU_CANG})));

  // The souls are taken before the list arrives, so that the answer redraws the label with "0/25".
  has(0, {{BAMBOO_SLIPS, 1}, {SEEDS, 2}, {SADDLES, 2}});
  answer(listOf({{ZHOU_CANG, 20, 1}}));
  EXPECT_EQ(widthOf("img_HeroTrain"), 148);
  EXPECT_EQ(textOf("lb_TrianNumber"), "0/25");
  EXPECT_FALSE(sees("btn_heroTrian"));
  // One bamboo slip is too few and two are enough, as the second attempt below shows. The refusal
  // must send nothing.
  tapOn("btn_upStar");
  EXPECT_TRUE(isAsked("竹简不足，可在挑战中获得。"));
  removeAlert();
  EXPECT_THAT(sent(), IsEmpty());

  has(0, {{BAMBOO_SLIPS, 2}, {SEEDS, 2}, {SADDLES, 2}});
  tapOn("btn_upStar");
  // Training and rising share one request; its first number tells them apart, 1 for training and 2
  // for a star.
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::TrainHero, {2, ZHOU_CANG})));
  told(ZHOU_CANG, 2);
  answer(listOf({{ZHOU_CANG, 20, 2}}));
  EXPECT_EQ(stars(), "1/12") << "the panel's second one is still on its way";
  stage.pass(3s);
  EXPECT_EQ(stars(), "12/12");
  EXPECT_EQ(widthOf("img_HeroTrain"), 0) << "of the next forty levels";
  tapOn("btn_heroTrian");
  EXPECT_TRUE(isAsked("将魂石不足，需要25个将魂石。"));
}

TEST_F(HeroStarsScreen, twoTrainAtOnceAsFarAsTheSoulsReach) {
  has(24, {});
  openWith({{ZHOU_CANG, 19, 1}, {LIAO_HUA, 0, 1}});
  // Zhou Cang's training alone costs the 24 souls, yet both requests go out, because neither has
  // been answered when the second button is pressed.
  tapOn("btn_heroTrian");
  tap(next());
  tapOn("btn_heroTrian");
  EXPECT_THAT(sent(),
              ElementsAre(asked(Ask::TrainHero, {1, ZHOU_CANG}), asked(Ask::TrainHero, {1, LIAO_HUA})));
  has(0, {});
  answer(msg::ErrorResMsg());
  EXPECT_THAT(question(), HasSubstr("将魂石不足"));
}

TEST_F(HeroStarsScreen, aStarThatDoesNotComeFreezesNothing) {
  has(0, {{BAMBOO_SLIPS, 9}, {SEEDS, 9}, {SADDLES, 9}});
  openWith({{ZHOU_CANG, 20, 1}, {LIAO_HUA, 60, 3}});
  msg::ErrorResMsg no;
  no.set_errorcode(0);
  tapOn("btn_upStar");
  // The error ends the wait for the star. The list that follows therefore shows two stars on the
  // panel at once, without the three seconds a granted star takes.
  answer(no);
  answer(listOf({{ZHOU_CANG, 20, 2}, {LIAO_HUA, 60, 3}}));
  EXPECT_THAT(stars(), StartsWith("12/"));

  // Puts Zhou Cang back to one star, so that his rise can be asked for again and answered while
  // Liao Hua is on the panel.
  answer(listOf({{ZHOU_CANG, 20, 1}, {LIAO_HUA, 60, 3}}));
  tapOn("btn_upStar");
  tap(next());
  EXPECT_THAT(stars(), StartsWith("123/"));
  told(ZHOU_CANG, 2);
  stage.pass(3s);
  EXPECT_THAT(stars(), StartsWith("123/")) << "another one's star";
}

TEST_F(HeroStarsScreen, aNewPlayerSeesThatHeNeedsHeroes) {
  // The player's own hero does not count here: a list with him alone is treated as empty.
  openWith({{ROLE_HERO, 0, 1}});
  EXPECT_TRUE(sees("lb_nobody"));
  EXPECT_FALSE(sees("btn_heroTrian"));
  EXPECT_FALSE(sees("btn_upStar"));
}
