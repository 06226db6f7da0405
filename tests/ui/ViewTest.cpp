/*
 * Writes small layouts into the test's folder, loads them and builds views from them, then looks
 * at where the nodes ended up and which one a touch meets. A layout must be written and loaded
 * before its view is built, and announceSize() follows a change of the screen before the places in
 * a full panel are read. Full panels and anchors reckon from a screen of 800 by 450 and share out
 * what a larger one has to spare.
 */
#include "game/ui/View.h"

#include "engine/platform/Files.h"
#include "game/ui/Anchors.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/UIPanelBase.h"
#include "tests/ui/WithCommonParts.h"

namespace {

using ViewTest = WithCommonParts;

TEST_F(ViewTest, thePaperFillsALayoutThatNamesIt) {
  // The pattern lies at x 400, outside the width of 343, so it is no part of the picture but a
  // piece to tile with. 343 by 453 takes 4 columns and 5 rows of 100 by 100.
  folder.write("ui/UIPaper.xml", R"(<UICoord uiName="UIPaper" uiWidth="343" uiHeight="453"><uis>
    <ui name="img_bottom" x="0" y="0" width="343" height="453" textureId="UIResCommonMobile" textureType="img_panel"/>
    <ui name="img_dikuanghuawen" x="400" y="0" width="100" height="100" textureId="UIResCommon" textureType="img_dikuanghuawen"/>
    <ui name="lb_edge" x="342" y="452" width="10" height="10"/>
    <ui name="lb_outside" x="343" y="0" width="10" height="10"/>
  </uis></UICoord>)");
  loadNow({layout("UIPaper")});
  struct Paper : View {
    Paper() : View("UIPaper") {}
  } paper;
  // The background, the 20 tiles and lb_edge. lb_edge begins one unit inside the corner and is
  // kept, while lb_outside begins at 343, the first x that is outside.
  ASSERT_EQ(paper.children(), 1 + 4 * 5 + 1);
  EXPECT_TRUE(paper.find("lb_edge"));
  EXPECT_FALSE(paper.find("lb_outside"));
  Rect tiles = paper.child(1).bounds();
  for (int i = 2; i <= 20; ++i) tiles = tiles.united(paper.child(i).bounds());
  EXPECT_EQ(tiles, (Rect{0, 0, 343, 453}));
}

TEST_F(ViewTest, aFullPanelKeepsToTheEdgesOfTheScreen) {
  loadNow({layout("UICatalogue")});
  struct Panel : UIPanelBase {
    Panel() : UIPanelBase("UICatalogue") {}
  };
  stage.screen(960, 450);
  stage.announceSize();
  Node& panel = popUp<Panel>();
  auto left = [&](const char* name) { return panel.find(name)->bounds(stage).x; };
  EXPECT_EQ(left("btn_guanbibutton"), 583 + 160);
  EXPECT_EQ(panel.find("img_dadikuang")->bounds(stage), (Rect{0, 0, 960, 450}));

  // The 53 units to spare halve to 26.5, so rounding each half on its own could leave an open line
  // at one edge.
  stage.screen(853, 450);  // odd: still no gap at an edge
  stage.announceSize();
  EXPECT_EQ(left("btn_guanbibutton"), 583 + 53);
  EXPECT_EQ(panel.find("img_dadikuang")->bounds(stage), (Rect{0, 0, 853, 450}));
  EXPECT_EQ(panel.width(), 853);
  tapOn("btn_guanbibutton");
  stage.steps(2);
  EXPECT_EQ(mainView().popLayer.children(), 0);
}

TEST_F(ViewTest, whatAFullPanelHoldsStaysInTheMiddle) {
  folder.write("ui/UIHall.xml", R"(<UICoord uiName="UIHall" uiWidth="800" uiHeight="450"><uis>
    <ui name="img_welcome" x="24" y="7" width="200" height="30"/>
    <ui name="img_title" x="60" y="20" width="200" height="30"/>
    <ui name="lb_coins" x="300" y="7" width="100" height="30"/>
    <ui name="con_guests" x="20" y="100" width="760" height="300"/>
  </uis></UICoord>)");
  loadNow({layout("UIHall")});
  stage.screen(960, 450);
  stage.announceSize();
  Node& hall = popUp<UIPanelBase>("UIHall");
  auto place = [&](const char* name) { return hall.find(name)->position(); };
  EXPECT_EQ(place("img_welcome"), (Point{24, 7})) << "what begins the bar";
  EXPECT_EQ(place("img_title"), (Point{60, 20})) << "wherever it lies";
  EXPECT_EQ(place("lb_coins"), (Point{380, 7}));
  EXPECT_EQ(place("con_guests"), (Point{100, 100}));
  stage.screen(800, 533);
  stage.announceSize();
  EXPECT_EQ(place("lb_coins"), (Point{300, 7}));
  // The screen is 83 higher: 100 + 41.5, rounded up. lb_coins lies in the bar at the top and keeps
  // its y of 7.
  EXPECT_EQ(place("con_guests"), (Point{20, 142}));
}

// The panel moves by half of what the screen has gained, and close has to move by all of it, so
// close shifts by the other half inside the panel: with 160 more, 180 + 680 = 860. title lies in
// the panel and must not add a shift of its own, or it would move twice.
TEST_F(ViewTest, anAnchoredNodeKeepsItsDistanceAlsoInsideAnother) {
  stage.screen(960, 450);
  auto panel = std::make_unique<Node>();
  panel->position(100, 50);
  Node &close = panel->add(), &title = panel->add().add();
  close.x(600);
  anchor(close, Anchor::TopRight);  // before it is known what it lies in
  anchor(*panel, Anchor::Center);
  stage.root().adopt(std::move(panel));
  anchor(title, Anchor::Center);
  // Going back to 0 shows that the places are reckoned from the first ones and do not add up.
  for (float more : {160.f, 200.f, 0.f}) {
    stage.screen(800 + static_cast<int>(more), 450);
    EXPECT_EQ(close.toStage({}), (Point{700 + more, 50}));
    EXPECT_EQ(title.toStage({}), (Point{100 + more / 2, 50}));
  }
}

// The first anchor belongs to the place that button had in panel. Once it lies in row, which is
// anchored itself, its new position counts from row, and no change of width may shift it.
TEST_F(ViewTest, anAnchoredNodeStaysWhereItIsPutInAnotherOne) {
  stage.screen(960, 600);
  auto panel = std::make_unique<Node>();
  Node &row = panel->add(), &button = panel->add();
  for (Node* part : {&row, &button}) anchor(*part, Anchor::Center);
  button.moveTo(row);
  button.position(10, 0);
  stage.root().adopt(std::move(panel));
  for (int width : {960, 800, 1000}) {
    stage.screen(width, 600);
    EXPECT_EQ(button.position(), (Point{10, 0})) << width;
  }
}

// A picture, label or container on a button hands its touches down, unless it listens itself,
// covers the whole button or holds a view. Later nodes in the layout lie above earlier ones.
TEST_F(ViewTest, whatLiesOnAButtonLeavesItsTapsToIt) {
  folder.write("ui/UIDoor.xml", R"(<UICoord uiName="UIDoor" uiWidth="400" uiHeight="200"><uis>
    <ui name="btn_door" x="0" y="0" width="100" height="100" textureId="UIResCommon" textureType="btn_hong"/>
    <ui name="img_arrow" x="10" y="10" width="20" height="20" textureId="UIResCommon" textureType="img_heitiao"/>
    <ui name="con_face" x="40" y="10" width="20" height="20"/>
    <ui name="lb_sign" x="0" y="60" width="200" height="20" label="门"/>
    <ui name="img_shade" x="0" y="0" width="100" height="100" textureId="UIResCommon" textureType="img_heitiao"/>
    <ui name="img_window" x="200" y="0" width="100" height="100" textureId="UIResCommon" textureType="img_heitiao"/>
    <ui name="lb_view" x="210" y="40" width="80" height="20" label="山"/>
  </uis></UICoord>)");
  loadNow({layout("UIDoor")});
  struct Door : View {
    Door() : View("UIDoor") {}
  };
  Node& door = stage.root().add<Door>();
  const auto meets = [&](Point at) { return stage.hit(at) ? stage.hit(at)->name() : ""; };
  Node& shade = *door.find("img_shade");
  EXPECT_EQ(meets({15, 15}), "img_shade") << "it covers all of the button";
  shade.visible(false);
  door.find("con_face")->add<Fill>(20, 20);
  for (const Point on : {Point{15, 15}, Point{50, 15}, Point{50, 70}}) EXPECT_EQ(meets(on), "btn_door");
  EXPECT_EQ(meets({150, 70}), "lb_sign") << "beside the button it lies on nothing";

  door.find("img_arrow")->onTouch([](Touch&) {});
  EXPECT_EQ(meets({15, 15}), "img_arrow") << "it has something to say itself";
  EXPECT_EQ(meets({250, 50}), "lb_view");
  door.find("img_window")->onTouch([](Touch&) {});
  EXPECT_EQ(meets({250, 50}), "img_window") << "a picture that is tapped";
  // The inner door sits at 40, 10, so 51, 21 is its point 11, 11, under its own visible shade.
  // That one is hit, since the outer shade is still hidden.
  door.find("con_face")->add<Door>().find("btn_door")->remove();
  EXPECT_EQ(meets({51, 21}), "img_shade") << "a panel over the button covers it";
}

class KilnView : public View {
  static constexpr auto UI_NAME = "UIKiln";

