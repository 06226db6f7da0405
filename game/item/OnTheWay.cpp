/*
 * Does a deed at once when no move is waiting for its answer, or else looks again after a
 * millisecond, until none is.
 */
#include "game/item/OnTheWay.h"

#include "engine/scene/Stage.h"
#include "game/item/ItemQuestions.h"
#include "game/item/TalismanQuestions.h"

bool isOneOnItsWay() {
  return waiting<MoveItem>() || waiting<ReplaceTalisman>() || waiting<SetGem>() || waiting<RemoveGem>();
}

void onceAllLie(const std::function<void()>& deed) {
  if (!isOneOnItsWay()) return deed();
  stage().steadyClock().after(model<ItemModel>(), 1ms, [deed] { onceAllLie(deed); });
}
