// The profile of a player: who he is, the heroes of his line-up, his book and his adviser.

#include "engine/controls/List.h"
#include "engine/controls/Tabs.h"
#include "game/adviser/ArmyAdviserTips.h"
#include "game/core/Language.h"
#include "game/item/ItemTips.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/social/RoleInfoModel.h"
#include "game/social/RoleTips.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/ToolTip.h"
#include "game/ui/View.h"
#include "proto/Items.h"
#include "proto/player.pb.h"

namespace {

// Asks the server for the profile of userId. Whichever RolerInfoResMsg comes next counts as the
// answer, since isAnswer() compares nothing; userId goes into the request only.
struct ViewProfile {
  static constexpr bool REPEATABLE = true;
  int64_t userId;
  auto message() const { return friendRequest(FriendAction::Profile, userId); }
  bool isAnswer(const msg::RolerInfoResMsg&) const { return true; }
};

// Adds the picture as a child of the frame and centres it by the size asked for, so it needn't
// wait for the file: 55 wide in a frame of 75, it stands at x = 10. The reference returned lets a
// caller move it afterwards or load another file into it.
DisplayImageLoader& putInto(Node& frame, std::string_view file, Size size) {
  auto& picture = frame.add<DisplayImageLoader>(file, size);
  picture.position((frame.width() - size.width) / 2, (frame.height() - size.height) / 2);
  return picture;
}

class RoleBaseInfoView : public View {
  static constexpr auto UI_NAME = "UIRoleBaseInfo";
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_lv);
  ELEMENT(Label, lb_power);
  ELEMENT(Label, lb_rank);

 public:
  explicit RoleBaseInfoView(const RoleInfoVo& role) : View(UI_NAME) {
    lb_name.text(role.name);
    lb_lv.text(std::to_string(role.lv) + lang("label_level_end"));
    lb_power.text(role.fightForce);
    // A rank of 0 or less means that he has none, and a word stands in place of the number.
    lb_rank.text(role.arenaRank > 0 ? lang("role_rank", {{"value", role.arenaRank}}) : lang("gameWu"));
  }
};

// ---- His heroes

class RoleNumberInfoListView : public View {
  static constexpr auto UI_NAME = "UIRoleNumberInfoList";
  ELEMENT(Node, img_heroIcon);
  ELEMENT(Node, img_wearpon);
  ELEMENT(Node, img_corselet);
  ELEMENT(Node, img_faBao);
  ELEMENT(Node, img_huFu);
  ELEMENT(Label, lb_wearpon);
  ELEMENT(Label, lb_corselet);
  ELEMENT(Label, lb_faBao);
  ELEMENT(Label, lb_huFu);

 public:
  // Keeps a reference to the profile for the tips of later heroes, so the profile must outlive the
  // row. RoleMainInfoView sees to that with its own copy.
  explicit RoleNumberInfoListView(const RoleInfoVo& role) : View(UI_NAME), role_(role) {
    for (const auto& [type, plate] : plates_) plate.label->touchable(false);
  }

  void show(const RoleHeroVo& shown) {
    head_.load(shown.headImageRes);
    toolTip(img_heroIcon, tip<RoleTips>(shown, role_.lv));
    // Each plate goes back to its empty state first. The items tell only what is worn, so a row
    // that turns from one hero to another would otherwise keep the name, colour and tip of the
    // last one's things.
    for (const auto& [type, plate] : plates_) {
      plate.label->text(lang(plate.empty));
      colorName(*plate.label, FAINT);
      removeToolTip(*plate.ground);
    }
    for (const ItemVo& item : shown.items) {
      const auto plate = plates_.find(item.itemType);
      const BaseItemInfo* info = item.baseItemInfo();
      // An item of a type without a plate, or one that has no base info, is passed over, and the
      // plate keeps its caption for empty.
      if (plate == plates_.end() || !info) continue;
      plate->second.label->text(info->name);
      colorName(*plate->second.label, item.color());
      // Without a tip the item still shows its name and colour.
      if (TipMaker tip = tipOf(item)) toolTip(*plate->second.ground, std::move(tip));
    }
  }

