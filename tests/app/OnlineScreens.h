/*
 * Sets up the real layouts, words and base pictures and logs a player in, so that a test can tap
 * and read screens while it speaks for the server. SetUp() adds the main view in which find()
 * looks. A screen may need time after its message, so wait with comes() before tap() or textOf().
 */
#pragma once

#include "engine/controls/Label.h"
#include "engine/platform/Files.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/ui/MainView.h"
#include "tests/net/Online.h"

// The game's screens, and a player who has logged in; the test is the server.
class OnlineScreens : public Online {
 protected:
  // The order matters: the language and the resource list are read from the files named first, and
  // the base group can be loaded only when the list is known.
  void SetUp() override {
    readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
    readLanguage(*readFile("config/language.xml"));
    readResourceList(*readFile("config/assetUI.xml"));
    stage.root().add<MainView>();
    bool loaded = false;
    load(stage, resourcesOfGroup("base"), [&](auto&) { loaded = true; });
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
    const Point middle = node.bounds(stage).center();
    stage.touch(0, Phase::Began, middle);
    stage.touch(0, Phase::Ended, middle);
    stage.step();
  }

  // The label must exist and be a Label; nothing here checks for null.
  static std::string textOf(const char* label) { return dynamic_cast<Label&>(*find(label)).text(); }
};
