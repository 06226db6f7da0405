#pragma once

#include <array>
#include <string>

#include "engine/controls/Label.h"
#include "engine/scene/Image.h"

enum class ButtonLook { Up, Down, Hover, Disabled };

// Acts when it is released inside. A disabled one still takes touches, so that its tip can open.
class Button : public Control {
 public:
  explicit Button(std::string caption = {});

  void onTap(std::function<void()> tapped) { onTap(*this, std::move(tapped)); }
  void onTap(const Owner& owner, std::function<void()> tapped) { tapped_.add(owner, std::move(tapped)); }

  void tap();  // by code, with all that a finger's tap does: a disabled one stays as it is

  // Each look fills the button. One that is missing is replaced by Up, whose size the button has until
  // it is given another.
  void look(ButtonLook look, std::unique_ptr<Node> node);
  void look(ButtonLook look, Picture picture) {
    this->look(look, std::make_unique<Image>(std::move(picture)));
  }

  // A selected one shows this look while it is neither pressed nor disabled.
  bool selected() const { return selected_; }
  void selected(bool selected);
  void selectedLook(ButtonLook look);

  Label& caption();
  void caption(std::string text) {
    if (caption_ || !text.empty()) caption().text(std::move(text));
  }

  void silent(bool silent = true) { silent_ = silent; }  // without the theme's click

 protected:
  void left() override;
  void layOut() override;
  void draw(Painter& painter, const Look& look) override;

 private:
  void touched(const Touch& touch);
  bool follow(const Touch& touch);  // whether it ends in a tap
  void press(int finger);
  void click() const;
  ButtonLook currentLook() const;

  Node& skin_;
  std::array<Node*, 4> looks_{};
  Size natural_;  // of Up
  Label* caption_ = nullptr;
  Listeners<> tapped_;
  std::optional<int> finger_;
  bool down_ = false, hovered_ = false, selected_ = false, silent_ = false;
  ButtonLook selectedLook_ = ButtonLook::Hover;
};
