// The strongest players of the server.

#include "engine/controls/List.h"
#include "game/arena/RankListModel.h"
#include "game/core/Language.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/ButtonLineItem.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/social.pb.h"

namespace {

constexpr auto PACK = "UIResRankList";

// The answer is not handled here: the handler of RankingListResMsg fills RankListModel, and the
// open panel hears of it by RankListDataChange.
struct Ranking {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::Ranking); }
  bool isAnswer(const msg::RankingListResMsg&) const { return true; }
};

class RankListItemRenderer : public ButtonLineItem {
 public:
  RankListItemRenderer() : ButtonLineItem(596, 54) {
    // Four columns of 138 with gaps of 5 start at 3, 146, 289 and 432 and end at 570, within the
    // line's 596.
    float x = 3;
    for (Label* label : {&rank_, &name_, &level_, &league_}) {
      label->align(Align::Center);
      label->width(COLUMN);
      label->position(x, 15);
      x += COLUMN + GAP;
    }
  }

  void show(const RankListVo& player) {
    // A line can be shown again with another player, so the medal of the last one has to go first.
    medal_.removeChildren();
    constexpr const char* MEDALS[] = {"img_diyi", "img_dier", "img_disan"};
    // Ranks 1 to 3 pick their picture by rank - 1, so rank 2 takes img_dier. The lower bound keeps
    // a rank of 0 from reading before the array.
    if (player.rank >= 1 && player.rank <= std::ssize(MEDALS)) {
      Node& medal = medal_.adopt(makePicture(MEDALS[player.rank - 1], PACK));
      centerAt(medal, rank_.bounds().center());
    }
    rank_.text(player.rank);
    name_.text(player.name);
    level_.text(player.level);
    const bool isOwn = player.userId == user().userId;
    // The league is left out, because its colour tells whether the player has one: white for a
    // name, grey for the word that stands in for none.
    for (Label* label : {&rank_, &name_, &level_}) label->color(isOwn ? OWN : WHITE);
    const bool hasLeague = !player.leagueName.empty();
    league_.text(hasLeague ? player.leagueName : lang("gameWu"));
    league_.color(hasLeague ? WHITE : 0x999999);
  }

 private:
  static constexpr float COLUMN = 138, GAP = 5;
  static constexpr Color OWN = 0xFFC83C;
  static constexpr TextStyle WORDS{.size = 18};

  Node& medal_ = add();
  Label &rank_ = add<Label>("", WORDS), &name_ = add<Label>("", WORDS), &level_ = add<Label>("", WORDS),
        &league_ = add<Label>("", WORDS);
};

class RankListViewCenterFrame : public View {
  static constexpr auto UI_NAME = "UIRankListCenterFrame";
  ELEMENT(Button, btn_rank1);
  ELEMENT(Node, con_1);

 public:
  RankListViewCenterFrame() : View(UI_NAME) {
    leaveOut(*this, {"btn_rank2", "img_rank2", "img_tab32"});  // nobody ranks leagues
    btn_rank1.enabled(false);                                  // the one that is chosen
    list_.size(con_1.size());
    list_.arrange(column({.gap = 1}));
    list_.thinBar(true);
    // The list first shows what the model still has from an earlier answer, if anything, and is
    // refreshed when the new one is in.
    on<RankListDataChange>([this](auto&) { list_.refresh(model<RankListModel>().rankList); });
    list_.data(model<RankListModel>().rankList);
  }

 private:
  List<RankListItemRenderer, RankListVo>& list_ = con_1.add<List<RankListItemRenderer, RankListVo>>();
};

class RankListView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIRankList";

 public:
  RankListView() : UIPanelBase(UI_NAME) { anchor(add<RankListViewCenterFrame>(), Anchor::Center); }

 private:
  // The leading colons are needed: without them the name would find this method itself and not the
  // function that closes a module.
  void close() override { ::close(RANK_LIST); }
};

// The ranking is asked for through the module, not by the view, which only reads the model and
// listens.
const ModuleSpec rankList = module<RankListView>(
    RANK_LIST, {.layouts = {"UIRankList", "UIRankListCenterFrame"}, .asks = [](auto&) { ask(Ranking()); }});

}  // namespace
