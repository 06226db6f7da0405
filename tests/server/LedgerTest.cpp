#include "server/Ledger.h"

#include <gmock/gmock.h>

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/platform/Files.h"
#include "tests/engine/Folder.h"

using namespace std::chrono_literals;

namespace {

// Whoever keeps something works through what is posted, as a server does.
class LedgerTest : public testing::Test {
 protected:
  Ledger open(const std::filesystem::path& folder) {
    return {folder,
            [this](const Ledger::Task& task) {
              const std::lock_guard lock(oneByOne);
              posted.push_back(task);
              isPosted.notify_one();
            },
            [] {}};
  }
  bool workOn() {  // false: nothing comes any more
    std::unique_lock lock(oneByOne);
    if (!isPosted.wait_for(lock, 10s, [this] { return !posted.empty(); })) return false;
    const Ledger::Task task = posted.front();
    posted.erase(posted.begin());
    lock.unlock();
    task();
    return true;
  }
  void write(Ledger& ledger, const std::string& file, const std::string& text) {
    ledger.keep(file, [text] { return text; });
    const uint64_t group = ledger.latest();
    ledger.write();
    while (ledger.kept() < group) ASSERT_TRUE(workOn());
  }
  // What whoever starts finds when the machine stops now.
  std::string afterCrash(const std::string& file) {
    const Folder copy;
    std::filesystem::copy(folder, copy, std::filesystem::copy_options::recursive);
    { const Ledger next(copy, nullptr, nullptr); }
    return readWhole(copy / file).value_or("");
  }

  const Folder folder;
  std::mutex oneByOne;
  std::condition_variable isPosted;
  std::vector<Ledger::Task> posted;
};

}  // namespace

// The long text is more than the notes may have, so that files are written while newer notes begin.
TEST_F(LedgerTest, theLatestTextCountsHoweverFarItsFileIs) {
  const std::string much = '"' + std::string(17 << 20, 'a') + '"';
  {
    Ledger ledger = open(folder);
    write(ledger, "players/1.json", "1");
    EXPECT_EQ(afterCrash("players/1.json"), "1");
    write(ledger, "players/2.json", much);
    write(ledger, "players/1.json", "2");
    EXPECT_EQ(ledger.content("players/1.json"), "2");
    while (std::filesystem::exists(folder / "unfinished-older.json")) std::this_thread::sleep_for(1ms);
    EXPECT_EQ(readWhole(folder / "players/2.json"), much);
    EXPECT_EQ(afterCrash("players/1.json"), "2");
    ledger.keep("players/1.json", [] { return "3"; });
  }
  EXPECT_EQ(readWhole(folder / "players/1.json"), "3");
  EXPECT_FALSE(std::filesystem::exists(folder / "unfinished.json"));
}
