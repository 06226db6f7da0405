#pragma once

#include <set>
#include <vector>

#include "game/core/Model.h"
#include "game/core/OrderedMap.h"
#include "game/hero/HeroVo.h"

struct UpdateUpStarInfo {};  // the server has sent heroes
struct HeroGranted {         // somebody joined whom the player does not know yet
  int heroId;
};
struct PlayUpStarInfoCartoon {  // he has risen
  int heroId;
  int star;
};

// Heroes by quality, as profiles tell them.
struct HeroInfoVo {
  int heroTotal = 0;
  int lanHeroNumber = 0;    // blue
  int ziHeroNumber = 0;     // purple
  int teshuHeroNumber = 0;  // orange and red
};

class HeroModel : public Model {
 public:
  HeroModel();

  // In the order in which they joined.
  const OrderedMap<int, HeroVo>& getHeroList() const { return heroes; }
  const HeroVo* getHeroVo(int id) const { return heroes.find(id); }
  std::vector<const HeroVo*> getUpFormation() const;  // those who stand in the line-up
  std::vector<const HeroVo*> getHeroSort() const;     // those who can rise a star, the strongest purple first
  HeroInfoVo countHeroes() const;
  void sumUpLineUp();  // what the player can do in a fight

  void putHero(const HeroVo& hero) {
    heroes.put(hero.id, hero);
    left.erase(hero.id);
  }
  void removeHeroItem(int id) {  // he has left
    heroes.remove(id);
    left.insert(id);
  }
  void forget(int id) { heroes.remove(id); }  // nobody has told of him, but may still do
  bool hasLeft(int id) const { return left.contains(id); }

 private:
  OrderedMap<int, HeroVo> heroes;
  std::set<int> left;
};

// The row of a hero; ROLE_HERO is whatever figure the player's role wears.
const HeroInfo* getHeroInfo(int id);
HeroInfoVo countHeroes(const std::vector<int>& ids);
