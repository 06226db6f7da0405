#pragma once

#include <cstddef>
#include <functional>
#include <thread>

// work(0) … work(count - 1), on several threads. What one of them throws comes out here, when all have ended.
void parallelFor(size_t count, const std::function<void(size_t)>& work,
                 size_t threads = std::thread::hardware_concurrency());
