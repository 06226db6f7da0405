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
                                 "img_icoshengwang",
                                 "img_icoshengwang",
                                 "img_zhandouli"};

// Puts pictures side by side, each over the edge of the one before.
class Row {
 public:
  Row(Node& row, std::string_view pack, float overlap) : row_(row), pack_(pack), overlap_(overlap) {}

  void add(const std::string& part) {
    Node& picture = row_.adopt(makePicture(part, pack_));
    picture.position(x_, 0);
    x_ += picture.width() - overlap_;
  }

 private:
  Node& row_;
  std::string_view pack_;
  float overlap_, x_ = 0;
};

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
  Node& number = list->add();
  if (auto picture = getIcon(icon)) {
    picture->name("iconType");
    picture->size(ICON_SIZE, ICON_SIZE);
    list->adopt(std::move(picture));
    number.position(ICON_SIZE + GAP, 0);
  }
  const char* small = change > 0 ? "" : "xh";
  Row row(number, "UIResCommon", OVERLAP);
  row.add(change > 0 ? "img_jiahao" : "img_jianhaoxh");
  for (char digit : std::to_string(std::abs(change))) row.add(std::string("img_") + digit + small);
  return list;
}

std::unique_ptr<Node> buildNumberText(int64_t value, std::string_view pack, float overlap) {
  auto number = std::make_unique<Node>();
  Row row(*number, pack, overlap);
  for (char digit : std::to_string(std::abs(value))) row.add(std::string("img_") + digit);
  return number;
}
