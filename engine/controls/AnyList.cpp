#include "engine/controls/AnyList.h"

#include <algorithm>

namespace {

bool alike(Size a, Size b) {
  return std::abs(a.width - b.width) < 0.5f && std::abs(a.height - b.height) < 0.5f;
}

}  // namespace

AnyList::AnyList() {
  onTouch([this](const Touch& touch) { follow(touch); });
}

void AnyList::arrange(Arrangement arrangement) {
  vertical(!arrangement.sideways);
  horizontal(arrangement.sideways);
  arrangement_ = std::move(arrangement);
  rearrange_ = true;
}

void AnyList::rowSize(float width, float height) {
  fixedSize_ = typicalSize_ = {width, height};
  std::fill(sizes_.begin(), sizes_.end(), fixedSize_);
  changeFrom(0, count_);
}

void AnyList::keepRows(bool keep) {
  keepRows_ = keep;
  layOutLater();
}

void AnyList::scrollToRow(int index, milliseconds time) {
  if (index < 0 || index >= count_) return;
  if (time > 0ms) {
    farthest();  // so that the rows have their places
    return scrollTo(placeToShow(index), time);
  }
  stop();
  sought_ = {index, false};
  layOutLater();
}

// Where the list stands when that row is in the middle, or its page is open.
Point AnyList::placeToShow(int index) const {
  const Rect& row = arranged_.rows[static_cast<size_t>(index)];
  const Size page = arranged_.page;
  if (page == Size{}) {
    const Point middle = row.center() - Point{window().width / 2, window().height / 2}, end = limit();
    return {besideRow(middle.x, end.x, &Rect::x), besideRow(middle.y, end.y, &Rect::y)};
  }
  return {std::floor(row.x / page.width) * page.width, std::floor(row.y / page.height) * page.height};
}

// The nearest place where the list does not open with a row cut through.
float AnyList::besideRow(float at, float end, float Rect::*begin) const {
  if (at <= 0 || at >= end) return at;
  const auto way = [=](const Rect& row) { return std::abs(row.*begin - at); };
  return *std::ranges::min_element(arranged_.rows, {}, way).*begin;
}

Node& AnyList::rowInSight(int index) {
  sought_ = {index, true};
  layOutLater();
  settle();
  return *show(index).row;
}

// ---- The rows' data

void AnyList::restart(int count) {
  selected_ = pointedAt_ = NONE;
  sought_.reset();
  sizes_.clear();
  changeFrom(0, count);
  scrollTo({});
}

void AnyList::changeFrom(int first, int count) {
  count_ = count;
  if (selected_ >= count) selected_ = NONE;
  sizes_.resize(static_cast<size_t>(count), typicalSize_);
  for (auto& [index, shown] : shown_) shown.stale |= index >= first;
  rearrange_ = true;
  layOutLater();
}

void AnyList::inserted(int index) {
  for (int* marked : {&selected_, &pointedAt_})
    if (*marked >= index) ++*marked;
  if (sought_ && sought_->row >= index) ++sought_->row;
  changeFrom(index, count_ + 1);
}

// The rows behind it move up as they are, with whatever the player touches there.
void AnyList::erased(int index) {
  for (int* marked : {&selected_, &pointedAt_}) {
    if (*marked == index) *marked = NONE;
    if (*marked > index) --*marked;
  }
  if (sought_ && sought_->row == index) sought_.reset();
  if (sought_ && sought_->row > index) --sought_->row;
  std::map<int, Shown> shown;
  for (const auto& [place, row] : shown_) {
    if (place != index) {
      shown.emplace(place > index ? place - 1 : place, row);
    } else {
      row.row->visible(false);
      spare_.push_back(row.row);
    }
  }
  shown_ = std::move(shown);
  sizes_.erase(sizes_.begin() + index);
  changeFrom(count_ - 1, count_ - 1);
}

void AnyList::replaced(int index) {
  if (auto shown = shown_.find(index); shown != shown_.end()) shown->second.stale = true;
  layOutLater();
}

// ---- Selection

void AnyList::select(int index) {
  if (index == selected_) return;
  choose(index);
  if (selected_ == NONE) return;
  sought_ = {selected_, true};
  layOutLater();
}

void AnyList::choose(int index) {
  if (index < 0 || index >= count_) index = NONE;
  if (index == selected_) return;
  const int before = std::exchange(selected_, index);
  if (sought_ && sought_->row == before) sought_->row = index;  // it stands elsewhere now
  for (const int changed : {before, index}) markRow(changed);
  selectionChanged_.call(index);
}

void AnyList::markRow(int index) {
  const bool isSelected = index == selected_;
  if (Node* row = existingRow(index)) mark(*row, isSelected, isSelected || index == pointedAt_);
}

