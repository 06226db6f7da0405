/*
 * Builds the pickers for formations and lead skills: table rows, joined with what the player has,
 * become items, and the grid turns each item into a button. The grid keeps the function that makes
 * its items, not the items, so every refresh reads the models afresh and rebuilds all buttons. A
 * tap first moves the mark of use and then calls the owner's callback. The marks point into the
 * grid's own children, so they last only until the next refresh.
 */
#include "game/formation/FormationPickers.h"

#include <algorithm>
#include <array>

#include "game/formation/FormationModel.h"
#include "game/formation/FormationTipViews.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/growth/BookModel.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/SkillInfo.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"
#include "game/ui/ScrollToSee.h"

namespace {

constexpr auto PACK = "UIResFormation", COMMON = "UIResCommonMobile";
constexpr float SIDE = 66, PITCH = 69, ICON = 54;
constexpr int PER_ROW = 4;

// In the order of the formations' table.
constexpr std::array SIGNS = {"img_tianfuz",   "img_niaoxiangz", "img_huyiz",  "img_shepanz",
                              "img_fengyangz", "img_feilongz",   "img_dizaiz", "img_yunchuiz"};

// Lead skills whose names are painted.
constexpr std::pair<std::string_view, const char*> PAINTED[] = {
    {"横扫千军", "img_hsqjzi"}, {"直捣黄龙", "img_zhidhlzi"}, {"破阵一击", "img_pzyjzi"},
    {"烈火斩", "img_lhzzi"},    {"金光护体", "img_jghtzi"},   {"火龙断江", "img_hldjzi"},
    {"昊天正气", "img_htzqzi"}, {"固若金汤", "img_grjtzi"},   {"无影箭", "img_wyjzi"},
    {"穿云箭", "img_cyjzi"},    {"夺魂箭", "img_dhjzi"},      {"回龙惊月", "img_hljyzi"},
    {"凤凰斩", "img_fhzzi"},    {"烈焰箭", "img_lyjzi"},      {"玄冰阵", "img_xbzzi"},
    {"四灵合一", "img_slhyzi"}};

// The name must match a painted one exactly; any other is written as a plain text label.
std::unique_ptr<Node> nameOf(const std::string& skill) {
  for (const auto& [name, picture] : PAINTED)
    if (name == skill) return makePicture(picture, PACK);
  return std::make_unique<Label>(skill, TextStyle{.size = 14, .bold = true, .outline = 1});
}

void centre(Node& picture) {
  centerAt(picture, {SIDE / 2, SIDE / 2});
  picture.touchable(false);
}

std::vector<FormationGridVo> formations() {
  // The local hides the function of the same name already in its own initializer, hence the
  // leading colons.
  const FormationModel& model = ::model<FormationModel>();
  std::vector<FormationGridVo> items;
  for (const FormationTypeInfo& info : table<FormationTypeInfo>()) {
    const bool isOpen = model.getAllFormation().find(info.id) != nullptr;
    items.push_back({info.id, isOpen, info.id == model.newFormationId,
                     [=] { return signOf(info.id, isOpen); }, "", true, tip<ZhenFaTip>(info.id)});
  }
  return items;
}

std::vector<FormationGridVo> leadSkills() {
  const auto& taught = model<BookModel>().bookSkillIds;
  std::vector<FormationGridVo> items;
  for (const HeroAllSkillInfo& skill : table<HeroAllSkillInfo>()) {
    const SkillInfo* info = table<SkillInfo>().find(skill.skillId);
    // The name under the icon comes from this row, so a skill without one is left out.
    if (!info) continue;
    const bool isOpen = std::ranges::count(taught, skill.skillId) > 0;
    const std::string file = isOpen ? skill.openIcon : skill.lockedIcon;
    // The file chosen above already shows whether the skill is open, so the item asks for no lock.
    items.push_back({skill.skillId, isOpen, skill.skillId == model<FormationModel>().newSkillId,
                     [=] {
                       return std::make_unique<DisplayImageLoader>(file, Size{ICON, ICON});
                     },
                     info->skillName, false, tip<SkillTip>(skill.skillId)});
  }
  return items;
}

}  // namespace

