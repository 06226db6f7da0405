/*
 * Runs the two lines of buttons on the main screen, a row and a column, that fold into one toggle
 * button. showOpenOnes() decides which buttons are visible, sort() gives the visible ones their
 * places without gaps, and fold() sends a line to the toggle or back. The names in hidden_
 * override what the player has opened; the scene gives them, and announce() adds one while the
 * icon of a new function is flying. Guides, reminders and new functions arrive as events.
 */
#include "game/main/MainDownIconsUIView.h"

#include <algorithm>
#include <numbers>

#include "engine/scene/Tween.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/growth/BookModel.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuidRemindView.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/main/OnHookManage.h"
#include "game/main/TaskButton.h"
#include "game/net/GameSocket.h"
#include "game/net/Notes.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/Loading.h"
#include "game/ui/Modules.h"
#include "game/ui/Placing.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"

namespace {

constexpr auto FOLD_TIME = 300ms;
// In radians: 135 degrees.
constexpr float TURNED = 0.75f * std::numbers::pi_v<float>;
// Both 3 and 4 belong to the column on the right.
constexpr int BOTTOM = 1, RIGHT = 3, RIGHT_TOO = 4;  // MainIconButtonInfo::position

// The city is to be seen first. Whoever logs in later knows where the buttons are.
bool isFirstOfRun() {
  // Lives as long as the program: the first view built gets true, each later one false.
  static bool isFirst = true;
  return std::exchange(isFirst, false);
}

}  // namespace

// The last button of each list is the one at the nearest place, and sort() counts from there.
// Places, steps and the folded position are read from the layout here, before any button has
// moved. Steps keep their sign, so a line can grow in either direction.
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
  centerAt(btn_open, btn_open.bounds().center());
  // Raised above the others, which gather at its place when folded.
  btn_open.raise();
  btn_open.onTap([this] { fold(!folded_); });

  // Between the player's wealth and the day's offers, whose names it leaves to be read.
  TaskButton& task = add<TaskButton>(*this);
  task.position(132, -10);
  anchor(task, Anchor::Top);

  leadToFeatures();
  showOpenOnes();
  // After showOpenOnes(), which would lay out the lines while folded_ is unset. Not animated, so
  // that the buttons are not seen leaving.
  if (isFirstOfRun()) fold(true, false);
  on<UserLoginDataOk>([this](auto&) { showOpenOnes(); });
  on<BookDataUpdate>([this](auto&) { showOpenOnes(); });
  on<OpenFunctionIcon>([this](const OpenFunctionIcon& opened) { announce(opened); });
  on<OpenGuid>([this](const OpenGuid& guid) { point(guid); });
  on<OpenRemind>([this](const OpenRemind& remind) { show(remind); });
}

void MainDownIconsUIView::leadToFeatures() {
  btn_zhengzhan.onTap([] {
    // While the guide waits for the player to return to the campaign, this tap is that step, and
    // it is reported before the campaign opens.
    if (model<GuideModel>().isRunning(GuidActionId::BackToCampaign))
      leaveNote(request(Ask::GuideStepDone, {GuidActionId::BackToCampaign}));
    open(STORYLINE, model<UserModel>().userStorylineVo.storylineMapId);
  });
  btn_zhenxing.onTap([] { open(ZHENGFA, FormationMode::EditOnly); });
  btn_open.onTap([] { model<OnHookManage>().end(); });
  for (const Line* line : {&bottom_, &right_})
    for (Button* button : line->buttons) {
      // These two have their own handlers above, because they pass something along: the current
      // map, and the mode of the formation. A second handler from the table would open their
      // modules again.
      if (button != &btn_zhengzhan && button != &btn_zhenxing) leadToRoom(*button);
      // Added to every button besides its own action, so any tap on the bars ends what
      // OnHookManage is running.
      button->onTap([] { model<OnHookManage>().end(); });
    }
}

void MainDownIconsUIView::showOpenOnes() {
  for (const Line* line : {&bottom_, &right_}) {
    for (Button* button : line->buttons)
      button->visible(isOpenToPlayer(*button) && !std::ranges::count(hidden_, button->name()));
    // Skipped while folded, as sort() would bring the buttons back into sight. Unfolding sorts
    // them anyway.
    if (!folded_) sort(*line);
  }
}

// The war souls take the place of a book whose stars all shine.
bool MainDownIconsUIView::isOpenToPlayer(const Button& button) const {
  // No next star means that the book is complete. Then btn_tianshu gives way to btn_wuhun, which
  // goes by the book alone and not by the table; at no time are both visible.
  const bool hasStars = model<BookModel>().nextStar();
  if (&button == &btn_wuhun) return !hasStars;
  if (&button == &btn_tianshu && !hasStars) return false;
  return &button != &btn_jiangli && isButtonOpen(button.name());
}

