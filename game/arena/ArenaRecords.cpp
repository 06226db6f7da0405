/*
 * Lists the player's arena fights, the latest first, with their age, their result for him and a
 * button to watch each. openRecords() marks the attacks as seen and opens ArenaRecordView, which
 * copies the log from ArenaModel and gives its rows a function to call with their report. A fight
 * that comes in while the panel is open is not added to it.
 */
#include "engine/controls/List.h"
#include "engine/platform/Time.h"
#include "game/arena/ArenaPanels.h"
#include "game/battle/FightModel.h"
#include "game/campaign/WatchReport.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/player/UserModel.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"

namespace {

std::string ageOf(const ArenaLogVo& log) {
  // Held at 0 in case the stamp lies ahead of the clock here.
  const int64_t age = std::max<int64_t>(0, serverTime() - log.createTime);
  // Takes the largest unit that fits and rounds down: 26 hours are 1 day, 59 minutes and 59
  // seconds are 59 minutes, and less than a minute is 0 minutes.
  const auto [unit, word] = age >= DAY    ? std::pair(DAY, "arenaRecord_day")
                            : age >= HOUR ? std::pair(HOUR, "arenaRecord_hour")
                                          : std::pair(MINUTE, "arenaRecord_minuter");
  return lang("arenaRecord_time") + std::to_string(age / unit) + lang(word);
}

class ArenaRecordItemView : public View {
  static constexpr auto UI_NAME = "UIArenaRecordItem";
  ELEMENT(Node, img_sheng);
  ELEMENT(Node, img_bai);
  ELEMENT(Node, img_ping);
  ELEMENT(Label, lb_leftPeople);
  ELEMENT(Label, lb_rightPeople);
  ELEMENT(Label, lb_time);
  ELEMENT(Label, lb_result);
  ELEMENT(Button, btn_guanzhanbutton);

 public:
  explicit ArenaRecordItemView(std::function<void(int64_t report)> watch) : View(UI_NAME) {
    // Reads the number at the tap, so it is the report of the fight that show() put in last.
    btn_guanzhanbutton.onTap([this, watch = std::move(watch)] { watch(reportId_); });
  }
  void show(const ArenaLogVo& log) {
    img_sheng.visible(log.outcome() == ArenaLogVo::WON);
    img_bai.visible(log.outcome() == ArenaLogVo::LOST);
    img_ping.visible(log.outcome() == ArenaLogVo::DRAW);
    std::string challenger = user().name, other = log.relatedName;
    // The left name is the attacker's, so the two change places if the player was attacked.
    if (log.type != ArenaLogVo::ATTACKED) std::swap(challenger, other);
    lb_leftPeople.text(challenger);
    // The result is the attacker's as well and needs no turning for the names: 2 dims the left
    // one, 1 the right one, a draw neither.
    lb_leftPeople.color(log.result == 2 ? BEATEN : UNBEATEN);
    lb_rightPeople.text(other);
    lb_rightPeople.color(log.result == 1 ? BEATEN : UNBEATEN);
    lb_time.text(ageOf(log));
    lb_result.markup(log.change());
    reportId_ = log.reportID;
  }

 private:
  // The stamp is the player's, the names tell of both.
  static constexpr Color UNBEATEN = 0xFFE9A8, BEATEN = 0x9C948C;

  int64_t reportId_ = 0;
};

class ArenaRecordView : public View {
  static constexpr auto UI_NAME = "UIArenaRecord";
  ELEMENT(Button, btn_guanbibutton);
  ELEMENT(Node, con_1);

 public:
  ArenaRecordView() : View(UI_NAME) {
    std::vector<ArenaLogVo> latestFirst;
    // The hash runs from oldest to latest, and putting each fight in front turns that round.
    for (const auto& [time, log] : model<ArenaModel>().logHash) latestFirst.insert(latestFirst.begin(), log);
    auto& list = con_1.add<List<ArenaRecordItemView, ArenaLogVo>>(
        [this] { return std::make_unique<ArenaRecordItemView>([this](int64_t report) { watch(report); }); });
    list.size(con_1.size());
    list.thinBar();
    list.data(std::move(latestFirst));
    on<BattleBegins>([this](auto&) { remove(); });
    btn_guanbibutton.onTap([this] { remove(); });
  }

 private:
  void watch(int64_t report) { watchReport(*this, {std::to_string(report)}); }
};

}  // namespace

void openRecords(const Owner& scene) {
  model<ArenaModel>().noticeAttacks();
  closeWith(popUp<ArenaRecordView>(), scene);
}
