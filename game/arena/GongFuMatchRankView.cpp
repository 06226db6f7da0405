// The standings of the tournament between two rounds, and how long it is to the next one.

#include <cmath>

#include "engine/controls/List.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/arena/GongFuMatchPanels.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/player/UserModel.h"
#include "game/ui/View.h"

namespace {

// One line of the standings. The same view serves for the rows of the list and for the player's
// own line below, so show must set every part anew, including what the last standing had hidden or
// coloured.
class GongFuMatchRankInfoView : public View {
  static constexpr auto UI_NAME = "UIGongFuMatchRankInfo";
  ELEMENT(Label, lb_rankValue);
  ELEMENT(Label, lb_nameValue);
  ELEMENT(Label, lb_WinValue);
  ELEMENT(Label, lb_ConValue);
  ELEMENT(Label, lb_statusValue);
  ELEMENT(Node, img_lvshang);
  ELEMENT(Node, img_hongxia);

 public:
  GongFuMatchRankInfoView() : View(UI_NAME) {}

  void show(const GongFuMatchRankVo& standing) {
    enum { Risen = 1, Fallen = 2 };
    constexpr Color OWN = 0xFFC83C;
    lb_rankValue.text(standing.rank);
    lb_nameValue.text(standing.userName);
    lb_nameValue.color(standing.userId == user().userId ? OWN : WHITE);
    lb_WinValue.text(std::to_string(standing.winNum) + lang("gongfu_match_txt3") +
                     std::to_string(standing.loseNum) + lang("gongfu_match_txt4"));
    lb_ConValue.text(std::to_string(standing.winStreak) + lang("gongfu_match_txt5"));
    img_lvshang.visible(standing.status == Risen);
    img_hongxia.visible(standing.status == Fallen);
    // The label stands in for both arrows: any status other than risen or fallen shows it.
    lb_statusValue.visible(standing.status != Risen && standing.status != Fallen);
  }
};

// Reads the whole model again at each GongFuMatchTold, whatever the message was about, and runs
// the countdown to the next round on its own between them.
class GongFuMatchRankView : public View {
  static constexpr auto UI_NAME = "UIGongFuMatchRank";
  ELEMENT(Label, lb_txtValue);
  ELEMENT(Label, lb_cdTxt);
  ELEMENT(Label, lb_cdValue);
  ELEMENT(Node, con_1);
  ELEMENT(Node, img_hongsejb2);
  ELEMENT(Node, img_sheng);
  ELEMENT(Node, img_bai);

 public:
  GongFuMatchRankView() : View(UI_NAME) {
    constexpr float ROW = 22;
    rank_list_.size(con_1.size());
    rank_list_.rowSize(std::floor(con_1.width()), ROW);
    rank_list_.thinBar();
    own_.position(img_hongsejb2.x() + 4, img_hongsejb2.y() - 2);
    on<GongFuMatchTold>([this](auto&) { refresh(); });
    refresh();
  }

 private:
  void refresh() {
    lb_txtValue.text(match_.round);
    std::vector<GongFuMatchRankVo> standings;
    for (const auto& [id, standing] : match_.rankHash) standings.push_back(standing);
    rank_list_.refresh(std::move(standings));
    // The player has no line until the server has sent one, and again none after the model is
    // cleared.
    own_.visible(match_.myRankVo.has_value());
    if (match_.myRankVo) own_.show(*match_.myRankVo);
    // An empty hasWon equals neither true nor false, so both pictures stay hidden when the outcome
    // of the last round is not known.
    img_sheng.visible(match_.hasWon == true);
    img_bai.visible(match_.hasWon == false);

    // After the last round there is nothing to count down to. Before it, the countdown starts only
    // when the time of the next round has changed, so other messages do not disturb one that is
    // running. A time of 0, as before any pairing, equals the initial nextRound_ and starts
    // nothing.
    if (match_.isOver())
      endWith("gongfu_match_txt7", lb_txtValue.x() - 28);
    else if (std::exchange(nextRound_, match_.nextRound) != match_.nextRound)
      startTime();
  }

  void startTime() {
    // endWith may have moved the caption for the round before.
    lb_cdTxt.x(captionX_);
    lb_cdTxt.text(lang("gongfu_match_txt9"));
    lb_cdValue.text(std::to_string(secondsLeft()) + "秒");
    counting_.emplace(*this);
    stage().steadyClock().every(*counting_, 1s, [this] {
      // Time is rounded to the nearest second: 2600 ms left show 3, 2400 show 2, and below 500 the
      // count is 0 and gives way to the caption.
      if (secondsLeft() == 0) return endWith("gongfu_match_txt8", captionX_ + 42);
      lb_cdValue.text(std::to_string(secondsLeft()) + "秒");
    });
  }

  // By the server's clock, since a device may sleep.
  int64_t secondsLeft() const { return std::max<int64_t>(0, (match_.nextRound - serverTime() + 500) / 1000); }

  // Dropping the lease ends the ticking, so that no later tick writes a number beside the closing
  // caption.
  void endWith(const char* caption, float x) {
    counting_.reset();
    lb_cdTxt.x(x);
    lb_cdTxt.text(lang(caption));
    lb_cdValue.text("");
  }

  const GongFuMatchModel& match_ = model<GongFuMatchModel>();
  List<GongFuMatchRankInfoView, GongFuMatchRankVo>& rank_list_ =
      con_1.add<List<GongFuMatchRankInfoView, GongFuMatchRankVo>>();
  GongFuMatchRankInfoView& own_ = add<GongFuMatchRankInfoView>();
  // Taken before the constructor's body calls refresh, which can already move the caption.
  const float captionX_ = lb_cdTxt.x();
  int64_t nextRound_ = 0;  // that it counts down to
  std::optional<Lease> counting_;
};

}  // namespace

std::unique_ptr<Node> makeRankPanel() { return std::make_unique<GongFuMatchRankView>(); }
