#pragma once

#include "game/core/Table.h"

// A lasting state of a hero. The place in the table chooses the icon.
struct BufferInfo : Row {
  static constexpr auto TABLE = "buff";
  static constexpr bool AS_IN_FILE = true;
  int buffId = column("buffId");
  int buffType = column("buffType");
  std::string buffRule = column("buffRule");      // "0": takes the place of one of the same type
  std::string buffMovUrl = column("buffMovUrl");  // clip while it lasts
  std::string buffCleanUrl = column("buffCleanUrl");
  int position = column("position");  // clips: 1 at the head, 2 at the body
  // Our server's alone:
  int value = column("value");  // how much it changes, mostly in percent
  int turns = column("turns");  // of its bearer, through which it lasts
};

// The clips that a battle may need.
inline std::vector<std::string> getBufferMovUrl() {
  std::vector<std::string> clips;
  for (const BufferInfo& buff : table<BufferInfo>())
    for (const std::string& clip : {buff.buffMovUrl, buff.buffCleanUrl})
      if (!clip.empty()) clips.push_back(clip);
  return clips;
}
