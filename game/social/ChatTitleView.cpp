/*
 * Shows the last two lines that pass the player's filter, each cut to one short row. Each
 * ChatUpdate makes refresh() read the model anew. The picture and both labels lie on one strip
 * inside a clipped node, so makeWayForBar() can slide them out together.
 */
#include "game/social/ChatTitleView.h"

#include "engine/Unicode.h"
#include "engine/render/Markup.h"
#include "engine/scene/Tween.h"
#include "game/main/MainDownIconsUIView.h"
#include "game/social/ChatModel.h"
#include "game/ui/Parts.h"

namespace {

constexpr float WIDTH = 320, HEIGHT = 60;

// Whole, or its beginning without colours.
std::string shortened(const std::string& markup) {
  constexpr size_t LONGEST = 18;
  std::u32string text;
  for (const TextRun& run : readMarkup(markup, 1, WHITE, false)) text += run.text;
  // 18 characters stay whole; 19 become the first 17 and three dots. The cut is made in UTF-32, so
  // it never splits a character's bytes.
  return text.size() <= LONGEST ? markup : escaped(utf8(text.substr(0, LONGEST - 1))) + "...";
}

}  // namespace

ChatTitleView::ChatTitleView(float left) : strip_(add()) {
  touchable(false);
  clip(Rect{0, 0, WIDTH, HEIGHT});
  strip_.adopt(makePicture("img_andise", "UIResMain")).size(WIDTH, HEIGHT);
  float y = 9;
  for (Label*& label : labels_) {
    label = &strip_.add<Label>("", TextStyle{.size = 16, .outline = 1});
    label->position(left, y);
    y += 23;
  }
  refresh();
  on<ChatUpdate>([this](auto&) { refresh(); });
}

void ChatTitleView::refresh() {
  const std::vector<SingleChatVo> lines = model<ChatModel>().filterData();
  if (lines.empty()) return;
  labels_[0]->markup(lines.size() > 1 ? shortened(lines[lines.size() - 2].tidings) : "");
  labels_[1]->markup(shortened(lines.back().tidings));
}

void ChatTitleView::makeWayForBar() {
  // Hidden until the first ChangeOpenBtn that reports the bar folded.
  strip_.alpha(0);
  on<ChangeOpenBtn>([this](const ChangeOpenBtn& bar) {
    tween(strip_, 300ms).x(bar.isOpen ? -WIDTH : 0).alpha(bar.isOpen ? 0 : 1);
  });
}
