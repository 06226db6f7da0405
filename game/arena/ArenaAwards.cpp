/*
 * Shows the arena's evening awards in two panels and words the ranks of an award row.
 * ArenaAwardFindView has boxes for up to four evenings that are still due, and lets the player
 * take today's award or buy back a missed one. The answer refills the list in ArenaModel, and the
 * ArenaRefreshAward that follows makes the panel fill its boxes again or close. ArenaAwardPopup
 * lists the award table, one AwardRankItem to a row.
 */
#include <algorithm>
#include <array>

#include "engine/controls/List.h"
#include "game/arena/ArenaPanels.h"
#include "game/battle/FightModel.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/net/Questions.h"
#include "game/player/Spending.h"
#include "game/ui/ButtonLineItem.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"
#include "proto/Arena.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/contest.pb.h"

namespace {

// Carries the server's own number for the day and serves today's award as well as a missed one.
// The answer is the new list of evenings.
struct TakeAward {
  int date;
  auto message() const { return request(Ask::TakeArenaAward, {date}); }
  bool isAnswer(const msg::LatelyAwardsMsg&) const { return true; }
};

// The evening of that date, while its award waits. Null: there is nothing to pay.
const LateLyAwardVo* dueOn(int date) {
  // The result points into the model's vector, which the next list from the server clears and
  // fills anew. Use it at once and keep the date for later, as recover() does.
  const std::vector<LateLyAwardVo>& evenings = model<ArenaModel>().latelyAwardsArr;
  const auto evening = std::ranges::find(evenings, date, &LateLyAwardVo::date);
  return evening != evenings.end() && evening->rank > 0 ? &*evening : nullptr;
}

// A box for each evening whose award waits. Today's costs nothing.
class ArenaAwardFindView : public View {
  static constexpr auto UI_NAME = "UIArenaAwardFind";
  ELEMENT(Button, btn_close);
  ELEMENT(Button, btn_lingqu);

 public:
  ArenaAwardFindView() : View(UI_NAME) {
    // The loop below looks up a btn_zhaohui by name for each box, and this is the one of the
    // first, so it has to be adopted and named before. It shares its place with btn_lingqu: fill()
    // shows that one for today's award and this one for a missed day.
    Button& first = adopt(spare<Button>("btn_zhaohui11"));
    first.name("btn_zhaohui11");
    first.position(btn_lingqu.x(), btn_lingqu.y());
    for (size_t i = 0; i < boxes_.size(); ++i) {
      // The first box has one = "1" and two = "11", which leads to lb_txt1, img_icon11 and
      // btn_zhaohui11. The last one has "4" and "44".
      const std::string one = std::to_string(i + 1), two = one + one;
      const auto part = [this](const std::string& name) { return &element<Node>(name.c_str()); };
      boxes_[i] = {.day = &element<Label>(("lb_txt" + one).c_str()),
                   .chest = {part("img_xibiank" + two), part("img_xiangzitu" + two)},
                   .price = {part("img_icon" + two), part("lb_txt" + two), part("btn_zhaohui" + two)}};
      // Refers to the box instead of copying its date, since fill() may put another day into it
      // before the tap. The array doesn't move its boxes, so the reference stays good as long as
      // the view.
      element<Button>(("btn_zhaohui" + two).c_str()).onTap([this, &box = boxes_[i]] { recover(box.date); });
    }
    btn_close.onTap([this] { remove(); });
    on<BattleBegins>([this](auto&) { remove(); });
    // This button shows just while the first box holds today's evening, so the date of that box is
    // the right one.
    btn_lingqu.onTap([this] { ask(TakeAward{boxes_[0].date}); });
    // isNotGetAllAward() is true once no evening is due, and then there is nothing to fill the
    // boxes with.
    on<ArenaRefreshAward>([this](auto&) { arena_.isNotGetAllAward() ? remove() : fill(); });
    fill();
  }

 private:
  struct Box {
    Label* day = nullptr;
    std::array<Node*, 2> chest{};
    std::array<Node*, 3> price{};  // of a day that was missed
    int date = 0;
  };