// Without animation everything is in its final place on return, and announce() relies on this when
// it measures where an icon should fly.
void MainDownIconsUIView::fold(bool folded, bool animate) {
  const milliseconds time = animate ? FOLD_TIME : 0ms;
  folded_ = folded;
  emit(ChangeOpenBtn{!folded});
  const float angle = folded ? TURNED : 0;
  if (!animate) btn_open.rotation(angle);
  tween(btn_open, time).rotation(angle);
  for (const Line* line : {&bottom_, &right_}) {
    // After foldRow() the column is laid out even when folded. Otherwise all buttons of the line,
    // invisible ones too, go to the toggle and fade.
    if (!folded || (keepsColumn_ && line == &right_))
      sort(*line, animate);
    else
      for (Button* button : line->buttons) line->move(*button, line->folded, 0, time);
  }
}

void MainDownIconsUIView::foldRow() {
  // Set before folding, which reads it, and not reset here, so later folds keep the column as
  // well.
  keepsColumn_ = true;
  fold(true, false);
}

void MainDownIconsUIView::sort(const Line& line, bool animate) {
  float place = line.nearest;
  // Invisible buttons take up no place. With nearest at 600, a step of -70 and btn_haoyou
  // invisible, btn_hufu gets 600 and btn_junshi 530.
  for (auto button = line.buttons.rbegin(); button != line.buttons.rend(); ++button) {
    if (!(*button)->visible()) continue;
    line.move(**button, place, 1, animate ? FOLD_TIME : 0ms);
    place += line.step;
  }
}

// The tween also ends one that is still under way. What cannot be seen cannot be touched either.
void MainDownIconsUIView::Line::move(Button& button, float place, float alpha, milliseconds time) const {
  button.touchable(alpha > 0);
  // Set directly, so that bounds read straight afterwards are already right.
  if (time == 0ms) {
    across ? button.x(place) : button.y(place);
    button.alpha(alpha);
  }
  Tween& way = tween(button, time).alpha(alpha);
  across ? way.x(place) : way.y(place);
}

void MainDownIconsUIView::point(const OpenGuid& guid) {
  const Node* button = buttonFor(guid, *this);
  // The guide may mean a button that is not on these bars.
  if (!button) return;
  // A tap rather than fold(), so that the toggle's other handler runs too.
  if (folded_) btn_open.tap();
  openGuid(*this, *button, lang("guid_" + button->name()), model<GuideModel>().currentGuidId);
}

void MainDownIconsUIView::show(const OpenRemind& remind) {
  // One reminder at a time. Its place is added before the layout has loaded, so a newer one can
  // remove it even while it is still loading. If loading fails, the empty place goes again.
  if (remind_) remind_->remove();
  Node& place = add();
  remind_ = place;
  place.name(REMINDER);
  place.position(100, 20);
  loadQuietly(place, {layout("UIGuidRemind")}, [&place, type = remind.type](bool complete) {
    complete ? void(place.add<GuidRemindView>(type)) : place.remove();
  });
}

void MainDownIconsUIView::announce(const OpenFunctionIcon& opened) {
  const MainIconButtonInfo& info = opened.button;
  const int position = info.position;
  const bool isHere = position == BOTTOM || position == RIGHT || position == RIGHT_TOO;
  Node* button = isHere ? find(info.btn) : nullptr;
  // Leaves isTaken as it was, so that announced() does not wait for this bar.
  if (!info.show || !button) return;  // it opens without a word
  // Has to be set before this handler returns, because it refers to a local variable of the
  // sender.
  opened.isTaken = true;
  // What this scene does without is found in the city.
  if (std::ranges::count(hidden_, info.btn) && btn_home.visible())
    return newFunctions_.introduce({.button = info,
                                    .makeRoom =
                                        [this] {
                                          // Unfolded at once, or the icon would fly to where the
                                          // button is while folded.
                                          if (folded_) fold(false, false);
                                          return btn_home.bounds(stage()).center();
                                        },
                                    .arrived = [] {},
                                    .shrinks = true});
  // Keeps showOpenOnes() from revealing the button before the icon is there, for instance after a
  // login in between.
  hidden_.push_back(info.btn);  // until its icon arrives
  newFunctions_.introduce({.button = info,
                           .makeRoom =
                               [this, button, position] {
                                 if (folded_) fold(false, false);
                                 // Visible just long enough for sort() to give it a place and move
                                 // the others aside. Then its middle is measured and it is hidden
                                 // again, which leaves a gap for the icon to land in.
                                 button->visible(true);
                                 sort(position == BOTTOM ? bottom_ : right_);
                                 const Point goal = button->bounds(stage()).center();
                                 button->visible(false);
                                 return goal;
                               },
                           .arrived =
                               [this, button] {
                                 // Now the usual rules decide about the button again, and
                                 // showOpenOnes() fills the gap with it.
                                 std::erase(hidden_, button->name());
                                 showOpenOnes();
                               }});
}
