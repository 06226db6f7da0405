/*
 * Lets the player choose a challenge map from pages of six and enter it. The module waits until
 * the server has listed the maps; then listChallengeMaps supplies the rows, and choosing one fills
 * the strip of materials below. The go button first tells what stands in the way, if anything, and
 * otherwise closes this panel and opens the map. Time, morale and map events keep the labels and
 * rows current while it is open.
 */
#include "engine/controls/List.h"
#include "game/award/AwardImageListUI.h"
#include "game/campaign/ChallengeList.h"
#include "game/campaign/ChallengeModel.h"
#include "game/campaign/ChallengeSelectMapData.h"
#include "game/core/Countdowns.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NumberHelp.h"
#include "game/ui/SmallPanel.h"
#include "game/ui/UIPanelBase.h"
#include "proto/GuidActionId.h"

namespace {

// One tile of the list, in one of three states: an open map, a map locked by level, or an empty
// place. The highlight depends on selection and touch as well, which change apart from the data,
// so each of them ends in light().
class ChallengeSelectInstanceItemRender : public View {
  static constexpr auto UI_NAME = "UIChallengeSelectInstanceItemRender";
  ELEMENT(Node, img_bg1);
  ELEMENT(Node, img_bg2);
  ELEMENT(Label, lb_mapName);
  ELEMENT(Node, con_1);
  ELEMENT(Node, img_shengyu);
  ELEMENT(Label, lb_leftTimes);
  ELEMENT(Node, img_empty);
  ELEMENT(Node, img_mask);
  ELEMENT(Node, img_openLv);
  ELEMENT(Node, con_openLvTxt);
  ELEMENT(Node, img_light);

 public:
  ChallengeSelectInstanceItemRender() : View(UI_NAME) {
    onTouch([this](const Touch& touch) {
      // Hover or Began starts the highlight. Moved and Stationary merely keep it, so a finger that
      // slides in from elsewhere lights nothing, and any other phase ends it.
      isTouched_ = touch.phase == Phase::Hover || touch.phase == Phase::Began ||
                   (isTouched_ && (touch.phase == Phase::Moved || touch.phase == Phase::Stationary));
      light();
    });
  }

  void show(const ChallengeSelectMapData& data) {
    const ChallengeMapInfo* map = data.mapInfo;
    const bool isLocked = map && map->openLv > user().level;
    // Kept as a member because light() also runs on touch and selection, when the row's data is
    // not at hand.
    isOpen_ = map && !isLocked;
    img_bg1.visible(map);
    img_bg2.visible(!map);
    img_empty.visible(!isOpen_);
    img_openLv.visible(isLocked);
    // Whatever an earlier show left is cleared first, or digits would pile up on digits; the same
    // goes for the icon below.
    con_openLvTxt.removeChildren();
    if (isLocked) writeLevel(map->openLv);
    lb_mapName.text(map ? map->mapName : "");
    con_1.removeChildren();
    if (isOpen_) con_1.add<DisplayImageLoader>(map->headIcon, con_1.size());
    // Masked is a map whose level the player has but which lies beyond his progress; one locked by
    // level shows its required level instead.
    img_mask.visible(isOpen_ && data.ifNoEnter);
    img_shengyu.visible(isOpen_ && data.ifFinish);
    lb_leftTimes.text(isOpen_ && data.ifFinish ? std::to_string(data.remainFightTime) : "");
    light();
  }

  void selected(bool selected) {
    isSelected_ = selected;
    light();
  }

 private:
  void light() { img_light.visible(isOpen_ && (isSelected_ || isTouched_)); }

  void writeLevel(int level) {
    constexpr float OVERLAP = 11;
    std::vector<std::string> digits;
    // Each digit becomes the name of a picture: level 35 gives img_3xh and img_5xh.
    for (const char digit : std::to_string(level)) digits.push_back(std::string("img_") + digit + "xh");
    con_openLvTxt.adopt(pictureRow(digits, "UIResCommon", OVERLAP));
  }

  bool isOpen_ = false, isSelected_ = false, isTouched_ = false;
};

class ChallengeSelectInstanceViewCenterFrame : public View {
  static constexpr auto UI_NAME = "UIChallengeSelectCenterFrame";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Label, lb_morale);
  ELEMENT(Label, lb_moraleTime);
  ELEMENT(Button, btn_go);

