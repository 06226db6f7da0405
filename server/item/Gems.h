#pragma once

#include "game/item/GemProperties.h"
#include "game/item/GemstoneInfo.h"
#include "server/Session.h"

int anyGem(int quality);  // its row

// What taking something apart yields.
struct Materials {
  int fragments = 0, essence = 0;
};

// A talisman without its gems, by its quality.
inline Materials materialsOfTalisman(int quality) { return {quality * 20, quality * 2}; }

// Of a gem as it is now.
Materials materialsOf(const Item& gem);
GemProperties propertiesOf(const Item& gem);  // without what full training adds

std::vector<const Item*> gemsIn(const Player& player, int talisman);  // by its id

// What a talisman can do with the gems that are in it.
struct TalismanState {
  std::string effect, gemEffect;
  Materials materials;
  int gems = 0, colors = 0;
};
TalismanState stateOf(const Player& player, const Item& talisman);

// Into the messages of what a player has and of what is on sale, which are alike.
template <class Message>
void describe(const TalismanState& talisman, Message& message) {
  message.set_effect(talisman.effect);
  message.set_jeweleffect(talisman.gemEffect);
  message.set_piece1(talisman.materials.fragments);
  message.set_piece2(talisman.materials.essence);
  message.set_jewelcount(talisman.gems);
  message.set_jewelcolor(talisman.colors);
}

template <class Message>
void describe(const Item& gem, Message& message) {
  static const GemstoneInfo none;  // of a row that is gone
  const GemstoneInfo* row = table<GemstoneInfo>().find(gem.row);
  const GemstoneInfo& info = row ? *row : none;
  const Materials materials = materialsOf(gem);
  message.set_effect(effectOf(propertiesOf(gem), info.position));
  message.set_level(gem.level);
  message.set_exp(gem.exp);
  message.set_addeffect(info.addition);
  message.set_piece1(materials.fragments);
  message.set_piece2(materials.essence);
}
