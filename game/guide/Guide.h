#pragma once

class Node;
struct GuidInfo;
struct OpenGuid;

// Leads the player through the server's list of tasks: which one the main screen offers, where its button is,
// when a reward waits, and what would help after a lost fight.
void followGuide();

// The first task that still runs, or the last one done. Only tasks with a reward are offered; null: none.
const GuidInfo* taskToOffer();

// In the city or on the campaign, where the ways to all tasks begin. Elsewhere he has a matter of his own.
bool isBetweenTasks();

// Points at the way to a task. False when nothing on the screen leads there.
bool carryTask(int task);  // GuidActionId::…

// The button that is meant, for the bar that has it in sight and so points at it. Null: somebody else may.
Node* buttonFor(const OpenGuid& guid, const Node& bar);

void pointIntoHelper();  // which has just opened, perhaps on the way to one
