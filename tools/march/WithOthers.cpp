#include "proto/Ask.h"
#include "proto/Battle.h"
#include "tools/march/Month.h"

// What he does with other players, and against them.

std::vector<Pastime> pastimesWithOthers() { return {}; }
