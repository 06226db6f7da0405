#pragma once

#include <vector>

#include "engine/controls/Scroller.h"
#include "game/award/ItemShowVo.h"

// A row of pictures of what can be won. Each tells its name when it is tapped. A row that is too long is
// dragged sideways, and an arrow at its end says that more is to come.
class AwardImageListUI : public Scroller {
 public:
  AwardImageListUI(const std::vector<ItemShowVo>& items, Size area, Size tile, float gap);
  void data(const std::vector<ItemShowVo>& items);

 private:
  Size measure(Size window) override;
  void layOut() override;

  Node& arrow_;
  Size tile_;
  float gap_;
};