 private:
  static constexpr Color FAINT = 0x9A8A74;

  struct Plate {
    Node* ground;
    Label* label;
    const char* empty;
  };

  // None for what the profile doesn't tell.
  TipMaker tipOf(const ItemVo& item) const {
    const auto weapon = role_.magicWeapons.find(item.signalId);
    const auto talisman = role_.talismans.find(item.signalId);
    // Only magic weapons and talismans need what the profile tells of the single item, found by
    // signalId. Whatever else is worn leaves the switch and gets a tip made from its type and
    // itemId alone.
    switch (item.itemType) {
      case ItemType::MagicWeapon:
        return weapon == role_.magicWeapons.end() ? TipMaker()
                                                  : tip<TipMagicWeapon>(item.itemId, weapon->second);
      case ItemType::Talisman:
        return talisman == role_.talismans.end()
                   ? TipMaker()
                   : tip<TipTalisman>(item.itemId, talisman->second, talisman->second.scrap);
    }
    return tip<TipEquip>(item.itemType, item.itemId);
  }

  const RoleInfoVo& role_;
  // Ties an item type to the node that carries the tip, the label for the name and the language
  // key for an empty plate. A further kind of item needs an entry here, or show() passes it over.
  const std::map<int, Plate> plates_ = {{ItemType::Weapon, {&img_wearpon, &lb_wearpon, "icon_wearpon"}},
                                        {ItemType::Armor, {&img_corselet, &lb_corselet, "icon_corselet"}},
                                        {ItemType::MagicWeapon, {&img_faBao, &lb_faBao, "icon_faBao"}},
                                        {ItemType::Talisman, {&img_huFu, &lb_huFu, "icon_huFu"}}};
  // Made while the members are set up, so img_heroIcon has to be declared above it. show() loads
  // each head into this one picture instead of adding another.
  DisplayImageLoader& head_ = putInto(img_heroIcon, "", {55, 55});
};

class RoleNumberInfoView : public View {
  static constexpr auto UI_NAME = "UIRoleNumberInfo";
  ELEMENT(Label, lb_total);
  ELEMENT(Label, lb_blue);
  ELEMENT(Label, lb_purple);
  ELEMENT(Label, lb_special);
  ELEMENT(Node, con_list);

 public:
  // The totals come from heroInfo and aren't counted from role.heroes, so they needn't agree with
  // the number of rows below.
  explicit RoleNumberInfoView(const RoleInfoVo& role) : View(UI_NAME) {
    lb_total.text(role.heroInfo.heroTotal);
    lb_blue.text(role.heroInfo.lanHeroNumber);
    lb_purple.text(role.heroInfo.ziHeroNumber);
    lb_special.text(role.heroInfo.teshuHeroNumber);
    // The maker of rows holds the profile by reference and hands it on to each row, so the profile
    // has to stay where it is as long as the list lives.
    auto& heroes = con_list.add<List<RoleNumberInfoListView, RoleHeroVo>>(
        [&role] { return std::make_unique<RoleNumberInfoListView>(role); });
    heroes.size(con_list.size());
    heroes.rowSize(234, 80);
    heroes.fullBar();
    heroes.data(role.heroes);
  }
};

// ---- What serves his whole army

class RoleTianShuInfoView : public View {
  static constexpr auto UI_NAME = "UIRoleTianShuInfo";
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_atk);
  ELEMENT(Label, lb_dfs);
  ELEMENT(Label, lb_mp);
  ELEMENT(Label, lb_hp);

 public:
  explicit RoleTianShuInfoView(const BookVo& book) : View(UI_NAME) {
    // A book without a name shows a word for none; its four gains are written all the same, a gain
    // of 0 as "+0".
    lb_name.text(book.name.empty() ? lang("gameWu") : book.name);
    for (const auto& [label, gain] : {std::pair(&lb_atk, book.atk), std::pair(&lb_dfs, book.dfs),
                                      std::pair(&lb_mp, book.mp), std::pair(&lb_hp, book.hp)})
      label->text("+" + std::to_string(gain));
  }
};

