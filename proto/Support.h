#pragma once

#include <map>
#include <string>
#include <string_view>

// A player's question to the keepers of the server: a form post to <address>/<model>/support!commit.mtomobile
//
//   name, uid, sid   the player's name and number, and his game server
//   type, content    one of five kinds from 1 on, and what he wrote
//   t, pf            the server's time in ms, and where his account comes from
//   k                signatureOf() these
//
// {"code": 0, "next_time": 1766500060000}: it is taken, and he can ask again from then on. The codes are
// those of proto/Account.h.

inline constexpr size_t QUESTION_LENGTH = 300, QUESTION_BYTES = 410;  // characters, and bytes of GB2312
inline constexpr int QUESTION_TYPES = 5;

std::string signatureOf(std::map<std::string, std::string> question, std::string_view salt);

// ECMA-262's function of that name: what may stand in an address is left as it is.
std::string encodeURI(std::string_view text);
