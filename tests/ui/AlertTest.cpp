/*
 * Opens alert boxes and checks which buttons they show, whom they tell of the answer and what
 * becomes of a box that cannot be shown. Each test calls alert() for an owner node, lets frames
 * pass so that the box comes up, taps a button by its name and then reads what the callbacks wrote
 * into heard, or what the two module specs wrote into opened. Boxes stand on popLayer, while plain
 * notices go to topLayer. The hooks in alertLinks() and the text in opened are shared by the
 * tests, so the fixture resets them.
 */
#include "game/ui/Alert.h"

#include "engine/controls/Label.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/PopUpLayer.h"
#include "tests/ui/WithCommonParts.h"

namespace {

// It lives outside the fixture because the specs below are built before a test runs, and their
// lambdas capture nothing.
std::string opened;
const ModuleSpec recharge = module<Node>(FILLMONEY, {.asks = [](auto&) { opened = "recharge"; }});
const ModuleSpec moneyTree = module<Node>(MONEY_TREE, {.asks = [](auto&) { opened = "money tree"; }});

class AlertTest : public WithCommonParts {
 protected:
  AlertTest() {
    opened.clear();
    alertLinks() = {};
  }
  // A test may hang lambdas on the links that refer to its own local variables, so they must not
  // outlast it.
  ~AlertTest() override { alertLinks() = {}; }

  // Clears heard first, so that a test which asks several times reads the last answer alone.
  void ask(AlertMode mode, int functionId = -1) {
    heard.clear();
    alert(owner, "五十元宝？",
          {.mode = mode,
           .functionId = functionId,
           .agreed = [this] { heard += "agreed"; },
           .refused = [this] { heard += "refused"; }});
    stage.steps(2);
  }

