#include "engine/platform/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <utility>

#include "engine/platform/Log.h"

namespace fs = std::filesystem;

namespace {

std::vector<fs::path> folders;
fs::path recordFolder;

// Links are followed first, so that none leads out either.
std::optional<fs::path> findInside(const fs::path& folder, std::string_view name) {
  if (name.empty() || name.find('\0') != name.npos) return {};
  std::error_code failed;
  fs::path root = fs::canonical(folder, failed);
  if (failed) return {};
  fs::path file = fs::canonical(root / name, failed);
  if (failed || !fs::is_regular_file(file, failed)) return {};
  bool inside = std::ranges::mismatch(root, file).in1 == root.end();
  return inside ? std::optional(file) : std::nullopt;
}

std::optional<std::string> contentOf(const std::optional<fs::path>& file) {
  return file ? readWhole(*file) : std::nullopt;
}

class Descriptor {
 public:
  explicit Descriptor(int number) : number_(number) {}
  ~Descriptor() { close(); }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;

  bool write(std::string_view content) {
    while (!content.empty()) {
      ssize_t written = ::write(number_, content.data(), content.size());
      if (written < 0 && errno == EINTR) continue;
      if (written <= 0) return false;
      content.remove_prefix(static_cast<size_t>(written));
    }
    return true;
  }
  bool sync() { return ::fsync(number_) == 0; }
  bool close() { return number_ < 0 || ::close(std::exchange(number_, -1)) == 0; }
  explicit operator bool() const { return number_ >= 0; }

 private:
  int number_;
};

bool replace(const fs::path& file, std::string_view content) {
  std::string draft = file.string() + ".XXXXXX";
  Descriptor written(::mkostemp(draft.data(), O_CLOEXEC));
  if (!written) return false;
  bool whole = written.write(content) && written.sync() && written.close() &&
               ::rename(draft.c_str(), file.c_str()) == 0;
  if (!whole) {
    int reason = errno;
    ::unlink(draft.c_str());
    errno = reason;
  }
  return whole;
}

}  // namespace

void readFilesFrom(std::vector<fs::path> newFolders) { folders = std::move(newFolders); }

void readFilesFirstFrom(fs::path folder) { folders.insert(folders.begin(), std::move(folder)); }

std::optional<fs::path> findFile(std::string_view name) {
  for (const fs::path& folder : folders)
    if (auto file = findInside(folder, name)) return file;
  return {};
}

std::optional<std::string> readFile(std::string_view name) { return contentOf(findFile(name)); }

void keepRecordsIn(fs::path folder) { recordFolder = std::move(folder); }

std::optional<std::string> readRecord(std::string_view name) {
  return contentOf(findInside(recordFolder, name));
}

bool writeRecord(std::string_view name, std::string_view content) {
  bool plain = !name.empty() && name != "." && name != ".." && name.find_first_of({"/\0", 2}) == name.npos;
  if (!plain || recordFolder.empty()) return false;
  std::error_code failed;
  fs::create_directories(recordFolder, failed);
  return writeWhole(recordFolder / name, content);
}

std::optional<std::string> readWhole(const fs::path& file) {
  std::error_code failed;
  const auto size = fs::file_size(file, failed);
  if (failed) return {};
  std::string content(size, '\0');
  std::ifstream stream(file, std::ios::binary);
  if (!stream.read(content.data(), static_cast<std::streamsize>(size))) return {};
  return content;
}

bool writeWhole(const fs::path& file, std::string_view content) {
  if (!replace(file, content)) {
    trace("not written: " + file.string() + ": " + std::strerror(errno));
    return false;
  }
  // The new name must reach the disk as well; the content is whole either way.
  Descriptor folder(::open(file.has_parent_path() ? file.parent_path().c_str() : ".", O_RDONLY | O_CLOEXEC));
  if (folder) folder.sync();
  return true;
}
