#pragma once

#include <functional>
#include <string>

#include "engine/scene/Clip.h"

// Clips with a pack of their own: what strikes, what a state looks like, carts, cards and dice. Loaded like
// this:
std::string battleMovie(const std::string& name);  // of a skill or a state: battle/<name>
std::string movie(const std::string& name);        // of anything else: movie/<name>

// All frames of a loaded pack, over and over, in front of what the node shows.
Clip& addEffect(Node& to, const std::string& pack, float rate = Clip::USUAL_RATE);

// From the frame where it stands to its last one; then it is removed.
void playOnce(Clip& clip, std::function<void()> done = {});
