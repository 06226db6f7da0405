#pragma once

#include "engine/scene/Node.h"
#include "game/item/ItemVo.h"
#include "game/net/Questions.h"

class ItemSpot;

// What hangs from the finger.
struct LiftedItem {
  ItemVo item;
  ItemSpot& from;
};

// Where one thing of the player's lies to be seen, and is lifted off.
class ItemSpot : public Node {
 public:
  const ItemVo& place() const { return place_; }
  bool isEmpty() const { return place_.signalId < 0; }

  // What becomes of the thing where it was let go. It is not to be seen here until the server has decided.
  template <class Question>
  void send(const Question& question) {
    isSent_ = true;
    ask(*this, question, [this](Ending) {
      isSent_ = false;
      look();
    });
    look();
  }
  void send(const ItemVo& lifted, int container, int cell);  // there

 protected:
  enum class Lifts {
    AfterRest,  // in a list, which any other finger scrolls
    AtOnce
  };
  explicit ItemSpot(Lifts lifts);

  void put(const ItemVo& place);  // its signalId is -1 when nothing lies there
  bool isHeld() const { return isHeld_; }
  bool isAway() const { return isCarried_ || isSent_; }

  virtual void look() = 0;       // it is held, away or back
  virtual void lifted() {}       // now it hangs from the finger
  virtual void pointed(bool) {}  // a finger or the mouse is over it, or carries what was lifted off here

 private:
  void hold();
  void follow(const Touch& touch);
  void carryOff(const Touch& touch);
  void point(bool now);

  ItemVo place_{.signalId = -1};
  bool isHeld_ = false, isCarried_ = false, isSent_ = false, isPointed_ = false;
};
