#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Events.h"
#include "engine/render/Painter.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Input.h"

// Everything on the screen, and everything that listens or waits, is a node. A parent owns its children.
class Node : public Owner {
 public:
  Node();
  ~Node() override;

  // The family. New children lie on top of the others.
  template <class T = Node, class... Args>
  T& add(Args&&... args) {
    return adopt(std::make_unique<T>(std::forward<Args>(args)...));
  }
  template <class T>
  T& adopt(std::unique_ptr<T> child, int index = TOP) {
    T& added = *child;
    insert(std::move(child), index);
    return added;
  }
  // Ends at once, freed after the step. One that is removed before it was added never gets on the stage.
  void remove();
  [[nodiscard]] std::unique_ptr<Node> takeOff();  // alive, to be adopted again later
  void moveTo(Node& parent, int index = TOP);     // without leaving the stage in between
  void removeChildren();

  Node* parent() const { return parent_; }
  int children() const { return static_cast<int>(children_.size()); }
  Node& child(int index) const { return *children_[static_cast<size_t>(index)]; }
  Node* find(std::string_view name) const;  // the first below this one, depth first
  int index() const;
  void index(int index);
  void raise() { index(TOP); }
  bool holds(const Node& other) const;  // itself included
  const std::string& name() const;
  void name(std::string name);

  // Place and looks.
  float x() const { return x_; }
  float y() const { return y_; }
  void x(float x) { position(x, y_); }
  void y(float y) { position(x_, y); }
  void position(float x, float y);
  Point position() const { return {x_, y_}; }
  void pivot(float x, float y);  // this point of its own lies at its position, and it turns around it
  Point pivot() const { return {pivotX_, pivotY_}; }
  float scaleX() const { return scaleX_; }
  float scaleY() const { return scaleY_; }
  void scale(float both) { scale(both, both); }
  void scale(float x, float y);  // negative mirrors
  void scaleX(float x) { scale(x, scaleY_); }
  void scaleY(float y) { scale(scaleX_, y); }
  float rotation() const { return rotation_; }
  void rotation(float radians);
  float alpha() const { return alpha_; }
  void alpha(float alpha);
  Color tint() const { return tint_; }
  void tint(Color tint);  // multiplies the colours of everything below
  bool visible() const { return visible_; }
  void visible(bool visible);
  bool touchable() const { return touchable_; }
  void touchable(bool touchable) { touchable_ = touchable; }
  // Cuts drawing and touches, in its own space. What is drawn fades towards the edges, over these widths.
  void clip(std::optional<Rect> area, const Padding& fading = {});
  float light() const;
  void light(float light);  // −1 black, 1 white

  // The size as its parent sees it. Setting it scales, unless the node knows better (fitWidth).
  float width() const { return bounds().width; }
  float height() const { return bounds().height; }
  void width(float width) { fitWidth(width); }
  void height(float height) { fitHeight(height); }
  Size size() const {
    const Rect all = bounds();
    return {all.width, all.height};
  }
  void size(Size size) {
    fitWidth(size.width);
    fitHeight(size.height);
  }
  void size(float width, float height) { size({width, height}); }
  Rect bounds() const;  // in the parent's space
  Rect bounds(const Node& space) const;
  // What it covers in its own space, with its children, hidden ones too; none for an empty node.
  virtual std::optional<Rect> extent() const;

  const Matrix& matrix() const;  // from its own space to the parent's
  Matrix toStage() const;
  Point toStage(Point own) const { return toStage() * own; }
  Point fromStage(Point onStage) const { return toStage().inverse() * onStage; }

  // Life on the stage. The hooks reach a whole subtree, parents first, inside the call that does it.
  bool onStage() const { return onStage_; }
  bool shown() const;  // on the stage, and neither it nor a parent is hidden; something may lie over it
  void onEntered(const Owner& owner, std::function<void()> entered);
  void onLeft(const Owner& owner, std::function<void()> left);

  // Touches on this node and on what lies in it.
  void onTouch(const Owner& owner, std::function<void(Touch&)> touched);
  void onTouch(std::function<void(Touch&)> touched) { onTouch(*this, std::move(touched)); }
  bool hearsTouches() const;
  virtual Node* hit(Point own);  // the innermost node that takes a touch there

  // What a mouse looks like over it: HAND, or a picture's file. Nothing said, its parent decides.
  const std::string& cursor() const;
  void cursor(std::string name);

  // On the display clock, until this node ends.
  void after(milliseconds delay, std::function<void()> done);
  void every(milliseconds interval, std::function<void()> tick);
  void onFrame(std::function<void()> frame);
  void nextFrame(std::function<void()> then) { after(0ms, std::move(then)); }

  template <class Event, class Function>
  void on(Function function) {
    ::on<Event>(*this, std::function<void(const Event&)>(std::move(function)));
  }

  // Asks for layOut() at the end of this step, however often it was changed; settle() has it done now.
  void layOutLater();
  void settle() const;

  void render(Painter& painter, const Look& inherited);

 protected:
  virtual void entered() {}
  virtual void left() {}
  virtual void draw(Painter&, const Look&) {}              // itself, below its children
  virtual std::optional<Rect> area() const { return {}; }  // what it covers itself
  // Where it hides what lies below it. Below one that hides the whole stage nothing is drawn.
  virtual std::optional<Rect> opaque() const { return {}; }
  virtual void fitWidth(float width);
  virtual void fitHeight(float height);
  virtual void layOut() {}
  virtual void renderContent(Painter& painter, const Look& look);  // itself and its children
  void redraw() const;  // says that the next picture differs from the last, if it can be seen at all

 private:
  static constexpr int TOP = -1;
  friend class Stage;
  friend bool takeRedraw();

  struct Extras;  // what few nodes have
  Extras& extras();
  void insert(std::unique_ptr<Node> child, int index);
  std::unique_ptr<Node> detach();
  void endAll();
  std::vector<Callback<Touch&>> touchListeners() const;
  void enter();
  void leave();
  void visitChildren(void (Node::*visit)(), bool onStage);
  template <class T>
  bool changes(T& member, const T& value);
  bool isHidden() const;
  bool hidesStage() const;
  bool lookForCover(bool isCovered);

  Node* parent_ = nullptr;
  std::vector<std::unique_ptr<Node>> children_;
  std::unique_ptr<Extras> extras_;
  float x_ = 0, y_ = 0, pivotX_ = 0, pivotY_ = 0, scaleX_ = 1, scaleY_ = 1, rotation_ = 0, alpha_ = 1;
  Color tint_ = WHITE;
  bool visible_ = true, touchable_ = true, onStage_ = false;
  bool covered_ = false;  // by something that hides the whole stage
  mutable bool unlaid_ = false;
  mutable bool matrixIsOld_ = false;
  mutable Matrix matrix_;
};

void redraw();  // whatever has changed
