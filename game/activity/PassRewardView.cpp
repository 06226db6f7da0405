// Nine wanted men. Whoever beats one in time gets his reward by letter, so the page only tells.

#include <algorithm>
#include <array>

#include "game/activity/ActiveParamInfo.h"
#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/Split.h"
#include "game/hero/HeroInfo.h"
#include "game/main/MainButtons.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Modules.h"
#include "game/ui/Parts.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/Activities.h"

namespace {

struct Wanted {
  int heroId;
  const char* name;  // a picture
};
// The order matters: a man's place here is also the place of his reward in the table's counts and
// of his state among the activity's parameters. Moving one without the other two would give him
// another man's reward and fate.
constexpr Wanted MEN[] = {{8059, "img_wc"},       {8076, "img_guojia"}, {8124, "img_pt"},
                          {8094, "img_jiangwei"}, {8148, "img_guanyu"}, {8105, "img_lvbu"},
                          {8133, "img_xiahy"},    {8075, "img_zhangl"}, {8147, "img_daqiao"}};

// The order is that of the server's numbers, which wantedMen() casts straight to this type: 0 is
// Open, 1 Caught, 2 Missed.
enum class Fate { Open, Caught, Missed };

struct PassVo {
  Wanted man;
  int rewardID = 0;
  Fate state = Fate::Open;
  std::string lastTime;
  // The reward isn't compared, so a change in that alone doesn't make refresh() draw the list
  // anew.
  bool operator==(const PassVo& other) const {
    return man.heroId == other.man.heroId && state == other.state && lastTime == other.lastTime;
  }
};

// Returns one entry for each of MEN, whatever is missing. Without the table row, or with too few
// counts in it, the reward stays 0.
std::vector<PassVo> wantedMen() {
  const ActiveParamInfo* info = table<ActiveParamInfo>().find("20131010chapteraward");
  const ActiveVo told = model<ExcitingActivityModel>().stateOf(Activity::ChapterHeroes);
  std::vector<PassVo> men;
  for (size_t i = 0; i < std::size(MEN); ++i) {
    PassVo& man = men.emplace_back(PassVo{MEN[i]});
    if (info && i < info->counts.size()) man.rewardID = Cell(info->counts[i]);
    const std::string state = told.param(i);
    const auto fields = split(state, ':');
    // The first field is not used. A text such as "x:12:1" gives the time "12" and Caught; one
    // with fewer than three fields leaves the man Open with an empty time.
    if (fields.size() < 3) continue;
    man.lastTime = fields[1];
    man.state = static_cast<Fate>(int{Cell(fields[2])});
  }
  return men;
}

// "9999", "1.5万"
std::string amountOf(int64_t number) {
  // Adding WAN keeps the leading zeros of the remainder, and substr(1) drops the added 1 again.
  // 15000 gives "5000", trimmed to "5", so "1.5"; 10050 gives "0050", then "005", so "1.005". For
  // 20000 all four zeros go, because npos + 1 is 0, and no point is written.
  constexpr int WAN = 10'000;
  if (number < WAN) return std::to_string(number);
  std::string rest = std::to_string(WAN + number % WAN).substr(1);
  rest.erase(rest.find_last_not_of('0') + 1);
  return std::to_string(number / WAN) + (rest.empty() ? "" : "." + rest) + lang("gameWan");
}

class RewardView : public Node {
 public:
  // The size is fixed at 44 by 40, whatever the picture or the amount, and showAwards() places the
  // chips by that width. The icon sits at x 10.5 and the amount at y 24, centred over the whole
  // width.
  explicit RewardView(const ItemShowVo& award) {
    constexpr float ICON = 23, WIDTH = 44, HEIGHT = 40;
    size(WIDTH, HEIGHT);
    Node& icon = add<DisplayImageLoader>(award.iconRes, Size{ICON, ICON});
    icon.x((WIDTH - ICON) / 2);
    toolTip(icon, tip<TxtTip>(award.name));
    Label& amount = add<Label>(amountOf(award.number), TextStyle{.size = 12});
    amount.width(WIDTH);
    amount.align(Align::Center);
    amount.y(ICON + 1);
  }
};

class PassRender : public View {
  static constexpr auto UI_NAME = "UIExcitingActivityXuanshangItem";
  ELEMENT(Node, con_head);
  ELEMENT(Node, con_name);
  ELEMENT(Label, lb_time);
  ELEMENT(Node, con_awards);
  ELEMENT(Node, img_yilingquzi);
  ELEMENT(Node, img_yiguoqi);

 public:
  PassRender() : View(UI_NAME) {}

