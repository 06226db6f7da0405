/*
 * Levels a sound and writes it as a mono MP3. The whole sound is encoded in memory first, and the
 * file is opened only once encoding, flushing and the tag have succeeded, so a failing encoder
 * leaves an existing file alone.
 */
#include "tools/compose/Sound.h"

#include <lame/lame.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace {

constexpr int KILOBITS = 96;
constexpr float LOUDEST = 0.85f;

void level(Sound& sound) {
  // The floor keeps silence from being divided by zero.
  float peak = 0.001f;
  for (float sample : sound) peak = std::max(peak, std::abs(sample));
  // The peak lands at 0.85, while a sample of half the peak comes out near 0.55, so quieter parts
  // gain.
  for (float& sample : sound) sample = std::tanh(sample / peak * 1.2f) / std::tanh(1.2f) * LOUDEST;
}

}  // namespace

void save(Sound sound, const std::filesystem::path& file) {
  level(sound);
  const std::unique_ptr<lame_global_flags, decltype(&lame_close)> encoder(lame_init(), lame_close);
  lame_set_in_samplerate(encoder.get(), SAMPLES_PER_SECOND);
  lame_set_num_channels(encoder.get(), 1);
  lame_set_mode(encoder.get(), MONO);
  lame_set_brate(encoder.get(), KILOBITS);
  if (lame_init_params(encoder.get()) < 0) throw std::runtime_error("the encoder refuses its settings");

  std::vector<unsigned char> bytes(sound.size() * 5 / 4 + 7200 * 2);  // the size its documentation asks for
  int length = lame_encode_buffer_ieee_float(encoder.get(), sound.data(), nullptr, int(sound.size()),
                                             bytes.data(), int(bytes.size()));
  // The encoder holds back its last samples until it is flushed. A negative length is an error, so
  // nothing is flushed then.
  if (length >= 0)
    length += lame_encode_flush(encoder.get(), bytes.data() + length, int(bytes.size()) - length);
  if (length <= 0) throw std::runtime_error("the encoder gave nothing");
  // The first frame was left empty for this: how much silence the encoder has put around the sound.
  if (lame_get_lametag_frame(encoder.get(), bytes.data(), bytes.size()) == 0)
    throw std::runtime_error("the encoder doesn't tell its padding");
  std::ofstream out(file, std::ios::binary);
  out.write(reinterpret_cast<const char*>(bytes.data()), length);
  // Flushing before the check brings out write errors that would otherwise stay in the stream's
  // buffer.
  if (!out.flush()) throw std::runtime_error("can't write " + file.string());
}
