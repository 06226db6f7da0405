// The player's letters, and what they bring him.

#include <algorithm>

#include "engine/Unicode.h"
#include "engine/controls/List.h"
#include "game/award/ItemIcon.h"
#include "game/award/TakeWithRoom.h"
#include "game/core/Cell.h"
#include "game/core/Format.h"
#include "game/core/Json.h"
#include "game/core/Language.h"
#include "game/item/Bags.h"
#include "game/item/ItemTips.h"
#include "game/net/Notes.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/social/MailBoxModel.h"
#include "game/ui/Alert.h"
#include "game/ui/ButtonLineItem.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/Mails.h"
#include "proto/social.pb.h"

namespace {

// Something the player wants done with one mail. The answer must match in action and in id, so
// that the news of a mail being read doesn't settle the wish to delete it.
struct MailWish {
  int action;  // MailAction::…
  int64_t mail;
  msg::MailActionReqMsg message() const {
    msg::MailActionReqMsg wish;
    wish.set_actionid(action);
    wish.set_id(mail);
    wish.set_receiverid(user().userId);
    return wish;
  }
  bool isAnswer(const msg::MailActionResMsg& done) const {
    return done.actionid() == action && done.id() == mail;
  }
};

// ---- What a letter brings

// An amount, or a thing.
ItemShowVo shownAs(int kind, int id, int64_t number) {
  // The id tells the two apart: an amount has 0, a thing has another number. A kind that fits
  // neither table gives an empty award, which MailAwardItem shows as a bare frame.
  for (const auto& [mail, award] : MAIL_AMOUNTS)
    if (kind == mail && !id) return EasyGet::getAward(award, number);
  for (const auto& [mail, itemType] : MAIL_THINGS)
    if (kind == mail && id) return EasyGet::getItem({.itemType = itemType, .itemId = id});
  return {};
}

class MailAwardItem : public Node {
 public:
  static constexpr float SIDE = 75, ICON = 50, EDGE = 9;

  // Builds frame, icon and, for amounts, the number in the lower right corner. The icon is centred
  // at (75 - 50) / 2 = 12.5. A number 20 wide starts at 75 - 9 - 20 = 46. Icon and number let
  // touches through, because the tip hangs on the frame beneath them.
  MailAwardItem(int kind, const ItemShowVo& award) {
    Node& frame = adopt(makeButton("btn_djkuang2button", "UIResCommonMobile"));
    frame.size(SIDE, SIDE);
    if (award.name.empty()) return;
    auto& icon = add<DisplayImageLoader>(award.iconRes, Size{ICON, ICON}, iconPackOf(award.itemType));
    icon.position((SIDE - ICON) / 2, (SIDE - ICON) / 2);
    icon.touchable(false);
    if (!award.itemType) {
      Label& amount = add<Label>(getAb(award.number, 5), TextStyle{.size = 14, .outline = 1});
      amount.touchable(false);
      amount.position(SIDE - EDGE - amount.width(), SIDE - EDGE - amount.height());
    }
    toolTipTouch(frame, tipFor(kind, award));
  }

 private:
  static TipMaker tipFor(int kind, const ItemShowVo& award) {
    // Stands before the general case, which would otherwise take magic weapons as well.
    if (award.itemType == ItemType::MagicWeapon) return tip<TipMinLevelMagicweapon>(award.id);
    if (award.itemType) return tipOf(award);
    return tip<TxtTip>(lang("mailAward_" + std::to_string(kind)) + " × " + std::to_string(award.number) +
                       "  ");
  }
};

// Whether he reads that a bag is full.
bool hasNoRoom(const std::vector<ItemShowVo>& awards) {
  // Finds the first award whose bag is full and names only that one, even if others are full too.
  // Amounts have itemType 0 and are passed over, since they need no place in a bag.
  const auto full = std::ranges::find_if(
      awards, [](const ItemShowVo& award) { return award.itemType && fullBagText(award.itemType); });
  if (full != awards.end()) alert(mainView(), lang(fullBagText(full->itemType)));
  return full != awards.end();
}

// What comes with a letter, and the button that fits its state. An attachment not yet taken offers
// the claim button. One that is taken shows the mark and the delete button, and a letter without
// any has just the delete button.
class MailBoxAccessoryView : public View {
  static constexpr auto UI_NAME = "UIAccessory";
  ELEMENT(Node, img_xibiank);
  ELEMENT(Label, lb_accessory);
  ELEMENT(Button, btn_scbutton);
  ELEMENT(Button, btn_lqwjbutton);
  ELEMENT(Node, img_yilingqu);

