/*
 * Opens and closes modules in many orders and checks which view is on the screen afterwards and
 * what lies above what. The specs describe small modules: scenes, covers over a scene, and panels,
 * some of which wait for an answer before they show. A test calls open(), sends the awaited answer
 * with emit(), lets frames pass and looks at isOpen() and the layers of the main view. Answers go
 * to all who wait at that moment, and the order of open() and emit() is what is being tested. A
 * scene that is refused leads back to the one before it.
 */
#include "game/ui/ModuleSpec.h"

#include "game/core/Sounds.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/UIPanelBase.h"
#include "tests/ui/OnMainView.h"

namespace {

constexpr Module<int> GATE{"GATE"}, TOLL{"TOLL"};
constexpr Module<> CITY{"CITY"}, CAMP{"CAMP"}, INN{"INN"}, PORT{"PORT"}, MINE{"MINE"}, BARN{"BARN"},
    SHED{"SHED"}, LOFT{"LOFT"}, RUIN{"RUIN"}, SIGN_POST{"SIGN_POST"}, WELL{"WELL"};
// These two events play the answer of the server: the first lets a waiting module go on, the
// second refuses it.
struct InnAnswered {};
struct InnRefused {};
// The subscriptions belong to the owner that is handed in, so an opening that has been given up no
// longer hears the answer.
const auto word = [](const Owner& owner, const std::any&, Continue go, GiveUp giveUp) {
  on<InnAnswered>(owner, [go](auto&) { go(); });
  on<InnRefused>(owner, [giveUp](auto&) { giveUp(false); });
};

// The width is 300, so lb_spare at x = 400 lies outside the layout. Such an element is not put on
// the screen but kept for the view to ask for.
constexpr auto LAYOUT = R"(<UICoord uiName="UIGate" uiWidth="300" uiHeight="200"><uis>
  <ui name="lb_name" x="10" y="20" width="120" height="30" size="20" color="0xFF9900" label="城门"/>
  <ui name="con_guards" x="0" y="60" width="300" height="100"/>
  <ui name="lb_spare" x="400" y="0" width="50" height="30" label="备用"/>
</uis></UICoord>)";

class GateView : public View {
  static constexpr auto UI_NAME = "UIGate";

 public:
  explicit GateView(int number) : View(UI_NAME) { lb_name.text("城门" + std::to_string(number)); }
  ELEMENT(Label, lb_name);
  ELEMENT(Node, con_guards);
};

int gatesClosed = 0;
const ModuleSpec gate = module<GateView>(GATE, {.layouts = {"UIGate"}, .closed = [] { ++gatesClosed; }});
// With Again::Next a second wish is kept until the view is closed, where gate ignores it while it
// opens.
const ModuleSpec toll = module<GateView>(TOLL, {.layouts = {"UIGate"}, .again = Again::Next});
const ModuleSpec city = module<Node>(CITY, {.form = Form::Scene, .music = "lute"});
const ModuleSpec camp = module<Node>(CAMP, {.form = Form::OverScene});
// Both scenes wait for the same answer. INN clears the old scene when it is asked for, while PORT
// leaves it standing until the answer has come.
const ModuleSpec inn = module<Node>(INN, {.form = Form::Scene, .waitsFor = word});
const ModuleSpec port = module<Node>(PORT, {.form = Form::Scene, .waitsFor = word, .blanksFirst = false});

struct BarnView : UIPanelBase {
  BarnView() : UIPanelBase("UIBarn") {}
};
const ModuleSpec barn = module<BarnView>(BARN, {.layouts = {"UIBarn"}});
// SHED and LOFT show the same view as BARN under other names, so what differs in the tests is when
// they come and where they lie.
const ModuleSpec shed = module<BarnView>(SHED, {.layouts = {"UIBarn"}});
const ModuleSpec loft = module<BarnView>(LOFT, {.layouts = {"UIBarn"}, .waitsFor = word});
struct WellView : View {
  WellView() : View("UIWell") {}
};
const ModuleSpec well = module<WellView>(WELL, {.layouts = {"UIWell"}});
const ModuleSpec signPost = module<Node>(SIGN_POST, {.waitsFor = word});

