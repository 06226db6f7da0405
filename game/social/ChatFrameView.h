#pragma once

#include "engine/controls/TextInput.h"
#include "game/social/NewsListView.h"
#include "game/ui/View.h"

enum class ChatPlace { Alone, BesideFriends };  // where links rest

// The lines of the chat, and where the player writes: to all, to his league, or to one whom he has chosen.
class ChatFrameView : public View {
  static constexpr auto UI_NAME = "UIChatFrame";
  ELEMENT(Button, btn_liaotianbutton);
  ELEMENT(Button, btn_haoyoubutton);
  ELEMENT(Button, btn_fasongbutton);
  ELEMENT(Node, img_shousuo);
  ELEMENT(Node, img_shuruwenben);
  ELEMENT(Node, img_xibiank);
  ELEMENT(Node, con_list);
  ELEMENT(Node, con_name);
  ELEMENT(Node, con_popup);

 public:
  explicit ChatFrameView(ChatPlace place);
  void leaveRoom(float above);  // the lines

 protected:
  void left() override;

 private:
  void offer();
  void speakOn(int channel);
  void sendInput();

  const float roomForName_ = con_name.width();
  const Size window_ = con_list.size();
  NewsListView& lines_;
  TextInput& input_;
  Label& nameIcon_;
  int channel_ = 0;       // ChatChannel::…
  Ref<Node> popup_;       // the other channels
  bool wasOpen_ = false;  // when the finger came down
};
