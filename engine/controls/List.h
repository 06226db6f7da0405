#pragma once

#include <algorithm>
#include <concepts>

#include "engine/controls/AnyList.h"

// The name of a row: what tells its data from others, however they change. Empty: nothing does.
template <class Data>
std::string rowName(const Data& data) {
  if constexpr (std::integral<Data>)
    return std::to_string(data);
  else if constexpr (requires { std::to_string(data.id); })
    return std::to_string(data.id);
  else if constexpr (requires { std::to_string(data.userId); })
    return std::to_string(data.userId);
  else if constexpr (requires { std::to_string(data.signalId); })
    return std::to_string(data.signalId);
  else
    return {};
}

// Rows of one kind in a scroller, each for one piece of data.
//   auto& friends = con_list.add<List<FriendRow, Friend>>();
//   friends.size(175, 265);
//   friends.data(model<FriendModel>().friends);
// A row is any node with show(const Data&), and selected(bool) if the player shall see which one is;
// lit(bool) if it lights up under the mouse too. It is called after its data, by which TapGuard knows that
// somebody else has moved up. Where these have no number, `id`, `userId` or `signalId`, show() may name it.
template <class Row, class Data>
class List : public AnyList {
 public:
  using Maker = std::function<std::unique_ptr<Row>()>;
  explicit List(Maker maker = [] { return std::make_unique<Row>(); }) : maker_(std::move(maker)) {}

  const std::vector<Data>& data() const { return data_; }
  void data(std::vector<Data> data) {  // something else: from the top, with nothing selected
    data_ = std::move(data);
    restart(length());
  }
  void refresh(std::vector<Data> data) {  // the same, changed: it stays where it is
    data_ = std::move(data);
    changeFrom(0, length());
  }
  void regroup(std::vector<Data> data) {  // likewise, and who is selected stays so, wherever he stands now
    const std::string chosen = selected() == NONE ? "" : rowName(data_[static_cast<size_t>(selected())]);
    refresh(std::move(data));
    const auto now = std::ranges::find(data_, chosen, rowName<Data>);
    choose(now == data_.end() ? NONE : static_cast<int>(now - data_.begin()));
  }

  void add(Data data) { insert(length(), std::move(data)); }
  void insert(int index, Data data) {
    data_.insert(data_.begin() + index, std::move(data));
    inserted(index);
  }
  void replace(int index, Data data) {
    data_[static_cast<size_t>(index)] = std::move(data);
    replaced(index);
  }
  void erase(int index) {
    data_.erase(data_.begin() + index);
    erased(index);
  }

  // The node that shows it now; none while it is out of sight, unless rows are kept.
  Row* row(int index) const {
    settle();
    return static_cast<Row*>(existingRow(index));
  }
  // For whoever has something to tell about it.
  Row& reveal(int index) { return static_cast<Row&>(rowInSight(index)); }

 private:
  int length() const { return static_cast<int>(data_.size()); }
  Node& makeRow() override { return content().adopt(maker_()); }
  void fill(Node& row, int index) override {
    const Data& data = data_[static_cast<size_t>(index)];
    if (std::string name = rowName(data); !name.empty()) row.name('#' + name);
    static_cast<Row&>(row).show(data);
  }
  void mark(Node& row, bool selected, bool lit) override {
    if constexpr (requires(Row & each) { each.selected(selected); })
      static_cast<Row&>(row).selected(selected);
    if constexpr (requires(Row & each) { each.lit(lit); }) static_cast<Row&>(row).lit(lit);
  }

  Maker maker_;
  std::vector<Data> data_;
};
