/*
 * Makes the city's buildings answer to touch and keeps the producing ones in step with their
 * products. A tap on such a house goes through visit(), which opens a panel, harvests or does
 * both, while a tap on its mark harvests directly. bringIn() shuts house and mark and calls
 * harvest(); the Harvested event comes back to tell(), and show() opens them again.
 * ProductStateChange leads to show() as well, so what stands above a house is read afresh from the
 * model each time.
 */
#include "game/city/HomeMapView.h"

#include <algorithm>

#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/city/Harvest.h"
#include "game/city/Yield.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/main/MainButtons.h"
#include "game/main/OnHookManage.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/Modules.h"
#include "proto/Buildings.h"
#include "proto/GuidActionId.h"

using State = ProductVo::State;

HomeMapView::HomeMapView()
    : View(UI_NAME),
      places_{workplace(Building::Coin, img_JZ_JinKuang, {120, 0}),
              workplace(Building::Merit, img_JZ_DaoGuang, {80, -75}),
              workplace(Building::BookFragments, img_JZ_JunShiFu, {210, 93}),
              workplace(Building::StrengthenStones, img_JZ_TieJiangPu, {158, 69}, &mov_TieJiang),
              workplace(Building::Anima, img_JZ_NongTian, {110, -75}, &mov_ShuiChe)} {
  enliven();
  // The mirrored pictures go in at child 0 and so lie behind the buildings.
  continueLand();
  img_JZ_JiShi.adopt(makePicture("img_shangdian", "UIResbuildingState")).position(100, 0);
  lead(img_JZ_JiShi, [] { open(STORE); });
  lead(img_JZ_FuDi, [] { model<OnHookManage>().start(); });
  lead(img_JZ_XiaoWuChang, [] { open(TRAINING_UI); });
  img_JZ_XiaoWuChang.touchable(isButtonOpen("btn_xunlian"));
  // The handlers below keep references to these entries. That holds because places_ is const and
  // its elements are not moved while the view lives.
  for (const Workplace& place : places_) {
    lead(
        place.house, [this, &place] { visit(place); }, place.alive);
    place.mark.onTouch([this, &place](const Touch& touch) {
      if (touch.phase != Phase::Ended) return;
      bringIn(place);
      model<OnHookManage>().end();
    });
    show(place);
  }
  on<ProductStateChange>([this](const ProductStateChange& change) {
    if (const Workplace* place = placeOf(change.itemId)) show(*place);
  });
  on<Harvested>([this](const Harvested& harvested) { tell(harvested); });
  on<OpenGuid>([this](const OpenGuid& guid) {
    // Only a guide that names no button is meant for the city here; isTaken tells the sender
    // whether the smithy was pointed at.
    if (guid.button.empty()) guid.isTaken = pointAtSmithy();
  });
}

// Its mark lies that far from the building's corner.
HomeMapView::Workplace HomeMapView::workplace(int building, Node& house, Point mark, Node* alive) {
  // This runs while places_ is being initialised. It may read the houses only because they are
  // declared before places_ in the class.
  BuildingStateView& state = add<BuildingStateView>(building);
  state.position(house.x() + mark.x, house.y() + mark.y);
  return {building, house, state, alive};
}

void HomeMapView::enliven() {
  constexpr float SLOW = 8;
  for (int i = 0; i < children(); ++i) {
    // The moving pictures take no touch, so that a tap on one of them reaches what lies below.
    auto* clip = dynamic_cast<Clip*>(&child(i));
    if (!clip) continue;
    clip->touchable(false);
    if (clip->name().starts_with("mov_DengLong")) clip->rate(SLOW);
  }
}

// A window that is wider than the land sees it go on to both sides, as in a mirror.
void HomeMapView::continueLand() {
  for (const float edge : {img_map.x(), img_map.x() + img_map.width()}) {
    Node& beyond = adopt(makePicture("img_map", "UIResHomeBg"), 0);
    beyond.size(img_map.size());
    beyond.scaleX(-beyond.scaleX());
    // The negative scale makes the picture run leftwards from its x. With land from 0 to 1000, the
    // copy for edge 0 sits at 0 and covers -1000 to 0; the one for edge 1000 sits at 2000 and
    // covers 1000 to 2000.
    beyond.x(2 * edge - img_map.x());
    beyond.touchable(false);
  }
}

// It lights up below a finger or a mouse. A drag that ends close to where it began is a tap all the same.
void HomeMapView::lead(Node& house, std::function<void()> tapped, Node* alive) {
  house.cursor(HAND);
  house.onTouch([&house, alive](const Touch& touch) {
    constexpr Color LIT = 0xFFFF99;
    // Each way in which a touch can end takes the light away, also when the finger slides off or
    // the touch is cancelled; otherwise the house would stay lit.
    const bool isOver =
        touch.phase == Phase::Ended || touch.phase == Phase::Cancelled || touch.phase == Phase::Left;
    for (Node* part : {&house, alive})
      if (part) part->tint(isOver ? WHITE : LIT);
  });
  onTap(house, [tapped = std::move(tapped)](Touch&) { tapped(); });
}

void HomeMapView::visit(const Workplace& place) {
  const ProductVo* product = model<ProduceModel>().getCurrentProduct(place.building);
  if (!product) return;
  const State state = product->state();
  // A running building shows its progress. An idle or ready one offers the choice of products,
  // except for the farm, and a ready one is harvested besides.
  if (state == State::Producing) {
    open(PRODUCTION, place.building);
  } else if (place.building != Building::Anima) {  // the farm has no choice
    open(PRODUCE, place.building);
  }
  if (state == State::Ready) bringIn(place);
  model<OnHookManage>().end();
}

// Nobody can ask for it twice: the building hears nothing until it is told how that ended.
void HomeMapView::bringIn(const Workplace& place) {
  // Both are shut before harvest() is called, so that show(), reached through Harvested, has the
  // last word.
  place.mark.visible(false);
  place.house.touchable(false);
  harvest(place.building);
}

void HomeMapView::tell(const Harvested& harvested) {
  const Workplace* place = placeOf(harvested.building);
  if (!place) return;
  const Point from = place->mark.position() + Point{-10, 10};
  // An amount of 0 floats no number, but show() below still has to run, or the house would stay
  // untouchable.
  if (harvested.amount > 0)
    floatNumber(stage(), harvested.amount, {.from = toStage(from), .to = toStage(from).y - 40, .time = 800ms},
                yieldOf(harvested.building).icon);
  show(*place);
}

void HomeMapView::show(const Workplace& place) {
  const ProductVo* product = model<ProduceModel>().getCurrentProduct(place.building);
  // Without a product the building counts as producing: no sign stands above it and its mark takes
  // no tap, while visit() returns early.
  const State state = product ? product->state() : State::Producing;
  place.mark.show(state);
  place.mark.visible(true);
  // Only a ready mark takes the tap, since its handler harvests without looking at the state.
  place.mark.touchable(state == State::Ready);
  place.house.touchable(true);
}

const HomeMapView::Workplace* HomeMapView::placeOf(int building) const {
  const auto place = std::ranges::find(places_, building, &Workplace::building);
  // Buildings that do not produce are not in the list and give null, which the callers check.
  return place == places_.end() ? nullptr : &*place;
}

bool HomeMapView::pointAtSmithy() {
  if (!model<GuideModel>().isRunning(GuidActionId::VisitHome)) return false;
  openGuid(*this, img_JZ_TieJiangPu, lang("guid_home"), GuidActionId::VisitHome);
  return true;
}
