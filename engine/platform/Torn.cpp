#include "engine/platform/Torn.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <string>

#include "engine/platform/Files.h"

namespace {

// Some programs write a few words of their own behind a picture.
std::string endOf(const std::filesystem::path& file) {
  constexpr std::streamoff MOST = 4096;
  std::ifstream picture(file, std::ios::binary | std::ios::ate);
  const std::streamoff size = picture.tellg();
  if (size <= 0) return {};
  std::string end(static_cast<size_t>(std::min(MOST, size)), '\0');
  picture.seekg(-static_cast<std::streamoff>(end.size()), std::ios::end);
  picture.read(end.data(), static_cast<std::streamsize>(end.size()));
  return end;
}

// Many a PNG is called .jpg: its first byte tells what it is.
bool isWholePicture(const std::filesystem::path& file) {
  const bool isJpeg = std::ifstream(file, std::ios::binary).get() == 0xFF;
  return endOf(file).find(isJpeg ? "\xFF\xD9" : "IEND") != std::string::npos;
}

bool isWholeXml(const std::filesystem::path& file) {
  const std::string text = readWhole(file).value_or("");
  return static_cast<bool>(pugi::xml_document().load_buffer(text.data(), text.size()));
}

bool isWholeJson(const std::filesystem::path& file) {
  return nlohmann::json::accept(readWhole(file).value_or(""));
}

// The last line may lack its end, as some programs save it, but no cells; and nobody knows what a heading
// lacks.
bool isWholeTable(const std::filesystem::path& file) {
  const auto cells = [](const std::string& line) { return std::ranges::count(line, '\t'); };
  std::ifstream table(file, std::ios::binary);
  std::string heading;
  if (!std::getline(table, heading) || heading.empty() || table.eof()) return false;
  for (std::string line; std::getline(table, line);)
    if (table.eof()) return cells(line) >= cells(heading);
  return true;
}

}  // namespace

bool isTorn(const std::filesystem::path& file) {
  static const std::map<std::string, bool (*)(const std::filesystem::path&)> KINDS = {
      {".png", isWholePicture}, {".jpg", isWholePicture}, {".jpeg", isWholePicture},
      {".xml", isWholeXml},     {".json", isWholeJson},   {".tsv", isWholeTable}};
  const auto isWhole = KINDS.find(file.extension());
  if (isWhole != KINDS.end()) return !isWhole->second(file);
  std::error_code failed;
  return std::filesystem::file_size(file, failed) == 0 || failed;
}
