/*
 * Shows the talisman that the selected hero wears, its gem holes in a ring around it and its
 * bonuses below. refresh() reads everything again from the models, and the events of moves,
 * training and item changes lead to it. A tap chooses a gem, which SelectedBaoshi tells to others.
 * A dropped talisman goes to wear() and a dropped gem to embed(); the picture changes when the
 * events come back.
 */
#include "game/item/TalismanGemstoneBtnsView.h"

#include <cmath>
#include <numbers>

#include "engine/scene/Drag.h"
#include "engine/scene/Gestures.h"
#include "game/core/Language.h"
#include "game/item/EquipModel.h"
#include "game/item/TalismanModel.h"
#include "game/item/TalismanMoves.h"
#include "game/ui/View.h"
#include "proto/Gems.h"
#include "proto/Items.h"

namespace {

constexpr Point MIDDLE{196, 149};
constexpr float RADIUS = 115, LINE = 18;

// The first hole is on top, the others follow against the clock.
Point placeOf(int hole) {
  // Steps of 45 degrees: hole 1 is at (196, 34), hole 3 at (81, 149) on the left, hole 5 at (196,
  // 264) at the bottom.
  const float angle = static_cast<float>(hole - 1) * std::numbers::pi_v<float> / 4;
  return MIDDLE - Point{std::sin(angle), std::cos(angle)} * RADIUS;
}

// One column of the list of bonuses. The code asks the model for a count over the whole talisman,
// the member pointer gives the count within one bonus.
struct Colour {
  const char *icon, *code;
  int TalismanBonus::*count;
  float x;
};
constexpr std::array COLOURS = {Colour{"img_zi1", "100", &TalismanBonus::purple, 262},
                                Colour{"img_cheng1", "010", &TalismanBonus::orange, 305},
                                Colour{"img_lan1", "001", &TalismanBonus::blue, 348}};
constexpr uint32_t ACTIVE = 0x41F015, INACTIVE = 0x999999;
constexpr float GEM = 16;

}  // namespace

TalismanGemstoneBtnsView::TalismanGemstoneBtnsView(const View& looks, Size size)
    : size_(size),
      img_baguadib_(adopt(looks.spare("img_baguadib"))),
      bagua_(adopt(looks.spare("img_baguadia"))),
      talismanBtn_(add<TalismanView>(looks)),
      con_property_(add()) {
  for (Node* part : {&img_baguadib_, &bagua_}) centerAt(*part, MIDDLE);
  talismanBtn_.position(MIDDLE.x, MIDDLE.y);
  con_property_.y(MIDDLE.y + 117);  // its first line stands beside the lowest hole
  // Its text must not take taps meant for a hole beside it.
  con_property_.touchable(false);
  for (int hole = 1; GemstoneView * &button : gemstoneBtns_) {
    button = &add<GemstoneView>(looks, hole);
    button->position(placeOf(hole).x, placeOf(hole).y);
    // Counted up last, since the button and its place above need the same number.
    button->name(std::to_string(hole++));
    onTap(*button, {.inside = false}, [this, button](Touch&) {
      if (!button->isEmpty()) choose(button->place().signalId);
    });
  }
  takeDrops<LiftedItem>(*this, {.received = [this](const LiftedItem& lifted) { receive(lifted); }});
  on<EquipExchangePositionSuccess>([this](auto&) { refresh(); });
  // The server tells of all talismans whenever one has changed.
  on<UpdateTalismanTip>([this](const UpdateTalismanTip& told) {
    if (told.signalId == talismanBtn_.place().signalId) refresh();
  });
  on<TrainGemstoneRes>([this](const TrainGemstoneRes& trained) {
    // Training of a gem that is not in view changes nothing here.
    for (const GemstoneView* button : gemstoneBtns_)
      if (button->place().signalId == trained.signalId) return refresh();
  });
  onItemChange(*this, [this](int) { refresh(); });
  refresh();
}

