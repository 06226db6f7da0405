/*
 * Maps sound names to files and hands these to the platform's player, subject to two saved
 * switches, one for effects and one for music. The music last asked for is held in one shared
 * record, whether or not it may play, so that switching music on later can begin or resume it. A
 * name can be found only after readSounds or addSound has entered it.
 */
#include "game/core/Sounds.h"

#include <functional>
#include <map>
#include <pugixml.hpp>

#include "engine/platform/Log.h"
#include "engine/platform/Sound.h"
#include "game/core/Settings.h"

namespace {

std::map<std::string, std::string, std::less<>> files;

struct Music {
  std::string file;
  float volume = 0;
  bool hasBegun = false;
} wanted;

void beginMusic() {
  if (wanted.file.empty()) return;
  wanted.hasBegun = true;
  playMusic(wanted.file, wanted.volume, 3s);
}

std::string fileOf(std::string_view name) {
  auto known = files.find(name);
  if (known != files.end()) return known->second;
  trace("soundError " + std::string(name));
  return "";
}

}  // namespace

bool readSounds(std::string_view xml) {
  pugi::xml_document document;
  if (!document.load_buffer(xml.data(), xml.size())) return false;
  for (const auto& sound : document.select_nodes("//*[@soundName]"))
    addSound(sound.node().attribute("soundUrl").value(), sound.node().attribute("soundName").value());
  return true;
}

bool addSound(const std::string& file, const std::string& name) { return files.emplace(name, file).second; }

void playSound(std::string_view name, float volume) {
  if (!isEffectSoundOpen()) return;
  if (std::string file = fileOf(name); !file.empty()) playEffect(file, volume);
}

void killSound(std::string_view name) {
  if (auto known = files.find(name); known != files.end()) stopEffect(known->second);
}

void playBgSound(std::string_view name, float volume) {
  stopMusic();  // also when the name is not known
  // Replacing the whole record also resets hasBegun, so music asked for while the switch is off
  // begins at the next openBgSound(true) instead of being resumed.
  wanted = {fileOf(name), volume};
  if (isBgSoundOpen()) beginMusic();
}

void stopBgSound(bool fade) {
  wanted = {};
  stopMusic(fade ? 1s : 0s);
}

// An unknown name gives an empty file, which would match an empty wish without the first check.
bool isBgSound(std::string_view name) { return !wanted.file.empty() && wanted.file == fileOf(name); }

bool isEffectSoundOpen() { return savedVar("soundEnabled", true); }

void openEffectSound(bool open) {
  saveVar("soundEnabled", open);
  if (!open) stopEffects();
}

bool isBgSoundOpen() { return savedVar("bgSoundEnabled", true); }

void openBgSound(bool open) {
  saveVar("bgSoundEnabled", open);
  if (!open) return pauseMusic();
  wanted.hasBegun ? resumeMusic() : beginMusic();
}
