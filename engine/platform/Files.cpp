/*
 * Finds and reads files in an ordered list of folders, keeps records in a folder of their own, and
 * writes files so that they outlast a crash. Lookups by name pass through findInside, which yields
 * a real path within the folder, and readWhole then fetches the content. Records are written
 * through writeWhole, which fills a draft and renames it. The lookups share the two folder
 * settings, which have no lock; the functions that take a whole path use neither, which is why
 * they can run on any thread.
 */
#include "engine/platform/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <ranges>
#include <span>
#include <stdexcept>
#include <utility>

#include "engine/platform/Log.h"
#include "engine/platform/Torn.h"

namespace fs = std::filesystem;

namespace {

std::vector<fs::path> folders;
fs::path recordFolder;

// Links are followed first, so that none leads out either.
std::optional<fs::path> findInside(const fs::path& folder, std::string_view name) {
  // The system would end the name at a NUL and open another file than the one asked for.
  if (name.empty() || name.find('\0') != name.npos) return {};
  std::error_code failed;
  fs::path root = fs::canonical(folder, failed);
  if (failed) return {};
  // An absolute name replaces the root in this join, and ".." may climb out of it; the comparison
  // below turns both away. A file that does not exist fails here.
  fs::path file = fs::canonical(root / name, failed);
  if (failed || !fs::is_regular_file(file, failed)) return {};
  // Compares whole path elements, not characters: for the root /data/game, /data/game/ui/a is
  // inside, while /data/game2/a differs at its second element.
  bool inside = std::ranges::mismatch(root, file).in1 == root.end();
  return inside ? std::optional(file) : std::nullopt;
}

// In the order of the folders. The one that lies beneath all others counts, whatever it is like.
std::vector<fs::path> findEach(std::string_view name, std::string_view partner) {
  const auto isTornThere = [](const std::optional<fs::path>& file) { return file && isTorn(*file); };
  std::vector<fs::path> files;
  // Goes from the last folder to the first and inserts at the front, which restores their order.
  // With copies in A, B and C and a torn one in B, C is taken untested, B is passed over and A
  // goes before C: {A, C}.
  for (const fs::path& folder : folders | std::views::reverse) {
    const auto file = findInside(folder, name);
    if (!file) continue;
    // A partner that is missing from this folder, or was not named, does not count as torn.
    if (!files.empty() && (isTornThere(file) || isTornThere(findInside(folder, partner))))
      traceOnce(file->string() + " is torn: the one beneath it counts");
    else
      files.insert(files.begin(), *file);
  }
  return files;
}

std::optional<std::string> contentOf(const std::optional<fs::path>& file) {
  return file ? readWhole(*file) : std::nullopt;
}

// Owns an open file's number and closes it at the end. A negative number stands for a failed
// opening, which callers test before they use it.
class Descriptor {
 public:
  explicit Descriptor(int number) : number_(number) {}
  ~Descriptor() { close(); }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;

  // The system may take just a part, so this goes on with the rest until nothing is left.
  bool write(std::string_view content) {
    while (!content.empty()) {
      ssize_t written = ::write(number_, content.data(), content.size());
      if (written < 0 && errno == EINTR) continue;
      if (written <= 0) return false;
      content.remove_prefix(static_cast<size_t>(written));
    }
    return true;
  }
  bool read(std::span<char> content) {  // all of it
    while (!content.empty()) {
      const ssize_t size = ::read(number_, content.data(), content.size());
      if (size < 0 && errno == EINTR) continue;
      // Zero is the end of the file: it has become shorter than the caller measured, and that
      // counts as a failure.
      if (size <= 0) return false;
      content = content.subspan(static_cast<size_t>(size));
    }
    return true;
  }
  bool sync() { return ::fsync(number_) == 0; }
  off_t size() const { return ::lseek(number_, 0, SEEK_END); }
  bool cut(off_t size) { return ::ftruncate(number_, size) == 0; }
  // The number is given up before closing, so the destructor does nothing after writeWhole has
  // closed the file itself.
  bool close() { return number_ < 0 || ::close(std::exchange(number_, -1)) == 0; }
  explicit operator bool() const { return number_ >= 0; }

 private:
  int number_;
};

constexpr std::string_view DRAFT = ".draft-";

void traceUnwritten(const fs::path& file) {
  trace("not written: " + file.string() + ": " + std::strerror(errno));
}

// New names and lost ones reach the disk.
bool syncNames(const fs::path& folder) {
  // A file named without a folder has an empty parent, which means the current one.
  Descriptor names(::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_CLOEXEC));
  return names && names.sync();
}

}  // namespace

void readFilesFrom(std::vector<fs::path> newFolders) { folders = std::move(newFolders); }

void readFilesFirstFrom(fs::path folder) { folders.insert(folders.begin(), std::move(folder)); }

std::vector<std::string> readEach(std::string_view name) {
  std::vector<std::string> contents;
  for (const fs::path& file : findEach(name, {}))
    if (auto content = readWhole(file)) contents.push_back(std::move(*content));
  return contents;
}

std::optional<fs::path> findFile(std::string_view name, std::string_view partner) {
  const std::vector<fs::path> files = findEach(name, partner);
  return files.empty() ? std::nullopt : std::optional(files.front());
}

