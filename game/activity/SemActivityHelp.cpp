#include "game/activity/SemActivityHelp.h"

#include "engine/platform/Time.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"

namespace {

std::string getTimeStr(int64_t time) {
  if (!time) return lang("semActivity_noLimit");
  const LocalTime local = localTime(time);
  return lang("semActivity_time", {{"month", local.month}, {"day", local.day}, {"hour", local.hour}});
}

}  // namespace

std::string getTimeArea(int64_t start, int64_t end) {
  if (!start) return getTimeStr(start);
  return lang("semActivity_timeArea", {{"start", getTimeStr(start)}, {"end", getTimeStr(end)}});
}

// Nobody lets go of it: the panel opens again and again.
std::unique_ptr<Image> getImage(const std::string& address, std::function<void(Image&)> arrange) {
  auto image = std::make_unique<Image>();
  if (!isAddress(address)) return image;  // it may name a file of the game
  load(*image, {img(address, address)}, [=, &place = *image](const std::vector<std::string>& missing) {
    if (!missing.empty()) return;
    place.picture(pictureOf(address));
    arrange(place);
  });
  return image;
}
