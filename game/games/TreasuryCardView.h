#pragma once

#include "engine/scene/Sequence.h"
#include "game/games/TreasuryModel.h"
#include "game/ui/View.h"

// One of the nine cards. It turns around its middle.
class TreasuryCardView : public View {
  static constexpr auto UI_NAME = "UITreasuryCard";
  ELEMENT(Node, img_liangmian);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_text);
  ELEMENT(Node, img_anmizn);
  ELEMENT(Node, con_1);
  ELEMENT(Node, img_chenghao);
  ELEMENT(Node, con_2);
  ELEMENT(Node, img_suipian);
  ELEMENT(Node, img_jinghua);
  ELEMENT(Node, img_yuanshen);
  ELEMENT(Node, img_zihun);
  ELEMENT(Node, img_gongxun);
  ELEMENT(Node, img_qianghuashi);
  ELEMENT(Node, img_jianghunshi);
  ELEMENT(Node, img_chukou);
  ELEMENT(Node, img_guang);

 public:
  TreasuryCardView();

  bool isFaceUp() const { return isFaceUp_; }
  void showFace(const TreasuryCardVo& card);
  void showBack(bool hasPrice);

  // What is to be seen changes when its edge is all that one sees.
  Sequence turn(std::function<void()> shows);

  void canBePicked(bool can);  // lights up below a finger
  void beats(bool beats);      // as a heart does
  std::function<void()> picked;

 private:
  void touched(const Touch& touch);
  void tell(const TreasuryCardVo& card);
  void colorPrice();

  void caption(int kind);  // AwardKind::…; 0: none

  bool isFaceUp_ = false, canBePicked_ = false;
  Ref<Tween> beat_;
};