 public:
  explicit MailBoxAccessoryView(const MailVo& mail) : View(UI_NAME) {
    constexpr Point FIRST{9, 28};
    constexpr float STEP = 74;
    const Json attachment = readJson(mail.attachment);
    if (attachment.is_object())
      for (const auto& [key, thing] : attachment.items()) {
        const int kind = Cell(key);
        // Read before the award is pushed, so it is this award's own index. The third has place 2
        // and stands at x = 9 + 74 * 2 = 157.
        const float place = static_cast<float>(awards_.size());
        awards_.push_back(shownAs(kind, Cell(textIn(thing, "id")), numberIn(thing, "num")));
        add<MailAwardItem>(kind, awards_.back()).position(FIRST.x + STEP * place, FIRST.y);
      }
    const bool isThere = !mail.attachment.empty(), waits = isThere && !mail.isTaken;
    showIf(isThere, {&img_xibiank, &lb_accessory});
    btn_lqwjbutton.visible(waits);
    btn_scbutton.visible(!waits);
    img_yilingqu.visible(isThere && mail.isTaken);
    // The mark lies over the awards, which were added later and would cover it if it weren't
    // raised. It takes no touches, so their tips can still be opened.
    img_yilingqu.touchable(false);
    img_yilingqu.raise();
    // The id is copied, because the mail belongs to the model and may be gone by the time of the
    // tap.
    btn_lqwjbutton.onTap([this, id = mail.id] { claim(id); });
    btn_scbutton.onTap([id = mail.id] { ask(MailWish{MailAction::Delete, id}); });
  }

 private:
  // What another letter has just brought may have taken the last place.
  void claim(int64_t mail) {
    if (hasNoRoom(awards_)) return;
    // The awards are copied into both callbacks, as the letter view drops this view when another
    // letter is shown. For the same reason the wish is asked in the name of mainView(). If it is
    // refused, the bags are looked at once more, so that he reads of a full one.
    takeWithRoom(*this, awards_, [mail, awards = awards_] {
      ask(mainView(), MailWish{MailAction::TakeAttachment, mail}, [awards](Ending how) {
        if (how == Ending::Refused) hasNoRoom(awards);
      });
    });
  }

  std::vector<ItemShowVo> awards_;
};

// ---- The letters

class MailBoxRecordItemView : public LitLineItem {
 public:
  // The list's rowSize uses it too, so row and list agree on the height.
  static constexpr Size SIZE{227, 89};

  MailBoxRecordItemView() : LitLineItem(SIZE.width, SIZE.height) {
    constexpr Point FRAME{6, 11};
    constexpr float EDGE = 8, TEXT = 77;
    Node& frame = adopt(makePicture("img_youjiandjkuang", PACK));
    frame.position(FRAME.x, FRAME.y);
    // Both icons lie on the same spot, and showIcon lets one of them be seen. They were made
    // before the frame and have to be raised above it.
    for (Node* icon : {&read_, &unread_}) {
      icon->position(FRAME.x + EDGE, FRAME.y + EDGE);
      icon->raise();
    }
    // The three lines stand at y 11, 35 and 59.
    for (float y = 11; Label * label : {&name_, &title_, &preview_}) {
      label->position(TEXT, y);
      y += 24;
    }
  }

  void show(int64_t id) {
    const MailVo* mail = model<MailBoxModel>().getMail(id);
    if (!mail) return;
    name_.text(mail->senderName);
    title_.text(mail->title);
    preview_.text(previewOf(mail->content));
    isRead_ = mail->isRead;
    showIcon();
  }

  // The selected letter wears the icon of a read one right away, without waiting for the server's
  // word.
  void selected(bool selected) {
    ButtonLineItem::selected(selected);
    isSelected_ = selected;
    showIcon();
  }

 private:
  static constexpr auto PACK = "UIResMailBox";
  static constexpr TextStyle WORDS{.size = 16, .color = 0xFEF091};

  // Counts characters, not bytes, so that no Chinese character is cut in two. A text of 8 stays
  // whole; one of 9 becomes its first 8 and "....".
  static std::string previewOf(const std::string& content) {
    constexpr size_t MOST = 8;
    const std::u32string text = characters(content);
    return text.size() > MOST ? utf8(text.substr(0, MOST)) + "...." : content;
  }

  void showIcon() {
    read_.visible(isRead_ || isSelected_);
    unread_.visible(!read_.visible());
  }

  bool isRead_ = false, isSelected_ = false;
  Node &read_ = adopt(makePicture("img_youjiantuy", PACK)),
       &unread_ = adopt(makePicture("img_youjiantuj", PACK));
  Label &name_ = add<Label>("", WORDS), &title_ = add<Label>("", WORDS), &preview_ = add<Label>("", WORDS);
};

class MailBoxEditView : public View {
  static constexpr auto UI_NAME = "UIMailBoxEdit";
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_theme);
  ELEMENT(Label, lb_content);
  ELEMENT(Node, con_accessory);

 public:
  MailBoxEditView() : View(UI_NAME) {
    constexpr Size LEAST{468, 68};  // a layout needn't say how much room a letter has
    // The order matters: the paper takes place and size from the label while it still has those of
    // the layout. Only then is the label set to height 0 and moved to the corner of the paper. A
    // layout width of 300 becomes 468, one of 500 stays.
    lb_content.width(std::max(lb_content.width(), LEAST.width));
    paper_.position(lb_content.x(), lb_content.y());
    paper_.size(lb_content.width(), std::max(lb_content.height(), LEAST.height));
    paper_.thinBar();
    lb_content.wrap();
    lb_content.height(0);  // as high as the letter is long
    lb_content.position(0, 0);
    lb_content.moveTo(paper_.content());
  }

