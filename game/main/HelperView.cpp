#include <algorithm>
#include <array>
#include <cmath>

#include "engine/controls/Scroller.h"
#include "engine/scene/Gestures.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/award/TakeGift.h"
#include "game/core/Language.h"
#include "game/core/PageBridge.h"
#include "game/core/Sounds.h"
#include "game/core/TessarConfig.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/main/IconBadges.h"
#include "game/main/MainButtons.h"
#include "game/ui/Alert.h"
#include "game/ui/Badges.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Awards.h"

namespace {

// All functions that have no place on the bars of the main screen, in three rows.
class HelperView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIHelper";
  ELEMENT(Node, img_daojudk);
  ELEMENT(Button, btn_shengyin);
  ELEMENT(Button, btn_zhaomu);  // these also come into a layout that lacks them
  ELEMENT(Button, btn_xiaofei);
  ELEMENT(Button, btn_lusterpasslibao);

 public:
  HelperView() : UIPanelBase(UI_NAME) {
    btn_shengyin.selectedLook(ButtonLook::Disabled);
    btn_shengyin.selected(!isBgSoundOpen());
    onTap(btn_shengyin, [this](Touch&) { switchSound(); });
    fillRows();
    carryBadges(*this);
    model<HelperNews>().isThere = false;
    refreshBadge(HELPER);
    on<OpenGuid>([this](const OpenGuid& guid) { point(guid); });
    nextFrame(pointIntoHelper);
  }

 private:
  // Its place for the buttons, then what stands around them.
  using Row = std::array<const char*, 5>;
  static constexpr Row ROWS[] = {{"con_1", "img_xibiank", "img_shanshui", "img_mojida", "img_zyhq"},
                                 {"con_2", "img_xibiank1", "img_shanshui1", "img_mojida1", "img_wfnr"},
                                 {"con_3", "img_xibiank2", "img_shanshui2", "img_mojida2", "img_qtzy"}};

  // Those without a button stay away, and the others share the panel.
  void fillRows() {
    for (int i = 0; i < children(); ++i)
      if (const std::string& name = child(i).name();
          name.starts_with("btn_") && name != "btn_guanbibutton" && name != "btn_close")
        child(i).visible(false);  // until a row has it
    std::vector<const Row*> filled;
    for (int number = 1; const Row& row : ROWS) {
      if (fill(element<Node>(row[0]), number++)) {
        filled.push_back(&row);
      } else {
        for (const char* part : row) element<Node>(part).visible(false);
      }
    }
    const auto count = static_cast<float>(filled.size());
    const float height = element<Node>(ROWS[0][1]).height(),
                gap = (img_daojudk.height() - count * height) / (count + 1);
    for (float y = img_daojudk.y() + gap; const Row* row : filled) {
      const float way = std::round(y - element<Node>((*row)[1]).y());
      for (const char* name : *row) {
        Node& part = element<Node>(name);
        part.y(part.y() + way);
      }
      y += height + gap;
    }
  }

  // The hundreds of a button's number are its row, the rest its place there. False: the player has none of
  // them.
  bool fill(Node& place, int row) {
    std::vector<const MainIconButtonInfo*> infos;
    for (const MainIconButtonInfo& info : table<MainIconButtonInfo>())
      if (info.row / 100 == row && dynamic_cast<Button*>(find(info.btn))) infos.push_back(&info);
    std::ranges::stable_sort(infos, {}, &MainIconButtonInfo::row);

    constexpr Size ROOM{548, 84};  // half of a seventh tells that the row goes on
    constexpr float STEP = 84;
    Scroller& line = place.add<Scroller>();
    line.size(ROOM.width, ROOM.height);
    line.vertical(false);
    line.horizontal(true);
    line.noBar();
    float x = 0;
    for (const MainIconButtonInfo* info : infos) {
      auto& button = dynamic_cast<Button&>(*find(info->btn));
      button.visible(isOffered(info->btn));
      button.moveTo(line.content());
      button.position(x, 0);
      if (button.visible()) x += STEP;
      const std::string_view room = roomBehind(info->btn);
      if (!room.empty())
        onTap(button, [this, room](Touch&) { lead(room); });  // and not by a drag along the row
      if (info->btn == "btn_shoucang") onTap(button, [this](Touch&) { bookmark(); });
    }
    return x > 0;
  }

  // That platform has a customer service of its own.
  static bool isOffered(std::string_view btn) {
    return isButtonOpen(btn) && !(btn == "btn_zaixiankefu" && tessarConfig().platform == "zn");
  }

  void lead(std::string_view room) {
    if (room == GONGFU_MATCH.name && !model<GongFuMatchModel>().isOpen)
      alert(mainView(), GongFuMatchModel::whyClosed());
    else
      openModule(room, None());
    remove();
  }

  // The page's, which not every panel offers. Some servers have a gift for it.
  void bookmark() {
    page().call("addFavourate");
    send(TakeGift{GiftType::Bookmark, {1}}.message());
    remove();
  }

  void point(const OpenGuid& guid) {
    if (const Node* button = buttonFor(guid, *this))
      openGuid(*this, *button, lang("guid_" + guid.button), model<GuideModel>().currentGuidId);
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
