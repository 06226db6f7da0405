/*
 * Lists the account's servers with the last one used already selected, and trades the choice for a
 * ticket. Button and enter key both go through enter(), where asking_ holds back a second request
 * until goToGame() has answered.
 */
#include "game/app/ServerListView.h"

#include "game/ui/Anchors.h"
#include "game/ui/InReach.h"
#include "proto/Account.h"

namespace {

const char* markOf(int state) {
  if (state == ServerState::Smooth) return "img_tongchang";
  // Any state but Smooth and Closed gets this last mark.
  return state == ServerState::Closed ? "img_weihu" : "img_huobao";
}

}  // namespace

void ServerRow::show(const ServerChoice& choice) {
  lb_name.text(choice.server.name);
  lb_last.visible(choice.last);
  // The old mark goes first, or a row shown again would pile them up.
  con_state.removeChildren();
  con_state.adopt(spare(markOf(choice.server.state)));
}

void ServerRow::selected(bool selected) {
  img_xuanzhong.visible(selected);
  lb_name.color(selected ? 0xFFD060 : 0xF4E3BC);
}

ServerListView::ServerListView(LoggedIn account, std::function<void(const Ticket&)> chosen,
                               std::function<void()> otherAccount)
    : View(UI_NAME),
      account_(std::move(account)),
      chosen_(std::move(chosen)),
      servers_(con_list.add<List<ServerRow, ServerChoice>>()) {
  anchor(*this, Anchor::Center);
  servers_.size(con_list.size());
  servers_.rowSize(372, 46);
  std::vector<ServerChoice> choices;
  int first = 0;
  for (const GameServer& server : account_.servers) {
    // The size before the push is this server's index: the third gives 2. If the last one isn't
    // listed, the first row stays selected.
    if (server.sid == account_.last) first = static_cast<int>(choices.size());
    choices.push_back({server, server.sid == account_.last});
  }
  servers_.data(choices);
  servers_.select(first);
  btn_jinru.onTap([this] { enter(); });
  onEnter(*this, [this] { enter(); });
  btn_huanzhanghao.onTap(std::move(otherAccount));
}

void ServerListView::enter() {
  if (asking_ || servers_.selected() == AnyList::NONE) return;
  const GameServer& server = servers_.data()[static_cast<size_t>(servers_.selected())].server;
  // Returns before asking_ is set, so he can choose another server at once.
  if (server.state == ServerState::Closed) return lb_notice.text("这个服务器正在维护，请稍后再来");
  asking_ = true;
  lb_notice.text("正在进入……");
  goToGame(*this, account_, server.sid, [this](const AccountReply<Ticket>& reply) {
    // Cleared for failures too, so that he may try again.
    asking_ = false;
    if (!reply) return lb_notice.text(reply.failure);
    // Last, because FrontDoor then replaces this view with the loading.
    chosen_(reply.good);
  });
}
