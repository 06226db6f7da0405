/*
 * Turns rows of written notes into finished sounds. compose takes the rows in order, and addVoice
 * reads a row's notes and plays them into the buffer of the sound it names, so rows with the same
 * name mix. Only when all voices are in does end fold or trim each sound, since later voices still
 * need the full buffer.
 */
#include "tools/compose/Score.h"

#include <cmath>
#include <sstream>
#include <stdexcept>

namespace {

constexpr double FIRST_STEP = 293.66;  // D
constexpr int SEMITONES[] = {0, 2, 4, 5, 7, 9, 11};
constexpr double RINGING = 4;  // seconds that the longest note needs to die

// Marks add up, and any mark but an apostrophe lowers by an octave. "5," is 7 - 12 = -5 semitones
// from the first step: 293.66 * 2^(-5/12), about 220 hertz.
double pitchOf(const std::string& word) {
  if (word.empty() || word[0] < '1' || word[0] > '7') throw std::runtime_error("\"" + word + "\" is no note");
  int octave = 0;
  for (char mark : word.substr(1)) octave += mark == '\'' ? 1 : -1;
  return FIRST_STEP * std::exp2(octave + SEMITONES[word[0] - '1'] / 12.0);
}

double secondsIn(const Row& voice) { return voice.number("beats", 0) * 60 / voice.number("tempo"); }

void addVoice(Sound& sound, const Row& voice) {
  auto notes = readNotes(voice["notes"], voice.number("tempo"));
  const double end = notes.empty() ? 0 : notes.back().start + notes.back().length;
  const double whole = std::max(secondsIn(voice), end);
  const auto needed = std::size_t((whole + RINGING) * SAMPLES_PER_SECOND);
  if (sound.size() < needed) sound.resize(needed);
  // The extra note starts where the phrase ends, so rests at the end count, which notes itself
  // doesn't show: "1 0" at tempo 60 gives a phrase of 2 seconds.
  const double phrase = readNotes(voice["notes"] + " 1", voice.number("tempo")).back().start;
  // The margin of a millisecond keeps rounding from starting one more repeat at the very end.
  for (double start = 0; start < whole - 0.001; start += phrase)  // a short phrase comes again until the end
    for (Note note : notes) {
      note.start += start;
      note.loudness = voice.number("loudness", 1);
      if (note.start < whole) play(voice["instrument"], note, sound);
    }
}

// The tail of music rings into its beginning; any other sound ends when nothing can be heard any more.
void end(Sound& sound, double seconds) {
  if (seconds > 0) {
    const auto length = std::size_t(seconds * SAMPLES_PER_SECOND);
    // The remainder wraps a tail longer than the music as often as needed. With a length of 64000,
    // sample 70000 is added to sample 6000.
    for (std::size_t i = length; i < sound.size(); ++i) sound[i % length] += sound[i];
    sound.resize(length);
    return;
  }
  while (sound.size() > 1 && std::abs(sound.back()) < 0.002f) sound.pop_back();
}

}  // namespace

std::vector<Note> readNotes(const std::string& text, double beatsPerMinute) {
  std::vector<Note> notes;
  std::istringstream words(text);
  double now = 0;
  for (std::string word; words >> word;) {
    if (word == "|") continue;
    const auto colon = word.find(':');
    const double length =
        (colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1))) * 60 / beatsPerMinute;
    // A "-" before any note falls through to pitchOf, which refuses it. A rest adds no note and
    // only moves the time on.
    if (word == "-" && !notes.empty())
      notes.back().length += length;
    else if (word[0] != '0')
      notes.push_back({now, length, pitchOf(word.substr(0, colon)), 1});
    now += length;
  }
  return notes;
}

std::map<std::string, Sound> compose(const std::vector<Row>& voices) {
  std::map<std::string, Sound> sounds;
  std::map<std::string, double> lengths;
  for (const Row& voice : voices) try {
      addVoice(sounds[voice["sound"]], voice);
      // The longest "beats" among the voices decides; if none has any, this stays 0 and end trims
      // the silence instead.
      lengths[voice["sound"]] = std::max(lengths[voice["sound"]], secondsIn(voice));
    } catch (const std::exception& error) {
      throw std::runtime_error(voice.where() + ", " + voice["sound"] + ": " + error.what());
    }
  for (auto& [name, sound] : sounds) end(sound, lengths[name]);
  return sounds;
}
