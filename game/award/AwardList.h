#pragma once

#include <vector>

#include "engine/controls/Label.h"
#include "engine/controls/List.h"
#include "game/award/ItemShowVo.h"

// How the entries of an award list look: a framed picture in the middle of its entry with "钱币×500" below,
// or at its left with the name over "+500" beside it.
struct AwardLooks {
  enum class Words { Below, Beside } words = Words::Below;
  float frame = 51, icon = 43;  // how wide they are
  float width = 0;              // of the whole entry; 0: what its words need
  float size = 14;              // of the words
  bool onPaper = false;         // where only dark words can be read
};

// One thing is told by its name and quality alone; money and materials are always counted.
bool isSingle(const ItemShowVo& item);

class AwardItem : public Control {
 public:
  explicit AwardItem(const AwardLooks& looks);
  void show(const ItemShowVo& item);  // one without a picture is an empty frame

 protected:
  void layOut() override;

 private:
  void write(const ItemShowVo& item);

  const AwardLooks looks_;
  Node& picture_;
  Label &name_, &amount_;
};

// What an award brings. Where it is longer than its window, it scrolls.
class AwardList : public List<AwardItem, ItemShowVo> {
 public:
  AwardList(std::vector<ItemShowVo> items, Size window, const AwardLooks& looks, Arrangement arrangement);
};
