// The board: what the player does there, one thing after the other.

#include <algorithm>
#include <array>

#include "engine/scene/Gestures.h"
#include "engine/scene/Stage.h"
#include "game/award/RewardVo.h"
#include "game/battle/FightModel.h"
#include "game/battle/KeepCurrent.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Countdowns.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/games/XYYBuying.h"
#include "game/games/XYYFights.h"
#include "game/games/XYYMapScene.h"
#include "game/games/XYYPopUps.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/main/MainUIView.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Effects.h"
#include "game/ui/InReach.h"
#include "game/ui/ModuleSpec.h"
#include "proto/Ask.h"
#include "proto/BoardNews.h"
#include "proto/GuidActionId.h"
#include "proto/board.pb.h"

namespace {

constexpr auto DIE = "XYYDice";
constexpr std::array POP_UPS{XYY_ANSWER, XYY_STORE, XYY_MINING};

struct EnterBoard {
  static constexpr bool REPEATABLE = true;
  bool comesBack = false;  // to the board that he still sees
  auto message() const {
    return comesBack ? request(Ask::BoardGame, {BoardAction::Enter, 1, 1})
                     : request(Ask::BoardGame, {BoardAction::Enter, 1});
  }
  bool isAnswer(const msg::MyZillionaireResMsg& news) const { return news.type() == BoardNews::Entered; }
};

// Each leads to a way.
struct Throw {
  auto message() const { return request(Ask::BoardGame, {BoardAction::Roll}); }
  bool isAnswer(const msg::MyZillionaireResMsg& news) const { return news.type() == BoardNews::Moved; }
};
struct Teleport {
  int point;
  auto message() const { return request(Ask::BoardGame, {BoardAction::Teleport, point}); }
  bool isAnswer(const msg::MyZillionaireResMsg& news) const { return news.type() == BoardNews::Moved; }
};

struct Arrive {
  auto message() const { return request(Ask::BoardGame, {BoardAction::Arrived}); }
  bool isAnswer(const msg::MyZillionaireResMsg& news) const { return news.type() == BoardNews::Arrived; }
};

// The dice, and what they run on.
class XYYMainUIView : public View {
  static constexpr auto UI_NAME = "UIXYYMain";
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txtTime);
  ELEMENT(Node, img_quan);
  ELEMENT(Node, img_number);

 public:
  ELEMENT(Button, btn_dice);
  ELEMENT(Button, btn_telecontrolDice);

  XYYMainUIView() : View(UI_NAME) {
    for (Node* number : {static_cast<Node*>(&lb_txt1), static_cast<Node*>(&lb_txt2), &img_quan, &img_number})
      number->touchable(false);
    lb_txtTime.outline();
    keepCurrent<XYYUpdateEnergy, TimeUpdate>(*this, [this] { refresh(); });
    refresh();
  }

  void showBtn(bool enabled) {
    btn_dice.enabled(enabled);
    btn_telecontrolDice.enabled(enabled);
  }

 private:
  void refresh() {
    const XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
    lb_txt1.text(game.energyNow());
    lb_txt2.text(game.telecontrol);
    const int64_t wait = game.untilNextEnergy();
    lb_txtTime.text(wait > 0 ? msToNormativeString(wait) : "");
  }
};

class XYYMainView : public Node {
 public:
  XYYMainView() {
    bar_.y(355);
    anchor(bar_, Anchor::BottomLeft);
    buttons_.foldRow();
    bar_.btn_dice.onTap([this] { throwDie(); });
    bar_.btn_telecontrolDice.onTap([this] { chooseTarget(); });
    // Who can't throw sees why.
    onTap(bar_, [this](Touch&) {
      if (!deed_ && !isFree()) openWhatWaits();
    });
    if (model<GuideModel>().isRunning(GuidActionId::PlayBoardGame))
      openGuid(*this, bar_.btn_dice, lang("guidxiaoyaoyou1"), GuidActionId::PlayBoardGame);
    on<BoardBattle>([this](auto&) {
      isVictoryNew_ = true;
      startFight(*this);
    });
    on<RewardExit>([this](auto&) { tellOfGuardian(); });
    on<UserLoginDataOk>([](auto&) { ask(EnterBoard{.comesBack = true}); });
    on<XYYEnter>([this](auto&) {
      if (!deed_) begin(goOn());
    });
    onFrame([this] {
      bar_.showBtn(isFree());
      map_.draggable(!deed_);
    });
    begin(goOn());
  }