// The sign goes by the row in the table, not by the id: the third row gives place 2, so
// "img_huyiz2" when lit and "img_huyiz" when dark. Rows past the eighth get an empty node.
std::unique_ptr<Node> signOf(int formation, bool isLit) {
  size_t place = 0;
  for (const FormationTypeInfo& info : table<FormationTypeInfo>()) {
    if (info.id == formation) break;
    ++place;
  }
  if (place >= SIGNS.size()) return std::make_unique<Node>();
  return makePicture(SIGNS[place] + std::string(isLit ? "2" : ""), PACK);
}

FormationGridList::FormationGridList(Items (*items)(), int inUse, std::function<void(int)> chosen)
    : items_(items), chosen_(std::move(chosen)) {
  refresh(inUse);
}

void FormationGridList::refresh(int inUse) {
  content().removeChildren();
  // The marks point into the children just removed, so both must be emptied together.
  marks_.clear();
  int place = 0;
  for (const FormationGridVo& item : items_()) {
    Button& button = static_cast<Button&>(content().adopt(makeButton("btn_djkuang2button", PACK)));
    button.size(SIDE, SIDE);
    button.silent(false);
    // Item 5 lands in column 1 of row 1, at 69, 69; the pitch leaves 3 between buttons.
    button.position(static_cast<float>(place % PER_ROW) * PITCH, static_cast<float>(place / PER_ROW) * PITCH);
    ++place;
    Node& used = button.adopt(makePicture("img_guang", COMMON));
    used.size(SIDE, SIDE);
    used.touchable(false);
    centre(button.adopt(item.icon()));
    if (!item.name.empty()) {
      Node& name = button.adopt(nameOf(item.name));
      name.position(std::round((SIDE - name.width()) / 2), SIDE - name.height() - 1);
      name.touchable(false);
      if (!item.isOpen) name.tint(0xC4BEB4);
    }
    if (item.isNew) {
      Node& mark = button.adopt(makePicture("img_yuanxin", COMMON));
      mark.size(20, 20);
      mark.position(SIDE - 22, 2);
      mark.touchable(false);
    }
    if (!item.isOpen && item.hasLock) {
      Node& lock = button.adopt(makePicture("img_suo", COMMON));
      lock.size(26, 26);
      lock.position(SIDE - 30, SIDE - 30);  // the sign stays legible
      lock.touchable(false);
    }
    button.enabled(item.isOpen);
    if (item.isOpen) toolTipTouch(button, item.tip, TipSide::Up);
    // The id is copied because the items live only as long as this loop, while the button outlives
    // it.
    button.onTap([this, id = item.id] {
      select(id);
      chosen_(id);
    });
    marks_.emplace_back(item.id, &used);
  }
  select(inUse);
}

// An id that no item has hides every mark.
void FormationGridList::select(int id) {
  for (const auto& [item, mark] : marks_) mark->visible(item == id);
}

// The mark was adopted by its button, so its parent is the item itself.
const Node* FormationGridList::itemOf(int id) const {
  const auto item = std::ranges::find(marks_, id, &std::pair<int, Node*>::first);
  return item == marks_.end() ? nullptr : item->second->parent();
}

FormationInfoView::FormationInfoView(int inUse, std::function<void(int)> chosen)
    : FormationGridList(formations, inUse, std::move(chosen)) {}

HeroSkillShowView::HeroSkillShowView(int inUse, std::function<void(int)> chosen)
    : list(add<FormationGridList>(leadSkills, inUse, std::move(chosen))) {
  // Centres a picture 54 wide over each column: x runs 6, 75, 144, 213.
  float x = (SIDE - 54) / 2;
  for (const char* character : {"img_jinz", "img_yuanc", "img_fangyu", "img_fas"}) {
    adopt(makePicture(character, PACK)).position(x, 0);
    x += PITCH;
  }
  // Four columns take 3 * 69 + 66 = 273, which leaves 13 for the bar.
  constexpr float TITLE = 26, DRAWER = 174, WIDTH = 286;  // with room for the bar beside the skills
  list.y(TITLE);
  list.size(WIDTH, DRAWER - TITLE);
  // The new skill comes second so that its scroll has the last word. With none new the id is -1,
  // no item is found and the first scroll stands.
  for (const int skill : {inUse, model<FormationModel>().newSkillId})  // what is new matters more
    if (const Node* item = list.itemOf(skill)) scrollToSee(list, *item);
}
