/*
 * Shows the star materials that the player owns on two tabs, with the details of one of them and
 * four currencies. itemsOn joins his counts with the table and builds a new list for a shelf; the
 * tabs put it into the list, and a selected row goes to tell, which fills in the details. When the
 * user's data change, the list of the open tab and the currencies are built again.
 */
#include "engine/controls/List.h"
#include "engine/controls/Tabs.h"
#include "game/core/Format.h"
#include "game/growth/HeroUpStarItemInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"

namespace {

struct UpItemVo {
  const HeroUpStarItemInfo* info;
  int num;
};

// The values are the tab indexes, so their order must match that of the buttons given to tabs_.
enum class Shelf { Blue, Purple };

// What no table knows is left out.
std::vector<UpItemVo> itemsOn(Shelf shelf) {
  constexpr int MOST_BLUE = 2;
  std::vector<UpItemVo> items;
  for (const auto& [id, num] : user().heroItems) {
    const HeroUpStarItemInfo* info = table<HeroUpStarItemInfo>().find(id);
    // Both sides are booleans: quality 2 belongs to Blue and 3 to Purple, so each item lands on
    // exactly one shelf. Used up items are left out.
    if (info && num > 0 && (info->quality <= MOST_BLUE) == (shelf == Shelf::Blue))
      items.push_back({info, num});
  }
  return items;
}

class UpItemView : public Node {
 public:
  static constexpr Size SIZE{85, 90};

  UpItemView() {
    constexpr float SLOT = 68;
    for (Node* part : {&slot_, &chosen_}) {
      part->size(SLOT, SLOT);
      part->x((SIZE.width - SLOT) / 2);
    }
    icon_.position((SIZE.width - ICON) / 2, (SLOT - ICON) / 2);
    count_.outline();
    name_.y(SLOT + 2);
  }

  void show(const UpItemVo& item) {
    icon_.load(item.info->icon);
    name_.text(item.info->name);
    // The width is known only after the text is set. A name 50 wide would start at 17.5 and is
    // rounded to 18.
    name_.x(std::round((SIZE.width - name_.width()) / 2));
    count_.text(item.num);
    // Puts the lower right corner of the count on that of the icon, so longer numbers grow to the
    // left.
    count_.position(icon_.x() + ICON - count_.width(), icon_.y() + ICON - count_.height());
  }
  void selected(bool selected) { chosen_.visible(selected); }

 private:
  static constexpr float ICON = 55;
  Node& slot_ = adopt(makePicture("img_djkuang", "UIResCommonMobile"));
  Node& chosen_ = adopt(makePicture("img_guang", "UIResCommonMobile"));
  DisplayImageLoader& icon_ = add<DisplayImageLoader>("", Size{ICON, ICON});
  Label& name_ = add<Label>("", TextStyle{.size = 14});
  Label& count_ = add<Label>("", TextStyle{.size = 14, .bold = true});
};

// The materials that raise heroes' stars.
class UpItemPackMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIUpItemPack";
  ELEMENT(Button, btn_lan);
  ELEMENT(Button, btn_zi);
  ELEMENT(Node, con_item);
  ELEMENT(Node, img_item);
  ELEMENT(Label, lb_ItemName);
  ELEMENT(Label, lb_ItemInfo);
  ELEMENT(Label, lb_jhsNum);
  ELEMENT(Label, lb_qhsNum);
  ELEMENT(Label, lb_swNum);
  ELEMENT(Label, lb_gxNum);

 public:
  UpItemPackMainView()
      : UIPanelBase(UI_NAME), tabs_({btn_lan, btn_zi}, [this](int tab) { show(static_cast<Shelf>(tab)); }) {
    lb_ItemInfo.wrap();
    icon_.position((img_item.width() - ICON) / 2, (img_item.height() - ICON) / 2);
    list_.size(con_item.size());
    list_.rowSize(UpItemView::SIZE.width, UpItemView::SIZE.height);
    list_.arrange(tiles({.gap = 5}));
    list_.thinBar();
    list_.onSelect([this](int row) {
      // When nothing is selected, the details stay as they are.
      if (row != AnyList::NONE) tell(*list_.data()[static_cast<size_t>(row)].info);
    });
    tabs_.choose(0);
    showCurrencies();
    on<UserBaseDataChange>([this](auto&) {
      list_.refresh(itemsOn(static_cast<Shelf>(tabs_.chosen())));
      showCurrencies();
    });
    // The later call overwrites the earlier, so the first blue item is told if there is one, else
    // the first purple one. With neither, the details are left untouched.
    for (const Shelf shelf : {Shelf::Purple, Shelf::Blue})
      if (const auto items = itemsOn(shelf); !items.empty()) tell(*items.front().info);
  }

 private:
  void show(Shelf shelf) { list_.data(itemsOn(shelf)); }

  void showCurrencies() {
    constexpr size_t DIGITS = 6;
    lb_jhsNum.text(getAb(user().heroSoul, DIGITS));
    lb_qhsNum.text(getAb(user().strengthenStone, DIGITS));
    lb_swNum.text(getAb(user().prestige, DIGITS));
    lb_gxNum.text(getAb(user().minStone, DIGITS));
  }

  void tell(const HeroUpStarItemInfo& item) {
    icon_.load(item.icon);
    lb_ItemName.text(item.name);
    lb_ItemInfo.text(item.desc);
  }

  static constexpr float ICON = 60;
  List<UpItemView, UpItemVo>& list_ = con_item.add<List<UpItemView, UpItemVo>>();
  DisplayImageLoader& icon_ = img_item.add<DisplayImageLoader>("", Size{ICON, ICON});
  // Declared after list_, which its callback fills, so that the list exists before the tabs do.
  Tabs tabs_;
};

const ModuleSpec upItemPack = module<UpItemPackMainView>(UP_ITEM_PACK, {.layouts = {"UIUpItemPack"}});

}  // namespace
