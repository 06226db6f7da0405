#pragma once

#include <map>

#include "engine/controls/Arrangement.h"
#include "engine/controls/Scroller.h"

enum class Choice {
  None,  // though its rows could show it
  One,
  OneOrNone  // a tap on the selected row gives it up
};

// What a list does whatever its rows show. See List.
class AnyList : public Scroller {
 public:
  static constexpr int NONE = -1;

  AnyList();

  int count() const { return count_; }
  void arrange(Arrangement arrangement);  // a column, unless told
  // The room for each row, however large it is itself. Without it the rows are measured.
  void rowSize(float width, float height);
  // Rows that leave the window serve again for others, unless all are kept.
  void keepRows(bool keep = true);
  void scrollToRow(int index, milliseconds time = 0ms);  // into the middle, or to its page

  void choice(Choice choice) { choice_ = choice; }
  int selected() const { return selected_; }
  void select(int index);  // whoever says so means it to be seen
  void onSelect(std::function<void(int index)> changed) { selectionChanged_.add(*this, std::move(changed)); }

 protected:
  virtual Node& makeRow() = 0;
  virtual void fill(Node& row, int index) = 0;
  virtual void mark(Node& row, bool selected, bool lit) = 0;

  Node* existingRow(int index) const;
  Node& rowInSight(int index);
  void choose(int index);                 // wherever it lies
  void restart(int count);                // with other rows
  void changeFrom(int first, int count);  // from there on every row may show something else
  void inserted(int index);
  void erased(int index);
  void replaced(int index);

  Size measure(Size window) override;
  void layOut() override;
  void draw(Painter&, const Look&) override {}  // it knows when its rows change
  void tapped(const Touch& touch) override;

 private:
  struct Shown {
    Node* row = nullptr;
    bool stale = true;  // it does not show its data yet
    Size room;          // that it was measured in
  };
  void learnTypicalSize();
  bool placeRows();
  bool inSight(int index) const;
  bool isWhole(int index) const;  // as much as there is room for
  Point placeToShow(int index) const;
  float besideRow(float at, float end, float Rect::*begin) const;
  void goToSought();
  Shown& show(int index);
  bool place(int index);
  int rowUnder(Point onStage);
  void markRow(int index);
  void follow(const Touch& touch);
  void pointAt(int index);

  int count_ = 0, selected_ = NONE, pointedAt_ = NONE;
  struct Sought {
    int row;
    bool mayLieAnywhere;  // in sight
  };
  std::optional<Sought> sought_;  // where it goes as soon as the rows have their places
  std::optional<Point> mouse_;    // while it is over the list and presses nothing
  Choice choice_ = Choice::One;
  bool keepRows_ = false;

  Arrangement arrangement_ = column();
  Arranged arranged_;
  Size arrangedFor_;  // the window
  bool rearrange_ = true;
  Size fixedSize_, typicalSize_;
  std::vector<Size> sizes_;  // of each row; the typical one until it was seen

  std::map<int, Shown> shown_;
  std::vector<Node*> spare_;
  Listeners<int> selectionChanged_;
};
