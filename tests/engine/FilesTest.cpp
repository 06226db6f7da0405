/*
 * Checks reading files through a list of folders and keeping records in a single one. An earlier
 * folder wins over a later one unless its file is torn, and a torn file is used only where nothing
 * lies beneath it. Names must stay inside the folders. A record is replaced whole or not at all.
 * The folders are set through free functions, so each test sets its own before it reads or writes.
 */
#include "engine/platform/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <fstream>

#include "tests/engine/Folder.h"

namespace fs = std::filesystem;

namespace {

void put(const fs::path& file, std::string_view content) {
  fs::create_directories(file.parent_path());
  std::ofstream(file, std::ios::binary) << content;
}

long filesIn(const fs::path& folder) {
  return std::distance(fs::directory_iterator(folder), fs::directory_iterator());
}

// A disk with room for so many bytes.
class SmallDisk {
 public:
  // A write past RLIMIT_FSIZE raises SIGXFSZ, which by default ends the process. With the signal
  // ignored, the write fails with an error instead.
  explicit SmallDisk(rlim_t bytes) : signal_(std::signal(SIGXFSZ, SIG_IGN)) {
    getrlimit(RLIMIT_FSIZE, &before_);
    // Only the soft limit is lowered. An ordinary process could not raise the hard one again.
    rlimit small{bytes, before_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
  }
  ~SmallDisk() {
    // The limit goes back first, so that no write meets the small one once the signal counts
    // again.
    setrlimit(RLIMIT_FSIZE, &before_);
    std::signal(SIGXFSZ, signal_);
  }

 private:
  void (*signal_)(int);
  rlimit before_{};
};

}  // namespace

TEST(Files, thePatchComesBeforeTheAssets) {
  Folder patch, assets;
  put(assets / "ui/UIVip.xml", "<old/>");
  put(assets / "ui/UIBag.xml", "<bag/>");
  put(patch / "ui/UIVip.xml", "<new/>");
  readFilesFrom({patch, assets});
  EXPECT_EQ(readFile("ui/UIVip.xml"), "<new/>");
  EXPECT_EQ(readFile("ui/UIBag.xml"), "<bag/>");
  EXPECT_EQ(readFile("ui/UINone.xml"), std::nullopt);
}

TEST(Files, whatIsTornGivesWayToWhatLiesBeneath) {
  // A PNG is whole once it has its IEND, with or without words after it, a JPEG once it ends with
  // FF D9. The content decides and not the name: png.jpg is judged as a PNG.
  const std::string png = "\x89PNG IHDR IDAT", jpeg = "\xFF\xD8 picture ";
  // The last line of a table may lack its newline but not a field: a lone 2 under two columns is
  // torn.
  const struct {
    const char* name;
    std::string torn, whole;
  } cases[] = {{"empty.xml", "", "<ui/>"},
               {"half.xml", "<ui><button", "<ui><button/></ui>"},
               {"empty.tsv", "", "id\tname\n"},
               {"half.tsv", "id\tname\n1\tLi\n2", "id\tname\n1\tLi\n2\tWu"},
               {"half.json", "{\"a\":[1,2", "{\"a\":[1,2]}"},
               {"half.png", png, png + " IEND and words of its painter"},
               {"half.jpg", jpeg, jpeg + "\xFF\xD9"},
               {"png.jpg", png, png + " IEND"},
               {"empty.mp3", "", "music"}};
  Folder patch, assets;
  readFilesFrom({patch, assets});
  for (const auto& [name, torn, whole] : cases) {
    SCOPED_TRACE(name);
    put(patch / name, torn);
    EXPECT_EQ(readFile(name), torn) << "there is no other";
    put(assets / name, "beneath");
    EXPECT_EQ(readFile(name), "beneath");
    // The torn copy is left out here too, so only the one beneath counts.
    EXPECT_EQ(readEach(name).size(), 1);
    put(patch / name, whole);
    EXPECT_EQ(readFile(name), whole);
    EXPECT_EQ(readEach(name).size(), 2);
  }
}

// The description of a picture that is gone would cut another one into pieces.
TEST(Files, partnersGiveWayTogether) {
  Folder patch, assets;
  readFilesFrom({patch, assets});
  for (const char* name : {"pack.png", "pack.xml"}) put(assets / name, "beneath");
  put(patch / "pack.xml", "<atlas/>");
  // A partner missing from the patch does no harm; a torn one makes both files come from beneath.
  EXPECT_EQ(readFile("pack.xml", "pack.png"), "<atlas/>");
  put(patch / "pack.png", "torn");
  EXPECT_EQ(readFile("pack.xml", "pack.png"), "beneath");
  EXPECT_EQ(readFile("pack.png", "pack.xml"), "beneath");
}

TEST(Files, noNameLeadsOutOfTheFolders) {
  Folder outside, assets;
  put(outside / "secret", "secret");
  put(assets / "ui/inside", "inside");
  fs::create_symlink(outside / "secret", assets / "link");
  fs::create_directory_symlink(outside, assets / "way");
  readFilesFrom({assets});
  // Both folders lie in the same temporary directory, so this path really leads to the secret.
  std::string up = "../" + fs::path(outside).filename().string() + "/secret";
  // The last name holds a zero after ui/inside, hence the explicit length of 14. Cut at the zero,
  // it would name a file that exists.
  for (std::string name :
       {up, "ui/../" + up, (outside / "secret").string(), std::string("link"), std::string("way/secret"),
        std::string(), std::string("."), std::string("ui"), std::string("ui/inside\0.png", 14)})
    EXPECT_EQ(readFile(name), std::nullopt) << name;
}

TEST(Records, areKeptWhole) {
  Folder device;
  keepRecordsIn(device / "made/when/needed");
  // A zero, line ends and a byte that is not UTF-8 must come back unchanged.
  std::string content("a\0b\r\n\xFF", 6);
  ASSERT_TRUE(writeRecord("settings", "old"));
  ASSERT_TRUE(writeRecord("settings", content));
  EXPECT_EQ(readRecord("settings"), content);
  // Two writes leave one file, with no helper file beside it.
  EXPECT_EQ(filesIn(device / "made/when/needed"), 1);
}

TEST(Records, stayInTheirFolder) {
  Folder device;
  keepRecordsIn(device / "records");
  for (std::string name : {std::string("../x"), std::string("/tmp/tessar-x"), std::string("a/b"),
                           std::string(), std::string("."), std::string(".."), std::string("x\0y", 3)})
    EXPECT_FALSE(writeRecord(name, "x")) << name;
  // This is where ../x leads from the records folder.
  EXPECT_FALSE(fs::exists(device / "x"));
}

TEST(Records, surviveAFullDisk) {
  Folder device;
  keepRecordsIn(device);
  ASSERT_TRUE(writeRecord("settings", "old"));
  {
    // The limit ends with this block, before the old record is read again.
    SmallDisk disk(1000);
    EXPECT_FALSE(writeRecord("settings", std::string(5000, 'x')));
  }
  EXPECT_EQ(readRecord("settings"), "old");
  EXPECT_EQ(filesIn(device), 1) << "what was half written takes room on a full disk";
}

TEST(Records, failWhereNothingCanBeWritten) {
  Folder device;
  put(device / "file", "no folder");
  // The name belongs to a file, so no folder can be made there.
  keepRecordsIn(device / "file");
  EXPECT_FALSE(writeRecord("settings", "x"));
  EXPECT_EQ(readRecord("settings"), std::nullopt);
}
