// The holes of a level: who digs there, and how many coins he has by now.

#include <algorithm>
#include <optional>

#include "engine/platform/Time.h"
#include "engine/scene/Stage.h"
#include "game/battle/KeepCurrent.h"
#include "game/core/Countdowns.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/escort/GoldOreInfo.h"
#include "game/escort/GoldOrePosition.h"
#include "game/escort/GoldOreViews.h"
#include "game/player/UserModel.h"
#include "game/ui/Parts.h"
#include "proto/Mines.h"

namespace {

constexpr auto PACK = "UIResCommonMobile";
constexpr int LEAGUE_MINE = 1;
constexpr float PLATE = 140;  // its width: the hole stands over its middle

}  // namespace

// One hole with its digger's name and coins. It is built before anything is known about the
// digger: until setData() is called, hole_ is empty, the texts stay hidden as far as the plate
// goes, and a tap does nothing.
class KddsView : public Node {
 public:
  KddsView(const GoldOreTitleView& looks, int level, int index)
      : looks_(looks),
        level_(level),
        index_(index),
        btn_kdds_(adopt(looks.spare<Button>("btn_" + std::to_string(level - 1) + "jibutton"))) {
    // The holes of a level share one part of the layout, so the index is what tells their buttons
    // apart, as in btn_kdds0 and btn_kdds1.
    btn_kdds_.name("btn_kdds" + std::to_string(index));
    const float height = btn_kdds_.height();
    btn_kdds_.x((PLATE - btn_kdds_.width()) / 2);
    // The plate overlaps the lower end of the button. For a button 100 high on level 2 it starts
    // at 84, the name at 87 and the coins at 105.
    const float foot = height - (level == LEAGUE_MINE ? 30 : 16);
    plate_.position(0, foot);
    plate_.visible(false);
    name_.y(foot + 3);
    coins_.y(foot + 21);
    for (Label* words : {&name_, &coins_}) {
      words->width(PLATE);
      words->align(Align::Center);
    }
    // Taps on these go through to the button below them.
    for (Node* part : {&plate_, static_cast<Node*>(&name_), static_cast<Node*>(&coins_), &coinsAbove_})
      part->touchable(false);
    btn_kdds_.onTap([this] {
      // The panel gets a copy of the hole with the coins and minutes of the last count(), so it
      // doesn't change with later updates here.
      if (hole_) openHole(*this, {level_, index_, *hole_, allGold_, minute_});
    });
    on<TimeUpdate>([this](auto&) { count(); });
  }

  void setData(const GoldOreVo& hole) {
    const bool isTaken = hole.heroId != 0;
    hole_ = hole;
    // count() returns early for a free hole, which would otherwise keep the numbers of whoever dug
    // there before.
    allGold_ = minute_ = 0;
    plate_.visible(isTaken);
    for (Label* words : {&name_, &coins_}) words->visible(isTaken);
    name_.text(hole.name);
    name_.color(hole.heroId == user().userId ? 0x8CFF6A : WHITE);
    const bool floats = isTaken && hole.isDouble;
    // Acts only on a change, so that an update of the same digger doesn't start the floating coins
    // over.
    if (floats != (coinsAbove_.children() > 0)) floats ? letCoinsFloat() : coinsAbove_.removeChildren();
    count();
  }

 private:
  void count() {
    if (!hole_ || !hole_->heroId) return;
    const auto* mine = table<GoldOreInfo>().find(level_);
    if (!mine) return;
    // The server's clock as known here may still be behind the start time; the digger then has 0
    // and not a negative time.
    const int64_t passed = std::max<int64_t>(0, serverTime() - hole_->startTime);
    minute_ = static_cast<int>(passed / MINUTE);
    allGold_ = coinsInHole(passed, mine->coinPerTime, hole_->isDouble, hole_->accumulateGold, mine->maxCoin);
    coins_.text(lang("goldore_zzzs11") + std::to_string(allGold_));
  }

  // He has paid for twice as many.
  void letCoinsFloat() {
    if (level_ == LEAGUE_MINE) {
      for (const Point at : {Point{-31, -33}, Point{-78, 82}, Point{27, 83}, Point{96, 10}}) addCoins(at);
      return;
    }
    constexpr float SHIFTS[] = {0, 10, 17, 27, 35, 38};  // from the second level on
    // Entry 0 belongs to level 2, so level 3 is shifted by 10 and level 7 by 38.
    const Node& coins = addCoins({});
    coinsAbove_.position((btn_kdds_.width() - coins.width()) / 2 + SHIFTS[level_ - 2],
                         (btn_kdds_.height() - coins.height()) / 2 - 50);
  }
  Node& addCoins(Point at) {
    Clip& coins = coinsAbove_.adopt(looks_.spare<Clip>("mov"));
    coins.position(at.x, at.y);
    coins.runOn(stage().clock());
    return coins;
  }

  const GoldOreTitleView& looks_;
  int level_, index_;
  Button& btn_kdds_;
  Node& plate_ = adopt(makePicture("img_zidi", PACK));
  Label& name_ = add<Label>("", TextStyle{.size = 14, .outline = 1});
  Label& coins_ = add<Label>("", TextStyle{.size = 14, .color = 0xFFE168, .outline = 1});
  Node& coinsAbove_ = add();
  std::optional<GoldOreVo> hole_;  // as soon as the server has told who digs there
  int allGold_ = 0, minute_ = 0;
};

// Level 3 gives "img_2ji"; from level 6 on all share "img_5ji".
std::string mineName(int level) { return "img_" + std::to_string(std::min(level, 6) - 1) + "ji"; }

GoldOreView::GoldOreView(const GoldOreTitleView& looks) : looks_(looks) {
  on<EnterKdds>([this](auto&) { setView(model<GoldOreModel>().selectedType); });
  on<OutKdds>([this](auto&) { removeBox(); });
  // setView() makes holes without data; what is in them comes through here.
  keepCurrent<GoldOreUpdate>(*this, [this] { fill(); });
}

void GoldOreView::setView(int level) {
  removeBox();
  const GoldOreInfo* mine = table<GoldOreInfo>().find(level);
  if (!mine) return;
  // A negative count would turn into a huge size_t, so it is raised to 0 first.
  for (const Point at : GoldOrePosition::of(level, static_cast<size_t>(std::max(0, mine->count)))) {
    // The size before the push is the hole's index from 0, which openHole() later receives.
    auto& hole = add<KddsView>(looks_, level, static_cast<int>(list_.size()));
    hole.position(at.x, at.y);
    hole.index(0);  // what floats above those in front hides no name behind them
    list_.push_back(&hole);
  }
  Node& name = adopt(makePicture(mineName(level), "UIResGoldOreTitle"));
  name.position(80, 50);
  name.touchable(false);
}

void GoldOreView::fill() {
  const std::vector<GoldOreVo>& holes = model<GoldOreModel>().holes;
  // Holes are matched by position. The two lists can differ in length, for instance when data
  // arrives while no level is open and list_ is empty.
  for (size_t i = 0; i < std::min(holes.size(), list_.size()); ++i) list_[i]->setData(holes[i]);
}

void GoldOreView::removeBox() {
  // The pointers don't own the holes, so they must go together with the children they point to.
  list_.clear();
  removeChildren();
}
