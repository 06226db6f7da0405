#pragma once

#include "game/core/Table.h"

// The animation of a skill: up to three clips, at the attacker (one), on the side it works on (two) and on
// those who are struck (three, the "atted" columns). Positions are x, y for the player's side and for the
// enemy's. Directions: 0 one place for both (effect one has two), 1 a place for each side, 2 it has a front
// and is turned around for the enemy's side, 3 a clip of its own for each side, with two names.
struct EffectInfo : Row {
  static constexpr auto TABLE = "effectInfo";
  int id = column("ID");

  Listed<std::string> attEffectOneName = column("attEffectOneName");
  std::array<int, 2> imgSizeOne = column("imgSizeOne");
  int attEffectOneFrame = column("attEffectOneFrame");  // of the attack action
  std::array<int, 4> attPositionOne = column("attPositionOne");
  double imgAlphaOne = column("imgAlphaOne");
  int effectOneDir = column("effectOneDir");

  Listed<std::string> attEffectTwoName = column("attEffectTwoName");
  std::array<int, 2> imgSizeTwo = column("imgSizeTwo");
  int attEffectTwoFrame = column("attEffectTwoFrame");  // of the attack action; starts the hit clock
  std::array<int, 4> attPositionTwo = column("attPositionTwo");
  double imgAlphaTwo = column("imgAlphaTwo");
  int effectTwoDir = column("effectTwoDir");
  int attEffectTwoLayer = column("attEffectTwoLayer");  // 1 above the figures, else below
  // 1 every seat, 2 the row's, 4 the side's centre, 5 the target, who alone is struck; else one for all.
  int attEffectTwoType = column("attEffectTwoType");
  int attEffectTwoplayOrder = column("attEffectTwoplayOrder");

  Listed<std::string> attedEffectName = column("attedEffectName");
  std::array<int, 2> imgSizeThree = column("imgSizeThree");
  int attedEffectFrame = column("attedEffectFrame");  // of the hit clock
  std::array<int, 4> attedPosition = column("attedPosition");
  double imgAlphaThree = column("imgAlphaThree");
  int effectThreeDir = column("effectThreeDir");
  int attedEffectLayer = column("attedEffectLayer");
  int attedEffectType = column("attedEffectType");  // 1 the seats that effect two covered, 3 the target
  int playOrder = column("playOrder");

  int attackedFrame = column("attackedFrame");  // of the hit clock, when the struck react
  // Shakes with effect two, with the hit: 1 up and down, 2 sideways.
  std::array<int, 2> alreadyHit = column("alreadyHit");
  double slope = column("slope");  // in degrees, for clips with a front that are drawn lying level
};