// The first counts how often the mine is asked for, the second how often it is left.
int entered = 0, left = 0;
const ModuleSpec mine = module<Node>(MINE, {.form = Form::Scene,
                                            .asks = [](auto&) { ++entered; },
                                            .waitsFor = word,
                                            .entersAgain = true,
                                            .again = Again::Nothing,
                                            .closed = [] { ++left; }});

// This module never shows itself. When the answer comes it opens SHED in its own place and then
// gives up. openInstead() needs the opening to know that place, so it is called while the opening
// is still there.
const ModuleSpec ruin = module<Node>(
    RUIN, {.waitsFor = [](const Owner& opening, const std::any&, const Continue&, const GiveUp& giveUp) {
      on<InnAnswered>(opening, [&opening, giveUp](auto&) {
        openInstead(opening, SHED);
        giveUp(true);
      });
    }});

// A view that ends, or leads elsewhere, at a moment of its life.
enum class Moment { Made, Entered, Later, Never };
// Says at which moment the view acts and what it does then.
struct Plan {
  Moment when;
  std::function<void(Node&)> act;
};
struct HastyView : Node {
  // The member is set before the body runs, so the plan can already act here, while the view is
  // still being made and nobody holds it yet.
  explicit HastyView(const Plan& plan) : plan(plan) { actAt(Moment::Made); }
  void entered() override {
    actAt(Moment::Entered);
    // Later means one frame after the view has entered, when opening it is over.
    nextFrame([this] { actAt(Moment::Later); });
  }
  void actAt(Moment now) {
    if (plan.when == now) plan.act(*this);
  }
  Plan plan;
};
constexpr Module<Plan> HASTY_PANEL{"HASTY_PANEL"}, HASTY_COVER{"HASTY_COVER"}, HASTY_SCENE{"HASTY_SCENE"},
    HASTY_EFFECT{"HASTY_EFFECT"}, PATIENT_SCENE{"PATIENT_SCENE"};
// The same view in every form, so that each form has to bear a view that vanishes under its hands.
const ModuleSpec hasty[] = {module<HastyView>(HASTY_PANEL),
                            module<HastyView>(HASTY_COVER, {.form = Form::OverScene}),
                            module<HastyView>(HASTY_SCENE, {.form = Form::Scene}),
                            module<HastyView>(HASTY_EFFECT, {.form = Form::Free}),
                            module<HastyView>(PATIENT_SCENE, {.form = Form::Scene, .blanksFirst = false})};

TEST_F(OnMainView, aPanelOpensOnceWithWhatItTakes) {
  folder.write("ui/UIGate.xml", LAYOUT);
  open(GATE, 7);
  open(GATE, 8);  // changes nothing while it opens
  stage.pass(500ms);
  // The last child of a layer lies on top, and this is the view rather than its veil.
  auto* view = dynamic_cast<GateView*>(&mainView().popLayer.child(mainView().popLayer.children() - 1));
  ASSERT_TRUE(view);
  EXPECT_EQ(view->lb_name.text(), "城门7");
  EXPECT_EQ(view->children(), 2);  // the spare one lies outside
  EXPECT_EQ(view->spare<Label>("lb_spare")->text(), "备用");
  EXPECT_TRUE(view->spare<Button>("lb_spare")) << "an empty one: the layout has another kind";

  gatesClosed = 0;
  view->remove();  // closing is removing the view
  EXPECT_FALSE(isOpen(GATE));
  // The view is already gone, so closing again does nothing and gatesClosed stays at 1.
  close(GATE);
  EXPECT_EQ(gatesClosed, 1);
  // The text is read as the number that GATE takes. What is no number opens nothing and is
  // reported as false.
  EXPECT_TRUE(openByText("GATE_START", "9"));
  EXPECT_FALSE(openByText("GATE_START", "nine"));
}

