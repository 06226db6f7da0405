#pragma once

#include <asio.hpp>
#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>

#include "server/Newcomers.h"
#include "server/Settings.h"
#include "server/activity/WeeklyTasks.h"
#include "server/login/Accounts.h"
#include "server/login/FormPost.h"
#include "server/login/PasswordQueue.h"
#include "server/login/QuestionBox.h"

// Answers what proto/Account.h describes, and hands out the pictures of the tasks, on threads of its own.
class LoginServer {
 public:
  LoginServer(Accounts& accounts, Newcomers& newcomers, const Settings& settings);
  ~LoginServer();

  uint16_t port() const { return port_.local_endpoint().port(); }

 private:
  using Form = std::map<std::string, std::string>;

  asio::awaitable<void> serve(std::shared_ptr<asio::ip::tcp::socket> client);
  PasswordQueue* queueFor(const FormPost& post);
  std::string answer(FormPost post, const std::string& address) const;
  nlohmann::json answer(const std::string& path, Form& form, const std::string& address) const;

  Newcomers& newcomers_;
  Pace newAccounts_;
  QuestionBox questions_;
  // By path. Each gets the address of who asks, too.
  std::map<std::string, std::function<nlohmann::json(Form&, const std::string&)>> answers_;
  const std::set<std::string> pictures_ = taskPictures();  // that anybody may load, by path
  asio::thread_pool threads_;
  // The last one has his answer after some seconds. Whoever registers keeps no player waiting.
  PasswordQueue logins_{4, 250}, registrations_{1, 30};
  PasswordQueue entries_{1, 250};  // without a password, but each waits for the disk
  asio::ip::tcp::acceptor port_;
};
