/*
 * Writes one whole character every 50 ms, however many bytes it has: 110 ms give two, and
 * showAll() gives the rest.
 */
#include "game/ui/TextTypewriter.h"

#include "tests/engine/OnStage.h"

namespace {

TEST_F(OnStage, aTextIsWrittenOneCharacterAfterTheOther) {
  Label& line = stage.root().add<Label>();
  auto& typing = stage.root().add<TextTypewriter>(line, "桃园三结义", 50ms);
  stage.pass(110ms);
  EXPECT_EQ(line.text(), "桃园");
  EXPECT_FALSE(typing.ifShowAll());
  typing.showAll();
  stage.pass(1s);
  EXPECT_TRUE(typing.ifShowAll());
  EXPECT_EQ(line.text(), "桃园三结义");
}

}  // namespace
