/*
 * Shows one random tip and a bar that is worked out anew in each frame from the loading of the
 * names last given to follow().
 */
#include "game/app/EntryView.h"

#include "game/core/Language.h"
#include "game/core/Random.h"
#include "game/core/Resources.h"
#include "game/ui/Anchors.h"

EntryView::EntryView() : View(UI_NAME), bar_(add<ProgressBar>(img_jindutiao, img_jindudi)) {
  anchor(*this, Anchor::Center);
  constexpr int TIPS = 10;
  lb_notice.text(lang("battle_loading_" + std::to_string(randomBelow(TIPS))));
  for (Label* words : {&lb_progress, &lb_notice}) words->outline(0x1C0E07);
  refresh();
  onFrame([this] { refresh(); });
}

void EntryView::follow(std::vector<std::string> names, float from, float to) {
  names_ = std::move(names);
  from_ = from;
  to_ = to;
}

void EntryView::refresh() {
  // With a share from 0.6 to 1, half of the names loaded gives 0.8. The maximum holds the bar
  // still when a new share starts lower.
  bar_.value(std::max(bar_.value(), from_ + (to_ - from_) * loadProgress(names_)));
  int percent = std::min(99, static_cast<int>(bar_.value() * 100));
  lb_progress.text("正在进入游戏　" + std::to_string(percent) + "%");
}
