// Which friend goes along with the player's cart.

#include <algorithm>

#include "engine/controls/List.h"
#include "game/escort/DeliveryModel.h"
#include "game/escort/DeliveryPanels.h"
#include "game/net/Questions.h"
#include "game/social/HailFellowModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"
#include "proto/Friends.h"

namespace {

constexpr auto COMMON = "UIResCommonMobile";
constexpr Size ROW{452, 52};

// Who has gone along today stays at home.
std::vector<HailFellowVo> friendsAtHome() {
  // Copies of the friends, so the panel's list doesn't depend on the model staying as it is.
  std::vector<HailFellowVo> friends;
  const std::vector<int64_t>& away = model<DeliveryModel>().baseVo.friends;
  for (const auto& [id, fellow] : model<HailFellowModel>().getHailFellowList(FriendList::Friends))
    if (!std::ranges::count(away, id)) friends.push_back(fellow);
  return friends;
}

class FastFriendItem : public Control {
 public:
  FastFriendItem() {
    size(ROW.width, ROW.height);
    light_.size(ROW.width, ROW.height);
    light_.visible(false);
    Node& line = adopt(makePicture("img_xian", COMMON));
    line.y(50);
    line.width(ROW.width);
    name_.y(16);
    name_.width(200);
    name_.align(Align::Center);
    power_.position(260, 16);
  }
  void show(const HailFellowVo& fellow) {
    name_.text(fellow.name);
    power_.text("战斗力：" + std::to_string(fellow.fightForce));
  }
  void lit(bool lit) { light_.visible(lit); }

 private:
  // The order of these members matters: the light is added first and so lies beneath the name and
  // the power.
  Node& light_ = adopt(makePicture("img_hongsejb", COMMON));
  Label& name_ = add<Label>("", TextStyle{.size = 16});
  Label& power_ = add<Label>("", TextStyle{.size = 16});
};

class FastFriendView : public View {
  static constexpr auto UI_NAME = "UIFastFriend";
  ELEMENT(Button, btn_guanbibutton);
  ELEMENT(Button, btn_querenbutton);

 public:
  explicit FastFriendView(std::function<void(const HailFellowVo*)> chosen) : View(UI_NAME) {
    friends_.position(24, 63);
    // Just enough for four whole rows: 4 times 52 and three gaps of 4 make 220.
    friends_.size(ROW.width, 220);
    friends_.arrange(column({.gap = 4}));
    friends_.thinBar();
    none_.position(24, 156);
    none_.width(ROW.width);
    none_.align(Align::Center);
    // Closing means going without a friend, which the caller hears as nullptr. remove() comes last
    // because this handler belongs to a button of the view.
    btn_guanbibutton.onTap([this, chosen] {
      chosen(nullptr);
      remove();
    });
    btn_querenbutton.onTap([this, chosen] {
      const int row = friends_.selected();
      // The pointer leads into the list's own data, which refresh() replaces. Whoever wants the
      // friend after the call has to copy him. With no row selected the panel closes and chosen
      // isn't called.
      if (row != AnyList::NONE) chosen(&friends_.data()[static_cast<size_t>(row)]);
      remove();
    });
    // The listener is set before the friends are asked for, so no answer can slip by. Until one
    // comes, the first refresh() shows those already known.
    on<HailFellowDataCom>([this](auto&) { refresh(); });
    refresh();
    ask(FriendLists());  // he may never have looked at them
  }

 private:
  // The note is set from the list's data after regrouping, so the two can't disagree: it shows
  // just when nobody is left to go along.
  void refresh() {
    friends_.regroup(friendsAtHome());
    none_.visible(friends_.data().empty());
  }

  // Added before the note, which therefore lies over the empty list.
  List<FastFriendItem, HailFellowVo>& friends_ = add<List<FastFriendItem, HailFellowVo>>();
  Label& none_ = add<Label>("没有可以同行的好友", TextStyle{.size = 16, .color = 0xB8A07A});
};

}  // namespace

void choosePartner(const Owner& opener, std::function<void(const HailFellowVo* partner)> chosen) {
  layOverRoad(popUp<FastFriendView>(std::move(chosen)), opener);
}
