#include "server/Ledger.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/platform/Files.h"
#include "game/core/Split.h"

namespace fs = std::filesystem;

namespace {

// Groups, one a line: a single write brings each to the disk. Only then are its files written over, and the
// disk may take its time with them. Whoever starts after a crash, which may have left them half written,
// deals them out again. The older notes are those whose files are just being settled.
constexpr auto NOTES = "unfinished.json", OLDER_NOTES = "unfinished-older.json";
constexpr size_t MOST_NOTED = 16 << 20;  // bytes

bool sync(const fs::path& folder, const Ledger::Files& files) {
  bool isWhole = true;
  for (const auto& [below, names] : files) isWhole &= syncWhole(folder / below, names);
  return isWhole;
}

}  // namespace

Ledger::Ledger(fs::path folder, std::function<void(Task)> post, Task onKept)
    : folder_(std::move(folder)), post_(std::move(post)), onKept_(std::move(onKept)) {
  removeDrafts(folder_);
  finishFormer();
}

Ledger::~Ledger() {
  if (writer_.valid()) writer_.wait();
  gathered_.merge(inWriting_);  // nobody has heard whether these are there
  const bool isWhole = gathered_.empty() || writeTogether(gathered_);
  const bool isOlderSettled = !settler_.valid() || settler_.get().empty();  // else that would undo these
  if (noted_ && isWhole && isOlderSettled && sync(folder_, unsettled_)) removeForGood(folder_ / NOTES);
}

// What is only half there at the end was on its way when the machine stopped: nobody has heard of it.
void Ledger::finishFormer() {
  Contents all;
  bool isThere = false;
  for (const char* notes : {OLDER_NOTES, NOTES}) {
    const std::string text = readWhole(folder_ / notes).value_or("");
    isThere |= !text.empty();
    for (const std::string_view line : split(text, '\n')) {
      if (line.empty()) continue;
      const auto group = nlohmann::json::parse(line, nullptr, false);
      const bool isLast = line.data() + line.size() == text.data() + text.size();
      if (group.is_discarded() && !isLast)
        throw std::runtime_error((folder_ / notes).string() + " cannot be read: it was changed from outside");
      if (group.is_object())
        for (const auto& [file, content] : group.items()) all[file] = content;
    }
  }
  if (!isThere) return;
  if (!dealOut(all) || !sync(folder_, std::exchange(unsettled_, {})) ||
      !removeForGood(folder_ / OLDER_NOTES) || !removeForGood(folder_ / NOTES))
    throw std::runtime_error("what was decided last cannot be written to " + folder_.string());
}

void Ledger::keep(const std::string& file, Text text) {
  if (isWritten()) gathered_[file] = std::move(text);
}

std::string Ledger::content(const std::string& file) const {
  for (const Texts* texts : {&gathered_, &inWriting_})
    if (const auto text = texts->find(file); text != texts->end()) return text->second();
  return readWhole(folder_ / file).value_or("");
}

void Ledger::write() {
  if (gathered_.empty() || !inWriting_.empty()) return;
  inWriting_ = std::exchange(gathered_, {});
  writer_ = std::async(std::launch::async, [this, group = next_++, &texts = std::as_const(inWriting_)] {
    const bool isWhole = writeTogether(texts);
    post_([this, group, isWhole] { finish(group, isWhole); });
  });
}

// What failed is tried again, together with all that has gathered since, and its players wait.
void Ledger::finish(uint64_t group, bool isWhole) {
  if (!isWhole) return gathered_.merge(std::exchange(inWriting_, {}));
  inWriting_.clear();
  kept_ = group;
  write();
  onKept_();
}

bool Ledger::writeTogether(const Texts& texts) {
  using nlohmann::json;
  Contents contents;
  for (const auto& [file, text] : texts) contents[file] = text();
  const std::string line = json(contents).dump(-1, ' ', false, json::error_handler_t::replace) + '\n';
  if (!append(folder_ / NOTES, line)) return false;
  noted_ += line.size();
  if (!dealOut(contents)) return false;
  if (noted_ > MOST_NOTED) settle();
  return true;
}

bool Ledger::dealOut(const Contents& contents) {
  std::map<fs::path, Contents> folders;
  for (const auto& [file, content] : contents) {
    const fs::path path = file;
    folders[path.parent_path()][path.filename()] = content;
  }
  bool isWhole = true;
  for (const auto& [folder, files] : folders) {
    std::error_code told;  // by whoever writes there
    if (folder.has_parent_path()) fs::create_directories(folder_ / folder, told);
    isWhole &= placeWhole(folder_ / folder, files);
    for (const auto& [name, content] : files) unsettled_[folder].insert(name);
  }
  return isWhole;
}

// Beside the writer, who begins new notes. When it takes longer than those, they just grow.
void Ledger::settle() {
  using namespace std::chrono_literals;
  if (settler_.valid() && settler_.wait_for(0s) != std::future_status::ready) return;
  Files older = settler_.valid() ? settler_.get() : Files();  // that the disk has refused
  if (older.empty()) {
    std::error_code failed;
    fs::rename(folder_ / NOTES, folder_ / OLDER_NOTES, failed);
    if (failed) return;
    noted_ = 0;
    older = std::exchange(unsettled_, {});
  }
  settler_ = std::async(std::launch::async, [this, older = std::move(older)] {
    return sync(folder_, older) && removeForGood(folder_ / OLDER_NOTES) ? Files() : older;
  });
}
