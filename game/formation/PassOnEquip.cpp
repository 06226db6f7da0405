/*
 * Hands a hero's equipment to another hero, or into the bags, and tells the asker how it ended.
 * The exchange is a coroutine that asks again after a lost connection, once the player is logged
 * in anew. What a hero wears is reckoned as if the wishes still under way were already fulfilled,
 * so one wish can build on another.
 */
#include "game/formation/PassOnEquip.h"

#include <algorithm>
#include <ranges>
#include <vector>

#include "engine/scene/Sequence.h"
#include "game/formation/LineUpDraft.h"
#include "game/hero/HeroModel.h"
#include "game/item/ItemModel.h"
#include "game/player/UserModel.h"
#include "game/ui/MainView.h"

namespace {

// Who wears now what will then be his.
int wearerFor(int hero) {
  // Each wish swaps two heroes, so undoing them from the last to the first leads to today's
  // wearer. With A's things going to B and then B's to C, C leads to B and B to A. Once it comes
  // to 0 nobody wears them.
  const std::vector<PassOnEquip> passed = onTheirWay<PassOnEquip>();
  for (const auto& [to, from] : passed | std::views::reverse)
    if (hero > 0 && (hero == to || hero == from)) hero = hero == to ? from : to;
  return hero;
}

std::vector<int> wornBy(int hero) {
  std::vector<int> things;
  if (hero > 0)
    for (const ItemVo* item : model<ItemModel>().getHeroItemList(hero)) things.push_back(item->signalId);
  return things;
}

bool hasArrived(const std::vector<int>& things, int to) {
  // One thing found in its new place is enough. With nothing worn this is false, so a lost wish is
  // asked again.
  return std::ranges::any_of(things, [to](int signalId) {
    const ItemVo* item = model<ItemModel>().getItem(signalId);
    return item && (to ? item->containerId == to : !model<HeroModel>().getHeroVo(item->containerId));
  });
}

bool isAsked(const PassOnEquip& wish) {
  return std::ranges::any_of(onTheirWay<PassOnEquip>(), [&](const PassOnEquip& other) {
    return other.to == wish.to && other.from == wish.from;
  });
}

// Whoever changes his mind and back again waits for the first answer: the same question twice at once would
// be one.
Sequence pass(PassOnEquip wish, int formation, int source, Callback<Ending> ended) {
  while (isAsked(wish)) co_await heard<Ended<PassOnEquip>>();
  // Noted before asking: once the things have moved, this wearer no longer leads to them.
  const std::vector<int> things = wornBy(wearerFor(wish.from));
  Ending how = Ending::Lost;
  while (how == Ending::Lost) {
    const int login = model<UserModel>().logins;
    how = co_await Wait<Ending>([&wish](const Owner& wait, auto go) { ask(wait, wish, go); });
    if (how == Ending::Lost)
      while (login == model<UserModel>().logins || !model<UserModel>().isLoginComplete)
        co_await heard<LoginComplete>();
    const bool isUnsaid = how == Ending::Lost || how == Ending::Late;
    // Without an answer the wish may still have been carried out, so the items themselves are
    // consulted before it is repeated.
    if (isUnsaid && hasArrived(things, wish.to)) how = Ending::Answered;
  }
  if (how == Ending::Answered) saveSuccessor(formation, wish.from, wish.to, source);
  ended(how);
}

}  // namespace

size_t thingsOf(int hero) { return wornBy(wearerFor(hero)).size(); }

void passOn(const Owner& asker, const PassOnEquip& wish, int formation, int source,
            std::function<void(Ending)> ended) {
  play(mainView(), pass(wish, formation, source, {asker, std::move(ended)}));
}
