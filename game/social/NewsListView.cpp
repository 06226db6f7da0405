/*
 * Shows the chat lines that the model's filter lets through and keeps them up to date without
 * disturbing the reader. Each NewsList row lays tap places over the links in its text. A sequence
 * started in the constructor refreshes the list after every ChatUpdate, once the list is no longer
 * held.
 */
#include "game/social/NewsListView.h"

#include <algorithm>
#include <ranges>

#include "game/social/ChatLinks.h"

namespace {

constexpr float WIDTH = 544;

}  // namespace

NewsItem::NewsItem(const Owner& reader, Links links)
    : reader_(reader),
      links_(links),
      text_(add<Label>("", TextStyle{.size = 14, .lineSpacing = 2, .outline = 1})),
      places_(add()) {
  text_.wrap();
  text_.width(WIDTH);
}

void NewsItem::show(const SingleChatVo& line) {
  text_.markup(line.tidings);
  places_.removeChildren();
  if (links_ == Links::Rest) return;
  // A link that wraps onto a second line covers two areas and gets a place for each.
  for (const NeedClickVo& link : line.clickVoList)
    for (const Rect& area : text_.layout().areas(link.index, link.index + link.length)) {
      Node& place = places_.add<Control>();
      place.position(area.x, area.y);
      place.size(area.width, area.height);
      lead(reader_, place, link);
    }
}

NewsListView::NewsListView(Links links)
    : List([this, links] { return std::make_unique<NewsItem>(*this, links); }) {
  play(*this, follow());
}

// What is new waits for the hand that drags the list.
Sequence NewsListView::follow() {
  while (true) {
    refresh();
    // Updates that come while the list is held need no count: the one refresh afterwards reads all
    // the lines anew.
    co_await heard<ChatUpdate>();
    while (isHeld()) co_await pause(0ms);
  }
}

// Rows that stay are left alone: the player may be touching one. Whoever reads back stays there.
void NewsListView::refresh() {
  constexpr float NEARLY = 20;
  // Measured before any row goes or comes. With the end at 400, a position of 385 counts as at the
  // end and 370 doesn't.
  const float at = scrolled().y, end = farthest().y;
  const bool isAtEnd = at > end - NEARLY;
  const std::vector<SingleChatVo> lines = model<ChatModel>().filterData();
  // row moves on only if the line stays, since erasing puts the next one in its place. The search
  // needs lines sorted by number.
  for (int row = 0; row < count();) {
    const int number = data()[static_cast<size_t>(row)].number;
    std::ranges::binary_search(lines, number, {}, &SingleChatVo::number) ? void(++row) : erase(row);
  }
  const float gone = end - farthest().y;
  const auto isSame = [](const SingleChatVo& one, const SingleChatVo& other) {
    return one.number == other.number;
  };
  // Appending is enough only if the rows left are the beginning of lines. If an older line has
  // come in between, the whole list is filled anew.
  if (count() > std::ssize(lines) || !std::ranges::equal(data(), lines | std::views::take(count()), isSame))
    List::refresh(lines);
  for (auto line = lines.begin() + count(); line != lines.end(); ++line) add(*line);
  // Moves a reader up by the height that was erased: from 300 to 240 if 60 has gone.
  if (!isAtEnd && gone > 0) scrollTo({0, at - gone});
  if (count() && isAtEnd) scrollToRow(count() - 1);
}
