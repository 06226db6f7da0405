/*
 * Shows the player's heroes as a grid of heads, with one more cell at the end that takes somebody
 * off the field. callRoll matches the entries to the hero model and the draft, sort orders them,
 * and show paints them into cells. Cells belong to places and not to heroes, so a new order only
 * needs new paint. Sorting is put off until the list has been opened, while marks and heads are
 * renewed at once.
 */
#include "game/formation/PartnerListView.h"

#include <algorithm>
#include <tuple>

#include "engine/scene/Gestures.h"
#include "engine/scene/Image.h"
#include "game/formation/FormationTipViews.h"
#include "game/guide/GuidCaseView.h"
#include "game/hero/HeroModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"
#include "game/ui/ToolTip.h"
#include "proto/Heroes.h"

namespace {

constexpr auto PACK = "UIResFormation";
// Four heads take 3 × 69 + 62 = 269 of the width of 281, which leaves 12 for the bar.
constexpr float SIDE = 62, PITCH_X = 69, PITCH_Y = 76;
constexpr float WIDTH = 281, HEIGHT = 172;  // what the drawer shows, with room for the bar beside the heads
constexpr int PER_ROW = 4;

// The role counts as purple whatever its figure.
bool isPurple(const HeroVo& hero) {
  const HeroInfo* info = hero.baseHeroInfo();
  return hero.id == ROLE_HERO || (info && info->quality == HeroInfo::PURPLE);
}

void addWord(Node& cell, const char* part, float middle) {
  Node& word = cell.adopt(makePicture(part, PACK));
  centerAt(word, {SIDE / 2, middle});
}

}  // namespace

PartnerListView::PartnerListView(const LineUpDraft& draft, std::function<void(int)> tapped)
    : draft_(draft), tapped_(std::move(tapped)) {
  size(WIDTH, HEIGHT);
  refresh();
}

// Whoever has joined since stands before the others.
void PartnerListView::callRoll() {
  const auto& heroes = model<HeroModel>().getHeroList();
  // Has to come before show, which relies on each entry still having its hero.
  std::erase_if(entries_, [&](const Entry& entry) { return !heroes.find(entry.heroId); });
  // Gathered apart and put in front in one go, so that newcomers keep the order of the hero list
  // among themselves.
  std::vector<Entry> joined;
  for (const auto& [id, hero] : heroes)
    if (hero.baseHeroInfo() && !std::ranges::count(entries_, id, &Entry::heroId)) joined.push_back({id});
  entries_.insert(entries_.begin(), joined.begin(), joined.end());
  for (Entry& entry : entries_) entry.isUpBattle = draft_.lineUp().seatOf(entry.heroId) > 0;
}

// Those who are free come first, the strongest before the others; the player himself is the last.
void PartnerListView::sort() {
  // False sorts before true, and the negated power puts the strongest first. Free heroes of 500
  // and 300 come before a placed one of 900, and the role after them all. Equals keep their order.
  std::ranges::stable_sort(entries_, {}, [](const Entry& entry) {
    const HeroVo* hero = model<HeroModel>().getHeroVo(entry.heroId);
    return std::tuple(entry.heroId == ROLE_HERO, entry.isUpBattle, hero ? -hero->combatPower : 0);
  });
}

void PartnerListView::refresh() {
  callRoll();
  // It takes both a change and an opening to sort. The test uses up isSort_ even if the list has
  // not been opened.
  if (std::exchange(isSort_, false) && wasOpened_) {
    sort();
    wasOpened_ = false;
  }
  show();
}

// Nobody slips away from under the finger: the order changes only later.
void PartnerListView::changed() {
  refresh();
  // Set after the refresh, so that this change does not itself bring about the sort that it asks
  // for.
  isSort_ = true;
}

// Renews the heroes and their marks but never sorts, and leaves both flags for a later refresh.
void PartnerListView::follow() {
  callRoll();
  show();
}

void PartnerListView::opened() {
  wasOpened_ = true;
  refresh();
}

const Node* PartnerListView::firstFree() {
  const auto free = std::ranges::find(entries_, false, &Entry::isUpBattle);
  // Cells stand in the order of the entries, so the position of one is that of the other. The
  // extra cell has no entry and is never given back.
  return free == entries_.end() ? nullptr : &content().child(static_cast<int>(free - entries_.begin()));
}

void PartnerListView::makeCells() {
  // The cells are kept while their number fits: one for each entry and one more.
  if (content().children() == std::ssize(entries_) + 1) return;
  content().removeChildren();
  for (size_t place = 0; place <= entries_.size(); ++place) {  // the last one takes somebody off the field
    Node& cell = content().add();
    cell.position(static_cast<float>(place % PER_ROW) * PITCH_X,
                  static_cast<float>(place / PER_ROW) * PITCH_Y);
    // Child 0 holds the pictures and lets touches through; child 1 is an invisible area that takes
    // them. show relies on this order.
    cell.add().touchable(false);
    cell.add<Fill>(SIDE, SIDE + 4).alpha(0);
    // The hero is looked up when the tap comes, so a cell that is kept after a sort reports
    // whoever stands there now.
    onTap(cell, {.distance = 20, .eachAxis = true},
          [this, place](Touch&) { tapped_(place < entries_.size() ? entries_[place].heroId : TAKE_DOWN); });
  }
  // The extra cell is painted here once, as show goes through the entries only.
  Node& looks = content().child(content().children() - 1).child(0);
  looks.adopt(makePicture("btn_lankbutton", PACK)).size(SIDE, SIDE);
  looks.child(0).tint(0x999999);
  addWord(looks, "img_xiaz", SIDE / 2);
}

void PartnerListView::show() {
  makeCells();
  for (int place = 0; const Entry& entry : entries_) {
    Node& cell = content().child(place++);
    cell.name(std::to_string(entry.heroId));  // a quick second tap does not mean whoever has moved up
    Node &looks = cell.child(0), &touched = cell.child(1);
    // Cells are used again, so the old head and mark have to go first.
    looks.removeChildren();
    const HeroVo* hero = model<HeroModel>().getHeroVo(entry.heroId);
    looks.adopt(makePicture(isPurple(*hero) ? "btn_zikbutton" : "btn_lankbutton", PACK)).size(SIDE, SIDE);
    Node& head = looks.add<DisplayImageLoader>(hero->headImageRes(), Size{SIDE - 8, SIDE - 8});
    head.position(4, 4);
    if (entry.isUpBattle) {
      head.alpha(0.3f);
      addWord(looks, "img_zhens", SIDE - 14);
    }
    if (isGuidInSight()) {  // his tip would hide what is to be done next
      removeToolTipTouch(touched);
      continue;
    }
    toolTipTouch(
        touched,
        [this, hero = *hero] {
          // The tip holds its own copy of the hero but asks for the lead skill only when it opens,
          // so a skill that is being tried shows at once.
          return std::make_unique<FormationTip>(getHeroTips(hero, draft_.leadSkill()));
        },
        TipSide::AboveQuestion);
  }
}
