// A second evening, some weeks after the first: somebody comes home to a world where others live. He sees
// what they have done, does what he likes best, and goes, by taps alone. Whatever dice and fights bring, he
// goes on.

#include <algorithm>
#include <cstdio>
#include <stdexcept>

#include "engine/controls/Button.h"
#include "engine/scene/Stage.h"
#include "game/arena/ArenaModel.h"
#include "game/escort/DeliveryModel.h"
#include "game/escort/GoldOreModel.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/main/MainIconButtonInfo.h"
#include "game/player/UserModel.h"
#include "game/training/WorldBossModel.h"
#include "game/ui/Modules.h"
#include "tools/tour/Beginner.h"
#include "tools/tour/Finger.h"

namespace {

// Whoever has driven him off his rank last, if he can be challenged; else who stands above him.
int rankToTake() {
  const ArenaModel& arena = model<ArenaModel>();
  std::string winner;
  for (const auto& [time, fight] : arena.logHash)
    if (fight.type == ArenaLogVo::WAS_ATTACKED && fight.outcome() == ArenaLogVo::LOST)
      winner = fight.relatedName;
  int next = 0;
  for (const auto& [rank, rival] : arena.arenaHash) {
    if (rank >= arena.myArenaVo.rank) continue;
    if (rival.userName == winner) return rank;
    next = std::max(next, rank);
  }
  return next;
}

// That of the weakest owner in sight, or null.
Node* cartToRob() {
  Node* best = nullptr;
  int level = 0;
  for (const auto& [owner, cart] : model<DeliveryModel>().carts()) {
    Node* node = inReach(std::to_string(owner));
    if (!node || owner == user().userId || cart.robedtime || (best && cart.userLevel >= level)) continue;
    best = node;
    level = cart.userLevel;
  }
  return best;
}

class Regular {
 public:
  explicit Regular(Tour& tour) : tour_(tour), player_(tour) {}

  const Beginner::Diary& diary() const { return player_.diary(); }

  void spendEvening() {
    answerFriend();
    takePlaceBack();
    waterTree();
    sendCartAndRobOne();
    dig();
    climbLadder();
    strikeBoss();
    throwDie();
    goHome();
  }

 private:
  void answerFriend() {
    enter("btn_haoyou");
    tap("btn_dtbutton");
    await("btn_tybutton");
    picture("somebody-asks");
    tap("btn_tybutton");
  }

  void takePlaceBack() {
    enter("btn_jinji");
    tap("btn_tzjlbutton");
    await("btn_guanbibutton");
    picture("who-has-attacked-him");
    tap("btn_guanbibutton");
    tap(std::to_string(rankToTake()));
    tap("btn_ok");
    fight();
  }

  void waterTree() {
    enter("btn_tongmeng");
    tap("btn_xianShu");
    tap("btn_djggbutton");
  }

  void sendCartAndRobOne() {
    enter("btn_yunbiao");
    tap("btn_ksybbutton");
    tap("btn_kshsbutton");
    chooseVictim();
    tap("btn_quedingbutton");
    fight();
    picture("after-a-robbery");
  }

  // The road may still glide to his own cart, and a tap miss.
  void chooseVictim() {
    constexpr int A_WHILE = 100;  // moments
    int moments = 0;
    waitFor("a cart to rob", [&] {
      if (inReach("btn_quedingbutton")) return true;
      if (moments++ % A_WHILE == 0) player_.tap(cartToRob());
      return false;
    });
  }

  // Where those of his level do. If there is no free hole, he wants the first.
  void dig() {
    constexpr size_t MINE = 2;
    const std::vector<GoldOreVo>& holes = model<GoldOreModel>().holes;
    enter("btn_jinkuang");
    tapOneOf(
        "the mines", [](const Node& node) { return node.name().empty(); }, MINE);
    waitFor("the holes", [&holes] { return !holes.empty() && inReach("btn_kdds0"); });
    picture("a-mine-of-many");
    const auto free = std::ranges::find(holes, 0, &GoldOreVo::heroId);
    const bool isFree = free != holes.end();
    tap("btn_kdds" + std::to_string(isFree ? free - holes.begin() : 0));
    tap("btn_zlbutton");
    if (!isFree) fight();
  }

