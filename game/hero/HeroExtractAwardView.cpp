/*
 * Plays out the result of a search around one fixed point. setAward() clears the view and starts
 * show(), a sequence that waits for the chest to open, then lays the finds out in a grid and halts
 * at each hero until his card is tapped away. finish() then adds the button and reports through
 * shown_; a tap on it restores the closed chest and reports through confirmed_. The cells and
 * cards take names, icons, colours and bar lengths from HeroExtractHelp.
 */
#include "game/hero/HeroExtractAwardView.h"

#include <algorithm>

#include "engine/scene/Gestures.h"
#include "game/award/GemBox.h"
#include "game/core/Language.h"
#include "game/core/Sounds.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroExtractHelp.h"
#include "game/hero/HeroModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Effects.h"
#include "game/ui/NameColor.h"
#include "game/ui/View.h"
#include "proto/Heroes.h"

namespace {

constexpr int COLUMNS = 5;
constexpr Point MIDDLE{270, 236};  // of all that it shows

Node& addPicture(Node& to, const char* part, const char* pack) { return to.adopt(makePicture(part, pack)); }

// A find with its amount.
class HeroExtractAwardItem : public Node {
 public:
  // The frame is a square of WIDTH; the name starts 2 below it, at 57, which leaves 19 of the
  // height for the text.
  static constexpr float WIDTH = 55, HEIGHT = 76;

  explicit HeroExtractAwardItem(const HeroExtractVo& find) {
    constexpr float ICON = 41, LIGHT = 78;
    addPicture(*this, "img_jinbicanjuank", "UIResCommon").size(WIDTH, WIDTH);
    // A find of unknown kind has no icon, and its cell then keeps just the frame and the name.
    if (auto icon = HeroExtractHelp::getIcon(find, {ICON, ICON}))
      adopt(std::move(icon)).position((WIDTH - ICON) / 2, (WIDTH - ICON) / 2);
    if (find.isHighlighted) light(LIGHT);
    Label& name = add<Label>(HeroExtractHelp::getName(find) + "*" + std::to_string(find.itemcount),
                             TextStyle{.size = 14});
    colorName(name, HeroExtractHelp::getColor(find));
    name.touchable(false);
    name.position(std::round((WIDTH - name.width()) / 2), WIDTH + 2);
  }

 private:
  // Larger than the cell on purpose: at 78 against 55 it starts at -11.5 and spills as far over
  // each edge. It must not take touches there, where neighbours lie.
  void light(float size) {
    Clip& light = adopt(makeClip("mov_anniujh", "UIResCommonMobile"));
    light.runOn(stage().clock());
    light.touchable(false);
    light.size(size, size);
    light.position((WIDTH - size) / 2, (WIDTH - size) / 2);
  }
};

// An id without a HeroInfo counts as not purple. Back and front of a card both ask here, so their
// colours agree.
bool isPurple(int heroId) {
  const HeroInfo* hero = getHeroInfo(heroId);
  return hero && hero->quality == HeroInfo::PURPLE;
}

// The front of a hero's card.
class HeroExtractGetMover : public View {
  static constexpr auto UI_NAME = "UIHeroExtractBlue";
  ELEMENT(Node, img_kapai);
  ELEMENT(Node, con_face);
  ELEMENT(Node, img_mingdi);
  ELEMENT(Label, lb_name);
  ELEMENT(Node, img_tiao1);
  ELEMENT(Node, img_tiao2);
  ELEMENT(Node, img_tiao3);
  ELEMENT(Node, img_tiao4);
  ELEMENT(Label, lb_texing);
  ELEMENT(Label, lb_jixu);
  ELEMENT(Clip, mov_hero);

 public:
  // Either layout has to contain the elements declared above, since the same code fills both.
  explicit HeroExtractGetMover(const HeroExtractVo& find)
      : View(isPurple(find.itemid) ? "UIHeroExtractPurple" : UI_NAME) {
    // The name must be set before the stars, which hang from the lower edge of its label, and that
    // moves as the text wraps.
    if (const HeroInfo* hero = getHeroInfo(find.itemid)) show(*hero);
    showStars(find.star);
    if (HeroExtractHelp::isChange(find)) tellSouls(find.itemcount);
    playSound("kapaifanpa", 1);
    // Raised after the stars and the strip have been added, as they would otherwise cover it.
    mov_hero.raise();
    playOnce(mov_hero);
  }

 private:
  void show(const HeroInfo& hero) {
    const Rect window = *con_face.extent();
    con_face.clip(window);
    con_face.add<DisplayImageLoader>(hero.bigHeadImg, Size{window.width, 0}, "ImageFace");
    lb_name.wrap();
    lb_name.text(hero.heroName);
    const CorpsInfo* troops = table<CorpsInfo>().find(hero.corpsId);
    lb_texing.text(lang("heroExtract_texing") + (troops ? troops->corpsName : ""));
    const std::array<float, 4> shares = HeroExtractHelp::getScaleList(hero.heroId);
    Node* const bars[] = {&img_tiao1, &img_tiao2, &img_tiao3, &img_tiao4};
    // Each bar is drawn at full length and shortened once: 120 wide with a share of 0.8 becomes
    // 96. A second call would shorten it again.
    for (size_t i = 0; i < shares.size(); ++i) bars[i]->width(std::round(bars[i]->width() * shares[i]));
  }

