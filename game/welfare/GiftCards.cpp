// Gifts as a row of cards: those for gold, and the player's privileges, some of which ask for a code.

#include <algorithm>

#include "engine/controls/List.h"
#include "engine/controls/TextInput.h"
#include "game/award/AwardModel.h"
#include "game/award/TakeGift.h"
#include "game/award/TakeWithRoom.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/economy/ItemBuyPopup.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/CenterPrice.h"
#include "game/ui/FitInto.h"
#include "game/ui/InReach.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/UIPanelBase.h"
#include "game/welfare/GiftModel.h"
#include "proto/Awards.h"

namespace {

// The message has a type, so only the list of gifts for gold ends this question.
struct GiftsForGold {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::GiftsForGold); }
  bool isAnswer(const msg::AwardGiftInfoResMsg& list) const { return list.type() == GiftList::ForGold; }
};

struct PrivilegeGifts {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::PrivilegeGifts); }
  bool isAnswer(const msg::AwardListResMsg& list) const { return list.type() == PRIVILEGE_LIST; }
};

// The player's code; where none is asked for, the number that the list told in its place.
struct TakePrivilegeGift {
  int gift;
  std::string code;
  auto message() const { return request(Ask::TakePrivilegeGift, {}, {std::to_string(gift), code}); }
  // A claim is answered with the list of privileges, so the test is the same as in PrivilegeGifts.
  bool isAnswer(const msg::AwardListResMsg& list) const { return list.type() == PRIVILEGE_LIST; }
};

// Asks for the code of a gift.
class PrivilegeAwardCDKView : public View {
  static constexpr auto UI_NAME = "UICDK";
  ELEMENT(Node, img_xibiank);
  ELEMENT(Label, lb_txt);
  ELEMENT(Button, btn_chabutton);
  ELEMENT(Button, btn_lingqubutton);

 public:
  explicit PrivilegeAwardCDKView(int gift)
      : View(UI_NAME),
        gift_(gift),
        code_(add<TextInput>(330.f, img_xibiank.height(), TextStyle{.size = 16})) {
    code_.name("txt_code");
    centerAt(code_, img_xibiank.bounds().center());
    code_.align(Align::Center);
    // Letters, digits, the underscore and the Chinese characters from U+4E00 to U+9FA5.
    code_.allow("a-zA-Z0-9_\u4e00-\u9fa5");
    // The label is the hint in the empty field. It goes when the field gains the focus and returns
    // only if nothing has been written.
    code_.onFocus([this](bool gained) { lb_txt.visible(!gained && code_.text().empty()); });
    // The field is added after the nodes of the layout, so the label has to be raised above it,
    // and must then leave the taps to the field.
    lb_txt.touchable(false);
    lb_txt.raise();
    btn_chabutton.onTap([this] { remove(); });
    btn_lingqubutton.onTap([this] { confirm(); });
    onEnter(code_, [this] { confirm(); });
  }

 private:
  void confirm() {
    constexpr size_t LONGEST = 32;
    const std::string code = code_.text();
    // Counts characters and not bytes: 32 Chinese ones pass, though they take 96 bytes in UTF-8.
    if (code.empty() || characters(code).size() > LONGEST) return alert(*this, lang("e_active_101"));
    // The popup doesn't wait for the answer. It goes at once, and the cards are drawn anew with
    // PrivilegeDataCom.
    ask(TakePrivilegeGift{gift_, code});
    remove();
  }

  int gift_;
  TextInput& code_;
};

// One shape for both kinds of gift, so that the same card can show either. A gold above 0 makes it
// one to buy. For a privilege, a cdk above 0 means that the player has to enter a code; otherwise
// the cdk itself is sent in the code's place.
struct Gift {
  int id = 0;
  std::string title;
  int look = 0;  // of the card, from 1 on
  std::vector<GiftLine::Amount> amounts;
  int gold = 0;  // 0: a privilege
  int anima = 0;
  int cdk = 0;
};

