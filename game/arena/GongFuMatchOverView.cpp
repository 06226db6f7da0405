// What the player has made of the tournament, and what he gets for it.

#include "game/arena/GongFuMatchModel.h"
#include "game/arena/GongFuMatchPanels.h"
#include "game/core/Language.h"
#include "game/net/GameSocket.h"
#include "game/ui/View.h"

namespace {

// The number is the end of the language key: 13 reads gongfu_match_txt13.
std::string text(int number) { return lang("gongfu_match_txt" + std::to_string(number)); }

class GongFuMatchOverView : public View {
  static constexpr auto UI_NAME = "UIGongFuMatchOver";
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txt3);
  ELEMENT(Label, lb_txt4);
  ELEMENT(Label, lb_txt11);
  ELEMENT(Label, lb_txt22);
  ELEMENT(Label, lb_txt33);
  ELEMENT(Label, lb_txt44);
  ELEMENT(Label, lb_RankValue);
  ELEMENT(Label, lb_zhangjValue);
  ELEMENT(Label, lb_lianshengValue);
  ELEMENT(Label, lb_zhongjieValue);
  ELEMENT(Label, lb_totalValue);
  ELEMENT(Node, img_icoprestige);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Node, img_icobattlesoul);
  ELEMENT(Node, img_icoqianghuashi);
  ELEMENT(Node, img_guanjun);
  ELEMENT(Node, img_yajun);
  ELEMENT(Node, img_jijun);

 public:
  // Everything is put into the labels here and the view keeps no reference to the result, so the
  // model may drop its rankAward while the panel is still open.
  explicit GongFuMatchOverView(const GongFuMatchRankVo& result) : View(UI_NAME) {
    const auto count = [](int number) { return std::to_string(number); };
    lb_txt1.text(text(13) + count(result.rank));
    lb_txt2.text(text(14) + count(result.winNum) + text(3) + count(result.loseNum) + text(4));
    lb_txt3.text(text(15) + count(result.winStreak) + text(5));
    lb_txt4.text(text(16) + count(result.finals) + text(6));
    for (Label* caption : {&lb_txt11, &lb_txt22, &lb_txt33, &lb_txt44}) caption->text(text(2));
    lb_RankValue.text(result.award1);
    // An award is shown only if there is something it was given for. With no wins, no streak or no
    // ended streaks, text 10 takes the place of the server's award text. The place has no such
    // case, since everybody has one.
    lb_zhangjValue.text(result.winNum ? result.award2 : text(10));
    lb_lianshengValue.text(result.winStreak ? result.award3 : text(10));
    lb_zhongjieValue.text(result.finals ? result.award4 : text(10));
    lb_totalValue.text(text(2) + result.award);
    lb_totalValue.wrap();
    showIf(hasOurRules(), {&img_icoprestige, &img_icoqianbi, &img_icobattlesoul, &img_icoqianghuashi});
    // The cups stand in the order of the places, and place moves on with each of them. Rank 2
    // fails against 1, matches the second cup and fails against 3; from rank 4 on all three stay
    // hidden.
    for (int place = 1; Node * cup : {&img_guanjun, &img_yajun, &img_jijun})
      cup->visible(result.rank == place++);
  }
};

}  // namespace

std::unique_ptr<Node> makeOverPanel(const GongFuMatchRankVo& result) {
  return std::make_unique<GongFuMatchOverView>(result);
}
