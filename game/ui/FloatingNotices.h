#pragma once

#include <functional>
#include <string>

#include "game/ui/NumberHelp.h"

// What comes, rises and goes by itself. None waits for another.

// A gain or a loss, over a screen. `done` hears of its end.
struct Rise {
  Point from;
  float to;  // how high
  std::chrono::milliseconds time{1000};
};
Node& floatNumber(Node& screen, int64_t change, const Rise& rise, Icon icon = Icon::None,
                  std::function<void()> done = {});

// A line of text, from the middle of the screen upwards.
void moveCharacter(const std::string& text);

// A notice in a box, which stands for two thirds of a second, or as long as it takes to read.
Node& floatAlert(Node& screen, const std::string& text, std::function<void()> done = {});

// The name of a skill: its banner slides in from its side's edge, and fades.
enum class Camp { Own = 1, Enemy = 2 };
void skillNameMove(Node& banner, Camp camp);
