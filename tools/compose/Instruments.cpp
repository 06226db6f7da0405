/*
 * Synthesises notes by adding samples to a buffer that other notes may already have filled. play
 * finds the instrument's function by name, and that function hands add a lambda giving the wave at
 * a moment of the note. add turns start and duration into a range of samples and calls the lambda
 * once for each, in rising time. Most lambdas carry a phase, a filter or noise from one call to
 * the next, so they depend on that order and on one call per sample.
 */
#include "tools/compose/Instruments.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <random>
#include <stdexcept>

namespace {

constexpr double TURN = 2 * M_PI;

class Noise {
 public:
  // The engine gives 0 to 4294967295, so this runs from -1 to just below 1. A new Noise starts
  // from the same seed, so two notes of one instrument get the same noise.
  double operator()() { return engine() / 2147483648.0 - 1; }

 private:
  std::mt19937 engine;  // the same noise in every build
};

// Adds what a function gives for each moment of a note, in seconds from its start.
template <class Wave>
void add(Sound& sound, const Note& note, double seconds, Wave wave) {
  const auto begin = std::size_t(note.start * SAMPLES_PER_SECOND);
  // A note that outlasts the buffer is cut at its end, and one that starts behind it adds nothing;
  // the buffer doesn't grow here.
  const auto end = std::min(sound.size(), begin + std::size_t(seconds * SAMPLES_PER_SECOND));
  for (auto i = begin; i < end; ++i)
    sound[i] += float(note.loudness * wave(double(i - begin) / SAMPLES_PER_SECOND));
}

double fade(double time, double halfLife) { return std::exp2(-time / halfLife); }

// A string that was plucked: noise runs round in a loop and loses its edges.
void pluck(Sound& sound, const Note& note) {
  // One round of the loop lasts as many samples as it has, and half a one for the softening. What is missing
  // to a true pitch is left to a filter that delays by less than a sample.
  const double round = SAMPLES_PER_SECOND / note.pitch - 0.5;
  std::vector<double> string(std::max(2, int(round - 0.1)));
  const double rest = round - double(string.size()), share = (1 - rest) / (1 + rest);
  Noise noise;
  double soft = 0;
  for (double& sample : string) sample = soft = soft * 0.4 + noise() * 0.6;
  std::size_t at = 0;
  double before = 0, came = 0, went = 0;
  add(sound, note, 2.6, [&](double time) {
    // The mean of two neighbours dulls the sound, and 0.4985 instead of 0.5 takes 0.3 percent of
    // the strength in each round.
    const double sample = string[at], softened = (sample + before) * 0.4985;
    before = sample;
    // An all-pass filter: it needs the previous input and its own previous output, so came may
    // change only after this line.
    went = share * (softened - went) + came;
    came = softened;
    string[at] = went;
    at = (at + 1) % string.size();
    return sample * 0.9 * fade(time, 1.1);
  });
}

void flute(Sound& sound, const Note& note) {
  Noise noise;
  double phase = 0;
  add(sound, note, note.length + 0.12, [&](double time) {
    const double breath =
        std::min(1.0, time / 0.07) * std::clamp((note.length + 0.12 - time) / 0.12, 0.0, 1.0);
    // The phase is summed up sample by sample because the pitch wavers by 0.6 percent; multiplying
    // the momentary pitch by the whole time would bend it more and more as the note goes on.
    phase += TURN * note.pitch * (1 + 0.006 * std::sin(TURN * 5.2 * time) * std::min(1.0, time * 3)) /
             SAMPLES_PER_SECOND;
    return breath * (0.5 * std::sin(phase) + 0.16 * std::sin(2 * phase) + 0.07 * std::sin(3 * phase) +
                     0.025 * noise());
  });
}

void bowed(Sound& sound, const Note& note) {
  double phase = 0;
  add(sound, note, note.length + 0.2, [&](double time) {
    // The bow swells for 0.14 seconds and dies away in the 0.2 seconds after the note's length, so
    // neither end clicks.
    const double bow = std::min(1.0, time / 0.14) * std::clamp((note.length + 0.2 - time) / 0.2, 0.0, 1.0);
    phase += TURN * note.pitch * (1 + 0.008 * std::sin(TURN * 5.6 * time)) / SAMPLES_PER_SECOND;
    double sample = 0;
    for (int k = 1; k <= 7; ++k) sample += std::sin(k * phase) / (k + 0.6);
    return 0.3 * bow * sample;
  });
}

void drum(Sound& sound, const Note& note) {
  Noise noise;
  double phase = 0;
  const double low = note.pitch / 7;
  add(sound, note, 0.9, [&](double time) {
    // The tone starts at 2.3 times its final pitch and drops fast: a note of 440 has a low of 62.9
    // hertz, starts near 145 and has lost half the surplus after 0.025 seconds.
    phase += TURN * low * (1 + 1.3 * fade(time, 0.025)) / SAMPLES_PER_SECOND;
    return std::sin(phase) * fade(time, 0.13) + 0.3 * noise() * fade(time, 0.008);
  });
}

// Metal and wood: tones that don't belong together, each dying in its own time.
struct Tone {
  double ratio, share, halfLife;
};
void strike(Sound& sound, const Note& note, std::initializer_list<Tone> tones, double click) {
  Noise noise;
  double seconds = 0;
  // After eight half-lives a tone is down to 1/256, so the slowest one sets the duration. The
  // note's own length plays no part.
  for (const Tone& tone : tones) seconds = std::max(seconds, tone.halfLife * 8);
  add(sound, note, seconds, [&](double time) {
    double sample = click * noise() * fade(time, 0.006);
    for (const Tone& tone : tones)
      sample += tone.share * std::sin(TURN * note.pitch * tone.ratio * time) * fade(time, tone.halfLife);
    return sample;
  });
}

void wood(Sound& sound, const Note& note) { strike(sound, note, {{2, 0.8, 0.018}, {3.1, 0.4, 0.012}}, 0.3); }
void bell(Sound& sound, const Note& note) {
  strike(sound, note, {{4, 0.5, 0.3}, {11.04, 0.2, 0.12}, {21.6, 0.1, 0.05}}, 0.05);
}
void gong(Sound& sound, const Note& note) {
  strike(sound, note,
         {{0.25, 0.5, 0.6},
          {0.37, 0.4, 0.5},
          {0.52, 0.35, 0.4},
          {0.81, 0.25, 0.3},
          {1.27, 0.2, 0.2},
          {2.1, 0.12, 0.1}},
         0.3);
}
void blade(Sound& sound, const Note& note) {
  strike(sound, note, {{4.8, 0.3, 0.09}, {7.1, 0.3, 0.07}, {9.9, 0.25, 0.05}, {13.3, 0.2, 0.03}}, 0.9);
}

// Air: noise through a filter whose tone rises and falls with the note.
void wind(Sound& sound, const Note& note) {
  Noise noise;
  double low = 0, band = 0;
  add(sound, note, note.length, [&](double time) {
    const double swell = std::sin(M_PI * time / note.length);
    // The filter's tone moves from 0.6 to 2.6 times the pitch and back. The cap at a fifth of the
    // sample rate, 6400 hertz, keeps the two coupled lines below from running away.
    const double cut =
        2 * std::sin(M_PI * std::min(0.2, note.pitch * (0.6 + 2 * swell) / SAMPLES_PER_SECOND));
    low += cut * band;
    band += cut * (noise() - low - 0.35 * band);
    return 0.8 * swell * swell * band;
  });
}

void rumble(Sound& sound, const Note& note) {
  Noise noise;
  double low = 0, lower = 0;
  // A higher pitch lets more treble through the two low-passes in a row; from 2000 hertz on the
  // share stays at 0.5.
  const double share = std::min(0.5, note.pitch / 4000);
  add(sound, note, note.length + 0.6, [&](double time) {
    low += share * (noise() - low);
    lower += share * (low - lower);
    return 4 * lower * std::min(1.0, time / 0.01) * fade(time, note.length / 2);
  });
}

void fire(Sound& sound, const Note& note) {
  Noise noise;
  double spark = 0, low = 0;
  add(sound, note, note.length, [&](double time) {
    const double swell = std::sin(M_PI * time / note.length);
    // Noise exceeds 0.9985 in about 0.075 percent of the samples, which makes some 24 sparks a
    // second. Each halves in about 46 samples, or 1.4 milliseconds.
    if (noise() > 0.9985) spark = noise();
    spark *= 0.985;
    low += 0.06 * (noise() - low);
    return swell * (1.6 * low + 0.7 * spark * noise());
  });
}

const std::map<std::string, void (*)(Sound&, const Note&)> PLAYERS = {
    {"pluck", pluck}, {"flute", flute}, {"bowed", bowed}, {"drum", drum}, {"wood", wood},     {"bell", bell},
    {"gong", gong},   {"blade", blade}, {"wind", wind},   {"fire", fire}, {"rumble", rumble},
};

}  // namespace

void play(const std::string& instrument, const Note& note, Sound& sound) {
  const auto player = PLAYERS.find(instrument);
  if (player == PLAYERS.end()) throw std::runtime_error("nobody plays the " + instrument);
  player->second(sound, note);
}
