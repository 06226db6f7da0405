#include "engine/render/TextureReader.h"

#include <algorithm>

#include "engine/platform/StepTime.h"

namespace {

constexpr size_t SMALL = 10000;         // a file of fewer bytes is decoded before a thread for it would begin
constexpr int ROWS = 256;               // at a time
constexpr int LARGEST_STRIP = 2 << 20;  // bytes, where there is a choice

}  // namespace

TextureReader::TextureReader(Source source) : scale_(source.scale), cuts_(source.cuts) {
  const auto when = source.size < SMALL ? std::launch::deferred : std::launch::async;
  decoding_ = std::async(
      when, [source = std::move(source)] { return decodePicture(source.file(), source.isMultiplied); });
}

bool TextureReader::workUntil(std::chrono::steady_clock::time_point enough) {
  const LoadingTimer timer;
  if (decoding_.valid()) {
    if (decoding_.wait_until(enough) == std::future_status::timeout) return false;
    pixels_ = decoding_.get();
    if (!pixels_) return true;
    strips_ = std::make_shared<TextureStrips>();
  }
  do {
    if (rows_ == end_) {
      beginStrip();
      continue;
    }
    const TextureStrip& strip = strips_->back();
    const int rows = std::min(ROWS, end_ - rows_);
    const size_t start = static_cast<size_t>(rows_) * static_cast<size_t>(pixels_->width) * 4;
    strip.texture->update(0, rows_ - strip.top, pixels_->width, rows, pixels_->bytes.data() + start);
    rows_ += rows;
  } while (rows_ < pixels_->height && std::chrono::steady_clock::now() < enough);
  return rows_ == pixels_->height;
}

// The strips are measured from the bottom, for there a pack has all that is small: what a screen draws by
// turns then lies in one texture.
void TextureReader::beginStrip() {
  const int most = LARGEST_STRIP / (4 * pixels_->width);
  end_ = pixels_->height;
  while (end_ - rows_ > most) {
    auto cut = std::ranges::lower_bound(cuts_, end_ - most);
    if (cut != cuts_.begin() && (cut == cuts_.end() || *cut >= end_)) --cut;  // a higher one must do
    if (cut == cuts_.end() || *cut >= end_ || *cut <= rows_) break;
    end_ = *cut;
  }
  strips_->push_back({rows_, std::make_shared<Texture>(pixels_->width, end_ - rows_, nullptr, scale_)});
}
