/*
 * Checks that a tall picture read as several strips looks the same as one held in a single
 * texture. The fixture writes a painted landscape to a PNG file, reads it back through
 * TextureReader and photographs pictures on the stage. Comparing two such screenshots pixel by
 * pixel would reveal a seam or a misplaced row.
 */
#include "engine/render/TextureReader.h"

#include "engine/platform/Files.h"
#include "tests/TestFolder.h"
#include "tests/engine/OnStage.h"

namespace {

constexpr int WIDTH = 1000, HEIGHT = 1500;

// No two rows are alike, so that one too many or too few shows.
Screenshot landscape() {
  Screenshot painted{WIDTH, HEIGHT, {}};
  for (int y = 0; y < HEIGHT; ++y)
    for (int x = 0; x < WIDTH; ++x)
      for (const int channel : {y * 37, y * 11 + x, y / 6, 255})
        painted.pixels.push_back(static_cast<uint8_t>(channel));
  return painted;
}

// Both must have the same size, since the first one's length bounds the loop. Channels may differ
// by 2, and alpha is not compared.
int differences(const Screenshot& one, const Screenshot& other) {  // in pixels
  int count = 0;
  for (size_t i = 0; i < one.pixels.size(); i += 4) {
    const auto differs = [&](size_t channel) {
      return std::abs(one.pixels[i + channel] - other.pixels[i + channel]) > 2;
    };
    if (differs(0) || differs(1) || differs(2)) ++count;
  }
  return count;
}

class TallPicture : public Drawn {
 protected:
  TestFolder folder;
  const Screenshot painted = landscape();

  std::shared_ptr<const TextureStrips> read(std::vector<int> cuts = {}) {
    const std::filesystem::path file = folder.path / "land.png";
    painted.write(file);
    TextureReader reader({.file = [file] { return readWhole(file).value_or(""); }, .cuts = std::move(cuts)});
    // The deadline is already due at each call, so the reading advances in portions and must
    // resume where it stopped.
    while (!reader.workUntil(std::chrono::steady_clock::now())) {
    }
    return reader.strips();
  }
  Screenshot shown(const Picture& picture, float scale, float rotation) {
    // The picture shown before has to go, or it would be in this screenshot as well.
    stage.root().removeChildren();
    Image& image = stage.root().add<Image>(picture);
    image.scale(scale);
    image.rotation(rotation);
    image.position(10.3f, -20.7f);
    return window.screenshot();
  }
};

TEST_F(TallPicture, comesInStripsThatShowNoSeam) {
  const auto strips = read();
  const Picture torn({strips, strips->front().texture.get()});
  const Picture whole(std::make_shared<Texture>(WIDTH, HEIGHT, painted.pixels.data()));
  // With less than 750 rows each, at least three strips are needed for 1500.
  for (const TextureStrip& strip : *strips) EXPECT_LT(strip.texture->height(), HEIGHT / 2);
  EXPECT_EQ(torn.size, whole.size);

  // The first part begins and ends between pixels and spans rows 300 to 1200, and so crosses from
  // strip to strip.
  const Rect middle{100.5f, 300.25f, 600, 900.5f}, low{0, 1400, 500, 100};
  for (const auto& [scale, rotation] : {std::pair{0.3f, 0.f}, {0.37f, 0.3f}, {1.f, 0.f}, {-0.7f, 2.8f}})
    for (const auto& [one, other] : {std::pair{torn, whole},
                                     {torn.part(middle), whole.part(middle)},
                                     {torn.part(low), whole.part(low)}}) {
      const int different = differences(shown(one, scale, rotation), shown(other, scale, rotation));
      // Where it is turned, a pixel of its outline may fall to the other side.
      EXPECT_LE(different, rotation == 0 ? 0 : 3) << "at scale " << scale << ", turned by " << rotation;
    }
}

TEST_F(TallPicture, isTornOnlyWhereThereIsNoGap) {
  const auto strips = read({100, 1200});
  // The 1100 rows between the cuts are too many for one strip, so there are at least two there,
  // one above and one below.
  ASSERT_GT(strips->size(), 3u);
  EXPECT_FALSE(strips->front().texture->below());
  EXPECT_EQ((*strips)[1].top, 100);
  EXPECT_TRUE((*strips)[1].texture->below());
  EXPECT_EQ(strips->back().top, 1200);
  EXPECT_FALSE((*strips)[strips->size() - 2].texture->below());
}

}  // namespace
