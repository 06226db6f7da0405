// What the player gets for friends whom he has invited from the page around the game.

#include "engine/controls/List.h"
#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/FriendRewardInfo.h"
#include "game/core/Language.h"
#include "game/core/PageBridge.h"
#include "game/net/Questions.h"
#include "game/ui/Parts.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/social.pb.h"

namespace {

constexpr auto PACK = "UIResExcitingActivityFriend", ROW = "UIExcitingActiveFriendReward";
// The daily reward has id 0 and its own button beside the list. The milestones count from 1.
constexpr int TODAYS = 0;  // row of the table

// Asks for the friends and the states of the rewards. It names no particular answer: the next
// InviteFriendResMsg will do.
struct Invitations {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::Invitations); }
  bool isAnswer(const msg::InviteFriendResMsg&) const { return true; }
};

// The award says nothing of what can be taken now.
void take(int reward) {
  // The invitations are asked for again only if the claim could be sent.
  if (send(request(Ask::TakeInvitationAward, {reward}))) ask(Invitations());
}

// The page has room for one item per reward, so only the first of the award counts. An empty award
// gives a blank item.
ItemShowVo awardOf(const FriendRewardInfo& reward) {
  const std::vector<ItemShowVo> awards = getAwardList(reward.awardid);
  return awards.empty() ? ItemShowVo() : awards.front();
}

struct FriendRender : Node {
  void show(const std::string& name) { name_.text(name); }

 private:
  Label& name_ = add<Label>("", TextStyle{.size = 14});
};

// One row of the list. The states have the same numbers as friendRewardStates in the model, so
// they are passed on unchanged.
struct FriendReward {
  int id = 0;
  enum State { NotYet, ToTake, Taken };
  int state = NotYet;
  ItemShowVo award;
};

// A row for one milestone. show() may be called again with another reward, so it sets everything
// that depends on the reward, and the button reads id_ at the tap instead of keeping an id from
// the start.
class FriendRewardRender : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveFriendReward";
  ELEMENT(Node, img_hongsejbl);
  ELEMENT(Node, con_name);
  ELEMENT(Node, img_baoxiang);
  ELEMENT(Button, btn_lqbutton);
  ELEMENT(Node, img_yilingqu);

 public:
  FriendRewardRender() : View(UI_NAME) {
    img_hongsejbl.alpha(0);
    // The red bar is lit only while the pointer hovers or moves over the row. Any other phase puts
    // it out.
    onTouch([this](const Touch& touch) {
      img_hongsejbl.alpha(touch.phase == Phase::Moved || touch.phase == Phase::Hover ? 1 : 0);
    });
    btn_lqbutton.onTap([this] { take(id_); });
  }

  void show(const FriendReward& reward) {
    constexpr int NAMES = 21;  // img_a to img_u
    id_ = reward.id;
    // Without this the name of the reward shown before would stay under the new one.
    con_name.removeChildren();
    // Id 1 gives img_a and id 21 gives img_u. The daily reward and ids above 21 have no picture,
    // so their name stays empty.
    if (id_ > TODAYS && id_ <= NAMES)
      con_name.adopt(makePicture(std::string("img_") + static_cast<char>('a' + id_ - 1), PACK));
    toolTip(img_baoxiang,
            tip<TxtTip>(lang("e_active_friend3") + std::to_string(reward.award.number) + reward.award.name));
    // Taken replaces the button with the mark for it. Until then the button is there, but can be
    // pressed only when the reward is ready.
    btn_lqbutton.visible(reward.state != FriendReward::Taken);
    btn_lqbutton.enabled(reward.state == FriendReward::ToTake);
    img_yilingqu.visible(reward.state == FriendReward::Taken);
  }

 private:
  int id_ = 0;
};

// Draws both lists from the model. Taps only send requests, and the page changes when the model
// announces that an answer has come in.
class FriendView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveFriend";
  ELEMENT(Label, lb_t2);
  ELEMENT(Label, lb_t3);
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Button, btn_get);
  ELEMENT(Button, btn_invite);

 public:
  FriendView() : View(UI_NAME) {
    friends_.size(con_1.size());
    friends_.fullBar();
    rewards_.size(con_2.size());
    rewards_.fullBar();
    btn_invite.onTap([] { page().call("inviteFriend"); });
    btn_get.onTap([] { take(TODAYS); });
    on<UpdateFriendInviteSuccess>([this](auto&) { refresh(); });
    on<UpdateInviteRewardSuccess>([this](auto&) { refresh(); });
    // Shows what the model already holds, so the page is not blank while the question below is on
    // its way.
    refresh();
    ask(Invitations());
  }

 private:
  void refresh() {
    const ExcitingActivityModel& activities = model<ExcitingActivityModel>();
    std::vector<FriendReward> rewards;
    for (const FriendRewardInfo& reward : table<FriendRewardInfo>()) {
      const ItemShowVo award = awardOf(reward);
      // A reward is listed only once the server has told its state. Before the first answer the
      // list is therefore empty, though the table has its rows.
      if (const int* state = activities.friendRewardStates.find(reward.id))
        rewards.push_back({reward.id, *state, award});
      // The daily reward's text needs only the table, so it is set even when no state is known.
      if (reward.id == TODAYS)
        lb_t3.text(lang("e_active_friend2", {{"name", award.name}, {"count", award.number}}));
    }
    rewards_.refresh(std::move(rewards));
    friends_.refresh(activities.friends);
    lb_t2.text(lang("e_active_friend1", {{"num", activities.friends.size()}}));
    // This depends only on today's flag, not on the states of the milestones.
    btn_get.enabled(!activities.isGetTodayReward);
  }

  // Both lists are made by these initialisers, so they already exist when the body of the
  // constructor sets their sizes.
  List<FriendRender, std::string>& friends_ = con_1.add<List<FriendRender, std::string>>();
  List<FriendRewardRender, FriendReward>& rewards_ = con_2.add<List<FriendRewardRender, FriendReward>>();
};

const ShowsActivity invitations({.id = Activity::Invitations,
                                 .title = "img_qijinqichu",
                                 .layout = "UIExcitingActiveFriend",
                                 .row = ROW,
                                 .make = newView<FriendView>});

}  // namespace