  // Below the name.
  void showStars(int count) {
    constexpr float GAP = 2;
    float y = lb_name.bounds().bottom() + 3;
    for (int i = 0; i < count; ++i) {
      Node& star = addPicture(*this, "img_xx", "UIResHeroExtractBrand");
      star.position(lb_name.bounds().center().x - star.width() / 2, y);
      y += star.height() + GAP;
    }
    // y now stands one gap below the last star, so the name's ground grows with their number. With
    // stars 14 high, three of them make it 3 * (14 + 2) = 48 longer than none.
    img_mingdi.height(y + 6 - img_mingdi.y());
  }

  // The player had him already.
  void tellSouls(int count) {
    constexpr float HEIGHT = 30;
    lb_jixu.visible(false);
    const Rect card = img_kapai.bounds();
    Node& strip = addPicture(*this, "img_zidi", "UIResCommonMobile");
    strip.size(card.width, HEIGHT);
    strip.position(0, card.bottom() - HEIGHT);
    Label& note =
        add<Label>(lang("heroExtract_tishi", {{"num", count}}), TextStyle{.size = 14, .color = 0xFFA921});
    centerAt(note, strip.bounds().center());
  }
};

// A hero's card: first its back, then its front, until the player taps that.
class HeroExtractBrandView : public Node {
 public:
  explicit HeroExtractBrandView(const HeroExtractVo& find) {
    Node& back = addPicture(*this, isPurple(find.itemid) ? "img_zibeimian" : "img_lanbeimian",
                            "UIResHeroExtractBrand");
    centerAt(back, back.bounds().center());
    // The back starts to narrow after 380 ms and is gone at 500; the front then widens until 620.
    // It is built only at the turn, so its sound and clip start with it, and a tap before that
    // does nothing to the card. The find is copied, as this runs long after the constructor has
    // returned.
    tween(back, TURN).delay(BACK - TURN).scaleX(0).then([this, &back, find] {
      back.remove();
      auto& front = add<HeroExtractGetMover>(find);
      centerAt(front, front.bounds().center());
      front.scaleX(0);
      tween(front, TURN).scaleX(1);
      onTap(front, [this](Touch&) { remove(); });
    });
  }

 private:
  static constexpr auto BACK = 500ms, TURN = 120ms;
};

}  // namespace

HeroExtractAwardView::HeroExtractAwardView(std::function<void()> shown, std::function<void()> confirmed)
    : shown_(std::move(shown)), confirmed_(std::move(confirmed)) {
  rest();
}

// A closed chest stands there until something has been found.
void HeroExtractAwardView::rest() {
  removeChildren();
  centerAt(adopt(makeClip("mov_openBox", "UIResOpenBoxMover")), MIDDLE);
}

void HeroExtractAwardView::setAward(std::vector<HeroExtractVo> finds) {
  removeChildren();
  play(*this, show(std::move(finds)));
}

// Takes the list by value: the sequence outlives the call that started it and reads the finds
// after each wait.
Sequence HeroExtractAwardView::show(std::vector<HeroExtractVo> finds) {
  auto& chest = add<GemBox>();
  centerAt(chest, MIDDLE);
  co_await over(chest.mov_openBox);
  chest.remove();

  constexpr Size GAP{43, 11}, EDGE{28, 25};  // wide enough for "兵书残卷*100"
  constexpr float COLUMN = HeroExtractAwardItem::WIDTH + GAP.width,
                  ROW = HeroExtractAwardItem::HEIGHT + GAP.height;
  const int count = static_cast<int>(finds.size());
  // Seven finds fill 5 columns and (7 + 4) / 5 = 2 rows, so the grid is 98 * 5 - 43 = 447 wide and
  // 87 * 2 - 11 = 163 high; the last gap is taken off. Fewer than five make it narrower, and it
  // stays centred.
  const Size size{COLUMN * std::min(count, COLUMNS) - GAP.width,
                  ROW * ((count + COLUMNS - 1) / COLUMNS) - GAP.height};
  Node& ground = addPicture(*this, "img_jiangdi", "UIResHeroExtract");
  ground.size(size.width + 2 * EDGE.width, size.height + 2 * EDGE.height);
  centerAt(ground, MIDDLE);
  const Point first = MIDDLE - Point{size.width, size.height} * .5F;
  for (int i = 0; i < count; ++i) {
    if (count > 1) co_await pause(100ms);
    const HeroExtractVo& find = finds[i];
    auto& cell = add<HeroExtractAwardItem>(find);
    // Fills row by row: index 6 goes to column 1 of row 1.
    cell.position(first.x + COLUMN * (i % COLUMNS), first.y + ROW * (i / COLUMNS));
    // Cards are for heroes, and for souls given in place of a hero; other finds just stay in their
    // cell.
    if (find.type != LotteryPrize::Hero && !HeroExtractHelp::isChange(find)) continue;
    if (count == 1) hide({&ground, &cell});  // right behind the card, it would show as that turns
    auto& card = add<HeroExtractBrandView>(find);
    centerAt(card, MIDDLE);
    // Holds back the remaining finds until the tap on the front removes the card.
    co_await gone(card);
    showIf(true, {&ground, &cell});
  }
  finish();
}

void HeroExtractAwardView::finish() {
  Button& ok = adopt(makeButton("btn_quding", "UIResHeroExtract"));
  ok.name("btn_quding");
  ok.position(std::round(MIDDLE.x - ok.width() / 2), MIDDLE.y + 130);
  ok.onTap([this] {
    // The chest goes back first, because rest() clears the view and would wipe out whatever
    // confirmed_ puts there, such as a new setAward().
    rest();
    confirmed_();
  });
  shown_();
}
