#pragma once

#include <set>
#include <string>

#include "server/Session.h"

// Three tasks from Monday to Sunday. Each asks for something that the daily quests count, on two, four and
// six days.
int64_t mondayOf(int64_t date);    // of its week; both as Today names them
void beginWeek(Session& session);  // if there is a new one; what he has earned and not taken comes by letter
void countTaskDay(Session& session, int action);  // he has done today what it asks for
void tellFinishedTasks(Session& session);         // those that have something for him
std::string newsOfWeek(Session& session);         // names its tasks, once

std::set<std::string> taskPictures();  // "/img/web/task_dig.png": paths at the login port
