/*
 * One panel with two modes, told apart by newAccount_: logging in, and enrolling with a repeated
 * password. Buttons and the enter key lead to logIn() or enroll(), which check the fields; begin()
 * lets one question out at a time, and take() receives the reply, saves what the player allowed
 * and passes the account on. The notice is more than a display: its text also records whether an
 * input method has cost the player his password.
 */
#include "game/app/LoginView.h"

#include "engine/scene/Gestures.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/core/Settings.h"
#include "game/core/TessarConfig.h"
#include "game/ui/Anchors.h"
#include "game/ui/InReach.h"
#include "game/ui/TabKey.h"
#include "proto/Account.h"

namespace {

// What the device remembers.
constexpr auto ACCOUNT = "account", TOKEN = "token", REMEMBER = "rememberAccount",
               AUTOMATIC = "voluntarilyLanding";
// These three are compared with the notice as well as shown, so each must differ from the others
// and from all other notices.
constexpr auto NO_INPUT_METHOD = "密码要用英文输入：点密码框，再关掉输入法";
constexpr auto IS_IT_MEANT = "输入法开着：密码若是英文，请先关掉";
constexpr auto BEGIN_ANEW = "没输完：点密码框重输，英文的请关掉输入法";
constexpr TextStyle WRITING{.size = 17, .color = 0xFFF4D8};

}  // namespace

// The name and the ticks stay, so the next panel is still filled in but has no token to log in
// with.
void forgetLogin() { saveVar(TOKEN, nullptr); }

LoginView::LoginView(std::function<void(const LoggedIn&)> loggedIn)
    : View(UI_NAME),
      loggedIn_(std::move(loggedIn)),
      account_(addField(img_account, "txt_account")),
      password_(addField(img_password, "txt_password")),
      repeat_(addField(img_repeat, "txt_repeat")),
      remember_(addChoice(con_remember, "记住账号", REMEMBER)),
      automatic_(addChoice(con_automatic, "自动登录", AUTOMATIC)) {
  anchor(*this, Anchor::Center);
  account_.allow("a-zA-Z0-9_");
  account_.limit(20);
  account_.prompt("字母、数字或下划线");
  password_.prompt("六位以上");
  for (TextInput* secret : {&password_, &repeat_}) {
    secret->hidden();
    const auto writes = [this, secret] {
      // The warning about an input method stays while more than one character stands there, and
      // goes when the field is begun again. A notice of a lost password goes at the first change.
      const bool begins = secret->text().size() <= 1;
      if (isPasswordLost() || (begins && lb_notice.text() == IS_IT_MEANT)) lb_notice.text("");
    };
    const auto lose = [this, secret] {  // also what is left of it, so that he begins anew
      secret->text("");
      stage().dropFocus();
      tabBackTo(*secret);
      // Set last, because emptying the field may run writes(), which would clear it again.
      lb_notice.text(newAccount_ ? NO_INPUT_METHOD : BEGIN_ANEW);
    };
    secret->onChange(writes);
    secret->onLoss(lose);
    secret->onComposing([=, this](bool goesOn) {
      if (!goesOn) return writes();
      // A new password is dropped at once. An existing one may really be in another script, so
      // there he is only warned.
      newAccount_ ? lose() : lb_notice.text(IS_IT_MEANT);
    });
  }
  // The buttons change their parts with the mode: for a new account this one leads back, and the
  // other one sends.
  btn_denglu.onTap([this] { newAccount_ ? showNewAccount(false) : logIn(); });
  btn_zhuce.onTap([this] { newAccount_ ? enroll() : showNewAccount(true); });
  onEnter(*this, [this] { newAccount_ ? enroll() : logIn(); });
  // Must come before the automatic login below, for it empties the notice that begin() writes.
  showNewAccount(false);

  // A configured test account takes the place of the saved name and keeps the automatic login from
  // starting.
  const std::string& tester = tessarConfig().test.openId;
  account_.text(tester.empty() ? savedVar<std::string>(ACCOUNT, "") : tester);
  std::string token = savedVar<std::string>(TOKEN, "");
  // begin() stands last, since it already writes the notice and marks a question as open.
  if (tester.empty() && automatic_.ticked() && !token.empty() && begin("正在登录……"))
    logInDevice(*this, account_.text(), token, [this](const auto& reply) { take(reply); });
}

