// The player's friends, those who would like to be, and the chat with one of them.

#include "engine/controls/List.h"
#include "engine/scene/Gestures.h"
#include "game/core/Language.h"
#include "game/net/Questions.h"
#include "game/player/UserVo.h"
#include "game/social/ChatFrameView.h"
#include "game/social/HailFellowModel.h"
#include "game/social/HailFellowPopup.h"
#include "game/social/HailFellowerSend.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Modules.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Friends.h"

namespace {

constexpr auto PACK = "UIResHailFellow", COMMON = "UIResCommonMobile";

// Copies the fellows out of the model's map, so that a caller may take some out without touching
// the model. The ids are dropped here, as every fellow carries his own in userId.
std::vector<HailFellowVo> people(int list) {
  std::vector<HailFellowVo> all;
  for (const auto& [id, fellow] : model<HailFellowModel>().getHailFellowList(list)) all.push_back(fellow);
  return all;
}

// Those that he has not answered, though that may still be on its way.
std::vector<HailFellowVo> unansweredRequests() {
  // Starts from all requests the model has and takes out those with an Accept or Refuse under way.
  // With requests from 7 and 9 and an Accept for 7 not yet answered, only 9 is left. The model
  // itself is not changed: once the wish is no longer under way, 7 shows again if the model still
  // lists him.
  std::vector<HailFellowVo> requests = people(FriendList::Requests);
  for (const FriendWish& answer : onTheirWay<FriendWish>())
    if (const int action = answer.wish.act();
        action == FriendAction::Accept || action == FriendAction::Refuse)
      std::erase_if(requests, [&](const HailFellowVo& one) { return one.userId == answer.wish.fuid(); });
  return requests;
}

// A friend in the list: face, name and whether he is there. A tap opens a private chat with
// whomever the row shows at that moment.
class HailFellowItem : public Control {
 public:
  HailFellowItem() {
    size(175, 77);
    light_.size(175, 77);
    light_.visible(false);
    Node& frame = adopt(makePicture("img_djkuang", COMMON));
    frame.position(8, 6);
    frame.size(64, 64);
    // The face is a member and so was added before the frame, which would cover it. Raising puts
    // it on top again.
    face_.raise();
    face_.position(12, 10);
    name_.position(82, 16);
    state_.position(82, 41);
    constexpr float AS_FAR_AS_THE_LIST_GOES = 175;
    onTap(*this, {.distance = AS_FAR_AS_THE_LIST_GOES},
          [this](Touch&) { whisper(partner_.id, partner_.name); });
  }
  // Sets everything that depends on the fellow, because a row may have shown another one before.
  // partner_ must change along with the name, or a tap would whisper to the former one.
  void show(const HailFellowVo& fellow) {
    partner_ = {fellow.userId, fellow.name};
    // Two separate questions: a param that is neither OFFLINE nor 1 reads "在线" but stays grey.
    const bool isAway = fellow.param == HailFellowVo::OFFLINE, isHere = fellow.param == 1;
    face_.load(faceOf(fellow.isMan ? "m" : "w"));
    name_.text(fellow.name);
    state_.text(isAway ? "离线" : "在线");
    state_.color(isHere ? 0x88FF64 : 0x999999);
  }
  void lit(bool lit) { light_.visible(lit); }

 private:
  Node& light_ = adopt(makePicture("img_hongsejb", COMMON));
  DisplayImageLoader& face_ = add<DisplayImageLoader>("", Size{56, 56});
  Label& name_ = add<Label>("", TextStyle{.size = 16, .color = 0xCBCBCB});
  Label& state_ = add<Label>("", TextStyle{.size = 16});
  SiLiao partner_;
};

// A name with what can be done about him.
class HailFellowTrendsItem : public Control {
 public:
  // The size has to be set in this constructor. Derived rows call addButton afterwards, and it
  // takes the middle of the row from height().
  HailFellowTrendsItem() {
    size(506, 60);
    words_.position(8, 20);
  }

 protected:
  static constexpr Color NAME = 0xFEF091;

