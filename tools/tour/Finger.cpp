#include "tools/tour/Finger.h"

#include <algorithm>
#include <stdexcept>
#include <string>

#include "engine/controls/AnyList.h"
#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"
#include "engine/scene/Stage.h"
#include "game/main/MainButtons.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

// In the order in which a player thinks of them. Nobody spends anything on his way out.
constexpr std::string_view WAYS_OUT[] = {"btn_quxiaobutton1",  // stays in the game
                                         "btn_chonglbutton",  // connects again; its neighbour leaves the game
                                         "btn_quxiaobutton",  "btn_cancel",       "btn_close",
                                         "btn_chabutton",     "btn_guanbibutton", "btn_ok",
                                         "btn_quedingbutton", "btn_jieguobutton", "btn_woyaobianq",
                                         "btn_back",          "btn_fanhui",       "btn_denglu",
                                         "btn_jinru",         "btn_go",           "btn_enter"};

bool isRow(const Node& node) {
  for (Node* above = node.parent(); above; above = above->parent())
    if (auto* list = dynamic_cast<AnyList*>(above)) return &list->content() == node.parent();
  return false;
}

bool answersTaps(const Node& node) {
  if (auto* button = dynamic_cast<const Button*>(&node)) return button->enabled();
  if (isRow(node) || dynamic_cast<const TextInput*>(&node)) return true;
  return !node.cursor().empty() && !(node.parent() && !node.parent()->cursor().empty());
}

// The topmost first.
template <class Wanted>
void collect(Node& from, const Wanted& isWanted, std::vector<Node*>& found) {
  if (!from.visible()) return;
  for (int i = from.children() - 1; i >= 0; --i) collect(from.child(i), isWanted, found);
  if (isWanted(from)) found.push_back(&from);
}

template <class Wanted>
std::vector<Node*> collect(const Wanted& isWanted) {
  std::vector<Node*> found;
  for (Node* layer : std::initializer_list<Node*>{&stage().system(), &stage()})
    collect(*layer, isWanted, found);
  return found;
}

}  // namespace

std::vector<Node*> allInReach() {
  return collect([](const Node& node) { return answersTaps(node) && isInReach(node); });
}

Node* inReach(std::string_view element) {
  const auto found = collect([&](const Node& node) { return node.name() == element && isInReach(node); });
  return found.empty() ? nullptr : found.front();
}

Node* wayOut() {
  for (std::string_view name : WAYS_OUT)
    if (Node* button = inReach(name)) return button;
  return nullptr;
}

bool isHome() {
  const bool isThere = isOpen(HOME) || (isOpen(STORYLINE) && !isButtonOpen("btn_home"));
  return isThere && inReach("btn_open") && !wayOut();
}

Node* wayHome() {
  if (Node* out = wayOut()) return out;
  Node* home = inReach("btn_home");
  return home ? home : inReach("btn_open");  // the corner, which may hide it
}

void goHome(Tour& tour) {
  constexpr int PATIENCE = 400;  // taps, two a second: a fight against Lü Bu lasts for minutes
  for (int taps = 0; taps < PATIENCE; ++taps) {
    tour.breathe();
    if (isHome()) return;
    if (Node* way = wayHome()) {
      tour.tap(*way);
    } else {  // a story, an award that shines: a tap anywhere leads on
      tour.tapAt({stage().width() / 2, stage().height() / 2});
    }
  }
  throw std::runtime_error("no way home was found");
}
