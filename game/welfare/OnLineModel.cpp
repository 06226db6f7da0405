/*
 * Keeps the awards taken and the progress towards the next one, both read from JSON. Between
 * reports the remaining time is worked out from the server's clock.
 */
#include "game/welfare/OnLineModel.h"

#include <algorithm>

#include "engine/platform/Time.h"
#include "game/core/Bounded.h"
#include "game/core/Cell.h"
#include "game/core/Json.h"
#include "game/core/ServerTime.h"

void OnLineModel::setOnlineData(const std::string& json) {
  geted.clear();
  const Json taken = readJson(json);
  if (!taken.is_object()) return;
  // {"10":1,"30":0} records 10 alone.
  for (const auto& [minutes, state] : taken.items())
    if (numberIn(taken, minutes) || state == true) geted.insert(Cell(minutes));
}

void OnLineModel::setProgress(const std::string& json) {
  const Json progress = readJson(json);
  nowGainableIndex = std::max(0, static_cast<int>(numberIn(progress, "1")));
  onLineTime = Bounded(numberIn(progress, "2")) * 1000;
  told = serverTime();
}

int OnLineModel::nowLevel() const {
  int level = 0;
  // The last place taken decides, not the count: with just the third taken, the level is 3.
  for (size_t place = 0; place < timeArr.size(); ++place)
    if (geted.contains(timeArr[place])) level = static_cast<int>(place) + 1;
  return level;
}

int64_t OnLineModel::getNextTime() const {
  if (isFinished()) return 0;
  // With 10 minutes needed, 4 told and 1 passed since, 5 remain. The result may fall below 0.
  const int64_t since = told ? serverTime() - told : 0;
  return Bounded(timeArr[nowGainableIndex] * MINUTE) - onLineTime - since;
}
