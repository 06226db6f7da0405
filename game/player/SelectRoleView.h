#pragma once

#include "engine/controls/TextInput.h"
#include "game/player/UserModel.h"
#include "game/ui/View.h"

// The first screen of a new player: an intro, then the choice of a man or a woman and a name.

// Columns of text that appear from the right, a line at a time. After six seconds a touch goes on.
class SelectRoleShowTextView : public View {
  static constexpr auto UI_NAME = "UISelectRoleShowText";
  ELEMENT(Node, img_skip);

 public:
  explicit SelectRoleShowTextView(std::function<void()> seen);

 private:
  void reveal();

  std::vector<Node*> columns_;
  float line_ = 0;  // how far the writing has come, through all columns
  std::function<void()> seen_;
};

// Mountains that pass by, and arrows that fly over them.
class SelectRoleMapView : public Node {
 public:
  SelectRoleMapView();

 private:
  struct Arrow {
    Clip* clip;
    Point speed;
  };
  void fit();
  void frame();
  void shoot();

  Image* maps_[2];
  std::vector<Arrow> arrows_;
};

class SelectRoleMainUIView : public View {
  static constexpr auto UI_NAME = "UISelectRole";
  ELEMENT(Node, con_man);
  ELEMENT(Node, con_woman);
  ELEMENT(Button, btn_man);
  ELEMENT(Button, btn_woman);
  ELEMENT(Node, con_input);
  ELEMENT(Button, btn_randomName);
  ELEMENT(Button, btn_go);

 public:
  SelectRoleMainUIView();

 private:
  struct Figure {
    Node& body;
    float y;            // where it stands
    std::string drawn;  // the name drawn last for this sex
  };
  void choose(bool man);
  void drawName();
  void keepName(bool focused);
  void go();
  void leave();
  Figure& chosen() { return isMan_ ? man_ : woman_; }

  TextInput& txt_name_;
  Figure man_, woman_;
  bool isMan_ = false;
  bool showsDrawnName_ = true;
  std::string nameAtFocus_;
};

class SelectRoleView : public Node {
 public:
  SelectRoleView();

 private:
  void handOver();
  Ref<Node> intro_;
};
