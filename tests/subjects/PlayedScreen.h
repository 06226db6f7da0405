#pragma once

#include <csignal>
#include <map>

#include "engine/controls/Label.h"
#include "engine/platform/Files.h"
#include "game/core/Language.h"
#include "game/core/LoadingPace.h"
#include "game/core/Resources.h"
#include "game/core/ServerTime.h"
#include "game/ui/Alert.h"
#include "game/ui/InReach.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "proto/Frame.h"
#include "tests/SharedScreens.h"
#include "tests/net/Online.h"
#include "tools/tour/Hint.h"

// The game's screens as a player who has logged in sees and taps them, and every message that goes out. The
// test is the server.
class PlayedScreen : public Online {
 protected:
  PlayedScreen() { paceLoading(IN_ONE_STEP); }  // no busy machine changes what a step shows
  ~PlayedScreen() override { paceLoading(); }
  void SetUp() override {
    std::signal(SIGPIPE, SIG_IGN);  // the test's server may ping a client that has just left
    bool loaded = false;
    loadWhatScreensShare(stage, [&](auto&) { loaded = true; });
    ASSERT_TRUE(Online::soon([&] { return loaded; }));  // nobody is there yet to be pinged
    play();
    endLogin();
    sent();
  }

  // As the others' soon(), on a server that lives: it pings.
  template <class Condition>
  bool soon(Condition condition) {
    constexpr double EVERY = 5000;  // ms
    return Online::soon([&] {
      const double now = stage.steadyClock().now();
      if (server.hasGuest() && now > pinged_ + EVERY) {
        pinged_ = now;
        msg::PingResMsg ping;
        ping.set_time(serverTime());
        server.say(frame(ping));
      }
      return condition();
    });
  }

  // His line breaks, and he logs in again.
  void reconnect() {
    server.hangUp();
    ASSERT_TRUE(soon([] { return !send(msg::PingReqMsg()); }));
    logInAgain();
    ASSERT_NE(hear(), "");
    server.say(playerInfo(0));
    ASSERT_TRUE(soon([] { return send(msg::PingReqMsg()); }));
    endLogin();
  }

  // ---- What the player sees
  static Node* find(std::string_view element) { return ::stage().find(element); }
  static bool sees(std::string_view element) {
    const Node* node = find(element);
    return node && node->shown();
  }
  bool comes(std::string_view element) {
    return soon([&] { return find(element) != nullptr; });
  }
  static std::string textOf(std::string_view label) {
    const auto* found = dynamic_cast<Label*>(find(label));
    return found ? found->text() : "nothing";
  }
  template <class Kind>
  static std::vector<Kind*> all(Node& within) {
    std::vector<Kind*> found;
    if (auto* one = dynamic_cast<Kind*>(&within)) found.push_back(one);
    for (int i = 0; i < within.children(); ++i)
      std::ranges::copy(all<Kind>(within.child(i)), std::back_inserter(found));
    return found;
  }

  bool reads(std::string_view text) {
    const auto labels = all<Label>(stage);
    return std::ranges::any_of(labels,
                               [&](const Label* each) { return each->shown() && each->text() == text; });
  }

  // What the tutorial says; "" nothing.
  std::string hint() {
    soon([] { return hintInSight().has_value(); });
    return hintInSight() ? hintInSight()->text : "";
  }

  // "+60" for each number that rises.
  std::vector<std::string> rising() {
    std::vector<std::string> numbers;
    for (Node* icon : all<Node>(stage)) {
      if (icon->name() != "iconType") continue;
      std::string number;
      for (const Image* sign : all<Image>(icon->parent()->child(0))) number += readSign(sign->picture());
      numbers.push_back(number);
    }
    return numbers;
  }

  // ---- What he does
  using OnStage::tap;
  void tap(const Node& node) { tap(node.bounds(stage).center()); }
  // What goes or comes may lie over it for a frame or two. Whatever lies there longer is in a player's way; a
  // test that means it so says tap(*find(…)).
  void tapOn(std::string_view element) {
    constexpr int A_MOMENT = 3;  // steps
    for (int step = 0; step < A_MOMENT && find(element) && !isInReach(*find(element)); ++step) stage.step();
    const Node* node = find(element);
    ASSERT_TRUE(node && node->shown()) << element;
    ASSERT_TRUE(isInReach(*node)) << element << " lies below " << typeid(*stage.hit(middle(*node))).name();
    tap(*node);
  }

  using OnStage::press;
  void press(std::string_view element) {  // and sees what comes of it
    tapOn(element);
    stage.pass(100ms);
  }

  std::string question() {  // that he has to answer first; "" none
    stage.pass(100ms);
    return isAlertOpen() ? textOf("lb_infomation") : "";
  }
  void dismiss() {
    removeAlert();
    stage.pass(200ms);
  }

  // Taps where the tutorial's arrow ends, whatever that is.
  void obey() {
    ASSERT_NE(hint(), "");
    tap(hintInSight()->tip);
  }

  static Point middle(const Node& node) { return node.bounds(::stage()).center(); }
  void carry(const Node& from, Point to) {  // after a rest, as from a list
    press(middle(from));
    stage.pass(200ms);
    for (const Point at : {middle(from) + Point{1, 0}, middle(from) + Point{8, 0}, to}) {
      move(at);
      stage.step();
    }
    lift(to);
    stage.step();
  }

  // ---- What the server hears and says
  // "12 08 01 …" for each message since the last call.
  std::vector<std::string> sent() {
    FrameCutter frames;
    frames.add(silence());
    std::vector<std::string> messages;
    while (const auto frame = frames.next())
      if (frame->id != idOf(msg::PingReqMsg()))
        messages.push_back(std::to_string(frame->id) + " " + hex(frame->body));
    return messages;
  }
  void answer(const ::Message& message, int32_t answered = LATEST) {
    server.say(frame(message, answered));
    sent();
  }

 private:
  // The client asks until it hears something behind all that a login brings.
  void endLogin() {
    constexpr int32_t BOARD = 2;
    server.say(frame(msg::ErrorResMsg(), BOARD));
  }

  double pinged_ = 0;  // when

  static std::string readSign(const Picture& picture) {
    for (const auto& [part, sign] : std::map<std::string, std::string>{{"jiahao", "+"}, {"jianhaoxh", "-"}})
      if (isSame(picture, part)) return sign;
    for (int digit = 0; digit < 10; ++digit)
      for (const char* size : {"", "xh"})
        if (isSame(picture, std::to_string(digit) + size)) return std::to_string(digit);
    return "?";
  }
  static bool isSame(const Picture& picture, const std::string& part) {
    const Picture other = partOf("img_" + part, "UIResCommon");
    return picture.texture == other.texture && picture.area == other.area;
  }
};
