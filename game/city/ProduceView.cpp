/*
 * Lets the player choose what a building makes and pay for it with provisions, or with gold too
 * for an immediate yield. The panel builds one row for each product in the building's table entry,
 * and the tick box switches what all rows show and which way choose() takes. Rows and description
 * refresh themselves on the model's events, so prices follow a building that rises while the panel
 * is open. During the guide's lesson the smithy's panel stays open after a choice, until the
 * guide's list says that the lesson is over.
 */
#include "engine/controls/TickBox.h"
#include "engine/scene/Gestures.h"
#include "game/city/Harvest.h"
#include "game/city/Yield.h"
#include "game/core/Language.h"
#include "game/economy/BuildingInfo.h"
#include "game/economy/ProduceModel.h"
#include "game/economy/ProductInfo.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/main/OnHookManage.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/View.h"
#include "proto/Buildings.h"
#include "proto/GuidActionId.h"

namespace {

int priceOf(int product) {  // of all its time, in gold
  const ProductInfo* info = table<ProductInfo>().find(product);
  // The factor is 64 bits wide so that a long time limit does not overflow an int: 3,000,000
  // becomes 3,000,000,000. A product that the table lacks is priced for a time of 0.
  return priceToFinish(info ? info->timeLimit * int64_t{1000} : 0);
}

// A product with its yield, its time and its price. The whole row is its button.
class ProductItemView : public View {
  static constexpr auto UI_NAME = "UIProduceItem";
  ELEMENT(Button, btn_chanpin);
  ELEMENT(Node, con_icon);
  ELEMENT(Label, lb_num);
  ELEMENT(Label, lb_need);
  ELEMENT(Label, lb_consume);

 public:
  static constexpr float STEP = 71;

  ProductItemView(int building, int product, int place, std::function<void()> chosen)
      : View(UI_NAME), building_(building), product_(product) {
    // Everything but the button lets touches through, so a tap on the picture or a text still
    // reaches it.
    for (int i = 0; i < children(); ++i) child(i).touchable(&child(i) == &btn_chanpin);
    y(STEP * static_cast<float>(place));
    con_icon.add<DisplayImageLoader>(yieldOf(building).picture, con_icon.size());
    colorName(lb_need, lb_need.style().color);
    // The words for the time go by the row and not by the product's limit: row 0 reads home_15,
    // row 2 reads home_17. The order of products in the table must therefore match these texts.
    takesTime_ = lang("home_14", {{"num", lang("home_" + std::to_string(15 + place))}});
    takesGold_ = lang("home_atOnce", {{"num", priceOf(product)}});
    finishAtOnce(false);
    // Provisions decide the colour of the price, and the product's state may change cost and
    // yield, so either event calls for a refresh.
    on<UserBaseDataChange>([this](auto&) { refresh(); });
    on<ProductStateChange>([this](auto&) { refresh(); });
    refresh();
    btn_chanpin.onTap(std::move(chosen));
  }

  // Nobody asks the player before he pays: he reads the price here.
  void finishAtOnce(bool isForGold) { lb_need.text(isForGold ? takesGold_ : takesTime_); }

 private:
  // The building rises with the player: it gives and takes more by then.
  void refresh() {
    // The cost is fetched each time, because a stored one would go stale when the building rises.
    const int cost = costOf(building_, product_);
    lb_num.text("×" + std::to_string(model<ProduceModel>().getCurrentProductNum(product_, building_)));
    lb_consume.text(lang("home_13", {{"num", cost}}));
    colorPrice(lb_consume, cost <= user().anima, usual_);
  }

  const int building_, product_;
  // Taken before the constructor's body runs, hence before refresh() can colour the label for the
  // first time. Read later, it might keep the warning colour as the usual one.
  const Color usual_ = lb_consume.style().color;
  std::string takesTime_, takesGold_;
};

// What a building can make: for provisions and time, or at once for gold too.
class ProduceView : public View {
  static constexpr auto UI_NAME = "UIProduce";
  ELEMENT(Node, con_title);
  ELEMENT(Label, lb_des);
  ELEMENT(Node, con_products);
  ELEMENT(Node, con_gold);
  ELEMENT(Button, btn_guanbibutton);

 public:
  explicit ProduceView(int building) : View(UI_NAME), building_(building) {
    btn_guanbibutton.onTap([this] { remove(); });
    // A building without a title picture, such as the farm, leaves the place empty.
    if (const char* title = titleOf(building)) con_title.adopt(spare(title));
    on<ProductStateChange>([this](auto&) { describe(); });
    describe();
    // A building that is not in the table gets no rows. Each row's place is the number of rows
    // before it, so they stack from 0 downwards in steps of 71.
    if (const BuildingInfo* info = table<BuildingInfo>().find(building))
      for (const int product : info->productId)
        rows_.push_back(&con_products.add<ProductItemView>(building, product, static_cast<int>(rows_.size()),
                                                           [this, product] { choose(product); }));
    offerGold();
    // The guide's box points at the first row, so the rows must exist by now.
    if (isLesson_ && !rows_.empty()) teach();
  }

