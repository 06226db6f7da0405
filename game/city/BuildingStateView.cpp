/*
 * Builds the two signs above a building, the sleeping one and the swaying picture of its yield,
 * and show() picks one of them or neither.
 */
#include "game/city/BuildingStateView.h"

#include "engine/scene/Tween.h"
#include "game/city/Yield.h"

BuildingStateView::BuildingStateView(int building) : View(UI_NAME) {
  constexpr float BOB = 8;
  for (Node* words : {&img_kongxianzhongzi, &img_kehuoquzi}) words->position(-32, 55);
  mov_kxz.position(-6, -22);  // wherever a layout keeps them
  mov_kxz.rate(8);
  con_icon.add<DisplayImageLoader>(yieldOf(building).picture);
  const float middle = con_icon.y();
  // It starts 8 below the layout's place and swings to 8 above it, so the middle has to be read
  // before it is moved.
  con_icon.y(middle + BOB);
  tween(con_icon, 600ms).y(middle - BOB).repeat().toAndFro();
}

void BuildingStateView::show(ProductVo::State state) {
  using State = ProductVo::State;
  showIf(state == State::Idle, {&img_kongxianzhongzi, &mov_kxz});
  showIf(state == State::Ready, {&img_kehuoquzi, &con_icon});
}
