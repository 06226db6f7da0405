/*
 * Builds icons and numbers out of pictures from the common packs or a pack the caller names.
 * getIcon looks its picture up in a table and gives it a tip; getNumList puts such an icon beside
 * a signed number. Both number builders turn digits into part names and leave the placing to
 * pictureRow. The caller owns the node that is returned.
 */
#include "game/ui/NumberHelp.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game/core/Language.h"
#include "game/ui/Parts.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"

namespace {

// An icon without a row here has no picture. Several icons share one, such as MinStone and
// Gongxun.
constexpr std::pair<Icon, const char*> PARTS[] = {{Icon::Anima, "img_liangcao"},
                                                  {Icon::BingShuCanJuan, "img_icocanjuan"},
                                                  {Icon::Coin, "img_icoqianbi"},
                                                  {Icon::Exp, "img_exp"},
                                                  {Icon::GoldCoin, "img_icoyuanbao"},
                                                  {Icon::GoldHoe, "img_jinc"},
                                                  {Icon::Hoe, "img_yinc"},
                                                  {Icon::MinStone, "img_icogongxun"},
                                                  {Icon::Prestige, "img_icoprestige"},
                                                  {Icon::StrengthenStone, "img_icoqianghuashi"},
                                                  {Icon::LanHunQiu, "img_lanse"},
                                                  {Icon::HongHunQiu, "img_hongse"},
                                                  {Icon::ChengHunQiu, "img_chengse"},
                                                  {Icon::SuiPian, "img_lv2"},
                                                  {Icon::JingHua, "img_zi2"},
                                                  {Icon::Gongxun, "img_icogongxun"},
                                                  {Icon::BattleSoul, "img_icobattlesoul"},
                                                  {Icon::Piece1, "img_lv2"},
                                                  {Icon::Piece2, "img_zi2"},
                                                  {Icon::WuSoul, "img_icowuhun"},
                                                  {Icon::JiangHunShi, "img_icojianghunshi"},
                                                  {Icon::ZhanDouLi, "img_zhandouli"}};

}  // namespace

std::unique_ptr<Node> getIcon(Icon icon) {
  const auto* part = std::ranges::find(PARTS, icon, &std::pair<Icon, const char*>::first);
  // Icon::None has no row and ends here too, so callers must test for null as getNumList does.
  if (part == std::end(PARTS)) return nullptr;
  auto picture = makePicture(part->second, "UIResCommonMobile");
  // The tip's text is found by the enum's number, so renumbering Icon would attach other texts.
  const int number = static_cast<int>(icon);
  toolTipTouch(*picture, tip<AwardInfoTips>(lang("awardTipsInfo_" + std::to_string(number))));
  return picture;
}

std::unique_ptr<Node> getNumList(int64_t change, Icon icon) {
  constexpr float ICON_SIZE = 33, GAP = 2, OVERLAP = 10;
  auto list = std::make_unique<Node>();
  // Stays 0 without an icon, so the number starts at the left edge; with one it starts at 33 + 2 =
  // 35.
  float numberX = 0;
  if (auto picture = getIcon(icon)) {
    picture->name("iconType");
    picture->size(ICON_SIZE, ICON_SIZE);
    list->adopt(std::move(picture));
    numberX = ICON_SIZE + GAP;
  }
  // Losses use a second set of digits, told apart by this ending: 300 becomes img_jiahao, img_3,
  // img_0, img_0, and -35 becomes img_jianhaoxh, img_3xh, img_5xh. Zero goes with the losses.
  const char* small = change > 0 ? "" : "xh";
  std::vector<std::string> parts{change > 0 ? "img_jiahao" : "img_jianhaoxh"};
  for (char digit : std::to_string(std::abs(change))) parts.push_back(std::string("img_") + digit + small);
  list->adopt(pictureRow(parts, "UIResCommon", OVERLAP), 0).position(numberX, 0);
  return list;
}

// Drops the sign: -35 and 35 give the same row.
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
    // Each step is the picture's own width less the overlap, so parts may differ in width: three
    // of width 20 with an overlap of 10 stand at 0, 10 and 20. An empty list gives a node without
    // children.
    x += picture.width() - overlap;
  }
  return row;
}
