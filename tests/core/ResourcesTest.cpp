#include "game/core/Resources.h"

#include "tests/TestFolder.h"
#include "tests/engine/OnStage.h"

namespace {

class Resources : public Drawn {
 protected:
  TestFolder folder;
};

TEST_F(Resources, aLostFileAnswersAndIsTriedAgain) {
  std::vector<std::vector<std::string>> answers;
  auto keep = [&](const std::vector<std::string>& missing) { answers.push_back(missing); };
  addResource({"edict", ResourceType::Txt, "story/edict.xml"});
  load(stage, {"edict"}, keep);
  EXPECT_TRUE(answers.empty());
  stage.steps(10);
  ASSERT_EQ(answers.size(), 1u);
  EXPECT_EQ(answers[0], (std::vector<std::string>{"edict"}));

  folder.write("story/edict.xml", "朕");
  load(stage, {"edict"}, keep);
  stage.steps(2);
  ASSERT_EQ(answers.size(), 2u);
  EXPECT_TRUE(answers[1].empty());
  EXPECT_EQ(textOf("edict"), "朕");

  load(stage, {"edict"}, keep);  // there already: it answers inside the call
  EXPECT_EQ(answers.size(), 3u);
  release({"edict"});
  EXPECT_FALSE(isLoaded("edict"));
}

TEST_F(Resources, aReleasedPictureIsStillDrawn) {
  const uint8_t red[] = {255, 0, 0, 255};
  Screenshot{1, 1, {std::begin(red), std::end(red)}}.write(folder.path / "banner.png");
  load(stage, {img("banner", "banner.png")}, [](auto&) {});
  stage.steps(2);
  Image& banner = stage.root().add<Image>(pictureOf("banner"));
  banner.size(100, 100);
  release({"banner"});
  EXPECT_EQ(window.screenshot().color(50, 50), 0xFF0000u);
}

}  // namespace
