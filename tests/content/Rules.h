#pragma once

#include <string>
#include <vector>

// What is wrong in the game's content: a table that is missing, a hero that no row tells of, lists of
// unequal length, a text id without a sentence.
std::vector<std::string> contentFaults();

// What the tables name and nobody has painted, composed or written yet.
std::vector<std::string> stillToMake();
