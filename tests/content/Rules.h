#pragma once

#include <filesystem>
#include <string>
#include <vector>

// What is wrong in this folder's content: a table that is missing, a hero that no row tells of, lists of
// unequal length, a text id without a sentence.
std::vector<std::string> contentFaults(const std::filesystem::path& assets);

// Parts of it.
class Tables;
void checkPlaces(Tables& tables);
void checkSentences(Tables& tables);
void checkWays(Tables& tables);
