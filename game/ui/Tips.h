#pragma once

#include <string>

#include "engine/controls/Button.h"

// What stands in tips. Other tips derive from BaseTip and write their lines.

// Lines below each other; the tip is as large as they are, with room around them.
class BaseTip : public Node {
 public:
  std::optional<Rect> extent() const override;

 protected:
  static constexpr float SIDE = 9, EDGE = 7;
  Label& line(const std::string& markup, const TextStyle& style = {}, float maxWidth = 400);
};

struct TxtTip : BaseTip {
  explicit TxtTip(const std::string& markup) { line(markup); }
};
struct RedTxtTip : BaseTip {
  explicit RedTxtTip(const std::string& markup) { line(markup, {.color = 0xFF0000}); }
};

// Several lines, joined by ";".
struct LinesTip : BaseTip {
  explicit LinesTip(const std::string& text);
};

// Of whatever can be won. The text holds the name and the description, joined by "&".
struct AwardInfoTips : BaseTip {
  explicit AwardInfoTips(const std::string& text);
};

// What a resource is good for, on an icon of the screen's own layout: "money", "prestige" and so on, as the
// language table names them.
void setIconTip(Node& icon, const std::string& resource);

// The help texts of the game's language table, wenHao_1 and so on: on a button of the screen's own, or on a
// new question mark.
void setHelp(Node& target, int id);
std::unique_ptr<Button> makeMark(int id);
