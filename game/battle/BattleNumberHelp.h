#pragma once

#include <memory>

#include "engine/scene/Node.h"

// What flies up from a hero whose soldiers have changed: a signed number, large for a critical hit, and the
// word that belongs to it. Its place is that of his bar. HitStatus::…
std::unique_ptr<Node> setNumberRes(int change, int skillStatus);

// The word alone; null for a status that has none.
std::unique_ptr<Node> getTypeFaceRes(int skillStatus);
