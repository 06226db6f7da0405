/*
 * Plays effects and one piece of music through SDL_mixer. The free functions pass everything to
 * one Speaker, made at the first call; if the device does not open, it plays nothing from then on.
 * Effects are decoded when first played and kept by name until makeRoom drops them. Pausing and
 * muting are remembered apart, so that ending one does not undo the other.
 */
#include "engine/platform/Sound.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <deque>
#include <map>
#include <memory>
#include <string>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"

namespace {

constexpr int CHANNELS = 32;            // effects that sound together
constexpr size_t SAME_AT_ONCE = 4;      // of one file; more are only noise
constexpr auto SAME_INSTANT = 50ms;     // copies that start together are but louder, until they crackle
// 33,554,432 bytes, at 44,100 samples of 2 channels with 2 bytes each a second, last about 190
// seconds.
constexpr size_t MOST_KEPT = 32 << 20;  // bytes of decoded effects, about three minutes

struct Free {
  void operator()(Mix_Chunk* effect) const { Mix_FreeChunk(effect); }
  void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};

struct Effect {
  std::unique_ptr<Mix_Chunk, Free> sound;  // null: the file cannot be played
  std::chrono::steady_clock::time_point started;
  std::deque<int> channels = {};  // that its copies were started on, the oldest first

  // Both tests are needed: a channel still names its last sound after the end, and may by now play
  // another file.
  bool playsOn(int channel) const { return Mix_Playing(channel) && Mix_GetChunk(channel) == sound.get(); }
};

std::string pathOf(std::string_view file) {
  auto found = findFile(file);
  return found ? found->string() : "";
}

// MIX_MAX_VOLUME is 128, so 0.5 gives 64, and 1.7 is clamped to 128.
int loudness(float volume) { return static_cast<int>(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

// The sound device. It opens when something is first to be heard.
class Speaker {
 public:
  Speaker() : there_(Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0) {
    if (there_) {
      Mix_AllocateChannels(CHANNELS);
    } else {
      trace(std::string("no sound device: ") + Mix_GetError());
    }
  }
  ~Speaker() {
    // Sounds must be freed before the mixer closes; left to themselves, the members would be
    // destroyed after it.
    effects_.clear();
    music_.reset();
    if (there_) Mix_CloseAudio();
  }

  void play(std::string_view file, float volume) {
    if (!there_ || muted_) return;
    Effect& effect = load(file);
    auto now = std::chrono::steady_clock::now();
    // A copy that is dropped does not move `started`: of calls at 0, 30 and 60 ms the first and
    // the third are heard.
    if (!effect.sound || now - effect.started < SAME_INSTANT) return;
    // Channels that have ended or gone to another file are forgotten first. Otherwise they would
    // count towards the four, and halting the oldest could cut off a different sound.
    std::erase_if(effect.channels, [&](int channel) { return !effect.playsOn(channel); });
    if (effect.channels.size() == SAME_AT_ONCE) {
      Mix_HaltChannel(effect.channels.front());
      effect.channels.pop_front();
    }
    // Looks for any free channel. When all 32 are busy the new effect is dropped rather than
    // another one stopped.
    const int channel = Mix_GroupAvailable(-1);
    if (channel < 0) return;
    effect.channels.push_back(channel);
    effect.started = now;
    // A channel keeps the volume of its last sound, so it is set each time.
    Mix_Volume(channel, loudness(volume));
    Mix_PlayChannel(channel, effect.sound.get(), 0);
  }

  void stop(std::string_view file) {
    auto known = effects_.find(file);
    if (known == effects_.end()) return;
    for (int channel = 0; channel < CHANNELS; ++channel)
      if (known->second.playsOn(channel)) Mix_HaltChannel(channel);
  }

  void stopEffects() {
    if (there_) Mix_HaltChannel(-1);
  }

  void playMusic(std::string_view file, float volume, milliseconds fadeIn) {
    if (!there_) return;
    Mix_HaltMusic();  // else the mixer waits, and the program with it, until the last piece has faded out
    music_.reset(Mix_LoadMUS(pathOf(file).c_str()));
    if (!music_) return trace("cannot be played: " + std::string(file));
    Mix_VolumeMusic(loudness(volume));
    Mix_FadeInMusic(music_.get(), -1, static_cast<int>(fadeIn.count()));
    // A new piece ends an earlier pause; while muted it is paused at once and is heard after
    // unmuting.
    pauseMusic(false);
  }

  void stopMusic(milliseconds fadeOut) {
    if (!there_) return;
    // A paused piece has nothing to fade and is halted at once.
    bool fades = fadeOut > 0ms && !Mix_PausedMusic();
    fades ? Mix_FadeOutMusic(static_cast<int>(fadeOut.count())) : Mix_HaltMusic();
  }

  void pauseMusic(bool paused) {
    musicPaused_ = paused;
    if (there_) musicPaused_ || muted_ ? Mix_PauseMusic() : Mix_ResumeMusic();
  }

  void mute(bool muted) {
    muted_ = muted;
    if (there_) muted_ ? Mix_Pause(-1) : Mix_Resume(-1);
    // Applies the remembered pause again under the new muting: music paused before muting stays
    // paused after it.
    pauseMusic(musicPaused_);
  }

 private:
  Effect& load(std::string_view file) {
    if (auto known = effects_.find(file); known != effects_.end()) return known->second;
    // Room is made before the new entry exists. Its `started` is still zero, so it would count as
    // the oldest and be dropped while its reference is handed out. The limit may thus be exceeded
    // by the newest effect until the next load.
    makeRoom();
    Effect& effect = effects_[std::string(file)];
    // A failure stays in the map as null, so that later calls neither search the disk nor trace
    // again while it is kept.
    effect.sound.reset(Mix_LoadWAV(pathOf(file).c_str()));
    if (!effect.sound) trace("cannot be played: " + std::string(file));
    return effect;
  }

  // Whatever was heard longest ago goes first.
  void makeRoom() {
    size_t kept = 0;
    for (const auto& [file, effect] : effects_) kept += effect.sound ? effect.sound->alen : 0;
    while (kept > MOST_KEPT) {
      auto oldest =
          std::ranges::min_element(effects_, {}, [](const auto& entry) { return entry.second.started; });
      kept -= oldest->second.sound ? oldest->second.sound->alen : 0;
      effects_.erase(oldest);
    }
  }

  bool there_, muted_ = false, musicPaused_ = false;
  // The transparent comparison lets a string_view be looked up without making a string.
  std::map<std::string, Effect, std::less<>> effects_;
  std::unique_ptr<Mix_Music, Free> music_;
};

Speaker& speaker() {
  static Speaker speaker;
  return speaker;
}

}  // namespace

void playEffect(std::string_view file, float volume) { speaker().play(file, volume); }
void stopEffect(std::string_view file) { speaker().stop(file); }
void stopEffects() { speaker().stopEffects(); }

void playMusic(std::string_view file, float volume, milliseconds fadeIn) {
  speaker().playMusic(file, volume, fadeIn);
}
void stopMusic(milliseconds fadeOut) { speaker().stopMusic(fadeOut); }
void pauseMusic() { speaker().pauseMusic(true); }
void resumeMusic() { speaker().pauseMusic(false); }

void muteAll(bool muted) { speaker().mute(muted); }
