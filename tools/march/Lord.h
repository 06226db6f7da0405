#pragma once

#include <string_view>

#include "tools/march/SilentClient.h"

// The diligent one does each day what the game offers for nothing, and spends all that he gets on the heroes
// who fight. The careless one leaves his bag shut, and has those in front who are easily hurt. So does the
// reminded one until he is beaten; from then on he cares for his army, though not for his city.
enum class Manner { Diligent, Careless, Reminded };

// The troops that he likes best, in front and behind: words of CorpsInfo::type. Who has no taste leads
// whoever is strongest today.
struct Taste {
  std::string_view front, back;
  bool isLate = false;  // he learns a formation when others know the next one
  int whims = 0;        // another number, and others catch his eye as time goes by
};

// Somebody who plays by simple rules.
class Lord : public SilentClient {
 public:
  explicit Lord(Manner manner, const Taste& taste = {}, int neighbours = 0)
      : SilentClient(neighbours), manner_(manner), taste_(taste) {}

  void visit();    // comes back: takes what has gathered, and starts more of it
  void prepare();  // for a battle: with all that he can pay for now
  void rest();     // leaves until the next morning or evening
  void win(int battleType, int point);
  bool has(std::string_view button) const;  // of the main screen, by the campaign
  bool canSpare(int coins) const;
  void lose() { caresForArmy_ |= manner_ == Manner::Reminded; }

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
  void setGems(int hero);
  int talismanOf(int hero) const;  // its row; 0: none

  // Whom he leads, whatever they wear
  std::vector<int> strongest(size_t most) const;
  std::vector<int> favourites(size_t most) const;
  double whim(int hero) const;
  const SavedLineUp& formation() const;
  int leadSkill() const;

  std::vector<int> seated() const;  // heroes, the role among them

  const Manner manner_;
  const Taste taste_;
  bool caresForArmy_ = manner_ == Manner::Diligent;
};
