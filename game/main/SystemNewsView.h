#pragma once

#include "engine/controls/Label.h"
#include "engine/scene/Tween.h"
#include "game/main/SystemNews.h"

// The strip near the top of the screen where the server's announcements scroll by, over the city and the
// maps. They wait while the player is elsewhere or anything lies above. The first main screen brings it, and
// it stays.
class SystemNewsView : public Node {
 public:
  static void showAlways();

  SystemNewsView();

 private:
  static constexpr int REST = 3;

  void tick();
  int due() const;
  void forgetCurrent();
  void scroll();
  void comeLater();
  bool repeats() const { return current_->interval && current_->expire; }

  Label& words_;
  std::optional<SystemNewsVo> current_;  // that scrolls, or did last
  int seconds_ = 0;                      // of quiet
  bool scrolls_ = false;
  Ref<Tween> crossing_;  // until its last word has gone by
};

bool isNewsInSight();
