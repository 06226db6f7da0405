// Somebody who only does as he is told. He taps where arrows end, and where none is in sight, the one thing
// that leads on: a story, a reward, the next enemy. So he comes through the first three maps and all
// their lessons, as long as no arrow misses what it means, and none is missing.

#include <set>
#include <stdexcept>

#include "engine/scene/Stage.h"
#include "game/battle/FightModel.h"
#include "game/campaign/InstanceDataMotor.h"
#include "game/core/Language.h"
#include "game/main/NewFunctions.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "tools/tour/Finger.h"
#include "tools/tour/Hint.h"
#include "tools/tour/Tour.h"

namespace {

constexpr int LAST_POINT = 20070;

const UserStorylineVo& progress() { return model<UserModel>().userStorylineVo; }

class Obedient {
 public:
  explicit Obedient(Tour& tour) : tour_(tour) {}

  void comeTo(int point) {
    constexpr int PATIENCE = 300;  // looks and taps: a stronghold can have many lessons
    for (int now = 0, taps = 0; progress().storylineNowPointId != point; ++taps) {
      if (std::exchange(now, progress().storylineNowPointId) != now) taps = 0;
      if (taps > PATIENCE) giveUp("nobody tells how to go on");
      goOn();
    }
  }

 private:
  void goOn() {
    tour_.waitFor("an answer", [] { return !model<Questions>().longestWait(); });
    tour_.breathe();
    const Point anywhere{stage().width() / 2, 60};
    if (isFunctionIntroduced() || isOpen(STORY_DIALOGUE)) return tap(anywhere, "anywhere");
    if (!isPlayerAsked() && followsHint()) return;
    for (const char* button : LEADS_ON)
      if (const Node* node = inReach(button)) return tap(node->bounds(stage()).center(), button);
    constexpr int LOOKING_AROUND = 3;  // before he marches on: an arrow may be about to come
    if (model<FightModel>().isFight() || ++idle_ < LOOKING_AROUND) return;
    const std::string enemy = std::to_string(model<InstanceDataMotor>().currentPointId);
    if (const Node* node = inReach(enemy)) tap(node->bounds(stage()).center(), enemy);
  }

  bool followsHint() {
    constexpr int IN_VAIN = 4;
    const std::optional<Hint> hint = hintInSight();
    if (!hint) return false;
    followed_ = hint->text == told_ ? followed_ + 1 : 0;
    told_ = hint->text;
    if (known_.insert(told_).second) {
      tour_.pass(500ms);  // its screen may still come up
      tour_.picture("107-arrow-" + std::to_string(known_.size()));
      return true;
    }
    if (followed_ == IN_VAIN) giveUp("the arrow misses what it means");
    const bool isToBeCarried = told_.find("按住") != told_.npos;
    isToBeCarried ? carry(hint->tip) : tap(hint->tip, told_);
    return true;
  }

  // What hangs from the finger brings the next arrow.
  void carry(Point from) {
    stage().touch(FINGER, Phase::Began, from);
    tour_.pass(1s);
    stage().touch(FINGER, Phase::Moved, from - Point{1, 0});
    tour_.pass(1s);
    const Point to = hintInSight().value_or(Hint{.tip = from}).tip;
    stage().touch(FINGER, Phase::Moved, to);
    tour_.pass(50ms);
    stage().touch(FINGER, Phase::Ended, to);
    latest_ += "\n  carried: " + told_;
  }

  [[noreturn]] void giveUp(const std::string& why) {
    tour_.picture("107-whoever-obeys-is-lost");
    throw std::runtime_error(why + ", after" + latest_);
  }

  void tap(Point at, const std::string& what) {
    constexpr size_t ENOUGH = 1000;
    idle_ = 0;
    tour_.tapAt(at);
    latest_ += "\n  " + what;
    if (latest_.size() > ENOUGH) latest_.erase(0, latest_.find('\n', latest_.size() - ENOUGH));
  }

  static constexpr int FINGER = 0;

  // Of what lies on top there is only one of these to choose.
  static constexpr const char* LEADS_ON[] = {"btn_quedingbutton",  "btn_lqjlhbutton",
                                             "btn_qwzwbutton",     "btn_quding",
                                             "lb_texing",          "btn_enter",
                                             "btn_ljcz",           "btn_chakan",
                                             "btn_jieguobutton",   "btn_kaishizdbutton",
                                             "btn_attack",         "btn_ok",
                                             "btn_chengzrwbutton", "btn_lingqujianglibutton",
                                             "btn_zhengzhan"};

  Tour& tour_;
  std::set<std::string> known_;  // hints
  std::string told_, latest_;
  int followed_ = 0, idle_ = 0;
};

const TourPart obedient(96, [](Tour& tour) {
  tour.playAs("newcomer");
  Obedient(tour).comeTo(LAST_POINT);
  tour.picture("107-whoever-obeys-arrives");
});

}  // namespace