void TalismanGemstoneBtnsView::refresh() {
  const ItemModel& items = model<ItemModel>();
  const ItemVo worn = items.getCell(model<TalismanModel>().currentSelectedHeroId(), TALISMAN_SLOT);
  const bool isWorn = worn.signalId >= 0;
  talismanBtn_.show(worn);
  bagua_.visible(!isWorn);
  bool isStillThere = false;
  for (int hole = 0; GemstoneView * button : gemstoneBtns_) {
    // Holes count from 0 here, from 1 in the constructor. With no talisman worn, empty cells are
    // shown, so that old gems vanish.
    const ItemVo gem = isWorn ? items.getGem(worn.signalId, hole) : ItemVo{.signalId = -1};
    button->show(gem, hole++ < holesOf(worn));
    // The test for >= 0 keeps an empty hole, -1, from matching when nothing is chosen, which is -1
    // too.
    isStillThere |= gem.signalId >= 0 && gem.signalId == chosen_;
  }
  // Called even when the choice stays, since the gem may now be in another hole and the marks have
  // to follow it.
  choose(isStillThere ? chosen_ : -1);
  con_property_.removeChildren();
  if (isWorn) buildProperties(worn.signalId);
}

const Node* TalismanGemstoneBtnsView::firstGem() const {
  const auto gem = std::ranges::find(gemstoneBtns_, false, &GemstoneView::isEmpty);
  return gem == gemstoneBtns_.end() ? nullptr : *gem;
}

void TalismanGemstoneBtnsView::choose(int gem) {
  // Takes the new gem and compares it with the old. Listeners hear of a real change only, and not
  // before chosen_ and the buttons agree.
  const bool isNew = std::exchange(chosen_, gem) != gem;
  // Without gem >= 0, clearing the choice would mark empty holes.
  for (GemstoneView* button : gemstoneBtns_) button->choose(gem >= 0 && button->place().signalId == gem);
  if (isNew) emit(SelectedBaoshi{});
}

void TalismanGemstoneBtnsView::receive(const LiftedItem& lifted) {
  const int hero = model<TalismanModel>().currentSelectedHeroId();
  if (lifted.item.containerId == Bag::Talisman) wear(*this, lifted, hero);
  if (lifted.item.containerId == Bag::Gem) embed(*this, lifted, hero);
}

// ---- What the gems give together

void TalismanGemstoneBtnsView::buildProperties(int talisman) {
  // The counts take the line at 0, so the bonuses start one LINE lower, at 18, then 36.
  buildAllGemstoneOnTalisman(talisman);
  const TalismanVo* state = model<ItemModel>().talismans.find(talisman);
  float y = LINE;
  // Runs over a copy, which is empty when the state is not known.
  for (const TalismanBonus& bonus : state ? state->bonuses : std::vector<TalismanBonus>()) {
    write(bonus, y);
    y += LINE;
  }
}

void TalismanGemstoneBtnsView::buildAllGemstoneOnTalisman(int talisman) {
  for (const Colour& colour : COLOURS) {
    Node& icon = con_property_.adopt(makePicture(colour.icon, "UIResCommonMobile"));
    icon.size(GEM, GEM);
    icon.position(colour.x, 1);
    write("x" + std::to_string(model<ItemModel>().getGemstoneCount(colour.code, talisman)), ACTIVE,
          {colour.x + GEM + 4, 0});
  }
}

void TalismanGemstoneBtnsView::write(const TalismanBonus& bonus, float y) {
  const uint32_t color = bonus.isActive ? ACTIVE : INACTIVE;
  // A bonus that asks for no gem gets neither the word for its state nor pictures, but its zeros
  // are still written.
  const bool isBound = bonus.purple || bonus.orange || bonus.blue;
  write(getGemstonePropertyName(bonus.type) + "+" + valueOf(bonus), color, {22, y});
  if (isBound)
    write(lang(bonus.isActive ? "talisman_tip_Active" : "talisman_tip_notActive"), color, {118, y});
  for (const Colour& colour : COLOURS) {
    const int count = bonus.*colour.count;
    write(std::to_string(count), color, {colour.x + GEM + 4, y});
    if (!isBound) continue;
    Node& icon = con_property_.adopt(makePicture(count ? colour.icon : "img_hui1", "UIResCommonMobile"));
    icon.size(GEM, GEM);
    icon.position(colour.x, y + 1);
  }
}

void TalismanGemstoneBtnsView::write(const std::string& text, uint32_t color, Point at) {
  con_property_.add<Label>(text, TextStyle{.size = 14, .color = color}).position(at.x, at.y);
}
