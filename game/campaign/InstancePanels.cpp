/*
 * Shows a map's name over it and, when the map is done, offers the way onward. The name's sequence
 * starts when its view enters the scene, waits for as long as one of four covering modules is
 * open, then fades the name in and out and removes the view. The finishing panel chooses its
 * layout while it is built, but reads the player's progress again when its button is tapped.
 */
#include "game/campaign/InstancePanels.h"

#include "engine/scene/Sequence.h"
#include "game/campaign/InstanceDataMotor.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/Closed.h"
#include "game/ui/Modules.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"
#include "proto/Battle.h"

namespace {

bool isMapCovered() {
  return isOpen(STORY_DIALOGUE) || isOpen(ZHENGFA) || isOpen(BATTLE) || isOpen(LEVEL_UP);
}

// The first chapter's story leads into a battle, and that one to the next story.
Sequence backOnMap() {
  constexpr milliseconds A_MOMENT = 100ms;  // in which one follows the other
  // The test comes again after the pause: when one module closes and another opens within these
  // 100 ms, the loop waits for that one too. An uncovered map causes no wait.
  while (isMapCovered()) {
    co_await heard<ModuleClosed>();
    co_await pause(A_MOMENT);
  }
}

class InstanceChapterView : public View {
  static constexpr auto UI_NAME = "UIChapterAction";
  ELEMENT(Node, img_tiao);

 public:
  InstanceChapterView() : View(UI_NAME) {
    touchable(false);
    anchor(*this, Anchor::Center);
    Label& title = add<Label>(model<InstanceDataMotor>().mapData().mapName,
                              TextStyle{.size = 34, .color = 0xFFE27A, .bold = true, .outline = 2});
    title.align(Align::Center);
    title.width(img_tiao.width());
    title.position(img_tiao.x(), img_tiao.y() + std::round((img_tiao.height() - title.height()) / 2));
    alpha(0);
    // While the sequence still waits, alpha is 0 and a covered map leaves the name alone. Once it
    // has begun to appear, whatever covers the map ends it for good.
    onFrame([this] {
      if (alpha() > 0 && isMapCovered()) remove();
    });
  }

 private:
  void entered() override { play(*this, pass()); }

  Sequence pass() {
    co_await backOnMap();
    co_await over(tween(*this, 1s).alpha(1));
    co_await pause(1s);
    co_await over(tween(*this, 4s).alpha(0));
    remove();
  }
};

// Point 0 means that nothing is left to fight, as storylinePlaceOf gives it.
bool isCampaignOver() { return !model<UserModel>().userStorylineVo.storylineNowPointId; }

class InstanceFinishPanelView : public View {
  static constexpr auto UI_NAME = "UIFightPass";
  ELEMENT(Button, btn_enter);

 public:
  explicit InstanceFinishPanelView(bool isStoryline) : View(layoutFor(isStoryline)) {
    btn_enter.onTap([this, isStoryline] {
      if (!isStoryline)
        open(CHALLENGE_SELECT);
      else if (isCampaignOver())
        open(STORYLINE_SELECT);
      else
        open(STORYLINE, model<UserModel>().userStorylineVo.storylineMapId);
      remove();
    });
  }

 private:
  static const char* layoutFor(bool isStoryline) {
    if (!isStoryline) return "UIFightPass2";
    return isCampaignOver() ? "UIFightPass3" : UI_NAME;
  }
};

}  // namespace

void showChapter(Node& map) { map.add<InstanceChapterView>(); }

// Maps of other battle types get no panel.
void openFinishPanel() {
  const int type = model<InstanceDataMotor>().mapData().battleType;
  if (type == BattleType::Storyline || type == BattleType::Challenge)
    popUp<InstanceFinishPanelView>(type == BattleType::Storyline);
}
