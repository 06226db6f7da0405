#pragma once

#include <functional>
#include <string>

#include "engine/scene/Clip.h"

// Clips with a pack of their own: blows and states, carts, cards and dice.

// Their names among the resources, to be loaded by.
std::string battleMovie(const std::string& name);  // battle/<name>: a skill's or a state's
std::string movie(const std::string& name);        // movie/<name>: anything else

// All frames of a loaded pack, over and over, in front of what the node shows.
Clip& addEffect(Node& to, const std::string& pack, float rate = Clip::USUAL_RATE);
// On a clock of its own, with its middle at that point.
Clip& addEffect(Node& to, const std::string& pack, Clock& clock, Point middle, float rate = Clip::USUAL_RATE);

// From the frame where it stands to its last one; then it is removed. Taps go to what lies below.
void playOnce(Clip& clip, std::function<void()> done = {});
