#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Words for whoever tests the game, typed into the chat. They work where the device allows them, by the saved
// setting "debugWords"; anywhere else such a line is chat like any other, and these do nothing.
bool allowsDebugWords();

// A typed line: "#:open:zhenfa,2". None where it is no order; else what stands in the input afterwards.
std::optional<std::string> obey(const std::string& line);

void callOut(std::string_view word, const std::vector<std::string>& parameters = {});
void backStage(const std::string& content, int code);  // ChatCode::…, a console line for the server

struct DebugFlags {     // until the program ends
  bool jisha = false;   // the league battle's list of kills opens each fight
  bool yabiao = false;  // an escort starts whatever its time and state
};
DebugFlags& debugFlags();
