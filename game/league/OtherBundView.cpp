// All leagues of the server: to join one, or to see who the others are.

#include <algorithm>

#include "engine/controls/List.h"
#include "game/league/LeagueQuestions.h"
#include "game/league/OtherBundInfoView.h"
#include "game/player/UserModel.h"
#include "game/ui/ButtonLineItem.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NumberHelp.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"

namespace {

// The picture pack that the badge and the digits of a host's level come from.
constexpr auto PACK = "UIResOtherBund";

class OtherBundItem : public LitLineItem {
 public:
  static constexpr Size SIZE{515, 52};

  OtherBundItem() : LitLineItem(SIZE.width, SIZE.height) {
    struct Column {
      Label& label;
      float x, width;
    };
    // The name column ends at 144 + 114 = 258 and the number column starts at 448. The host stands
    // between them at 272, placed by showHost() and not centred like these.
    for (const auto& [label, x, width] :
         {Column{placing_, 0, 68}, {level_, 72, 68}, {name_, 144, 114}, {number_, 448, 67}}) {
      label.align(Align::Center);
      label.width(width);
      label.position(x, 16);
    }
  }

  // Each call sets every column and builds the host anew, so one item can show one league after
  // another.
  void show(const OtherBundVo& league) {
    placing_.text(league.placing);
    level_.text(league.level);
    name_.text(league.name);
    number_.text(league.number);
    showHost(league);
  }

 private:
  static constexpr TextStyle WORDS{.size = 16};

  void showHost(const OtherBundVo& league) {
    constexpr float GAP = 6;
    // Emptied first, or the badge, digits and name of the league shown before would stay beneath
    // the new ones.
    host_.removeChildren();
    Node& badge = host_.adopt(makePicture("img_vip", PACK));
    Node& level = host_.adopt(buildNumberText(league.vip, PACK, 4));
    // The digits overlap the badge by three. The name then starts six behind their right edge, so
    // it moves along when the level has more digits.
    level.x(badge.width() - 3);
    host_.add<Label>(league.bundHost, WORDS).position(level.bounds().right() + GAP, 0);
    host_.position(272, 16);
  }

  Label &placing_ = add<Label>("", WORDS), &level_ = add<Label>("", WORDS), &name_ = add<Label>("", WORDS),
        &number_ = add<Label>("", WORDS);
  Node& host_ = add();
};

class OtherBundListView : public View {
  static constexpr auto UI_NAME = "UIOtherBundList";
  ELEMENT(Button, btn_tmanniubutton);
  ELEMENT(Button, btn_tmanniubutton1);
  ELEMENT(Node, con_list);

 public:
  // The selection handler is set before the data and before chooseOneForHim(), so that the first
  // choice can already reach the caller.
  explicit OtherBundListView(std::function<void(const OtherBundVo&)> chosen) : View(UI_NAME) {
    list_.size(con_list.size());
    list_.rowSize(OtherBundItem::SIZE.width, OtherBundItem::SIZE.height);
    list_.arrange(column({.gap = 4}));
    list_.thinBar();
    list_.onSelect([this, chosen = std::move(chosen)](int row) {
      // NONE is no row, and as an index it would lead outside the data.
      if (row != AnyList::NONE) chosen(list_.data()[static_cast<size_t>(row)]);
    });
    // Places count upwards from the best, levels downwards from the highest.
    btn_tmanniubutton.onTap([this] { sort(&OtherBundVo::placing, std::less()); });
    btn_tmanniubutton1.onTap([this] { sort(&OtherBundVo::level, std::greater()); });
    list_.data(leagues_);
    chooseOneForHim();
  }

 private:
  // The first that would take him; he may look at the others, as members do.
  void chooseOneForHim() {
    if (leagues_.empty()) return;
    const auto league = std::ranges::find(leagues_, true, &OtherBundVo::takesPlayer);
    // With the first league that takes him in row 2, a player without a league starts there; a
    // member starts at row 0, as does one whom no league takes.
    const bool isThere = league != leagues_.end() && !model<BundModel>().isAddBund();
    list_.select(isThere ? static_cast<int>(league - leagues_.begin()) : 0);
  }

  // The chosen one stays chosen. After a broken line it can be gone, or nothing was chosen yet.
  template <class Order>
  void sort(int OtherBundVo::*by, Order order) {
    if (leagues_.empty()) return;
    const int row = list_.selected();
    // The id is kept, not the row, because the row means another league after sorting. It must be
    // read before the list gets its new data.
    const int chosen = row == AnyList::NONE ? 0 : list_.data()[static_cast<size_t>(row)].bundId;
    // Leagues that are equal in this column keep their former order: sorted by place and then by
    // level, those of one level still stand by place. The model's own vector is sorted, not a
    // copy.
    std::ranges::stable_sort(leagues_, order, by);
    list_.data(leagues_);
    const auto league = std::ranges::find(leagues_, chosen, &OtherBundVo::bundId);
    list_.select(league == leagues_.end() ? 0 : static_cast<int>(league - leagues_.begin()));
  }

  // Declared before the constructor's work but set up ahead of its body, which needs both members.
  std::vector<OtherBundVo>& leagues_ = model<BundModel>().otherBunds;
  List<OtherBundItem, OtherBundVo>& list_ = con_list.add<List<OtherBundItem, OtherBundVo>>();
};

class OtherBundView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIOtherBund";
  ELEMENT(Node, con_list);
  ELEMENT(Node, con_info);

 public:
  OtherBundView() : UIPanelBase(UI_NAME) {
    // The info view comes first, since the list may choose a league while it is being built, and
    // that choice goes straight to info.
    auto& info = con_info.add<OtherBundInfoView>();
    con_list.add<OtherBundListView>([&info](const OtherBundVo& league) { info.show(league); });
    on<BundAction>([this](const BundAction& done) {
      // Both actions leave the player in a league, so the list of others has served its purpose.
      // Other league actions leave it open.
      if (done.action != LeagueAction::Joined && done.action != LeagueAction::Found) return;
      openInstead(*this, BUND);  // and some tell only there that it is his
      ::close(OTHER_BUND);
    });
    on<UserLoginDataOk>([this](auto&) {  // he can have been taken in or sent away meanwhile
      ask(*this, OpenLeague(), [this](Ending) {
        // Compared with what he was when the panel opened, however the request ended. One taken in
        // meanwhile is led to his own league by close(); one sent away only sees the panel shut.
        if (model<BundModel>().isAddBund() != isMember_) close();
      });
    });
  }

 private:
  // Members go back to their own league, others just leave. This method hides the free function of
  // the same name, hence the :: in front of that call.
  void close() override {
    if (model<BundModel>().isAddBund()) openInstead(*this, BUND);
    ::close(OTHER_BUND);
  }

  // Taken once at opening and kept, because the model changes beneath it and the check after a
  // login needs the old answer.
  const bool isMember_ = model<BundModel>().isAddBund();
};

const ModuleSpec otherBund = module<OtherBundView>(
    OTHER_BUND, {.layouts = {"UIOtherBund", "UIOtherBundList", "UIOtherBundInfo", "UIBundFound"}});

}  // namespace
