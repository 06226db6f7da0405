#pragma once

#include "game/ui/HBox.h"

struct Notice;

// Small icons in a row, each for news that wait until the player looks at them: a line in NoticeIcons.cpp.
class NoticeIcons : public HBox {
 public:
  NoticeIcons();

 private:
  void announce(const Notice& notice);
  void slideIn(const Notice& notice);
  void dismissRead();
};
