// The levels of the gold mines, side by side, and what of today's attempts is left.

#include <sstream>

#include "engine/controls/List.h"
#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/core/Language.h"
#include "game/escort/GoldOreInfo.h"
#include "game/escort/GoldOreQuestions.h"
#include "game/escort/GoldOreViews.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Parts.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/VipFunc.h"

namespace {

constexpr int LEAGUE_MINE = 1;
constexpr float WIDTH = 166, HEIGHT = 254, GAP = 4;

// "1.08", "10"
std::string plainNumber(double number) {
  // A stream writes a double with up to six significant digits and drops trailing zeros: 10,800 /
  // 10,000 gives "1.08" and 100,000 / 10,000 gives "10".
  std::ostringstream text;
  text << number;
  return text.str();
}

struct GoldOreTitleVo {
  int index;         // the level
  std::string text;  // how many dig there, or whose the league's mine is
  double coin;       // an hour
  // The same value in all items of one refresh; the item whose index equals it shows img_qizi.
  int myIndex;
};

class GoldOreTitleItem : public View {
  static constexpr auto UI_NAME = "UIGoldOreTitleItem";
  ELEMENT(Label, lb_cion);
  ELEMENT(Node, img_kqrs);
  ELEMENT(Node, img_sstm);
  ELEMENT(Label, lb_nans);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Node, img_qizi);

 public:
  GoldOreTitleItem() : View(UI_NAME) {
    cursor(HAND);
    onTap(*this, {.distance = 30, .eachAxis = true}, [this](Touch&) {
      // The level goes into the model before the event goes out, because GoldOreView asks the
      // model for selectedType as soon as EnterKdds arrives.
      model<GoldOreModel>().lookAt(mindex_);
      emit(EnterKdds{});
    });
  }

