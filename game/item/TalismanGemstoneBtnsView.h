#pragma once

#include <array>

#include "game/item/GemstoneView.h"

struct TalismanBonus;

struct SelectedBaoshi {};  // another gem is chosen in the ring, or none

// The talisman of the selected hero in the ring of the eight trigrams, its gems, and below what these give
// together. All of it is drawn from what he wears. A talisman that is let go here he puts on; a gem finds its
// own hole.
class TalismanGemstoneBtnsView : public Node {
 public:
  TalismanGemstoneBtnsView(const View& looks, Size size);

  void refresh();
  int currentGemstone() const { return chosen_; }  // that was tapped: its signalId, -1 none
  const Node* firstGem() const;                    // where one can be tapped; null: he has none

 private:
  std::optional<Rect> area() const override { return Rect{0, 0, size_.width, size_.height}; }
  void receive(const LiftedItem& lifted);
  void choose(int gem);
  void buildProperties(int talisman);
  void buildAllGemstoneOnTalisman(int talisman);
  void write(const TalismanBonus& bonus, float y);
  void write(const std::string& text, uint32_t color, Point at);

  const Size size_;
  int chosen_ = -1;
  Node &img_baguadib_, &bagua_;
  TalismanView& talismanBtn_;
  std::array<GemstoneView*, GemstoneView::HOLES> gemstoneBtns_{};
  Node& con_property_;
};
