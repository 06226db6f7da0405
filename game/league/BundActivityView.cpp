/*
 * Shows the league's flag, level and experience, and opens four other modules from its buttons.
 * The constructor places the pictures, wires the buttons and then calls refresh(), which reads
 * everything anew from BundModel. Nothing here listens for changes, so whoever holds the view must
 * call refresh() after one.
 */
#include "game/league/BundActivityView.h"

#include "game/core/Language.h"
#include "game/league/BundLevelExpInfo.h"
#include "game/league/BundModel.h"
#include "game/ui/Modules.h"

BundActivityView::BundActivityView() : View(UI_NAME) {
  constexpr Size ICON{52, 52};
  for (const auto& [place, file] : {std::pair(&con_choujiang, "TongMengChongJiang.png"),
                                    {&con_xianShu, "TongMengJiaoGuan.png"},
                                    {&con_juanxian, "TongMengJuanXian.png"},
                                    {&con_tongmengzhan, "TongMengZhan.png"}})
    place->add<DisplayImageLoader>(file, ICON);
  btn_choujiang.onTap([] { open(BIG_DIAL); });
  btn_xianShu.onTap([] { open(OPEN_BUND_WATER); });
  btn_juanxian.onTap([] { open(BUND_DONATE); });
  btn_tongmengzhan.onTap([] { open(BUND_BATTLE); });
  refresh();
}

void BundActivityView::refresh() {
  const MyBundInfoVo& league = model<BundModel>().bundInfo;
  const BundLevelExpInfo* level = table<BundLevelExpInfo>().find(league.level);
  qizhi_.load(flagPicture(league.flag));
  lb_level.text(std::to_string(league.level) + lang("bund_ccc19"));
  // A level without a row in the table leaves a null pointer, and the bar then gets 0 as its goal.
  expBar_.setExp(league.exp, level ? level->exp : 0);
}
