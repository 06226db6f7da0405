/*
 * Packs text as gzip and unpacks it again through zlib, wholly in memory. Both ways point a stream
 * at the input, let it write into a string, and cut that string to total_out at the end.
 */
#include "proto/Zip.h"

#include <zlib.h>

#include <stdexcept>

namespace {

constexpr size_t MOST = 4 << 20;
constexpr int GZIP = 15 + 16;  // the largest window, with gzip's head and check sum

z_stream over(std::string_view input) {
  z_stream stream{};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(input.data()));
  stream.avail_in = static_cast<uInt>(input.size());
  return stream;
}

// Needed again after each resize, which may move the string's buffer.
void into(z_stream& stream, std::string& output) {
  stream.next_out = reinterpret_cast<Bytef*>(output.data() + stream.total_out);
  stream.avail_out = static_cast<uInt>(output.size() - stream.total_out);
}

}  // namespace

std::string zip(std::string_view text) {
  z_stream stream = over(text);
  deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GZIP, 8, Z_DEFAULT_STRATEGY);
  // With room for the worst case, a single deflate call can finish.
  std::string bytes(deflateBound(&stream, text.size()), '\0');
  into(stream, bytes);
  deflate(&stream, Z_FINISH);
  bytes.resize(stream.total_out);
  deflateEnd(&stream);
  return bytes;
}

std::string unzip(std::string_view bytes) {
  z_stream stream = over(bytes);
  inflateInit2(&stream, GZIP);
  std::string text;
  int result = Z_OK;
  // Grows by 256 KiB a round, so 16 rounds reach MOST. Input that breaks off ends in Z_BUF_ERROR.
  while (result == Z_OK && text.size() < MOST) {
    text.resize(std::min(MOST, text.size() + (256 << 10)));
    into(stream, text);
    result = inflate(&stream, Z_NO_FLUSH);
  }
  text.resize(stream.total_out);
  inflateEnd(&stream);
  if (result != Z_STREAM_END) throw std::runtime_error("A zipped message is broken or too long");
  return text;
}
