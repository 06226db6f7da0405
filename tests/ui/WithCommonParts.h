/*
 * Fills a stage with the shared resources as it is constructed, then lets tests find and tap nodes
 * by name.
 */
#pragma once

#include "game/core/Resources.h"
#include "tests/ui/OnMainView.h"

// With what every screen needs: the common layouts and packs.
class WithCommonParts : public OnMainView {
 protected:
  WithCommonParts() {
    readResourceList(*readFile("config/assetUI.xml"));
    loadNow(resourcesOfGroup("base"));
    loadNow({pack("UIResCommon")});
  }

  void loadNow(const std::vector<std::string>& names) {
    bool done = false;
    load(stage, names, [&](const auto& missing) { done = missing.empty(); });
    // Loading may need several steps to finish, so the stage is stepped up to 600 times; after
    // that the test fails instead of hanging.
    for (int steps = 0; !done && steps < 600; ++steps) stage.step();
    ASSERT_TRUE(done);
  }

  // A hidden ancestor hides the element too, and an unknown name gives false.
  bool sees(std::string_view element) {
    const Node* node = stage.find(element);
    for (const Node* each = node; each; each = each->parent())
      if (!each->visible()) return false;
    return node != nullptr;
  }
  void tapOn(std::string_view element) {
    Node* node = stage.find(element);
    ASSERT_TRUE(node) << element;
    tap(node->bounds(stage).center());
  }
};
