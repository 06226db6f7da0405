// For a minute of it:
//   cmake --preset fuzz && cmake --build build/fuzz --target fuzz_wire
//   mkdir -p build/fuzz/found && build/fuzz/tests/fuzz/fuzz_wire -max_total_time=60 build/fuzz/found
//   tests/fuzz/seeds

#include "tests/fuzz/Wire.h"

extern "C" int LLVMFuzzerTestOneInput(const char* bytes, size_t size) {
  readWire({bytes, size});
  return 0;
}
