/*
 * Reads prepared players from a file and picks an even sample of them.
 */
#include "server/Lords.h"

#include <algorithm>
#include <stdexcept>
#include <string_view>

#include "engine/platform/Files.h"

std::vector<Player> lords(int most) {
  if (most <= 0) return {};
  const auto text = readFile("lords.jsonl");
  if (!text) throw std::runtime_error("lords.jsonl is missing, which the build makes");
  std::vector<std::string_view> lines;  // a player each, by level
  for (size_t begin = 0, end; (end = text->find('\n', begin)) != text->npos; begin = end + 1)
    lines.push_back(std::string_view(*text).substr(begin, end - begin));
  std::vector<Player> lords;
  const size_t count = std::min(lines.size(), static_cast<size_t>(most));
  for (size_t i = 0; i < count; ++i) lords.push_back(readPlayer(lines[i * lines.size() / count]));
  return lords;
}