class RoleJunShiInfoView : public View {
  static constexpr auto UI_NAME = "UIRoleJunShiInfo";
  ELEMENT(Node, img_longwen);
  ELEMENT(Label, lb_JunshiLV);
  ELEMENT(Label, lb_heroic);
  ELEMENT(Label, lb_harm);
  ELEMENT(Label, lb_tenacity);
  ELEMENT(Label, lb_less);
  ELEMENT(Node, img_djkuang1);
  ELEMENT(Node, img_djkuang2);
  ELEMENT(Node, img_djkuang3);
  ELEMENT(Node, img_djkuang4);
  ELEMENT(Node, img_djkuang5);

 public:
  explicit RoleJunShiInfoView(const ArmyAdviserVo& adviser) : View(UI_NAME) {
    // Without an entry for his level, the figure is left out and the labels keep the text of the
    // layout. The skills below don't depend on it.
    if (const ArmyAdviserLevelInfo* level = adviser.lvInfo()) {
      constexpr float EDGE = 3;
      constexpr Size FIGURE{110, 140};
      // putInto() centres the figure both ways, then y() moves it down to stand 3 above the lower
      // edge: in a frame 200 high, at 200 - 3 - 140 = 57.
      putInto(img_longwen, level->battleIcon, FIGURE).y(img_longwen.height() - EDGE - FIGURE.height);
      lb_JunshiLV.text(level->name + "  " + level->star);
      lb_heroic.text("+" + std::to_string(level->heroic));
      lb_tenacity.text("+" + std::to_string(level->tenacity));
      // The label already holds its caption from the layout, which is read back and wrapped in
      // brackets with the number. This may run only once for each view: a second time would wrap
      // the result again.
      lb_harm.text("(" + lb_harm.text() + tenth(level->heroic) + "%)");
      lb_less.text("(" + lb_less.text() + tenth(level->tenacity) + "%)");
    }
    Node* const frames[] = {&img_djkuang1, &img_djkuang2, &img_djkuang3, &img_djkuang4, &img_djkuang5};
    size_t used = 0;
    // Counts places and frames apart, so that a place without a skill leaves no gap: skills at
    // places 0 and 2 go into the first and second frame. The loop ends when the five frames are
    // used up.
    for (size_t place = 0; place < adviser.skillSeq.size() && used < std::size(frames); ++place)
      if (const ArmyAdviserSkillInfo* skill = adviser.skillAt(place)) {
        Node& frame = *frames[used++];
        putInto(frame, skill->skillIcon, {55, 55});
        toolTip(frame, tip<ArmyAdviserTips>(skill->skillId));
      }
  }

 private:
  // Divides by 10. and not by 10, so that 125 gives 12.5 and not 12.
  static std::string tenth(int value) { return LangValue("", value / 10.).text; }
};

// ---- The panel

bool isOther(const std::optional<int64_t>& player) { return player && *player != user().userId; }

// Picks the profile, builds the pages inside con_1 and lets the tabs show one of them at a time.
// The pages refer to role_, which is a copy: the profile in RoleInfoModel may be replaced by the
// next one asked for while this panel is still open.
class RoleMainInfoView : public View {
  static constexpr auto UI_NAME = "UIRoleMainInfo";
  ELEMENT(Node, img_nanx);
  ELEMENT(Node, img_nvx);
  ELEMENT(Node, con_1);
  ELEMENT(Button, btn_close);
  ELEMENT(Button, btn_BaseInfo);
  ELEMENT(Button, btn_wujiangInfo);
  ELEMENT(Button, btn_tianshu);
  ELEMENT(Button, btn_junshi);
  ELEMENT(Label, lb_BaseInfo);
  ELEMENT(Label, lb_wujiangInfo);
  ELEMENT(Label, lb_tianshu);
  ELEMENT(Label, lb_junshi);