 private:
  // Whoever walks, fights, gathers or has riddles to solve doesn't throw.
  bool isFree() const {
    return !deed_ && !model<FightModel>().isFight() && game_.timeWait <= 0 && !game_.openAnswer();
  }
  void begin(Sequence deed) { deed_ = play(*this, std::move(deed)); }

  void throwDie() {
    if (!isFree()) return;
    light(false);
    if (game_.energyNow() <= 0) return buyBoardEnergy(*this);
    begin(advance(Throw()));
  }

  void chooseTarget() {
    if (!isFree()) return;
    if (game_.telecontrol <= 0) return buyTeleport(*this);
    light(!isLit_);
    if (isLit_) showTargets();
  }

  // None of them lies behind the dice or the buttons, from which on both corners are taken.
  void showTargets() {
    buttons_.foldIcons();
    const float right = stage().width(), bottom = stage().height();
    const Rect dice = bar_.btn_telecontrolDice.bounds(stage()),
               home = buttons_.find("btn_home")->bounds(stage());
    map_.reveal(game_.pointsInReach(), {{0, dice.y, dice.right(), bottom - dice.y},
                                        {home.x, home.y, right - home.x, bottom - home.y}});
  }

  // The points to which he can go, or the one where he is.
  void light(bool isLit) {
    isLit_ = isLit;
    map_.pointAt(isLit ? game_.pointsInReach() : std::set{game_.nowPoint});
  }

  void tapPoint(int point) {
    if (deed_) return;
    if (!isLit_) return visit();
    light(false);
    begin(advance(Teleport{point}));
  }

  // From the question to what waits at the end of the way.
  template <class Question>
  Sequence advance(Question dice) {
    const Ending how = co_await answered(dice);
    if (how == Ending::Late) ask(EnterBoard{.comesBack = true});  // he may be on his way
    if (how != Ending::Answered) co_return;
    map_.pointAt({});
    map_.follow();
    co_await roll(static_cast<int>(game_.runRoute.size()) - 1);
    co_await walk();
  }

  Sequence roll(int steps) {
    constexpr int TUMBLES = 20;  // frames, before those that it can rest on
    constexpr float RATE = 18, ABOVE = 135;
    const Point place{stage().width() / 2, stage().height() / 2 - ABOVE};
    Clip& die = addEffect(*this, movie(DIE), stage().clock(), place, RATE);
    die.name("die");
    die.touchable(false);
    co_await shows(die, std::min(TUMBLES + steps, die.lastFrame()));
    die.rest();
    co_await pause(1s);
    die.remove();
  }

  // The way is his until the server has heard of its end, also over a broken connection.
  Sequence walk() {
    map_.pointAt({});
    co_await map_.walk();
    const bool wasTired = game_.energyNow() < XiaoYaoYouModel::MOST_ENERGY;
    while (game_.isOnTheWay()) {
      const Ending how = co_await answered(Arrive());
      if (how == Ending::Lost) co_await heard<XYYEnter>();
      if (how == Ending::Refused) {  // it knows where he is
        ask(EnterBoard{.comesBack = true});
        co_return;
      }
    }
    arrive();
    co_await untilHeLooks();
    meet(wasTired);
  }

  // As the player comes, or comes back. What he sees already opens no second time when he has closed it.
  Sequence goOn() {
    const bool isMet = std::ranges::any_of(POP_UPS, [](const Module<>& popUp) { return isOpen(popUp); });
    arrive();
    map_.follow();
    co_await pause(1s);
    if (game_.isOnTheWay()) {
      co_await walk();
    } else if (!isMet) {
      co_await untilHeLooks();
      openWhatWaits();
    }
  }