class GiftCard : public View {
  static constexpr auto UI_NAME = "UIGoldCoinAwardItem";
  ELEMENT(Label, lb_title);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_yici);
  ELEMENT(Node, img_zidi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_yuanbao);
  ELEMENT(Button, btn_goumaibutton);
  ELEMENT(Button, btn_duihlbutton);
  ELEMENT(Button, btn_ljlqabutton);

 public:
  GiftCard() : View(UI_NAME) {
    lb_title.outline();
    contents_.size(con_1.size());
    contents_.thinBar();
    btn_goumaibutton.onTap([this] { buy(); });
    btn_duihlbutton.onTap([this] {
      // The id is copied, because show() can give this card another gift before the callback runs.
      takeWithRoom(*this, {provisions()}, [id = gift_.id] { popUp<PrivilegeAwardCDKView>(id); });
    });
    btn_ljlqabutton.onTap([this] {
      takeWithRoom(*this, {provisions()},
                   [wish = TakePrivilegeGift{gift_.id, std::to_string(gift_.cdk)}] { ask(wish); });
    });
    // The price stays the same, but whether he can pay it changes with his gold, and its colour
    // with that.
    on<UserBaseDataChange>([this](auto&) { showPrice(); });
  }

  void show(const Gift& gift) {
    gift_ = gift;
    lb_title.text(gift.title);
    fitInto(titleRoom_, lb_title, TITLE);
    for (int look = 1; look <= LOOKS; ++look) {
      const std::string part = "img_" + std::to_string(look);
      // The "ka" part is held within 1 to 4 and the "xiang" part is not: a look of 7 shows
      // img_4ka, but none of the "xiang" pictures.
      element<Node>((part + "ka").c_str()).visible(look == std::clamp(gift.look, 1, LOOKS));
      element<Node>((part + "xiang").c_str()).visible(look == gift.look);
    }
    tell(gift.amounts);
    showPrice();
    lb_yici.text(lang(gift.gold ? "giftCard_once" : gift.cdk > 0 ? "giftCard_code" : "giftCard_free"));
    // Each kind has its own button. A gold of 50 shows btn_goumaibutton; without gold, a cdk of 3
    // shows btn_duihlbutton and a cdk of 0 btn_ljlqabutton.
    showIf(gift.gold > 0, {&img_zidi, &img_icoyuanbao, &lb_yuanbao, &btn_goumaibutton});
    btn_duihlbutton.visible(!gift.gold && gift.cdk > 0);
    btn_ljlqabutton.visible(!gift.gold && gift.cdk <= 0);
  }

  // Public, because GoldCoinAwardMainView deals out the looks by it.
  static constexpr int LOOKS = 4;

 private:
  void showPrice() {
    constexpr size_t SHORTENED = 5;
    constexpr Color PAYABLE = 0xFFE27A;
    lb_yuanbao.text(getAb(gift_.gold, SHORTENED));
    colorPrice(lb_yuanbao, user().goldCoin >= gift_.gold, PAYABLE);
    centerPrice({&img_icoyuanbao}, lb_yuanbao, img_zidi);
  }

  void tell(const std::vector<GiftLine::Amount>& amounts) {
    constexpr size_t MANY = 3;  // the others are written larger
    // Two lines are written at size 17 and 28 apart, three at size 14 and 20 apart.
    const bool isLong = amounts.size() >= MANY;
    const float size = isLong ? 14 : 17, step = isLong ? 20 : 28;
    Node& lines = contents_.content();
    lines.removeChildren();
    // y runs on through the loop: the third of three lines lies at 40.
    for (float y = 0; const auto& [name, amount] : amounts) {
      lines.add<Label>(name, TextStyle{.size = size, .color = 0xE8DCC0}).y(y);
      Label& number = lines.add<Label>("×" + std::to_string(amount),
                                       TextStyle{.size = size, .color = 0xFFE27A, .bold = true});
      number.position(con_1.width() - number.width(), y);
      y += step;
    }
    // The card may have been scrolled down for the gift it showed before.
    contents_.scrollTo({});
  }

  // The anima of the gift in the form of an item. This is what the checks for room look at, both
  // before buying and before claiming.
  ItemShowVo provisions() const { return EasyGet::getAward(AwardKind::Anima, gift_.anima); }

  void buy() {
    // fullBagFor() gives the key of the words to show, or null if there is room. It comes first,
    // so that nobody is asked to pay for what he can't take in.
    if (const char* full = fullBagFor(provisions())) return alert(*this, lang(full));
    spendGold(*this, {ASKED_ALWAYS, gift_.gold}, lang("gold_con_award_1", {{"name", gift_.title}}),
              TakeGift{GiftType::ForGold, {gift_.id}});
  }

  static constexpr float TITLE = 19;
  // Taken while the members are built, before the first title is set, so each title is fitted into
  // the room of the layout and not into what the last one left.
  const Rect titleRoom_ = lb_title.bounds();
  Scroller& contents_ = con_1.add<Scroller>();
  Gift gift_;
};

