/*
 * Writes frames as bytes and cuts a stream of bytes back into frames. FrameCutter keeps what has
 * arrived in waiting_ and moves read_ past each frame it hands out, so add takes pieces of any
 * size, and next is called until it returns nothing.
 */
#include "proto/Frame.h"

#include <stdexcept>

namespace {

constexpr size_t HEAD = 8;

template <class Number>
Number read(std::string_view bytes) {
  std::make_unsigned_t<Number> number = 0;
  for (size_t i = 0; i < sizeof number; ++i) number = number << 8 | static_cast<unsigned char>(bytes[i]);
  return static_cast<Number>(number);
}

template <class Number>
void write(std::string& bytes, Number number) {
  for (int shift = 8 * (sizeof number - 1); shift >= 0; shift -= 8)
    bytes += static_cast<char>(number >> shift);
}

}  // namespace

std::string pack(const Frame& frame) {
  const size_t length = HEAD + frame.body.size();
  // The limit is the highest int16_t, so the cast below keeps the length as it is.
  if (length > LONGEST_FRAME) throw std::length_error("A frame of " + std::to_string(length) + " bytes");
  std::string bytes;
  bytes.reserve(length);
  write(bytes, static_cast<int16_t>(length));
  write(bytes, frame.check);
  write(bytes, static_cast<int16_t>(frame.id));
  return bytes += frame.body;
}

int32_t checkValue(uint32_t count, std::string_view body) {
  // Every second byte counts, from the first on, and with its sign: count 3 and the bytes 01 05 FF
  // give 3 + 1 - 1 = 3.
  for (size_t i = 0; i < body.size(); i += 2) count += static_cast<signed char>(body[i]);
  return static_cast<int32_t>(count);
}

void FrameCutter::add(std::string_view bytes) {
  waiting_.erase(0, read_);
  read_ = 0;
  waiting_.append(bytes);
}

std::optional<Frame> FrameCutter::next() {
  const std::string_view rest = std::string_view(waiting_).substr(read_);
  if (rest.size() < 2) return {};
  const int length = read<int16_t>(rest);
  // Negative lengths end here, too, before the cast to size_t would make them huge.
  if (length < static_cast<int>(HEAD))
    throw std::runtime_error("A frame can't be " + std::to_string(length) + " bytes long");
  if (rest.size() < static_cast<size_t>(length)) return {};
  read_ += length;
  return Frame{read<int32_t>(rest.substr(2)), read<int16_t>(rest.substr(6)),
               std::string(rest.substr(HEAD, length - HEAD))};
}

void FrameCutter::clear() {
  waiting_.clear();
  read_ = 0;
}
