#pragma once

#include <string>
#include <vector>

#include "engine/controls/Label.h"
#include "engine/controls/List.h"

// One text out of several: the header shows it, and opens the list below.
class CallOutList : public Control {
 public:
  explicit CallOutList(float width = 135, float listHeight = 100, float headerHeight = 40);

  // The prompt is what the header says at first. As long as it says that, nothing counts as chosen.
  void dataProvider(const std::vector<std::string>& items, const std::string& prompt = {});
  std::string getSelectedText() const;
  void onChange(std::function<void()> chosen) { chosen_.add(*this, std::move(chosen)); }

  bool isOpen() const { return board_.visible(); }
  void open(bool opens);

 private:
  struct Item;
  void choose(int index);

  Node &header_, &board_;
  Label& text_;
  List<Item, std::string>& list_;
  std::string prompt_;
  Listeners<> chosen_;
};
