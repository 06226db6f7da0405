/*
 * Builds the controls that lie over a scene. The constructor fills the layout's containers with
 * the player's corner and the two bars, adds the chat line, the training display and the notices,
 * and anchors them to the edges. The hidden names go to both bars, which keep their own buttons by
 * them, and are then applied to the parts found here. Afterwards a scene only folds the lower bar
 * or shifts a part by its name.
 */
#include "game/main/MainUIView.h"

#include "game/escort/Robbing.h"
#include "game/main/IconBadges.h"
#include "game/main/MainButtons.h"
#include "game/main/MainDownIconsUIView.h"
#include "game/main/MainUpIconsUIView.h"
#include "game/main/MainUserInfoUIView.h"
#include "game/main/NoticeIcons.h"
#include "game/main/OnHookView.h"
#include "game/main/SystemNewsView.h"
#include "game/social/ChatTitleView.h"
#include "game/ui/Anchors.h"
#include "game/ui/Modules.h"

namespace {

// Hiding con_upIcon and con_userInfo hides whole containers: the views in them are built all the
// same.
Hidden withMore(const Hidden& more) {
  Hidden hidden{"con_upIcon",  "con_userInfo", "btn_guanqia",  "btn_haoyou",
                "btn_jiangli", "btn_tiaozhan", "btn_tongmeng", "btn_wujiangliezhuan"};
  hidden.insert(hidden.end(), more.begin(), more.end());
  return hidden;
}

}  // namespace

MainUIView::MainUIView(const Hidden& hidden) : View(UI_NAME) {
  con_userInfo.add<MainUserInfoUIView>();
  con_upIcon.add<MainUpIconsUIView>(hidden);
  constexpr float BESIDE_BUTTON = 30;  // it lies over the edge of the strip
  auto& news = add<ChatTitleView>(BESIDE_BUTTON);
  news.name("news");
  news.position(btn_chat.x() + 60, btn_chat.y() + 12);
  news.makeWayForBar();
  downIcons_ = con_downIcon.add<MainDownIconsUIView>(hidden);
  auto& training = add<OnHookView>();
  training.position(345, 230);         // as far from the right edge as from the lower one
  auto& notices = add<NoticeIcons>();  // over it: a tap there would end it
  notices.name("notices");
  notices.position(300, 300);
  leadToRoom(btn_chat);
  btn_chat.visible(isButtonOpen(btn_chat.name()));
  btn_chat.raise();
  con_downIcon.raise();

  anchor(con_userInfo, Anchor::TopLeft);
  anchor(con_upIcon, Anchor::TopRight);
  anchor(btn_chat, Anchor::BottomLeft);
  anchor(news, Anchor::BottomLeft);
  anchor(con_downIcon, Anchor::BottomRight);
  anchor(training, Anchor::BottomRight);
  anchor(notices, Anchor::Bottom);
  // Runs after all parts are added and can only hide, so a chat button that isn't open yet stays
  // hidden too. Names that find doesn't know are passed over.
  for (const std::string& name : hidden)
    if (Node* part = find(name)) part->visible(false);
  // Comes after the loop, because the button may have been hidden by the list as well as by not
  // being open.
  if (!btn_chat.visible()) news.visible(false);
  carryBadges(*this);
  tellRobberies(*this);
  SystemNewsView::showAlways();
  onFrame([this] { visible(!isOpen(STORY_DIALOGUE)); });  // a story has the scene to itself
}

std::vector<std::string> MainUIView::getLoadUIResList(std::vector<std::string> ofTheScene) {
  ofTheScene.insert(ofTheScene.end(), {"UIMain", "UIMainUserInfo", "UIMainDownIcons", "UIMainUpIcons",
                                       "UIOnHook", "UIGameWjfaTitle"});
  return ofTheScene;
}

void MainUIView::foldIcons() { downIcons_->fold(true); }
void MainUIView::foldRow() { downIcons_->foldRow(); }

void MainUIView::moveNotices(Point way) { move("notices", way); }
void MainUIView::moveTask(Point way) { move("xinshourenwu", way); }

// The way is added to the present place, so repeated calls add up. The part must exist by then.
void MainUIView::move(std::string_view part, Point way) {
  Node& moved = *find(part);
  moved.position(moved.x() + way.x, moved.y() + way.y);
}

MiniMainUI::MiniMainUI(const Hidden& more) : MainUIView(withMore(more)) {
  moveTask({-26, -83});  // into the scene's upper bar, where it hides nobody
}
