#include "game/item/ItemSpot.h"

#include "engine/scene/Drag.h"
#include "engine/scene/Gestures.h"
#include "game/award/ItemIcon.h"
#include "game/item/Bags.h"
#include "game/item/ItemFace.h"
#include "game/item/ItemModel.h"
#include "game/item/ItemQuestions.h"
#include "game/item/OnTheWay.h"

namespace {

constexpr auto REST = 166ms;  // ten steps
constexpr float SLIP = 6;     // of a finger that taps

bool isSameThing(const ItemVo& one, const ItemVo& other) {
  return one.signalId == other.signalId && one.containerId == other.containerId &&
         one.containerIndex == other.containerIndex;
}

}  // namespace

ItemSpot::ItemSpot(Lifts lifts) {
  if (lifts == Lifts::AfterRest) onHold(*this, REST, [this] { hold(); });
  onTouch([this, lifts](const Touch& touch) {
    const bool slips = (touch.at - touch.began).length() > SLIP;
    if (lifts == Lifts::AtOnce && touch.phase == Phase::Moved && slips) hold();
    follow(touch);
  });
}

// What an answer tells anew of a thing that is being carried leaves it on the finger.
void ItemSpot::put(const ItemVo& place) {
  if (!isSameThing(place, place_)) isHeld_ = isCarried_ = isSent_ = false;
  place_ = place;
}

void ItemSpot::hold() {
  isHeld_ = !isEmpty() && !isAway();
  look();
}

void ItemSpot::follow(const Touch& touch) {
  const bool ends =
      touch.phase == Phase::Ended || touch.phase == Phase::Cancelled || touch.phase == Phase::Left;
  const bool leaves = touch.phase == Phase::Moved && !isOneOnItsWay();
  if (isHeld_ && (leaves || ends)) {
    isHeld_ = false;
    if (leaves) carryOff(touch);
    look();
  }
  point(!ends || isCarried_);
}

void ItemSpot::carryOff(const Touch& touch) {
  isCarried_ = true;
  lifted();
  auto picture = makeIcon(EasyGet::getItem(place_), {ItemFace::PICTURE, ItemFace::PICTURE});
  picture->position(-25, -50);  // above the finger, to be seen
  drag(*this, touch, LiftedItem{place_, *this}, std::move(picture), [this](bool) {
    isCarried_ = false;
    point(false);
    look();
  });
}

void ItemSpot::point(bool now) {
  if (std::exchange(isPointed_, now) != now) pointed(now);
}

// The thing may have moved while it was carried. What a hero takes off is not to be exchanged for something
// that comes into the free cell meanwhile.
void ItemSpot::send(const ItemVo& lifted, int container, int cell) {
  const ItemModel& items = model<ItemModel>();
  const bool isTakenOff = container == bagFor(lifted) && lifted.containerId != container;
  const bool isFree = isTakenOff && items.getCell(container, cell).signalId < 0;
  if (const ItemVo* now = items.getItem(lifted.signalId))
    send(MoveItem{now->containerId, now->containerIndex, container, cell, isFree});
}
