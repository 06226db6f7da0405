#pragma once

#include "game/escort/DeliveryModel.h"
#include "game/ui/View.h"

// Above each cart: whose it is, in the colour of its kind, and whether it may be robbed now.
class DeliveryBar : public View {
  static constexpr auto UI_NAME = "UIDeliveryBar";
  ELEMENT(Node, img_tiaoziji);
  ELEMENT(Node, img_dao);

 public:
  explicit DeliveryBar(bool isOwn = false);
  void setData(int level, const std::string& name, Color color);
  void setDao(bool canBeRobbed);

 private:
  Node& protected_ = add();
  Label &level_, &name_;
};

// A cart on the road. A tap on it tells what it brings, and asks whether to rob it.
class DeliveryCar : public Node {
 public:
  explicit DeliveryCar(const CurrentDeliveryVo& cart);

  const CurrentDeliveryVo& data() const { return cart_; }
  void data(const CurrentDeliveryVo& cart);
  void drive(int64_t now);  // to where it is by then

 private:
  CurrentDeliveryVo cart_;
  DeliveryBar& bar_;
};

std::string cartMovie(int kind);  // 1 to 6
