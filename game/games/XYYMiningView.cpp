// The player gathers something on the board. He can look around meanwhile, but throws no dice.

#include "engine/scene/Sequence.h"
#include "game/award/AwardItemInfo.h"
#include "game/core/Countdowns.h"
#include "game/core/Format.h"
#include "game/core/ServerTime.h"
#include "game/games/XYYPopUps.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/net/Questions.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"
#include "proto/Ask.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"

namespace {

struct EndWait {
  auto message() const { return request(Ask::BoardGame, {BoardAction::WaitIsOver}); }
  bool isAnswer(const msg::MyZillionaireResMsg&) const { return true; }
};

class XYYMiningView : public View {
  static constexpr auto UI_NAME = "UIXYYMining";
  ELEMENT(Node, img_evenType4);
  ELEMENT(Node, img_evenType9);
  ELEMENT(Node, img_evenType10);
  ELEMENT(Node, img_evenType11);
  ELEMENT(Label, lb_award);
  ELEMENT(Label, lb_txtTime);

 public:
  XYYMiningView() : View(UI_NAME) {
    const XYYEvenInfo* event = game_.eventHere();
    const int kind = event ? event->type : 0;
    const std::string picture = "img_evenType" + std::to_string(kind);
    for (Node* each : {&img_evenType4, &img_evenType9, &img_evenType10, &img_evenType11})
      each->visible(each->name() == picture);
    const auto [award, amount] = harvestAt(kind);
    if (const auto* info = hasOurRules() ? table<AwardItemInfo>().find(award) : nullptr)
      lb_award.text(info->awardName + " ×" + std::to_string(amount));
    play(*this, gather());
  }

 private:
  // The server's clock may be a little behind. Over a broken connection it tells anew how long it takes.
  Sequence gather() {
    while (game_.timeWait > 0) {
      co_await countDown();
      const Ending how = co_await answered(EndWait());
      if (how == Ending::Refused) co_await pause(1s);
      if (how == Ending::Lost) co_await heard<XYYEnter>();
      if (how == Ending::Late) game_.timeWait = 0;  // not every server has something to say to it
    }
    remove();
  }

  Sequence countDown() {
    while (serverTime() < game_.timeWait) {
      lb_txtTime.text(getTimeStrFromSecond((game_.timeWait - serverTime() + 999) / 1000));
      co_await heard<TimeUpdate>();
    }
    lb_txtTime.text("");
  }

  XiaoYaoYouModel& game_ = model<XiaoYaoYouModel>();
};

const ModuleSpec xyyMining = module<XYYMiningView>(XYY_MINING, {.layouts = {"UIXYYMining"}, .modal = false});

}  // namespace
