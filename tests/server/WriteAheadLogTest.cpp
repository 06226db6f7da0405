/*
 * Checks that a write-ahead log gives back the latest committed text after a crash, goes on when
 * no thread can be had, and tells a torn end from damage further up. The fixture stands in for a
 * server: the log posts tasks into a locked queue, and the test thread takes them out and runs
 * them until the group it waits for is committed. A crash is played by copying the folder while
 * the log still lives and opening a second log on the copy. Logs made by the fixture hold a
 * callback into it, so they must end before it does.
 */
#include "server/WriteAheadLog.h"

#include <gmock/gmock.h>
#include <pthread.h>

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "server/ParallelFor.h"
#include "tests/engine/Folder.h"

using namespace std::chrono_literals;

namespace {

// Whoever keeps something works through what is posted, as a server does.
class WriteAheadLogTest : public testing::Test {
 protected:
  WriteAheadLog open(const std::filesystem::path& folder) {
    return {folder,
            [this](const WriteAheadLog::Task& task) {
              const std::lock_guard lock(oneByOne);
              posted.push_back(task);
              isPosted.notify_one();
            },
            [] {}};
  }
  // Lets go of the lock before it runs the task: a task that posts another one locks the same
  // mutex, which is not recursive, and would wait for itself.
  bool workOn() {  // false: nothing comes any more
    std::unique_lock lock(oneByOne);
    if (!isPosted.wait_for(lock, 10s, [this] { return !posted.empty(); })) return false;
    const WriteAheadLog::Task task = posted.front();
    posted.erase(posted.begin());
    lock.unlock();
    task();
    return true;
  }
  // Notes the newest group before it commits, then runs posted tasks until the log counts that
  // group as committed. A failed ASSERT leaves this helper but not the test that called it.
  void write(WriteAheadLog& log, const std::string& file, const std::string& text) {
    log.keep(file, [text] { return text; });
    const uint64_t group = log.latest();
    log.commit();
    while (log.committed() < group) ASSERT_TRUE(workOn());
  }
  // What whoever starts finds when the machine stops now.
  std::string afterCrash(const std::string& file) {
    const Folder copy;
    // Copied while the log is still open, so nothing its destructor does is in the copy. The file
    // is read after the second log is gone, and a missing file counts as empty text.
    std::filesystem::copy(folder, copy, std::filesystem::copy_options::recursive);
    { const WriteAheadLog next(copy, nullptr, nullptr); }
    return readWhole(copy / file).value_or("");
  }

  const Folder folder;
  std::mutex oneByOne;
  std::condition_variable isPosted;
  std::vector<WriteAheadLog::Task> posted;
};

// As long as it lives the machine can't make another thread: there is no room for so large a stack.
class NoMoreThreads {
 public:
  // Changes the defaults of the whole process: a std::thread begun now asks for a stack of 2^60
  // bytes, can't get it and throws std::system_error. The destructor brings the usual defaults
  // back.
  NoMoreThreads() {
    pthread_getattr_default_np(&usual_);
    pthread_attr_t huge = usual_;
    pthread_attr_setstacksize(&huge, size_t{1} << 60);
    pthread_setattr_default_np(&huge);
  }
  ~NoMoreThreads() { pthread_setattr_default_np(&usual_); }

 private:
  pthread_attr_t usual_;
};

}  // namespace

// The long text is more than the log may have, so that files are written while a newer one begins.
TEST_F(WriteAheadLogTest, theLatestTextCountsHoweverFarItsFileIs) {
  const std::string much = '"' + std::string(17 << 20, 'a') + '"';
  {
    WriteAheadLog log = open(folder);
    write(log, "players/1.json", "1");
    EXPECT_EQ(afterCrash("players/1.json"), "1");
    write(log, "players/2.json", much);
    write(log, "players/1.json", "2");
    EXPECT_EQ(log.content("players/1.json"), "2");
    while (std::filesystem::exists(folder / "unfinished-older.json")) std::this_thread::sleep_for(1ms);
    EXPECT_EQ(readWhole(folder / "players/2.json"), much);
    EXPECT_EQ(afterCrash("players/1.json"), "2");
    // Kept without a commit: the end of the block must still bring it into its file and take the
    // log file away.
    log.keep("players/1.json", [] { return "3"; });
  }
  EXPECT_EQ(readWhole(folder / "players/1.json"), "3");
  EXPECT_FALSE(std::filesystem::exists(folder / "unfinished.json"));
}

