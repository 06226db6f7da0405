#pragma once

#include <set>
#include <string>
#include <vector>

#include "game/battle/BattleVo.h"
#include "tools/tour/Tour.h"

// Somebody who plays the game for the first time. He does what lies on top, follows what points and shines,
// and looks after his army when nothing calls him. All that he changes, he changes by taps; what he asks of
// the models is what the screens show him.
class Beginner : public Owner {
 public:
  struct Diary {
    int taps = 0, battles = 0, defeats = 0;
    int hardBattles = 0;                    // that have cost more than a third of his soldiers
    int skills = 0;                         // that his heroes have used
    double armies = 0;                      // that he has lost in all battles together
    milliseconds time{0};                   // as it passes for a player, who reads and thinks
    std::optional<milliseconds> firstBlow;  // until somebody was hurt
  };

  explicit Beginner(Tour& tour);

  void act();  // the next thing that comes to his mind

  // For somebody who knows what he wants. As act() does them, they take a player's time.
  bool reads();  // what is new on the screen; false: nothing is
  void wait();   // a moment
  bool tap(Node* node);
  bool tap(std::string_view element);  // false: it is not in reach
  void tapAt(Point at, std::string what);

  const Diary& diary() const { return diary_; }
  std::string latestTaps() const;

 private:
  using Habit = bool (Beginner::*)();  // false: nothing of that kind is to do
  static const std::vector<Habit> HABITS;

  void countLosses(const BattleResList& fight);

  // ---- What lies over everything else
  bool watches();
  bool hearsStory();
  bool answersQuestion();
  bool harvests();
  bool followsHint();
  bool takesWhatHeIsGiven();

  // ---- What there is to do on the screen that is open
  bool linesUp();
  bool doesChores();
  bool strengthens();
  bool tapInList(Node& screen, Point place, const char* what);
  bool holdsUpgrade();
  bool hires();
  bool leaves();

  // ---- Where to go from the city and the map
  bool followsMark();
  bool caresForArmy();
  bool marches();

  void pass(milliseconds time);
  bool isNew(const std::string& idea) { return tried_.insert(idea).second; }

  Tour& tour_;
  Diary diary_;
  std::vector<std::string> taps_;
  std::set<std::string> read_;    // texts
  std::set<std::string> tried_;   // since the last battle
  std::set<std::string> inVain_;  // marks that have led to nothing
  std::string hint_;
  int followed_ = 0;  // times, in vain
  int idle_ = 0;      // moments without anything to do
};

double minutes(milliseconds time);

// What he has done between two looks at his diary.
void tell(const std::string& what, const Beginner::Diary& from, const Beginner::Diary& to);