 private:
  static const char* titleOf(int building) {
    switch (building) {
      case Building::Coin:
        return "img_jinkuangzi";
      case Building::Merit:
        return "img_daoguanzi";
      case Building::BookFragments:
        return "img_junshifuzi";
      case Building::StrengthenStones:
        return "img_tiejiangpuzi";
    }
    return nullptr;
  }

  void describe() {
    const ProduceModel& city = model<ProduceModel>();
    const std::string name = nameOf(building_);
    // A next level of 0 means that nothing more is to be unlocked, and the other text is shown.
    const int next = city.getCurrentLockLevel(building_);
    lb_des.text(lang("home_9", {{"name", name}, {"lv", city.getCurrentProduct(building_)->level}}) + "（" +
                (next ? lang("home_10", {{"lv", next}, {"name", name}}) : lang("home_11")) + "）");
  }

  void offerGold() {
    Label& words = con_gold.add<Label>("元宝加速完成", TextStyle{.size = 15, .color = 0xFFF2D0});
    words.position(gold_.width() + 6, std::round((gold_.height() - words.height()) / 2));
    // The words work like the box itself. They flip the tick first, since tellPrices() reads it.
    onTap(words, [this](Touch&) {
      gold_.ticked(!gold_.ticked());
      tellPrices();
    });
    gold_.onFlip([this] { tellPrices(); });
  }

  void tellPrices() {
    for (ProductItemView* row : rows_) row->finishAtOnce(gold_.ticked());
  }

  void choose(int product) {
    // Provisions are needed either way and are checked first, gold only when the box is ticked. On
    // a lack of either, the panel stays open and nothing is sent.
    if (user().anima < costOf(building_, product)) return alert(*this, lang("home_1"));
    if (gold_.ticked()) {
      if (user().goldCoin < priceOf(product)) return alertLackOfGold(*this, priceOf(product), "home_2");
      finishAtOnce(product);
    } else {
      produce({building_, product});
      // In a lesson the panel waits for GuidListChanged instead, because teach() removes it there.
      if (!isLesson_) remove();
    }
    model<OnHookManage>().end();
  }

  void finishAtOnce(int product) {
    // No row can be chosen while the purchase is on its way. The callback below ignores how it
    // ended, so a refusal frees the panel as well.
    touchable(false);
    const ProduceForGold wish{ProduceForGold::StartAndFinish, building_, product};
    // The floating number and the messages belong to buyYield(), which is owned by the main view;
    // the question below belongs to this panel and only gives the touch back.
    buyYield(wish, priceOf(product), toStage({120, 70}));
    ask(*this, wish, [this](Ending) { touchable(true); });
  }

  // The first production ends the lesson, and its panel with it.
  void teach() {
    openGuid(*this, *rows_.front(), lang("guid_home1"), GuidActionId::VisitHome, GuidBox::Above);
    // The list can change for other reasons, so the panel goes only when this lesson no longer
    // runs.
    on<GuidListChanged>([this](auto&) {
      if (!isLesson()) remove();
    });
  }
  static bool isLesson() { return model<GuideModel>().isRunning(GuidActionId::VisitHome); }

  const int building_;
  // Fixed when the panel opens, unlike isLesson(), which asks the guide anew. Once the lesson is
  // over the two differ, and choose() still goes by this one. It reads building_, which must stay
  // declared above it.
  const bool isLesson_ = building_ == Building::StrengthenStones && isLesson();
  std::vector<ProductItemView*> rows_;
  TickBox& gold_ = con_gold.add<TickBox>(spare("img_dagoukuang"), spare("img_dagou"));
};

bool canChoose(int building) {
  // The description reads the current product without a check, so a building that has none must
  // not get this far.
  return isOpen(HOME) && model<ProduceModel>().getCurrentProduct(building) && !hasWish(building);
}

void leadBackToCampaign() {
  const GuideModel& guide = model<GuideModel>();
  // Closing the panel moves the guide on: to the way back if the lesson is done, otherwise
  // GuiComplete is sent while the visit is still running.
  if (guide.isRunning(GuidActionId::BackToCampaign)) return void(carryTask(GuidActionId::BackToCampaign));
  if (guide.isRunning(GuidActionId::VisitHome)) emit(GuiComplete{});  // it is still to be done
}

const ModuleSpec produce = module<ProduceView>(
    PRODUCE,
    {.layouts = {"UIProduce", "UIProduceItem"}, .takes = from<int>(canChoose), .closed = leadBackToCampaign});

}  // namespace