 public:
  explicit ChallengeSelectInstanceViewCenterFrame(std::optional<int> mapId)
      : View(UI_NAME),
        list_challenge(con_1.add<List<ChallengeSelectInstanceItemRender, ChallengeSelectMapData>>()),
        list_awardImage(
            con_2.add<AwardImageListUI>(std::vector<ItemShowVo>(), con_2.size(), Size{46, 46}, 25.f)) {
    list_awardImage.position(11, 6);
    list_challenge.size(con_1.size());
    // A sixth of the width and the full height, so that one page holds six tiles side by side.
    list_challenge.rowSize(con_1.width() / CHALLENGES_PER_PAGE, con_1.height());
    list_challenge.arrange(tiles({.pages = Pages::Sideways}));
    list_challenge.noBar();
    list_challenge.onSelect([this](int) { showAwards(); });
    list_challenge.data(listChallengeMaps());
    // The data has to be set before this, since the row is looked up in the list's own data.
    list_challenge.select(rowToShow(list_challenge.data(), mapId));

    showMorale();
    on<TimeUpdate>([this](auto&) { showMorale(); });
    on<UpdateMorale>([this](auto&) { showMorale(); });
    on<MapValueDataChange>([this](auto&) { list_challenge.refresh(listChallengeMaps()); });
    keepListed(*this);
    btn_go.onTap([this] { go(); });
  }

 private:
  void entered() override {
    if (model<GuideModel>().isRunning(GuidActionId::OpenChallenges))
      openGuid(*this, btn_go, lang("guidtiaozhan1"), GuidActionId::OpenChallenges);
  }

  // The pointer leads into the list's data, so it must not be kept beyond a refresh. Null means
  // that nothing is chosen.
  const ChallengeSelectMapData* chosen() const {
    const int row = list_challenge.selected();
    return row == AnyList::NONE ? nullptr : &list_challenge.data()[static_cast<size_t>(row)];
  }

  // What fills the page has none: the last ones stay.
  void showAwards() {
    if (!chosen() || !chosen()->mapInfo) return;
    std::vector<ItemShowVo> materials;
    // A material that comes back without a name is left out of the strip.
    for (const int id : getMapAwardItemIdList(chosen()->mapInfo->mapId))
      if (ItemShowVo material = EasyGet::getHeroMaterial(id, 0); !material.name.empty())
        materials.push_back(std::move(material));
    list_awardImage.data(materials);
  }

  void showMorale() {
    lb_morale.text(user().morale);
    // A recovery time that has already passed counts as 0, so the countdown never turns negative.
    const int64_t left = std::max<int64_t>(0, user().moraleRecoverTime - serverTime());
    // Unlike isRested, this also holds for 0 of 0, and then no countdown is written.
    const bool isFull = user().morale >= user().moraleMax;
    lb_moraleTime.text(isFull ? "" : lang("instanceChallengeMoraleTime") + msToNormativeString(left));
  }

  // True: the chosen map can't be entered. Where none can be yet, that is the first one.
  bool sayWhatLacks() const {
    // front() always has a row to return, because listChallengeMaps adds at least one even when no
    // map is open.
    const ChallengeSelectMapData& row = chosen() ? *chosen() : list_challenge.data().front();
    if (!row.ifNoEnter) return false;
    // Three causes are told apart: the level is too low, the player's progress has not reached the
    // map, or the row has no map at all.
    const bool isLocked = row.mapInfo && row.mapInfo->openLv > user().level;
    if (isLocked) openSmallPanel(lang("instanceChallengeMapLevel", {{"lv", row.mapInfo->openLv}}));
    if (!isLocked)
      openSmallPanel(lang(row.mapInfo ? "instanceChallengeMapNotOpen" : "instanceChallengeNoMap"));
    return true;
  }

  void go() {
    if (sayWhatLacks()) return;
    const ChallengeSelectMapData* row = chosen();
    if (!row) return;
    if (row->remainFightTime <= 0) return openSmallPanel(lang("instanceChallengeMapNotFightTime"));
    // A row without a map always has ifNoEnter set and was turned away above, so mapInfo is not
    // null here. The id is copied before close, as row points into the list of the panel that is
    // being closed.
    const int map = row->mapInfo->mapId;
    close(CHALLENGE_SELECT);
    open(CHALLENGE, map);
  }

  // Both refer to children that the constructor puts into con_1 and con_2, which are declared
  // earlier and therefore exist by then.
  List<ChallengeSelectInstanceItemRender, ChallengeSelectMapData>& list_challenge;
  AwardImageListUI& list_awardImage;
};

class ChallengeSelectInstanceView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIChallengeSelect";

 public:
  explicit ChallengeSelectInstanceView(std::optional<int> mapId) : UIPanelBase(UI_NAME) {
    anchor(add<ChallengeSelectInstanceViewCenterFrame>(mapId), Anchor::Center);
  }
};

// The state of the maps is asked for once: the server tells what changes.
void waitForList(const Owner& opening, const std::any& argument, const Continue& go, const GiveUp& giveUp) {
  model<ChallengeModel>().isListed() ? go() : answer<ChallengeList>()(opening, argument, go, giveUp);
}

const ModuleSpec challengeSelect = module<ChallengeSelectInstanceView>(
    CHALLENGE_SELECT,
    {.layouts = {"UIChallengeSelect", "UIChallengeSelectCenterFrame", "UIChallengeSelectInstanceItemRender"},
     .waitsFor = waitForList});

}  // namespace