TEST_F(OnMainView, whatHasNoLayoutDoesNotStayHalfOpen) {
  // The file exists but holds no layout, so the view cannot be built. The module must then count
  // as closed, or it could not be opened again.
  folder.write("ui/UIWell.xml", "<water/>");
  open(WELL);
  stage.pass(500ms);
  EXPECT_FALSE(isOpen(WELL));
}

TEST_F(OnMainView, whatWaitsComesNext) {
  folder.write("ui/UIGate.xml", LAYOUT);
  // The second and the third wish wait in a queue, and closing the view lets the next one come.
  for (int number : {1, 2, 3}) open(TOLL, number);
  const auto shown = [] { return dynamic_cast<Label&>(*mainView().popLayer.find("lb_name")).text(); };
  for (const char* name : {"城门1", "城门2", "城门3"}) {
    stage.pass(500ms);
    ASSERT_TRUE(isOpen(TOLL));
    EXPECT_EQ(shown(), name);
    close(TOLL);
  }
  EXPECT_FALSE(isOpen(TOLL));
}

TEST_F(OnMainView, aNewSceneEndsTheOneThatStillOpens) {
  open(INN);
  EXPECT_TRUE(isOpen(INN));
  open(CITY);
  EXPECT_FALSE(isOpen(INN));
  // The inn was given up when the city was asked for, so this answer comes too late and must not
  // bring it back.
  emit(InnAnswered{});
  stage.pass(100ms);
  EXPECT_TRUE(isOpen(CITY));

  open(INN);  // the city ends at once
  EXPECT_FALSE(isOpen(CITY));
  emit(InnRefused{});
  stage.step();
  EXPECT_FALSE(isOpen(INN));
  EXPECT_TRUE(isOpen(CITY));  // and the player is back there
}

TEST_F(OnMainView, aViewMayEndOrLeadElsewhereAtAnyMoment) {
  open(CITY);
  stage.steps(2);
  // Being open is not enough: the scene must also be on the screen, and no other may be left
  // beside it.
  auto sceneIsBack = [] {
    return isOpen(CITY) && mainView().sceneView()->shown() && mainView().sceneLayer.children() == 1;
  };
  for (const auto& module : {HASTY_PANEL, HASTY_COVER, HASTY_SCENE, HASTY_EFFECT, PATIENT_SCENE})
    for (Moment when : {Moment::Made, Moment::Entered, Moment::Later}) {
      SCOPED_TRACE(std::string(module.name) + " " + std::to_string(static_cast<int>(when)));
      // The plus turns each lambda into a plain function pointer. Without it the two would have
      // different types and could not stand in one list.
      for (auto& end : {+[](Node& view) { view.remove(); },
                        +[](Node&) {
                          // Closing goes by name here, for all of the modules and not just the one
                          // that is opening, so a name that is not open must do no harm.
                          for (const ModuleSpec& each : hasty) closeModule(each.name);
                        }}) {
        open(module, {when, end});
        stage.steps(3);
        EXPECT_FALSE(isOpen(module));
        EXPECT_TRUE(sceneIsBack());
        EXPECT_EQ(mainView().popLayer.children() + mainView().topLayer.children(), 0);
      }
      // With a plan that never acts the module has to stay open, which proves that the checks
      // above do not pass merely because nothing ever opens.
      open(module, {Moment::Never});
      stage.steps(3);
      EXPECT_TRUE(isOpen(module));
      close(module);
      stage.steps(3);
      EXPECT_TRUE(sceneIsBack());

      // The view opens another scene while it is itself being opened, and the answer follows at
      // once, inside the same call.
      open(module, {when, [](Node&) {
                      open(INN);
                      emit(InnAnswered{});
                    }});
      stage.steps(3);
      EXPECT_TRUE(isOpen(INN));
      // HASTY_COVER stays open above the new scene and hides it. The other forms leave the scene
      // visible.
      EXPECT_EQ(mainView().sceneView()->visible(), module.name != HASTY_COVER.name);
      close(module);
      open(CITY);
      stage.steps(3);
      EXPECT_TRUE(sceneIsBack());
    }
}

