// The campaign's chapters up to the next one, and how far the player is with each.

#include "engine/controls/List.h"
#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/player/UserModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"

namespace {

// The row belongs to the storyline table; this only points to it.
struct StorylineSelectMapData {
  const StorylineMapInfo* mapInfo;
  int mapProgram;  // how many percent are done
  bool ifOpen;
};

int programOf(const StorylineMapInfo& map) {
  const UserStorylineVo& progress = model<UserModel>().userStorylineVo;
  if (map.mapId != progress.storylineMapId) return map.mapId < progress.storylineMapId ? 100 : 0;
  // A point that is not in the list, such as 0 when all is won, yields the end and so 100 percent.
  // An empty list has to be caught before the division.
  const auto now = std::ranges::find(map.allPoint, progress.storylineNowPointId);
  const auto done = static_cast<double>(now - map.allPoint.begin());
  return map.allPoint.empty()
             ? 0
             : static_cast<int>(std::lround(100 * done / static_cast<double>(map.allPoint.size())));
}

std::vector<StorylineSelectMapData> chapters() {
  const int current = model<UserModel>().userStorylineVo.storylineMapId;
  std::vector<StorylineSelectMapData> listed;
  // With chapter 3 as the current one, 1 to 4 are listed, and 4 is still closed.
  for (const StorylineMapInfo& map : table<StorylineMapInfo>())
    if (map.mapId - 1 <= current) listed.push_back({&map, programOf(map), map.mapId <= current});
  return listed;
}

class StorylineSelectInstanceItemRenderer : public View {
  static constexpr auto UI_NAME = "UIStorylineSelectItemRender";
  ELEMENT(Label, lb_name);
  ELEMENT(Node, img_tongguan);
  ELEMENT(Label, lb_programLabel);
  ELEMENT(Label, lb_programValue);
  ELEMENT(Node, img_noOpenMask);
  ELEMENT(Node, img_suo);

 public:
  StorylineSelectInstanceItemRenderer()
      : View(UI_NAME), title_(adopt(std::make_unique<Image>(), BEHIND_WORDS)) {
    title_.position(img_noOpenMask.x(), img_noOpenMask.y());
    lb_name.outline(BLACK, 2);
    lb_programLabel.text(lang("instance_select_program"));
    onTap(*this, [this](Touch&) {
      // Before the first show(), map_ is zeroed: ifOpen is false then, so a tap never reaches the
      // null mapInfo.
      if (!map_.ifOpen) return;
      open(STORYLINE, map_.mapInfo->mapId);
      close(STORYLINE_SELECT);
    });
  }

  // Sets every part that depends on the chapter, the hidden ones too, so that nothing stays from
  // one shown before. The copy in map_ is what a tap reads.
  void show(const StorylineSelectMapData& map) {
    map_ = map;
    title_.picture(pictureOf(map.mapInfo->titleRes));
    lb_name.text(map.mapInfo->mapName);
    lb_programValue.text(std::to_string(map.mapProgram) + "%");
    img_tongguan.visible(map.mapProgram == 100);
    showIf(!map.ifOpen, {&img_noOpenMask, &img_suo});
    cursor(map.ifOpen ? HAND : "");
  }

 private:
  static constexpr int BEHIND_WORDS = 1;

  Image& title_;
  StorylineSelectMapData map_{};
};

class StorylineSelectInstanceView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIStorylineSelect";
  ELEMENT(Node, con_1);

 public:
  StorylineSelectInstanceView() : UIPanelBase(UI_NAME) {
    auto& list = con_1.add<List<StorylineSelectInstanceItemRenderer, StorylineSelectMapData>>();
    list.name("list_storyline");
    list.size(con_1.size());
    list.arrange(column({.gap = 4}));
    list.thinBar();
    list.data(chapters());
    list.scrollToRow(currentRow(list.data()));
  }

 private:
  // Counts on rows in ascending order of mapId, where the open chapters come first: with three of
  // four open, the current one is row 2.
  static int currentRow(const std::vector<StorylineSelectMapData>& maps) {
    return static_cast<int>(std::ranges::count(maps, true, &StorylineSelectMapData::ifOpen)) - 1;
  }
};

std::vector<std::string> titles() {
  std::vector<std::string> pictures;
  for (const StorylineSelectMapData& map : chapters())
    pictures.push_back(img(map.mapInfo->titleRes, "img/" + map.mapInfo->titleRes));
  return pictures;
}

// The titles are gathered inside a lambda because this spec is built at program start, while the
// chapters depend on the player's progress.
const ModuleSpec storylineSelect = module<StorylineSelectInstanceView>(
    STORYLINE_SELECT, {.layouts = {"UIStorylineSelect", "UIStorylineSelectItemRender"},
                       .optional = [](auto&) { return titles(); }});

}  // namespace
