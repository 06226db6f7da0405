#pragma once

#include <cstddef>
#include <functional>
#include <future>
#include <thread>

// What it throws comes out of the future. Not valid: there is no thread to be had at the moment.
std::future<void> onItsOwnThread(const std::function<void()>& work);

// work(0) … work(count - 1), on as many threads as can be had. What one of them throws comes out here, when
// all have ended.
void parallelFor(size_t count, const std::function<void(size_t)>& work,
                 size_t threads = std::thread::hardware_concurrency());