  // The same letter stays as it is: a finger may lie on its button.
  void show(const MailVo& mail) {
    // Id and isTaken together decide whether anything is built anew. When the attachment has been
    // taken the pair changes, and the claim button gives way to the delete button. A change of
    // isRead alone rebuilds nothing.
    if (const std::pair state(mail.id, mail.isTaken); std::exchange(shown_, state) == state) return;
    name('#' + std::to_string(mail.id));  // its buttons are others than those of the last one
    lb_name.text(mail.senderName);
    lb_theme.text(mail.title);
    lb_content.markup(mail.content);
    paper_.scrollTo({});
    // Drops the awards and buttons of the letter before. A mail of another type is left with its
    // text only.
    con_accessory.removeChildren();
    if (mail.type == MailVo::CAN_BE_DELETED) con_accessory.add<MailBoxAccessoryView>(mail);
  }

 private:
  Scroller& paper_ = add<Scroller>();
  std::pair<int64_t, bool> shown_;
};

// The list of letters on the left and the chosen one on the right. Each of the four mail events
// leads to the same refresh.
class MailBoxMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIMailBox";
  ELEMENT(Node, con_1);

 public:
  MailBoxMainView() : UIPanelBase(UI_NAME) {
    constexpr Size LIST{227, 363};
    constexpr float GAP = 8, RIM = 3;
    // The ground reaches 3 beyond the list on either side, so it is 227 + 6 = 233 wide. The list
    // is 6 lower than the ground, which leaves a rim above and below.
    ground_.x(-RIM);
    ground_.size(LIST.width + 2 * RIM, LIST.height);
    edit_.x(LIST.width + GAP);
    centerAt(none_, {con_1.width() / 2, con_1.height() / 2});
    list_.position(0, RIM);
    list_.size(LIST.width, LIST.height - 2 * RIM);
    list_.rowSize(MailBoxRecordItemView::SIZE.width, MailBoxRecordItemView::SIZE.height);
    list_.arrange(column({.gap = 4}));
    list_.thinBar();
    list_.onSelect([this](int row) {
      // A negative row stands for no letter and is passed over; as an index it would be far out of
      // range.
      if (row >= 0) choose(list_.data()[static_cast<size_t>(row)]);
    });
    refresh();
    on<MailDataCom>([this](auto&) { refresh(); });
    on<ReadSucc>([this](auto&) { refresh(); });
    on<GetAwardSucc>([this](auto&) { refresh(); });
    on<DeleteMail>([this](auto&) { refresh(); });
  }

 private:
  // The letter that is read stays, whatever comes above it. After it has gone, the newest is read.
  void refresh() {
    std::vector<int64_t> ids;
    for (const MailVo* mail : model<MailBoxModel>().getMailList()) ids.push_back(mail->id);
    // Asked before the ids are moved into the list.
    const bool isEmpty = ids.empty();
    list_.regroup(std::move(ids));
    showIf(!isEmpty, {&ground_, &edit_});
    none_.visible(isEmpty);
    if (isEmpty) return;
    if (list_.selected() == AnyList::NONE) list_.select(0);
    // Needed even if the selection hasn't changed, as the same letter may have had its attachment
    // taken. If nothing has changed, show() returns at once.
    choose(list_.data()[static_cast<size_t>(list_.selected())]);
  }

  void choose(int64_t id) {
    const MailVo* mail = model<MailBoxModel>().getMail(id);
    if (!mail) return;
    edit_.show(*mail);
    const msg::MailActionReqMsg isRead = MailWish{MailAction::Read, id}.message();
    // The server is told of the reading once per change of letter. The refreshes that follow find
    // shown_ equal to id and send nothing. Going from A to B and back to A leaves a second note
    // only if A is still unread and no such note is under way.
    if (std::exchange(shown_, id) != id && !mail->isRead && !isOnItsWay(isRead)) leaveNote(isRead);
  }

  int64_t shown_ = 0;
  Node& ground_ = con_1.adopt(makePicture("img_shanghaidk", "UIResCommonMobile"));
  MailBoxEditView& edit_ = con_1.add<MailBoxEditView>();
  List<MailBoxRecordItemView, int64_t>& list_ = con_1.add<List<MailBoxRecordItemView, int64_t>>();
  Label& none_ = con_1.add<Label>(lang("mail_none"), TextStyle{.size = 18, .color = 0x7A5A34, .bold = true});
};

const ModuleSpec mailBox =
    module<MailBoxMainView>(MAIL_BOX, {.layouts = {"UIMailBox", "UIMailBoxEdit", "UIAccessory"}});

}  // namespace
