// What members give to their league, once a day.

#include "engine/controls/List.h"
#include "game/core/Language.h"
#include "game/league/BundLevelExpInfo.h"
#include "game/league/LeagueQuestions.h"
#include "game/league/MembersPanel.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/ButtonLineItem.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ExpBar.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"

namespace {

// The values matter: donate() sends them, and BundDonateTakeItem takes the value less one as an
// index into its pictures.
enum Tier { Little = 1, Much = 2, Gold = 3 };

// Offers the three gifts and shows the league's level and experience. Each button first checks
// that the player can pay, then donate() sends the question, and refresh() decides whether the
// buttons are still to be seen.
class BundDonateChiefView : public View {
  static constexpr auto UI_NAME = "UIBundDonateView";
  ELEMENT(Node, con_flag);
  ELEMENT(Node, con_exp);
  ELEMENT(Label, lb_level);
  ELEMENT(Node, img_jryjxzi);
  ELEMENT(Button, btn_cjjxbutton);
  ELEMENT(Button, btn_ptjxbutton);
  ELEMENT(Button, btn_gjjxbutton);

 public:
  BundDonateChiefView() : View(UI_NAME) {
    btn_cjjxbutton.onTap([this] { donateCoins(Little, 1000); });
    btn_ptjxbutton.onTap([this] { donateCoins(Much, 100'000); });
    btn_gjjxbutton.onTap([this] { donateGold(80); });
    con_flag.add<DisplayImageLoader>(flagPicture(model<BundModel>().bundInfo.flag), Size{57, 56});
    on<BundAction>([this](auto&) { refresh(); });
    // Needed beside BundAction: if the question ends without a gift, isDevote is still false and
    // the buttons have to come back.
    on<Ended<Donate>>([this](auto&) { refresh(); });
    refresh();
  }

 private:
  // One of the three is all for a day.
  void donate(Tier tier, int gold = 0) {
    // For a gift of coins gold stays 0. The callback copies it, since it runs after donate() has
    // returned.
    ask(mainView(), Donate{{tier}}, [gold](Ending how) { tellLackOfGold(how, gold); });
    // Comes after ask(), so that the waiting question already counts and the buttons vanish before
    // a second tap.
    refresh();
  }
  void donateCoins(Tier tier, int coins) {
    if (user().coin < coins) return alert(*this, lang("bund_ccc21"));
    donate(tier);
  }
  void donateGold(int gold) {
    if (user().goldCoin < gold) return alertLackOfGold(*this, gold);
    donate(Gold, gold);
  }

  void refresh() {
    // Done means given today or still on its way to the server.
    const bool isDone = model<BundModel>().myBund.isDevote || waiting<Donate>();
    img_jryjxzi.visible(isDone);
    showIf(!isDone, {&btn_cjjxbutton, &btn_ptjxbutton, &btn_gjjxbutton});

    const MyBundInfoVo& league = model<BundModel>().bundInfo;
    const BundLevelExpInfo* level = table<BundLevelExpInfo>().find(league.level);
    lb_level.text(std::to_string(league.level) + lang("bund_ccc19"));
    // A level without a row in the table passes 0 as the experience to reach.
    exp_.setExp(league.exp, level ? level->exp : 0);
  }

  // Must stay below con_exp, since members are built in the order of their declaration and this
  // one is added to that node.
  ExpBar& exp_ = con_exp.add<ExpBar>();
};

// A row of the list: the picture of the gift's tier and the name of the giver. The list fills it
// through show(), so everything that depends on the gift is set there, and the constructor does
// the fixed layout.
class BundDonateTakeItem : public LitLineItem {
 public:
  static constexpr Size SIZE{216, 62};

  BundDonateTakeItem() : LitLineItem(SIZE.width, SIZE.height) {
    // Takes the child index that tier_ has, so the frame comes before the picture among the
    // children.
    adopt(makePicture("img_jinbicanjuank", "UIResBundDonate"), tier_.index()).position(6, 6);
    tier_.position(8, 8);
    name_.align(Align::Center);
    name_.width(190);
    name_.position(30, 20);
  }

  void show(const DevoteVo& gift) {
    constexpr const char* TIERS[] = {"BundJuanXian_QianBiXiao.png", "BundJuanXian_QianBiDa.png",
                                     "BundJuanXian_YuanBao.png"};
    // Gold is 3 and reads TIERS[2]. A tier outside 1 to 3 would read past the array, so it loads
    // an empty name instead.
    tier_.load(gift.tier >= Little && gift.tier <= Gold ? TIERS[gift.tier - 1] : "");
    // The gift holds just an id. nameOf() also has a text for givers who are no longer members.
    name_.text(model<BundModel>().nameOf(gift.userId));
  }

 private:
  DisplayImageLoader& tier_ = add<DisplayImageLoader>("", Size{44, 44});
  Label& name_ = add<Label>("", TextStyle{.size = 16});
};

// Lists the gifts in devoteMembers, filled once on opening and refreshed on each BundAction, so a
// new gift appears when the league's data arrives.
class BundDonateListView : public View {
  static constexpr auto UI_NAME = "UIBundDonateList";
  ELEMENT(Node, con_list);

 public:
  BundDonateListView() : View(UI_NAME) {
    list_.size(con_list.size());
    list_.rowSize(BundDonateTakeItem::SIZE.width, BundDonateTakeItem::SIZE.height);
    list_.arrange(column({.gap = 4}));
    list_.choice(Choice::None);
    list_.thinBar();
    on<BundAction>([this](auto&) { list_.refresh(model<BundModel>().bundInfo.devoteMembers); });
    list_.data(model<BundModel>().bundInfo.devoteMembers);
  }

 private:
  List<BundDonateTakeItem, DevoteVo>& list_ = con_list.add<List<BundDonateTakeItem, DevoteVo>>();
};

class BundDonateView : public MembersPanel {
  static constexpr auto UI_NAME = "UIBundDonate";
  ELEMENT(Node, con_chief);
  ELEMENT(Node, con_list);

 public:
  BundDonateView() : MembersPanel(UI_NAME) {
    con_chief.add<BundDonateChiefView>();
    con_list.add<BundDonateListView>();
  }
};

// The layouts are the UI_NAMEs of the panel and of the two views inside it; a further view needs
// its layout here too. isMember guards the entry.
const ModuleSpec bundDonate = module<BundDonateView>(
    BUND_DONATE, {.layouts = {"UIBundDonate", "UIBundDonateView", "UIBundDonateList"}, .takes = isMember});

}  // namespace
