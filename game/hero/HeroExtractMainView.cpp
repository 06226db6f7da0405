/*
 * Lets the player search for heroes and shows what he gets. HeroExtractMainView swaps between a
 * face, where he picks a kind, and an inside view that pairs the card of that kind with the award
 * view. A tap on the card becomes a SearchHeroes question, asked in the name of HeroExtractModel,
 * so its ending doesn't depend on the card. GetHeroSuccess then makes the main view take the finds
 * out of seekFruitList and show them beside the card of the kind in latest. If the line breaks,
 * SearchLost comes after the next login and renews the card.
 */
#include "engine/scene/Sequence.h"
#include "game/core/Countdowns.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroExtractAwardView.h"
#include "game/hero/HeroExtractFaceView.h"
#include "game/net/Questions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/View.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/hero.pb.h"

// The search for heroes: a face with both kinds of search, and behind it the card of one kind with what has
// been found.

namespace {

constexpr auto BACKGROUND = "img_hero_extracet_bg.jpg";

// The values go to the server as they are: ten searches are sent as 2, not as 10.
enum class Times { One = 1, Ten = 2 };

struct SearchHeroes {
  Times times;
  SearchKind kind;
  bool isFree;  // as he has read: what he pays for doesn't use up a free one that comes meanwhile
  // A single search that he expects to pay for carries a third parameter, 1, where hasOurRules()
  // holds. A free one, or ten at once, goes with two.
  auto message() const {
    auto wish = request(Ask::SearchHeroes, {static_cast<int>(times), static_cast<int>(kind)});
    if (times == Times::One && !isFree && hasOurRules()) wish.add_params(1);
    return wish;
  }
  bool isAnswer(const msg::HeroLotteryResMsg& found) const { return found.result_size() > 0; }
};

int priceOf(SearchKind kind, Times times) { return searchPrice(kind, times == Times::Ten); }

// Having exactly the price is enough.
bool canPay(SearchKind kind, Times times) {
  return priceOf(kind, times) <= (kind == SearchKind::Coins ? user().coin : user().goldCoin);
}

void tellLack(const Owner& reader, SearchKind kind, Times times) {
  kind == SearchKind::Coins ? alertLackOfCoins(reader) : alertLackOfGold(reader, priceOf(kind, times));
}

struct SearchLost {};

// The line broke before the answer came. He hears of it when he is back, wherever he looks by then.
Sequence tellAfterLogin() {
  // SearchLost goes out before the alert, so an open card has already been renewed when he reads
  // it.
  co_await heard<UserLoginDataOk>();
  emit(SearchLost{});
  alert(mainView(), lang("heroExtract_lost"));
}

bool isGuided(int task) { return model<GuideModel>().isRunning(task); }

class HeroExtractTopView : public View {
  static constexpr auto UI_NAME = "UIHeroExtractTop";
  ELEMENT(Node, img_782liang);
  ELEMENT(Node, img_title);
  ELEMENT(Label, lb_coin);
  ELEMENT(Label, lb_gold);

 public:
  HeroExtractTopView() : View(UI_NAME) {
    // Starts at 1, so the first child gets no anchor here.
    for (int i = 1; i < children(); ++i)
      anchor(child(i), &child(i) == &img_title ? Anchor::TopLeft : Anchor::Top);
    // Runs once now and again whenever the stage changes its size, so the strip keeps spanning the
    // full width.
    const auto stretch = [this] { img_782liang.width(stage().width()); };
    stretch();
    stage().onResize(*this, stretch);
  }

 private:
  MoneyUnit coins_{lb_coin, MoneyUnit::COIN, {.rises = false}};
  MoneyUnit gold_{lb_gold, MoneyUnit::GOLDCOIN, {.rises = false}};
};

// The card of one kind of search. The layout has what both kinds need.
class HeroExtractInsideItemView : public View {
  static constexpr auto UI_NAME = "UIHeroExtractInsideItem";
  ELEMENT(Node, img_qianbika);
  ELEMENT(Node, img_qianbitu);
  ELEMENT(Node, img_qianbizi);
  ELEMENT(Node, img_icoqianbi1);
  ELEMENT(Node, img_icoqianbi2);
  ELEMENT(Node, img_yuanbaoka);
  ELEMENT(Node, img_yuanbaotu);
  ELEMENT(Node, img_yuanbaozi);
  ELEMENT(Node, img_icoyuanbao1);
  ELEMENT(Node, img_icoyuanbao2);
  ELEMENT(Button, btn_annioubutton1);
  ELEMENT(Button, btn_annioubutton2);
  ELEMENT(Button, btn_anniohbutton1);
  ELEMENT(Button, btn_anniohbutton2);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txtone);

