#pragma once

#include "game/item/ItemSpot.h"

class View;

// One of the eight holes around a talisman, with the sign of its trigram. A gem that was tapped is chosen.
class GemstoneView : public ItemSpot {
 public:
  static constexpr int HOLES = 8;
  GemstoneView(const View& looks, int hole);  // 1 to 8

  void show(const ItemVo& place, bool isOpen);
  void choose(bool chosen);

 private:
  void look() override;
  void pointed(bool now) override;

  const int hole_;
  bool isLit_ = false, isChosen_ = false;
  Node &ziSprite_, &xiangqianSprite_, &graySprite_, &gemstoneIcon_, &img_man_;
};

// The talisman amid them.
class TalismanView : public ItemSpot {
 public:
  explicit TalismanView(const View& looks);
  void show(const ItemVo& place);

 private:
  void look() override;
  Node &bgIcon_, &talismanIcon_;
};
