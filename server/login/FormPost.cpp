/*
 * Reads one form from a web client and builds the answer to it. readFormPost waits for the end of
 * the head, takes the length of the body from it, fetches what is still missing and decodes the
 * fields.
 */
#include "server/login/FormPost.h"

#include <curl/curl.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <memory>

#include "game/core/Split.h"

using asio::use_awaitable;

namespace {

// For head and body together. Without the end of a head in that many bytes, reading fails.
constexpr size_t LONGEST = 8192;

size_t bodySize(std::string head) {
  // The line break in front keeps longer header names that end alike from matching.
  // "Content-Length: 27" gives 27, no such line gives 0.
  constexpr std::string_view LENGTH = "\r\ncontent-length:";
  std::ranges::transform(head, head.begin(), [](unsigned char letter) { return std::tolower(letter); });
  const size_t at = head.find(LENGTH);
  return at == head.npos ? 0 : std::strtoul(head.c_str() + at + LENGTH.size(), nullptr, 10);
}

std::string unescaped(std::string text) {
  // Before the escapes are resolved, or an escaped plus would become a space too: "a%2Bb+c" is
  // "a+b c".
  std::ranges::replace(text, '+', ' ');
  int size = 0;
  const std::unique_ptr<char, void (*)(void*)> plain(
      curl_easy_unescape(nullptr, text.data(), static_cast<int>(text.size()), &size), curl_free);
  return {plain.get(), static_cast<size_t>(size)};
}

std::map<std::string, std::string> readForm(std::string_view body) {
  std::map<std::string, std::string> form;
  for (const std::string_view field : split(body, '&')) {
    // A field without an equals sign has an empty value; the bounds keep substr from throwing.
    // "k=a=b" gives "a=b", and of two fields with one name the later counts.
    const size_t equals = std::min(field.find('='), field.size());
    const std::string_view value = field.substr(std::min(equals + 1, field.size()));
    form[unescaped(std::string(field.substr(0, equals)))] = unescaped(std::string(value));
  }
  return form;
}

}  // namespace

asio::awaitable<FormPost> readFormPost(asio::ip::tcp::socket& client) {
  std::string text;
  auto buffer = asio::dynamic_buffer(text, LONGEST);
  const size_t head = co_await asio::async_read_until(client, buffer, "\r\n\r\n", use_awaitable);
  const size_t whole = head + bodySize(text.substr(0, head));
  // The first read may have brought part of the body along: with a head of 200, a body of 50 and
  // 230 bytes here, 20 are missing.
  if (text.size() < whole)
    co_await asio::async_read(client, buffer, asio::transfer_exactly(whole - text.size()), use_awaitable);
  const auto words = split(std::string_view(text).substr(0, head), ' ');  // POST, the path, the version
  co_return FormPost{std::string(words.size() > 1 ? words[1] : ""),
                     readForm(std::string_view(text).substr(head))};
}

std::string webAnswer(const std::string& type, const std::string& content) {
  return "HTTP/1.1 200 OK\r\nContent-Type: " + type +
         "\r\nConnection: close\r\nContent-Length: " + std::to_string(content.size()) + "\r\n\r\n" + content;
}
