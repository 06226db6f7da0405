// Where people stand on maps, and where what they say ends.

#include <cmath>
#include <pugixml.hpp>

#include "engine/platform/Files.h"
#include "game/escort/GoldOrePosition.h"
#include "tests/content/Rules.h"
#include "tests/content/Tables.h"

namespace {

using Complain = Tables::Complain;

// So high above a point ends what is said there.
int mouthOf(int height) { return height ? 60 + 30 * height : 120; }

// What somebody says ends over his own head, and not on another's.
void checkCalls(Tables& tables, const char* chapters, const char* nodes) {
  constexpr int HALF_FIGURE = 34, HEAD = 74, FEET = 18;
  struct Speaker {
    int x, y, mouth;
  };
  std::map<int, Speaker> speakers;
  Sheet& points = tables.sheet(nodes);
  std::size_t line = 0;
  tables.each(nodes, "position", [&](Cell cell, const Complain&) {
    const auto [x, y] = std::array<int, 2>(cell);
    const int mouth = mouthOf(points.cell(line, "height"));
    speakers[Cell(points.key(line++))] = {x, y, y - mouth};
  });
  tables.each(chapters, "allPoint", [&](Cell cell, const Complain& complain) {
    const std::vector<int> all = cell;
    for (const int one : all)
      for (const int other : all) {
        const Speaker &speaks = speakers[one], &stands = speakers[other];
        if (one != other && std::abs(speaks.x - stands.x) <= HALF_FIGURE && speaks.mouth > stands.y - HEAD &&
            speaks.mouth < stands.y + FEET)
          complain(std::to_string(one) + " speaks over " + std::to_string(other));
      }
  });
}

// Along the top of the storyline's maps lie the player's wealth and the day's offers, and the lower left
// corner has the chat's button.
void checkStorylineMaps(Tables& tables) {
  constexpr int PANELS = 104, BUBBLE_HEIGHT = 66, BUTTON_RIGHT = 96, BUTTON_TOP = 812, HALF_FIGURE = 34;
  std::size_t line = 0;
  tables.each("storylineNode", "position", [&](Cell cell, const Complain& complain) {
    const int mouth = mouthOf(tables.sheet("storylineNode").cell(line++, "height"));
    const auto [x, y] = std::array<int, 2>(cell);
    if (y - mouth - BUBBLE_HEIGHT < PANELS) complain("speaks behind the main screen");
    if (x - HALF_FIGURE < BUTTON_RIGHT && y > BUTTON_TOP) complain("stands behind the chat's button");
  });
}

// The screen shows the same part of a challenge map all the time. Whoever stands there is to be seen in it,
// beside the others and above the buttons at its foot, and what he says too, below the bar at its top.
void checkChallengeMaps(Tables& tables) {
  constexpr int LEFT = 200, RIGHT = 914, TOP = 60, BAR = 50, BUTTONS = 422;
  constexpr int HALF_FIGURE = 34, BUBBLE_HEIGHT = 74, APART = 90;
  std::map<int, std::array<int, 2>> others;
  Sheet& points = tables.sheet("challengeNode");
  std::size_t line = 0;
  tables.each("challengeNode", "position", [&](Cell cell, const Complain& complain) {
    const auto [x, y] = std::array<int, 2>(cell);
    const int mouth = mouthOf(points.cell(line, "height"));
    if (x - HALF_FIGURE < LEFT || x + HALF_FIGURE > RIGHT || y > BUTTONS) complain("is out of sight");
    if (y - mouth - BUBBLE_HEIGHT < TOP + BAR) complain("speaks out of sight");
    others[Cell(points.key(line++))] = {x, y};
  });
  tables.each("challengeChapter", "allPoint", [&](Cell cell, const Complain& complain) {
    const std::vector<int> all = cell;
    for (const int one : all)
      for (const int other : all) {
        const auto [x, y] = others[one];
        if (one < other && std::hypot(x - others[other][0], y - others[other][1]) < APART)
          complain(std::to_string(one) + " stands in the way of " + std::to_string(other));
      }
  });
}

// All holes of a gold mine are seen at once, each with its holder's name below it: apart from each other, and
// from what else lies on the screen.
void checkGoldMines(Tables& tables) {
  struct Box {
    float left, top, right, bottom;
    bool meets(const Box& other) const {
      return left < other.right && other.left < right && top < other.bottom && other.top < bottom;
    }
  };
  constexpr Box SCREEN{0, 0, 800, 450};
  constexpr Box BAR{0, 0, 800, 46}, NAME{80, 50, 160, 78}, NEWS{8, 400, 140, 446};
  constexpr Box WAYS_OUT{711, 168, 800, 450};  // to the campaign, the board and the city, above their corner
  constexpr Box TAKEN[] = {BAR, NAME, NEWS, WAYS_OUT};
  pugi::xml_document looks;
  looks.load_string(readFile("ui/UIGoldOreTitle.xml").value_or("").c_str());
  std::size_t line = 0;
  tables.each("goldmine", "count", [&](Cell count, const Complain& complain) {
    constexpr float PLATE = 140, BELOW = 22, BELOW_LARGEST = 8;
    const std::string button = "btn_" + std::to_string(line) + "jibutton";
    const auto look = looks.first_child().first_child().find_child_by_attribute("name", button.c_str());
    const float width = look.attribute("width").as_float(), height = look.attribute("height").as_float();
    const std::vector<Point>& places = GoldOrePosition::POINT.at(line);
    if (std::ssize(places) != int(count)) complain("has other holes");
    std::vector<Box> holes;
    for (const auto& [x, y] : places) {
      const float overhang = std::max(0.f, (width - PLATE) / 2);
      const Box hole{x - overhang, y, x + PLATE + overhang, y + height + (line ? BELOW : BELOW_LARGEST)};
      const std::string name = "hole " + std::to_string(holes.size());
      if (hole.left < SCREEN.left || hole.right > SCREEN.right || hole.bottom > SCREEN.bottom)
        complain(name + " is out of sight");
      for (const Box& taken : TAKEN)
        if (hole.meets(taken)) complain(name + " lies behind the screen's own");
      for (const Box& other : holes)
        if (hole.meets(other)) complain(name + " covers another");
      holes.push_back(hole);
    }
    ++line;
  });
}

}  // namespace

void checkPlaces(Tables& tables) {
  checkStorylineMaps(tables);
  checkChallengeMaps(tables);
  checkCalls(tables, "storylineChapter", "storylineNode");
  checkCalls(tables, "challengeChapter", "challengeNode");
  checkGoldMines(tables);
}
