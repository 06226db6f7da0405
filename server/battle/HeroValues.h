#pragma once

// What a hero can do. All that he wears and has learnt adds to it, in the same terms.
struct HeroValues {
  int force = 0, command = 0, intelligence = 0;
  int attack = 0, defence = 0, magic = 0, troops = 0;
  int initiative = 0;  // of his side, when it is decided who begins
  int anger = 0;       // at the start
  int heroic = 0, tenacity = 0;

  // In percent of the sum of all the rest.
  int moreAttack = 0, moreDefence = 0, moreMagic = 0, moreTroops = 0;

  // Shares: 0.05 is 5 %.
  double hit = 0, dodge = 0, block = 0, crit = 0, noCrit = 0;
  double firstStrike = 0;  // that he is quicker than who attacks him
  double moreHarm = 0;     // that he does
  double skillHarm = 0;    // likewise, with his skill only
  double lessHarm = 0;     // that he suffers

  // Of a magic weapon, in percent.
  int lastStand = 0;    // more harm with few soldiers left
  int finishing = 0;    // more harm to whoever has few left
  int killing = 0;      // the chance that such a one falls at once
  int lastSoldier = 0;  // the chance to survive a deadly blow
  int sacrifice = 0;    // of their soldiers that all others get back when he falls
  int steadiness = 0;   // less harm until he has acted

  HeroValues& operator+=(const HeroValues& other) {
    constexpr int HeroValues::*AMOUNTS[] = {
        &HeroValues::force,       &HeroValues::command,   &HeroValues::intelligence, &HeroValues::attack,
        &HeroValues::defence,     &HeroValues::magic,     &HeroValues::troops,       &HeroValues::initiative,
        &HeroValues::anger,       &HeroValues::heroic,    &HeroValues::tenacity,     &HeroValues::moreAttack,
        &HeroValues::moreDefence, &HeroValues::moreMagic, &HeroValues::moreTroops,   &HeroValues::lastStand,
        &HeroValues::finishing,   &HeroValues::killing,   &HeroValues::lastSoldier,  &HeroValues::sacrifice,
        &HeroValues::steadiness};
    constexpr double HeroValues::*SHARES[] = {
        &HeroValues::hit,      &HeroValues::dodge,     &HeroValues::block,
        &HeroValues::crit,     &HeroValues::noCrit,    &HeroValues::firstStrike,
        &HeroValues::moreHarm, &HeroValues::skillHarm, &HeroValues::lessHarm};
    for (const auto amount : AMOUNTS) this->*amount += other.*amount;
    for (const auto share : SHARES) this->*share += other.*share;
    return *this;
  }
};

inline int powerOf(const HeroValues& values) {
  return values.attack + values.defence + values.magic + values.troops / 4;
}
