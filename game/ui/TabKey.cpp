/*
 * Gathers the fields in reach afresh at each press of Tab, in the order of the node tree, and
 * focuses the one after the current. With Shift the list is reversed, so that the same step leads
 * back.
 */
#include "game/ui/TabKey.h"

#include <algorithm>

#include "engine/controls/TextInput.h"
#include "game/ui/InReach.h"
#include "game/ui/MainView.h"

namespace {

Ref<TextInput> left;  // by no wish of the player

void addFields(Node& within, std::vector<TextInput*>& fields) {
  auto* field = dynamic_cast<TextInput*>(&within);
  if (field && isInReach(*field)) fields.push_back(field);
  for (int i = 0; i < within.children(); ++i) addFields(within.child(i), fields);
}

void writeInNext(bool isBackwards) {
  std::vector<TextInput*> fields;
  addFields(stage(), fields);
  if (fields.empty()) return;
  if (isBackwards) std::ranges::reverse(fields);
  // Taking it out clears it, so it serves for one press, even if another field has the focus by
  // then.
  const auto back = std::ranges::find(fields, std::exchange(left, {}).get());
  if (!stage().focusedNode() && back != fields.end()) return (*back)->focus();
  const auto now = std::ranges::find(fields, stage().focusedNode());
  // Of A, B and C, B leads to C; C, or no focus at all, leads to A.
  const bool isLast = now == fields.end() || now + 1 == fields.end();
  (isLast ? fields.front() : now[1])->focus();
}

}  // namespace

void tabBackTo(TextInput& field) { left = field; }

void watchTabKey() {
  stage().onKey(mainView(), [](const KeyPress& key) {
    if (key.key == Key::Tab && key.down) writeInNext(key.shift);
  });
}