  // Boxes and evenings advance separately: evenings without a rank are skipped, so the boxes fill
  // from the first without gaps. With ranks 12, 0, 9, 0 the first box gets evening 0, the second
  // evening 2, and the other two are hidden.
  void fill() {
    const std::vector<LateLyAwardVo>& awards = arena_.latelyAwardsArr;
    size_t day = 0;
    for (Box& box : boxes_) {
      while (day < awards.size() && awards[day].rank <= 0) ++day;
      // Today's evening is the first of the list, so it can land in the first box alone. If it is
      // not due, that box holds a missed day and shows its price.
      const bool isThere = day < awards.size(), isToday = isThere && day == 0;
      box.day->visible(isThere);
      for (Node* part : box.chest) part->visible(isThere);
      for (Node* part : box.price) part->visible(isThere && !isToday);
      if (&box == &boxes_[0]) btn_lingqu.visible(isToday);
      if (!isThere) continue;
      box.date = awards[day].date;
      // The increment comes before the text is chosen, as the texts count from 1: evening 0 reads
      // arena_1. It also makes the next box search behind this evening.
      box.day->text(lang("arena_" + std::to_string(++day)));
    }
  }

  void recover(int date) {
    // Looked up anew, because the list may have changed since the box was filled.
    const LateLyAwardVo* evening = dueOn(date);
    if (!evening) return;
    // The last function captures the date alone, since the evening it points to may be gone when
    // the function is called.
    spendGold(*this, {VipFunc::ArenaAward, MISSED_ARENA_AWARD},
              lang("arena_awardFind", {{"award", awardOf(evening->rank)}}), TakeAward{date},
              [date] { return dueOn(date) != nullptr; });
  }

  const ArenaModel& arena_ = model<ArenaModel>();
  std::array<Box, 4> boxes_;
};

// ---- What each rank brings

class AwardRankItem : public ButtonLineItem {
 public:
  AwardRankItem() : ButtonLineItem(456, 47) {
    for (Label* label : {&rank_, &award_}) {
      label->align(Align::Center);
      label->outline();
    }
    rank_.position(0, 13);
    rank_.width(136);
    award_.position(122, 13);
    award_.width(334);
  }
  void show(const ArenaAwardInfo* info) {
    constexpr size_t SHORTENED = 5;  // digits
    rank_.text(ranksOf(*info));
    std::string award;
    // An amount of 0 is left out together with its gap. The number decides that, while the text is
    // what is shown.
    const auto add = [&award](const char* item, int amount, const std::string& text) {
      if (amount) award += (award.empty() ? "" : "  ") + lang(item, {{"value", text}});
    };
    add("arena_awardReputaionItem", info->prestige, getAb(info->prestige, SHORTENED));
    add("arena_awardCoinItem", info->coin, getAb(info->coin, SHORTENED));
    add("arena_awardYuanBaoItem", info->yuanbao, std::to_string(info->yuanbao));
    award_.text(award);
  }

 private:
  Label& rank_ = add<Label>("", TextStyle{.size = 16});
  Label& award_ = add<Label>("", TextStyle{.size = 16, .color = 0x50E850});
};

class ArenaAwardPopup : public View {
  static constexpr auto UI_NAME = "UIArenaAwardPopup";
  ELEMENT(Button, btn_guanbibutton);
  ELEMENT(Node, con_1);

 public:
  ArenaAwardPopup() : View(UI_NAME) {
    auto& list = con_1.add<List<AwardRankItem, const ArenaAwardInfo*>>();
    list.size(con_1.size());
    list.thinBar();
    list.data(getArenaAwards());
    btn_guanbibutton.onTap([this] { remove(); });
    on<BattleBegins>([this](auto&) { remove(); });
  }
};

}  // namespace

// The first ten have a row each, which is called after their rank.
std::string ranksOf(const ArenaAwardInfo& award) {
  // Goes by the id of the row up to this limit and by its ranks after it: id 3 reads 3, while a
  // later row with ranks 11 and 20 reads 11~20.
  constexpr int LAST_ALONE = 10;
  if (award.id <= LAST_ALONE) return lang("arena_awardRank", {{"value", award.id}});
  std::string ranks;
  for (const int rank : award.rank) ranks += (ranks.empty() ? "" : "~") + std::to_string(rank);
  return lang("arena_awardRank", {{"value", ranks}});
}

void openDailyAwards(const Owner& scene) { closeWith(popUp<ArenaAwardFindView>(), scene); }
void openAwardTable(const Owner& scene) { closeWith(popUp<ArenaAwardPopup>(), scene); }
