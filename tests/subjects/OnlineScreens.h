/*
 * Starts the game's main view for tests that log in, touch the screen and read back both the stage
 * and the messages sent. SetUp() loads the shared art before play(), and the helpers then look
 * elements up by name in the main view.
 */
#pragma once

#include "engine/controls/Label.h"
#include "engine/platform/Files.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/ui/MainView.h"
#include "proto/Frame.h"
#include "tests/net/Online.h"

// The game's screens, and a player who has logged in; the test is the server.
class OnlineScreens : public Online {
 protected:
  void SetUp() override {
    readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
    // The language and the resource list are read before the main view is added, and
    // resourcesOfGroup() is asked after the list is there.
    readLanguage(*readFile("config/language.xml"));
    readResourceList(*readFile("config/assetUI.xml"));
    stage.root().add<MainView>();
    bool loaded = false;
    std::vector<std::string> common = resourcesOfGroup("base");
    std::ranges::copy(resourcesOfGroup("commonUI"), std::back_inserter(common));
    load(stage, common, [&](auto&) { loaded = true; });
    ASSERT_TRUE(soon([&] { return loaded; }));
    play();
  }

  static Node* find(const char* element) { return mainView().find(element); }
  bool comes(const char* element) {
    return soon([&] { return find(element) != nullptr; });
  }
  void tap(const char* element) {
    Node* node = find(element);
    ASSERT_TRUE(node && node->shown()) << element;
    tap(*node);
  }
  void tap(const Node& node) {
    // The point is worked out once, so both touches land on the same spot even if the first one
    // moves the node.
    const Point middle = node.bounds(stage).center();
    stage.touch(0, Phase::Began, middle);
    stage.touch(0, Phase::Ended, middle);
    stage.step();
  }

  // "12 08 01 …" for each message since the last call.
  std::vector<std::string> sent() {
    FrameCutter frames;
    frames.add(silence());
    std::vector<std::string> messages;
    // Pings are left out, so that time passing in a test doesn't alter the expected messages.
    while (const auto frame = frames.next())
      if (frame->id != idOf(msg::PingReqMsg()))
        messages.push_back(std::to_string(frame->id) + " " + hex(frame->body));
    return messages;
  }

  template <class Kind>
  static std::vector<Kind*> all(Node& within) {
    // Depth first, a parent before its children; classes derived from Kind count as well.
    std::vector<Kind*> found;
    if (auto* one = dynamic_cast<Kind*>(&within)) found.push_back(one);
    for (int i = 0; i < within.children(); ++i)
      std::ranges::copy(all<Kind>(within.child(i)), std::back_inserter(found));
    return found;
  }

  static bool sees(const char* element) {
    const Node* node = find(element);
    return node && node->shown();
  }
  // The element must exist and be a Label: a lookup that finds nothing is not caught here, and
  // another type throws std::bad_cast.
  static std::string textOf(const char* label) { return dynamic_cast<Label&>(*find(label)).text(); }
};
