#include "game/main/MainDownIconsUIView.h"

#include <algorithm>
#include <numbers>

#include "engine/scene/Tween.h"
#include "game/growth/BookModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"

namespace {

constexpr auto FOLD_TIME = 300ms;
constexpr float TURNED = 0.75f * std::numbers::pi_v<float>;
constexpr int BOTTOM = 1, RIGHT = 3, RIGHT_TOO = 4;  // MainIconButtonInfo::position

}  // namespace

MainDownIconsUIView::MainDownIconsUIView(Hidden hidden)
    : View(UI_NAME),
      hidden_(std::move(hidden)),
      bottom_{.across = true,
              .buttons = {&btn_wjbutton, &btn_zhenxing, &btn_zhuangbei, &btn_zmbutton, &btn_tianshu,
                          &btn_wuhun, &btn_tongmeng, &btn_junshi, &btn_haoyou, &btn_hufu},
              .nearest = btn_hufu.x(),
              .step = btn_haoyou.x() - btn_hufu.x(),
              .folded = btn_open.x()},
      right_{.across = false,
             .buttons = {&btn_tiaozhan, &btn_zhengzhan, &btn_guanqia, &btn_wujiangliezhuan, &btn_jiangli,
                         &btn_xyybutton, &btn_home},
             .nearest = btn_home.y(),
             .step = btn_zhengzhan.y() - btn_tiaozhan.y(),
             .folded = btn_open.y()} {
  const Point middle{btn_open.width() / 2, btn_open.height() / 2};
  btn_open.pivot(middle.x, middle.y);
  btn_open.position(btn_open.x() + middle.x, btn_open.y() + middle.y);
  btn_open.raise();
  btn_open.onTap([this] { fold(!folded_); });

  leadToFeatures();
  showOpenOnes();
  on<UserLoginDataOk>([this](auto&) { showOpenOnes(); });
  on<BookDataUpdate>([this](auto&) { showOpenOnes(); });
  on<OpenFunctionIcon>([this](const OpenFunctionIcon& opened) { announce(opened); });
}

void MainDownIconsUIView::leadToFeatures() {
  btn_zhengzhan.onTap([] { open(STORYLINE, model<UserModel>().userStorylineVo.storylineMapId); });
  btn_tiaozhan.onTap([] { open(CHALLENGE_SELECT); });
  btn_guanqia.onTap([] { open(STORYLINE_SELECT); });
  btn_xyybutton.onTap([] { open(XIAOYAOYOU); });
  btn_home.onTap([] { open(HOME); });
  btn_hufu.onTap([] { open(HUFU); });
  btn_haoyou.onTap([] { open(HAILFELLOW); });
  btn_tongmeng.onTap([] { open(BUND); });
  btn_junshi.onTap([] { open(ARMY_ADVISER); });
  btn_zhuangbei.onTap([] { open(EQUIPMENT); });
  btn_tianshu.onTap([] { open(BOOK); });
  btn_wuhun.onTap([] { open(DANCE_SOUL); });
  btn_zhenxing.onTap([] { open(ZHENGFA, FormationMode::EditOnly); });
  btn_wjbutton.onTap([] { open(HERO_UP_STAR); });
  btn_zmbutton.onTap([] { open(HERO_EXTRACT); });
}

void MainDownIconsUIView::showOpenOnes() {
  for (const Line* line : {&bottom_, &right_}) {
    for (Button* button : line->buttons)
      button->visible(isOpenToPlayer(*button) && !std::ranges::count(hidden_, button->name()));
    if (!folded_) sort(*line);
  }
}

// The war souls take the place of a book whose stars all shine.
bool MainDownIconsUIView::isOpenToPlayer(const Button& button) const {
  const bool hasStars = model<BookModel>().nextStar();
  if (&button == &btn_wuhun) return !hasStars;
  if (&button == &btn_tianshu && !hasStars) return false;
  const MainIconButtonInfo* info = getMainIconButtonInfoByButtonName(button.name());
  const auto& open = model<UserModel>().userVo.openMainIconButtonIds;
  return &button != &btn_jiangli && (!info || (info->ifOpen && std::ranges::count(open, info->id)));
}

void MainDownIconsUIView::fold(bool folded) {
  folded_ = folded;
  tween(btn_open, FOLD_TIME).rotation(folded ? TURNED : 0);
  for (const Line* line : {&bottom_, &right_}) {
    if (!folded) {
      sort(*line, true);
      continue;
    }
    for (Button* button : line->buttons) {
      Tween& way = tween(*button, FOLD_TIME).alpha(0);
      line->across ? way.x(line->folded) : way.y(line->folded);
    }
  }
}

void MainDownIconsUIView::sort(const Line& line, bool animate) {
  float place = line.nearest;
  for (auto each = line.buttons.rbegin(); each != line.buttons.rend(); ++each) {
    Button& button = **each;
    if (!button.visible()) continue;
    Tween& way = tween(button, animate ? FOLD_TIME : 0ms).alpha(1);
    line.across ? way.x(place) : way.y(place);
    place += line.step;
  }
}

void MainDownIconsUIView::announce(const OpenFunctionIcon& opened) {
  const MainIconButtonInfo& info = opened.button;
  const int position = info.position;
  if (position != BOTTOM && position != RIGHT && position != RIGHT_TOO) return;
  opened.isTaken = true;
  Node* button = find(info.btn);
  if (info.show && button) {
    if (folded_) fold(false);
    button->visible(true);
    sort(position == BOTTOM ? bottom_ : right_);
  }
  emit(OpenFunctionIconOver{info.id});
}