TEST_F(OnMainView, aSceneWhoseAnswerNeverComesLeadsBack) {
  const Module<> scenes[] = {INN, PORT};
  // An opening can end by a refusal or by being closed from outside. The second way closes both
  // names, of which one is not open.
  void (*const ways[])() = {[] { emit(InnRefused{}); }, [] { close(INN), close(PORT); }};
  for (const Module<>& scene : scenes)
    for (auto& way : ways) {
      open(CITY);
      stage.steps(2);
      open(scene);
      stage.steps(2);
      EXPECT_TRUE(isOpen(scene));
      way();
      stage.steps(2);
      EXPECT_FALSE(isOpen(scene)) << scene.name;
      EXPECT_TRUE(isOpen(CITY)) << scene.name;
      EXPECT_TRUE(mainView().sceneView()->shown());
    }
}

TEST_F(OnMainView, whoeverIsInARoomEntersItAgain) {
  open(CITY);
  stage.steps(2);
  // The city does not ask to be entered again, so nothing happens.
  enterAgain();
  EXPECT_EQ(entered, 0);

  open(MINE);
  emit(InnAnswered{});
  stage.steps(2);
  const Node* scene = mainView().sceneView();
  enterAgain();
  // The first came from open(), the second from enterAgain(), which asks once more without
  // building a new view.
  EXPECT_EQ(entered, 2);
  emit(InnAnswered{});
  stage.steps(2);
  EXPECT_EQ(mainView().sceneView(), scene) << "what stands there stays";
  EXPECT_EQ(left, 0);
  close(MINE);
  EXPECT_EQ(left, 1);

  // asks has already run for this opening, so closed must run as well, although no view has been
  // shown.
  open(MINE);  // and he changes his mind while it opens
  open(CITY);
  stage.steps(2);
  EXPECT_EQ(left, 2) << "the server was told that he is in";
}

TEST_F(OnMainView, whatOpensInsteadComesOnlyWhereItWasAskedFor) {
  folder.write("ui/UIBarn.xml", R"(<UICoord uiName="UIBarn" uiWidth="800" uiHeight="450"><uis/></UICoord>)");
  for (const bool goesOn : {false, true}) {
    open(CITY);
    stage.steps(2);
    open(RUIN);
    // The player has gone to another scene in the meantime, so the shed that was to come instead
    // of the ruin is no longer wanted.
    if (goesOn) open(HASTY_SCENE, {Moment::Never});
    stage.steps(2);
    emit(InnAnswered{});
    stage.pass(500ms);
    EXPECT_EQ(isOpen(SHED), !goesOn);
    close(SHED);
  }
}

TEST_F(OnMainView, aPanelThatComesLateLiesBelowWhatWasOpenedSince) {
  folder.write("ui/UIBarn.xml", R"(<UICoord uiName="UIBarn" uiWidth="800" uiHeight="450"><uis/></UICoord>)");
  const Node& layer = mainView().popLayer;
  // LOFT is asked for first but has to wait, so SHED is on the screen before it. The place goes by
  // the order of the wishes and not by that of the arrival.
  open(LOFT);
  open(SHED);
  stage.pass(500ms);
  const Ref<Node> shed(layer.child(layer.children() - 1));
  emit(InnAnswered{});
  stage.pass(500ms);
  EXPECT_EQ(layer.children(), 4) << "both, each with its veil";
  EXPECT_EQ(&layer.child(layer.children() - 1), shed.get());
}

