/*
 * Builds the bodies of tips as labels stacked from the top down, and ties two kinds of them to
 * nodes as tap tips. Constructors add their rows through BaseTip::line, which puts each row below
 * what is there already. The extent is measured from the rows, so the text alone decides how large
 * the panel behind it becomes.
 */
#include "game/ui/Tips.h"

#include "game/core/Language.h"
#include "game/core/Split.h"
#include "game/ui/Parts.h"
#include "game/ui/ToolTip.h"

namespace {

// Help texts show one sentence a line.
struct MarkTip : BaseTip {
  explicit MarkTip(const std::string& text) {
    constexpr std::string_view STOP = "。";
    // The stop takes several bytes in UTF-8, so the search goes on STOP.size() further; each line
    // keeps its own stop.
    for (size_t from = 0, end; (end = text.find(STOP, from)) != std::string::npos; from = end + STOP.size())
      line(text.substr(from, end + STOP.size() - from));
  }
};

}  // namespace

std::optional<Rect> BaseTip::extent() const {
  // A tip without lines is only its margins, 18 × 14.
  Rect lines = Node::extent().value_or(Rect{SIDE, EDGE, 0, 0});
  return Rect{0, 0, lines.right() + SIDE, lines.bottom() + EDGE};
}

Label& BaseTip::line(const std::string& markup, const TextStyle& style, float maxWidth) {
  constexpr float GAP = 3;
  // Node::extent and not the override, which would add EDGE to the bottom and set each further
  // line too low.
  float top = children() ? Node::extent()->bottom() + GAP : EDGE;
  Label& label = add<Label>("", style);
  label.markup(markup);
  label.position(SIDE, top);
  if (label.width() <= maxWidth) return label;
  label.wrap();
  label.width(maxWidth);
  return label;
}

LinesTip::LinesTip(const std::string& text) {
  for (const std::string_view each : split(text, ';')) line(std::string(each), {.size = 14});
}

AwardInfoTips::AwardInfoTips(const std::string& text) {
  constexpr float WIDTH = 260;
  auto parts = split(text, '&');
  if (parts.empty()) return;
  line(std::string(parts.front()), {.size = 18}, WIDTH);
  // Without an "&" the front is also the back, and the name would appear twice.
  if (parts.size() > 1) line(std::string(parts.back()), {}, WIDTH);
}

void setIconTip(Node& icon, const std::string& resource) {
  toolTipTouch(icon, tip<TxtTip>(lang("icon_" + resource)));
}

void setHelp(Node& target, int id) {
  toolTipTouch(target, tip<MarkTip>(lang("wenHao_" + std::to_string(id))));
}

std::unique_ptr<Button> makeMark(int id) {
  auto mark = makeButton("btn_wenhaobutton", "UIResCommonMobile");
  setHelp(*mark, id);
  return mark;
}
