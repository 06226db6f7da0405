/*
 * Runs the talisman screen: a list of heroes, the ring with the selected hero's talisman, and the
 * bags, with a furnace button that takes dropped things apart. The selected hero is kept in
 * TalismanModel; choosing a row writes it there, then refreshes the ring and the tutorial hints.
 * The tutorial goes from teach(), which notices a new step, to guide(), which picks the hint by
 * what the selected hero has. taught_ remembers the step, and carrying_ the hint sequence that is
 * playing. The outer panel has to select a hero before it builds the inner view, whose constructor
 * already reads that choice.
 */
#include <algorithm>

#include "engine/scene/Drag.h"
#include "engine/scene/Sequence.h"
#include "game/core/Language.h"
#include "game/core/Sounds.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/RecruitModel.h"
#include "game/item/Bags.h"
#include "game/item/HeroListRenderer.h"
#include "game/item/HufuListItemRender.h"
#include "game/item/TalismanGemstoneBtnsView.h"
#include "game/item/TalismanModel.h"
#include "game/item/TalismanMoves.h"
#include "game/item/TalismanQuestions.h"
#include "game/player/MoneyUnit.h"
#include "game/ui/Alert.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "game/ui/UIPanelBase.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"

namespace {

// The heroes, the talisman of one of them, and the bags. Things are carried between them all, and into the
// furnace.
class HufuView : public View {
  static constexpr auto UI_NAME = "UITalismanMain";
  ELEMENT(Node, con_hero);
  ELEMENT(Node, con_heroTalisman);
  ELEMENT(Node, con_bag);
  ELEMENT(Button, btn_talisman);
  ELEMENT(Button, btn_gemStone);
  ELEMENT(Button, btn_peiyangbutton);
  ELEMENT(Button, btn_factory);

 public:
  HufuView() : View(UI_NAME) {
    createHeroList();
    stoneList_.size(con_bag.size());
    stoneList_.thinBar();
    // The tab is chosen once, on opening: talismans if the hero still has to put one on, gems
    // otherwise.
    stoneList_.open(hasToWearOne() ? Bag::Talisman : Bag::Gem);
    btn_peiyangbutton.onTap([this] { train(); });
    btn_factory.silent();
    toolTipTouch(btn_factory, tip<TxtTip>(lang("talisman_howToExchange")));
    takeDrops<LiftedItem>(btn_factory, {.received =
                                            [this](const LiftedItem& lifted) {
                                              // The highlight set on entering is also put out by a
                                              // drop, before the thing is taken apart.
                                              btn_factory.selected(false);
                                              takeApart(*this, lifted);
                                            },
                                        .entered = [this](auto&) { btn_factory.selected(true); },
                                        .left = [this](auto&) { btn_factory.selected(false); }});
    on<EquipExchangePositionSuccess>([this](auto& move) { moved(move.places); });
    // While EnterPalace runs, no lesson starts on opening. The next change of the guide list
    // starts it instead.
    if (!model<GuideModel>().isRunning(GuidActionId::EnterPalace)) teach();
    on<GuidListChanged>([this](auto&) { teach(); });
    on<SelectedBaoshi>([this](auto&) {
      // Only this lesson depends on the chosen gem: its hint moves from the gem to the training
      // button once one is chosen.
      if (taught_.first == GuidActionId::TrainGem) teachToTrain();
    });
  }

 private:
  // Gems are of no use before.
  static bool hasToWearOne() {
    const ItemModel& items = model<ItemModel>();
    const int hero = model<TalismanModel>().currentSelectedHeroId();
    // An empty talisman slot alone is not enough; with no talisman in the bag its tab would have
    // nothing to offer.
    return model<GuideModel>().isRunning(GuidActionId::WearTalisman) ||
           (items.getCell(hero, TALISMAN_SLOT).signalId < 0 && items.getBagItemCount(Bag::Talisman) > 0);
  }

  void createHeroList() {
    heroList_.size(con_hero.size());
    heroList_.rowSize(ItemFace::SIDE, ItemFace::SIDE);
    heroList_.arrange(column({.gap = 4}));
    heroList_.thinBar();
    showHeroes();
    onSquadChange(*this, [this] { showHeroes(); });
    heroList_.onSelect([this](int chosen) {
      // The list reports a row, and its data turns that into a hero id. The model must have the id
      // before guide() runs, which reads the selected hero from it.
      model<TalismanModel>().select(heroList_.data()[static_cast<size_t>(chosen)]);
      ring_.refresh();
      guide();
    });
  }

