// Everything that comes up over a screen.

#include "engine/scene/Tween.h"
#include "game/core/Language.h"
#include "game/ui/Alert.h"
#include "game/ui/BattleLoading.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"
#include "game/ui/MiniLoadView.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/SmallPanel.h"
#include "tools/tour/Catalogue.h"

namespace {

const TourPart popUps(6, [](Tour& tour) {
  // The alerts below are opened on this sheet. It stays until the last of them is gone and is then
  // removed by hand.
  Catalogue& sheet = openCatalogue(tour, "弹窗");

  alert(sheet, "是否花费<font color=\"#FFD24A\">50元宝</font>立即完成生产？",
        {.mode = AlertMode::ReConsumeMoney});
  tour.pass(100ms);
  // Sought in the pop-up layer alone, and ticked before the picture so that it shows the mark.
  tour.tap(Tour::the("img_dagoukuang", mainView().popLayer));
  tour.picture("006-alert-spend");
  removeAlert();
  alertLackOfCoins(sheet);
  tour.pass(100ms);
  tour.picture("006-alert-coins");
  removeAlert();
  alert(sheet, lang("home_1"));
  tour.pass(100ms);
  tour.picture("006-alert-notice");
  removeAlert();

  openSmallPanel(lang("exchange_not_enough"));
  tour.picture("006-small-panel");
  tour.tap(Tour::the("btn_ok", mainView().popLayer));

  // This and the battle loading below stay up until they are removed here.
  Node& loading = popUp<MiniLoadView>();
  tour.pass(500ms);
  tour.picture("006-loading");
  loading.remove();
  sheet.remove();

  BattleLoading& ride = mainView().topLayer.add<BattleLoading>();
  // Nothing is being loaded, so the bar is set by hand to three fifths.
  ride.setProgress(0.6f);
  tour.picture("006-battle-loading");
  ride.remove();
});

}  // namespace
