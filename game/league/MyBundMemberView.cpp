/*
 * Lists the league's members, sorts them by the column tapped and opens a menu for the one tapped.
 * The model is the source: refresh() copies its members, sorts the copy by key_ and hands it to
 * the list, and runs again when BundMembersCome arrives. What the menu offers depends on the
 * places of the player and the member. The menu and expelSelected() both end in expel(), which
 * asks before it sends anything.
 */
#include "game/league/MyBundMemberView.h"

#include <algorithm>
#include <limits>

#include "engine/render/Markup.h"
#include "engine/scene/Gestures.h"
#include "game/core/Language.h"
#include "game/league/LeagueQuestions.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/social/Speaking.h"
#include "game/ui/Alert.h"
#include "game/ui/ButtonLineItem.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "game/ui/PopMenu.h"
#include "proto/Friends.h"

namespace {

constexpr Size ROW{515, 52};

int64_t myself() { return user().userId; }
BundModel::Place placeOf(int64_t userId) { return model<BundModel>().getPlace(userId); }

// Whoever is online counts as seen later than any login time, so he sorts to the top. Several of
// them tie and keep the server's order.
int64_t lastSeen(const MyBundMemberVo& member) {
  return member.isOnline ? std::numeric_limits<int64_t>::max() : member.loginTime;
}

// Relies on the order of the enum, Member 0, ViceLeader 1, Leader 2: a vice leader may expel a
// member (1 > 0) but not another vice leader (1 > 1 fails), and nobody can expel himself.
bool mayExpel(int64_t userId) { return placeOf(myself()) > placeOf(userId); }
bool mayAppoint(int64_t userId) {
  return placeOf(myself()) == BundModel::Leader && placeOf(userId) == BundModel::Member;
}

// He may leave, or be sent away, while the question stands.
void expel(int64_t userId, const std::string& name) {
  const std::string question = "你确定要把" + escaped(name) + "踢出同盟？";
  // The callbacks hold copies of the number and the question, because the row that they came from
  // may be replaced before the player answers. Once the member is gone from the model, follows
  // gives "" instead of the question.
  alert(mainView(), question,
        {.mode = AlertMode::ButtonOkAndCancel,
         .agreed = [userId] { ask(ExpelMember{.whom = userId}); },
         .follows = [=] { return model<BundModel>().getBundMemberVo(userId) ? question : ""; }});
}

void showMemberMenu(const Owner& owner, const MyBundMemberVo& member, Point onStage) {
  // Copied, because the menu's rows run later, when the item behind this reference may already
  // show somebody else.
  const int64_t id = member.userId;
  const std::string name = member.name;
  std::vector<MenuRow> rows = {{lang("bund_popup1"), [id] { open(ROLEINFO, id); }}};
  // On his own row only the first entry remains. The two tests further down fail there as well,
  // since he is not above himself and cannot be leader and plain member at once.
  if (id != myself()) {
    rows.push_back({lang("bund_popup2"), [=] { whisper(id, name); }});
    rows.push_back({lang("bund_popup3"), [=] { open(SENDFLOWER, {id, name}); }});
    if (!model<HailFellowModel>().isStayList(FriendList::Friends, id))
      rows.push_back({lang("bund_popup4"), [id] { ask(FriendWish{friendRequest(FriendAction::Add, id)}); }});
  }
  if (mayAppoint(id)) rows.push_back({lang("bund_popup5"), [id] { ask(AppointMember{.whom = id}); }});
  if (mayExpel(id)) rows.push_back({lang("bund_popup6"), [=] { expel(id, name); }});
  showMenu(owner, onStage, rows);
}

}  // namespace

// A row that keeps its own copy of the member it shows. The tap reads that copy when it happens,
// so after another show() the menu belongs to the new member.
class MyBundMemderItem : public LitLineItem {
 public:
  MyBundMemderItem() : LitLineItem(ROW.width, ROW.height) {
    onTap(*this, [this](Touch& touch) { showMemberMenu(*this, member_, touch.at); });
  }

