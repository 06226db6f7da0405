#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Tour;

void showActivity(Tour& tour, int activity, const char* element, const char* picture);  // once that is there

// What the small server tells of activities would differ from one day to the next, and some are never open
// there. The tour tells these news itself.
void scheduleActivities(const std::vector<int>& open, int64_t since = 0);  // ms, of the player's first day
void tellActivity(int activity, const std::vector<std::string>& params);
void tellActivity(Tour& tour, int activity, const std::vector<std::string>& params, const char* picture);
