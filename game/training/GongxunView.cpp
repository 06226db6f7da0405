// The merit field: five guards around their leader, and merit to collect.

#include <algorithm>
#include <cmath>

#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/item/StrengthenModel.h"
#include "game/main/MainUIView.h"
#include "game/net/Questions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/training/ChapterMap.h"
#include "game/training/GongxunAwardInfo.h"
#include "game/training/GongxunModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Closed.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"
#include "game/ui/SmallPanel.h"
#include "game/ui/Tips.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"

namespace {

// Properties can change for other reasons as well, so only a message that brings minstone counts
// as the answer.
struct CollectMerit {
  auto message() const { return request(Ask::CollectMerit); }
  bool isAnswer(const msg::PropertiesResMsg& gain) const { return gain.minstone() > 0; }
};

constexpr auto GUARD = "KBDaoBing", LEADER = "XShouQiBing";

const GongxunModel& field() { return model<GongxunModel>(); }

// The first time is free each day.
bool isFree() { return !model<VipModel>().getVipFunc(VipFunc::CollectMerit); }

class GongxunUITopView : public View {
  static constexpr auto UI_NAME = "UIGongxunTop";
  ELEMENT(Node, img_title);
  ELEMENT(Label, lb_text1);
  ELEMENT(Node, img_icogongxun);
  ELEMENT(Label, lb_text);
  ELEMENT(Button, btn_fabaoqianghuabutton);

 public:
  GongxunUITopView() : View(UI_NAME) {
    anchor(img_title, Anchor::TopLeft);
    setIconTip(img_icogongxun, "gongxun");
    btn_fabaoqianghuabutton.onTap([] {
      // Chosen before the screen opens, so that the choice is already made when it is built.
      model<StrengthenModel>().selectItemType(ItemType::MagicWeapon);
      open(STRENGTHEN);
    });
    on<GongxunUpdate>([this](auto&) { refresh(); });
    refresh();
  }

 private:
  void refresh() { lb_text1.text(field().level); }

  MoneyUnit merit_{lb_text, MoneyUnit::GONGXUN, {.falls = true}};
};

// The button has three states: free, for sale at a price, or used up. isFree() and isForSale()
// exclude each other, and with neither the button is disabled and lb_text tells why.
class GongxunView : public View {
  static constexpr auto UI_NAME = "UIGongxun";
  ELEMENT(Button, btn_gongxunbutton);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_text1);
  ELEMENT(Label, lb_text);

 public:
  GongxunView() : View(UI_NAME) {
    for (Label* words : {&lb_text1, &lb_text}) {
      words->outline();
      words->wrap();
    }
    btn_gongxunbutton.onTap([this] { collect(); });
    on<GongxunUpdate>([this](auto&) { refresh(); });
    on<VipCountUpData>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refresh(); });  // a higher VIP level has more
    refresh();
  }

 private:
  static bool isForSale() {
    return !isFree() && model<VipModel>().usesLeft(VipFunc::CollectMerit, &VipInfo::msCollectNum) > 0;
  }

  // When the collection is neither free nor for sale, nothing is sent.
  void collect() {
    if (isFree())
      ask(CollectMerit());
    else if (isForSale())
      spendGold(*this, VipFunc::CollectMerit, lang("gongxun_consumeComfirm"), CollectMerit());
  }

  void refresh() {
    // A level without a row in the table shows a merit of 0 instead of failing.
    const auto* awards = table<GongxunAwardInfo>().find(field().level);
    const int merit = awards ? awards->collectValue : 0;
    const int price = model<VipModel>().calcGoldCoin(VipFunc::CollectMerit).value_or(0);
    const bool isOffered = isFree() || isForSale();
    lb_text1.text(isFree() ? lang("gongxun_freeAward", {{"value", merit}})
                           : lang("gongxun_castAndAward", {{"cast", price}, {"award", merit}}));
    lb_text.text(model<VipModel>().whyNoneLeft("gongxun_pleaseLevelup", &VipInfo::msCollectNum));
    // The text wraps, so its height is known only once it is set and laid out. Keep this after the
    // call that sets it.
    lb_text1.y(std::round((btn_gongxunbutton.height() - lb_text1.layout().size().height) / 2));
    lb_text1.visible(isOffered);
    lb_text.visible(!isOffered);
    img_icoyuanbao.visible(isForSale());
    btn_gongxunbutton.enabled(isOffered);
  }
};

std::string nameOf(const GongxunPointInfoVO& place) {
  return lang(place.isBoss ? "gongxun_PointNameBoss" : "gongxun_PointNameNormal");
}

class GongxunTipView : public BaseTip {
 public:
  explicit GongxunTipView(const GongxunPointInfoVO& place) {
    write("<b>" + nameOf(place) + "</b>", {12, 12, 74, 18});
    write("Lv:" + std::to_string(place.pointLevel), {100, 12, 54, 18});
    write(lang("gongxun_awardText", {{"value", place.award}}), {11, 44, 146, 18});
  }

  std::optional<Rect> extent() const override { return Rect{0, 0, 170, 72}; }

 private:
  void write(const std::string& markup, const Rect& at) {
    Label& words = line(markup, {.size = 14});
    words.align(Align::Center);
    words.width(at.width);
    words.position(at.x, at.y);
  }
};

