#pragma once

#include <optional>
#include <string>

#include "engine/controls/Label.h"
#include "engine/scene/Stage.h"

// The box of the tutorial as a player sees it, or a test: what it says, and where its arrow ends.
struct Hint {
  std::string text;
  Point tip;
};

// The one that is shown. Screens below others have boxes too, which nobody sees.
inline const Node* findHint(const Node& from) {
  if (!from.visible()) return nullptr;
  if (from.name() == "img_ydkuang") return from.parent();
  for (int i = 0; i < from.children(); ++i)
    if (const Node* box = findHint(from.child(i))) return box;
  return nullptr;
}

inline std::optional<Hint> hintInSight() {
  const Node* box = findHint(stage());
  if (!box) return {};
  const Node& up = *box->find("img_youshang");
  const Node& arrow = up.visible() ? up : *box->find("img_youxia");
  const Rect area = arrow.bounds(stage());
  constexpr float FROM_SIDE = 16, FROM_END = 10;  // of its picture
  return Hint{dynamic_cast<const Label&>(*box->find("lb_txt")).text(),
              {arrow.scaleX() < 0 ? area.x + FROM_SIDE : area.right() - FROM_SIDE,
               &arrow == &up ? area.y + FROM_END : area.bottom() - FROM_END}};
}
