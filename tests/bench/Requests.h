#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "proto/Messages.h"

class Somebody;

// Every kind of request that players send.
struct Request {
  std::string what;
  std::function<std::unique_ptr<Message>(Somebody&)> make;
};

const std::vector<Request>& allRequests();
