/*
 * Provides the cells for the talisman screen's bags and the portraits of its hero list. The cells
 * and the ring of holes know each other only through events: SelectGemstoneInBag lights the cells
 * that fit a hole, and ShowLightState tells which place fits the thing under the pointer. Both
 * directions go through placeFor(), so they agree on what fits where. Drops are handed on to
 * removeGem(), wear() or the base cell, and the hero's talisman mark follows the events that
 * report a result.
 */
#include "game/item/HufuListItemRender.h"

#include "engine/scene/Drag.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/item/Bags.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/TalismanModel.h"
#include "game/item/TalismanMoves.h"
#include "game/ui/Alert.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Parts.h"
#include "proto/Items.h"

namespace {

constexpr auto COMMON = "UIResCommonMobile";

// Gives the place a thing fits into: the talisman's own, or the position of a gem from its table.
// 0 means none and also covers gems without a table row.
int placeFor(const ItemVo& thing) {
  if (thing.itemType == ItemType::Talisman) return ShowLightState::TALISMAN;
  const GemstoneInfo* info = table<GemstoneInfo>().find(thing.itemId);
  return info && thing.itemType == ItemType::Gem ? info->position : 0;
}

}  // namespace

HufuListItemRender::HufuListItemRender() {
  takeDrops<LiftedItem>(*this, {.received = [this](const LiftedItem& lifted) { receive(lifted); }});
  on<SelectGemstoneInBag>([this](const SelectGemstoneInBag& fitting) {
    // A hole of 0 puts the lights out. It has to be tested by itself, because things that fit
    // nowhere have place 0 too and would otherwise light up.
    glow(fitting.hole && placeFor(place()) == fitting.hole);
  });
}

void HufuListItemRender::receive(const LiftedItem& lifted) {
  // A gem that is set in a talisman is taken out by its signalId. Other things are moved from cell
  // to cell, which the base class handles.
  if (lifted.item.isSet()) return removeGem(*this, lifted.item.signalId);
  ItemCell::receive(lifted);
}

// Sends 0 when the pointer leaves, so that the light it caused goes out.
void HufuListItemRender::pointed(bool now) { emit(ShowLightState{now ? placeFor(place()) : 0}); }

// ---- Heroes

HeroListItemRender::HeroListItemRender()
    : frame_(adopt(makeButton("btn_djkuangbutton", COMMON))),
      face_(add()),
      glow_(adopt(makePicture("img_guang", COMMON))),
      img_zhenshangzi_(adopt(makePicture("img_zhenshangzi", "UIResTalisman"))),
      img_lanbs_(adopt(makePicture("img_lanbs", COMMON))) {
  constexpr float EDGE = 5;
  // The cast gives both entries the type Node*, without which the list's type could not be deduced
  // from a Button* and a Node*.
  for (Node* part : {static_cast<Node*>(&frame_), &glow_}) part->size(ItemFace::SIDE, ItemFace::SIDE);
  // These lie over the frame; being untouchable, they leave the touches to the button.
  for (Node* part : {&face_, &glow_, &img_zhenshangzi_, &img_lanbs_}) part->touchable(false);
  img_zhenshangzi_.position(EDGE, ItemFace::SIDE - EDGE - img_zhenshangzi_.height());
  img_lanbs_.position(ItemFace::SIDE - EDGE - img_lanbs_.width(), EDGE);
  takeDrops<LiftedItem>(*this,
                        {.received = [this](const LiftedItem& lifted) { wear(*this, lifted, heroId_); }});
  // Putting on, taking off and selling can change whether the hero wears a talisman, so the mark
  // is read again from the model.
  on<EquipExchangePositionSuccess>([this](auto&) { mark(); });
  on<EquipSellSuccess>([this](auto&) { mark(); });
}

void HeroListItemRender::show(int heroId) {
  constexpr float FACE = 55, LEFT = (ItemFace::SIDE - FACE) / 2;
  heroId_ = heroId;
  face_.removeChildren();
  if (const HeroVo* hero = model<HeroModel>().getHeroVo(heroId))
    face_.add<DisplayImageLoader>(hero->headImageRes(), Size{FACE, FACE}).position(LEFT, LEFT);
  img_zhenshangzi_.visible(model<FormationModel>().isUpFormation(heroId));
  mark();
}

void HeroListItemRender::selected(bool selected) {
  frame_.selected(selected);
  glow_.visible(selected);
}

void HeroListItemRender::mark() {
  img_lanbs_.visible(model<ItemModel>().isHeroEquip(ItemType::Talisman, heroId_));
}
