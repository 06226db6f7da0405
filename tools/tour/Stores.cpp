// Both stores: the tabs of the one, what is new and sold in the other, and the questions before a purchase.

#include "game/core/Settings.h"
#include "game/economy/MysticalStoreModel.h"
#include "tools/tour/Tour.h"

namespace {

// Shares its order, 40, with the part below. walkAll() sorts stably, so the two run as they stand
// here.
const TourPart store(40, [](Tour& tour) {
  tour.playAs("veteran");
  tour.visit(STORE, "btn_goumai1button", "100-store");
  show(tour, "btn_baoshibutton", "100-store-gems");
  show(tour, "img_djkuang", "100-store-tip");
  show(tour, "img_5x", "100-store-gems-behind-the-palace");
  show(tour, "btn_hufubutton", "100-store-talismans");
  show(tour, "btn_huigoubutton", "100-store-buys-back");
  // The button that served visit() as a sign is now tapped for itself, and the question it raises
  // is left open for the tap that follows.
  show(tour, "btn_goumai1button", "100-store-asks");
  tour.tap("btn_quedingbutton");
  tour.waitFor("what was bought", there("gains"));
  tour.pass(500ms);
  tour.picture("100-store-has-sold");
  tour.leave(STORE.name);
});

const TourPart mysticalStore(40, [](Tour& tour) {
  tour.playAs("veteran");
  // Has to be in place before visit() opens the store, so that the comparison with earlier goods
  // is there for the first picture.
  saveVar("mysticalStoreData", {31, 16, 37, 4, 1, 28, 24, 19, 40, 9, 2, 3, 0});  // two have come since
  tour.visit(MYSTICAL_STORE, "btn_shuaxinbutton", "100-mystical-store");
  show(tour, "img_djkuang", "100-mystical-store-tip");
  show(tour, "btn_1goumaibutton", "100-mystical-store-asks");
  tour.tap("btn_quxiaobutton");
  show(tour, "btn_shuaxinbutton", "100-mystical-store-asks-for-gold");
  // Kept from before the tap that brings other goods. The first slot alone tells the change: the
  // wait ends when a different id stands there, whatever the other slots hold.
  const int first = model<MysticalStoreModel>().itemV[0].id;
  tour.tap("btn_quedingtwobutton");
  tour.waitFor("other goods", [&] { return model<MysticalStoreModel>().itemV[0].id != first; });
  tour.pass(1s);
  tour.picture("100-mystical-store-with-other-goods");
  tour.leave(MYSTICAL_STORE.name);
});

}  // namespace
