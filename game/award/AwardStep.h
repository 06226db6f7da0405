#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/controls/List.h"
#include "game/award/ItemShowVo.h"
#include "game/ui/View.h"

// Something that the player can do for an award, as a row: what it asks for, what it brings, and at the end
// a button, a stamp, a word or nothing.
struct AwardStep {
  enum class Stamp { None, Taken, Expired };

  std::string task;  // as markup
  std::vector<ItemShowVo> awards;
  std::function<void()> take = {};  // there is a button; without it, nothing is to be had now
  std::string word = {};            // as markup
  Stamp stamp = Stamp::None;

  // Another button: what is missing is made up for with gold. Only some layouts have it.
  struct Shortcut {
    std::string price, tip;
    std::function<void()> buy;
  };
  Shortcut shortcut = {};

  bool looksLike(const AwardStep& other) const;
};

// Its places are those of a layout: UIAwardStep is a line, and others that have the same elements may lay
// them out otherwise.
class AwardStepRow : public View {
  static constexpr auto UI_NAME = "UIAwardStep";
  ELEMENT(Label, lb_task);
  ELEMENT(Node, con_awards);
  ELEMENT(Label, lb_word);
  ELEMENT(Button, btn_lqbutton);
  ELEMENT(Node, img_yilingquzi);
  ELEMENT(Node, img_yiguoqi);

 public:
  explicit AwardStepRow(std::string_view layout = UI_NAME);
  void show(const AwardStep& step);

 private:
  void showAwards(const std::vector<ItemShowVo>& awards);
  void showShortcut(const AwardStep::Shortcut& shortcut);

  std::function<void()> take_, buy_;
  std::vector<ItemShowVo> awards_;
  Button* const btn_gold_;  // null: the layout has none
};

// Steps below each other, which scroll where their window is too low for them.
class AwardSteps : public List<AwardStepRow, AwardStep> {
 public:
  explicit AwardSteps(Size window, std::string_view rowLayout = "UIAwardStep");
  void show(std::vector<AwardStep> steps);  // as often as one likes: only what looks new is drawn anew
};
