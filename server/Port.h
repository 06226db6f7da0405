#pragma once

#include <asio.hpp>
#include <functional>
#include <string>

#include "server/Newcomers.h"

// Throws when somebody else has the port. 0 is any that is free.
asio::ip::tcp::acceptor openPort(asio::any_io_executor executor, const std::string& address, uint16_t port);

bool hasHungUp(asio::ip::tcp::socket& client);

// Hands over every client who comes there.
asio::awaitable<void> acceptAll(asio::ip::tcp::acceptor& port, Newcomers& newcomers,
                                std::function<void(asio::ip::tcp::socket)> take);
