#pragma once

#include "game/battle/BattleVo.h"
#include "game/ui/DisplayAvatarClip.h"

// The body of one hero on the field. Its position is his seat's point, where his shadow lies. What is added
// to `buffSprite` lies above him, and is neither tinted nor mirrored with him.
class AvatarView : public Node {
 public:
  AvatarView(const BattleHeroVo& hero, const std::string& modelRes, Clock& clock);

  const BattleHeroVo heroVo;
  Node& downBuffSprite;  // the glow of full anger
  DisplayAvatarClip& avatarMC;
  Node& buffSprite;

  BattleSeat at() const { return heroVo.at; }
};
