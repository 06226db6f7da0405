#include "server/WriteAheadLog.h"

#include <zlib.h>

#include <nlohmann/json.hpp>
#include <utility>
#include <vector>

#include "engine/Owner.h"
#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "game/core/Split.h"
#include "server/Kept.h"
#include "server/ParallelFor.h"

namespace fs = std::filesystem;

namespace {

// Groups, one a line, each behind a check of its content: a single write brings each to the disk, and whoever
// waits for it can go on. The files themselves follow at a checkpoint, when the log has grown large, and at
// the end. Whoever starts after a crash recovers them from it. The older log is that whose files are just
// being written.
constexpr auto LOG = "unfinished.json", OLDER_LOG = "unfinished-older.json";
constexpr size_t LARGEST_LOG = 16 << 20;  // bytes

// Lines end only between the words of a JSON text.
std::string inOneLine(std::string text) {
  std::erase(text, '\n');
  return text;
}

constexpr size_t CHECK = 8;  // characters

std::string checkOf(std::string_view group) {
  const uLong sum = crc32_z(0, reinterpret_cast<const Bytef*>(group.data()), group.size());
  std::string check(CHECK, '0');
  for (size_t i = 0; i < CHECK; ++i) check[i] = "0123456789abcdef"[sum >> (CHECK - 1 - i) * 4 & 15];
  return check;
}

// Discarded: it is damaged. Older logs have no checks.
nlohmann::json groupIn(std::string_view line) {
  if (!line.starts_with('{')) {
    const std::string_view check = line.substr(0, CHECK);
    line.remove_prefix(check.size());
    if (check != checkOf(line)) return nlohmann::json::value_t::discarded;
  }
  return nlohmann::json::parse(line, nullptr, false);
}

}  // namespace

WriteAheadLog::WriteAheadLog(fs::path folder, std::function<void(Task)> post, Task onCommitted)
    : folder_(std::move(folder)), post_(std::move(post)), onCommitted_(std::move(onCommitted)) {
  removeDrafts(folder_);
  recover();
}

WriteAheadLog::~WriteAheadLog() {
  for (std::future<void>* each : {&writer_, &checkpointer_})
    if (each->valid()) each->wait();
  gathered_.merge(inWriting_);  // nobody has heard whether these are there
  if (!gathered_.empty()) {
    std::optional<Contents> last = append(gathered_);
    if (!last) return;  // the log that is there holds until the next start
    last->merge(logged_);
    logged_ = std::move(*last);
  }
  logged_.merge(inCheckpoint_);
  if (!logged_.empty() && writeFiles(logged_) && removeForGood(folder_ / OLDER_LOG))
    removeForGood(folder_ / LOG);
}

// A damaged last line was on its way when the machine stopped: nobody has heard of it.
void WriteAheadLog::recover() {
  Contents all;
  std::optional<fs::path> damaged;  // the log whose latest line is
  bool isThere = false;
  for (const fs::path& log : {folder_ / OLDER_LOG, folder_ / LOG}) {
    const std::string text = readIfThere(log);
    isThere |= !text.empty();
    for (const std::string_view line : split(text, '\n')) {
      if (line.empty()) continue;
      if (damaged) throw std::runtime_error(damaged->string() + " cannot be read: it has been damaged");
      const nlohmann::json group = groupIn(line);
      if (!group.is_object()) {
        damaged = log;
        continue;
      }
      for (const auto& [file, content] : group.items())
        all[file] = content.is_string() ? content.get<std::string>() : keptText(content);
    }
  }
  if (!isThere) return;
  if (damaged) trace(damaged->string() + " ends in a damaged line, which does not count");
  if (!writeFiles(all) || !removeForGood(folder_ / OLDER_LOG) || !removeForGood(folder_ / LOG))
    throw std::runtime_error("what was decided last cannot be written to " + folder_.string());
}

void WriteAheadLog::keep(const std::string& file, Text text) {
  if (isWritten()) gathered_[file] = std::move(text);
}

