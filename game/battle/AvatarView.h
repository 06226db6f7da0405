#pragma once

#include "engine/scene/Sequence.h"
#include "game/battle/BattleAttributeManager.h"
#include "game/ui/DisplayAvatarClip.h"

// The body of one hero on the field. Its position is his seat's point, where his shadow lies. What is added
// to the containers is neither tinted nor mirrored with him.
class AvatarView : public Node {
 public:
  static constexpr auto ANGER_GLOW = "BUFFNuing";  // his clip when he can use his skill

  AvatarView(const BattleHeroVo& hero, const std::string& modelRes, Clock& clock);

  const BattleHeroVo heroVo;
  Node& downBuffSprite;  // the glow of full anger
  DisplayAvatarClip& avatarMC;
  Node& buffSprite;  // clips of his states
  Node& hitSprite;   // what he is struck or healed by; it is emptied when the fight is skipped

  BattleSeat at() const { return heroVo.at; }

  // What avatarMC has just begun, to its end; then he holds again. Another action cuts it short.
  Sequence finish(Color tint = WHITE);
  // A blow of the figure's own, as its skill's row says. `lands` is called when it strikes. Until then so
  // many frames pass at least: he draws back and waits.
  Sequence strike(int blow, std::function<void()> lands, int frames = 0);

  // He is gone in a flash, and comes into sight wherever he has been put meanwhile.
  enum class Way { Ahead, Back };
  Sequence vanish(Way way);
  Tween& appear(Way way);

  void reset();  // nothing is under way any more

  // A clip of a battle's pack, on the field's clock.
  Clip& addClip(Node& to, const std::string& name, float rate, Point middle);

  void showAnger(bool isFull);
  void showBuffs(const std::vector<BuffVo>& buffs);
  void clean(const BufferInfo& buff);  // it has left him

 private:
  Tween& slide(Point from, Point to, float alpha);
  Clip& addBuffClip(Node& to, const std::string& name, const BufferInfo& buff);

  Clock& clock_;
  const Point ahead_;  // a short way
  Ref<Tween> slide_;
};
