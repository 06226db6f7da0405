#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/scene/Node.h"

// The root of all nodes, and the step that everything happens in. What a test drives by hand is this.
class Stage : public Node {
 public:
  static constexpr float BASE_WIDTH = 800, BASE_HEIGHT = 450;

  Stage();
  ~Stage() override;

  // 800 wide or 450 high, whichever fits; the other side grows.
  void screen(int pixelWidth, int pixelHeight);
  void onResize(const Owner& owner, std::function<void()> resized) {
    resized_.add(owner, std::move(resized));
  }
  void announceSize() { resized_.call(); }

  Node& root() { return *root_; }      // the screens; what is put on the stage itself lies above them
  Node& system() { return *system_; }  // above everything; its touches reach nobody else

  Clock& clock() { return clock_; }              // for all that moves; stands still in the background
  Clock& steadyClock() { return steadyClock_; }  // goes on

  // One sixtieth of a second: network, timers, frame listeners, animations, layout.
  void step();
  void steps(int count);
  void pass(milliseconds time);  // as many steps as fit

  void background(bool away);
  bool inBackground() const { return !clock_.running(); }

  // Input.
  Node* hit(Point at) override;
  void touch(int finger, Phase phase, Point at);
  void roll(float notches, Point at);  // the mouse's wheel
  void takeOver(int finger,
                Node& by);        // from here on only this node hears of it; everybody else gets Cancelled
  std::string cursorNow() const;  // what the node below the mouse asks for
  void key(const KeyPress& key);
  void onKey(const Owner& owner, std::function<void(const KeyPress&)> pressed) {
    keys_.add(owner, std::move(pressed));
  }
  void focus(Node& node, Typist& typist);
  void dropFocus();
  Typist* typist() const { return typing_ ? typist_ : nullptr; }
  const Node* focusedNode() const { return typing_.get(); }

  void paint(Painter& painter, int pixelWidth, int pixelHeight);

 private:
  friend class Node;
  struct Finger {
    std::vector<Ref<Node>> path;  // from the node where it began up to the stage
    Ref<Node> taker;
    bool taken = false;  // then nobody else hears of it, even when the taker has ended
    Touch touch;
    bool moved = false;  // since the last step
  };
  void bury(std::unique_ptr<Node> node);
  std::optional<Rect> area() const override { return Rect{0, 0, size_.width, size_.height}; }
  std::optional<Rect> extent() const override { return area(); }
  std::vector<Ref<Node>> pathTo(Point at);
  void deliver(Touch& touch, const std::vector<Ref<Node>>& path);
  void hover(Touch touch);
  void rest();
  void layOutAll();

  Clock clock_, steadyClock_;
  std::unique_ptr<Node> system_;
  Node* root_;
  Size size_{BASE_WIDTH, BASE_HEIGHT};
  std::map<int, Finger> fingers_;
  std::vector<Ref<Node>> hovered_;
  Listeners<> resized_;
  Listeners<const KeyPress&> keys_;
  std::vector<Ref<Node>> unlaid_;
  std::vector<std::unique_ptr<Node>> buried_;  // freed after the step
  Ref<Node> typing_;
  Typist* typist_ = nullptr;
};

Stage& stage();     // the one there is
bool takeRedraw();  // whether anything changed since it was last asked