 public:
  explicit RoleMainInfoView(const std::optional<int64_t>& player)
      : View(UI_NAME), role_(isOther(player) ? model<RoleInfoModel>().other : myRoleInfo()) {
    showIf(role_.sex == "m", {&img_nanx});
    showIf(role_.sex != "m", {&img_nvx});
    leaveOutTitles();
    for (Label* label : {&lb_BaseInfo, &lb_wujiangInfo, &lb_tianshu, &lb_junshi}) label->outline(0x2A1408);
    // The order is that of the buttons in tabs_. A missing book or adviser leaves a null in its
    // place, so that the adviser stays page 3 even without a book; the button and label of a
    // missing page are hidden below.
    pages_ = {&con_1.add<RoleBaseInfoView>(role_), &con_1.add<RoleNumberInfoView>(role_),
              role_.book ? &con_1.add<RoleTianShuInfoView>(*role_.book) : nullptr,
              role_.adviser ? &con_1.add<RoleJunShiInfoView>(*role_.adviser) : nullptr};
    showIf(role_.book.has_value(), {&btn_tianshu, &lb_tianshu});
    showIf(role_.adviser.has_value(), {&btn_junshi, &lb_junshi});
    btn_close.onTap([this] { remove(); });
    // Has to come after pages_ is filled, because the callback of tabs_ goes through it.
    tabs_.choose(0);
  }

  // Larger than the stage: nothing stands at the upper and the lower edge.
  std::optional<Rect> extent() const override { return Rect{0, 0, 487, 485}; }

 private:
  // Nobody has one. The words on the tab have no name that all agree on.
  void leaveOutTitles() {
    // The bounds are copied before the loop, since the tab is itself among the children that go:
    // its own centre lies within them.
    const Node* tab = find("btn_touxian");
    const Rect place = tab ? tab->bounds() : Rect();
    // Runs backwards, because removing a child moves those after it down by one and a forward loop
    // would skip some.
    for (int i = children(); i-- > 0;)
      if (place.contains(child(i).bounds().center())) child(i).remove();
  }

  void show(int page) {
    // i counts the nulls too, or the pages behind a missing one would answer to the wrong tab.
    for (int i = 0; Node * each : pages_) {
      if (each) each->visible(i == page);
      ++i;
    }
  }

  const RoleInfoVo role_;
  std::vector<Node*> pages_;
  Tabs tabs_{{btn_BaseInfo, btn_wujiangInfo, btn_tianshu, btn_junshi}, [this](int page) { show(page); }};
};

// Runs before the panel is made. His own profile needs no question, so go() is called at once; for
// another player the question is given both go and giveUp. RoleMainInfoView makes the same
// isOther() test to choose its source, and the two must agree. The argument must hold exactly a
// std::optional<int64_t>, or any_cast throws.
void askForOthers(const Owner& opening, const std::any& player, const Continue& go, const GiveUp& giveUp) {
  const auto& userId = std::any_cast<const std::optional<int64_t>&>(player);
  isOther(userId) ? answer<ViewProfile, int64_t>()(opening, *userId, go, giveUp) : go();
}

// The layouts are the UI_NAMEs of the six views above; a further view needs its own added. The
// panel reads its player only in the constructor, so showing another one takes a new panel.
const ModuleSpec roleInfo = module<RoleMainInfoView>(
    ROLEINFO, {.layouts = {"UIRoleMainInfo", "UIRoleBaseInfo", "UIRoleNumberInfo", "UIRoleNumberInfoList",
                           "UIRoleTianShuInfo", "UIRoleJunShiInfo"},
               .waitsFor = askForOthers,
               .again = Again::Replace});

}  // namespace
