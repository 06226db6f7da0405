#pragma once

#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string>

// What is kept of a record: its members that differ from a new record's, as JSON. It stands in the record's
// namespace; a member that is missing does not compile.
//   KEPT(Ladder, ranks, settled)
#define KEPT(Record, ...)                                                                                 \
  inline void to_json(nlohmann::json& json, const Record& record) {                                       \
    static const Record usual;                                                                            \
    json = nlohmann::json::object();                                                                      \
    NLOHMANN_JSON_EXPAND(NLOHMANN_JSON_PASTE(KEPT_WRITE, __VA_ARGS__))                                    \
  }                                                                                                       \
  inline void from_json(const nlohmann::json& json, Record& record) {                                     \
    const auto& members = json.get_ref<const nlohmann::json::object_t&>();                                \
    record = Record();                                                                                    \
    size_t known = 0;                                                                                     \
    NLOHMANN_JSON_EXPAND(NLOHMANN_JSON_PASTE(KEPT_READ, __VA_ARGS__))                                     \
    if (refusesUnknownNames && known < members.size())                                                    \
      refuseUnknown(members, #Record, NLOHMANN_JSON_EXPAND(NLOHMANN_JSON_PASTE(KEPT_NAME, __VA_ARGS__))); \
  }                                                                                                       \
  [[maybe_unused]] static void allMembersOf(Record& record) { [[maybe_unused]] auto& [__VA_ARGS__] = record; }

#define KEPT_WRITE(member) \
  if (!(record.member == usual.member)) json[#member] = record.member;
#define KEPT_READ(member)                                                 \
  if (const auto found = members.find(#member); found != members.end()) { \
    found->second.get_to(record.member);                                  \
    ++known;                                                              \
  }

#define KEPT_NAME(member) " " #member " "

// Older files may have names that no record has any more. Whoever writes one by hand wants to know of a slip.
inline thread_local bool refusesUnknownNames = false;

inline void refuseUnknown(const nlohmann::json::object_t& members, const std::string& record,
                          const std::string& names) {
  for (const auto& [name, value] : members)
    if (names.find(" " + name + " ") == names.npos) throw std::runtime_error("no " + record + " has " + name);
}

// Texts come from outside.
inline std::string keptText(const nlohmann::json& json) {
  return json.dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
}
