#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What the game reads. A name is a path such as "ui/UIVip.xml", looked for in each folder in turn;
// a name that leads out of them is never found. One that is empty or torn gives way to one that lies beneath.
void readFilesFrom(std::vector<std::filesystem::path> folders);
void readFilesFirstFrom(std::filesystem::path folder);  // newer ones than those of the other folders
// What serves only together, such as a picture and its description, names its partner: both give way
// together.
std::optional<std::string> readFile(std::string_view name, std::string_view partner = {});
std::optional<std::filesystem::path> findFile(std::string_view name, std::string_view partner = {});
std::vector<std::string> readEach(std::string_view name);  // of all folders, in their order
std::optional<std::string> readFileIn(const std::filesystem::path& folder, std::string_view name);

// What the player's device keeps: small records by name, each written as a whole or not at all.
void keepRecordsIn(std::filesystem::path folder);
std::optional<std::string> readRecord(std::string_view name);
bool writeRecord(std::string_view name, std::string_view content);  // false: the old one stands
std::filesystem::path findRecordFolder(std::string_view name);  // that somebody has put among them, or none

// Any file, on any thread.
std::optional<std::string> readWhole(const std::filesystem::path& file);
// Empty where there is none. One that is there and cannot be read throws: it is not to be taken for a new
// one.
std::string readIfThere(const std::filesystem::path& file);
// A crash or a full disk leaves the old or the new content, never a mixture.
bool writeWhole(const std::filesystem::path& file, std::string_view content);

// Many files of one folder, by name, hardly slower than one. For whoever can write them again, since false, a
// kill or a machine that stops can leave some of them half written.
bool writeOver(const std::filesystem::path& folder, const std::map<std::string, std::string>& contents);

// Puts it at the end of the file, and on the disk. False: the file is as it was.
bool append(const std::filesystem::path& file, std::string_view content);

// Gone also after a crash. True where there was no such file.
bool removeForGood(const std::filesystem::path& file);

// Left behind by whoever was killed while he wrote. Nobody else may write there now.
void removeDrafts(const std::filesystem::path& folder);
