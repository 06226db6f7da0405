/*
 * Checks how ModuleFileLoader finds a module's file and turns it into a root. The cases write
 * files into a patch and a game folder, run doLoad on a loader that notes its searches, and
 * compare the folders searched, the root that the loader keeps and the one that its callback
 * hears.
 */
#include "game/core/CodeModules.h"

#include <gmock/gmock.h>

#include "tests/TestFolder.h"

using namespace testing;

namespace {

const CodeModule proverb{"Proverb", [](std::string content) -> ModuleRoot {
                           // Stands for content that is found but can't be built. The loader stays
                           // with it: the last case expects no look into the game folder.
                           if (content == "torn") return nullptr;
                           return std::make_shared<std::string>(std::move(content));
                         }};

// Notes where it has looked.
class Loader : public ModuleFileLoader {
 public:
  using ModuleFileLoader::ModuleFileLoader;
  std::vector<std::string> folders;

 private:
  std::optional<std::string> fetch(const std::filesystem::path& folder, const std::string& file) override {
    folders.push_back(folder.filename());
    return ModuleFileLoader::fetch(folder, file);
  }
};

}  // namespace

TEST(CodeModules, comeFromTheFirstFolderThatHasThem) {
  struct Case {
    const char* name;
    const char *inPatch, *inGame;
    bool hasGame;
    // The searches expected, in order. A file that is nowhere is sought in both folders twice;
    // without a game folder the patch folder is searched in its place, which makes four times.
    std::vector<std::string> folders;
    const char* built;
  };
  const Case cases[] = {
      {"newer", "new", "old", true, {"patch"}, "new"},
      {"only installed", nullptr, "old", true, {"patch", "game"}, "old"},
      {"nowhere", nullptr, nullptr, true, {"patch", "game", "patch", "game"}, nullptr},
      {"nowhere else to look", nullptr, "old", false, {"patch", "patch", "patch", "patch"}, nullptr},
      {"can't be built", "torn", "old", true, {"patch"}, nullptr},
  };
  for (const auto& [name, inPatch, inGame, hasGame, folders, built] : cases) {
    const TestFolder folder;
    if (inPatch) folder.write("patch/saying/Proverb.txt", inPatch);
    if (inGame) folder.write("game/saying/Proverb.txt", inGame);
    Loader loader("saying/Proverb.txt", folder.path / "patch", hasGame ? folder.path / "game" : "");
    std::vector<ModuleRoot> heard;
    loader.doLoad([&](const ModuleRoot& root) { heard.push_back(root); });
    EXPECT_EQ(loader.folders, folders) << name;
    EXPECT_EQ(loader.moduleRoot() != nullptr, built != nullptr) << name;
    if (!built) {
      EXPECT_THAT(heard, IsEmpty()) << name;
      continue;
    }
    ASSERT_THAT(heard, ElementsAre(loader.moduleRoot())) << name;
    EXPECT_EQ(*std::static_pointer_cast<std::string>(heard.front()), built) << name;
  }
}

TEST(CodeModules, areNothingWithoutTheirPartOfTheProgram) {
  const TestFolder folder;
  folder.write("Stranger.txt", "who knows");
  Loader loader("Stranger.txt", folder.path);
  // The file is found at the first look, but no CodeModule here is called Stranger, so the
  // callback must not come.
  loader.doLoad([](const ModuleRoot&) { FAIL(); });
  EXPECT_THAT(loader.folders, SizeIs(1));
}
