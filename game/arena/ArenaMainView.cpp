// The arena: the player among his rivals, and the first of all apart. A tap on a rival challenges him.

#include <cmath>
#include <limits>

#include "engine/platform/Cursor.h"
#include "engine/platform/Time.h"
#include "engine/scene/Gestures.h"
#include "engine/scene/Image.h"
#include "game/arena/ArenaPanels.h"
#include "game/battle/FightModel.h"
#include "game/campaign/InstanceMapView.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Countdowns.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/main/IconBadges.h"
#include "game/main/MainUIView.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"
#include "game/ui/TimerText.h"
#include "game/ui/Tips.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/contest.pb.h"

namespace {

// The question behind the whole scene: the module names its answer in waitsFor, and comeBack()
// asks it again after a battle if the server has other rules.
struct ArenaState {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::Arena); }
  bool isAnswer(const msg::ArenaResMsg&) const { return true; }
};

// Shows what the player owns, taken from user() at the start and at each UserBaseDataChange. The
// coin and prestige of ArenaModel are other values, which ArenaDownView shows.
class ArenaTopView : public View {
  static constexpr auto UI_NAME = "UIArenaTop";
  ELEMENT(Node, img_icoprestige);
  ELEMENT(Label, lb_RepuationTxt);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Label, lb_CoinTxt);
  ELEMENT(Button, btn_tzjlbutton);
  ELEMENT(Button, btn_awardbutton);

 public:
  ArenaTopView() : View(UI_NAME) {
    setIconTip(img_icoprestige, "prestige");
    setIconTip(img_icoqianbi, "money");
    btn_tzjlbutton.onTap([this] { openRecords(*this); });
    btn_awardbutton.onTap([this] { openAwardTable(*this); });
    carryBadges(*this);
    on<UserBaseDataChange>([this](auto&) { refresh(); });
    refresh();
  }

 private:
  void refresh() {
    lb_RepuationTxt.text(user().prestige);
    lb_CoinTxt.text(user().getCoin());
  }
};

// Awards are settled in the evening.
int64_t untilSettlement() {
  const LocalTime now = localTime(serverTime());
  // The added day keeps the difference above 0 after 20:00, and the remainder takes it away again
  // before. At 19:30 it is 44 - 19.5 = 24.5 hours, which leaves half an hour; at 21:00 it is 23
  // hours, and at 20:00:00 it is 0.
  return (20 * HOUR + DAY - now.hour * HOUR - now.minute * MINUTE - now.second * SECOND) % DAY;
}

class ArenaDownView : public View {
  static constexpr auto UI_NAME = "UIArenaDown";
  ELEMENT(Label, lb_CoinValueTxt);
  ELEMENT(Label, lb_PrestigeValueTxt);
  ELEMENT(Label, lb_TimeTxt);
  ELEMENT(Label, lb_NumberTxt);
  ELEMENT(Label, lb_TimeTxt1);
  ELEMENT(Label, lb_TimeValueTxt);
  ELEMENT(Button, btn_award);

 public:
  ArenaDownView() : View(UI_NAME) {
    btn_award.onTap([this] { openDailyAwards(*this); });
    on<ArenaRefreshAward>([this](auto&) { showAward(); });
    on<TimeUpdate>([this](auto&) { showSettlement(); });
    // Once by hand, so that the time is there before the first TimeUpdate.
    showSettlement();
    refresh();
  }

  // Called from hear() of the main view as well, and so not while a battle runs, for the numbers
  // would give away how it ends.
  void refresh() {
    lb_CoinValueTxt.text(arena_.coin);
    lb_PrestigeValueTxt.text(arena_.prestige);
    lb_NumberTxt.text(arena_.leaveTimes);
    // The end of an earlier countdown has hidden this caption. It is shown before the new
    // countdown starts, so that one which ends at once can still hide it.
    lb_TimeTxt1.visible(true);
    pause_.countDownTo(arena_.cd);
    showAward();
  }

 private:
  void showAward() { btn_award.visible(!arena_.isNotGetAllAward()); }
  void showSettlement() { lb_TimeTxt.text(msToNormativeString(untilSettlement())); }

  const ArenaModel& arena_ = model<ArenaModel>();
  TimerText pause_{lb_TimeValueTxt, [this] { lb_TimeTxt1.visible(false); }, "mm:ss"};
};

// ---- Who stands where. The picture has a stand below each.

constexpr Point SPOTS[] = {{413, 202}, {489, 239}, {569, 256}, {646, 272},
                           {380, 320}, {450, 347}, {519, 372}, {608, 389}};
