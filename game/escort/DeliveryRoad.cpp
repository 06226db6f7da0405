/*
 * Lays the strips of ground side by side into one road to drag, and keeps a car on it for each
 * owner of a cart in the DeliveryModel. refresh() matches the cars to the model at the start and
 * on DeliveryUpdate or DeliveryClose, while drive() hands the server's time to the cars on every
 * frame. The map cars_ only points to nodes that hang in the tracks, so an entry and its node have
 * to go together.
 */
#include "game/escort/DeliveryRoad.h"

#include <algorithm>

#include "engine/scene/Image.h"
#include "game/battle/KeepCurrent.h"
#include "game/core/Random.h"
#include "game/core/Resources.h"
#include "game/core/ServerTime.h"
#include "game/escort/DeliveryQuestions.h"
#include "game/player/UserModel.h"
#include "proto/Ask.h"

namespace {

constexpr Size STRIP{1000, 700};
constexpr std::array STRIPS = {"YB_Dao1.jpg", "YB_Dao2.jpg", "YB_Dao3.jpg", "YB_Dao4.jpg"};
constexpr Size ROAD{STRIP.width * STRIPS.size(), STRIP.height};
constexpr Point WHERE_THEY_DRIVE{0, 170};
constexpr Color EARTH = 0xD8BD88;

std::string strip(const std::string& file) { return img(file, "img/" + file); }

}  // namespace

std::vector<std::string> DeliveryRoad::pictures() {
  std::vector<std::string> names;
  for (const char* file : STRIPS) names.push_back(strip(file));
  for (int kind = 1; kind <= TOP_CART; ++kind) names.push_back(cartMovie(kind));
  return names;
}

DeliveryRoad::DeliveryRoad() : DragScrollSprite(ROAD, {0, 0}) {
  float x = 0;
  for (const char* file : STRIPS) {
    const Picture picture = pictureOf(strip(file));
    Node& ground = picture ? static_cast<Node&>(add<Image>(picture)) : add<Fill>(1, 1, EARTH);
    ground.size(STRIP.width, STRIP.height);
    ground.x(std::exchange(x, x + STRIP.width));
  }
  // They must exist before refresh(), since addCar() hangs its cars in them.
  for (Node*& track : tracks_) track = &add();  // what drives in front lies over what drives behind
  refresh();
  glideTo(WHERE_THEY_DRIVE);
  onFrame([this] { drive(); });
  keepCurrent<DeliveryUpdate, DeliveryClose>(*this, [this] { refresh(); });
}

void DeliveryRoad::refresh() {
  const auto& carts = model<DeliveryModel>().carts();
  // An owner may have a new cart under another transid. His old car goes then, and the loop below
  // adds a new one.
  std::erase_if(cars_, [&carts](const auto& car) {
    const CurrentDeliveryVo* cart = carts.find(car.first);
    if (cart && cart->transid == car.second->data().transid) return false;
    car.second->remove();
    return true;
  });
  // Asked after the erasing, so that a replaced cart of his counts as one that has just set off.
  const bool hadOwn = cars_.contains(user().userId);
  for (const auto& [owner, cart] : carts) {
    const auto known = cars_.find(owner);
    known == cars_.end() ? addCar(cart) : known->second->data(cart);
  }
  // New cars get their place on the road here, which showOwnCar() reads next.
  drive();
  if (!hadOwn && waiting<EscortDeed<EscortAction::Start>>()) showOwnCar();  // he sees it set off
}

void DeliveryRoad::addCar(const CurrentDeliveryVo& cart) {
  constexpr int HEIGHTS[TRACKS] = {260, 320, 380, 470, 560}, SPREAD = 19;
  // A trackid outside 1 to 5 goes to the nearest track: 0 gives index 0, 9 gives index 4.
  const auto track = static_cast<size_t>(std::clamp(cart.trackid, 1, TRACKS) - 1);
  auto& car = tracks_[track]->add<DeliveryCar>(cart);
  car.y(static_cast<float>(HEIGHTS[track] - SPREAD + randomBelow(2 * SPREAD + 1)));
  cars_[cart.userid] = &car;
}

void DeliveryRoad::drive() {
  const int64_t now = serverTime();
  for (const auto& [owner, car] : cars_) car->drive(now);
}

void DeliveryRoad::showOwnCar() {
  const auto own = cars_.find(user().userId);
  if (own == cars_.end()) return;
  const Point corner = own->second->position() - Point{stage().width() / 2, stage().height() / 2};
  // On a stage 640 high a car at y 380 would put the corner at 60; it is held at 170.
  glideTo({corner.x, std::max(corner.y, WHERE_THEY_DRIVE.y)});
}
