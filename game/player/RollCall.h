#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <vector>

// The server's lists add to what is known. After a login they are a roll call: what none of them has named
// when everything is told has gone while the connection was broken, and nobody could tell.
//   box.rollCall.hear(box.allMails(), message.mail(), &msg::MailInfoResMsg::id, [](const auto& gone) {
//     for (const int64_t id : gone) model<MailBoxModel>().deleteMail(id);
//   });
class RollCall {
 public:
  using Gone = std::function<void(const std::vector<int64_t>&)>;

  // A list, before it is added to what is known. `gone` is called once, if anybody is missing.
  template <class Known, class List, class Key>
  void hear(const Known& known, const List& list, Key key, Gone gone) {
    if (isDue()) {
      begin(std::move(gone));
      for (const auto& [id, value] : known) unnamed_->insert(id);
    }
    for (const auto& element : list) unnamed_->erase(std::invoke(key, element));
    endIfAllIsTold();
  }

  bool isDue();           // once after each login
  bool isCalled() const;  // since the latest login

 private:
  void begin(Gone gone);
  static void endIfAllIsTold();

  int login_ = 0;  // of the last list
  std::shared_ptr<std::set<int64_t>> unnamed_ = std::make_shared<std::set<int64_t>>();
};

void endRollCalls();  // the login has told everything
