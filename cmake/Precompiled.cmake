# What nearly every source reads, read once for all of them: a quarter of the compiler's time. Sources still name
# each header they need.
file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/precompiled.cpp CONTENT "")  # only once, or all is linked anew
add_library(precompiled STATIC ${PROJECT_BINARY_DIR}/precompiled.cpp)
target_link_libraries(precompiled PRIVATE PkgConfig::SDL2 protobuf::libprotobuf Threads::Threads)
target_precompile_headers(precompiled PRIVATE
  <algorithm> <array> <chrono> <cmath> <deque> <filesystem> <functional> <map> <memory> <optional> <random> <ranges>
  <set> <sstream> <stdexcept> <string> <string_view> <unordered_map> <vector>
  <google/protobuf/extension_set.h> <google/protobuf/generated_enum_reflection.h>
  <google/protobuf/generated_message_reflection.h> <google/protobuf/map_entry.h> <google/protobuf/message.h>
  <google/protobuf/unknown_field_set.h>)