TEST_F(OnMainView, theWayBackIsAsLongAsTheWayThere) {
  open(CITY);
  open(HASTY_SCENE, {Moment::Never});
  open(INN);
  // The inn was opened from HASTY_SCENE, so the refusal leads there, and closing that leads one
  // step further back to the city.
  emit(InnRefused{});
  stage.steps(2);
  EXPECT_TRUE(isOpen(HASTY_SCENE));
  close(HASTY_SCENE);
  stage.steps(2);
  EXPECT_TRUE(isOpen(CITY));
  close(CITY);
  open(HASTY_SCENE, {Moment::Never});  // somewhere else, not back
  stage.steps(2);
  EXPECT_FALSE(isOpen(CITY));
}

TEST_F(OnMainView, aSceneThatIsLeftOnTheWayBackIsNotForgotten) {
  open(CITY);
  stage.steps(2);
  open(INN);
  emit(InnRefused{});
  // A single frame, so that the return to the city has been decided but not carried out when the
  // next scenes are opened.
  stage.step();
  open(PORT);  // in the very moment in which the city is to come back
  open(INN);
  emit(InnRefused{});
  stage.steps(3);
  EXPECT_TRUE(isOpen(CITY));
}

TEST_F(OnMainView, aSceneThatIsStillOpeningMayBeOpenedAgain) {
  open(CITY);
  stage.steps(2);
  open(PORT);
  // PORT leaves the city standing while it waits. Asking for it twice must neither end the city
  // nor lose the opening.
  open(PORT);
  EXPECT_TRUE(isOpen(CITY));
  emit(InnAnswered{});
  stage.steps(2);
  EXPECT_TRUE(isOpen(PORT));
  EXPECT_FALSE(isOpen(CITY));
}

TEST_F(OnMainView, whoeverThinksBetterOfTheWayStays) {
  open(MINE);
  emit(InnAnswered{});
  stage.steps(2);
  open(PORT);
  // The mine still stands, because PORT does not clear it. Asking for the mine withdraws the wish
  // for PORT, so the answer that follows must not open it.
  open(MINE);
  emit(InnAnswered{});
  stage.steps(2);
  EXPECT_TRUE(isOpen(MINE));
  EXPECT_FALSE(isOpen(PORT));
}

TEST_F(OnMainView, whatTheyAskForIsInSight) {
  folder.write("ui/UIBarn.xml", R"(<UICoord uiName="UIBarn" uiWidth="800" uiHeight="450"><uis/></UICoord>)");
  open(CITY);
  for (const Module<>& scene : {CAMP, INN}) {
    SCOPED_TRACE(scene.name);
    open(BARN);
    stage.pass(500ms);
    open(scene);
    open(SHED);  // what comes up meanwhile belongs to it
    // CAMP shows without an answer, so the barn goes at once. INN has to wait, and until then the
    // player keeps the barn. SHED was asked for after the scene and outlives the change.
    EXPECT_EQ(isOpen(BARN), scene.name == INN.name) << "until there is something to see";
    emit(InnAnswered{});
    stage.pass(500ms);
    EXPECT_FALSE(isOpen(BARN));
    EXPECT_TRUE(isOpen(SHED));
    close(SHED);

    // These panels were asked for before the scene and are still waiting when it comes, so the
    // answer must no longer bring them up.
    for (const Module<>& panel : {LOFT, SIGN_POST}) {
      close(scene);
      open(panel);
      open(scene);
      stage.pass(500ms);
      emit(InnAnswered{});
      stage.pass(500ms);
      EXPECT_TRUE(isOpen(scene));
      EXPECT_FALSE(isOpen(panel)) << "the player has gone on while it was on its way";
    }
  }

  open(BARN);
  open(SHED);
  stage.pass(500ms);
  const Node& layer = mainView().popLayer;
  // Child 0 is the veil of the barn and child 1 the barn itself.
  const Node& below = layer.child(1);
  open(BARN);
  // Opening a panel that is already open raises that same view with its veil and makes no second
  // one.
  EXPECT_EQ(&layer.child(layer.children() - 1), &below);
  EXPECT_EQ(layer.children(), 4);
}