  // A level of it, as long as he wins.
  void climbLadder() {
    constexpr int POINTS = 3;
    enter("btn_xunlian");
    tapOneOf("the levels", [](const Node& node) { return node.name().empty(); });
    const int defeats = diary().defeats;
    for (int point = 0; point < POINTS && diary().defeats == defeats; ++point) {
      tapOneOf("opponents", [](Node& node) { return node.find("mark") != nullptr; });
      fight();
    }
    picture("as-far-as-he-climbs");
  }

  // Who is there from the start of a new world, until he is driven off.
  void strikeBoss() {
    enter("btn_taofalvbu");
    await("btn_kstzbutton");
    if (model<WorldBossModel>().attemptsNow() > 0) {
      tap("btn_kstzbutton");
      fight();
    }
  }

  void throwDie() {
    const XiaoYaoYouModel& board = model<XiaoYaoYouModel>();
    enter("btn_xyybutton");
    await("btn_dice");
    const int start = board.nowPoint;
    tap("btn_dice");
    waitFor("the end of his way", [&] { return board.nowPoint != start; });
    for (int moment = 0; moment < 4; ++moment) player_.wait();  // until he sees what is there
    picture("where-the-die-leads");
    if (inReach("btn_kaishizdbutton")) fight();
  }

  // ---- How he finds his way

  static constexpr int PATIENCE = 1000;  // moments: ten seconds at least

  // Reads what comes up meanwhile.
  template <class Condition>
  void waitFor(const std::string& what, const Condition& isThere) {
    for (int moments = 0; player_.reads() || !isThere(); ++moments) {
      if (moments == PATIENCE) {
        picture("stuck");
        throw std::runtime_error("he waits in vain for " + what + ":" + player_.latestTaps());
      }
      player_.wait();
    }
  }

  void await(const std::string& element) {
    waitFor(element, [&element] {
      const Node* node = inReach(element);
      const auto* button = dynamic_cast<const Button*>(node);
      return node && (!button || button->enabled());
    });
  }

  void tap(const std::string& element) {
    await(element);
    player_.tap(element);
  }

  // From the left.
  template <class Wanted>
  void tapOneOf(const std::string& what, const Wanted& isWanted, size_t place = 0) {
    std::vector<Node*> found;
    waitFor(what, [&] {
      found = allInReach();
      std::erase_if(found, [&isWanted](Node* node) { return !isWanted(*node); });
      return found.size() > place;
    });
    std::ranges::sort(found, {}, [](const Node* node) { return node->bounds(stage()).x; });
    player_.tap(found[place]);
  }

  // There is none when somebody else was faster.
  void fight() {
    int moments = 0;
    waitFor("a fight", [&] {
      player_.tap("btn_kaishizdbutton");
      return isOpen(BATTLE) || ++moments == PATIENCE / 2;
    });
    waitFor("its end", [this] {
      if (isOpen(BATTLE)) player_.tap(wayOut());
      return !isOpen(BATTLE);
    });
  }

  void goHome() {
    waitFor("the way home", [this] {
      if (!isHome()) player_.tap(wayHome());
      return isHome();
    });
  }

  void enter(const std::string& button) {
    goHome();
    const bool isInHelper = getMainIconButtonInfoByButtonName(button)->row > 0;
    if (isInHelper || !inReach(button)) tap(isInHelper ? "btn_helper" : "btn_open");
    tap(button);
  }

  void picture(const std::string& name) { tour_.picture("220-" + name); }

  Tour& tour_;
  Beginner player_;
};

// How it went, for the end of the tour.
struct Figures {
  Beginner::Diary diary;
  int64_t coins = 0, prestige = 0;
  int places = 0;  // in the arena
} figures;

const TourPart evening(78, [](Tour& tour) {
  tour.playAs("regular");
  const UserVo before = user();
  Regular player(tour);
  player.spendEvening();
  figures = {player.diary(), user().coin - before.coin, user().prestige - before.prestige,
             before.arenaRank - user().arenaRank};
});

const TourPart beside(96, [](Tour&) {  // those of the first
  tell("The second evening", {}, figures.diary);
  std::printf("It brought %lld coins, %lld prestige and %d places in the arena\n",
              static_cast<long long>(figures.coins), static_cast<long long>(figures.prestige),
              figures.places);
});

}  // namespace
