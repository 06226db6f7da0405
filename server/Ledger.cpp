#include "server/Ledger.h"

#include <nlohmann/json.hpp>
#include <utility>
#include <vector>

#include "engine/platform/Files.h"
#include "game/core/Split.h"
#include "server/Kept.h"
#include "server/Together.h"

namespace fs = std::filesystem;

namespace {

// Groups, one a line: a single write brings each to the disk, and whoever waits for it can go on. The files
// themselves follow when there are many notes, and at the end. Whoever starts after a crash finishes that.
// The older notes are those whose files are just being written.
constexpr auto NOTES = "unfinished.json", OLDER_NOTES = "unfinished-older.json";
constexpr size_t MOST_NOTED = 16 << 20;  // bytes

// Lines end only between the words of a JSON text.
std::string inOneLine(std::string text) {
  std::erase(text, '\n');
  return text;
}

}  // namespace

Ledger::Ledger(fs::path folder, std::function<void(Task)> post, Task onKept)
    : folder_(std::move(folder)), post_(std::move(post)), onKept_(std::move(onKept)) {
  removeDrafts(folder_);
  finishFormer();
}

Ledger::~Ledger() {
  for (std::future<void>* each : {&writer_, &settler_})
    if (each->valid()) each->wait();
  gathered_.merge(inWriting_);  // nobody has heard whether these are there
  if (!gathered_.empty()) {
    std::optional<Contents> last = note(gathered_);
    if (!last) return;  // the notes that are there hold until the next start
    last->merge(noted_);
    noted_ = std::move(*last);
  }
  noted_.merge(inSettling_);
  if (!noted_.empty() && dealOut(noted_) && removeForGood(folder_ / OLDER_NOTES))
    removeForGood(folder_ / NOTES);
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
        for (const auto& [file, content] : group.items())
          all[file] = content.is_string() ? content.get<std::string>() : keptText(content);
    }
  }
  if (!isThere) return;
  if (!dealOut(all) || !removeForGood(folder_ / OLDER_NOTES) || !removeForGood(folder_ / NOTES))
    throw std::runtime_error("what was decided last cannot be written to " + folder_.string());
}

void Ledger::keep(const std::string& file, Text text) {
  if (isWritten()) gathered_[file] = std::move(text);
}

std::string Ledger::content(const std::string& file) const {
  for (const Texts* texts : {&gathered_, &inWriting_})
    if (const auto text = texts->find(file); text != texts->end()) return text->second();
  for (const Contents* contents : {&noted_, &inSettling_})
    if (const auto content = contents->find(file); content != contents->end()) return content->second;
  return readWhole(folder_ / file).value_or("");
}

void Ledger::write() {
  if (gathered_.empty() || !inWriting_.empty()) return;
  inWriting_ = std::exchange(gathered_, {});
  writer_ = std::async(std::launch::async, [this, group = next_++, &texts = std::as_const(inWriting_)] {
    post_([this, group, noted = note(texts)]() mutable { finish(group, std::move(noted)); });
  });
}

// Sometimes that is hundreds of players at once.
std::optional<Ledger::Contents> Ledger::note(const Texts& texts) {
  constexpr size_t FEW = 16;
  struct Noted {
    const std::string* file;
    const Text* text;
    std::string content, line;
  };
  std::vector<Noted> all;
  for (const auto& [file, text] : texts) all.push_back({&file, &text, {}, {}});
  const auto make = [&all](size_t i) {
    all[i].content = (*all[i].text)();
    all[i].line = nlohmann::json(*all[i].file).dump() + ':' + inOneLine(all[i].content);
  };
  all.size() < FEW ? together(all.size(), make, 1) : together(all.size(), make);

  std::string group;
  for (const Noted& each : all) group += (group.empty() ? '{' : ',') + each.line;
  if (!append(folder_ / NOTES, group + "}\n")) return {};
  Contents contents;
  for (Noted& each : all) contents[*each.file] = std::move(each.content);
  return contents;
}

// What failed is tried again, together with all that has gathered since, and its players wait.
void Ledger::finish(uint64_t group, std::optional<Contents> noted) {
  if (!noted) return gathered_.merge(std::exchange(inWriting_, {}));
  inWriting_.clear();
  for (auto& [file, content] : *noted) noted_[file] = std::move(content);
  kept_ = group;
  settle();
  write();
  onKept_();
}

// Beside the writer, who begins new notes. When it takes longer than those, they just grow.
void Ledger::settle() {
  if (isSettling_) return;
  if (inSettling_.empty()) {
    std::error_code failed;
    const auto size = fs::file_size(folder_ / NOTES, failed);
    if (failed || size < MOST_NOTED) return;
    fs::rename(folder_ / NOTES, folder_ / OLDER_NOTES, failed);
    if (failed) return;
    inSettling_ = std::exchange(noted_, {});
  }
  isSettling_ = true;
  settler_ = std::async(std::launch::async, [this] {
    const bool isWhole = dealOut(inSettling_) && removeForGood(folder_ / OLDER_NOTES);
    post_([this, isWhole] {
      if (isWhole) inSettling_.clear();
      isSettling_ = false;
    });
  });
}

bool Ledger::dealOut(const Contents& contents) const {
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