 public:
  explicit HeroExtractInsideItemView(SearchKind kind)
      : View(UI_NAME), isForCoins_(kind == SearchKind::Coins) {
    const std::initializer_list<Node*> ofCoins = {&img_qianbika,     &img_qianbitu,   &img_qianbizi,
                                                  &img_icoqianbi1,   &img_icoqianbi2, &btn_annioubutton1,
                                                  &btn_annioubutton2},
                                       ofGold = {&img_yuanbaoka,    &img_yuanbaotu,   &img_yuanbaozi,
                                                 &img_icoyuanbao1,  &img_icoyuanbao2, &btn_anniohbutton1,
                                                 &btn_anniohbutton2};
    // The layout holds the parts of both kinds, so a card for coins hides those in ofGold, and the
    // other way round.
    for (Node* part : isForCoins_ ? ofGold : ofCoins) part->visible(false);
    lb_txt1.text(priceOf(kind, Times::One));
    lb_txt2.text(priceOf(kind, Times::Ten));
    one().onTap([this] { search(Times::One); });
    ten().onTap([this] { search(Times::Ten); });
    refresh();
    on<GetHeroSuccess>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refresh(); });
    on<TimeUpdate>([this](auto&) { refresh(); });  // the next free one comes while the card lies there
    const int lesson = isForCoins_ ? GuidActionId::FirstSearch : GuidActionId::SecondSearch;
    if (isGuided(lesson)) openGuid(*this, one(), lang("guidtanxun2"), lesson);
  }

  void canSearch(bool can) {
    for (Button* button : {&one(), &ten()}) button->enabled(can);
  }

 private:
  Button& one() { return isForCoins_ ? btn_annioubutton1 : btn_anniohbutton1; }
  Button& ten() { return isForCoins_ ? btn_annioubutton2 : btn_anniohbutton2; }
  SearchKind kind() const { return isForCoins_ ? SearchKind::Coins : SearchKind::Gold; }

  // Keeps isFree_ in step with the label, so that search() sends what the player has read. Only
  // the single search can be free: its price and icon vanish then, while the price for ten stays.
  void refresh() {
    constexpr Color PAYABLE = 0xFFF2D0;
    const HeroExtractModel& search = model<HeroExtractModel>();
    isFree_ = isForCoins_ ? search.isCoinFree() : search.isYuanbaoFree();
    lb_txtone.text(lang(isFree_ ? "heroExtract_mianfei" : "heroExtract_onenum"));
    showIf(!isFree_, {&lb_txt1, isForCoins_ ? &img_icoqianbi1 : &img_icoyuanbao1});
    colorPrice(lb_txt1, canPay(kind(), Times::One), PAYABLE);
    colorPrice(lb_txt2, canPay(kind(), Times::Ten), PAYABLE);
  }

  void search(Times times) {
    // One search at a time: a second tap is ignored until the first has ended.
    if (waiting<SearchHeroes>()) return;
    HeroExtractModel& search = model<HeroExtractModel>();
    const SearchHeroes wish{times, kind(), isFree_ && times == Times::One};
    // Until the server has told the times, a single search goes out even without the money, as it
    // may be free. With 0 coins, one search is then asked for, but ten at once end in tellLack().
    const bool mayBeFree = wish.isFree || (search.isUntold() && times == Times::One);
    if (!mayBeFree && !canPay(wish.kind, times)) return tellLack(*this, wish.kind, times);
    // Set before the question, because showFinds() picks the card by it when the answer comes.
    search.latest = wish.kind;
    // The callback holds a copy of the wish and nothing of the card, which may be gone by then.
    ask(search, wish, [wish](Ending how) {
      if (how == Ending::Lost) play(mainView(), tellAfterLogin());
      // What remains is a refused search that was to be paid and about which he hasn't been told
      // yet.
      if (wish.isFree || how != Ending::Refused || isTold(how)) return;
      if (!canPay(wish.kind, wish.times))
        tellLack(mainView(), wish.kind, wish.times);  // it went elsewhere meanwhile
    });
  }

  const bool isForCoins_;
  bool isFree_ = false;
};