class GiftCards : public UIPanelBase {
 protected:
  // Each derived view brings its own layout, so the nodes are looked up by name. Such a layout
  // needs a con_1 for the cards and an lb_kong, which show() makes visible when there are no
  // gifts.
  explicit GiftCards(std::string_view layout) : UIPanelBase(layout) {
    Node& place = element<Node>("con_1");
    cards_ = &place.add<List<GiftCard, Gift>>();
    cards_->size(place.size());
    cards_->arrange(strip({.gap = 7, .along = Spot::Middle}));
    cards_->noBar();
  }

  void show(std::vector<Gift> gifts) {
    element<Label>("lb_kong").visible(gifts.empty());
    cards_->refresh(std::move(gifts));
  }

 private:
  List<GiftCard, Gift>* cards_;
};

class GoldCoinAwardMainView : public GiftCards {
  static constexpr auto UI_NAME = "UIGoldCoinAwards";
  ELEMENT(Node, img_hdliangk);  // the cards lie on this ground

 public:
  GoldCoinAwardMainView() : GiftCards(UI_NAME) {
    refresh();
    on<GiftReceived>([this](auto&) { refresh(); });
    on<GoldCoinAwardData>([this](auto&) { refresh(); });
  }

 private:
  // Gifts already received are left out, so a card goes once its gift is bought. The looks go
  // round by id: 1 to 4 keep their number, and 5 has look 1 again.
  void refresh() {
    const AwardModel& awards = model<AwardModel>();
    std::vector<Gift> gifts;
    for (const GiftLine& line : awards.getJsonAwardList(GiftList::ForGold))
      if (!awards.isGiftReceived(GiftType::ForGold, line.id))
        gifts.push_back({.id = line.id,
                         .title = line.name,
                         .look = (line.id - 1) % GiftCard::LOOKS + 1,
                         .amounts = line.amounts,
                         .gold = line.ybCost,
                         .anima = line.anima});
    show(std::move(gifts));
  }
};

class PrivilegeAwardMainView : public GiftCards {
  static constexpr auto UI_NAME = "UIPrivilegeAward";
  ELEMENT(Node, img_hdliangk);  // likewise

 public:
  PrivilegeAwardMainView() : GiftCards(UI_NAME) {
    refresh();
    on<PrivilegeDataCom>([this](auto&) { refresh(); });
  }

 private:
  // A list that hasn't come yet counts as an empty one.
  void refresh() {
    std::vector<Gift> gifts;
    for (const PrivilegeAwardVo& gift :
         model<GiftModel>().privileges.value_or(std::vector<PrivilegeAwardVo>())) {
      // The title, the look and the cdk come with the player's privileges, but the contents have
      // to be looked up by id. The gold is left at 0, by which the card knows a privilege.
      const GiftLine contents = model<AwardModel>().getJsonAward(GiftList::Privileges, gift.id);
      gifts.push_back({.id = gift.id,
                       .title = gift.title,
                       .look = gift.type,
                       .amounts = contents.amounts,
                       .anima = contents.anima,
                       .cdk = gift.cdk});
    }
    show(std::move(gifts));
  }
};

const ModuleSpec giftsForGold = module<GoldCoinAwardMainView>(
    GOLDCOIN_AWARD,
    {.layouts = {"UIGoldCoinAwards", "UIGoldCoinAwardItem"}, .waitsFor = answer<GiftsForGold>()});

// UICDK is named here for the popup that a card opens to ask for the code.
const ModuleSpec privileges = module<PrivilegeAwardMainView>(
    PRIVILEGE_AWARD, {.layouts = {"UIPrivilegeAward", "UIGoldCoinAwardItem", "UICDK"},
                      .waitsFor = answer<PrivilegeGifts>(),
                      .entersAgain = true});

}  // namespace