TextInput& LoginView::addField(Node& frame, const char* name) {
  TextInput& field = add<TextInput>(frame.width() - 24, frame.height(), WRITING);
  // The field is 24 narrower than its frame, which leaves 12 on each side.
  field.position(frame.x() + 12, frame.y());
  field.name(name);
  frame.onTouch(field, [&field](const Touch& touch) {  // on its rim
    if (touch.phase == Phase::Began) field.focus();
  });
  return field;
}

TickBox& LoginView::addChoice(Node& place, const char* text, const char* setting) {
  // Where nothing is saved yet, only the remembering is ticked. The string_view compares the text,
  // not the two pointers.
  TickBox& box = place.add<TickBox>(spare("img_dagoukuang"), spare("img_dagou"),
                                    savedVar(setting, setting == std::string_view(REMEMBER)));
  Label& label = place.add<Label>(text, TextStyle{.size = 15, .color = 0x4A2C14});
  label.position(box.width() + 6, (box.height() - label.height()) / 2);
  onTap(label, [this, &box, setting](Touch&) {
    box.ticked(!box.ticked());
    saveVar(setting, box.ticked());
  });
  box.onFlip([&box, setting] { saveVar(setting, box.ticked()); });
  return box;
}

void LoginView::showNewAccount(bool shown) {
  newAccount_ = shown;
  lb_title.text(shown ? "注册账号" : "登录");
  // Also ends the state of a lost password, which is read from this text.
  lb_notice.text("");
  lb_repeat.visible(shown);
  img_repeat.visible(shown);
  repeat_.visible(shown);
  con_remember.visible(!shown);
  con_automatic.visible(!shown);
  // New ones take what stands on the keys: he would not see what an input method makes of it.
  for (TextInput* secret : {&password_, &repeat_}) secret->allow(shown ? " -~" : "");
}

// Where the same tap took it from him, the notice says so already.
bool LoginView::isPasswordLost() const {
  return lb_notice.text() == NO_INPUT_METHOD || lb_notice.text() == BEGIN_ANEW;
}

void LoginView::logIn() {
  if (isPasswordLost()) return;
  const bool hasPassword = !password_.text().empty();
  // The field is empty though he has typed: what was being composed never became text. So he is
  // told to begin anew, not that the password is missing.
  if (!hasPassword && lb_notice.text() == IS_IT_MEANT) return lb_notice.text(BEGIN_ANEW);
  if (!hasPassword || account_.text().empty()) return lb_notice.text("请输入账号和密码");
  if (begin("正在登录……"))
    logInAccount(*this, account_.text(), password_.text(), [this](const auto& reply) { take(reply); });
}

void LoginView::enroll() {
  if (isPasswordLost()) return;
  if (password_.text() != repeat_.text()) return lb_notice.text("两次输入的密码不一样");
  if (begin("正在注册账号……"))
    registerAccount(*this, account_.text(), password_.text(), [this](const auto& reply) { take(reply); });
}

bool LoginView::begin(const std::string& notice) {
  lb_notice.text(notice);
  // exchange() gives the old value: the first call returns true, a second tap before the reply
  // returns false and sends nothing.
  return !std::exchange(asking_, true);
}

void LoginView::take(const AccountReply<LoggedIn>& reply) {
  asking_ = false;
  // Before the return for failures, so that a token the server no longer takes isn't sent again by
  // the next panel.
  if (reply.code == LoginCode::LogInAgain) forgetLogin();
  if (!reply) return lb_notice.text(reply.failure);
  // The automatic login sends the saved name with the token, so its tick saves the name even where
  // remembering is off.
  const bool automatic = automatic_.ticked(), remembered = automatic || remember_.ticked();
  saveVar(ACCOUNT, remembered ? nlohmann::json(reply.good.name) : nullptr);
  saveVar(TOKEN, automatic ? nlohmann::json(reply.good.token) : nullptr);
  // Last, because FrontDoor answers by putting the server list in this panel's place.
  loggedIn_(reply.good);
}