  void show(const GoldOreTitleVo& level) {
    mindex_ = level.index;
    const bool isLeagues = level.index == LEAGUE_MINE;
    showIf(isLeagues, {&lb_txt1, &lb_txt2, &img_sstm});
    img_kqrs.visible(!isLeagues);
    // The pictures of an earlier call go first, so that the same item can be shown again for
    // another level without piling them up.
    for (Ref<Node>& picture : {std::ref(name_), std::ref(mine_)})
      if (picture) picture->remove();
    name_ = adopt(spare(mineName(level.index)));
    name_->position(45, 12);
    mine_ = adopt(spare("img_" + std::to_string(level.index - 1) + "ktu"));
    // Centred, with its lower edge at 254 - 34 = 220 for the league's mine, which needs room for
    // two more texts, and at 254 - 20 = 234 for the others.
    mine_->position((WIDTH - mine_->width()) / 2, HEIGHT - (isLeagues ? 34 : 20) - mine_->height());
    // The two pictures were adopted just now and would otherwise cover the layout's own texts.
    for (Node* above : std::initializer_list<Node*>{&img_qizi, &lb_cion, &lb_nans, &lb_txt1, &lb_txt2})
      above->raise();
    lb_nans.text(level.text);
    lb_cion.text(plainNumber(level.coin / 10'000) + lang("goldore_zzzs7"));
    img_qizi.visible(level.myIndex == level.index);
    const auto* mine = table<GoldOreInfo>().find(level.index);
    // A buff of 0.1 reads as 10%; a level that the table lacks reads as 0%.
    lb_txt2.text(lang("goldore_zzzs8") + plainNumber(mine ? mine->buff * 100 : 0) + "%");
  }

 private:
  int mindex_ = 0;
  Ref<Node> name_, mine_;
};

// One sentence a line, with some room before it; some belong to the one before.
struct GoldOreTips : BaseTip {
  explicit GoldOreTips(const std::string& text) {
    constexpr std::string_view STOP = "。";
    constexpr float GAP = 5;
    int number = 0;
    // The stop takes several bytes, so the search goes on behind its full size. Whatever follows
    // the last stop is not shown, and a text without one gives no lines.
    for (size_t from = 0, end; (end = text.find(STOP, from)) != std::string::npos; from = end + STOP.size()) {
      // Counted from 0, so these are the sixth and the eighth sentence; they get an indent instead
      // of a bullet.
      const bool belongs = number == 5 || number == 7;
      Label& rule = line(std::string(belongs ? "　 " : "● ") + text.substr(from, end - from),
                         {.size = 14, .lineSpacing = 3}, 420);
      if (number && !belongs) rule.y(rule.y() + GAP);
      ++number;
    }
  }
};

std::vector<GoldOreTitleVo> levels() {
  const GoldOreBaseVo& overview = model<GoldOreModel>().baseVo;
  std::vector<GoldOreTitleVo> levels;
  for (const GoldOreInfo& mine : table<GoldOreInfo>()) {
    // Levels count from 1 and roleList from 0. A level below 1 would wrap to a huge number, fail
    // the comparison and count as nobody digging.
    const auto place = static_cast<size_t>(mine.level - 1);
    const int diggers = place < overview.roleList.size() ? overview.roleList[place] : 0;
    // Twelve times coinPerTime make an hour: 900 becomes 10,800, which the item shows as 1.08.
    levels.push_back({mine.level,
                      mine.level == LEAGUE_MINE ? overview.bundName
                                                : std::to_string(diggers) + "/" + std::to_string(mine.count),
                      12. * mine.coinPerTime, overview.myIndex});
  }
  return levels;
}

}  // namespace

GoldOreTitleView::GoldOreTitleView() : View(UI_NAME) {
  btn_sjjlbutton.visible(false);
  toolTipTouch(btn_wfsmbutton, tip<GoldOreTips>(lang("goldOre_wenhao")));
  btn_gmcsbutton.onTap([this] { buyAttempt(); });

  auto& list = add<List<GoldOreTitleItem, GoldOreTitleVo>>();
  list.position(61, 125);
  // Four items with three gaps take 4 * 166 + 3 * 4 = 676, so four fit whole.
  list.size(677, HEIGHT);
  list.arrange(strip({.gap = GAP}));
  list.rowSize(WIDTH, HEIGHT);
  list.keepRows();
  list.noBar();

  constexpr auto PACK = "UIResCommonMobile";
  const auto addArrow = [this](const char* part, float x, std::function<void()> scroll) {
    Button& arrow = adopt(makeButton(part, PACK));
    arrow.name(part);
    arrow.position(x, 225);
    arrow.onTap(std::move(scroll));
  };
  // The arrows may keep a reference to the list because both are children of this view.
  addArrow("btn_zuojtbutton", 17, [&list] { list.scrollTo({0, 0}, 1s); });
  addArrow("btn_youjtbutton", 743, [&list] { list.scrollTo(list.farthest(), 1s); });

  // Kept apart from build: a change of VIP level or of bought attempts alters this number and
  // leaves the list where the player has scrolled it.
  const auto count = [this] { lb_icon.text(model<GoldOreModel>().getSurplusNum()); };
  const auto build = [&list, count] {
    list.refresh(levels());
    count();
  };
  on<GoldOreCom>([build](auto&) { build(); });
  on<VipCountUpData>([count](auto&) { count(); });
  on<UserBaseDataChange>([count](auto&) { count(); });  // a higher VIP level has more
  build();
}

void GoldOreTitleView::buyAttempt() {
  // The price is a function, so it is worked out anew whenever it is asked for; without a known
  // price it counts as 0.
  const Price price(VipFunc::BuyGoldMine,
                    [] { return int64_t{model<VipModel>().calcGoldCoin(VipFunc::BuyGoldMine).value_or(0)}; });
  // Refused here if the gold would do but no attempt can be bought. With too little gold the
  // player goes on to spendGold() in either case.
  if (user().goldCoin >= price.now() && !model<GoldOreModel>().canBuyAttempt())
    return alert(*this, lang("goldore_zzzs9"));
  spendGold(*this, {ASKED_ALWAYS, price.now}, lang("goldore_zzzs10"), BuyMineAttempt());
}
