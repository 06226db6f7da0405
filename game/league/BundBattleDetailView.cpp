/*
 * Lists the rounds of the league battle with the player's own duels, and lets him watch each one
 * again. The rows are built from the rounds in BundBattleModel and rebuilt when data comes or a
 * round has been shown to its end. Watching closes the league's modules first, and a sequence on
 * the main view opens the battle again afterwards.
 */
#include "game/league/BundBattleDetailView.h"

#include "engine/controls/List.h"
#include "engine/render/Markup.h"
#include "engine/scene/Gestures.h"
#include "game/campaign/WatchReport.h"
#include "game/core/Language.h"
#include "game/league/BundBattleModel.h"
#include "game/league/BundModel.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "game/ui/Parts.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"

namespace {

// Waits for the battle and then for the reward, in that order, before the league battle opens
// again.
Sequence comeBack() {
  co_await untilClosed(BATTLE);
  co_await untilClosed(REWARD);
  open(BUND_BATTLE);
}

// Nothing of the league lies over the battle, or waits behind it.
void watch(int64_t report) {
  close(BUND_BATTLE);
  close(BUND);
  // Played on the main view, because the panel that this row belongs to closes with the modules
  // above.
  watchReport(mainView(), {std::to_string(report)}, [] { play(mainView(), comeBack()); });
}

// A round with the player's duels in it.
class BundBattleDetailItem : public Node {
 public:
  void show(const BundBattleFruitVo& round) {
    constexpr float WIDTH = 334, HEADING = 8, FIRST = 35, BELOW = 18;
    constexpr Color GOLD = 0xFFE27A, PLAIN = 0xF4E4C4, WON = 0x8CF07A, LOST = 0xFF9A86, LINK = 0x8CC8FF;
    const bool isUnderway = round.round == model<BundBattleModel>().underway;
    // While a round is still being shown its duels stay out of the list, or the player would read
    // the results before he sees them.
    const auto duels = isUnderway ? std::vector<BundBattleDetailVo>() : round.ownDuels();
    // show() can be called again on the same row, so the old lines go first.
    removeChildren();
    // Added before the lines so that it lies beneath them; its height is known only at the end.
    Node& ground = adopt(makePicture("img_di", "UIResBundBattle"));
    ground.width(WIDTH);
    line(HEADING, lang("bundBattleDelail1", {{"num", round.round}}) + "　" + rivalIn(round), GOLD);
    float y = FIRST;
    for (const BundBattleDetailVo& duel : duels) {
      // The line is read as markup, so names that players chose are escaped.
      line(y, lang(duel.isWin ? "bundBattleJiLu1" : "bundBattleJiLu2", {{"name", escaped(duel.thName)}}),
           duel.isWin ? WON : LOST);
      Label& link = line(y, lang("chatAction4"), LINK);
      link.x(ground.width() - link.width() - SIDE);
      // The report's number is copied, since the duels live only as long as this call.
      onTap(link, [report = duel.reportId](Touch&) { watch(report); });
      y += BELOW;
    }
    const char* outcome = round.isFlag() ? "bundBattleDelail2" : "bundBattleDelail3";
    line(y,
         isUnderway      ? lang("bundBattleUnderway")
         : duels.empty() ? lang("bundBattleKong")
                         : lang(outcome, {{"name", escaped(model<BundModel>().bundInfo.name)}}),
         PLAIN);
    // With two duels y is 35 + 2 * 18 = 71 at the closing line, and the row is 89 high.
    ground.height(y + BELOW);
  }

 private:
  static constexpr float SIDE = 12;

  static std::string rivalIn(const BundBattleFruitVo& round) {
    return round.otherBund() ? lang("bundBattleRival", {{"name", escaped(round.otherBund()->bundName)}})
                             : lang("bundBattleBye");
  }
  Label& line(float y, const std::string& markup, Color color) {
    auto& line = add<Label>("", TextStyle{.size = 13, .color = color});
    line.markup(markup);
    line.position(SIDE, y);
    return line;
  }
};

class BundBattleDetailView : public View {
  static constexpr auto UI_NAME = "UIBundBattleDetail";
  ELEMENT(Button, btn_guanbibutton);
  ELEMENT(Node, con_list);
  ELEMENT(Label, lb_none);

 public:
  BundBattleDetailView() : View(UI_NAME) {
    btn_guanbibutton.onTap([this] { remove(); });
    auto& list = con_list.add<List<BundBattleDetailItem, BundBattleFruitVo>>();
    list.size(con_list.size());
    list.arrange(column({.gap = 4}));
    list.fullBar();
    // Takes any arguments, so that the same lambda serves the first call and both events.
    const auto refresh = [this, &list](const auto&...) {
      std::vector<BundBattleFruitVo> rounds;
      for (const auto& [number, round] : model<BundBattleModel>().rounds) rounds.push_back(round);
      if (rounds.empty() && list.count()) return;  // the next battle begins, and he still reads of this one
      lb_none.text(rounds.empty() ? lang("bundBattleNoRounds") : "");
      list.refresh(std::move(rounds));
    };
    refresh();
    on<BundBattleDataCome>(refresh);
    on<BundBattleShown>(refresh);
  }
};

}  // namespace

// Binds the popup to the panel, so that it doesn't outlast it.
void openBundBattleDetail(const Owner& panel) { closeWith(popUp<BundBattleDetailView>(), panel); }
