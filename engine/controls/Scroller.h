#pragma once

#include "engine/controls/Glide.h"
#include "engine/controls/ScrollBar.h"
#include "engine/scene/Tween.h"

// Shows a part of its content, which the player drags, throws and rolls. Where it was given no width or
// height, it is as large as the content.
class Scroller : public Control {
 public:
  Scroller();

  Node& content() { return content_; }  // whatever scrolls goes in here

  // Which way it scrolls while the content is larger: down, unless told.
  void vertical(bool scrolls);
  void horizontal(bool scrolls);

  // How far the content has moved to the left and up, and how far it can.
  Point scrolled() const;
  Point farthest();
  void scrollTo(Point to, milliseconds time = 0ms);
  void stop();  // also lets go of the finger
  bool isHeld() const { return finger_.has_value(); }
  // It comes to rest on multiples of these, where they are not 0: on whole pages, on whole things.
  void steps(Size steps) { steps_ = steps; }

  // A thin bar floats over the content, brightly while that moves, or stays beside it. With a full one beside
  // it the content is not dragged.
  void thinBar(bool stays = false);
  void fullBar();
  void fullBar(ScrollBarParts parts);
  void noBar();

 protected:
  // How large the content is, seen through a window of that size. 0: the window takes what it gets.
  virtual Size measure(Size window);
  virtual void tapped(const Touch&) {}  // a touch ended without scrolling
  Size window() const { return window_; }
  Point limit() const;    // how far it can scroll, as of the last layout
  Rect seen() const;      // of the content
  void stand(Point at) {  // for layOut(): the others scroll
    x_.put(at.x);
    y_.put(at.y);
  }

  void cutOff();  // when the content has its place
  void layOut() override;
  void draw(Painter& painter, const Look& look) override;

 private:
  enum class Bar { None, Floating, Thin, Full };
  void setBar(Bar kind, std::unique_ptr<ScrollBar> bar);
  Size roomForBar() const;
  void layOutBar();
  void turnBar();

  void touched(Touch& touch);
  void grab(const Touch& touch);
  void drag(const Touch& touch);
  void letGo(const Touch& touch);
  void roll(Touch& touch);
  bool startsToScroll(const Touch& touch);
  Point reach();  // how far the player can scroll it; 0 where it stands still

  void put(Point at);
  void keepMoving();
  void restOnStep(Point aim);
  void frame();

  Node &pane_, &content_;  // the pane cuts off what is not seen
  Size window_, whole_, steps_;
  bool horizontal_ = false, vertical_ = true;
  Bar barKind_ = Bar::None;
  ScrollBar* bar_ = nullptr;
  bool upright_ = true;  // the bar, and what the scroller is mainly for

  Glide x_, y_;
  std::optional<int> finger_;
  bool dragging_ = false, gliding_ = false;
  std::optional<Lease> moving_;  // while it moves, and until a floating bar has faded
  Ref<Tween> journey_;
};
