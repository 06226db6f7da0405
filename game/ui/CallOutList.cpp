/*
 * A header that opens a list of texts on a board below it. A tap on a row goes through the list to
 * choose(), which shuts the board, writes the text into the header and tells the listeners. The
 * header's text is the only record of the choice, so getSelectedText() reads it from there.
 */
#include "game/ui/CallOutList.h"

#include "engine/controls/Button.h"
#include "engine/scene/Gestures.h"
#include "game/core/Format.h"
#include "game/ui/Parts.h"

struct CallOutList::Item : Control {
  Item() {
    height(30);
    highlight.visible(false);
    text.position(8, 5);
    onTouch([this](const Touch& touch) {
      highlight.visible(touch.phase != Phase::Ended && touch.phase != Phase::Left &&
                        touch.phase != Phase::Cancelled);
    });
  }
  void show(const std::string& item) { text.text(item); }
  void layOut() override { highlight.size(size_.width, size_.height); }

  Fill& highlight = add<Fill>(1, 1, 0x9F8031);
  Label& text = add<Label>("", TextStyle{.size = 18});
};

CallOutList::CallOutList(float width, float listHeight, float headerHeight)
    : header_(adopt(makePicture("img_ci", "UIResCommon"))),
      board_(add()),
      text_(add<Label>("", TextStyle{.size = 18})),
      list_(board_.add<List<Item, std::string>>()) {
  constexpr float ARROW = 33, EDGE = 3, GAP = 2;
  resize({width, headerHeight});
  header_.size(width, headerHeight);
  text_.position(10, std::round((headerHeight - text_.height()) / 2));
  // The text lies over the header, which is to get the taps.
  text_.touchable(false);
  Node& arrow = adopt(makeButton("btn_xialaxiabutton", "UIResCommonMobile"));
  arrow.position(width - ARROW - EDGE, std::round((headerHeight - ARROW) / 2));

  board_.position(0, headerHeight + GAP);
  board_.visible(false);
  // At index 0 the paper goes behind the list, which is on the board already.
  Node& paper = board_.adopt(makePicture("img_ci", "UIResCommon"), 0);
  paper.size(width, listHeight);
  list_.position(EDGE, EDGE);
  list_.size(width - 2 * EDGE, listHeight - 2 * EDGE);
  list_.arrange(column({.gap = 4, .across = Spot::Stretched}));
  list_.onSelect([this](int index) { choose(index); });

  for (Node* part : {&header_, &arrow}) onTap(*part, [this](Touch&) { open(!isOpen()); });
  // A press outside shuts the board. Presses inside are left out, or one on the header would shut
  // it and the tap that follows would open it again.
  stage().onTouch(*this, [this](const Touch& touch) {
    if (touch.phase == Phase::Began && touch.target && !holds(*touch.target)) open(false);
  });
}

void CallOutList::dataProvider(const std::vector<std::string>& items, const std::string& prompt) {
  list_.data(items);
  prompt_ = prompt;
  text_.text(items.empty() ? "" : prompt);
}

// An item that reads like the prompt counts as no choice, too.
std::string CallOutList::getSelectedText() const { return text_.text() == prompt_ ? "" : trim(text_.text()); }

void CallOutList::open(bool opens) {
  // Without items it stays shut, whatever was asked.
  board_.visible(opens && !list_.data().empty());
  if (isOpen()) raise();  // over what the screen has below it
}

void CallOutList::choose(int index) {
  if (index == AnyList::NONE) return;
  std::string text = list_.data()[static_cast<size_t>(index)];
  // The header keeps the choice, the list doesn't.
  list_.select(AnyList::NONE);
  open(false);
  // The same text once more is no change, and nobody is told.
  if (text == text_.text()) return;
  text_.text(text);
  chosen_.call();
}
