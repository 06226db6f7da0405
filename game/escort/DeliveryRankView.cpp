// Whose carts have brought most home today, and what each place brings.

#include <algorithm>
#include <cmath>

#include "engine/controls/List.h"
#include "game/core/Language.h"
#include "game/escort/DeliveryModel.h"
#include "game/escort/DeliveryPanels.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Awards.h"

namespace {

constexpr auto COMMON = "UIResCommonMobile";

// In prestige.
std::string awardOf(int place) {
  // The first item with itemType 0 and the id of prestige counts. A place whose award has none
  // shows "0", not an empty column.
  const std::vector<ItemShowVo> award = getRankAwardList(place);
  const auto prestige = std::ranges::find_if(
      award, [](const ItemShowVo& item) { return item.itemType == 0 && item.id == AwardKind::Prestige; });
  return std::to_string(prestige == award.end() ? 0 : prestige->number);
}

struct RankRow {
  std::string place, name, coins, award;
};

class DeliveryRankItem : public Control {
 public:
  DeliveryRankItem() {
    size(744, 52);
    Node& strip = adopt(makePicture("img_hongsejb", COMMON));
    strip.size(744, 52);
    strip.alpha(0.35f);
    Node& line = adopt(makePicture("img_xian", COMMON));
    line.y(50);
    line.width(744);
    adopt(makePicture("img_icoprestige", COMMON)).position(565, 12);
    // The labels were made by the member initializers, before this body adopted the strip, the
    // line and the icon. Without raising them the half transparent strip would lie over the words.
    for (Label* words : {&place_, &name_, &coins_, &award_}) words->raise();
  }
  void show(const RankRow& row) {
    place_.text(row.place);
    name_.text(row.name);
    coins_.text(row.coins);
    award_.text(row.award);
  }

 private:
  Label& column(float x, float width) {
    Label& words = add<Label>("", TextStyle{.size = 16});
    words.position(x, 15);
    words.width(width);
    words.align(Align::Center);
    return words;
  }
  Label &place_ = column(0, 147), &name_ = column(152, 147), &coins_ = column(304, 213),
        &award_ = column(522, 213);
};

class DeliveryRankView : public View {
  static constexpr auto UI_NAME = "UIDeliveryRank";
  ELEMENT(Label, lb_rank);
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_coin);
  ELEMENT(Label, lb_shengw);

 public:
  DeliveryRankView() : View(UI_NAME) {
    constexpr int OTHERS = 11;  // the award of all who are not in the list
    const std::string& player = user().name;
    const DeliveryModel& road = model<DeliveryModel>();
    // What is shown for a player who isn't in the list: his own coins and the award of place 11.
    // The loop replaces it if he turns up.
    RankRow own{lang("yunbiao_paihang10"), player, std::to_string(road.baseVo.coin), awardOf(OTHERS)};
    std::vector<RankRow> rows;
    for (const DeliveryRankVo& each : road.rankList) {
      // The award goes by the position in the list, counted from 1, while the place shown is the
      // rank that came with the entry. The third entry asks for awardOf(3).
      const int place = static_cast<int>(rows.size()) + 1;
      rows.push_back({std::to_string(each.rank), each.name, std::to_string(each.coin), awardOf(place)});
      // He is recognised by his name. The row is copied, so later push_backs can't disturb it.
      if (each.name == player) own = rows.back();
    }
    // The coins are compared as text. With "0" his place stays blank and his award reads "0", even
    // though place 11 may have one.
    const bool hasEarned = own.coins != "0";
    lb_rank.text(hasEarned ? own.place : "");
    lb_name.text(player);
    lb_coin.text(own.coins);
    lb_shengw.text(hasEarned ? own.award : "0");
    adopt(makePicture("img_icoprestige", COMMON))
        .position(lb_coin.x() + lb_coin.width() + 52, lb_coin.y() - 3);

    Label& none = add<Label>("今天还没有镖车送到", TextStyle{.size = 16, .color = 0xB8A07A});
    // Rounded so that the words begin on a whole pixel: a label 145 wide gives 299.5 and stands at
    // 300.
    none.position(std::round((744 - none.width()) / 2), 150);
    none.visible(rows.empty());

    auto& list = add<List<DeliveryRankItem, RankRow>>();
    list.position(0, 33);
    list.size(744, 260);
    list.thinBar();
    // The rows are moved away here, so whatever still reads them, such as the test for an empty
    // list, has to come before.
    list.data(std::move(rows));
  }
};

class DeliveryRankMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIDeliveryRanks";

 public:
  DeliveryRankMainView() : UIPanelBase(UI_NAME) {
    auto& body = add<DeliveryRankView>();
    body.position(29, 65);
    anchor(body, Anchor::Center);
  }
};

}  // namespace

void openEscortRanking(const Owner& opener) { layOverRoad(popUp<DeliveryRankMainView>(), opener); }
