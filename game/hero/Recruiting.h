#pragma once

#include <functional>

#include "engine/Owner.h"
#include "game/hero/RecruitHeroInfo.h"
#include "game/player/UserVo.h"

// What the player does with those who can be recruited, on their list and on their own pages alike.

// A colour of souls that heroes are paid with, and its words in the language table.
struct RecruitSouls {
  int64_t UserVo::*owned;
  const char *name, *price, *lacking;
};
const RecruitSouls* soulsFor(const RecruitHeroInfo& hero);  // null: he cannot be bought

bool canRecruit(const RecruitHeroInfo& hero);  // now: nothing is lacking

// Asks first. Who has been recruited is announced, whatever the player looks at by then.
void recruitHero(const Owner& screen, const RecruitHeroInfo& hero, std::function<void()> recruited = {});
void dismissHero(const Owner& screen, const RecruitHeroInfo& hero);
void callBackHero(const Owner& screen, const RecruitHeroInfo& hero);

// Special heroes are won elsewhere, the others wait for a challenge.
bool isWayOpen(const RecruitHeroInfo& hero);
std::string whyShut(const RecruitHeroInfo& hero);
void openWayTo(const RecruitHeroInfo& hero);  // a special one
