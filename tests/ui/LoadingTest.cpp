/*
 * Opens modules whose resources are lost, slow or optional and checks what the player gets to see
 * meanwhile. Layouts and packs are written into the test's folder, open() starts the load, and
 * stage.pass() lets it run until the view, a notice or the former scene stands there. The loading
 * view is shared: holdLoadingView() hands out a handle, and the view stays until the last handle
 * is released. Counting the children of popLayer works because a box or panel comes with a veil,
 * so each makes two.
 */
#include "game/ui/Loading.h"

#include "engine/platform/Log.h"
#include "game/core/Language.h"
#include "game/ui/Effects.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/SmallPanel.h"
#include "game/ui/View.h"
#include "game/ui/Wait.h"
#include "tests/ui/WithCommonParts.h"

namespace {

constexpr Module<> MILL{"MILL"}, ROAD{"ROAD"}, FERRY{"FERRY"};
constexpr Module<int> VILLAGE{"VILLAGE"};

struct MillView : View {
  MillView() : View("UIMill") {}
};
const ModuleSpec mill = module<MillView>(MILL, {.layouts = {"UIMill"}});

// No pack of this name can be loaded, so this scene never comes to be shown.
const ModuleSpec road = module<Node>(ROAD, {.form = Form::Scene, .packs = {"UIResNoRoad"}});

struct VillageView : Node {
  explicit VillageView(int number) { name("village" + std::to_string(number)); }
};
const ModuleSpec village = module<VillageView>(VILLAGE, {.form = Form::Scene});

struct FerryView : View {
  FerryView() : View("UIFerry") {}
};
// What is listed as optional may fail to load without keeping the module from opening.
const ModuleSpec ferry = module<FerryView>(FERRY, {.layouts = {"UIFerry"}, .optional = [](auto&) {
                                                     return std::vector{pack("UIResFerry"), movie("Waves")};
                                                   }});

using LoadingTest = WithCommonParts;

TEST_F(LoadingTest, aLostPackIsToldAndTriedAgain) {
  readLanguage(*readFile("config/language.xml"));
  // The layout draws from UIResMill, which does not exist yet, so the first attempt to open the
  // module must fail.
  folder.write("ui/UIMill.xml", R"(<UICoord uiName="UIMill" uiWidth="300" uiHeight="200"><uis>
    <ui name="img_wheel" x="0" y="0" width="30" height="30" textureId="UIResMill" textureType="img_wheel"/>
  </uis></UICoord>)");
  open(MILL);
  stage.pass(1s);
  EXPECT_FALSE(isOpen(MILL));
  ASSERT_TRUE(sees("btn_ok"));
  EXPECT_EQ(mainView().popLayer.children(), 2);  // the notice and its veil, and no loading view
  tapOn("btn_ok");
  stage.steps(2);

  // A copy of another pack under the lost name is enough for the second attempt, which shows that
  // the failure was not remembered.
  for (const char* end : {".xml", ".png"})
    folder.write(std::string("uiRes/UIResMill") + end, *readFile(std::string("uiRes/UIResMiniLoad") + end));
  open(MILL);
  stage.pass(1s);
  EXPECT_TRUE(isOpen(MILL));
  EXPECT_FALSE(sees("btn_ok"));

  close(MILL);
  stage.steps(2);
  // No frame passes between this call and the checks, so they see what open() does at once.
  open(MILL);
  EXPECT_FALSE(sees("img_wheel"));
  EXPECT_EQ(mainView().popLayer.children(), 2) << "nothing below it is touched, the second time either";
}

TEST_F(LoadingTest, aSceneThatCannotBeShownLeadsBack) {
  open(VILLAGE, 3);
  stage.pass(100ms);
  open(ROAD);
  // The old scene is gone from sight as soon as the new one is asked for, long before it turns out
  // that it cannot be loaded.
  EXPECT_FALSE(sees("village3"));
  stage.pass(1s);
  EXPECT_FALSE(isOpen(ROAD));
  EXPECT_TRUE(sees("village3"));
  EXPECT_TRUE(sees("btn_ok"));
}

TEST_F(LoadingTest, standInsTakeThePlaceOfWhatAModuleCanDoWithout) {
  // The lambda given to traceTo() captures nothing, so the text it writes to has to be static, and
  // is cleared for each run.
  static std::string traced;
  traced.clear();
  traceTo([](std::string_view line) { traced += std::string(line) + "\n"; });
  folder.write("ui/UIFerry.xml", R"(<UICoord uiName="UIFerry" uiWidth="300" uiHeight="200"><uis>
    <ui name="img_sail" x="10" y="20" width="30" height="40" textureId="UIResFerry" textureType="img_sail"/>
    <ui name="btn_oar" x="60" y="20" width="90" height="40" textureId="UIResFerry" textureType="btn_oar" label="划船"/>
    <ui name="mov_flag" x="10" y="90" textureId="UIResFerry" textureType="mov_flag"/>
  </uis></UICoord>)");
  open(FERRY);
  stage.pass(1s);
  // Tracing ends here, so that later lines do not get into the text that is compared.
  traceTo(nullptr);
  // One line for each thing that is missing, in the order in which the module lists them.
  EXPECT_EQ(traced, "cannot be loaded: UIResFerry\ncannot be loaded: Waves\n");
  EXPECT_FALSE(sees("btn_ok"));
  for (const char* element : {"img_sail", "btn_oar", "mov_flag"}) ASSERT_TRUE(sees(element));
  // The element has no picture, yet it keeps the place and size from the layout, so the view looks
  // and responds as planned.
  EXPECT_EQ(stage.find("img_sail")->bounds(), (Rect{10, 20, 30, 40}));
  EXPECT_GT(dynamic_cast<Clip&>(*stage.find("mov_flag")).frames(), 1);
}

TEST_F(LoadingTest, theScreenDarkensTogetherWithTheLoadingView) {
  int taps = 0;
  mainView().changeSceneView(std::make_unique<Fill>(800, 450, WHITE), false).onTouch([&](Touch&) { ++taps; });
  // The lowest byte is blue, which is 255 on the white scene and falls when a veil darkens it.
  auto light = [&] { return window.screenshot().color(20, 20) & 255; };
  // After 200 ms taps are already held back, but nothing is dark yet. A short load therefore
  // passes without a flicker.
  auto quick = holdLoadingView();
  stage.pass(200ms);
  tap({20, 20});
  EXPECT_EQ(taps, 0);
  EXPECT_EQ(light(), 255u);
  quick.reset();
  EXPECT_EQ(light(), 255u);

  stage.steps(2);
  auto slow = holdLoadingView();
  // By 400 ms the veil has darkened and the animation is in sight, so both start somewhere after
  // 200 ms.
  stage.pass(400ms);
  EXPECT_LT(light(), 200u);
  EXPECT_TRUE(sees("mov_loading"));
}

TEST_F(LoadingTest, allWhoLoadShareOneView) {
  auto one = holdLoadingView();
  Node& panel = showPanel(std::make_unique<Fill>(100, 100));
  // The second hold makes no second view: the panel and the loading view with their veils make
  // four children. It does bring the view to the top, above the panel that came in between.
  auto other = holdLoadingView();
  const Node& layer = mainView().popLayer;
  EXPECT_EQ(layer.children(), 4);
  EXPECT_NE(&layer.child(3), &panel) << "it covers what has come up since";
  // One handle is still held, so the view has to stay.
  one.reset();
  stage.steps(2);
  EXPECT_EQ(layer.children(), 4);
  other.reset();
  stage.steps(2);
  EXPECT_EQ(layer.children(), 2);
}

TEST_F(LoadingTest, theGameCanEndInTheMiddleOfALoad) {
  struct Waiting : Node {
    std::shared_ptr<void> view = holdLoadingView();
  };
  // The handle is not released by hand and no check follows the last one: what is tried is the
  // teardown, in which the view is released while the stage comes down.
  mainView().sceneLayer.add<Waiting>();  // freed with the stage, and the view with it
  ASSERT_TRUE(sees("mov_loading"));
}

TEST_F(LoadingTest, theLoadingViewEndsWithWhoeverLoads) {
  Node& screen = stage.root().add();
  // The callback must not run once the node that asked for the load is gone, and the loading view
  // must not wait for it either.
  loadBehindView(screen, resourcesOfGroup("commonUI"), [](bool) { FAIL(); });
  EXPECT_GT(mainView().popLayer.children(), 0);
  screen.remove();
  stage.steps(2);
  EXPECT_EQ(mainView().popLayer.children(), 0);
}

TEST_F(LoadingTest, aTextStandsOnTheScreenOnce) {
  int pressed = 0;
  openSmallPanel("战魂不足", [&] { ++pressed; });
  // The same text is already on the screen, so nothing is added. Two different texts with their
  // veils make the four children.
  openSmallPanel("战魂不足");
  openSmallPanel("士气不足", {}, false);
  EXPECT_EQ(mainView().popLayer.children(), 4);
  // Child 3 is the box with the second text, opened without a button. It is removed by hand
  // because it offers nothing to tap.
  EXPECT_FALSE(mainView().popLayer.child(3).find("btn_ok")->visible());
  mainView().popLayer.child(3).remove();
  stage.steps(2);
  tapOn("btn_ok");
  stage.steps(2);
  EXPECT_EQ(pressed, 1);
  EXPECT_EQ(mainView().popLayer.children(), 0);
}

TEST_F(LoadingTest, theBusyMarkerComesAfterASecond) {
  // The marker asks this function again and again how many milliseconds the oldest request has
  // waited; an empty answer means that nobody waits.
  std::optional<double> wait;
  showWaiting([&] { return wait; });
  wait = 900;
  stage.pass(200ms);
  EXPECT_FALSE(sees("mov_loading"));
  wait = 1000;
  stage.pass(200ms);
  EXPECT_TRUE(sees("mov_loading"));
  // A short wait that follows a long one directly keeps the marker, so it does not blink between
  // requests. Only the empty answer takes it away.
  wait = 20;  // the next one
  stage.pass(200ms);
  EXPECT_TRUE(sees("mov_loading"));
  wait.reset();
  stage.pass(200ms);
  EXPECT_FALSE(sees("mov_loading"));
}

TEST_F(LoadingTest, theBusyMarkerHidesNothingThatThePlayerIsAskedMeanwhile) {
  std::optional<double> wait = 100;
  showWaiting([&] { return wait; });
  stage.pass(200ms);
  // The panel opens while the request has waited 100 ms, so before the marker appears. The marker
  // must then come up without catching the taps meant for the panel, and must not catch them later
  // either.
  const Node& question = showPanel(std::make_unique<Fill>(400.f, 250.f), {});
  const Point middle{stage.width() / 2, stage.height() / 2};
  for (const double time : {1000, 3000}) {
    wait = time;
    stage.pass(200ms);
    EXPECT_TRUE(sees("mov_loading"));
    EXPECT_EQ(stage.hit(middle), &question);
  }
}

TEST_F(LoadingTest, theBusyMarkerHidesNoQuestionThatWasThereBefore) {
  std::optional<double> wait;
  showWaiting([&] { return wait; });
  // Here the question is on the screen before anyone waits, and the marker may not cover it.
  const Node& question = showPanel(std::make_unique<Fill>(400.f, 250.f), {.kind = PanelKind::Question});
  wait = 1000;
  stage.pass(200ms);
  EXPECT_TRUE(sees("mov_loading"));
  EXPECT_EQ(stage.hit({stage.width() / 2, stage.height() / 2}), &question);
}

}  // namespace