class HeroExtractInsideView : public Node {
 public:
  // The card is declared before the award view, whose first callback opens the card's buttons
  // again.
  HeroExtractInsideView(SearchKind kind, std::function<void()> confirmed)
      : insideItem(add<HeroExtractInsideItemView>(kind)),
        award_(add<HeroExtractAwardView>([this] { insideItem.canSearch(true); }, std::move(confirmed))) {
    constexpr Point PLACE{530, 56};
    // The card starts at the right edge of the stage and slides to its place within a second.
    insideItem.position(stage().width(), PLACE.y);
    tween(insideItem, 1s, Ease::Out).x(PLACE.x);
  }

  // The buttons stay shut while finds are shown, until the award view calls back.
  void show(const std::vector<HeroExtractVo>& finds) {
    insideItem.canSearch(false);
    award_.setAward(finds);
  }

 private:
  HeroExtractInsideItemView& insideItem;
  HeroExtractAwardView& award_;
};

class HeroExtractMainView : public Node {
 public:
  HeroExtractMainView() {
    addBackdrop(*this, BACKGROUND);
    anchor(middle_, Anchor::Center);
    btn_guanbi.name("btn_guanbibutton");
    btn_guanbi.position(583, 0);
    anchor(btn_guanbi, Anchor::TopRight);
    // From an open card this leads back to the face. On the face, or during the second lesson, it
    // closes the whole screen.
    btn_guanbi.onTap([this] { inside_ && !isScripted_ ? quit() : remove(); });
    on<GetHeroSuccess>([this](auto&) { showFinds(); });
    on<SearchLost>([this](auto&) {
      if (inside_) enter(kind_);  // else old finds would pass for those of the search that was lost
    });
    if (isScripted_) enter(SearchKind::Gold);
    // Comes after enter(), so finds of a search for gold use the card that the lesson has just
    // opened.
    showFinds();
  }

 private:
  // At most one card is open: the old one goes, with its award view, before the new one is added.
  void enter(SearchKind kind) {
    if (inside_) inside_->remove();
    kind_ = kind;
    faceView.visible(false);
    inside_ = middle_.add<HeroExtractInsideView>(kind, [this] { confirmed(); });
  }

  // The second lesson follows the first, and ends all this.
  void confirmed() {
    if (isScripted_) return remove();
    // Asked again after each confirmation, as the first lesson may have ended since the screen was
    // opened.
    isScripted_ = isSecondNext();
    if (isScripted_) enter(SearchKind::Gold);
  }

  void quit() {
    confirmed();  // whoever closes what was found has seen it
    // confirmed() has just opened the card for the second lesson, which must not be removed here.
    if (isScripted_) return;
    inside_->remove();
    faceView.visible(true);
  }

  // Once, beside the card of their search, also when the player has left that, or all of this, meanwhile.
  void showFinds() {
    HeroExtractModel& search = model<HeroExtractModel>();
    // Emptying the list in the same step keeps the same finds from being shown twice.
    const std::vector<HeroExtractVo> finds = std::exchange(search.seekFruitList, {});
    if (finds.empty()) return;
    // An open card of the right kind is kept. Any other is replaced, so finds for gold never lie
    // beside the card for coins.
    if (!inside_ || kind_ != search.latest) enter(search.latest);
    inside_->show(finds);
  }

  static bool isSecondNext() {
    return !isGuided(GuidActionId::FirstSearch) && isGuided(GuidActionId::SecondSearch);
  }

  bool isScripted_ = isSecondNext();  // leads straight to the search for gold
  Node& middle_ = add();
  // Needs middle_, so it must stay declared below it.
  HeroExtractFaceView& faceView = middle_.add<HeroExtractFaceView>([this](SearchKind kind) { enter(kind); });
  HeroExtractTopView& topView = add<HeroExtractTopView>();
  Button& btn_guanbi = adopt(makeButton("btn_guanbibutton", "UIResCommonMobile"));
  // quit() removes the view without resetting this, so the tests of inside_ rely on the Ref
  // turning empty by itself.
  Ref<HeroExtractInsideView> inside_;
  SearchKind kind_ = SearchKind::Coins;
};

const ModuleSpec heroExtract = module<HeroExtractMainView>(
    HERO_EXTRACT,
    {.form = Form::OverScene,
     .layouts = {"UIHeroExtractTop", "UIHeroExtractFace", "UIHeroExtractInsideItem", "UIHeroExtractBlue",
                 "UIHeroExtractPurple"},
     .optional = [](auto&) {
       return std::vector{pack("UIResOpenBoxMover"), img(BACKGROUND, std::string("img/") + BACKGROUND)};
     }});

}  // namespace
