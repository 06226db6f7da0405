/*
 * Keeps a row of icons for news that waits to be read: robberies, arrivals and lost mines.
 * announce waits a while, slideIn asks again and adds the icon, and a tap reads one item, after
 * which dismissRead removes the icons with nothing left behind them. The models alone know what is
 * unread; the row only finds its icons by name, which keeps them to one of each kind.
 */
#include "game/main/NoticeIcons.h"

#include <cmath>

#include "engine/controls/Label.h"
#include "engine/scene/Tween.h"
#include "game/battle/KeepCurrent.h"
#include "game/core/Language.h"
#include "game/escort/DeliveryModel.h"
#include "game/escort/GoldOreModel.h"
#include "game/net/Notes.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "game/ui/Parts.h"
#include "proto/Ask.h"

// The name is also that of the icon's node, so it must differ from notice to notice. The notices
// are constants that last as long as the program, which lets timers and taps keep references to
// them.
struct Notice {
  const char *name, *button, *words;
  milliseconds wait;  // one after the other, and when the player has looked around
  bool (*isThere)();
  void (*read)(const Owner& reader);  // one of them, which is then there no more
};

namespace {

constexpr float ICON = 40, GAP = 5;

void readRobbery(const Owner&) { open(DELIVERY_POP, model<DeliveryModel>().getTimToMyList().front()); }

// Needs at least one arrival, which the tap makes sure of through isThere. The entry is copied
// because its transid is still needed after it has been removed. Two arrivals take two taps.
void readArrival(const Owner& reader) {
  auto& overs = model<DeliveryModel>().overs;
  const DeliveryOverVo home = overs.begin()->second;
  alert(reader, lang("yunbiao_yunbiaojieshu", {{"num", home.coin}}));
  overs.remove(home.transid);
  leaveNote(deliveryRequest(EscortAction::ResultSeen, {std::to_string(home.transid)}));
}

void readMineRobbery(const Owner& reader) {
  GoldOreModel& mines = model<GoldOreModel>();
  // The text has to be taken from the front before dropRobbery.
  alert(reader, escaped(mines.robberies().front()));
  mines.dropRobbery();
}

constexpr Notice ROBBED{
    "jian",     "btn_jianbutton", "被劫", 2s, [] { return !model<DeliveryModel>().getTimToMyList().empty(); },
    readRobbery};
constexpr Notice HOME_AGAIN{
    "icon",     "btn_qianbiduobutton", "到达", 3s, [] { return model<DeliveryModel>().overs.size() > 0; },
    readArrival};
constexpr Notice MINE_LOST{
    "gold",         "btn_jianbutton", "失矿", 2s, [] { return !model<GoldOreModel>().robberies().empty(); },
    readMineRobbery};

}  // namespace

// The three calls at the end pick up news that came before this row existed.
NoticeIcons::NoticeIcons() : HBox(GAP) {
  on<DeliveryPop>([this](auto&) {
    dismissRead();
    // With the notice's own wait of 2s, the icon comes 3s after the event.
    after(1s, [this] { announce(ROBBED); });
  });
  on<DeliveryHusongEnd>([this](auto&) {
    dismissRead();
    announce(HOME_AGAIN);
  });
  keepCurrent<GoldOreBeiLueDuo>(*this, [this] { announce(MINE_LOST); });
  announce(ROBBED);
  announce(HOME_AGAIN);
  announce(MINE_LOST);
}

void NoticeIcons::announce(const Notice& notice) {
  if (notice.isThere()) after(notice.wait, [this, &notice] { slideIn(notice); });
}

void NoticeIcons::slideIn(const Notice& notice) {
  // The news may have been read during the wait, and two announcements may have overlapped.
  if (find(notice.name) || !notice.isThere()) return;
  // Counted before the icon is added: with two icons there, the third goes to 2 * 45 = 90.
  const float place = static_cast<float>(children()) * (ICON + GAP);
  Button& icon = adopt(makeButton(notice.button, "UIResCommon"));
  icon.name(notice.name);
  icon.size(ICON, ICON);
  Node& ground = icon.adopt(makePicture("img_regank", "UIResCommon"), 0);  // it is no part of the scene below
  ground.position(-2, -4);
  // Reaches 2 beyond the icon on either side, 4 above and 6 below.
  ground.size(ICON + 4, ICON + 10);
  Label& words = icon.add<Label>(notice.words, TextStyle{.size = 13, .color = 0xFFF2D0, .outline = 2});
  words.position(std::round((ICON - words.width()) / 2), ICON - 14);
  icon.x(-100);
  // Another icon may have left during the slide, so the row is laid out again at its end.
  tween(icon, 1s, Ease::Out).x(place).then([this] { layout(); });
  icon.onTap([this, &notice] {
    if (isAlertOpen()) return;  // which has come up below his finger: he would never read it
    // The news may have gone since the icon came; then the tap only clears it away.
    if (notice.isThere()) notice.read(*this);
    dismissRead();
  });
}

// Here, or on another device.
void NoticeIcons::dismissRead() {
  // An icon stays as long as its kind has anything unread, so several items share one.
  for (const Notice* notice : {&ROBBED, &HOME_AGAIN, &MINE_LOST})
    if (Node* icon = find(notice->name); icon && !notice->isThere()) icon->remove();
  layout();
}