  void write(const std::string& markup) { words_.markup(markup); }
  // The name goes into markup, so it is escaped. Otherwise a "<" typed into a name would be read
  // as the start of a tag.
  static std::string nameOf(const HailFellowVo& fellow) {
    return "<font color='#fef091'>" + escaped(fellow.name) + "</font>";
  }
  // Adds a button that sends the given action for the row's present player. userId_ is read at the
  // tap and not when the button is made, so one button serves whomever show() puts here. It is
  // centred by height: a button 30 high in the row of 60 gets y 15.
  Button& addButton(const char* part, float x, int action) {
    Button& button = adopt(makeButton(part, PACK));
    button.name(part);
    button.position(x, (height() - button.height()) / 2);
    button.onTap([this, action] {
      ask(FriendWish{friendRequest(action, userId_)});
      // Comes after the ask, so that the refresh it sets off finds the wish among those under way
      // and drops an answered request at once.
      emit(HailFellowDataCom{});
    });
    return button;
  }
  // Whom the buttons act on. The show() of each derived row has to set it; until then it is 0.
  int64_t userId_ = 0;

 private:
  Label& words_ = add<Label>("", TextStyle{.size = 16, .bold = true});
};

struct RequestRow : HailFellowTrendsItem {
  RequestRow() {
    addButton("btn_tybutton", 350, FriendAction::Accept);
    addButton("btn_jjbutton", 430, FriendAction::Refuse);
    Node& line = adopt(makePicture("img_xian", COMMON));
    line.position(0, 58);
    line.width(506);
  }
  void show(const HailFellowVo& fellow) {
    userId_ = fellow.userId;
    write(nameOf(fellow) + "申请加为好友");
  }
};

// The friend whom the player talks to.
class ChosenRow : public HailFellowTrendsItem {
 public:
  ChosenRow() {
    // Placed like the others but not made by addButton, since it sends no wish: it opens the
    // flower module with the player's id and name.
    btn_zengsongxianhuabutton_.name("btn_zengsongxianhuabutton");
    btn_zengsongxianhuabutton_.position(430, (height() - btn_zengsongxianhuabutton_.height()) / 2);
    btn_zengsongxianhuabutton_.onTap([this] { open(SENDFLOWER, {userId_, name_}); });
  }
  void show(const HailFellowVo& fellow) {
    userId_ = fellow.userId;
    name_ = fellow.name;
    write(nameOf(fellow));
    // Either block or unblock is on offer, never both, since the two buttons lie on the same spot
    // at x 305. The model is asked anew at each show, so a refresh after the lists change swaps
    // them.
    const bool isBlocked = model<HailFellowModel>().isStayList(FriendList::Blocked, userId_);
    btn_tjpbbutton_.visible(!isBlocked);
    btn_qxpbbutton_.visible(isBlocked);
  }

 private:
  Button& btn_tjpbbutton_ = addButton("btn_tjpbbutton", 305, FriendAction::Block);
  // Others' pictures have none of its own.
  Button& btn_qxpbbutton_ = addButton(partOf("btn_qxpbbutton", PACK) ? "btn_qxpbbutton" : "btn_tjhybutton",
                                      305, FriendAction::Unblock);
  Button& btn_zengsongxianhuabutton_ = adopt(makeButton("btn_zengsongxianhuabutton", PACK));
  std::string name_;
};

// Some people in a column. Where there are none it says so.
template <class Row>
struct People : Node {
  People(float width, float height, const std::string& ifNone) {
    list.size(width, height);
    list.arrange(column({.gap = 4}));
    list.thinBar();
    // The text must be set before this line, as its size is measured here. In a width of 200 a
    // text 80 wide starts at 60. Its lower edge lies at half the height: with 300 and a text 20
    // high, y is 130. Rounding keeps it on whole units.
    none.text(ifNone);
    none.position(std::round((width - none.width()) / 2), std::round(height / 2 - none.height()));
  }
  void show(std::vector<HailFellowVo> people) {
    // Must be asked before the next line, which moves the people away.
    none.visible(people.empty());
    list.regroup(std::move(people));
  }
  List<Row, HailFellowVo>& list = add<List<Row, HailFellowVo>>();
  Label& none = add<Label>("", TextStyle{.size = 15, .color = 0xB8A07A});
};

// The friends' panel. Its upper level has two states, the chat with the chosen friend or the
// requests. Both lists are filled anew from the model on every HailFellowDataCom and whenever a
// FriendWish ends.
class HailFellowMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIHailFellow";
  ELEMENT(Node, con_friends);
  ELEMENT(Node, con_chat);
  ELEMENT(Node, con_chosen);
  ELEMENT(Node, img_shanghaidk);
  ELEMENT(Node, con_requests);
  ELEMENT(Button, btn_pdbutton);
  ELEMENT(Button, btn_hybutton);
  ELEMENT(Button, btn_dtbutton);
  ELEMENT(Button, btn_tjhybutton);