  void showHeroes() {
    const std::vector<int> heroes = heroesInOrder();
    const auto chosen = std::ranges::find(heroes, model<TalismanModel>().currentSelectedHeroId());
    // The new order goes in before the selection, because the index was counted in it. A hero who
    // moves from row 4 to row 2 therefore stays selected.
    heroList_.refresh(heroes);
    heroList_.select(static_cast<int>(chosen - heroes.begin()));
  }

  void train() {
    if (ring_.currentGemstone() < 0) return alert(*this, lang("talisman_4"));
    open(GEMSTONE_TRAIN, ring_.currentGemstone());
  }

  void moved(const std::vector<ItemPlace>& places) {
    // Looks for the first place with a positive container that now holds something. If the move
    // has none, there is no sound and the hint stays as it is.
    const auto worn = std::ranges::find_if(
        places, [](const ItemPlace& place) { return place.containerId > 0 && place.signalId >= 0; });
    if (worn == places.end()) return;
    playSound("equipmentHufu");  // a talisman that is put on, a gem that is set
    // A gem needs no new hint from here.
    if (thingNow(worn->signalId).itemType == ItemType::Talisman) guide();  // now there are holes for gems
  }

  // ---- The lessons of the tutorial

  static int lesson() {  // the first that runs; 0 none
    for (const int task : {GuidActionId::WearTalisman, GuidActionId::SetGems, GuidActionId::TrainGem})
      if (model<GuideModel>().isRunning(task)) return task;
    return 0;
  }

  // Each step of a lesson turns once to a hero whom it suits. From then on the player looks at whom he likes.
  void teach() {
    const int task = lesson();
    // getGuid() is asked only about a lesson that runs; without one the step is {0, 0}.
    const std::pair step{task, task ? model<GuideModel>().getGuid(task)->nowCount : 0};
    // Stores the new step and compares the old one in one go. The same step reported twice stops
    // here, so the player is not turned away from a hero he has chosen, while going from count 0
    // to 1 passes. It must be stored before turnTo(), since selecting a hero can run guide(),
    // which reads taught_. As taught_ starts as {0, 0}, nothing happens on opening without a
    // lesson.
    if (std::exchange(taught_, step) == step) return;
    if (task == GuidActionId::TrainGem) turnTo(hasGem);
    if (task == GuidActionId::SetGems) turnTo(hasRoomForGem);
    guide();
  }

  // By what the selected hero has.
  void guide() {
    // A sequence still waiting for its second hint would otherwise open it over the hint chosen
    // now.
    if (carrying_) carrying_->remove();
    closeGuid(*this);
    const auto& [task, done] = taught_;
    if (task == GuidActionId::TrainGem) {
      teachToTrain();
    } else if (task == GuidActionId::SetGems &&
               hasRoomForGem(model<TalismanModel>().currentSelectedHeroId())) {
      // The first hint differs once a step of the lesson is done, that is after the count has left
      // 0.
      teachToCarry(task, Bag::Gem, done ? "guidbtnhufu4" : "guidbtnhufu3", "guidbtnhufu5");
    } else if (task) {
      // Reached by the wearing lesson, and also by the gem lesson when no gem in the bag fits the
      // selected hero: then he is shown how to put on a talisman.
      teachToCarry(task, Bag::Talisman, "guidbtnhufu1", "guidbtnhufu2");
    }
  }

  // He wears what the lesson is about, if anybody does.
  void turnTo(bool (*suits)(int hero)) {
    // A hero who suits already is kept, even if others come before him in the list.
    if (suits(model<TalismanModel>().currentSelectedHeroId())) return;
    const std::vector<int>& heroes = heroList_.data();
    const auto hero = std::ranges::find_if(heroes, suits);
    if (hero != heroes.end()) heroList_.select(static_cast<int>(hero - heroes.begin()));
  }

  static bool hasGem(int hero) {
    const ItemVo worn = model<ItemModel>().getCell(hero, TALISMAN_SLOT);
    // The empty slot is ruled out first, so holdsGems() is asked only about a real signalId.
    return worn.signalId >= 0 && model<ItemModel>().holdsGems(worn.signalId);
  }

  static bool hasRoomForGem(int hero) {
    // True as soon as one gem in the gem bag finds room with this hero; gems lying elsewhere do
    // not count.
    return std::ranges::any_of(model<ItemModel>().allItemList(), [hero](const auto& entry) {
      return entry.second.containerId == Bag::Gem && hasRoomFor(hero, entry.second);
    });
  }

