#pragma once

#include <functional>
#include <string>

#include "engine/scene/Clip.h"

// Where a figure looks, clockwise. Those that look to the left are drawn as the others' mirror images.
enum Face {
  FACE_UP = 1,
  FACE_UP_RIGHT,
  FACE_RIGHT,
  FACE_DOWN_RIGHT,
  FACE_DOWN,
  FACE_DOWN_LEFT,
  FACE_LEFT,
  FACE_UP_LEFT
};

// The figure of a hero, a soldier or a rider. Its position is the middle of its frame, and its feet stand 20
// below that. An action repeats until the next one; only who has fallen stays down. Blows are drawn for the
// facings of the battlefield alone, those up or down to a side.
class DisplayAvatarClip : public Clip {
 public:
  // The pack is named by the facing and the model: avatarPack(). Without it a dark figure stands there, which
  // has every action.
  DisplayAvatarClip(const std::string& model, int face, float rate = USUAL_RATE);

  void hold() { playAction("DJ"); }
  void move() { playAction("SHUNYI"); }
  void attack(int number);  // 1 to 5: a blow of the figure's own; 6: it runs; anything else: it holds
  void attacked() { playAction("BGJ"); }
  void die() { playAction("DIE"); }
};

std::string avatarPack(const std::string& model, int face);  // its name among the resources

// Loads a figure and adds it to a container, where it holds.
void addAvatar(Node& container, const std::string& model, int face,
               std::function<void(DisplayAvatarClip&)> added = {});
