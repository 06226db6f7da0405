#pragma once

#include <string>
#include <string_view>

// One line for whoever looks for a fault. Never a password, token or key.
void trace(std::string_view line);

// Each line once, and not endlessly many: what others ask for may be missing as often as they like. On any
// thread.
void traceOnce(const std::string& line);

// Who else wants every line of this thread: the trace console. Null takes it away.
void traceTo(void (*listener)(std::string_view line));
