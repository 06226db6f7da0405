#pragma once

#include "engine/platform/Time.h"
#include "engine/scene/Node.h"

struct CurrentDeliveryVo;

inline constexpr int64_t ROBBED_ONCE = MINUTE;  // in which nobody robs the same cart again

// Asks the player whether he means it, or tells him what stands in the way. Whoever asks owns the question.
void rob(const Owner& owner, const CurrentDeliveryVo& cart);

// After the fight, wherever the player is by then: while that scene lasts.
void tellRobberies(Node& scene);

// The pause between two robberies ends at once, for gold.
void clearRobberyPause(const Owner& owner);
