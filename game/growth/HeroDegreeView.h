#pragma once

#include "game/ui/View.h"

struct HeroDegree;

// The four quests that take a special hero to a higher form, one after the other. The first asks for another
// hero, the others are paid.
class HeroDegreeView : public View {
 public:
  explicit HeroDegreeView(int heroId);
  static bool isThere(int heroId);  // whether there is such a panel for him

 private:
  explicit HeroDegreeView(const HeroDegree& degree);

  void refresh();
  void passNext();
  void handOver(int cost, std::string_view question);
  void pay(int64_t owned, int cost, std::string_view question, int gold);
  std::function<void()> asks(bool forGold);
  Node& place(size_t quest);

  const HeroDegree& degree_;
  Button &btn_ljwchbutton, &btn_ljwcbutton;  // the latter costs gold
};
