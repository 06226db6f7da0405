/*
 * Draws the board of souls and asks the server to cultivate them. The answer reaches it as one of
 * two events: DanceSoulServerRes redraws the board at once, while DanceSoulLvUp sends a ball along
 * the soul's curve and leaves the rest to land. The model already holds the new level and
 * experience when the ball sets off, so the board can trail behind it during the flight.
 */
#include "engine/scene/Tween.h"
#include "game/core/Language.h"
#include "game/growth/DanceSoulBallEffect.h"
#include "game/growth/DanceSoulItem.h"
#include "game/growth/GrowthQuestions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/AtTheTop.h"
#include "game/ui/Effects.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Souls.h"

namespace {

// Eight souls that serve the whole army. What a cultivation brings flies to them as balls of light.
class DanceSoulView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIDanceSoul";
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_price);
  ELEMENT(Node, img_zhanhun);
  ELEMENT(Button, btn_wenhaobutton);
  ELEMENT(Button, btn_xiulianbutton);
  ELEMENT(Button, btn_dhbutton);
  ELEMENT(Button, btn_tsbutton);
  ELEMENT(Node, img_tiwh);
  ELEMENT(Node, img_diwh);
  ELEMENT(Node, img_meiwh);
  ELEMENT(Node, img_minwh);
  ELEMENT(Node, img_yuwh);
  ELEMENT(Node, img_liwh);
  ELEMENT(Node, img_zhiwh);
  ELEMENT(Node, img_yongwh);
  ELEMENT(Node, img_2xian);
  ELEMENT(Node, img_1xian1);
  ELEMENT(Node, img_2xian1);
  ELEMENT(Node, img_1xian2);
  ELEMENT(Node, img_2xian2);
  ELEMENT(Node, img_1xian3);

 public:
  DanceSoulView() : UIPanelBase(UI_NAME) {
    leaveOut(*this,
             {"img_liangqilai", "img_liangqilai1", "img_liangqilai2", "img_liangqilai3", "img_liangqilai4",
              "img_liangqilai5", "img_liangqilai6", "img_liangqilai7"});  // where the souls lie
    setIconTip(img_zhanhun, "battleSoul");
    setHelp(btn_wenhaobutton, 14);
    anchor(board_, Anchor::Center);
    // The items have to exist before the first refresh, which walks items_.
    addItems();
    refresh();
    btn_xiulianbutton.onTap([this] { cultivate(); });
    btn_dhbutton.onTap([] { leaveFor(FORGE_SOUL); });
    btn_tsbutton.onTap([] { leaveFor(BOOK); });
    on<UserBaseDataChange>([this](auto&) { showPrice(); });
    on<DanceSoulServerRes>([this](auto&) { refresh(); });
    on<DanceSoulLvUp>([this](const DanceSoulLvUp& soul) {
      // The soul is copied into the callback, since the event's reference doesn't outlast the
      // flight.
      balls_.add<DanceSoulBallEffect>(curveTo(soul.id), [this, soul] { land(soul); });
    });
  }

 private:
  // Ids count from 1, so soul 1 takes curve 0. An id without a curve makes at() throw; 0 does too,
  // as it wraps round to a huge index.
  static const CubeBezier& curveTo(int id) {
    return model<DanceSoulModel>().configEffect.curves.at(static_cast<size_t>(id) - 1);
  }
  static void leaveFor(const Module<>& module) {
    open(module);
    ::close(DANCE_SOUL);
  }

  void showPrice() {
    constexpr Color PAYABLE = 0xFFF2D0;
    const bool isFull = model<DanceSoulModel>().isFullLv();
    lb_price.text(isFull ? "--" : std::to_string(TrainingPrice::WarSouls));
    // Full souls count as payable, for "--" asks for nothing.
    colorPrice(lb_price, isFull || user().battleSoul >= TrainingPrice::WarSouls, PAYABLE);
    restAtTheTop(btn_xiulianbutton, isFull);
  }

  void addItems() {
    for (const DanceSoulTypeVo& soul : model<DanceSoulModel>().getVos()) {
      DanceSoulItem& item = souls_.add<DanceSoulItem>(soul.id);
      // getPos(1) is the end of the curve, so the ball arrives at the middle of the item. Taking
      // off the middle turns that point into the item's corner.
      const Point corner = curveTo(soul.id).getPos(1) - item.middle();
      item.position(corner.x, corner.y);
      items_[soul.id] = &item;
    }
  }

  void refresh() {
    showPrice();
    for (const auto& [id, item] : items_) {
      item->refresh();
      showSigns(id);
    }
  }

  // Its name, and the line that leads to it; the first line is always there.
  void showSigns(int id) {
    // Both arrays follow the ids, names from 1 and lines from 3: soul 3 takes names[2] and
    // lines[0], soul 8 takes names[7] and lines[5]. Ids must stay within 1 to 8.
    Node* const names[] = {&img_tiwh, &img_diwh, &img_meiwh, &img_minwh,
                           &img_yuwh, &img_liwh, &img_zhiwh, &img_yongwh};
    Node* const lines[] = {&img_2xian, &img_1xian1, &img_2xian1, &img_1xian2, &img_2xian2, &img_1xian3};
    constexpr int FIRST_WITH_LINE = 3;
    const bool isAwake = model<DanceSoulModel>().getVo(id)->lv > 0;
    names[id - 1]->visible(isAwake);
    if (id >= FIRST_WITH_LINE) lines[id - FIRST_WITH_LINE]->visible(isAwake);
  }

  // Else the player reads why not.
  static bool canCultivate(const Owner& reader) {
    // The top is tested first, so a player with full souls and too few battle souls reads about
    // the top.
    const char* obstacle = model<DanceSoulModel>().isFullLv()            ? "danceSoul_fullLv"
                           : user().battleSoul < TrainingPrice::WarSouls ? "danceSoul_noBattleSoul"
                                                                         : nullptr;
    if (obstacle) alert(reader, lang(obstacle));
    return !obstacle;
  }

  // His battle souls may be on their way to a star: then the refusal finds them gone.
  void cultivate() {
    if (!canCultivate(*this)) return;
    // On a refusal the check runs again with the main view as reader. The callback captures
    // nothing of this panel and so doesn't depend on its still being open.
    ask(model<DanceSoulModel>(), TrainWarSouls(), [](Ending how) {
      if (how == Ending::Refused && !isTold(how)) canCultivate(mainView());
    });
  }

  void land(const DanceSoulLvUp& soul) {
    DanceSoulItem& item = *items_.at(soul.id);
    constexpr auto RISING = 500ms;
    // A number floats up only for a positive gain, but the signs and the price are redrawn either
    // way. A soul that has just left level 0 gets its name here.
    if (const int gain = item.applyUpdate(soul); gain > 0) {
      Node& number = floatNumber(
          numbers_, gain, {.from = item.position() + Point{10, 10}, .to = item.y() - 30, .time = RISING});
      tween(number, RISING).alpha(0.3f);
    }
    showSigns(soul.id);
    showPrice();
  }

  MoneyUnit battleSouls_{lb_text, MoneyUnit::BATTLE_SOUL, {.falls = true}};
  // board_ stands first because the other three are added to it while the members are initialised
  // in order.
  Node &board_ = add(), &souls_ = board_.add(), &balls_ = board_.add(), &numbers_ = board_.add();
  std::map<int, DanceSoulItem*> items_;  // by the souls' ids
};

const ModuleSpec danceSoul = module<DanceSoulView>(
    DANCE_SOUL,
    {.layouts = {"UIDanceSoul", "UIDanceSoulItem"}, .optional = [](const std::any&) {
       return std::vector{battleMovie(DanceSoulBallEffect::CLIP), battleMovie(DanceSoulItem::LEVEL_UP_CLIP)};
     }});

}  // namespace
