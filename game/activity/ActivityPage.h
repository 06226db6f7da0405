#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/award/AwardStep.h"

// A page of the activity centre. It registers itself, and is listed while its activity is open to the player:
//
//   std::vector<AwardStep> steps() { … }
//   const ShowsActivity levelGifts({.id = Activity::LevelGifts,
//                                   .title = "img_djlbzi",
//                                   .layout = "UIExcitingActiveLevel",
//                                   .steps = steps});
//
// Its layout is 578 × 376 and has its title, perhaps a figure, and con_1 for the rows. They always show what
// the models hold, and the page is marked while one of them has a button.
struct ActivityPage {
  int id;             // Activity::…
  const char* title;  // its name on the button, of UIResExcitingActivityMain
  const char* layout;
  std::vector<AwardStep> (*steps)() = nullptr;
  const char* row = "UIAwardStep";            // the layout of each
  std::unique_ptr<Node> (*make)() = nullptr;  // a page that shows more than rows: newView<…>
  // What layouts of others have in place of its rows, as "btn_get" for btn_get1, btn_get2 …: it is left out.
  std::vector<std::string_view> replaces = {};
};

struct ShowsActivity {
  explicit ShowsActivity(const ActivityPage& page);
};

template <class View>
std::unique_ptr<Node> newView() {
  return std::make_unique<View>();
}

const ActivityPage* pageOf(int activeID);                  // null: there is none
std::unique_ptr<Node> makePage(const ActivityPage& page);  // when its layout is loaded

// Calls it now, and whenever something may have changed that activities ask for or tell.
void followActivities(Node& follower, std::function<void()> refresh);

// What stands in a row of the activities' table for each step: a number that it asks for, and its award.
struct ActivityGoal {
  int asked = 0, award = 0;
};
std::vector<ActivityGoal> goalsOf(const char* row);

// For the awards that are handed out in their order, each to whoever has reached its number.
std::vector<AwardStep> stepsInOrder(int activity, const char* row, int reached,
                                    const std::function<std::string(int step, int asked)>& task);

// What the button of a step does.
std::function<void()> takes(int activity, std::vector<int> which);
