/*
 * Feeds words with arguments to the game through callOut and checks the requests sent, the screens
 * opened or closed and the flags raised. The fixture saves debugWords as true before a test and
 * clears it afterwards, so the case where the words are forbidden has to overwrite that setting
 * itself.
 */
#include "game/guide/DebugWords.h"

#include <gmock/gmock.h>

#include "game/core/Settings.h"
#include "game/core/TessarConfig.h"
#include "game/ui/Modules.h"
#include "proto/Chat.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class DebugWords : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    saveVar("debugWords", true);
  }
  ~DebugWords() override { saveVar("debugWords", nullptr); }
};

}  // namespace

TEST_F(DebugWords, workOnlyWhereTheDeviceAllowsThem) {
  for (const bool allowed : {false, true}) {
    saveVar("debugWords", allowed);
    callOut("test", {"5"});
    backStage("tom", ChatCode::Block);
    EXPECT_EQ(sent().size(), allowed ? 2 : 0);
  }
}

TEST_F(DebugWords, openScreensAndOrderThings) {
  callOut("test", {"5", "300"});
  // 8F 4E is the varint 9999. The tag 10 then comes once for each argument, before 05 and before
  // AC 02, which is 300.
  EXPECT_THAT(sent(), ElementsAre("3 08 8F 4E 10 05 10 AC 02"));
  callOut("zhenfa");
  EXPECT_TRUE(isOpen(ZHENGFA));
  close(ZHENGFA);
  // The beginning of a word, or another spelling of it in capitals, must not count as the word.
  for (const char* word : {"", "zhen", "ZHENGFA"}) callOut(word);
  EXPECT_FALSE(isOpen(ZHENGFA));
  for (const char* word : {"denglu", "tianjiatubiao"}) {  // nothing to see, but the chat makes room
    open(CHAT);
    ASSERT_TRUE(soon([] { return isOpen(CHAT); }));
    callOut(word);
    EXPECT_FALSE(isOpen(CHAT)) << word;
  }
  callOut("jisha");
  EXPECT_TRUE(debugFlags().jisha);
  EXPECT_FALSE(debugFlags().yabiao);
}

TEST_F(DebugWords, tellWhoTriesTheBuildOut) {
  tessarConfig().test.openId = "tester";
  EXPECT_EQ(::obey("#:username"), "tester");
  // The configuration outlives the test, so the id is taken out again.
  tessarConfig().test = {};
}
