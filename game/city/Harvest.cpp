/*
 * Sends what the player asks of a building and tells him how it ended. produce() and buyYield()
 * are answered in the main view, harvest() and bringIn() on the stage, so none of them needs the
 * panel that called. A harvest reports through Harvested, with amount 0 when nothing was brought
 * in, and a listener can wait for that event to free the building. Only the granary has a limit;
 * other yields are taken whole.
 */
#include "game/city/Harvest.h"

#include <algorithm>

#include "game/city/Yield.h"
#include "game/core/Language.h"
#include "game/economy/ProduceModel.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"
#include "game/ui/SmallPanel.h"
#include "proto/Buildings.h"

namespace {

struct HarvestBuilding {
  int building;
  auto message() const { return request(Ask::Harvest, {building}); }
  bool isAnswer(const msg::BuildingResMsg&) const { return true; }
};

int roomInGranary() { return static_cast<int>(UserVo::MAX_ANIMA - user().anima); }

// Our server answers before it gives the yield, and what he has bought meanwhile may have taken the room.
// Others may give the yield first.
void bringIn(int building, int amount) {
  // The room is noted before the question goes out, because a server that gives the yield first
  // has already filled the granary when the answer comes.
  ask(stage(), HarvestBuilding{building}, [building, amount, roomThen = roomInGranary()](Ending how) {
    if (how != Ending::Answered) return emit(Harvested{building, 0});
    const int room = hasOurRules() ? roomInGranary() : roomThen;
    // With an amount of 500 and room for 300, the event tells 300 and the panel says that the
    // granary is full. Other buildings keep the full 500.
    const int found = building == Building::Anima ? std::min(amount, room) : amount;
    emit(Harvested{building, found});
    if (found < amount) openSmallPanel(lang("award_fullAnima"));
  });
}

// What he has wished of another building is paid by then, and this one may have risen. False: neither.
bool tellWhyNot(int building, int product, int agreed) {
  const int cost = costOf(building, product);
  // The lack is looked at first, so a player who can no longer pay reads that, even when the price
  // has risen too.
  if (user().anima < cost)
    alert(mainView(), lang("home_1"));
  else if (cost > agreed)
    alert(mainView(), lang("home_risen", {{"name", nameOf(building)}, {"num", cost}}));
  else
    return false;
  return true;
}

}  // namespace

bool hasWish(int building) {
  // Both kinds of wish count, since either one occupies the building.
  const auto isHere = [building](const auto& wish) { return wish.building == building; };
  return std::ranges::any_of(onTheirWay<Produce>(), isHere) ||
         std::ranges::any_of(onTheirWay<ProduceForGold>(), isHere);
}

int costOf(int building, int product) { return model<ProduceModel>().getCurrentCostNum(product, building); }

msg::IntReqMsg at(int cost, msg::IntReqMsg wish) {
  // The price goes last, behind the parameters that the request already has, and only to a server
  // with our rules.
  if (hasOurRules()) wish.add_params(cost);
  return wish;
}

void produce(const Produce& wish) {
  ask(mainView(), wish, [wish](Ending how) {
    if (how == Ending::Refused) tellWhyNot(wish.building, wish.product, wish.cost);
  });
}

void buyYield(const ProduceForGold& wish, int gold, Point from) {
  ask(mainView(), wish, [=](Ending how) {
    // A refusal is explained by provisions only when the production was to begin with this wish.
    // If tellWhyNot() finds no cause there, or the ending is another one, tellLackOfGold() takes
    // over.
    const bool begins = wish.what == ProduceForGold::StartAndFinish;
    if (how == Ending::Answered)
      floatNumber(stage(), model<ProduceModel>().getCurrentProductNum(wish.product, wish.building),
                  {.from = from, .to = from.y - 40, .time = 800ms}, yieldOf(wish.building).icon);
    else if (how != Ending::Refused || !begins || !tellWhyNot(wish.building, wish.product, wish.cost))
      tellLackOfGold(how, gold, "home_2");
  });
}

// What finds no room in the granary is lost: the player may leave it on the field.
void harvest(int building) {
  const int amount = model<ProduceModel>().getHarvest(building);
  const int room = roomInGranary();
  // The player is asked only when something would be lost. If he agrees, just the room is brought
  // in; with 500 made and room for 300, that is 300.
  if (building != Building::Anima || amount <= room) return bringIn(building, amount);
  // Refusing and leaving the question unanswered both send an amount of 0, so that whoever waits
  // for the harvest hears of its end.
  const auto leaveIt = [building] { emit(Harvested{building, 0}); };
  alert(stage(), lang("home_noRoom", {{"num", room}}),
        {.mode = AlertMode::ButtonOkAndCancel,
         .agreed = [building, room] { bringIn(building, room); },
         .refused = leaveIt,
         .unanswered = leaveIt});
}
