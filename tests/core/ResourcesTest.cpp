/*
 * Checks the life of resources from the request to the release, with files in a test folder and a
 * small server on the same machine. A resource is made known by addResource, img or a resource
 * list, and load answers through a callback with the names that are missing. Work goes on in the
 * steps of the stage, so the tests step it until the answer is there. Several cases look at the
 * pixels on the screen, since what is drawn must outlive its release.
 */
#include "game/core/Resources.h"

#include "tests/TestFolder.h"
#include "tests/engine/Loopback.h"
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
  // Nothing answers inside the call while a file still has to be read; the answer comes with a
  // later step.
  EXPECT_TRUE(answers.empty());
  stage.steps(10);
  ASSERT_EQ(answers.size(), 1u);
  EXPECT_EQ(answers[0], (std::vector<std::string>{"edict"}));

  for (const char* text : {"<edict>朕", "<edict>朕</edict>"}) {  // torn, then whole
    folder.write("story/edict.xml", text);
    load(stage, {"edict"}, keep);
    stage.steps(10);
  }
  ASSERT_EQ(answers.size(), 3u);
  // A torn file is told as missing, just like an absent one, and isn't remembered as such: the
  // next load reads it again.
  EXPECT_EQ(answers[1], answers[0]);
  EXPECT_TRUE(answers[2].empty());
  EXPECT_EQ(textOf("edict"), "<edict>朕</edict>");

  load(stage, {"edict"}, keep);  // there already: it answers inside the call
  EXPECT_EQ(answers.size(), 4u);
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

TEST_F(Resources, aReleasedPackStaysWhileItIsDrawn) {
  const uint8_t red[] = {255, 0, 0, 255};
  Screenshot{1, 1, {std::begin(red), std::end(red)}}.write(folder.path / "flags.png");
  folder.write("flags.xml",
               R"(<atlas scale="1"><frame name="flag0000" x="0" y="0" width="1" height="1"/></atlas>)");
  addResource({"flags", ResourceType::Pack, "flags"});
  load(stage, {"flags"}, [](auto&) {});
  stage.steps(2);
  // The frame is called flag0000 in the atlas and is asked for without its number.
  Image& flag = stage.root().add<Image>(packOf("flags")->frame("flag"));
  flag.size(100, 100);
  release({"flags"});
  EXPECT_EQ(window.screenshot().color(50, 50), 0xFF0000u);

  EXPECT_TRUE(packOf("flags")->frame("flag"));  // whoever shows it may need more of it
  release({"flags"});
  // With the file gone, the next load can succeed only from the pack that the image still holds.
  std::filesystem::remove(folder.path / "flags.png");
  load(stage, {"flags"}, [](auto&) {});
  stage.steps(2);
  EXPECT_TRUE(isLoaded("flags"));  // from what is drawn
  flag.remove();
  // Once the image is gone and the pack is released again, nothing holds it, so the load that
  // follows needs the lost file and fails.
  stage.step();
  release({"flags"});
  load(stage, {"flags"}, [](auto&) {});
  stage.steps(10);
  EXPECT_FALSE(isLoaded("flags"));
}

