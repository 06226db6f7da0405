/*
 * Builds the menu for another player from the friend lists he is in. Every row brings its own
 * action, and nothing is sent or opened until one is chosen. The rows appear in the order in which
 * they are added.
 */
#include "game/social/PlayerMenu.h"

#include "engine/render/Markup.h"
#include "game/core/Language.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/social/Speaking.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "game/ui/PopMenu.h"
#include "proto/Friends.h"

void showPlayerMenu(const Owner& owner, int64_t player, const std::string& name, Point onStage) {
  if (player == user().userId) return;
  const auto isIn = [player](int list) { return model<HailFellowModel>().isStayList(list, player); };
  // Makes the action for a row. Player and action are copied, as the menu is still open after this
  // function has returned.
  const auto asks = [player](int action) { return [=] { ask(FriendWish{friendRequest(action, player)}); }; };

  // Someone can be friend and close friend at once, so the conditions below test both. A mere
  // friend is offered profile, chat, close friend, removal, block and flowers; one who is only
  // blocked gets profile, chat and unblock.
  const bool isFriend = isIn(FriendList::Friends), isClose = isIn(FriendList::Close),
             isBlocked = isIn(FriendList::Blocked), isStranger = !isFriend && !isClose && !isBlocked;
  std::vector<MenuRow> rows = {{"查看资料", [player] { open(ROLEINFO, player); }},
                               {"发送私聊", [=] { whisper(player, name); }}};
  const auto add = [&rows](bool isFitting, const char* text, std::function<void()> chosen) {
    if (isFitting) rows.push_back({text, std::move(chosen)});
  };
  add(isStranger, "添加好友", asks(FriendAction::Add));
  add(isFriend && !isClose, "添加密友", asks(FriendAction::Add));
  add(isFriend, "删除好友", [=] {
    // Removal is sent only after he agrees. The name is escaped because it is put into a text with
    // markup.
    alert(mainView(), lang("haoyouShanChu", {{"name", escaped(name)}}),
          {.mode = AlertMode::ButtonOkAndCancel, .agreed = asks(FriendAction::Remove)});
  });
  add(isClose && !isFriend, "取消密友", asks(FriendAction::RemoveClose));
  add(!isBlocked && (isFriend || isStranger), "屏蔽玩家", asks(FriendAction::Block));
  add(isFriend || isClose, "赠送鲜花", [=] { open(SENDFLOWER, {player, name}); });
  add(isBlocked, "取消屏蔽", asks(FriendAction::Unblock));
  showMenu(owner, onStage, rows);
}
