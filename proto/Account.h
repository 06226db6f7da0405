#pragma once

// How a player gets from an account name to a game server: three questions to the login server. Each is a
// form post to <address>/<model>/user!<action>.mtomobile, and each answer a JSON object.
//
//   register  name, password, t, k      as login. `t` is the time in ms, `k` the MD5 digest of name,
//                                       t and the signing salt, one after the other
//   login     name and password         {"code": 0, "token": "…", "user": {"name": "tom", "pf": ""},
//             or name and token          "servers": [{"sid": 1, "name": "…", "state": 1}], "last": 1}
//   gotogame  name, token, sid          {"code": 0, "userName": "tom", "host": "127.0.0.1",
//                                        "port": 7111, "k": "…"}
//
// The token stands for the password on this device. `last` is the server of the last time, 0 before the
// first. `k` opens the game server to this player, until the next gotogame.

// "code" in each answer.
namespace LoginCode {
enum {
  Good = 0,
  WrongPassword = 1,  // or no such account
  NameTaken = 2,      // by somebody with another password
  BadName = 3,        // 3 to 20 letters, digits and underscores
  BadPassword = 4,    // 6 to 64 bytes
  LogInAgain = 5,     // the token no longer holds
  NoSuchServer = 6,
  BadSignature = 7,
  OutOfOrder = 8,      // the server cannot do it now
  TooManyGuesses = 9,  // at the password; a minute later it may be tried again
  NoQuestion = 10,     // to the keepers of the server: nothing, or too much
  TooManyQuestions = 11,
  TooManyAccounts = 12,  // were made at this address just now
};
}

// "state" of a game server.
namespace ServerState {
enum { Closed = 0, Smooth = 1, Busy = 2, Full = 3 };
}
