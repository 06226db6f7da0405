#include "game/battle/OuterView.h"

#include <array>

#include "game/ui/NameColor.h"

namespace {

constexpr float EDGE = 1;       // of the bar around its fill
constexpr float LOW = 30;       // a fill of that width is the last one of its colour
constexpr Point ICONS{0, -44};  // over the name
constexpr int MOST_ICONS = 8, IN_A_ROW = 4;
constexpr float ICON = 16, LOWER_ROW = 13, UPPER_ROW = -2;

// Of one pip of anger: where there are too few or too many of them there is an empty strip.
struct PipLook {
  const char *background, *fill;
};
PipLook pipLook(int maxAnger) {
  switch (maxAnger) {
    case 2:
      return {"img_angerbgLv2", "img_angerValueLv2"};
    case 3:
    case 4:
      return {"img_angerbg", "img_angerValue"};
    case 5:
      return {"img_angerbgLv5", "img_angerValueLv5"};
  }
  return {"img_angerbgLv2", nullptr};
}

// A state's place in its table chooses the icon; later ones have none.
const char* iconOf(const BufferInfo& buff) {
  constexpr auto UP = "buf_ZengJia", DOWN = "buf_XiaJiang";
  static constexpr std::array ICONS{UP,
                                    UP,
                                    UP,
                                    UP,
                                    UP,
                                    DOWN,
                                    DOWN,
                                    DOWN,
                                    DOWN,
                                    DOWN,
                                    "buf_FaShuHuDun",
                                    "buf_WuLiHuDun",
                                    "buf_PoFang",
                                    "buf_PoFa",
                                    "buf_ZhenFen",
                                    "buf_XuanYun",
                                    "buf_ZhongDu",
                                    "buf_FengJi",
                                    DOWN,
                                    UP};
  const auto place = static_cast<size_t>(&buff - &table<BufferInfo>()[0]);
  return place < ICONS.size() ? ICONS[place] : nullptr;
}

}  // namespace

OuterView::OuterView(const BattleAttributeManager::Fighter& fighter, const HeroTipVo& tip)
    : maxHealth_(std::max(1, fighter.hero.maxHealth)), hp_(fighter.hp), icons_(add()) {
  lb_txtName.text(tip.heroName);
  colorName(lb_txtName, tip.color);
  icons_.position(ICONS.x, ICONS.y);
  addPips(fighter.hero.maxAnger());
  showAnger(fighter.anger);
  fill(hp_);
}

void OuterView::addPips(int maxAnger) {
  const PipLook look = pipLook(maxAnger);
  const int pips = look.fill ? maxAnger : 1;
  const float width = std::floor(img_hpbg.width() / static_cast<float>(pips));
  const float y = img_hpbg.height() - EDGE;
  for (int i = 0; i < pips; ++i) {
    Node& background = adopt(spare(look.background));
    background.width(width);
    background.position(width * static_cast<float>(i), y);
    if (!look.fill) continue;
    Node& pip = adopt(spare(look.fill));
    pip.width(width - 2 * EDGE);
    pip.position(background.x() + EDGE, y);
    pips_.push_back(&pip);
  }
}

// Once few have been left it stays in that colour, whoever is healed.
void OuterView::showHp(int hp) {
  if (hp == hp_) return;
  isLow_ |= (isLow_ ? img_hp2 : img_hpValue).width() <= LOW;
  fill(hp);
}

void OuterView::fill(int hp) {
  hp_ = hp;
  const float whole = img_hpbg.width() - 2 * EDGE;
  const float width = std::floor(whole * static_cast<float>(hp) / static_cast<float>(maxHealth_));
  for (Node* fill : {&img_hp2, &img_hpValue}) {
    fill->visible(hp > 0 && isLow_ == (fill == &img_hp2));
    fill->width(std::max(1.f, width));  // a last soldier is seen
  }
}

void OuterView::showAnger(int anger) {
  for (int i = 0; Node * pip : pips_) pip->visible(i++ < anger);
}

void OuterView::showBuffs(const std::vector<BuffVo>& buffs) {
  icons_.removeChildren();
  for (const BuffVo& buff : buffs) {
    const int place = icons_.children();
    const char* icon = iconOf(*buff.info);
    if (!icon || place == MOST_ICONS) continue;
    const float column = static_cast<float>(place % IN_A_ROW);
    icons_.adopt(spare(icon)).position(ICON * column, place < IN_A_ROW ? LOWER_ROW : UPPER_ROW);
  }
  // In the middle, or they would lie on the bar of his neighbour.
  const float row = ICON * static_cast<float>(std::min(icons_.children(), IN_A_ROW));
  icons_.x(std::round((img_hpbg.width() - row) / 2));
}
