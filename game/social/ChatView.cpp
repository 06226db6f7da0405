// The chat: what is said, on which channels, and where the player speaks himself.

#include "engine/controls/TickBox.h"
#include "engine/scene/Gestures.h"
#include "game/social/ChatFrameView.h"
#include "game/ui/Anchors.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Modules.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Chat.h"

namespace {

// Whether the player sees a channel. All of it takes the tap, not the box alone.
class ChatTypeItem : public Control {
 public:
  // The box starts ticked and the model is told to show the channel, so the two agree from the
  // start. A channel hidden before is therefore shown again whenever the window is built.
  ChatTypeItem(int channel, std::unique_ptr<Node> paper, std::unique_ptr<Node> name) {
    Node& base = adopt(std::move(paper));
    size(base.size());
    const float middle = base.height() / 2;
    Node& words = adopt(std::move(name));
    words.position(50, middle - words.height() / 2);
    TickBox& selectedImg = add<TickBox>(true);
    selectedImg.position(18, middle - selectedImg.height() / 2);
    // The box would otherwise take the tap itself; this way the handler of the whole item does the
    // ticking.
    selectedImg.touchable(false);
    model<ChatModel>().addChatType(channel);
    onTap(*this, [&selectedImg, channel](Touch&) {
      selectedImg.ticked(!selectedImg.ticked());
      ChatModel& chat = model<ChatModel>();
      // The box has been switched by now, so its new state decides what the model is told.
      selectedImg.ticked() ? chat.addChatType(channel) : chat.removeChatType(channel);
    });
  }
};

class MainChatUIView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIChat";
  ELEMENT(Node, con_1);

 public:
  MainChatUIView() : UIPanelBase(UI_NAME) {
    constexpr float TOP = 76, PITCH = 62;
    constexpr std::pair<int, const char*> TABS[] = {{ChatChannel::World, "img_shijie"},
                                                    {ChatChannel::League, "img_tongmeng"},
                                                    {ChatChannel::Private, "img_siliao"},
                                                    {ChatChannel::System, "img_xitong"}};
    con_1.add<ChatFrameView>(ChatPlace::Alone);
    float y = TOP;
    // Each row takes spare paper and a name picture of its own, as the item adopts both. The rows
    // stand at 76, 138, 200 and 262.
    for (const auto& [channel, name] : TABS) {
      con_1.add<ChatTypeItem>(channel, spare("img_xiaomoji"), spare(name)).position(8, y);
      y += PITCH;
    }
  }

 private:
  // The leading colons reach the free function; without them the name would find this method,
  // which takes no argument.
  void close() override { ::close(CHAT); }
};

// Both layouts are named because the window also builds a ChatFrameView, which has its own.
const ModuleSpec chat = module<MainChatUIView>(CHAT, {.layouts = {"UIChat", "UIChatFrame"}});

}  // namespace
