/*
 * Shows one war soul with its icon, level and tip, and plays an effect when it gains experience.
 * level_ and exp_ remember what the item has counted so far: refresh() takes them from the model,
 * and applyUpdate() moves them on and returns the difference as experience. The tip reads the
 * model when it is built, and tells either the next value or what wakes the soul.
 */
#include "game/growth/DanceSoulItem.h"

#include <cmath>
#include <tuple>

#include "engine/scene/Stage.h"
#include "engine/scene/Tween.h"
#include "game/core/Language.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Effects.h"
#include "game/ui/NameColor.h"
#include "game/ui/PictureTip.h"
#include "game/ui/ToolTip.h"
#include "proto/Souls.h"

namespace {

constexpr Color ACTIVE = 0xFFF192, ASLEEP = 0xA3A3A3;

const char* iconOf(int id) {
  constexpr std::array ICONS = {"TiWuHun.jpg",  "DiWuHun.jpg", "YuWuHun.jpg",  "MinWuHun.jpg",
                                "MeiWuHun.jpg", "LiWuHun.jpg", "ZhiWuHun.jpg", "YongWuHun.jpg"};
  // Ids run from 1 to 8. at() throws for others, also for 0, which wraps round to a huge index.
  return ICONS.at(static_cast<size_t>(id) - 1);
}

// Rates are shown in percent, all else to a thousandth. What was added up may lie a hair below.
LangValue valueOf(const DanceSoulTypeVo& soul, int thousandths) {
  if (soul.id != WarSoul::Crit && soul.id != WarSoul::NoCrit) return {"value", thousandths / 1000.};
  // 125 thousandths read "12.5%"; for the other souls 1250 become 1.25.
  return {"value", std::to_string(thousandths / 10) + "." + std::to_string(thousandths % 10) + "%"};
}
// The small addend lifts 299.9999999 to 300 before floor() would make it 299.
int thousandthsOf(double value) { return static_cast<int>(std::floor(value * 1000 + 1e-6)); }

// What a soul gives, or what wakes it.
class DanceSoulTip : public PictureTip {
 public:
  explicit DanceSoulTip(int id) : PictureTip(260) {
    const DanceSoulTypeVo& soul = *model<DanceSoulModel>().getVo(id);
    head(soul.name, CAPTION, iconOf(id), "ImageIcon");
    if (soul.lv > 0) write(lang("danceSoul_lv", {{"value", soul.lv}}), CAPTION);
    const int value = thousandthsOf(soul.value);
    tell("danceSoul_value", soul, value);
    skip(8);
    // Current value and growth are cut to thousandths separately and then added, so the tip's two
    // values differ by exactly the growth it counts with.
    soul.lv > 0 ? tellOfNext(soul, value + thousandthsOf(soul.grow)) : tellOfCondition(id);
  }

 private:
  void tell(const char* text, const DanceSoulTypeVo& soul, int value) {
    write(lang(text, {{"name", lang("danceSoul_good" + std::to_string(soul.type))}, valueOf(soul, value)}),
          GROWS);
  }

  void tellOfNext(const DanceSoulTypeVo& soul, int value) {
    const int needed = getLvReq(soul.lv);
    // No requirement above 0 means that the soul can't rise further.
    if (needed <= 0) {
      write(lang("danceSoul_fullLv"), WHITE);
      return;
    }
    tell("danceSoul_nextValue", soul, value);
    write(lang("danceSoul_exp", {{"value", soul.exp}, {"next", needed}}), WHITE);
  }

  void tellOfCondition(int id) {
    write(lang("danceSoul_condition"), WHITE);
    // The condition is stored with the soul that wakes another: {3, 10} on a soul means that it
    // wakes soul 3 on reaching level 10.
    for (const DanceSoulTypeVo& waker : model<DanceSoulModel>().getVos())
      if (waker.condition.size() == 2 && waker.condition[0] == id) {
        write(lang("danceSoul_requireLevel", {{"type", waker.name}, {"value", waker.condition[1]}}), LACKING);
        return;
      }
    write(lang("danceSoul_first"), LACKING);
  }
};

}  // namespace

DanceSoulItem::DanceSoulItem(int id) : View(UI_NAME), id_(id) {
  lb_text.outline();
  con_1.add<DisplayImageLoader>(iconOf(id), con_1.size());
  // Only one of the two is visible, depending on the level, so both need the tip.
  for (Node* touched : {&con_1, &img_1tubiaohui}) toolTipTouch(*touched, tip<DanceSoulTip>(id));
  refresh();
}

void DanceSoulItem::refresh() {
  const DanceSoulTypeVo& soul = *model<DanceSoulModel>().getVo(id_);
  level_ = soul.lv;
  exp_ = soul.exp;
  showState();
}

void DanceSoulItem::showState() {
  // The level shown comes from the model, not from level_, even when applyUpdate() calls this.
  const int level = model<DanceSoulModel>().getVo(id_)->lv;
  showIf(level > 0, {&img_liangqilai, &con_1});
  img_1tubiaohui.visible(level == 0);
  lb_text.text(level);
  lb_text.color(level > 0 ? ACTIVE : ASLEEP);
}

int DanceSoulItem::applyUpdate(const DanceSoulLvUp& update) {
  // Level is compared before experience, so level 4 with 10 is newer than level 3 with 50.
  if (std::tie(update.level, update.exp) <= std::tie(level_, exp_)) return 0;  // a refresh was faster
  // Has to be worked out before level_ and exp_ take the new values.
  const int gain = totalExp(update.level, update.exp) - totalExp(level_, exp_);
  const bool hasRisen = std::exchange(level_, update.level) != update.level;
  exp_ = update.exp;
  showState();
  if (hasRisen) {
    playOnce(addEffect(*this, LEVEL_UP_CLIP, stage().clock(), middle()));
  } else {
    pulse();
  }
  return gain;
}

// A short gleam. One that comes while it still glows begins there.
void DanceSoulItem::pulse() {
  constexpr float BRIGHT = 0.5f, SPEED = 3;
  // The time fits the way that is left, so the speed stays the same: from dark it takes 0.5 / 3,
  // about 0.17 s, and from 0.2 only 0.1 s.
  tween(*this, (BRIGHT - light()) / SPEED * 1s).light(BRIGHT).then([this] {
    tween(*this, BRIGHT / SPEED * 1s).light(0);
  });
}
