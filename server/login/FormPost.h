#pragma once

#include <asio.hpp>
#include <map>
#include <string>

// What a web client sends with a form, and how it is answered. One to a connection.
struct FormPost {
  std::string path;
  std::map<std::string, std::string> form;
};
asio::awaitable<FormPost> readFormPost(asio::ip::tcp::socket& client);
std::string webAnswer(const std::string& type, const std::string& content);
