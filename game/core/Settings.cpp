/*
 * One JSON object in memory holds all settings; it is read at start and written back whole when a
 * value really changes.
 */
#include "game/core/Settings.h"

#include "engine/platform/Files.h"

namespace {

constexpr auto RECORD = "x-tessar";
nlohmann::json record = nlohmann::json::object();

}  // namespace

void readSettings() {
  // Broken text gives a discarded value instead of an exception, and the next line makes that an
  // empty object.
  record = nlohmann::json::parse(readRecord(RECORD).value_or("{}"), nullptr, false);
  if (!record.is_object()) record = nlohmann::json::object();
}

nlohmann::json savedVar(const std::string& name) { return record.value(name, nlohmann::json()); }

void saveVar(const std::string& name, const nlohmann::json& value) {
  if (savedVar(name) == value) return;  // a busy disk may take half a second
  if (value.is_null()) {
    record.erase(name);
  } else {
    record[name] = value;
  }
  writeRecord(RECORD, record.dump(2, ' ', false, nlohmann::json::error_handler_t::replace));
}
