#include "game/app/EntryView.h"

#include "game/core/Language.h"
#include "game/ui/Anchors.h"

EntryView::EntryView() : View(UI_NAME), bar_(add<ProgressBar>(img_jindutiao, img_jindudi)) {
  anchor(*this, Anchor::Center);
  constexpr int TIPS = 10;
  lb_notice.text(lang("battle_loading_" + std::to_string(rand() % TIPS)));
  progress(0);
}

void EntryView::progress(float share) {
  bar_.value(std::max(bar_.value(), share));
  int percent = std::min(99, static_cast<int>(bar_.value() * 100));
  lb_progress.text("正在进入游戏　" + std::to_string(percent) + "%");
}

void EntryView::fail(const std::string& why) {
  lb_progress.text("游戏无法开始");
  lb_notice.text(why);
  lb_notice.color(0xFF9A70);
}