// Holds two pictures of the field: told_ is the server's state as last taken over, places_ is what
// the map draws. They part when a win is marked here before the server's news is taken over.
// follow() and see() bring them together again.
class GongxunBaseView : public View {
  static constexpr auto UI_NAME = "UIGongxunBase";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);

 public:
  GongxunBaseView() : View(UI_NAME) {
    on<BattleLeft>([this](auto& fight) { see(fight); });  // before the map asks who stands there
    on<GongxunUpdate>([this](auto&) { follow(); });
    on<Ended<BattleRequest>>([this](auto&) { follow(); });
    // Adopted at place 0, the map lies beneath both panels. It asks points() for its places, so
    // places_ must be up to date whenever it is refreshed.
    map_ = adopt(std::make_unique<ChapterMap>("GX_GongXunChangJiang.jpg", [this] { return points(); }), 0);
    con_1.add<GongxunUITopView>();
    anchor(con_1, Anchor::Top);
    con_2.add<GongxunView>();
    anchor(con_2, Anchor::BottomLeft);
    // Once the free collection is used, isFree() turns false, and the guide moves on from the
    // button to a guard.
    on<VipCountUpData>([this](auto&) { guide(); });
    guide();
  }

 private:
  // Needs the map and the button's view, so the constructor calls it last. If there is no target,
  // no guide opens.
  void guide() {
    if (!model<GuideModel>().isRunning(GuidActionId::FightForMerit)) return;
    if (const Node* aim = isFree() ? find("btn_gongxunbutton") : map_->nearest())
      openGuid(*this, *aim, lang(isFree() ? "guidgongxun1" : "guidgongxun2"), GuidActionId::FightForMerit);
  }

  void follow() {
    // Compared with told_ and not with places_, since see() may have changed places_ on its own.
    // During a fight told_ stays as it is, so the news still counts as news afterwards.
    const bool isNews = told_ != field().pointInfos;  // a login tells what he sees already
    if (!isNews || model<FightModel>().isFight()) return;
    places_ = told_ = field().pointInfos;
    map_->refresh();
    // Past this point the guards have changed. If he is lining up, his formation screen still
    // holds a copy of the old ones, so it is closed and he is told.
    if (!liningUp_) return;
    close(ZHENGFA);  // midnight has brought others than he lines up against
    openSmallPanel(lang("battleRefused"));
  }

  // Whoever sends the next guards with the last win: first the player is to see what he has done. They stand
  // here when he comes again.
  void see(const BattleLeft& fight) {
    // Strongholds count from 1: the fifth gives index 4. A stronghold of 0 wraps round to the
    // largest size_t and fails the range test below.
    const auto won = static_cast<size_t>(fight.stronghold) - 1;
    // Only a win on this field counts, and a replayed report does not, or watching one would beat
    // a guard.
    const bool isWon = fight.battleType == BattleType::Merit && fight.isWin && !fight.isReport;
    // Marks the win at once, whether or not the server's news of it is here yet. An empty list is
    // what isBeaten() looks for.
    if (isWon && won < places_.size()) places_[won].enemies.clear();
    // While a guard still stands, the server's state may replace the picture. With all beaten,
    // places_ is left alone, so that the map shows the finished field behind the message.
    if (!std::ranges::all_of(places_, &GongxunPointInfoVO::isBeaten)) {
      if (told_ != field().pointInfos) places_ = told_ = field().pointInfos;
    } else if (isWon)
      alert(*this, lang("gongxun_gongxunLvlup", {{"value", field().level}}));
  }

  std::vector<ChapterPoint> points() {
    // In the order of pointInfos, the leader in the centre last. There are five spots, so places_
    // must not hold more than five.
    constexpr Point SPOTS[] = {{426, 379}, {594, 316}, {428, 228}, {263, 303}, {423, 301}};
    std::vector<ChapterPoint> points;
    for (const GongxunPointInfoVO& place : places_) {
      const size_t index = points.size();
      points.push_back({.at = SPOTS[index],
                        .modelRes = place.isBoss ? LEADER : GUARD,
                        .state = place.isBeaten() ? ChapterPoint::Defeated : ChapterPoint::Fightable,
                        .tip = tip<GongxunTipView>(place),
                        .fight = [this, place, index] { challenge(place, static_cast<int>(index) + 1); }});
    }
    return points;
  }

  void challenge(const GongxunPointInfoVO& place, int point) {
    // The fight has to be set before the formation screen opens on it. Type and stronghold are
    // what see() later goes by to find the place that was won.
    model<FormationModel>().fight = {.type = BattleType::Merit,
                                     .stronghold = point,
                                     .mapId = 301,
                                     .strongholdName = nameOf(place),
                                     .pointLevel = place.pointLevel,
                                     .enemies = place.enemies,
                                     .battleMapUrl = "GX_ZD_GongXunChangJing.jpg"};
    open(ZHENGFA, FormationMode::BeforeBattle);
    // The node lasts until the formation screen closes, and the Ref is empty after that. This is
    // how follow() knows whether there is a line-up to break off.
    liningUp_ = play(*this, untilClosed(ZHENGFA));
  }

  // told_ must stay declared before places_, which is copied from it. Both are filled before the
  // constructor body runs, so the map finds its places from the start.
  std::vector<GongxunPointInfoVO> told_ = field().pointInfos;  // as the server did last
  std::vector<GongxunPointInfoVO> places_ = told_;             // as he sees them
  Ref<ChapterMap> map_;
  Ref<Node> liningUp_;  // there while he lines up against one of them
};

class GongxunScene : public Node {
 public:
  GongxunScene() {
    add<GongxunBaseView>();
    Node& help = adopt(makeMark(6));
    help.position(620, 13);
    anchor(help, Anchor::Top);
    add<MiniMainUI>().moveNotices({278, 20});
  }
};

// The layouts have to cover the UI_NAME of all three views, since the scene builds them together.
const ModuleSpec gongxun = module<GongxunScene>(
    GONGXUN, {.form = Form::Scene,
              .layouts = MainUIView::getLoadUIResList({"UIGongxunBase", "UIGongxunTop", "UIGongxun"}),
              .again = Again::Nothing,
              .music = "tiaozhan"});

}  // namespace
