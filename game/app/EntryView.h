#pragma once

#include "engine/controls/ProgressBar.h"
#include "game/ui/View.h"

// The long loading between the server list and the first screen: one bar for all its steps. It never goes
// backwards, and never shows more than 99 %.
class EntryView : public View {
  static constexpr auto UI_NAME = "UILoading";
  ELEMENT(NineSlice, img_jindudi);
  ELEMENT(NineSlice, img_jindutiao);
  ELEMENT(Label, lb_progress);
  ELEMENT(Label, lb_notice);

 public:
  EntryView();
  void follow(std::vector<std::string> names, float from, float to);  // these take this share of the bar

 private:
  void refresh();

  ProgressBar& bar_;
  std::vector<std::string> names_;
  float from_ = 0, to_ = 0;
};
