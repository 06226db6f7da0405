#include <algorithm>

#include "engine/controls/Scroller.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/core/Language.h"
#include "game/core/Sounds.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/main/IconBadges.h"
#include "game/main/MainButtons.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"

namespace {

struct Way {
  const char* button;
  const char* module;
};
constexpr Way WAYS[] = {{"btn_caishi", QUARRY.name},          {"btn_zhaocai", MONEY_TREE.name},
                        {"btn_gongxun", GONGXUN.name},        {"btn_lianhun", FORGE_SOUL.name},
                        {"btn_yunbiao", DELIVERY.name},       {"btn_jinji", ARENA.name},
                        {"btn_xunlian", TRAINING_UI.name},    {"btn_tanbao", DIGONG.name},
                        {"btn_taofalvbu", WORLD_BOSS.name},   {"btn_mijingxunbao", TREASURY.name},
                        {"btn_biwudahui", GONGFU_MATCH.name}, {"btn_shengwang", REPUTATION.name},
                        {"btn_youjian", MAIL_BOX.name},       {"btn_zaixiankefu", ONLINECUSTOMSERVICE.name},
                        {"btn_paihangbang", RANK_LIST.name},  {"btn_jinkuang", GOLDORE.name},
                        {"btn_shenjiang", HERO_TRAIN.name},   {"btn_xiaofei", CONSUME_TXTSELECT.name}};

// All functions that have no place on the bars of the main screen, in three rows.
class HelperView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIHelper";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Node, con_3);
  ELEMENT(Button, btn_shengyin);

 public:
  HelperView() : UIPanelBase(UI_NAME) {
    for (const Way& way : WAYS)
      if (auto* button = dynamic_cast<Button*>(find(way.button))) button->onTap([this, &way] { lead(way); });
    btn_shengyin.selectedLook(ButtonLook::Disabled);
    btn_shengyin.selected(!isBgSoundOpen());
    btn_shengyin.onTap([this] { switchSound(); });
    for (int row = 1; Node * place : {&con_1, &con_2, &con_3}) fill(*place, row++);
    carryBadges(*this);
    on<OpenGuid>([this](const OpenGuid& guid) { point(guid); });
    nextFrame(pointIntoHelper);
  }

 private:
  // The hundreds of a button's number are its row, the rest its place there.
  void fill(Node& place, int row) {
    std::vector<const MainIconButtonInfo*> infos;
    for (const MainIconButtonInfo& info : table<MainIconButtonInfo>())
      if (info.row / 100 == row && find(info.btn)) infos.push_back(&info);
    std::ranges::stable_sort(infos, {}, &MainIconButtonInfo::row);

    constexpr Size ROOM{530, 84};
    constexpr float STEP = 84;
    Scroller& line = place.add<Scroller>();
    line.size(ROOM.width, ROOM.height);
    line.vertical(false);
    line.horizontal(true);
    line.noBar();
    for (float x = 0; const MainIconButtonInfo* info : infos) {
      Node& button = *find(info->btn);
      button.visible(isButtonOpen(info->btn));
      button.moveTo(line.content());
      button.position(x, 0);
      if (button.visible()) x += STEP;
    }
  }

  void lead(const Way& way) {
    if (way.module == GONGFU_MATCH.name && !model<GongFuMatchModel>().isOpen())
      alert(mainView(), lang("gongfu_match_txt11"));
    else
      openModule(way.module, None());
    remove();
  }

  void point(const OpenGuid& guid) {
    const Node* button = buttonFor(guid, *this);
    if (!button) return;
    const Point at = button->bounds(*this).center();
    const Point belowItsName = at + Point{-20, 40};
    openGuid(*this, belowItsName, lang("guid_" + guid.button), {.pointsLeft = true});
  }

  void switchSound() {
    const bool open = !isBgSoundOpen();
    openBgSound(open);
    openEffectSound(open);
    btn_shengyin.selected(!open);
  }
};

const ModuleSpec helper = module<HelperView>(HELPER, {.layouts = {"UIHelper"}});

}  // namespace
