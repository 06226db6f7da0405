#include "game/ui/Anchors.h"

#include <map>
#include <utility>

namespace {

struct Anchored {
  Ref<Node> node;
  Anchor anchor;
  Point moved;                   // by this, from where its layout has it
  const Node* parent = nullptr;  // in which that was
};

std::map<const Node*, Anchored> anchored;

// How far it lies from its place on a stage of the layouts' size.
Point wayOnStage(const Anchored& each) {
  int place = static_cast<int>(each.anchor);  // row by row
  Point share{static_cast<float>(place % 3) / 2, static_cast<float>(place / 3) / 2};
  return {std::round((stage().width() - Stage::BASE_WIDTH) * share.x),
          std::round((stage().height() - Stage::BASE_HEIGHT) * share.y)};
}

// An anchored node takes along what lies in it.
Point wayOfParents(const Node& node) {
  for (const Node* parent = node.parent(); parent; parent = parent->parent())
    if (auto known = anchored.find(parent); known != anchored.end() && known->second.node)
      return wayOnStage(known->second);
  return {};
}

void place(Anchored& each) {
  Node& node = *each.node;
  Point way = wayOnStage(each) - wayOfParents(node);
  const Node* before = std::exchange(each.parent, node.parent());
  if (before && before != node.parent()) each.moved = way;  // whoever took it there has placed it
  Point at = node.position() + way - each.moved;
  node.position(at.x, at.y);
  each.moved = way;
}

}  // namespace

void anchor(Node& node, Anchor anchor) {
  std::erase_if(anchored, [](const auto& each) { return !each.second.node; });
  auto [entry, isNew] = anchored.try_emplace(&node);
  Anchored& each = entry->second;
  each.anchor = anchor;
  if (isNew) {
    each.node = node;
    stage().onResize(node, [&each] { place(each); });
    node.onEntered(node, [&each] { place(each); });  // what it lies in is known at last
  }
  place(each);
}
