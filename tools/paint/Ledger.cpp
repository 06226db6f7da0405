/*
 * Keeps a fingerprint of every painted pack in a text file, a path and a number to a line. The
 * constructor reads it, isPainted() compares, note() adds a line at once, and save() writes the
 * list anew without lines that were replaced or forgotten.
 */
#include "tools/paint/Ledger.h"

#include <cstdint>
#include <fstream>
#include <string_view>

namespace {

// Raise it when the same drawings are to come out differently.
constexpr std::string_view PAINTER = "2";

// FNV-1a with 64 bits: the same on every machine, unlike std::hash.
class Fingerprint {
 public:
  void add(std::string_view text) {
    for (unsigned char byte : text) hash = (hash ^ byte) * 0x100000001b3;
    hash = (hash ^ 0xff) * 0x100000001b3;  // "ab", "c" is not "a", "bc"
  }
  std::string text() const { return std::to_string(hash); }

 private:
  uint64_t hash = 0xcbf29ce484222325;
};

std::string fingerprint(const Pack& pack) {
  Fingerprint result;
  result.add(PAINTER);
  for (const Frame& frame : pack.frames) {
    result.add(frame.name);
    result.add(frame.svg);
    if (!frame.light.empty()) result.add(frame.light);
    if (!frame.look.empty()) result.add(frame.look);
  }
  if (pack.scale != Pack().scale) result.add(std::to_string(pack.scale));
  for (const auto& [part, grid] : pack.grids) {
    result.add(part);
    result.add(grid);
  }
  return result.text();
}

}  // namespace

Ledger::Ledger(const std::filesystem::path& folder) : file(folder / "painted.txt") {
  std::ifstream in(file);
  // An entry counts only while its picture exists, so a deleted one is painted again. The later of
  // two lines for a path wins, which lets note() simply append. Paths must have no spaces.
  for (std::string path, print; in >> path >> print;)
    if (exists(folder / (path + ".png")) || exists(folder / path)) fingerprints[path] = print;
}

bool Ledger::isPainted(const std::string& path, const Pack& pack) const {
  const auto known = fingerprints.find(path);
  return known != fingerprints.end() && known->second == fingerprint(pack);
}

void Ledger::note(const std::string& path, const Pack& pack) {
  fingerprints[path] = fingerprint(pack);
  std::ofstream(file, std::ios::app) << path << ' ' << fingerprints[path] << '\n';
}

void Ledger::save() const {
  std::filesystem::path fresh = file;
  fresh += ".new";
  std::ofstream out(fresh);
  for (const auto& [path, print] : fingerprints) out << path << ' ' << print << '\n';
  // Closing empties the buffer into the new file before it takes the old one's place.
  out.close();
  std::filesystem::rename(fresh, file);
}