  void show(const PassVo& man) {
    // A row can be shown more than once, and without this the new pictures and awards would pile
    // up on the old ones. showAwards() also counts on con_awards holding nothing but its own
    // chips.
    for (Node* place : {&con_head, &con_name, &con_awards}) place->removeChildren();
    if (const HeroInfo* hero = table<HeroInfo>().find(man.man.heroId))
      con_head.add<DisplayImageLoader>(hero->headImageRes, con_head.size());
    con_name.adopt(makePicture(man.man.name, "UIResExcitingActivityXuanshang"));
    lb_time.text(lang("e_active_pass1", {{"num", man.lastTime}}));
    con_head.alpha(man.state == Fate::Open ? 1 : 0.35f);
    img_yilingquzi.visible(man.state == Fate::Caught);
    img_yiguoqi.visible(man.state == Fate::Missed);
    showAwards(getAwardList(man.rewardID));
  }

 private:
  void showAwards(const std::vector<ItemShowVo>& awards) {
    // Two chips stand well apart, at 0 and 67; any other number overlaps by 5, so three stand at
    // 0, 39 and 78.
    const float gap = awards.size() == 2 ? 23 : -5;
    float right = 0;
    for (const ItemShowVo& award : awards) {
      Node& chip = con_awards.add<RewardView>(award);
      // `right` is 0 only before the first chip, which therefore gets no gap.
      chip.x(right ? right + gap : 0);
      right = chip.x() + chip.width();
    }
    // Only now is the full width known, so a second pass moves all chips by the same whole number
    // to centre them. Three chips end at 122; in a place 150 wide each moves by 14.
    for (int i = 0; i < con_awards.children(); ++i)
      con_awards.child(i).x(con_awards.child(i).x() + std::round((con_awards.width() - right) / 2));
  }
};

class PassRewardView : public View {
  static constexpr auto UI_NAME = "UIExcitingActivityXuanshang";
  ELEMENT(Node, con_1);
  ELEMENT(Button, btn_challenge);
  ELEMENT(Button, btn_left);
  ELEMENT(Button, btn_right);

 public:
  PassRewardView() : View(UI_NAME) {
    list_.size(con_1.size());
    list_.rowSize(std::trunc(con_1.width() / IN_SIGHT), con_1.height());
    list_.arrange(strip());
    list_.vertical(false);
    list_.horizontal(true);
    list_.keepRows();
    followActivities(*this, [this] { refresh(); });
    // Counts the men that refresh() has put into the list, so it has to stay below
    // followActivities().
    openAtTheNext();
    btn_left.onTap([this] { turn(-1); });
    btn_right.onTap([this] { turn(1); });
    btn_challenge.visible(isRoomOpen(CHALLENGE_SELECT.name));
    btn_challenge.onTap([] {
      close(EXCITING_ACTIVITY);
      open(CHALLENGE_SELECT);
    });
  }

 private:
  static constexpr int IN_SIGHT = 3;

  void refresh() {
    // The list is replaced only if a man's fate or time has changed; other news of the activities
    // leaves the rows alone.
    if (std::vector<PassVo> men = wantedMen(); men != list_.data()) list_.refresh(std::move(men));
  }

  // They are over in their order.
  void openAtTheNext() {
    // As they end in order, the number of those that are over is also the index of the next one.
    // With 4 over, the list starts at the fifth man, or as far as it can scroll, while page_
    // becomes 4 / 3 = 1. With all 9 over, 9 / 3 = 3 is cut to the last page, 2.
    const auto over = static_cast<int>(
        std::ranges::count_if(list_.data(), [](const PassVo& man) { return man.state != Fate::Open; }));
    const float tile = std::trunc(con_1.width() / IN_SIGHT);
    list_.scrollTo({std::min(tile * static_cast<float>(over), list_.farthest().x), 0});
    page_ = std::min(over / IN_SIGHT, LAST_PAGE);
  }

  // Scrolls to whole pages of three tiles, wherever the list stands. After opening at the fifth
  // man on page 1, the right arrow leads to page 2, which starts with the seventh. At either end
  // the page stays where it is.
  void turn(int pages) {
    page_ = std::clamp(page_ + pages, 0, LAST_PAGE);
    const float page = std::trunc(con_1.width() / IN_SIGHT) * IN_SIGHT;
    list_.scrollTo({std::min(page * static_cast<float>(page_), list_.farthest().x), 0}, 1s);
  }

  // 9 / 3 - 1 = 2. The division drops a remainder, so the arrows reach everybody only while the
  // number of men is a multiple of IN_SIGHT; a tenth man would get no page of his own.
  static constexpr int LAST_PAGE = static_cast<int>(std::size(MEN)) / IN_SIGHT - 1;
  // con_1 owns the list. This must stay declared below con_1, since members are initialised in the
  // order of their declaration.
  List<PassRender, PassVo>& list_ = con_1.add<List<PassRender, PassVo>>();
  int page_ = 0;  // to which the arrows have turned; a finger doesn't count
};

const ShowsActivity wanted({.id = Activity::ChapterHeroes,
                            .title = "img_xsl",
                            .layout = "UIExcitingActivityXuanshang",
                            .row = "UIExcitingActivityXuanshangItem",
                            .make = newView<PassRewardView>});

}  // namespace
