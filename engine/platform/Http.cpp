/*
 * Runs HTTP requests side by side on one curl multi handle, without waiting for them. httpGet and
 * httpPost prepare a Transfer and hand it to `running`, which owns it. deliverHttp lets curl move
 * the data: receive gathers the body, and finish takes the Transfer out and calls back. All of it
 * shares state without a lock and belongs on one thread.
 */
#include <curl/curl.h>

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "engine/platform/Network.h"

namespace {

// Never destroyed: a host's name that is still looked up must not hold up the end of the program.
CURLM* transfers() {
  static CURLM* const all = curl_multi_init();
  return all;
}

struct Transfer {
  Transfer(const Owner& owner, HttpDone done, HttpLimits limits)
      : done(owner, std::move(done)), mostBytes(limits.size) {}
  // Curl wants a handle taken out of the multi handle before it is cleaned up.
  ~Transfer() {
    curl_multi_remove_handle(transfers(), handle);
    curl_easy_cleanup(handle);
  }
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  CURL* handle = curl_easy_init();
  Callback<const HttpAnswer&> done;
  size_t mostBytes;
  HttpAnswer answer;
  char reason[CURL_ERROR_SIZE] = "";
};

// Curl keeps pointers to a Transfer and to its `reason`. Behind unique_ptr they stay valid when
// the vector grows.
std::vector<std::unique_ptr<Transfer>> running;

// Returning less than was offered makes curl break off the transfer. With the default limit, a
// body of exactly 8 MiB passes and one more byte fails.
size_t receive(const char* bytes, size_t, size_t count, void* receiver) {
  auto& transfer = *static_cast<Transfer*>(receiver);
  if (transfer.answer.body.size() + count > transfer.mostBytes) {
    transfer.answer.failure = "the answer is too long";
    return 0;
  }
  transfer.answer.body.append(bytes, count);
  return count;
}

std::unique_ptr<Transfer> prepare(const Owner& owner, const std::string& url, HttpDone done,
                                  HttpLimits limits) {
  auto transfer = std::make_unique<Transfer>(owner, std::move(done), limits);
  CURL* handle = transfer->handle;
  curl_easy_setopt(handle, CURLOPT_URL, url.c_str());
  curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
  // No proxy leads back to this machine.
  if (url.starts_with("http://127.0.0.1:")) curl_easy_setopt(handle, CURLOPT_PROXY, "");
  curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(limits.time.count()));
  // Keeps curl from using signals for its time limits; those would concern the whole process.
  curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // whoever gives up does not wait for a name's look-up
  curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer->reason);
  curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
  curl_easy_setopt(handle, CURLOPT_WRITEDATA, transfer.get());
  return transfer;
}

void start(std::unique_ptr<Transfer> transfer) {
  curl_multi_add_handle(transfers(), transfer->handle);
  running.push_back(std::move(transfer));
}

std::string escaped(const std::string& text) {
  std::unique_ptr<char, void (*)(void*)> made(
      curl_easy_escape(nullptr, text.c_str(), static_cast<int>(text.size())), curl_free);
  return made.get();
}

void finish(CURL* handle, CURLcode result) {
  auto place = std::ranges::find(running, handle, &Transfer::handle);
  // Taken out before the callback runs, because that may start a request and so change `running`.
  // The local pointer keeps the answer alive until the callback returns.
  auto transfer = std::move(*place);
  running.erase(place);
  HttpAnswer& answer = transfer->answer;
  if (result == CURLE_OK) {
    long status = 0;
    // A 404 is an answer, too, and leaves `failure` empty; callers ask good().
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    answer.status = static_cast<int>(status);
  } else {
    // Part of a body must not pass for an answer. A reason that receive has set goes before curl's
    // own.
    answer.body.clear();
    if (answer.failure.empty())
      answer.failure = *transfer->reason ? transfer->reason : curl_easy_strerror(result);
  }
  transfer->done(answer);
}

}  // namespace

void httpGet(const Owner& owner, const std::string& url, HttpDone done, HttpLimits limits) {
  start(prepare(owner, url, std::move(done), limits));
}

void httpPost(const Owner& owner, const std::string& url, const std::map<std::string, std::string>& form,
              HttpDone done, HttpLimits limits) {
  std::string body;
  // Turns {a: "1", b: "x y"} into "a=1&b=x%20y".
  for (const auto& [name, value] : form)
    body += (body.empty() ? "" : "&") + escaped(name) + "=" + escaped(value);
  auto transfer = prepare(owner, url, std::move(done), limits);
  // The size has to come first, since the next call copies that many bytes. The copy is needed
  // because `body` is gone before the transfer runs.
  curl_easy_setopt(transfer->handle, CURLOPT_POSTFIELDSIZE, static_cast<long>(body.size()));
  curl_easy_setopt(transfer->handle, CURLOPT_COPYPOSTFIELDS, body.c_str());
  start(std::move(transfer));
}

void deliverHttp() {
  // Requests whose owner has ended go before curl works, so no more data is fetched for them.
  std::erase_if(running, [](const auto& transfer) { return transfer->done.ended(); });
  if (running.empty()) return;
  int stillRunning = 0, waiting = 0;
  curl_multi_perform(transfers(), &stillRunning);
  // finish destroys the handle, and the message with it; both values it needs are therefore passed
  // as copies.
  while (const CURLMsg* message = curl_multi_info_read(transfers(), &waiting))
    if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
}
