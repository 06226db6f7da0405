#include "engine/render/TextureReader.h"

#include <algorithm>

namespace {

constexpr size_t SMALL = 10000;  // a file of fewer bytes is decoded before a thread for it would begin
constexpr int ROWS = 256;        // at a time

}  // namespace

TextureReader::TextureReader(Source source) : scale_(source.scale) {
  const auto when = source.size < SMALL ? std::launch::deferred : std::launch::async;
  decoding_ = std::async(
      when, [source = std::move(source)] { return decodePicture(source.file(), source.isMultiplied); });
}

bool TextureReader::workUntil(std::chrono::steady_clock::time_point enough) {
  if (decoding_.valid()) {
    if (decoding_.wait_until(enough) == std::future_status::timeout) return false;
    pixels_ = decoding_.get();
    if (pixels_) texture_ = std::make_shared<Texture>(pixels_->width, pixels_->height, nullptr, scale_);
    return !pixels_;  // to make room for a large one is enough at a time
  }
  do {
    int rows = std::min(ROWS, pixels_->height - rows_);
    size_t start = static_cast<size_t>(rows_) * static_cast<size_t>(pixels_->width) * 4;
    texture_->update(0, rows_, pixels_->width, rows, pixels_->bytes.data() + start);
    rows_ += rows;
  } while (rows_ < pixels_->height && std::chrono::steady_clock::now() < enough);
  return rows_ == pixels_->height;
}
