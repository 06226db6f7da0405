/*
 * Shows a cart on the road with its bar, and works out its place from the server's time instead of
 * moving it step by step. data() copies the cart's state and fills the bar, while drive() sets the
 * position and the sign for robbing, so it has to be called again as time passes. The tool tip and
 * the tap read the stored copy when they are used, and so follow later calls of data().
 */
#include "game/escort/DeliveryCar.h"

#include <algorithm>

#include "engine/scene/Gestures.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/escort/Robbing.h"
#include "game/net/GameSocket.h"
#include "game/player/UserModel.h"
#include "game/ui/Effects.h"
#include "game/ui/NameColor.h"
#include "game/ui/Placing.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"

std::string cartMovie(int kind) { return movie("BiaoCheLV" + std::to_string(kind)); }

namespace {

constexpr auto SWORD = "img/sword.png";

struct DeliveryTips : BaseTip {
  explicit DeliveryTips(const CurrentDeliveryVo& cart) {
    constexpr auto SPACE = "\u3000";
    line(escaped(cart.userName) + "：" + SPACE + "LV" + std::to_string(cart.userLevel));
    line(lang("yunbiao_tips1", {{"tips", cart.friendName.empty() ? "无" : escaped(cart.friendName)}}));
    line(lang("yunbiao_tips", {{"coin", cart.coin}, {"num", cart.rate}}));
    if (!hasOurRules())  // what others let a robber take is theirs to say
      line(lang("yunbiao_tips2"));
    else if (cart.toRob() && !cart.isSpared())
      line(lang("yunbiao_toRob", {{"num", cart.toRob()}}));
  }
};

bool isOwn(const CurrentDeliveryVo& cart) { return cart.userid == user().userId; }

// Carts that set off together stand one behind the other, on their way and where they arrive.
int placeOf(const CurrentDeliveryVo& cart, int64_t now) {
  // Halfway through the 30 minutes the way is 0.5 * 3476 = 1738, so the cart stands at 2048, or at
  // 1848 with a deviation of 200. The clamp holds it at the start if its time lies ahead of now,
  // and at the end once the time is up.
  constexpr double DEPARTURE = 310, ARRIVAL = 3786;
  const auto passed = static_cast<double>(now - cart.createTime) / CurrentDeliveryVo::DURATION;
  const double way = (ARRIVAL - DEPARTURE) * std::clamp(passed, 0., 1.);
  return std::max(0, static_cast<int>(DEPARTURE + way) - cart.deviation);
}

}  // namespace

DeliveryBar::DeliveryBar(bool isOwn)
    : View(UI_NAME),
      level_(add<Label>("", TextStyle{.size = 14, .outline = 1})),
      name_(add<Label>("", TextStyle{.size = 14, .bold = true, .outline = 1})) {
  protected_.adopt(makePicture("img_jian", "UIResDeliveryBar")).y(-10);
  protected_.adopt(makePicture("img_jinzhi", "UIResDeliveryBar")).y(-11);
  img_tiaoziji.visible(isOwn);
  level_.position(3, 6);
  level_.width(46);
  name_.position(53, 9);
  name_.width(130);
  for (Label* words : {&level_, &name_}) words->align(Align::Center);
}

void DeliveryBar::setData(int level, const std::string& name, Color color) {
  level_.text(level);
  name_.text(name);
  colorName(name_, color);
}

// The level shows only together with the sword; otherwise the two pictures in protected_ take
// their place.
void DeliveryBar::setDao(bool canBeRobbed) {
  showIf(canBeRobbed, {&img_dao, &level_});
  showIf(!canBeRobbed, {&protected_});
}

DeliveryCar::DeliveryCar(const CurrentDeliveryVo& cart) : bar_(add<DeliveryBar>(isOwn(cart))) {
  constexpr int LARGE = 5;  // from this kind on
  constexpr float RATE = 4;
  name(std::to_string(cart.userid));
  // The bar was added in the initializer list, so the movie needs index 0 to lie beneath it.
  addEffect(*this, cartMovie(cart.vehicleid), RATE).index(0);
  bar_.position(cart.vehicleid >= LARGE ? 50 : 0, -30);
  data(cart);
  if (!isOwn(cart)) cursor(SWORD);
  toolTipTouch(
      *this, [this] { return std::make_unique<DeliveryTips>(cart_); }, TipSide::AboveQuestion);
  onTap(*this, [this](Touch&) { rob(*this, cart_); });
}

void DeliveryCar::data(const CurrentDeliveryVo& cart) {
  cart_ = cart;
  bar_.setData(cart.userLevel, cart.userName, getHeroColor(cart.vehicleid));
}

void DeliveryCar::drive(int64_t now) {
  x(static_cast<float>(placeOf(cart_, now)));
  // Time alone can change this, with no message from the server, which is why it is set here and
  // not in data().
  bar_.setDao(!cart_.isSpared() && now >= cart_.robedtime + ROBBED_ONCE);
}
