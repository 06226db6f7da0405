/*
 * A small window that asks for a player's name and sends a wish to befriend him. The button and
 * the enter key both run addFriend(), which sends the request and closes the window without
 * waiting for the answer.
 */
#include "game/social/HailFellowPopup.h"

#include "game/core/Language.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/ui/Alert.h"
#include "game/ui/InReach.h"

HailFellowPopup::HailFellowPopup()
    : View(UI_NAME), name_(add<TextInput>(img_xibiank.width(), img_xibiank.height(), TextStyle{.size = 16})) {
  constexpr size_t LONGEST = 8;
  name_.position(img_xibiank.x(), img_xibiank.y());
  name_.name("txt_name");
  name_.align(Align::Center);
  name_.allow("a-zA-Z0-9_\u4e00-\u9fa5");
  name_.limit(LONGEST, LONGEST);
  name_.prompt(lang("shuruhaoyoumingc"));
  btn_tianjiabutton.onTap([this] { addFriend(); });
  btn_quxiaobutton.onTap([this] { remove(); });
  onEnter(name_, [this] { addFriend(); });
}

void HailFellowPopup::addFriend() {
  const std::string name = name_.text();
  // An empty name, like the player's own below, brings an alert and leaves the window open for
  // another try.
  if (name.empty()) return alert(*this, lang("shuruhaoyoumingc"));
  if (name == user().name) return alert(*this, lang("haoyouJianJiaMy"));
  ask(FriendWish{friendRequest(FriendAction::AddByName, name)});
  // That nobody has this name is reported later by the handler in HailFellowModel.cpp, over the
  // main view.
  remove();
}