std::string WriteAheadLog::content(const std::string& file) const {
  for (const Texts* texts : {&gathered_, &inWriting_})
    if (const auto text = texts->find(file); text != texts->end()) return text->second();
  for (const Contents* contents : {&logged_, &inCheckpoint_})
    if (const auto content = contents->find(file); content != contents->end()) return content->second;
  return readIfThere(folder_ / file);
}

void WriteAheadLog::commit() {
  if (gathered_.empty() || !inWriting_.empty()) return;
  inWriting_ = std::exchange(gathered_, {});
  const uint64_t group = next_++;
  writer_ = onItsOwnThread([this, group, &texts = std::as_const(inWriting_)] {
    std::optional<Contents> logged;
    guarded("write-ahead log", [&] { logged = append(texts); });
    post_([this, group, logged = std::move(logged)]() mutable { finish(group, std::move(logged)); });
  });
  if (!writer_.valid()) finish(group, {});
}

// Sometimes that is hundreds of players at once.
std::optional<WriteAheadLog::Contents> WriteAheadLog::append(const Texts& texts) {
  constexpr size_t FEW = 16;
  struct Entry {
    const std::string* file;
    const Text* text;
    std::string content, line;
  };
  std::vector<Entry> all;
  for (const auto& [file, text] : texts) all.push_back({&file, &text, {}, {}});
  const auto make = [&all](size_t i) {
    all[i].content = (*all[i].text)();
    all[i].line = nlohmann::json(*all[i].file).dump() + ':' + inOneLine(all[i].content);
  };
  all.size() < FEW ? parallelFor(all.size(), make, 1) : parallelFor(all.size(), make);

  std::string line(CHECK, ' ');
  for (const Entry& each : all) line += (line.size() == CHECK ? '{' : ',') + each.line;
  line += '}';
  line.replace(0, CHECK, checkOf(std::string_view(line).substr(CHECK)));
  line += '\n';
  if (!::append(folder_ / LOG, line)) return {};
  Contents contents;
  for (Entry& each : all) contents[*each.file] = std::move(each.content);
  return contents;
}

// What failed is tried again, together with all that has gathered since, and its players wait.
void WriteAheadLog::finish(uint64_t group, std::optional<Contents> logged) {
  if (!logged) return gathered_.merge(std::exchange(inWriting_, {}));
  inWriting_.clear();
  for (auto& [file, content] : *logged) logged_[file] = std::move(content);
  committed_ = group;
  checkpoint();
  commit();
  onCommitted_();
}

// Beside the writer, who begins a new log. When it takes longer than that, it just grows.
void WriteAheadLog::checkpoint() {
  if (isInCheckpoint_) return;
  if (inCheckpoint_.empty()) {
    std::error_code failed;
    const auto size = fs::file_size(folder_ / LOG, failed);
    if (failed || size < LARGEST_LOG) return;
    fs::rename(folder_ / LOG, folder_ / OLDER_LOG, failed);
    if (failed) return;
    inCheckpoint_ = std::exchange(logged_, {});
  }
  checkpointer_ = onItsOwnThread([this] {
    const bool isWhole = writeFiles(inCheckpoint_) && removeForGood(folder_ / OLDER_LOG);
    post_([this, isWhole] {
      if (isWhole) inCheckpoint_.clear();
      isInCheckpoint_ = false;
    });
  });
  isInCheckpoint_ = checkpointer_.valid();
}

bool WriteAheadLog::writeFiles(const Contents& contents) const {
  std::map<fs::path, Contents> folders;
  for (const auto& [file, content] : contents) {
    const fs::path path = file;
    folders[path.parent_path()][path.filename()] = content;
  }
  bool isWhole = true;
  for (const auto& [folder, files] : folders) {
    std::error_code told;  // by whoever writes there
    if (!folder.empty()) fs::create_directories(folder_ / folder, told);
    isWhole &= writeOver(folder_ / folder, files);
  }
  return isWhole;
}
