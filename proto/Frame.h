#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A frame on the wire: its whole length (2 bytes), a check value (4), the number of the message (2) and
// the message. All big-endian and signed. A client proves with the check value that the frame is its next
// one. A server may say anything there; ours names the client's frame that it answers, or 0 when it speaks
// unasked, and tells so at the login.
struct Frame {
  int32_t check = 0;
  int id = 0;
  std::string body;
};

inline constexpr size_t LONGEST_FRAME = 32767;

std::string pack(const Frame& frame);  // throws when it gets too long

// Proves that a client's frame is the next one since the last seed. `count` is how many that makes.
int32_t checkValue(uint32_t count, std::string_view body);

// Cuts what arrives into frames.
class FrameCutter {
 public:
  void add(std::string_view bytes);
  std::optional<Frame> next();  // throws at a length that no frame has; nothing after it can be read
  void clear();

 private:
  std::string waiting_;
  size_t read_ = 0;
};