 public:
  HailFellowMainView() : UIPanelBase(UI_NAME) {
    friends_.list.onSelect([this](int) { showChosen(); });
    btn_tjhybutton.onTap([] { popUp<HailFellowPopup>(); });
    // Leaves this module for the general chat. The leading :: reaches the free function, since
    // close alone would find the method below.
    btn_pdbutton.onTap([] {
      ::close(HAILFELLOW);
      open(CHAT);
    });
    btn_hybutton.onTap([this] { setState(true); });
    btn_dtbutton.onTap([this] { setState(false); });
    refresh();
    setState(true);
    on<HailFellowDataCom>([this](auto&) { refresh(); });
    // A wish may end without the lists having changed. Then this refresh brings back a request
    // that was hidden while its answer was under way.
    on<Ended<FriendWish>>([this](auto&) { refresh(); });
  }

 private:
  void close() override { ::close(HAILFELLOW); }

  // The button of the state shown is disabled, so only the other can be tapped. con_friends is in
  // neither group and is left as it is.
  void setState(bool friends) {
    showIf(friends, {&con_chat, &con_chosen});
    showIf(!friends, {&img_shanghaidk, &con_requests});
    btn_hybutton.enabled(!friends);
    btn_dtbutton.enabled(friends);
  }

  void refresh() {
    friends_.show(people(FriendList::Friends));
    requests_.show(unansweredRequests());
    // Last, because regrouping the friends may have changed which row is selected and whom it
    // stands for.
    showChosen();
  }

  // Shows the selected friend above the chat and has the chat leave 45 free for him. With nobody
  // selected the row is hidden and the chat gets that room back. NONE is no index into data(), so
  // the row is filled only after the check.
  void showChosen() {
    const int row = friends_.list.selected();
    const bool isThere = row != AnyList::NONE;
    row_.visible(isThere);
    chat_.leaveRoom(isThere ? ROW : 0);
    if (isThere) row_.show(friends_.list.data()[static_cast<size_t>(row)]);
  }

  static constexpr float ROW = 45;  // of the chat, for the one who is chosen

  ChatFrameView& chat_ = con_chat.add<ChatFrameView>(ChatPlace::BesideFriends);
  People<HailFellowItem>& friends_ =
      con_friends.add<People<HailFellowItem>>(con_friends.width(), con_friends.height(), "还没有好友");
  People<RequestRow>& requests_ =
      con_requests.add<People<RequestRow>>(con_requests.width(), con_requests.height(), "没有新的好友申请");
  ChosenRow& row_ = con_chosen.add<ChosenRow>();
};

// The layouts of the chat frame and the popup are named too, since the panel builds the one and
// its button opens the other. The module also waits for the answer to FriendLists, whose lists the
// constructor already reads.
const ModuleSpec hailFellow = module<HailFellowMainView>(
    HAILFELLOW,
    {.layouts = {"UIHailFellow", "UIChatFrame", "UIHailFellowPopup"}, .waitsFor = answer<FriendLists>()});

}  // namespace
