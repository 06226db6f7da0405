// The treasury with its ten houses, and the cards in them.

#include "game/games/TreasuryModel.h"
#include "game/item/ItemModel.h"
#include "game/net/Handles.h"
#include "game/player/VipModel.h"
#include "game/ui/Modules.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"
#include "proto/welfare.pb.h"
#include "tools/tour/Tour.h"

namespace {

constexpr int EXIT = TreasuryCardVo::EXIT;

// The cards that he has turned in a house, from the first place on; none: nine new ones lie there.
void tell(int house, const std::vector<int>& kinds = {}) {
  // The nine faces of a fresh house, with the way out in the middle, at index 4.
  constexpr int ALL[] = {14, 15, 5, 12, EXIT, 14, 23, 15, 14};
  msg::TreasureResMsg state;
  state.set_level(house);
  // The cast keeps the subtraction signed: when more cards are turned than coins pay for, it falls
  // below zero and max() makes 0 of it.
  state.set_lefttimes(std::max(0, CARDS_FOR_COINS - static_cast<int>(kinds.size())));
  // The card is added before it is numbered, so the size already includes it: the first gets id 0,
  // the ninth id 8. The count grows with house and place, from 4 to 12 in the first house and from
  // 40 to 120 in the tenth.
  const auto put = [&](int kind) {
    msg::BonusItem& card = *state.add_bonusitems();
    card.set_id(state.bonusitems_size() - 1);
    card.set_type(kind);
    card.set_count(house * (state.bonusitems_size() + 3));
  };
  std::ranges::for_each(kinds, put);
  if (kinds.empty()) std::ranges::for_each(ALL, put);
  handle(state);
}

// One of his own purple gems stands for the one that he finds.
void openHoard() {
  constexpr int PURPLE = 4;
  const auto& items = model<ItemModel>().allItemList();
  // Needs a purple gem among the player's items, because the result is used directly. Whoever
  // plays this part must own one.
  const auto gem = std::ranges::find_if(items, [](const auto& item) {
    return item.second.itemType == ItemType::Gem && item.second.quality() == PURPLE;
  });
  msg::PropertiesResMsg hoard;
  hoard.set_type(AwardShowType::Panel);
  msg::PropertiesItem& gain = *hoard.add_otheritems();
  gain.set_id(gem->second.signalId);
  gain.set_type(ItemType::Gem);
  gain.set_count(1);
  handle(hoard);
}

void leaveCards(Tour& tour) {
  tour.tap("btn_guanbibutton");
  tour.pass(1s);
}

const TourPart treasury(72, [](Tour& tour) {
  tour.playAs("champion");
  tour.visit(TREASURY, "btn_xpbutton", "214-nine-faces");
  leaveCards(tour);
  tour.picture("214-the-first-house");
  tour.tap("btn_fangtenbutton");
  tour.waitFor("the cards", there("btn_xpbutton"));
  tour.pass(500ms);
  tour.tap("btn_xpbutton");
  tour.pass(1100ms);
  tour.picture("214-shuffled");
  tour.pass(3s);
  tour.picture("214-backs-for-coins");
  tour.tap("card4");
  // Waits until the model no longer calls the house fresh; the quarter of a second after that
  // catches the card while it turns.
  tour.waitFor("the card", [] { return !model<TreasuryModel>().isFresh(); });
  tour.pass(250ms);
  tour.picture("214-a-card-turns");
  tour.pass(2s);

  // From here the turned cards are told, not tapped. Each list for this house repeats the one
  // before it and adds one card at the end, so just that card is new.
  tell(1, {14, 15, 5, 12});
  tour.pass(3s);
  tour.picture("214-the-last-one-for-coins");
  tell(1, {14, 15, 5, 12, 14});
  tour.pass(500ms);
  tour.picture("214-hold-your-breath");
  tour.pass(2s);
  tour.picture("214-backs-for-gold");
  show(tour, "card7", "214-a-card-for-gold");
  // The purchase is declined; the sixth card comes from tell() instead, which can make it the way
  // out.
  tour.tap("btn_quxiaobutton");
  tour.pass(300ms);
  tell(1, {14, 15, 5, 12, 14, EXIT});
  tour.pass(400ms);
  tour.picture("214-the-way-out");
  tour.pass(2s);
  tour.picture("214-the-way-out-is-found");

  leaveCards(tour);
  tell(5);
  tour.pass(1200ms);
  tour.picture("214-on-the-way-to-the-fifth-house");
  tour.waitFor("its cards", there("btn_xpbutton"));
  leaveCards(tour);
  tour.picture("214-the-fifth-house");
  tell(10);
  tour.pass(2s);
  tour.picture("214-on-the-way-to-the-last-house");
  tour.waitFor("its cards", there("btn_xpbutton"));
  tell(10, {14, 15});
  tour.pass(3s);
  tour.picture("214-the-way-back");
  // Uses up the free starts in one go, so that the button shown next asks for gold.
  model<VipModel>().addVipFunc(VipFunc::TreasuryFree, FREE_TREASURY_STARTS);
  show(tour, "btn_fhqdbutton", "214-a-fresh-start-for-gold");
  tour.tap("btn_quxiaobutton");
  tour.pass(300ms);
  leaveCards(tour);
  tour.picture("214-the-tenth-house");
  // The hoard is told before the return to the first house, and its panel has to be confirmed
  // before the cards there are waited for.
  openHoard();
  tell(1);
  tour.waitFor("the hoard", [] { return isOpen(REWARD); });
  tour.pass(1s);
  tour.picture("214-the-hoard");
  tour.tap("btn_quedingbutton");
  tour.waitFor("the first house", there("btn_xpbutton"));
});

}  // namespace
