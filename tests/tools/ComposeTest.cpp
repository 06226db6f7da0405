/*
 * Checks the tool that turns written scores into sound: reading notes, mixing voices, tuning and
 * saving. The scores pass as rows through compose(), which returns the finished sounds by name,
 * and most checks then measure the samples. pitchOf() and the search for the loudest moment do
 * that measuring, so that the tests need no recordings to compare with.
 */
#include <gmock/gmock.h>

#include <cmath>
#include <fstream>

#include "tools/compose/Score.h"

using testing::ElementsAre;
using testing::Field;

namespace {

// How often a second the sound repeats itself, looked for around an expected pitch.
double pitchOf(const Sound& sound, double expected) {
  // Tries shifts within 6 percent of the expected period and keeps the one where the sound best
  // matches itself eight periods later. At 44100 samples a second, 110 Hz would give 3207 samples
  // for eight periods, hence 110.01 Hz. The sound must reach at least 12000 samples plus the
  // longest shift; if nothing matches, the result is 0.
  const double period = SAMPLES_PER_SECOND / expected;
  double best = 0, pitch = 0;
  for (double lag = period * 0.94; lag < period * 1.06; lag += 0.05) {
    double same = 0;
    const auto far = std::size_t(lag * 8);  // over eight periods a small fault adds up
    for (std::size_t i = 4000; i < 12000; ++i) same += sound[i] * sound[i + far];
    if (same > best) best = same, pitch = SAMPLES_PER_SECOND * 8.0 / double(far);
  }
  return pitch;
}

Row voice(const std::string& instrument, const std::string& beats, const std::string& notes) {
  return {
      {{"sound", "song"}, {"tempo", "120"}, {"beats", beats}, {"instrument", instrument}, {"notes", notes}},
      "here"};
}

}  // namespace

TEST(Score, ReadsNumberedNotes) {
  // At 120 beats a minute a beat lasts 0.5 s. The 5 with a comma lies an octave lower and lasts
  // half a beat, to 0.75; the rest 0 takes one beat, so 6' starts at 1.25, and the dash stretches
  // it to two beats, 1 s. The bar line takes no time.
  const auto notes = readNotes("1 5,:.5 0 | 6' -", 120);
  ASSERT_EQ(notes.size(), 3u);
  EXPECT_THAT(notes[0], Field(&Note::pitch, testing::DoubleNear(293.66, 0.1)));
  EXPECT_THAT(notes[1], Field(&Note::start, 0.5));
  EXPECT_THAT(notes[1], Field(&Note::pitch, testing::DoubleNear(220, 0.1)));
  EXPECT_THAT(notes[2], Field(&Note::start, 1.25));
  EXPECT_THAT(notes[2], Field(&Note::length, 1));
  EXPECT_THROW(readNotes("8", 120), std::runtime_error);
}

TEST(Score, MusicLastsItsBeats) {
  // Eight beats at 120 are 4 s. The plucked notes fill only four beats and the gong starts on the
  // eighth, yet the length follows the beats column. Both voices name the same sound and are mixed
  // into one.
  const auto sounds = compose({voice("pluck", "8", "1 2 3 5"), voice("gong", "8", "0:7 1")});
  EXPECT_EQ(sounds.at("song").size(), 4u * SAMPLES_PER_SECOND);
}

TEST(Score, SaysWhoseVoiceNobodyPlays) {
  EXPECT_THROW(compose({voice("trumpet", "", "1")}), std::runtime_error);
}

// What is heard loudest is what lasts a moment, not a single crack.
TEST(Score, BlowsAreLoudestWhenTheyLand) {
  std::map<std::string, double> landing;
  std::vector<Row> voices = readRows(PROJECT_ROOT "/assets/sound/scores.tsv");
  for (const Row& voice : voices)
    if (!voice["lands"].empty()) landing[voice["sound"]] = voice.number("lands");
  // Goes by the sound's name, so a voice with an empty lands cell stays if another voice of its
  // sound has one.
  std::erase_if(voices, [&](const Row& voice) { return !landing.contains(voice["sound"]); });
  // Keeps the loop below from passing just because hardly any row was left to check.
  ASSERT_GT(landing.size(), 20u);
  // A window of 50 ms, moved on by 10 ms at a time. Its energy is compared, so a single high
  // sample cannot win against a blow that lasts.
  constexpr std::size_t MOMENT = SAMPLES_PER_SECOND / 20;
  for (const auto& [name, sound] : compose(voices)) {
    double loudest = 0, at = 0;
    for (std::size_t begin = 0; begin + MOMENT <= sound.size(); begin += MOMENT / 5) {
      double loudness = 0;
      for (std::size_t i = begin; i < begin + MOMENT; ++i) loudness += sound[i] * sound[i];
      if (loudness > loudest) loudest = loudness, at = double(begin) / SAMPLES_PER_SECOND;
    }
    EXPECT_NEAR(at, landing[name], 0.05) << name;
  }
}

// Else players play the encoder's padding, and music has a hole wherever it is repeated.
TEST(Mp3, TellsHowMuchOfItIsSilence) {
  const auto file = std::filesystem::path(testing::TempDir()) / "click.mp3";
  save(Sound(SAMPLES_PER_SECOND, 0.5f), file);
  std::string head(200, '\0');
  std::ifstream(file, std::ios::binary).read(head.data(), 200);
  EXPECT_THAT(head, testing::HasSubstr("LAME"));
}

TEST(Instruments, StringsAreInTune) {
  for (double pitch : {110.0, 293.66, 587.33, 1174.66}) {
    Sound sound(2 * SAMPLES_PER_SECOND);
    play("pluck", {0, 1, pitch, 1}, sound);
    EXPECT_NEAR(pitchOf(sound, pitch) / pitch, 1, 0.006) << pitch;  // a tenth of a semitone
  }
}
