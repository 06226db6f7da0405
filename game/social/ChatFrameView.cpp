/*
 * Runs the chat: the lines, the field to write in, and the channel that is spoken on. speakOn sets
 * that channel and its label, whether it is called at the start, from the popup that offer builds,
 * or by SelectedSiLiao, and sendInput then speaks there. The private partner is kept in ChatModel
 * and not here; choosing another channel clears him, and so does left().
 */
#include "game/social/ChatFrameView.h"

#include <algorithm>

#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/core/Format.h"
#include "game/guide/DebugWords.h"
#include "game/main/MainButtons.h"
#include "game/ui/Badges.h"
#include "game/ui/InReach.h"
#include "game/ui/Modules.h"
#include "proto/Chat.h"

namespace {

constexpr Size FIELD{313, 38};
constexpr TextStyle NAME{.size = 16, .color = 0xFDFBBE, .bold = true};

struct Channel {
  int channel;
  const char* name;
};
constexpr Channel CHANNELS[] = {
    {ChatChannel::World, "世界"}, {ChatChannel::League, "同盟"}, {ChatChannel::Private, "私聊"}};

}  // namespace

ChatFrameView::ChatFrameView(ChatPlace place)
    : View(UI_NAME),
      lines_(con_list.add<NewsListView>(place == ChatPlace::Alone ? Links::Act : Links::Rest)),
      input_(add<TextInput>(FIELD.width, FIELD.height, TextStyle{.size = 15})),
      nameIcon_(con_name.add<Label>("", NAME)) {
  constexpr size_t LONGEST = 30;
  input_.position(img_shuruwenben.x(), img_shuruwenben.y() - 6);
  input_.name("txt_input");
  input_.limit(LONGEST, 2 * LONGEST);
  input_.prompt("点此输入文字");
  // Only its place is wanted, which the field has taken over above.
  img_shuruwenben.visible(false);
  nameIcon_.name("lb_name");

  const bool isAlone = place == ChatPlace::Alone;
  lines_.size(window_.width, window_.height);
  btn_liaotianbutton.visible(isAlone);
  btn_liaotianbutton.enabled(false);  // that is here
  btn_haoyoubutton.visible(isAlone && isRoomOpen(HAILFELLOW.name));
  btn_haoyoubutton.onTap([] {
    close(CHAT);
    open(HAILFELLOW);
  });

  btn_fasongbutton.onTap([this] { sendInput(); });
  onEnter(input_, [this] { sendInput(); });
  img_shousuo.cursor(HAND);
  img_shousuo.onTouch([this](const Touch& touch) {
    // The same touch makes the popup remove itself, so at the tap it would look as if none had
    // been open. Without this note, a tap meant to close the popup would open it again.
    if (touch.phase == Phase::Began) wasOpen_ = static_cast<bool>(popup_);
  });
  onTap(img_shousuo, [this](Touch&) {
    if (!wasOpen_) offer();
  });

  on<SelectedSiLiao>([this](auto&) { speakOn(ChatChannel::Private); });
  // Opening the chat counts as hearing everything, and the badge is refreshed after the count is
  // cleared.
  model<ChatModel>().unheard = 0;
  refreshBadge(CHAT);
  speakOn(model<ChatModel>().siLiao ? ChatChannel::Private : ChatChannel::World);
}

// Whoever reads the newest line goes on with it.
void ChatFrameView::leaveRoom(float above) {
  // Asked before the list gets its new size, since that moves the end.
  const bool isAtEnd = lines_.scrolled().y >= lines_.farthest().y;
  lines_.y(above);
  lines_.size(window_.width, window_.height - above);
  if (isAtEnd) lines_.scrollToRow(lines_.count() - 1);
}

void ChatFrameView::left() { model<ChatModel>().siLiao.reset(); }

// The channels beside the one that he speaks on, until the next touch.
void ChatFrameView::offer() {
  constexpr float PITCH = 31, WIDTH = 103, EDGE = 4, HEIGHT = 30;
  Node& popup = con_popup.add();
  popup_ = popup;
  Node& paper = popup.adopt(makePicture("img_shijiekuang", "UIResCommonMobile"));
  paper.touchable(false);
  float y = EDGE;
  for (const Channel& each : CHANNELS) {
    if (each.channel == channel_) continue;
    Button& button = popup.adopt(makeButton("btn_1hliangdibutton", "UIResCommonMobile"));
    button.position(EDGE, y);
    button.size(WIDTH - 2 * EDGE, HEIGHT);
    button.caption().style(NAME);
    button.caption(each.name);
    button.onTouch([this, channel = each.channel](const Touch& touch) {
      // It acts when the touch begins, as the popup goes at that moment and a tap would come too
      // late.
      if (touch.phase != Phase::Began) return;
      // The partner is forgotten here, so that a later return to the private channel shows its own
      // name and not his.
      if (channel != ChatChannel::Private) model<ChatModel>().siLiao.reset();
      speakOn(channel);
    });
    y += PITCH;
  }
  // Two of the three channels are offered, at 4 and 35, so y ends at 66 and the paper is 67 high.
  paper.size(WIDTH, y + 1);
  // Its lower edge lies on the origin of con_popup, so it opens upwards.
  popup.y(-popup.height());
  stage().onTouch(popup, [&popup](const Touch& touch) {
    if (touch.phase == Phase::Began) popup.remove();
  });
}

void ChatFrameView::speakOn(int channel) {
  channel_ = channel;
  const auto& partner = model<ChatModel>().siLiao;
  const bool isToOne = channel == ChatChannel::Private && partner;
  // The full size comes back first, as a long name before may have made the font smaller.
  nameIcon_.style(NAME);
  // The channel has to be one of CHANNELS, because its name is looked up there.
  nameIcon_.text(isToOne ? partner->name : std::ranges::find(CHANNELS, channel, &Channel::channel)->name);
  const float room = roomForName_;
  // A name 100 wide in a room of 80 goes from size 16 to 12, which is 12.8 rounded down so that it
  // fits.
  if (nameIcon_.width() > room) nameIcon_.fontSize(std::floor(NAME.size * room / nameIcon_.width()));
  nameIcon_.position(std::round((room - nameIcon_.width()) / 2),
                     std::round((con_name.height() - nameIcon_.height()) / 2));
}

void ChatFrameView::sendInput() {
  const std::string words = trim(input_.text());
  if (words.empty()) return;
  // Words that obey has an answer to are not sent; the answer takes their place in the field.
  if (const auto answer = obey(words)) return input_.text(*answer);
  speak(*this, channel_, words, [this, words] {
    // The field is cleared only if it still holds what was sent, so that words typed in the
    // meantime stay.
    if (trim(input_.text()) == words) input_.text("");
  });
}