TEST_F(Resources, aPackMayBeListedAsAPictureAndItsDescription) {
  const uint8_t red[] = {255, 0, 0, 255};
  Screenshot{1, 1, {std::begin(red), std::end(red)}}.write(folder.path / "tents.png");
  folder.write("tents.xml",
               R"(<atlas scale="1"><frame name="tent0000" x="0" y="0" width="1" height="1"/></atlas>)");
  // Tents_xml and Tents_png share a stem and become one pack called Tents. The list starts with a
  // byte order mark, which must not disturb the reading.
  ASSERT_TRUE(
      readResourceList("\xEF\xBB\xBF"
                       R"(<resources>
    <resource name="Tents_xml" type="txt" src="tents.xml" relateList="camp"/>
    <resource name="Tents_png" type="img" src="tents.png" relateList="camp"/></resources>)"));
  // A second list adds the group march to the pack that is known already. Its src isn't taken
  // over, or the load below would look for files that don't exist.
  ASSERT_TRUE(readResourceList(
      R"(<resources><resource name="Tents" type="pack" src="elsewhere" relateList="march"/></resources>)"));
  for (const char* group : {"camp", "march"})
    EXPECT_EQ(resourcesOfGroup(group), std::vector<std::string>{"Tents"}) << group;
  load(stage, {"Tents"}, [](auto&) {});
  stage.steps(2);
  EXPECT_TRUE(packOf("Tents")->frame("tent"));
}

TEST_F(Resources, lightBrightensWhatLiesBehindIt) {
  // The colours are multiplied by alpha beforehand, so red with alpha 0 covers nothing and is just
  // added: blue 0000FF behind it becomes FF00FF.
  const uint8_t redLight[] = {255, 0, 0, 0};
  Screenshot{1, 1, {std::begin(redLight), std::end(redLight)}}.write(folder.path / "fire.png");
  folder.write("fire.xml", R"(<atlas scale="1" colours="multiplied">)"
                           R"(<frame name="fire0000" x="0" y="0" width="1" height="1"/></atlas>)");
  addResource({"fire", ResourceType::Pack, "fire"});
  load(stage, {"fire"}, [](auto&) {});
  stage.steps(2);
  stage.root().add<Fill>(100, 100, 0x0000FF);
  stage.root().add<Image>(packOf("fire")->frame("fire")).size(100, 100);
  EXPECT_EQ(window.screenshot().color(50, 50), 0xFF00FFu);
}

class FarPictures : public Resources {
 protected:
  // Whether the server is asked, now or soon. Nobody else is meanwhile.
  bool isAsked(milliseconds patience = 10s) {
    // accept mustn't block, because the request goes out only while this loop steps the stage and
    // delivers the network. On success the connection is left in server.peer() for answer or the
    // test to use.
    server.listening().non_blocking(true);
    for (auto passed = 0ms; passed < patience; passed += 1ms) {
      stage.step();
      deliverNetwork();
      asio::error_code nobody;
      server.listening().accept(server.peer(), nobody);
      if (!nobody) return true;
      std::this_thread::sleep_for(1ms);
    }
    return false;
  }
  void answer(const std::string& head, const std::string& body) {
    // Waits for the connection and then for the request, which is read away before the reply. The
    // length in the head belongs to the body given here, so an empty one is told as 0.
    ASSERT_TRUE(isAsked());
    deliverUntil([&] { return server.peer().available() > 0; });
    server.read(server.peer().available());
    server.write("HTTP/1.1 " + head + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
                 body);
    server.hangUp();
  }
  std::string picture(int width, int height) const {
    // A white picture with four bytes to a pixel, encoded by way of a file in the test folder.
    Screenshot{width, height, std::vector<uint8_t>(static_cast<size_t>(width * height) * 4, 255)}.write(
        folder.path / "far.png");
    return *readFile("far.png");
  }
  bool comes(const std::string& name) {
    // Stays empty until load answers, which tells "not yet" from "missing". The name may be on its
    // way from an earlier load; this call then waits for the same result.
    std::optional<bool> came;
    load(stage, {name}, [&](const auto& missing) { came = missing.empty(); });
    deliverUntil([&] {
      stage.step();
      return came.has_value();
    });
    return *came;
  }

  Loopback server;
};

TEST_F(FarPictures, aServerInTroubleIsAskedAgain) {
  load(stage, {img("troubled", server.url("/far.png"))}, [](auto&) {});
  // The test calls load just once before both answers, so the second request must come from the
  // loader itself.
  answer("503 Service Unavailable", "");
  answer("200 OK", picture(1, 1));
  EXPECT_TRUE(comes("troubled"));
  EXPECT_EQ(pictureOf("troubled").size.width, 1);
}

TEST_F(FarPictures, whatIsTooLargeIsNotEvenDecoded) {
  // 2048 is the longest side allowed, for width and height alike; one pixel more makes the picture
  // count as missing.
  for (const auto& [width, height] : {std::pair{2048, 1}, {2049, 1}, {1, 2049}}) {
    const std::string name = std::to_string(width) + "x" + std::to_string(height);
    load(stage, {img(name, server.url("/" + name))}, [](auto&) {});
    answer("200 OK", picture(width, height));
    EXPECT_EQ(comes(name), width < 2049 && height < 2049) << name;
  }
}

TEST_F(FarPictures, areAskedForOneAfterTheOther) {
  load(stage, {img("slow", server.url("/slow.png")), img("next", server.url("/next.png"))}, [](auto&) {});
  ASSERT_TRUE(isAsked());
  // Moved out of the peer, the first connection stays open without an answer, and the peer is free
  // to take the next one.
  Loopback::tcp::socket slow = std::move(server.peer());
  EXPECT_FALSE(isAsked(50ms));
  // The next picture isn't asked for within the 50ms above, but it is once the slow one has had 5s
  // of the stage's time.
  stage.pass(5s);
  answer("200 OK", picture(1, 1));
  EXPECT_TRUE(comes("next")) << "one that keeps everybody waiting is left to itself";
  EXPECT_FALSE(isLoaded("slow"));
}

TEST_F(Resources, aSilentServerHoldsUpNoFile) {
  Loopback server;
  folder.write("near.txt", "近");
  load(stage, {img("silent", server.url("/silent.png"))}, [](auto&) {});
  load(stage, {addResource({"near", ResourceType::Txt, "near.txt"})}, [](auto&) {});
  stage.steps(2);
  EXPECT_TRUE(isLoaded("near"));
}

TEST_F(Resources, aLargePictureHoldsUpNoStep) {
  constexpr int SIDE = 3000;
  Screenshot{SIDE, SIDE, std::vector<uint8_t>(SIDE * SIDE * 4, 255)}.write(folder.path / "map.png");
  load(stage, {img("map", "map.png")}, [](auto&) {});
  stage.step();
  // The 36 million bytes of pixels must not be finished within the step that starts them, or the
  // game would stand still meanwhile.
  EXPECT_FALSE(isLoaded("map"));
  while (!isLoaded("map")) stage.step();
  EXPECT_EQ(pictureOf("map").size, (Size{SIDE / 2, SIDE / 2}));
}

TEST_F(Resources, aLargePackIsCutBetweenItsFrames) {
  constexpr int WIDTH = 1024, HEIGHT = 600;
  std::vector<uint8_t> pixels;
  // The upper 600 rows are red and the lower 600 yellow, with one frame in each half and a margin
  // of one pixel around it.
  for (const uint8_t green : {0, 255})
    for (int i = 0; i < WIDTH * HEIGHT; ++i) pixels.insert(pixels.end(), {255, green, 0, 255});
  Screenshot{WIDTH, 2 * HEIGHT, std::move(pixels)}.write(folder.path / "flags.png");
  folder.write("flags.xml", R"(<atlas><frame name="red" x="1" y="1" width="1022" height="598"/>
    <frame name="gold" x="1" y="601" width="1022" height="598"/></atlas>)");
  load(stage, {addResource({"flags", ResourceType::Pack, "flags"})}, [](auto&) {});
  while (!isLoaded("flags")) stage.step();
  const Picture red = packOf("flags")->frame("red"), gold = packOf("flags")->frame("gold");
  // Different textures prove that the picture was cut, and the colours below that the cut went
  // between the frames and not through one.
  EXPECT_NE(red.texture, gold.texture);
  stage.root().add<Image>(red).size(100, 100);
  Image& below = stage.root().add<Image>(gold);
  below.size(100, 100);
  below.y(100);
  EXPECT_EQ(window.screenshot().color(50, 99), 0xFF0000u);
  EXPECT_EQ(window.screenshot().color(50, 101), 0xFFFF00u);
  EXPECT_EQ(window.screenshot().color(50, 199), 0xFFFF00u);
}

TEST_F(Resources, progressIsToldInBytes) {
  folder.write("a-short.txt", std::string(1000, 'a'));
  folder.write("long.txt", std::string(99000, 'a'));
  std::vector<std::string> names;
  for (const char* name : {"a-short", "long"})
    names.push_back(addResource({name, ResourceType::Txt, name + std::string(".txt")}));
  std::optional<float> first;
  // Taken when a-short is there and long isn't: 1000 of 100000 bytes are 0.01, where counting
  // files would give a half.
  load(stage, {"a-short"}, [&](auto&) { first = loadProgress(names); });
  load(stage, names, [](auto&) {});
  stage.steps(2);
  EXPECT_FLOAT_EQ(first.value_or(0), 0.01f);
  EXPECT_EQ(loadProgress(names), 1);
}

TEST_F(Resources, whatSomebodyWaitsForIsNotReleased) {
  folder.write("one.txt", "1");
  folder.write("two.txt", "2");
  for (const char* name : {"one", "two"}) addResource({name, ResourceType::Txt, name + std::string(".txt")});
  bool loaded = false;
  // The first callback releases "one" while the second load still waits for "two". That load needs
  // both, so the release must not take "one" away from it.
  load(stage, {"one"}, [](auto&) { release({"one"}); });
  load(stage, {"one", "two"}, [&](auto& missing) { loaded = missing.empty(); });
  stage.steps(3);
  EXPECT_TRUE(loaded);
}

}  // namespace