  // Nothing opens over what he has opened himself meanwhile.
  Sequence untilHeLooks() {
    while (!isInReach(map_, {stage().width() / 2, stage().height() / 2})) co_await pause(100ms);
  }

  void arrive() {
    map_.stand();
    light(false);
  }

  // Riddles, goods, or what he gathers. False: there is nothing of that kind.
  bool openWhatWaits() const {
    if (game_.openAnswer())
      open(XYY_ANSWER);
    else if (game_.closeStore())
      open(XYY_STORE);
    else if (game_.timeWait > 0)
      open(XYY_MINING);
    else
      return false;
    return true;
  }

  void meet(bool wasTired) {
    const XYYEvenInfo* event = game_.eventHere();
    if (!event || openWhatWaits()) return;
    if (event->type == XYYEvenInfo::Energy)
      alert(*this, wasTired ? lang("xyy_msg4", {{"value", event->addRun}}) : lang("xyy_msg6"));
    else if (game_.nodeId && event->type != XYYEvenInfo::Duel)
      lineUpAgainstNode();
  }

  // What it changes to beat him shows nowhere else.
  void tellOfGuardian() {
    if (!hasOurRules()) return;
    const XYYEvenInfo* event = game_.eventHere();
    const bool isBeaten = event && event->type == XYYEvenInfo::StrongBattle && !game_.nodeId;
    if (!isBeaten || game_.attributeInfos.empty() || !std::exchange(isVictoryNew_, false)) return;
    alert(*this, lang("xyy_msg7", {{"value", game_.attributeInfos.front().heroLevel}}));
  }

  // He taps the point where he stands.
  void visit() {
    const XYYEvenInfo* event = game_.eventHere();
    if (!event) return;
    if (game_.nodeId) return fightHere(*this);
    if (!openWhatWaits() && event->type != XYYEvenInfo::Nothing)
      alert(*this, lang("xyy_success" + std::to_string(event->type)));
  }

  const XiaoYaoYouModel& game_ = model<XiaoYaoYouModel>();
  XYYMapScene& map_ = add<XYYMapScene>([this](int point) { tapPoint(point); });
  XYYMainUIView& bar_ = add<XYYMainUIView>();
  MiniMainUI& buttons_ =
      add<MiniMainUI>(Hidden{"btn_chat", "btn_xyybutton", "btn_zhengzhan", "btn_zmbutton"});
  Ref<Node> deed_;
  bool isLit_ = false;         // where a teleport leads
  bool isVictoryNew_ = false;  // over the guardian, if he is beaten
};

// Without its map, or with a point at which there is nothing, there is no board. But the map may come behind
// the answer: the next one tells.
void waitForBoard(const Owner& opening, const Continue& go, const GiveUp& giveUp, bool mayComeLate = true) {
  ask(opening, EnterBoard(), [=, &opening](Ending how) {
    if (how != Ending::Answered) return giveUp(isTold(how));
    if (model<XiaoYaoYouModel>().isWhole()) return go();
    mayComeLate ? waitForBoard(opening, go, giveUp, false) : giveUp(false);
  });
}

const ModuleSpec board = module<XYYMainView>(
    XIAOYAOYOU, {.form = Form::Scene,
                 .layouts = MainUIView::getLoadUIResList({"UIXYYMain"}),
                 .packs = {"UIResXYYBtn"},
                 .optional =
                     [](auto&) {
                       std::vector<std::string> pictures = XYYMapScene::pictures();
                       pictures.push_back(movie(DIE));
                       return pictures;
                     },
                 .waitsFor = [](const Owner& opening, auto&, const Continue& go,
                                const GiveUp& giveUp) { waitForBoard(opening, go, giveUp); },
                 .loadsWhenAnswered = true,
                 .again = Again::Nothing,
                 .blanksFirst = false,
                 .closed =
                     [] {
                       for (const Module<>& popUp : POP_UPS) close(popUp);
                     }});

}  // namespace
