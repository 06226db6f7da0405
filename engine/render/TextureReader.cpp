#include "engine/render/TextureReader.h"

#include <algorithm>

namespace {

constexpr size_t SMALL = 10000;  // a file of fewer bytes is decoded before a thread for it would begin

// In bytes. Room for it is there in a millisecond; from two MiB on it would be made of large pages, for each
// of which a busy system may tidy up its memory first.
constexpr int LARGEST_STRIP = 3 << 19;

}  // namespace

TextureReader::TextureReader(Source source) : scale_(source.scale), cuts_(source.cuts) {
  const auto when = source.size < SMALL ? std::launch::deferred : std::launch::async;
  decoding_ = std::async(
      when, [source = std::move(source)] { return decodePicture(source.file(), source.isMultiplied); });
}

bool TextureReader::workUntil(std::chrono::steady_clock::time_point enough) {
  if (decoding_.valid()) {
    if (decoding_.wait_until(enough) == std::future_status::timeout) return false;
    pixels_ = decoding_.get();
    if (!pixels_) return true;
    strips_ = std::make_shared<TextureStrips>();
  }
  do addStrip();
  while (next_ < pixels_->height && std::chrono::steady_clock::now() < enough);
  return next_ == pixels_->height;
}

// The strips are measured from the bottom, for there a pack has all that is small: what a screen draws by
// turns then lies in one texture.
void TextureReader::addStrip() {
  const int most = std::max(LARGEST_STRIP / (4 * pixels_->width), 2 * Texture::SHARED_ROWS);
  int end = pixels_->height;
  while (end - next_ > most) {
    auto cut = std::ranges::lower_bound(cuts_, end - most);
    if (cut != cuts_.begin() && (cut == cuts_.end() || *cut >= end)) --cut;  // a higher one must do
    if (cut == cuts_.end() || *cut >= end || *cut <= next_) break;
    end = *cut;
  }
  const bool isTooTall = end - next_ > most;
  if (isTooTall) end = next_ + most;

  const size_t start = static_cast<size_t>(next_) * static_cast<size_t>(pixels_->width) * 4;
  auto texture =
      std::make_shared<Texture>(pixels_->width, end - next_, pixels_->bytes.data() + start, scale_);
  if (goesOn_) strips_->back().texture->goOnIn(texture);
  strips_->push_back({next_, std::move(texture)});
  next_ = isTooTall ? end - Texture::SHARED_ROWS : end;
  goesOn_ = isTooTall;
}