void AnyList::tapped(const Touch& touch) {
  int index = rowUnder(touch.at);
  if (choice_ == Choice::None || index == NONE || index != rowUnder(touch.began)) return;
  if (index != selected_) return choose(index);
  if (choice_ == Choice::OneOrNone) choose(NONE);
}

int AnyList::rowUnder(Point onStage) {
  for (auto& [index, shown] : shown_)
    if (arranged_.rows[static_cast<size_t>(index)].contains(content().fromStage(onStage))) return index;
  return NONE;
}

// Only a mouse points without pressing, so that no finger leaves a light behind.
void AnyList::follow(const Touch& touch) {
  switch (touch.phase) {
    case Phase::Hover:
      mouse_ = touch.at;
      return pointAt(rowUnder(touch.at));
    case Phase::Began:  // from here on the row keeps its light, wherever it is drawn
      return mouse_.reset();
    case Phase::Left:
    case Phase::Ended:
    case Phase::Cancelled:
      mouse_.reset();
      return pointAt(NONE);
    default:
      return;
  }
}

void AnyList::pointAt(int index) {
  const int before = std::exchange(pointedAt_, index);
  if (index == before) return;
  for (const int changed : {before, index}) markRow(changed);
}

// ---- Layout

Size AnyList::measure(Size window) {
  if (!rearrange_ && window == arrangedFor_) return arranged_.whole;
  learnTypicalSize();
  rearrange_ = false;
  arrangedFor_ = window;
  arranged_ = arrangement_.arrange(sizes_, window);
  steps(arranged_.page);
  return arranged_.whole;
}

// The first row stands for all that nobody has seen yet.
void AnyList::learnTypicalSize() {
  if (count_ == 0 || !(typicalSize_ == Size{})) return;
  const Node& row = *show(0).row;
  typicalSize_ = row.size();
  std::fill(sizes_.begin(), sizes_.end(), typicalSize_);
}

void AnyList::layOut() {
  constexpr int ENOUGH = 10;  // each round may bring rows into sight whose size was not known
  int rounds = 0;
  do {
    Scroller::layOut();
    if (sought_) goToSought();
  } while (!placeRows() && ++rounds < ENOUGH);
  sought_.reset();
  cutOff();
  if (mouse_) pointAt(rowUnder(*mouse_));  // another row may have come under it
}

// Heights of rows that nobody has seen are guesses: with each that comes into sight the way there may change.
void AnyList::goToSought() {
  if (sought_->row == NONE || sought_->row >= count_ || (sought_->mayLieAnywhere && isWhole(sought_->row)))
    return;
  stand(placeToShow(sought_->row));
  Scroller::layOut();
}

bool AnyList::placeRows() {
  std::erase_if(shown_, [this](const auto& entry) {
    if (inSight(entry.first)) return false;
    entry.second.row->visible(false);
    spare_.push_back(entry.second.row);
    return true;
  });
  bool allFit = true;
  for (int i = 0; i < count_; ++i)
    if (inSight(i)) allFit &= place(i);
  return allFit;
}

bool AnyList::inSight(int index) const {
  if (index >= count_ || keepRows_) return index < count_;
  return !seen().common(arranged_.rows[static_cast<size_t>(index)]).empty();
}

bool AnyList::isWhole(int index) const {
  const Rect& row = arranged_.rows[static_cast<size_t>(index)];
  const Rect part = seen().common(row);
  return alike({part.width, part.height},
               {std::min(row.width, window().width), std::min(row.height, window().height)});
}

AnyList::Shown& AnyList::show(int index) {
  Shown& shown = shown_[index];
  if (!shown.row && spare_.empty()) spare_.push_back(&makeRow());
  if (!shown.row) {
    shown.row = spare_.back();
    spare_.pop_back();
    shown.row->visible(true);
  }
  if (std::exchange(shown.stale, false)) {
    guarded("row", [&] { fill(*shown.row, index); });
    markRow(index);
    shown.room = {};
  }
  return shown;
}

// False when the row turns out to have another size than its place was worked out from.
bool AnyList::place(int index) {
  Shown& shown = show(index);
  Node& row = *shown.row;
  Rect place = arranged_.rows[static_cast<size_t>(index)];
  row.position(place.x, place.y);
  Size room{place.width, place.height};
  if (std::exchange(shown.room, room) == room) return true;

  Size& known = sizes_[static_cast<size_t>(index)];
  if (room.width != known.width) row.width(room.width);  // the arrangement stretches it
  if (room.height != known.height) row.height(room.height);
  const Size now = row.size();
  if (!(fixedSize_ == Size{}) || alike(now, room)) return true;
  known = now;
  rearrange_ = true;
  return false;
}

Node* AnyList::existingRow(int index) const {
  auto shown = shown_.find(index);
  return shown == shown_.end() ? nullptr : shown->second.row;
}
