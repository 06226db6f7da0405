#pragma once

#include <string>

struct HeroInfo;
struct HeroVo;
struct FormationVo;

// What a tip tells of somebody who stands in a line-up.
struct FormationTipsVo {
  std::string name;
  std::string headImageRes;
  int level = 0;
  int quality = 0;
  int star = 0;           // an enemy has none
  int bingLi = 0;         // troops
  std::string bingZhong;  // their kind, its speciality and description
  std::string bingZhongIde;
  std::string bingZhongDes;
  std::string gongjiDes;  // plain attack
  std::string zhanJi;     // skill
  std::string zhanJiDes;
  std::string rage;  // the anger that the skill needs
  int nuQi = 0;      // anger at the start
};

// The role is whatever figure its lead skill makes it: the saved one, or one that is being tried.
FormationTipsVo getHeroTips(const HeroVo& hero);
FormationTipsVo getHeroTips(const HeroVo& hero, int leadSkill);
const HeroInfo* figureOfRole(int leadSkill);

FormationTipsVo getEnemyTips(const FormationVo& enemy, int level);
