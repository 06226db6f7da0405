#pragma once

#include <asio.hpp>
#include <functional>
#include <string>

// Throws when somebody else has the port. 0 is any that is free.
asio::ip::tcp::acceptor openPort(asio::any_io_executor executor, const std::string& address, uint16_t port);

// Hands over every client who comes there.
asio::awaitable<void> acceptAll(asio::ip::tcp::acceptor& port,
                                std::function<void(asio::ip::tcp::socket)> take);