  void show(const MyBundMemberVo& member) {
    // Both tables are indexed by Place and must follow its order: ViceLeader, 1, takes
    // "bund_ccc17" and the second colour. A new place needs an entry in each.
    constexpr const char* PLACES[] = {"bund_ccc16", "bund_ccc17", "bund_ccc18"};
    constexpr Color COLORS[] = {0xD8CCB4, 0x8CD4FF, 0xFFD24A};
    member_ = member;
    const BundModel::Place place = placeOf(member.userId);
    name_.text(member.name);
    level_.text(member.level);
    place_.text(lang(PLACES[place]));
    place_.color(COLORS[place]);
    devoteToday_.text(member.devoteToday);
    devoteTotal_.text(member.devoteTotal);
    login_.markup(member.isOnline ? lang("bund_ccc15") : getOnTime(member.loginTime));
    login_.color(member.isOnline ? 0x88FF64 : 0x999999);
  }

 private:
  Label& addColumn(float x, float width) {
    auto& label = add<Label>("", TextStyle{.size = 14});
    label.align(Align::Center);
    label.width(width);
    label.position(x, 17);
    return label;
  }

  MyBundMemberVo member_;
  // Each column starts 2 after the end of the one before, and together they fill the row: the last
  // ends at 422 + 93 = 515, the width of ROW.
  Label &name_ = addColumn(0, 104), &level_ = addColumn(106, 64), &place_ = addColumn(172, 72),
        &devoteToday_ = addColumn(246, 94), &devoteTotal_ = addColumn(342, 78), &login_ = addColumn(422, 93);
};

MyBundMemberView::MyBundMemberView()
    : View(UI_NAME), list_(con_list.add<List<MyBundMemderItem, MyBundMemberVo>>()) {
  using Member = const MyBundMemberVo&;
  // Key is a plain function pointer, so these lambdas must capture nothing, and each states
  // int64_t to match its type.
  btn_tmanniubutton1.onTap([this] { sortBy([](Member each) -> int64_t { return each.level; }); });
  btn_tmanniubutton2.onTap([this] { sortBy([](Member each) -> int64_t { return placeOf(each.userId); }); });
  btn_tmanniubutton3.onTap([this] { sortBy([](Member each) -> int64_t { return each.devoteToday; }); });
  btn_tmanniubutton4.onTap([this] { sortBy([](Member each) -> int64_t { return each.devoteTotal; }); });
  btn_tmanniubutton5.onTap([this] { sortBy(lastSeen); });
  list_.size(con_list.size());
  list_.rowSize(ROW.width, ROW.height);
  list_.arrange(column({.gap = 4}));
  list_.thinBar();
  on<BundMembersCome>([this](auto&) { refresh(); });
  refresh();
  // Starts with the first row chosen, so that expelSelected() has somebody to act on; an empty
  // list has no row to choose.
  if (list_.count()) list_.select(0);
}

void MyBundMemberView::sortBy(Key key) {
  key_ = key;
  refresh();
  // A new order begins at the top, where the highest now stand. New data alone does not pass
  // through here.
  list_.scrollTo({});
}

void MyBundMemberView::refresh() {
  std::vector<MyBundMemberVo> members = model<BundModel>().members;
  // Equal keys keep the order they came in: devoteToday of 5, 9, 5 becomes 9, 5, 5 with the two
  // fives unswapped. Only the copy is sorted, so the model keeps the server's order.
  if (key_) std::ranges::stable_sort(members, std::greater(), key_);
  list_.regroup(std::move(members));
}

// Points into the list's own data, so use it at once and do not keep it across a refresh(); null
// when nothing is chosen.
const MyBundMemberVo* MyBundMemberView::selected() const {
  return list_.selected() == AnyList::NONE ? nullptr : &list_.data()[static_cast<size_t>(list_.selected())];
}

void MyBundMemberView::expelSelected() {
  const MyBundMemberVo* member = selected();
  // With nobody chosen, or the player himself, the tap does nothing and says nothing.
  if (!member || member->userId == myself()) return;
  if (!mayExpel(member->userId)) return alert(*this, "只有盟主才能进行该操作");
  expel(member->userId, member->name);
}
