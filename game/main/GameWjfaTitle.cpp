/*
 * Picks the features that the player's campaign has still ahead and announces them in two places.
 * The title on the main screen shows the first with its words, and a tap opens a panel with all
 * that were picked. Both ask getGameWjfaShowList(), which reads the progress anew at each call and
 * keeps nothing. The title asks again when the level or the campaign changes, unfolds for a new
 * feature, folds after a while, and removes itself once the list is empty.
 */
#include "game/main/GameWjfaTitle.h"

#include <algorithm>

#include "engine/scene/Tween.h"
#include "game/campaign/UserStorylineVo.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "game/ui/UIPanelBase.h"

namespace {

constexpr float ICON = 60;

// The picture of a feature, below a shine that moves.
Node& put(Node& to, const GameWjfaInfo& feature, Point at) {
  Node& icon = to.add();
  icon.position(at.x, at.y);
  icon.touchable(false);
  Node& picture = icon.add<DisplayImageLoader>(feature.icon, Size{ICON, ICON});
  Clip& shine = icon.adopt(makeClip("mov_anniujh", "UIResCommonMobile"));
  shine.position(-20, -20);
  shine.runOn(stage().clock());
  // The picture itself is returned, not the node around it, so that the caller can raise it above
  // the shine.
  return picture;
}

class GameWjfaItem : public View {
  static constexpr auto UI_NAME = "UIGameWjfaItem";
  ELEMENT(Label, lb_title);
  ELEMENT(Label, lb_dse);

 public:
  explicit GameWjfaItem(const GameWjfaInfo& feature) : View(UI_NAME) {
    lb_title.markup(lang("gameWjfaTitle", {{"ch", feature.chapter}, {"p", feature.point}}));
    lb_dse.wrap();
    lb_dse.text(feature.describe2);
    put(*this, feature, {13, 13});
  }
};

class GameWjfaView : public View {
  static constexpr auto UI_NAME = "UIGameWjfa";

 public:
  GameWjfaView() : View(UI_NAME) {
    // With three features the rows stand at 139, 235 and 331. With none the panel stays without
    // rows.
    for (float y = 139; const GameWjfaInfo* feature : getGameWjfaShowList()) {
      add<GameWjfaItem>(*feature).position(306, y);
      y += 96;
    }
  }
};

class GameWjfaMainView : public UIPanelBase {
 public:
  GameWjfaMainView() : UIPanelBase("UIGameWjfas") { anchor(add<GameWjfaView>(), Anchor::Center); }
};

const ModuleSpec preview =
    module<GameWjfaMainView>(GAMEWJFA, {.layouts = {"UIGameWjfas", "UIGameWjfa", "UIGameWjfaItem"}});

}  // namespace

// The pointers lead into the table's own rows, so callers must not delete them.
std::vector<const GameWjfaInfo*> getGameWjfaShowList() {
  constexpr int FIRST_MAP = 301;
  constexpr size_t MOST = 3;
  const UserStorylineVo& progress = model<UserModel>().userStorylineVo;
  std::vector<const GameWjfaInfo*> coming;
  // A map without a current point means that no point is left to win. A player without a map yet
  // goes on to the search.
  if (progress.storylineMapId && !progress.storylineNowPointId) return coming;  // all is won
  for (const GameWjfaInfo& feature : table<GameWjfaInfo>())
    if (feature.chapter + FIRST_MAP >= progress.storylineMapId &&
        feature.pointId >= progress.storylineNowPointId && coming.size() < MOST)
      coming.push_back(&feature);
  // The limit has already taken the first three matches in table order, so the sort only arranges
  // those and brings in no later row of a lower level. Equal levels keep the table's order.
  std::ranges::stable_sort(coming, {}, &GameWjfaInfo::level);
  return coming;
}

GameWjfaTitle::GameWjfaTitle() : View(UI_NAME), icon_(add()) {
  leaveOut(*this, {"img_zsxjkhd", "lb_lv"});
  // Taps on the picture and the words go through to the button beneath.
  for (Node* part : std::initializer_list<Node*>{&icon_, &img_jjkf, &lb_dse}) part->touchable(false);
  btn_xiaokuangsjbutton.onTap([] { open(GAMEWJFA); });
  refresh();
  on<UserChangeLevel>([this](auto&) { refresh(); });
  on<UserStorylineDataChange>([this](auto&) { refresh(); });
}

void GameWjfaTitle::refresh() {
  const auto coming = getGameWjfaShowList();
  if (coming.empty()) return remove();
  // The text is stored and compared in one step. While the same feature is next, nothing happens,
  // so a title that has folded stays folded when the player merely rises a level.
  if (std::exchange(announced_, coming.front()->describe1) == coming.front()->describe1) return;
  // Takes back what fold() did to the width and the words.
  btn_xiaokuangsjbutton.width(unfolded_);
  for (Node* words : {&img_jjkf, static_cast<Node*>(&lb_dse)}) words->alpha(1);
  // The new lease replaces that of the feature before, and the timer and the frame check both hang
  // on it. It has to exist before onFrame() uses it.
  stage().clock().after(reading_.emplace(*this), 8s, [this] { fold(); });
  stage().clock().onFrame(*reading_, [this] {
    if (isGuidInSight()) fold();
  });
  icon_.removeChildren();
  put(icon_, *coming.front(), {20, 5}).raise();  // no star hides the name on it
  lb_dse.text(coming.front()->describe1);
}

void GameWjfaTitle::fold() {
  constexpr float FOLDED = 100;
  // Given up first, so that the timer and the check on each frame, whichever did not call, cannot
  // fold a second time.
  reading_.reset();
  for (Node* words : {&img_jjkf, static_cast<Node*>(&lb_dse)}) tween(*words, 200ms).alpha(0);
  // Runs from the full width, not from the present one, so it suits only an unfolded title.
  tween(btn_xiaokuangsjbutton, 400ms, Ease::InOut).number(unfolded_, FOLDED, [this](float width) {
    btn_xiaokuangsjbutton.width(width);
  });
}
