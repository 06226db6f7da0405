#include "game/ui/NumberHelp.h"

#include <string>

#include "game/core/Language.h"
#include "game/ui/Parts.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"

namespace {

constexpr const char* ICONS[] = {"",
                                 "img_liangcao",
                                 "img_icocanjuan",
                                 "img_icoqianbi",
                                 "img_exp",
                                 "img_icoyuanbao",
                                 "img_jinc",
                                 "img_yinc",
                                 "img_icogongxun",
                                 "img_icoprestige",
                                 "img_icoqianghuashi",
                                 "img_lanse",
                                 "img_hongse",
                                 "img_chengse",
                                 "img_lv2",
                                 "img_zi2",
                                 "img_icogongxun",
                                 "img_icobattlesoul",
                                 "img_lv2",
                                 "img_zi2",
                                 "img_icowuhun",
                                 "img_icojianghunshi",
                                 "img_zhandouli"};

}  // namespace

std::unique_ptr<Node> getIcon(Icon icon) {
  if (icon == Icon::None) return nullptr;
  auto kind = static_cast<size_t>(icon);
  auto picture = makePicture(ICONS[kind], "UIResCommonMobile");
  toolTipTouch(*picture, tip<AwardInfoTips>(lang("awardTipsInfo_" + std::to_string(kind))));
  return picture;
}

std::unique_ptr<Node> getNumList(int64_t change, Icon icon) {
  constexpr float ICON_SIZE = 33, GAP = 2, OVERLAP = 10;
  auto list = std::make_unique<Node>();
  float numberX = 0;
  if (auto picture = getIcon(icon)) {
    picture->name("iconType");
    picture->size(ICON_SIZE, ICON_SIZE);
    list->adopt(std::move(picture));
    numberX = ICON_SIZE + GAP;
  }
  const char* small = change > 0 ? "" : "xh";
  std::vector<std::string> parts{change > 0 ? "img_jiahao" : "img_jianhaoxh"};
  for (char digit : std::to_string(std::abs(change))) parts.push_back(std::string("img_") + digit + small);
  list->adopt(pictureRow(parts, "UIResCommon", OVERLAP), 0).position(numberX, 0);
  return list;
}

std::unique_ptr<Node> buildNumberText(int64_t value, std::string_view pack, float overlap) {
  std::vector<std::string> parts;
  for (char digit : std::to_string(std::abs(value))) parts.push_back(std::string("img_") + digit);
  return pictureRow(parts, pack, overlap);
}

std::unique_ptr<Node> pictureRow(const std::vector<std::string>& parts, std::string_view pack,
                                 float overlap) {
  auto row = std::make_unique<Node>();
  float x = 0;
  for (const std::string& part : parts) {
    Node& picture = row->adopt(makePicture(part, pack));
    picture.position(x, 0);
    x += picture.width() - overlap;
  }
  return row;
}