std::optional<std::string> readFile(std::string_view name, std::string_view partner) {
  return contentOf(findFile(name, partner));
}

std::optional<std::string> readFileIn(const fs::path& folder, std::string_view name) {
  return contentOf(findInside(folder, name));
}

void keepRecordsIn(fs::path folder) { recordFolder = std::move(folder); }

std::optional<std::string> readRecord(std::string_view name) {
  return contentOf(findInside(recordFolder, name));
}

bool writeRecord(std::string_view name, std::string_view content) {
  // The length 2 keeps the NUL in the set of forbidden characters; without it the literal would
  // end at the slash.
  bool plain = !name.empty() && name != "." && name != ".." && name.find_first_of({"/\0", 2}) == name.npos;
  if (!plain || recordFolder.empty()) return false;
  std::error_code failed;
  // A failure needs no test here: the draft cannot be made then, and writeWhole returns false.
  fs::create_directories(recordFolder, failed);
  return writeWhole(recordFolder / name, content);
}

fs::path findRecordFolder(std::string_view name) {
  std::error_code failed;
  const fs::path folder = recordFolder / name;
  return !recordFolder.empty() && fs::is_directory(folder, failed) ? folder : fs::path();
}

std::optional<std::string> readWhole(const fs::path& file) {
  std::error_code failed;
  const auto size = fs::file_size(file, failed);
  if (failed) return {};
  std::string content(size, '\0');
  Descriptor written(::open(file.c_str(), O_RDONLY | O_CLOEXEC));
  if (!written || !written.read(content)) return {};
  return content;
}

std::string readIfThere(const fs::path& file) {
  if (auto content = readWhole(file)) return *std::move(content);
  std::error_code unimportant;
  // The link itself is looked at, not its target: a link that leads nowhere is there, and so it
  // throws.
  if (fs::symlink_status(file, unimportant).type() == fs::file_type::not_found) return {};
  throw std::runtime_error(file.string() + " is there and cannot be read");
}

bool writeWhole(const fs::path& file, std::string_view content) {
  // The draft lies beside the file because a rename works only within one file system. mkostemp
  // puts the final name into this string, which the rename and the removal need.
  std::string draft = file.string() + std::string(DRAFT) + "XXXXXX";
  Descriptor written(::mkostemp(draft.data(), O_CLOEXEC));
  // The content must be on the disk before the rename; otherwise a crash could leave the new name
  // with incomplete content. An error in closing also keeps the old file.
  if (written && written.write(content) && written.sync() && written.close() &&
      ::rename(draft.c_str(), file.c_str()) == 0) {
    syncNames(file.parent_path());  // the content is whole either way
    return true;
  }
  // Traced before the draft is removed, since that may change errno.
  traceUnwritten(file);
  ::unlink(draft.c_str());
  return false;
}

// Drafts that take the places of files cost ten times as much: the disk begins to work for each.
bool writeOver(const fs::path& folder, const std::map<std::string, std::string>& contents) {
  // Opens each file anew and does one kind of work on it. A failure does not keep the others from
  // their turn, but makes the whole result false.
  const auto each = [&](const auto& work) {
    bool isWhole = true;
    for (const auto& [name, content] : contents) {
      const fs::path path = folder / name;
      Descriptor file(::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600));
      if (file && work(file, content)) continue;
      traceUnwritten(path);
      isWhole = false;
    }
    return isWhole;
  };
  const bool isWritten = each([](Descriptor& file, const std::string& content) {
    const auto size = static_cast<off_t>(content.size());
    // The file was opened without being emptied. If 10 bytes go over 25, size() still says 25 and
    // the rest is cut off at 10; with equal lengths nothing needs cutting.
    return file.write(content) && (file.size() == size || file.cut(size));
  });
  // The second round starts only when all are written. A sync concerns the file, not the
  // descriptor that wrote to it, so opening it again is enough.
  return isWritten && each([](Descriptor& file, const std::string&) { return file.sync(); }) &&
         syncNames(folder);
}

bool append(const fs::path& file, std::string_view content) {
  std::error_code unimportant;
  // Asked before the opening, which creates the file. A new name needs its folder synced, too.
  const bool isNew = !fs::exists(file, unimportant);
  Descriptor end(::open(file.c_str(), O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0600));
  // The length to return to: if a file of 100 bytes gets 30 of 50 more before the disk is full, it
  // is cut back to 100.
  const off_t before = end ? end.size() : 0;
  if (end && end.write(content) && end.sync() && (!isNew || syncNames(file.parent_path()))) return true;
  traceUnwritten(file);
  if (end) end.cut(before);
  return false;
}

bool removeForGood(const fs::path& file) {
  std::error_code failed;
  fs::remove(file, failed);
  return !failed && syncNames(file.parent_path());
}

void removeDrafts(const fs::path& folder) {
  // Collected first, because removing entries during the iteration may or may not show in it.
  std::vector<fs::path> drafts;
  std::error_code isNew;
  for (const auto& entry : fs::directory_iterator(folder, isNew))
    if (entry.path().filename().string().find(DRAFT) != std::string::npos) drafts.push_back(entry.path());
  for (const fs::path& draft : drafts) fs::remove(draft);
}
