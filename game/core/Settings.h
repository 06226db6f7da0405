#pragma once

#include <nlohmann/json.hpp>
#include <string>

// What this device remembers between two starts, whoever plays on it.

void readSettings();  // once at start

nlohmann::json savedVar(const std::string& name);                    // null when there is none
void saveVar(const std::string& name, const nlohmann::json& value);  // written at once; null forgets it

template <class T>
T savedVar(const std::string& name, const T& missing) {
  try {
    nlohmann::json value = savedVar(name);
    return value.is_null() ? missing : value.get<T>();
  } catch (const nlohmann::json::exception&) {
    return missing;
  }
}
