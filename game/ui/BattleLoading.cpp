/*
 * Covers the stage with one of three pictures, shows one of ten pieces of advice, and lets a bar
 * grow with a rider at its end.
 */
#include "game/ui/BattleLoading.h"

#include "game/core/Language.h"
#include "game/core/Random.h"
#include "game/ui/Anchors.h"

namespace {

// Both ends count: 1 and 3 ask randomBelow() for one of three.
std::string oneOf(const char* name, int first, int last) {
  return name + std::to_string(first + randomBelow(last - first + 1));
}

}  // namespace

BattleLoading::BattleLoading() : View(UI_NAME) {
  showBackground();
  lb_dic.outline();
  lb_dic.text(lang(oneOf("battle_loading_", 0, 9)));
  img_tiao.fixEdges();
  for (Node* part : std::initializer_list<Node*>{&img_datiao, &img_tiao, &mov_pao, &lb_dic})
    anchor(*part, Anchor::Bottom);
  anchor(img_zhezhao, Anchor::BottomLeft);
  img_zhezhao.width(stage().width());
  // The bar keeps its layout's width here, but the rider gets his place.
  setProgress(0);
}

void BattleLoading::showBackground() {
  Node& picture = adopt(spare(oneOf("img_ditua", 1, 3)), 0);
  float scale = std::max(stage().width() / picture.width(), stage().height() / picture.height());
  picture.size(picture.width() * scale, picture.height() * scale);
  centerAt(picture, {stage().width() / 2, stage().height() / 2});
}

void BattleLoading::setProgress(float share) {
  constexpr float EDGES = 6, BEHIND = 50;  // the rider's middle is where the bar ends
  float room = img_datiao.width() - EDGES;
  // The present width is the lower bound, so a smaller share changes nothing. With room for 400, a
  // share of 0.5 gives 200.
  img_tiao.width(std::clamp(room * share, img_tiao.width(), room));
  mov_pao.x(img_tiao.x() + img_tiao.width() - BEHIND);
}
