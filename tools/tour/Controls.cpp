// Every control, on one sheet.

#include "engine/controls/List.h"
#include "engine/controls/ProgressBar.h"
#include "engine/controls/TextInput.h"
#include "engine/controls/TickBox.h"
#include "engine/platform/Time.h"
#include "game/core/ServerTime.h"
#include "game/ui/ButtonLineItem.h"
#include "game/ui/CallOutList.h"
#include "game/ui/ComboList.h"
#include "game/ui/NumberHelp.h"
#include "game/ui/TimerText.h"
#include "tools/tour/Catalogue.h"

namespace {

constexpr auto PACK = "UIResCommonMobile";

// A row for the lists below. It is 146 wide in a list of 168, which leaves 22 for the scroll bar.
struct SoldierRow : ButtonLineItem {
  SoldierRow() : ButtonLineItem(146, 34) { name.position(10, 7); }
  void show(const std::string& soldier) { name.text(soldier); }
  Label& name = add<Label>("", TextStyle{.size = 16, .outline = 1});
};

std::unique_ptr<Button> button(const char* part, const std::string& caption) {
  auto button = makeButton(part, PACK);
  button->size(112, 36);
  button->caption(caption);
  return button;
}

void showButtons(Catalogue& sheet) {
  // Six buttons of 112 with gaps of 16: the last begins at 664 and ends at 776, as far from the
  // right edge of the 800 as the first is from the left.
  float x = 24;
  for (auto [part, caption] : {std::pair{"btn_red", "出 征"},
                               {"btn_jade", "布 阵"},
                               {"btn_blue", "军 师"},
                               {"btn_violet", "铸 魂"},
                               {"btn_gold", "领 奖"},
                               {"btn_wood", "休 整"}}) {
    sheet.put(button(part, caption), x, 62);
    x += 128;
  }
  // The same red button twice more, once disabled and once selected, to be compared with the plain
  // one above.
  Button& off = sheet.put(button("btn_red", "未开启"), 24, 108);
  off.enabled(false);
  Button& chosen = sheet.put(button("btn_red", "已选中"), 152, 108);
  chosen.selected(true);
  x = 284;
  for (const char* part : {"btn_close", "btn_wenhaobutton", "btn_jiahaobutton", "btn_jianhaobutton",
                           "btn_zuojtbutton", "btn_youjtbutton", "btn_shuaxinbutton", "btn_xialaxiabutton"}) {
    auto round = makeButton(part, PACK);
    // The height is read before the button is moved into the sheet, since the pointer is empty
    // afterwards. Half of it is taken from 126, the middle of the row that starts at 108 and is 36
    // high, so buttons of different sizes share one line: one 40 high begins at 106.
    float size = round->height();
    sheet.put(std::move(round), x, 126 - size / 2);
    x += 62;
  }
}

void showSmallThings(Catalogue& sheet) {
  sheet.put<TickBox>({24, 163}, true);
  sheet.caption("自动收取", 50, 164);
  sheet.put<TickBox>({134, 163}, false);
  sheet.caption("不再提示", 160, 164);

  // The three bars are filled to 0.25, 0.55 and 0.85, so that both short and long fillings are
  // seen.
  float x = 250, share = 0.25f;
  for (const char* fill : {"img_jindutiao", "img_jindutiaoRed", "img_jindutiaoGold"}) {
    Node& track = sheet.put(makePicture("img_jindutiaodi", PACK), x, 166);
    // The filling comes after its track and therefore lies on top, 2 further in on both axes. The
    // cast throws if a picture of that name is not a nine-slice, which the bar needs to stretch
    // it.
    auto& grown = dynamic_cast<NineSlice&>(sheet.put(makePicture(fill, PACK), x + 2, 168));
    sheet.body.add<ProgressBar>(grown, track).value(share);
    share += 0.3f;
    x += 140;
  }

  Label& left =
      sheet.put<Label>({680, 164}, "", TextStyle{.size = 16, .color = Catalogue::INK, .bold = true});
  TimerText(left).countDownTo(serverTime() + HOUR);

  x = 24;
  // Icons stand 92 apart, each with its amount 34 to the right. The last pair begins at 484, which
  // leaves room for the number lists from 560 on.
  for (auto [icon, amount] : {std::pair{Icon::Coin, "123万"},
                              {Icon::GoldCoin, "680"},
                              {Icon::Anima, "7500"},
                              {Icon::StrengthenStone, "42"},
                              {Icon::BattleSoul, "9001"},
                              {Icon::Prestige, "12"}}) {
    sheet.put(getIcon(icon), x, 194);
    sheet.caption(amount, x + 34, 201);
    x += 92;
  }
  sheet.put(getNumList(300, Icon::Coin), 560, 192);
  // A negative number without an icon, beside a positive one with it.
  sheet.put(getNumList(-35), 690, 196);
}

// Eight rows of 34 need at least 272, more than the 174 that a list is high, so there is something
// to scroll and the bars have a reason to show.
const std::vector<std::string> SOLDIERS = {"轻骑兵", "重骑兵", "弓骑兵", "朴刀兵",
                                           "长枪兵", "巨盾兵", "弓箭兵", "强弩兵"};

template <class Row>
List<Row, std::string>& showList(Catalogue& sheet, float x) {
  // The frame is 180 by 186 and the list lies 6 inside it on all sides, hence 168 by 174. Whoever
  // changes one has to change the other.
  sheet.put(makePicture("img_shanghaidk", PACK), x, 242).size(180, 186);
  auto& list = sheet.put<List<Row, std::string>>({x + 6, 248});
  list.size(168, 174);
  list.data(SOLDIERS);
  // Rows count from 0, so this is the second. The data has to be there first, or there would be
  // nothing to select.
  list.select(1);
  return list;
}

const TourPart controls(5, [](Tour& tour) {
  Catalogue& sheet = openCatalogue(tour, "控件");
  showButtons(sheet);
  showSmallThings(sheet);
  // The frames stand side by side: 24 and 180 make 204, and after a gap of 10 comes the next at
  // 214, then the options at 404. The two lists differ only in their kind of bar.
  showList<SoldierRow>(sheet, 24).thinBar(true);
  showList<SoldierRow>(sheet, 214).fullBar();

  sheet.put(makePicture("img_shanghaidk", PACK), 404, 242).size(180, 186);
  ComboList& options = sheet.put<ComboList>({410, 248});
  options.size(168, 174);
  options.data({"四倍为止", "八倍为止", "十六倍为止", "三十二倍为止"});
  options.select(2);

  sheet.put(makePicture("img_input", PACK), 596, 242).size(180, 34);
  TextInput& name = sheet.put<TextInput>({604, 248}, 164.f, 24.f, TextStyle{.size = 16});
  name.prompt("主公尊姓大名");
  CallOutList& kinds = sheet.put<CallOutList>({596, 284}, 180.f, 104.f, 36.f);
  kinds.dataProvider({"充值问题", "账号问题", "游戏建议", "其他"}, "请选择");
  // The tap opens the list of kinds, so that the picture shows it unfolded; its entries get 300 ms
  // to appear.
  tour.tap(kinds);
  tour.pass(300ms);
  tour.picture("005-controls");
  // The sheet is a pop-up that would otherwise lie over whatever is shown next.
  sheet.remove();
});

}  // namespace