constexpr Point STATUE{135, 90};
constexpr Color OWN = 0xFF431E, OTHERS = 0xFFFC00;
constexpr float PLATE = 70;  // wide

// Where the plate of his neighbour on the right begins.
float nextPlate(Point at) {
  constexpr float APART = 50;  // the two rows
  float next = std::numeric_limits<float>::infinity();
  for (const Point& spot : SPOTS)
    if (spot.x > at.x && std::abs(spot.y - at.y) < APART) next = std::min(next, spot.x - PLATE / 2);
  return next;
}

class ArenaMainView : public View {
  static constexpr auto UI_NAME = "UIArenaMain";
  ELEMENT(Node, con_top);
  ELEMENT(Node, con_down);

 public:
  ArenaMainView() : View(UI_NAME) {
    constexpr Size FIELD{900, 550};
    position((Stage::BASE_WIDTH - FIELD.width) / 2, (Stage::BASE_HEIGHT - FIELD.height) / 2);
    anchor(*this, Anchor::Center);
    anchor(con_top, Anchor::Top);
    // down_ is a member and has been added by its initialiser, so its height can be asked for
    // here.
    con_down.position(58, 480 - down_.height());  // at the edges of the screen
    anchor(con_down, Anchor::Bottom);
    con_top.add<ArenaTopView>();
    // Taps are meant for the areas in touches_ alone, not for the pictures and words.
    for (Node* layer : {&figures_, &names_}) layer->touchable(false);
    on<EnterArena>([this](auto&) {
      // News without ranks, logs or awards leave the picture as it is. An earlier true is kept
      // until build() clears it, so ranks that arrive during a battle are still drawn afterwards,
      // although hear() returns early at the time.
      isNew_ |= !arena_.refreshCD;
      hear();
    });
    on<BattleLeft>([this](auto&) { comeBack(); });
    // If a battle did begin, BattleLeft does the same at its end.
    on<Ended<BattleRequest>>([this](auto&) {
      if (!model<FightModel>().isFight()) comeBack();  // his rival may stand elsewhere by now
    });
    // What is drawn now already has the latest ranks. Were the flag left set, the next hear()
    // would tell him of a change that he sees.
    arena_.isRefresh = false;
    build();
  }

 private:
  // Not every server tells by itself what has changed.
  void comeBack() {
    if (!hasOurRules()) ask(ArenaState());
    // Runs at once with what the model holds. If the state was asked for, its answer comes as
    // EnterArena and calls this again.
    hear();
  }

  // Others tell it before his fight begins, and he is to see first how that ends.
  void hear() {
    if (model<FightModel>().isFight()) return;
    down_.refresh();
    // Serves both ways of closing the alert. The flag has to fall here, or each later piece of
    // news would bring the same alert again.
    const auto follow = [this] {
      arena_.isRefresh = false;
      build();
    };
    // Changed ranks are announced before they are drawn, so the old picture stays until the alert
    // is closed. New ranks without that flag are drawn without a word.
    if (arena_.isRefresh)
      alert(*this, lang("arena_8"), {.agreed = follow, .unanswered = follow});
    else if (isNew_)
      build();
  }

  void build() {
    isNew_ = false;
    // All three layers are emptied together: a touch area holds a reference to its figure, and the
    // figure's callback one to the area.
    for (Node* layer : {&figures_, &names_, &touches_}) layer->removeChildren();
    const Point* spot = SPOTS;
    // Spots are given out in the order of the hash, and the player gets one like his rivals. Of
    // ten entries the last two would be left out, as there are eight spots.
    for (const auto& [rank, rival] : arena_.arenaHash)
      if (spot != std::end(SPOTS)) stand(rival, *spot++);
    // Rank 0 means that the server has not named a first one yet.
    if (arena_.firstOne.rank) honour(arena_.firstOne);
    // Comes last, because it looks for the touch areas that stand() has just made.
    pointAtWeakest();
  }

