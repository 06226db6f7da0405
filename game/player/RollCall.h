#pragma once

#include <functional>
#include <set>
#include <type_traits>
#include <vector>

// The server's lists add to what is known. The first one after a login is a roll call: what it doesn't name
// has gone while the connection was broken, and nobody could tell.
//   for (const int64_t id : box.rollCall.missing(box.allMails(), message.mail(), &msg::MailInfoResMsg::id))
//     box.deleteMail(id);
class RollCall {
 public:
  bool isDue();  // once after each login

  // The keys of what is known and not in the list; none when no roll is called.
  template <class Known, class List, class Key>
  auto missing(const Known& known, const List& list, Key key) {
    using Id = std::remove_const_t<decltype(known.begin()->first)>;
    std::vector<Id> gone;
    if (!isDue()) return gone;
    std::set<Id> named;
    for (const auto& element : list) named.insert(std::invoke(key, element));
    for (const auto& [id, value] : known)
      if (!named.contains(id)) gone.push_back(id);
    return gone;
  }

 private:
  int login_ = 0;  // of the last list
};