  void teachToTrain() {
    const Node* gem = ring_.firstGem();
    // Without a gem in the ring there is nothing to point at, so an earlier hint is closed too.
    if (!gem) return closeGuid(*this);
    const bool isChosen = ring_.currentGemstone() >= 0;
    openGuid(*this, isChosen ? btn_peiyangbutton : *gem, lang(isChosen ? "guidbtnhufu7" : "guidbtnhufu6"),
             GuidActionId::TrainGem);
  }

  void teachToCarry(int task, int bag, const char* take, const char* put) {
    // The bag has to be open before the sequence starts, since carryLesson() searches whatever
    // stoneList_ shows.
    stoneList_.open(bag);
    // Kept so that guide() can stop the sequence when the step or the hero changes.
    carrying_ = play(*this, carryLesson(task, take, put));
  }

  // Where to take it from; and after a while, or once it hangs from the finger, where to.
  Sequence carryLesson(int task, const char* take, const char* put) {
    co_await pause(1ms);  // what lies in the bag has its place by then
    const auto& cells = stoneList_.data();
    // The data holds empty cells too, marked by a negative signalId. Talismans are taken as they
    // come, gems only if the selected hero has room for them. The position found is also the
    // cell's index, which reveal() needs.
    const auto thing = std::ranges::find_if(cells, [](const ItemVo& cell) {
      const int hero = model<TalismanModel>().currentSelectedHeroId();
      return cell.signalId >= 0 && (cell.itemType != ItemType::Gem || hasRoomFor(hero, cell));
    });
    if (thing == cells.end()) co_return;
    openGuid(*this, stoneList_.reveal(static_cast<int>(thing - cells.begin())), lang(take), task);
    // Goes on after five seconds or at the start of a drag, whichever is first. Both are tied to
    // the owner of this wait and not to the view, which is why ::on is called instead of the
    // view's own.
    co_await Wait<>([](const Owner& wait, const std::function<void()>& go) {
      stage().clock().after(wait, 5000ms, go);
      ::on<StartDragTalism>(wait, [go](auto&) { go(); });
    });
    openGuid(*this, ring_, lang(put), task);
  }

  // Members are built in the order of their declaration, so the containers declared at the top
  // exist by now, and these three are ready when the constructor's body uses them.
  List<HeroListItemRender, int>& heroList_ = con_hero.add<List<HeroListItemRender, int>>();
  TalismanGemstoneBtnsView& ring_ =
      con_heroTalisman.add<TalismanGemstoneBtnsView>(*this, con_heroTalisman.size());
  using Cells = Bags<HufuListItemRender>;
  // Twelve cells in three columns: at least four rows are shown, however little the bag holds.
  Cells& stoneList_ =
      con_bag.add<Cells>(Cells::Tabbed{{btn_talisman, Bag::Talisman}, {btn_gemStone, Bag::Gem}},
                         BagGrid{.columns = 3, .fewestCells = 12});
  std::pair<int, int> taught_;  // the lesson that goes on, and how many steps of it are done
  Ref<Node> carrying_;
};

class HufuMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UITalismanMains";
  ELEMENT(Node, img_lv2);
  ELEMENT(Node, img_zi2);
  ELEMENT(Button, btn_exchange);
  ELEMENT(Label, lb_suipian);
  ELEMENT(Label, lb_jinghua);
  ELEMENT(Node, con_hufu);

 public:
  explicit HufuMainView(std::optional<int> heroId) : UIPanelBase(UI_NAME) {
    // Has to come before HufuView is added. Without an id the earlier selection in the model
    // stays.
    if (heroId) model<TalismanModel>().select(*heroId);
    setIconTip(img_lv2, "baoshisuipian");
    setIconTip(img_zi2, "baoshijinghua");
    btn_exchange.onTap([] {
      ::close(HUFU);
      open(STORE);
    });
    con_hufu.add<HufuView>();
  }

 private:
  MoneyUnit fragments_{lb_suipian, MoneyUnit::PIECE1, {}, MoneyUnit::Digits::All};
  MoneyUnit essence_{lb_jinghua, MoneyUnit::PIECE2, {}, MoneyUnit::Digits::All};
};

const ModuleSpec hufu = module<HufuMainView>(
    HUFU, {.layouts = {"UITalismanMains", "UITalismanMain", "UITalismanExchangeSuipianPop"}});

}  // namespace
