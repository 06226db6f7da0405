#pragma once

#include "engine/controls/ProgressBar.h"
#include "game/ui/View.h"

// The long loading between the server list and the first screen: one bar for all its steps.
class EntryView : public View {
  static constexpr auto UI_NAME = "UILoading";
  ELEMENT(NineSlice, img_jindudi);
  ELEMENT(NineSlice, img_jindutiao);
  ELEMENT(Label, lb_progress);
  ELEMENT(Label, lb_notice);

 public:
  EntryView();
  void progress(float share);  // of the whole, never backwards, and never shown above 99 %
  void fail(const std::string& why);

 private:
  ProgressBar& bar_;
};
