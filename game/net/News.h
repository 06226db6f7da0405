#pragma once

#include <functional>
#include <string>

#include "proto/connection.pb.h"

// The server's small news all come as IntResMsg and are told apart by its type. Each subject takes its own:
//   const News heroLeft{Told::HeroLeft, [](const msg::IntResMsg& news) { … numberOf(news, 0) … }};
struct News {
  News(int told, std::function<void(const msg::IntResMsg&)> function);
};

// What the server left out is 0 or empty.
int numberOf(const msg::IntResMsg& news, int place);
std::string textOf(const msg::IntResMsg& news, int place);