  // Boxes are bound to this node: when it is removed, its box goes too.
  Node& owner = stage.root().add();
  std::string heard;
};

TEST_F(AlertTest, eachModeHasItsButtons) {
  // A row names one button of a mode, what heard must hold after a tap on it, and what opened must
  // hold.
  struct Case {
    AlertMode mode;
    const char *button, *told, *opens;
  };
  const std::vector<std::string> all = {"btn_quedingtwobutton", "btn_quedingbutton", "btn_qwczbutton",
                                        "btn_qwdhbutton", "btn_quxiaobutton"};
  const Case cases[] = {{AlertMode::ReConsumeMoney, "btn_quedingtwobutton", "agreed", ""},
                        {AlertMode::ReConsumeMoney, "btn_quxiaobutton", "refused", ""},
                        {AlertMode::ConsumeMoney, "btn_quedingtwobutton", "agreed", ""},
                        {AlertMode::ConsumeMoney, "btn_quxiaobutton", "refused", ""},
                        {AlertMode::LackMoney, "btn_qwczbutton", "", "recharge"},
                        {AlertMode::LackMoney, "btn_quxiaobutton", "refused", ""},
                        {AlertMode::OnlyButtonOk, "btn_quedingbutton", "agreed", ""},
                        {AlertMode::OnlyButtonCancel, "btn_quxiaobutton", "refused", ""},
                        {AlertMode::ConsumeMoneyOnlyBtnOk, "btn_quedingbutton", "agreed", ""},
                        {AlertMode::ButtonOkAndCancel, "btn_quedingbutton", "agreed", ""},
                        {AlertMode::ButtonOkAndCancel, "btn_quxiaobutton", "refused", ""},
                        {AlertMode::QianBiBuZu, "btn_qwdhbutton", "", "money tree"},
                        {AlertMode::QianBiBuZu, "btn_quxiaobutton", "refused", ""}};
  // The rows of a mode are counted against the buttons in sight. LackMoney has two rows, so
  // exactly two of the five names must be visible; a button without a row would make the maps
  // differ.
  std::map<AlertMode, int> expected, seen;
  for (const Case& each : cases) {
    SCOPED_TRACE(std::to_string(static_cast<int>(each.mode)) + each.button);
    opened.clear();
    ask(each.mode);
    ASSERT_TRUE(sees(each.button));
    ++expected[each.mode];
    seen[each.mode] = static_cast<int>(std::ranges::count_if(all, [&](auto& name) { return sees(name); }));
    tapOn(each.button);
    EXPECT_FALSE(isAlertOpen());
    EXPECT_EQ(heard, each.told);
    EXPECT_EQ(opened, each.opens);
    // A tap may have opened one of these two modules, and it must not lie over the box of the next
    // row.
    close(FILLMONEY);
    close(MONEY_TREE);
    stage.steps(2);
  }
  EXPECT_EQ(seen, expected);
}

TEST_F(AlertTest, whoeverGetsNoAnswerHearsOfIt) {
  // This hides the fixture's ask(), since these boxes need names to show the order in which they
  // are told.
  const auto ask = [this](const std::string& name, std::function<std::string()> follows = {}) {
    alert(owner, name,
          {.agreed = [this, name] { heard += name + " agreed, "; },
           .unanswered = [this, name] { heard += name + " unanswered, "; },
           .follows = std::move(follows)});
  };
  // The first box takes the place, so the second is told at once that it gets no answer, while the
  // first still waits for its tap.
  ask("one");
  ask("two");
  stage.steps(2);
  EXPECT_EQ(heard, "two unanswered, ");
  tapOn("btn_quedingbutton");
  ask("three", [] { return ""; });
  stage.steps(3);
  EXPECT_EQ(heard, "two unanswered, one agreed, three unanswered, ");
}

TEST_F(AlertTest, oneBoxAtATimeAndOnlyWhileItsOwnerLives) {
  alert(owner, "先");
  // The second alert is dropped while the first stands. Its callback must stay silent even when
  // the first box is agreed to.
  alert(owner, "后", {.agreed = [this] { heard = "dropped"; }});
  stage.steps(2);
  EXPECT_EQ(mainView().popLayer.children(), 2);  // the box and its veil
  tapOn("btn_quedingbutton");
  stage.steps(3);
  EXPECT_FALSE(isAlertOpen());
  EXPECT_EQ(heard, "");

  alert(owner, "又");
  stage.steps(2);
  EXPECT_TRUE(isAlertOpen());
  // No button is tapped here: the box and its veil go because their owner has gone.
  owner.remove();
  stage.steps(3);
  EXPECT_EQ(mainView().popLayer.children(), 0);
}

TEST_F(AlertTest, aFactIsToldBesideABoxThatAsks) {
  // A lambda cannot name itself, so it takes itself as the last argument. It searches the node and
  // all that lies below it, depth first, for a label with exactly this text.
  const auto isAbove = [](Node& notices, std::string_view text, const auto& self) -> bool {
    const auto* label = dynamic_cast<Label*>(&notices);
    if (label && label->text() == text) return true;
    for (int i = 0; i < notices.children(); ++i)
      if (self(notices.child(i), text, self)) return true;
    return false;
  };
  ask(AlertMode::ButtonOkAndCancel);
  // An alert with nothing to decide can be shown as a notice beside the open box. The next one
  // offers two buttons, and as a notice it could not be answered, so it is not shown.
  alert(owner, "该矿已经被占了");
  alert(owner, "再来？", {.mode = AlertMode::ButtonOkAndCancel});
  stage.steps(3);
  EXPECT_TRUE(isAbove(mainView().topLayer, "该矿已经被占了", isAbove));
  EXPECT_FALSE(isAbove(mainView().topLayer, "再来？", isAbove)) << "nobody could answer";
  // The first box must still work after both later alerts.
  tapOn("btn_quedingbutton");
  EXPECT_EQ(heard, "agreed");
  stage.steps(3);
  EXPECT_FALSE(isAlertOpen());
}

TEST_F(AlertTest, whatHeCannotPayIsToldBesideABoxToo) {
  for (const AlertMode mode : {AlertMode::LackMoney, AlertMode::QianBiBuZu}) {
    ask(AlertMode::ButtonOkAndCancel);
    // These two modes have a choice of buttons, yet beside an open box they are told as a notice,
    // which adds one child to topLayer.
    const int before = mainView().topLayer.children();
    alert(owner, "不足" + std::to_string(static_cast<int>(mode)), {.mode = mode});
    stage.steps(3);
    EXPECT_EQ(mainView().topLayer.children(), before + 1);
    tapOn("btn_quedingbutton");
    // A notice left here could vanish during the next round, and then the count of before + 1
    // would not hold.
    mainView().topLayer.removeChildren();
    stage.steps(3);
  }
}

TEST_F(AlertTest, whatComesUpLaterDoesNotHideIt) {
  ask(AlertMode::ButtonOkAndCancel);
  // The panel covers the whole 800 by 450 screen, so the tap reaches the button only if the box
  // lies above it.
  showPanel(std::make_unique<Fill>(800, 450));
  stage.step();
  tapOn("btn_quedingbutton");
  EXPECT_EQ(heard, "agreed");
}

TEST_F(AlertTest, thePlayerMayWishNotToBeAskedAgain) {
  constexpr int QUARRY = 5;
  std::vector<int> silenced;
  // Together the two links form a memory: an id put into silenced by the first makes the second
  // answer false from then on.
  alertLinks().askNoMore = [&](int id) { silenced.push_back(id); };
  alertLinks().asksFirst = [&](int id) { return std::ranges::count(silenced, id) == 0; };

  ask(AlertMode::ReConsumeMoney, QUARRY);
  EXPECT_FALSE(sees("img_dagou"));
  tapOn("img_dagoukuang");
  EXPECT_TRUE(sees("img_dagou"));
  tapOn("btn_quxiaobutton");
  // The tick counts only together with agreement. Whoever ticks it and then cancels will be asked
  // again.
  EXPECT_TRUE(silenced.empty());

  ask(AlertMode::ReConsumeMoney, QUARRY);
  EXPECT_FALSE(sees("img_dagou"));  // a new box, a new question
  tapOn("img_dagoukuang");
  tapOn("btn_quedingtwobutton");
  EXPECT_EQ(silenced, std::vector{QUARRY});
  EXPECT_EQ(heard, "agreed");

  // The id is silenced by now, so no box comes and agreed is called straight away. The mode is
  // another one than before, so the silence belongs to the id and not to the mode. As ask() has
  // cleared heard, the word is a new one.
  ask(AlertMode::ButtonOkAndCancel, QUARRY);
  EXPECT_FALSE(isAlertOpen());
  EXPECT_EQ(heard, "agreed");
}

}  // namespace