// The writer, whoever writes the files, and the helpers of either.
TEST_F(WriteAheadLogTest, whatFindsNoThreadIsDoneLaterOrByFewer) {
  const std::string much = '"' + std::string(17 << 20, 'a') + '"';
  WriteAheadLog log = open(folder);
  log.keep("1.json", [&] { return much; });
  const uint64_t group = log.latest();
  {
    const NoMoreThreads now;
    log.commit();
  }
  EXPECT_GE(log.latest(), group);
  // The commit that found no thread must not lose the group; this one, with threads again, brings
  // it on its way.
  log.commit();
  {
    const NoMoreThreads now;
    while (log.committed() < group) ASSERT_TRUE(workOn());
    // Eight are asked for and no thread can be made, so the caller has to do the hundred itself,
    // and none of them twice.
    std::vector<int> done(100);
    parallelFor(
        done.size(), [&](size_t i) { ++done[i]; }, 8);
    EXPECT_THAT(done, testing::Each(1));
  }
  write(log, "2.json", "2");
  while (std::filesystem::exists(folder / "unfinished-older.json")) std::this_thread::sleep_for(1ms);
  EXPECT_EQ(readWhole(folder / "1.json"), much);
  EXPECT_EQ(afterCrash("2.json"), "2");
}

TEST_F(WriteAheadLogTest, whatWasTornAtTheEndNeverWasAndDamageBeforeItIsTold) {
  std::vector<std::string> lines;
  {
    WriteAheadLog log = open(folder);
    for (const char* text : {"11", "22", "33"}) write(log, "a.json", text);
    const std::string all = *readWhole(folder / "unfinished.json");
    for (size_t from = 0, to; (to = all.find('\n', from)) != all.npos; from = to + 1)
      lines.push_back(all.substr(from, to + 1 - from));
  }
  ASSERT_EQ(lines.size(), 3u);
  const auto with = [](std::string line, const std::string& was, const std::string& is) {
    return line.replace(line.find(was), was.size(), is);
  };
  const std::string first = lines[0], second = lines[1], third = lines[2], olderLine = "{\"a.json\":44}\n";
  static std::string traced;
  traceTo([](std::string_view line) { traced += line; });
  // The older file counts before the newer one. A bad last line is dropped and the text before it
  // holds, as 33 turned into 03 leaves 22. A bad line with another after it, in the same file or
  // in the newer one, stops the start.
  struct Case {
    const char* what;
    std::string older, newer, found;  // none: it does not start
  } cases[] = {
      {"whole", first, second + third, "33"},
      {"cut off", "", second + third.substr(0, third.size() - 3), "22"},
      {"torn, and yet it ends like a whole one", "", second + with(third, "33", "03"), "22"},
      {"a hole in it", "", second + with(third, "33", std::string(2, '\0')), "22"},
      {"hardly begun", first, third.substr(0, 3), "11"},
      {"the only one", "", with(first, "11", "01"), "0"},
      {"damage in the middle", "", first + with(second, "22", "02") + third, ""},
      {"damage before the newer log", with(first, "11", "01"), second, ""},
      {"from before there were checks", olderLine, olderLine + olderLine.substr(0, 9), "44"},
      {"the same, damaged in the middle", "", olderLine.substr(1) + olderLine, ""},
  };
  for (const Case& each : cases) {
    const Folder place;
    writeWhole(place / "a.json", "0");
    writeWhole(place / "unfinished-older.json", each.older);
    writeWhole(place / "unfinished.json", each.newer);
    traced.clear();
    if (each.found.empty())
      EXPECT_THROW(WriteAheadLog(place, nullptr, nullptr), std::runtime_error) << each.what;
    else
      EXPECT_EQ(WriteAheadLog(place, nullptr, nullptr).content("a.json"), each.found) << each.what;
    // A dropped line has to be told in the trace. Where the start fails, the exception tells it
    // and this line must not appear.
    const bool isTold = traced.find("ends in a damaged line") != traced.npos;
    EXPECT_EQ(isTold, !each.found.empty() && each.what != std::string("whole")) << each.what;
  }
  traceTo(nullptr);
}

// A folder is as little of a file as one on a broken disk.
TEST_F(WriteAheadLogTest, whatIsThereAndCannotBeReadIsNotTakenForNothing) {
  for (const char* log : {"unfinished-older.json", "unfinished.json"}) {
    std::filesystem::create_directory(folder / log);
    EXPECT_THROW(open(folder), std::runtime_error) << log;
    // This is true for a folder that was there and throws for one that is not empty, so a refused
    // start must have put nothing into it.
    EXPECT_TRUE(std::filesystem::remove(folder / log)) << log;
  }
  const WriteAheadLog log = open(folder);
  EXPECT_EQ(log.content("reports"), "");
  std::filesystem::create_directory(folder / "reports");
  EXPECT_THROW(log.content("reports"), std::runtime_error);
}
