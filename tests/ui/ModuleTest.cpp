#include "game/ui/ModuleSpec.h"

#include "game/ui/View.h"
#include "tests/ui/OnMainView.h"

namespace {

constexpr Module<int> GATE{"GATE"};
constexpr Module<> CITY{"CITY"}, CAMP{"CAMP"}, INN{"INN"};
struct InnAnswered {};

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
const ModuleSpec city = module<Node>(CITY, {.form = Form::Scene});
const ModuleSpec camp = module<Node>(CAMP, {.form = Form::OverScene});
const ModuleSpec inn = module<Node>(INN, {.form = Form::Scene, .waitsFor = answer<InnAnswered>()});

TEST_F(OnMainView, aPanelOpensOnceWithWhatItTakes) {
  folder.write("ui/UIGate.xml", LAYOUT);
  open(GATE, 7);
  open(GATE, 8);  // changes nothing while it opens
  stage.pass(500ms);
  auto* view = dynamic_cast<GateView*>(&mainView().popLayer.child(mainView().popLayer.children() - 1));
  ASSERT_TRUE(view);
  EXPECT_EQ(view->lb_name.text(), "城门7");
  EXPECT_EQ(view->children(), 2);  // the spare one lies outside
  EXPECT_EQ(view->spare<Label>("lb_spare")->text(), "备用");
  EXPECT_THROW(view->spare<Button>("lb_spare"), std::runtime_error);

  gatesClosed = 0;
  view->remove();  // closing is removing the view
  EXPECT_FALSE(isOpen(GATE));
  close(GATE);
  EXPECT_EQ(gatesClosed, 1);
  EXPECT_TRUE(openByText("GATE_START", "9"));
  EXPECT_FALSE(openByText("GATE_START", "nine"));
}

TEST_F(OnMainView, aNewSceneEndsTheOneThatStillOpens) {
  open(INN);
  EXPECT_TRUE(isOpen(INN));
  open(CITY);
  EXPECT_FALSE(isOpen(INN));
  emit(InnAnswered{});
  stage.pass(100ms);
  EXPECT_TRUE(isOpen(CITY));

  open(INN);  // the city ends at once
  EXPECT_FALSE(isOpen(CITY));
  closeWaitingModules();
  EXPECT_FALSE(isOpen(INN));
  EXPECT_TRUE(isOpen(CITY));  // and the player is back there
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
  EXPECT_TRUE(scene->visible());
}

}  // namespace