TEST_F(OnMainView, whatWasLongOnItsWayLiesBelowWhatHasBeenOpenedSince) {
  folder.write("ui/UIBarn.xml", R"(<UICoord uiName="UIBarn" uiWidth="800" uiHeight="450"><uis/></UICoord>)");
  open(CITY);
  const auto barns = [] { return openPanels(); };  // from below
  // Each case makes its wishes in order, and isAbove says whether the panel that has to wait ends
  // up over the barn. Wishing for LOFT a second time counts as a new wish, so it then belongs on
  // top.
  const struct {
    const char* what;
    std::function<void()> wish;
    bool isAbove;
  } cases[] = {{"an answer that comes late", [] { open(LOFT), open(BARN); }, false},
               {"wished for again", [] { open(LOFT), open(BARN), open(LOFT); }, true},
               {"what comes instead", [] { open(RUIN), open(BARN); }, false},
               {"in order", [] { open(BARN), open(LOFT); }, true}};
  for (const auto& [what, wish, isAbove] : cases) {
    SCOPED_TRACE(what);
    wish();
    stage.pass(500ms);
    // One of the two still waits for its answer, so the only panel is the barn. After the answer
    // there are two, and its index shows which lies below.
    ASSERT_EQ(barns().size(), 1);
    const Ref<Node> barn = barns()[0];
    // The box comes up after both wishes but before the late panel, which must be put in beneath
    // it.
    Node& box = showPanel(std::make_unique<Node>(), {});
    emit(InnAnswered{});
    stage.pass(500ms);
    ASSERT_EQ(barns().size(), 2);
    EXPECT_EQ(barns()[isAbove ? 0 : 1], barn);
    EXPECT_GT(box.index(), barns()[1]->index()) << "it came after both wishes";
    box.remove();
    for (const Module<>& each : {BARN, LOFT, SHED}) close(each);
    stage.steps(2);
  }
}

TEST_F(OnMainView, whatFollowsAPanelLiesWhereThatHasLain) {
  folder.write("ui/UIBarn.xml", R"(<UICoord uiName="UIBarn" uiWidth="800" uiHeight="450"><uis/></UICoord>)");
  open(CITY);
  open(BARN);
  stage.pass(500ms);
  const Ref<Node> barn = openPanels()[0];
  open(SHED);
  stage.pass(500ms);
  const Ref<Node> shed = openPanels()[1];
  // LOFT takes over the place of the barn, which lies below the shed, and keeps it although the
  // barn is closed and the answer comes much later.
  openInstead(*barn, LOFT);
  close(BARN);
  emit(InnAnswered{});
  stage.pass(500ms);
  ASSERT_EQ(openPanels().size(), 2);
  EXPECT_EQ(openPanels()[1], shed);
}

TEST_F(OnMainView, theSceneShowsWhileNothingLiesOverIt) {
  open(CITY);
  stage.steps(2);
  Node* scene = mainView().sceneView();
  ASSERT_TRUE(scene);
  open(CAMP);
  stage.steps(2);
  EXPECT_FALSE(scene->visible());
  close(CAMP);
  // No frame passes in between: closing the cover shows the scene again at once.
  EXPECT_TRUE(scene->visible());
}

TEST_F(OnMainView, theScenesMusicGoesOnAfterAnothers) {
  for (const char* music : {"lute", "drums"}) addSound(std::string(music) + ".mp3", music);
  open(CITY);
  stage.steps(2);
  EXPECT_TRUE(isBgSound("lute"));
  // The cover changes the music by itself while it enters. Closing it must bring back the music
  // named by the scene that is still standing below.
  open(HASTY_COVER, {Moment::Entered, [](Node&) { playBgSound("drums"); }});
  stage.steps(2);
  EXPECT_TRUE(isBgSound("drums"));
  close(HASTY_COVER);
  EXPECT_TRUE(isBgSound("lute"));
}

}  // namespace
