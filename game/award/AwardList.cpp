/*
 * Draws awards as framed pictures with words and puts them into a scrolling list. All entries are
 * made from one set of looks, which decides whether the words are one line below the picture or up
 * to two beside it. show() fills an entry and asks for a new layout; layOut() then reports the
 * size it needs and places the parts.
 */
#include "game/award/AwardList.h"

#include "game/award/ItemIcon.h"
#include "game/core/Format.h"
#include "game/ui/NameColor.h"
#include "game/ui/Parts.h"

namespace {

constexpr size_t SHORTENED = 6;  // "10万"
constexpr Color GOLDEN = 0xFFCC00;

TextStyle wordsOf(const AwardLooks& looks) {
  if (looks.onPaper) return {.size = looks.size, .color = 0x4A2410, .bold = true};
  return {.size = looks.size, .color = 0xFFFFFF, .outline = 1};
}

}  // namespace

// Type 0 never counts as single, nor does HERO_MATERIAL or a type above it, even with a number of
// 1.
bool isSingle(const ItemShowVo& item) {
  return item.itemType && item.itemType < ItemShowVo::HERO_MATERIAL && item.number == 1;
}

AwardItem::AwardItem(const AwardLooks& looks)
    : looks_(looks),
      picture_(add()),
      name_(add<Label>("", wordsOf(looks))),
      amount_(add<Label>("", wordsOf(looks))) {
  resize({looks.width, 0});
}

void AwardItem::show(const ItemShowVo& item) {
  picture_.removeChildren();
  picture_.adopt(makePicture("img_djkuang", "UIResCommonMobile")).size(looks_.frame, looks_.frame);
  const float edge = (looks_.frame - looks_.icon) / 2;
  if (!item.iconRes.empty()) picture_.adopt(makeIcon(item, {looks_.icon, looks_.icon})).position(edge, edge);
  write(item);
  layOutLater();
}

void AwardItem::write(const ItemShowVo& item) {
  const std::string number = getAb(item.number, SHORTENED);
  // Name and number share name_ here, and amount_ stays empty. An item without a name gets no
  // words.
  if (looks_.words == AwardLooks::Words::Below) {
    name_.text(item.name.empty() ? "" : item.name + "×" + number);
    return;
  }
  name_.text(item.name);
  colorName(name_, isSingle(item) ? item.qualityColor() : GOLDEN);
  amount_.text(isSingle(item) ? "" : "+" + number);
}

void AwardItem::layOut() {
  constexpr float GAP = 6;
  if (looks_.words == AwardLooks::Words::Below) {
    need({std::max(looks_.frame, name_.width()), looks_.frame + name_.height() + 2});
    picture_.x(std::round((size_.width - looks_.frame) / 2));
    name_.position(std::round((size_.width - name_.width()) / 2), looks_.frame + 2);
    return;
  }
  const float left = looks_.frame + GAP, room = looks_.frame - name_.height();
  need({left + std::max(name_.width(), amount_.width()), looks_.frame});
  // A lone name stands in the middle of the frame's height, two lines share it: with a frame of 45
  // and words 17 high, room is 28, so the name is at 14 alone, else at 6 with the amount at 23.
  const bool isAlone = amount_.text().empty();
  name_.position(left, std::round(isAlone ? room / 2 : room / 2 - name_.height() / 2));
  amount_.position(left, name_.y() + name_.height());
}

AwardList::AwardList(std::vector<ItemShowVo> items, Size window, const AwardLooks& looks,
                     Arrangement arrangement)
    : List([looks] { return std::make_unique<AwardItem>(looks); }) {
  size(window);
  arrange(std::move(arrangement));
  data(std::move(items));
}
