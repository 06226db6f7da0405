#include "engine/platform/Sound.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <mutex>
#include <numbers>
#include <thread>
#include <vector>

#include "engine/platform/Files.h"
#include "tests/engine/Folder.h"

namespace {

constexpr int RATE = 44100;

// What the mixer gave the device, in the loudest sample of each millisecond.
class Ear {
 public:
  Ear() {
    Mix_SetPostMix([](void* ear, uint8_t* bytes, int size) { static_cast<Ear*>(ear)->hear(bytes, size); },
                   this);
  }
  ~Ear() { Mix_SetPostMix(nullptr, nullptr); }

  // How loud it gets in the next moments, from 0 to 1.
  float loudest(milliseconds within) {
    {
      std::lock_guard lock(mutex_);
      loudest_ = 0;
    }
    std::this_thread::sleep_for(within);
    std::lock_guard lock(mutex_);
    return static_cast<float>(loudest_) / 32768;
  }

 private:
  void hear(const uint8_t* bytes, int size) {
    auto samples = reinterpret_cast<const int16_t*>(bytes);
    std::lock_guard lock(mutex_);
    for (int i = 0; i < size / 2; ++i) loudest_ = std::max(loudest_, std::abs(int{samples[i]}));
  }
  std::mutex mutex_;
  int loudest_ = 0;
};

template <class Number>
void append(std::string& bytes, Number number) {
  bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}

// A tone of a quarter of the full loudness.
std::string wave(milliseconds length) {
  std::string samples;
  for (int i = 0; i < RATE * length.count() / 1000; ++i)
    append(samples, static_cast<int16_t>(8192 * std::sin(2 * std::numbers::pi * 441 * i / RATE)));
  std::string file = "RIFF";
  append(file, static_cast<uint32_t>(36 + samples.size()));
  file += "WAVEfmt ";
  append(file, uint32_t{16});
  append(file, uint16_t{1});
  append(file, uint16_t{1});
  append(file, uint32_t{RATE});
  append(file, uint32_t{RATE * 2});
  append(file, uint16_t{2});
  append(file, uint16_t{16});
  file += "data";
  append(file, static_cast<uint32_t>(samples.size()));
  return file + samples;
}

class SoundTest : public testing::Test {
 protected:
  void SetUp() override {
    std::ofstream(folder / "click.wav", std::ios::binary) << wave(300ms);
    std::ofstream(folder / "march.wav", std::ios::binary) << wave(100ms);
    std::ofstream(folder / "gong.wav", std::ios::binary) << wave(5s);
    readFilesFrom({folder});
  }
  void TearDown() override {
    muteAll(false);
    stopEffects();
    stopMusic();
    readFilesFrom({});
  }
  Folder folder;
  Ear ear;
};

}  // namespace

TEST_F(SoundTest, twentyOfAKindAtOnceAreNoLouderThanOne) {
  for (int i = 0; i < 20; ++i) playEffect("click.wav");
  EXPECT_NEAR(ear.loudest(150ms), 0.25, 0.02);
  stopEffect("click.wav");
  ear.loudest(50ms);
  EXPECT_EQ(ear.loudest(50ms), 0);
}

TEST_F(SoundTest, theNewestOfAKindIsAlwaysHeard) {
  constexpr float SILENT = 0;
  for (int i = 0; i < 10; ++i) {
    playEffect("gong.wav", SILENT);
    std::this_thread::sleep_for(60ms);
  }
  playEffect("gong.wav");
  EXPECT_GT(ear.loudest(100ms), 0.2);
}

TEST_F(SoundTest, musicIsLoopedAndFades) {
  playMusic("march.wav", 1, 500ms);
  EXPECT_LT(ear.loudest(100ms), 0.15);
  ear.loudest(500ms);
  EXPECT_NEAR(ear.loudest(100ms), 0.25, 0.02);
  stopMusic(10s);
  auto before = std::chrono::steady_clock::now();
  playMusic("march.wav", 0.5);
  EXPECT_LT(std::chrono::steady_clock::now() - before, 1s) << "the next piece waits for the last one's end";
  ear.loudest(50ms);
  EXPECT_NEAR(ear.loudest(100ms), 0.125, 0.02);
}

TEST_F(SoundTest, standsStillInTheBackground) {
  playMusic("march.wav");
  pauseMusic();
  muteAll(true);
  playEffect("click.wav");
  muteAll(false);
  ear.loudest(50ms);
  EXPECT_EQ(ear.loudest(100ms), 0) << "what the game paused stays so";
  resumeMusic();
  EXPECT_GT(ear.loudest(100ms), 0.2);
}

TEST_F(SoundTest, aMissingFileIsSilent) {
  playEffect("none.wav");
  playMusic("none.wav");
  ear.loudest(50ms);
  EXPECT_EQ(ear.loudest(50ms), 0);
}
