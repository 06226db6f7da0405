/*
 * Raises the tutorial's task on the stage and names the labels and buttons whose bounds overlap
 * it, so that a test can compare the answer with an empty string.
 */
#pragma once

#include "game/guide/GuideModel.h"
#include "proto/GuidActionId.h"
#include "tests/subjects/PlayedScreen.h"

// What of the scene the tutorial's task lies over, which stands there from now on; "" nothing.
inline std::string belowTask() {
  model<GuideModel>().setGuidArr({{GuidActionId::LightBookStar, GuidActionId::LightBookStar, 0}});
  emit(GuiComplete{});
  stage().pass(100ms);
  const Node* task = stage().find("btn_chengzrwbutton");
  if (!task || !task->shown()) return "it is nowhere";
  const Rect place = task->bounds(stage());
  std::string below;
  const std::function<void(const Node&)> look = [&](const Node& node) {
    // An invisible node hides its children too, so its whole branch is left out; the task is
    // passed over because it would overlap itself.
    if (!node.visible() || &node == task) return;
    const auto* words = dynamic_cast<const Label*>(&node);
    const bool counts = words ? !words->text().empty() : dynamic_cast<const Button*>(&node) != nullptr;
    if (counts && !node.bounds(stage()).common(place).empty())
      below += node.name() + (words ? words->text() : "") + " ";
    for (int i = 0; i < node.children(); ++i) look(node.child(i));
  };
  look(stage());
  return below;
}
