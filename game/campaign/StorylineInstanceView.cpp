/*
 * Builds the scene of one campaign chapter. The constructor calls holdMap and showProgress first,
 * and only then reads currentPointId and adds the map view and the chapter's name, which both take
 * their data from InstanceDataMotor. When the scene is entered, the story of a newly opened
 * chapter starts, and a note tells that it was seen.
 */
#include "game/campaign/AfterWin.h"
#include "game/campaign/InstanceMapView.h"
#include "game/campaign/InstancePanels.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/main/MainUIView.h"
#include "game/net/GameSocket.h"
#include "game/net/Notes.h"
#include "game/player/UserModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"
#include "proto/Ask.h"
#include "proto/Battle.h"

namespace {

// A chapter of the campaign. Line-up and battle lie over it while it lives on.
class StorylineInstanceView : public Node {
 public:
  // The id must be in the table, as its row is used without a test; the module's isMap looks it up
  // beforehand.
  explicit StorylineInstanceView(int mapId) : map_(*table<StorylineMapInfo>().find(mapId)) {
    holdMap<StorylinePointInfo>(BattleType::Storyline, map_);
    showProgress();
    // At -1 there is no current point, and the map opens at the chapter's last one.
    const int next = model<InstanceDataMotor>().currentPointId;
    add<InstanceMapView>().moveToMapPoint(next == -1 ? map_.allPoint.back() : next, false);
    buildScreenBorder(*this);
    showChapter(*this);
    add<MainUIView>(Hidden{"btn_wujiangliezhuan", "btn_zhengzhan", "btn_xyybutton", "btn_tiaozhan"});
  }

 private:
  // Its story, once, when the chapter has opened to the player.
  void entered() override {
    UserStorylineVo& progress = model<UserModel>().userStorylineVo;
    if (map_.mapId != progress.storylineMapId) return;
    // The exchange clears the flag even if the chapter has no story, so the next entry stops here.
    const bool isNew = std::exchange(progress.storylineOpenMovieFlag, false);
    if (!isNew || !map_.startMovieId) return;
    open(STORY_DIALOGUE, map_.startMovieId);
    leaveNote(request(Ask::StorySeen));
  }

  const StorylineMapInfo& map_;
};

const ModuleSpec storyline = module<StorylineInstanceView>(
    STORYLINE,
    {.form = Form::Scene,
     .layouts = MainUIView::getLoadUIResList({"UIInstanceEnemyInfo", "UIFightPass", "UIChapterAction",
                                              "UIStoryDialogueLeft", "UIStoryDialogueRight", "UIFightPass3"}),
     .takes = from<int>(isMap<StorylineMapInfo>),
     .optional = from<int>(landOf<StorylineMapInfo>),
     .loadsBehind = LoadsBehind::BattleLoading,
     .music = "zhengzhan"});

}  // namespace
