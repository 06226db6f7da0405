#pragma once

#include "tools/march/SilentClient.h"

// The diligent one does each day what the game offers for nothing, and spends all that he gets on the heroes
// who fight. The careless one leaves his bag shut, and has those in front who are easily hurt. So does the
// reminded one until he is beaten; from then on he cares for his army, though not for his city.
enum class Habit { Diligent, Careless, Reminded };

// Somebody who plays by simple rules.
class Lord : public SilentClient {
 public:
  explicit Lord(Habit habit) : habit_(habit) {}

  void visit();    // comes back: takes what has gathered, and starts more of it
  void prepare();  // for a battle: with all that he can pay for now
  void rest();     // leaves until the next morning or evening
  void win(int battleType, int point);
  void lose() { caresForArmy_ |= habit_ == Habit::Reminded; }

 private:
  // Awards and yields
  void takeAwards();
  void workInCity();
  void searchForNothing();
  void trainSouls();

  // What he spends them on
  void rise();
  void exchangeSouls();
  void hire();
  void lineUp();
  void dress();
  void strengthen();
  void awakeMagicWeapons();
  void trainHeroes();
  void study();
  void dig();
  void forgeSouls();
  void lightStars();
  void shop();
  void buyTalismans();

  std::vector<int> seated() const;  // heroes, the role among them
  bool has(std::string_view button) const;

  const Habit habit_;
  bool caresForArmy_ = habit_ == Habit::Diligent;
};