 public:
  ELEMENT(Label, lb_heat);
  ELEMENT(Label, lb_smoke);
  ELEMENT(Node, con_pots);
  ELEMENT(NineSlice, img_bar);
  ELEMENT(Button, btn_open);
  ELEMENT(Image, img_ash);
  ELEMENT(Label, lb_gate);

  KilnView() : View(UI_NAME) { leaveOut(*this, {"img_crack"}); }
};

// The newer layout is theirs and keeps what it has; what the view asks for and theirs lacks is
// taken from the game's own. Their lb_title covers x 20 to 220 and y 35 to 55: lb_smoke and
// img_ash meet it and are hidden, lb_heat ends at y 30 and is not, and btn_open is shown although
// it meets it.
TEST_F(ViewTest, aLayoutOfSomebodyElsesIsBuiltAsItIsWrittenAndCompletedFromTheGamesOwn) {
  folder.write("ui/UIKiln.xml", R"(<UICoord uiName="UIKiln" uiWidth="300" uiHeight="200"><uis>
    <ui name="lb_caption" x="200" y="10" width="90" height="20" label="热"/>
    <ui name="lb_heat" x="10" y="10" width="90" height="20"/>
    <ui name="lb_smoke" x="10" y="40" width="90" height="20"/>
    <ui name="con_pots" x="50" y="70" width="200" height="90"/>
    <ui name="btn_open" x="30" y="30" width="20" height="20" textureId="UIResCommon" textureType="btn_uplatiaobutton"/>
    <ui name="img_bar" x="10" y="170" width="80" height="10" textureId="UIResCommon" textureType="img_news"/>
    <ui name="img_ash" x="40" y="40" width="20" height="20" textureId="UIResCommon" textureType="img_news"/>
    <ui name="lb_gate" x="200" y="170" width="90" height="20" label="炉门"/>
    <ui name="img_wall" x="0" y="0" width="300" height="190" textureId="UIResCommon" textureType="img_news"/>
  </uis></UICoord>)");
  folder.write("newer/ui/UIKiln.xml", R"(<UICoord uiName="UIKiln" uiWidth="300" uiHeight="200"><uis>
    <ui name="lb_title" x="20" y="35" width="200" height="20" label="窑"/>
    <ui name="img_bar" x="10" y="170" width="80" height="10" textureId="UIResCommon_t2" textureType="img_news"/>
    <ui name="lb_gate" x="400" y="0" width="90" height="20" label="门"/>
    <ui name="btn_sell" x="250" y="10" width="20" height="20" textureId="UIResCommon_t2" textureType="btn_uplatiaobutton"/>
    <ui name="img_crack" x="0" y="0" width="20" height="20" textureId="UIResCommon_t2" textureType="img_news"/>
  </uis></UICoord>)");
  // The first folder that has a file wins, so the newer one must come before folder.path.
  readFilesFrom({folder.path / "newer", folder.path, PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
  loadNow({layout("UIKiln")});
  KilnView& kiln = stage.root().add<KilnView>();
  EXPECT_EQ(kiln.con_pots.bounds(stage), (Rect{50, 70, 200, 90}));
  EXPECT_TRUE(kiln.lb_heat.shown());
  EXPECT_FALSE(kiln.lb_smoke.shown()) << "other words are there";
  EXPECT_FALSE(kiln.img_ash.shown()) << "which would cover them";
  for (const char* unasked : {"lb_caption", "img_wall"}) EXPECT_FALSE(kiln.find(unasked)) << unasked;
  EXPECT_EQ(kiln.img_bar.bounds(stage), (Rect{10, 170, 80, 10})) << "a bar without a grid";
  EXPECT_TRUE(kiln.btn_open.shown()) << "whatever is there";
  // In the game's own layout img_bar follows btn_open, and theirs has it too, so btn_open goes in
  // just before it.
  EXPECT_EQ(kiln.btn_open.index() + 1, kiln.img_bar.index()) << "the next that both have";
  EXPECT_TRUE(kiln.find("btn_sell")) << "theirs, as it is written";
  EXPECT_FALSE(kiln.find("img_crack")) << "which nobody is ever to see";
  // Theirs has it at x 400, beyond the width of 300, so its place comes from the game's own.
  EXPECT_EQ(kiln.lb_gate.bounds(stage), (Rect{200, 170, 90, 20})) << "which theirs only hands out";
}

// Never made: that it is written is enough.
class StoveView : public View {
  static constexpr auto UI_NAME = "UIStove";
  ELEMENT(NineSlice, img_fire);
  ELEMENT(NineSlice, img_smoke);
  ELEMENT(Image, img_pot);
  ELEMENT(Image, btn_light);
  ELEMENT(Node, img_lid);

 public:
  StoveView() : View(UI_NAME) {}
};

// img_fire has a grid and may be a NineSlice; img_smoke has none. img_pot draws the same picture
// as img_fire, as a plain Image, without complaint. btn_light is a button and not an Image, and
// img_lid begins at 400, outside the width of 300.
TEST_F(ViewTest, whatAViewLooksForIsComparedWithItsLayout) {
  folder.write("uiRes/UIResStoveBase.xml",
               R"(<a><attribute><ui name="img_fire" scale9="1,1,8,8"/></attribute></a>)");
  folder.write("ui/UIStove.xml", R"(<UICoord uiName="UIStove" uiWidth="300" uiHeight="200"><uis>
    <ui name="img_fire" x="0" y="0" textureId="UIResStove" textureType="img_fire"/>
    <ui name="img_smoke" x="0" y="0" textureId="UIResStove" textureType="img_smoke"/>
    <ui name="img_pot" x="0" y="0" textureId="UIResStove" textureType="img_fire"/>
    <ui name="btn_light" x="0" y="0" textureId="UIResStove" textureType="btn_light"/>
    <ui name="img_lid" x="400" y="0" textureId="UIResStove" textureType="img_lid"/>
  </uis></UICoord>)");
  std::vector<std::string> faults = compareViewsWithLayouts();
  std::erase_if(faults, [](const std::string& fault) { return fault.find("UIStove") == std::string::npos; });
  EXPECT_EQ(faults, (std::vector<std::string>{"ui/UIStove.xml has another kind of img_smoke",
                                              "ui/UIStove.xml has another kind of btn_light",
                                              "ui/UIStove.xml only hands out img_lid"}));
}

}  // namespace