  // Whose figure is still on its way can't be challenged.
  void stand(const ArenaVo& who, Point at) {
    const bool isMan = who.sex == "m", isPlayer = who.userId == user().userId;
    Node& touch = touches_.add<Fill>(50, 97);
    // pointAtWeakest() finds the area by this name.
    touch.name(std::to_string(who.rank));
    // Invisible, but there for the finger: 25 to each side of the spot and 97 up from it.
    touch.alpha(0);
    touch.position(at.x - 25, at.y - 97);
    touch.touchable(false);
    Node& figure = figures_.add();
    figure.position(at.x, at.y - (isMan ? 30 : 38));
    // The area takes touches once this callback has run, and the player's own stays closed, so
    // that he can't challenge himself.
    addAvatar(figure, who.resName(), FACE_DOWN_RIGHT,
              [&touch, isPlayer](auto&) { touch.touchable(!isPlayer); });
    touch.onTouch([&figure](const Touch& finger) {
      constexpr Color LIT = 0xFFFF55;
      figure.tint(finger.phase == Phase::Hover || finger.phase == Phase::Began ? LIT : WHITE);
    });
    touch.cursor(HAND);
    // Keeps a copy of the rival. The next list clears the hash, while this area may stay until the
    // player has closed the alert.
    onTap(touch, [this, who](Touch&) { challenge(*this, who); });
    label(who, {at.x, at.y - (isMan ? 3 : 13)}, WHITE, isPlayer ? OWN : OTHERS);
  }

  void honour(const ArenaVo& first) {
    const bool isMan = first.sex == "m";
    Node& statue = figures_.adopt(makePicture(isMan ? "img_diaoxiangnan" : "img_diaoxiangnv", "UIResArena"));
    statue.name(std::to_string(first.rank) + "_1");
    statue.position(STATUE.x, STATUE.y);
    // The bounds give the middle of the statue, so they are read after it has been placed.
    label(first, {statue.bounds().center().x, isMan ? 227.0f : 235.0f}, OWN, OTHERS);
  }

  void label(const ArenaVo& who, Point top, Color ofRank, Color ofName) {
    Node& plate =
        names_.adopt(makePicture("img_zidi2", "UIResCommonMobile"), 0);  // a neighbour's name may reach over
    plate.width(PLATE);
    plate.position(top.x - PLATE / 2, top.y);
    const auto write = [&](const std::string& text, float y, Color color) {
      auto& words = names_.add<Label>(text, TextStyle{.size = 12, .color = color, .outline = 1});
      // Centred, unless the words would run into the plate on the right. At x 413 with the next
      // plate at 454, words 60 wide start at 383, but words 100 wide at 354 instead of 363.
      words.position(std::round(std::min(top.x - words.width() / 2, nextPlate(top) - words.width())), y);
    };
    write(lang("arena_ranking", {{"value", who.rank}}), top.y + 2, ofRank);
    write(who.userName + " LV" + std::to_string(who.lv), top.y + plate.height() - 1, ofName);
  }

  // The nearest of them, if several are equally weak.
  void pointAtWeakest() {
    if (!model<GuideModel>().isRunning(GuidActionId::FightInArena)) return;
    const ArenaVo* weakest = nullptr;
    for (const auto& [rank, rival] : arena_.arenaHash)
      if (rival.userId != user().userId && (!weakest || rival.atkValue <= weakest->atkValue))
        weakest = &rival;
    // There may be no rival at all, or the weakest may have been left without a spot. Then nothing
    // is pointed at.
    if (Node* touch = weakest ? touches_.find(std::to_string(weakest->rank)) : nullptr)
      openGuid(*this, *touch, lang("guidjingji1"), GuidActionId::FightInArena);
  }

  ArenaModel& arena_ = model<ArenaModel>();
  ArenaDownView& down_ = con_down.add<ArenaDownView>();
  bool isNew_ = false;  // who stands where
  // Added in this order, so that the names lie over the figures and the touch areas over both.
  Node &figures_ = add(), &names_ = add(), &touches_ = add();
};

constexpr auto GROUND = "JJ_ChangJingTu.jpg";

class ArenaScene : public Node {
 public:
  ArenaScene() {
    constexpr float AS_DRAWN = 1;
    // Goes in first, so that all the rest lies over it.
    addBackdrop(*this, GROUND, AS_DRAWN).touchable(false);
    buildScreenBorder(*this);
    add<ArenaMainView>();
    Node& help = adopt(makeMark(2));
    help.position(758, 8);
    anchor(help, Anchor::TopRight);
    add<MiniMainUI>().moveNotices({282, -45});
  }
};

// The answer it waits for fills ArenaModel, from which ArenaMainView draws as early as in its
// constructor. The layouts include those of the alert and the other panels that open over the
// scene.
const ModuleSpec arena = module<ArenaScene>(
    ARENA, {.form = Form::Scene,
            .layouts = MainUIView::getLoadUIResList({"UIArenaMain", "UIArenaTop", "UIArenaDown",
                                                     "UIArenaAlert", "UIArenaAwardPopup", "UIArenaAwardFind",
                                                     "UIArenaRecord", "UIArenaRecordItem"}),
            .optional = [](auto&) { return std::vector{landPicture(GROUND)}; },
            .waitsFor = answer<ArenaState>(),
            .blanksFirst = false});

}  // namespace
