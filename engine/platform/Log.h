#pragma once

#include <string_view>

// One line for whoever looks for a fault. Never a password, token or key.
void trace(std::string_view line);

// Who else wants every line of this thread: the trace console. Null takes it away.
void traceTo(void (*listener)(std::string_view line));
