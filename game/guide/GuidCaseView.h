#pragma once

#include <string>

#include "engine/scene/Node.h"

// Where its words lie. Above, they leave the next rows to be read.
enum class GuidBox { TowardsMiddle, Above };

// A framed hint of the tutorial whose arrow ends on what it means. It takes no touches, follows what it
// points at, and is seen as long as a tap reaches that. A screen has one at a time, and the latest that can
// be seen hides the others. One of a task, GuidActionId::…, lasts no longer than that runs.
void openGuid(Node& on, const Node& target, const std::string& text, int task = 0,
              GuidBox box = GuidBox::TowardsMiddle);
void closeGuid(const Node& on);

// The same where nothing is taught. It may stand there for hours, and nobody waits for its end.
void invite(Node& on, const Node& target, const std::string& text);

bool isGuidInSight();       // of a lesson
bool isWayShown(int task);  // by one of them that can be seen
