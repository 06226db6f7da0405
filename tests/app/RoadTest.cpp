/*
 * Runs the whole program from startUp() on, against a FarServer whose ways can be slow, narrow or
 * cut. Road holds the folder, the server and the Tour that taps and waits; most tests start the
 * server first, since startUp() needs its address. Files written into the folder are found before
 * the game's own, which is how tests bring in patches and broken files. What the client sent is
 * searched as raw bytes in far->game.heard().
 */
#include <gmock/gmock.h>

#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"
#include "engine/platform/Log.h"
#include "engine/render/Font.h"
#include "game/app/StartUp.h"
#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/core/Model.h"
#include "game/core/PageBridge.h"
#include "game/core/PlatformRun.h"
#include "game/core/Resources.h"
#include "game/core/TessarConfig.h"
#include "game/net/AccountServer.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "game/net/Login.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "proto/Ask.h"
#include "proto/Codec.h"
#include "proto/Refusal.h"
#include "proto/battle.pb.h"
#include "tests/TestFolder.h"
#include "tests/app/FarServer.h"
#include "tests/engine/OnStage.h"
#include "tools/tour/Finger.h"
#include "tools/tour/Tour.h"

namespace {

using testing::AllOf, testing::HasSubstr, testing::Le, testing::Not, testing::SizeIs,
    testing::UnorderedElementsAre;

constexpr auto PASSWORD = "taoyuan3";

constexpr Module<> GARRISON{"GARRISON"};
struct Muster {
  static constexpr bool REPEATABLE = true;
  auto message() const { return msg::PingReqMsg(); }  // which nobody answers
};
// Opens only when Muster is answered. As that never happens, it waits until refuse() or the time
// limit ends it.
const ModuleSpec garrison = module<Node>(GARRISON, {.form = Form::Scene, .waitsFor = answer<Muster>()});
constexpr Module<> TOWER{"TOWER"};
// Sends words that are easy to find each time it is entered, so a test can see in what the server
// heard that it was entered again after a new login.
const ModuleSpec tower = module<Node>(
    TOWER,
    {.asks = [](auto&) { send(request(Ask::Activities, {}, {"into the tower"})); }, .entersAgain = true});

// Acts as if the server had refused the latest question, so call it while the one that should fail
// is still the last one sent.
void refuse(int code) {
  msg::ErrorResMsg refusal;
  refusal.set_errorcode(code);
  handle(refusal);
  model<Questions>().hear(&refusal, model<GameSocket>().latest());
}

// The buttons that carry a mark.
std::vector<std::string> marked(const Node& bar) {
  // A badge counts for the node directly above it. The search then goes on into each child, so one
  // call covers a whole bar.
  std::vector<std::string> buttons;
  for (int i = 0; i < bar.children(); ++i) {
    if (bar.child(i).name() == "badge" && bar.shown()) buttons.push_back(bar.name());
    std::ranges::copy(marked(bar.child(i)), std::back_inserter(buttons));
  }
  return buttons;
}

// Outside the tests, because the function given to traceTo() captures nothing.
std::string traced;

// The program as it starts, with a server of its own behind a way that can be bad.
class Road : public Drawn {
 protected:
  // Runs before the members are destroyed, so nothing is traced any more and the models are gone
  // when the server and the folder go.
  ~Road() override {
    traceTo(nullptr);
    forgetModels();
  }

  void startServer(SlowLink::Trouble trouble = {}, const char* players = "") {
    far.emplace(folder.path / "server", players, trouble);
  }

  // After the element is found the screen runs on for another 100 ms before the test touches it.
  void waitFor(const char* element) {
    tour.waitFor(element, [&] { return Tour::find(element) != nullptr; });
    tour.pass(100ms);
  }
  void write(const char* field, const char* text) {
    tour.tap(field);
    tour.type(text);
  }
  std::string textOf(const char* label) const { return dynamic_cast<Label&>(*Tour::find(label)).text(); }
  // Counts the direct children that hold the element somewhere below them. Two within the same
  // child count as one.
  static int countIn(const Node& parent, const char* element) {
    int count = 0;
    for (int i = 0; i < parent.children(); ++i) count += parent.child(i).find(element) != nullptr;
    return count;
  }

  // The button is tapped twice under the same name: first it opens the form, then it sends it.
  void makeAccount() {
    waitFor("btn_zhuce");
    tour.tap("btn_zhuce");
    write("txt_account", "liubei");
    for (const char* field : {"txt_password", "txt_repeat"}) write(field, PASSWORD);
    tour.tap("btn_zhuce");
    waitFor("btn_jinru");
  }
  void watchTheIntro() {
    waitFor("img_skip");
    tour.pass(7s);
    tour.tapAt({400, 225});
    tour.pass(3s);
  }
  void goToRoleCreation() {
    startServer();
    startUp(far->address());
    makeAccount();
    tour.tap("btn_jinru");
    watchTheIntro();
  }

  // The folder comes first, since the server and the tour use its path; members are destroyed in
  // reverse, so it also goes last.
  TestFolder folder;
  std::optional<FarServer> far;
  Tour tour{window, folder.path};
};

// Another device of the same player.
class Tablet : public Owner {
 public:
  // Three steps, each begun by the answer to the one before: the account, the ticket for the game
  // server used last, the connection. The account must exist already.
  void enter(const std::string& name, const std::string& password) {
    logInAccount(*this, name, password, [this](const auto& account) {
      goToGame(*this, account.good, account.good.last, [this](const auto& ticket) { connect(ticket.good); });
    });
  }

 private:
  void connect(const Ticket& ticket) {
    msg::UserLoginReqMsg login;
    login.set_openid(ticket.loginName);
    login.set_openkey(ticket.openKey);
    login.set_pf(ticket.pf);
    login.set_appcustom(ticket.appCustom + ",");
    const std::string body = encode(login);
    // The frame is packed beforehand and kept in the function, which is set before connect() so
    // that the connection cannot come too early for it.
    socket.onConnected = [this, frame = pack({checkValue(1, body), idOf(login), body})] {
      socket.send(frame);
    };
    socket.connect(ticket.host, ticket.port);
  }

  TcpClient socket;
};

// Each test of this kind runs three times: over a plain way, over one with a delay of 200 ms, and
// over one with atOnce = 1.
class AnyRoad : public Road, public testing::WithParamInterface<SlowLink::Trouble> {};

TEST_P(AnyRoad, leadsFromTheIconToANewHero) {
  startServer(GetParam());
  startUp(far->address());
  // The string is shared by the three runs, so what an earlier one left must go before the trace
  // begins.
  traced.clear();
  traceTo([](std::string_view line) { traced += line; });
  makeAccount();
  tour.tap("btn_jinru");
  watchTheIntro();
  write("txt_name", "关羽张飞");
  tour.tap("btn_go");
  tour.waitFor("the first map", [] { return isOpen(STORYLINE); });
  EXPECT_EQ(model<UserModel>().userVo.name, "关羽张飞");
  // In protobuf's encoding: field 1 with 0x0C = 12 bytes, as four characters take three bytes each
  // in UTF-8, then field 2 with the one byte "w".
  EXPECT_THAT(far->game.heard(), HasSubstr("\x0A\x0C关羽张飞\x12\x01w"));

  // Shows that the trace has caught the login. With an empty trace the two checks below would pass
  // without proving anything.
  ASSERT_THAT(traced, HasSubstr("UserLoginReqMsg"));
  EXPECT_THAT(traced, Not(HasSubstr(PASSWORD)));
  EXPECT_THAT(traced, Not(HasSubstr(ticket().appCustom)));
}

INSTANTIATE_TEST_SUITE_P(Ways, AnyRoad,
                         testing::Values(SlowLink::Trouble{}, SlowLink::Trouble{.delay = 200ms},
                                         SlowLink::Trouble{.atOnce = 1}));

TEST_F(Road, readsNewerFilesFirst) {
  struct Updated : PatchService {
    explicit Updated(std::filesystem::path newer) : newer(std::move(newer)) {}
    void checkUpdate(std::function<void(const std::filesystem::path&)> complete) override { complete(newer); }
    std::filesystem::path newer;
  };
  folder.write("news.txt", "old");
  folder.write("patch/news.txt", "new");
  // The service is shared by the program, so it is set before startUp() asks it and taken away
  // before the next test.
  usePatchService(std::make_unique<Updated>(folder.path / "patch"));
  startUp();
  usePatchService(nullptr);
  EXPECT_EQ(readFile("news.txt"), "new");
}

// Whoever made them knows nothing of what only our own have.
TEST_F(Road, getsAlongWithALayoutAndAListOfSomebodyElses) {
  // Begins with a byte order mark and ends its lines with CR and LF, as files from other editors
  // do. Both files must lie there before the program starts.
  folder.write("config/assetUI.xml",
               "\xEF\xBB\xBF<resources>\r\n"
               "<resource name=\"UIResCommonMobile_png\" type=\"img\" src=\"uiRes/UIResCommonMobile.png\" "
               "relateList=\"base\"/>\r\n"
               "<resource name=\"UIResCommonMobile_xml\" type=\"txt\" src=\"uiRes/UIResCommonMobile.xml\" "
               "relateList=\"base\"/>\r\n"
               "</resources>");
  folder.write("ui/UIHelper.xml", R"(<UICoord uiName="UIHelper" uiWidth="800" uiHeight="450"><uis>
    <ui name="img_daojudk" x="30" y="70" width="740" height="347" textureId="UIResCommonMobile_t1" textureType="img_daojudk" label="null" scale9Grid="null" changeWH="0" numberLayer="0"/>
    <ui name="con_1" x="216" y="102" width="548" height="84"/>
    <ui name="btn_guanbibutton" x="583" y="0" width="215" height="44" textureId="UIResCommonMobile_t1" textureType="btn_guanbibutton"/>
  </uis></UICoord>)");
  goToRoleCreation();
  write("txt_name", "关羽");
  tour.tap("btn_go");
  tour.waitFor("the first map", [] { return isOpen(STORYLINE); });
  open(HELPER);
  // The layout above has no con_2. It can only come from the game's own, which must fill in what
  // the newer one lacks.
  tour.waitFor("the panel", [] { return Tour::find("con_2") != nullptr; });
  EXPECT_EQ(Tour::the("con_2").x(), 200) << "where the game's own layout has it";
  close(HELPER);
}

// Where a table of the font begins, and how long it is.
std::pair<size_t, size_t> tableOf(const std::string& font, const char* name) {
  // Reads four bytes, the highest first: 00 01 02 03 gives 66051. The cast keeps a negative char
  // from filling the upper bits with ones.
  const auto numberAt = [&font](size_t place) {
    size_t number = 0;
    for (size_t i = place; i < place + 4; ++i) number = number << 8 | static_cast<uint8_t>(font.at(i));
    return number;
  };
  // An entry in a font's directory holds the name, a checksum, the place and the length, four
  // bytes each. So the place is at 8 and the length at 12.
  const size_t entry = font.find(name);
  return {numberAt(entry + 8), numberAt(entry + 12)};
}

// The same font with more room above its letters.
std::string taller(std::string font) {
  // The height above the line is a number of two bytes after the four of the version. With 0x10 as
  // its high byte it is at least 4096.
  constexpr size_t ASCENDER = 4;
  font.at(tableOf(font, "hhea").first + ASCENDER) = '\x10';
  return font;
}

// As a download leaves it that took the room for the whole file and never filled it.
std::string withoutOutlines(std::string font) {
  const auto [begin, length] = tableOf(font, "glyf");
  // Puts in as many zeros as it takes out, so the size of the file and the places of all the other
  // tables stay right.
  return font.replace(begin, length, length, '\0');
}

TEST_F(Road, writesInTheFontOfThePatch) {
  const auto ascent = [this] {
    // Starts the program anew each time, since the font is chosen at the start.
    startUp();
    waitFor("btn_denglu");  // until then the files are checked in the background
    return fontMeasures().ascent;
  };
  const float usual = ascent();
  const std::string installed = readFile("font/EmbedMyFont.ttf").value();
  const std::string patch = "records/patch/font/EmbedMyFont.ttf";
  // Empty, no font at all, cut off after 100,000 bytes, and whole but without outlines. The last
  // one is also taller: if it were taken by mistake, the ascent would change and show it.
  for (const std::string& rubbish : {std::string(), std::string("no font"), installed.substr(0, 100'000),
                                     withoutOutlines(taller(installed))}) {
    folder.write(patch, rubbish);
    EXPECT_EQ(ascent(), usual) << rubbish.size();
  }
  folder.write(patch, taller(installed));
  EXPECT_GT(ascent(), usual * 1.5f);
  std::filesystem::remove_all(folder.path / "records/patch");
  EXPECT_EQ(ascent(), usual);
}

TEST_F(Road, whoeverTriesABuildOutIsNamedByItsSettings) {
  std::string config = readFile("config/config.xml").value();
  const std::string none = R"(openId="" openKey="" pf="")";
  // The text must stand in config.xml exactly like this. If it is not found, replace() throws and
  // the test fails here.
  config.replace(config.find(none), none.size(),
                 R"(openId="tester" openKey="key-of-tests" pf="pf-of-tests")");
  folder.write("config/config.xml", config);
  startServer();
  startUp(far->address());
  waitFor("btn_denglu");
  EXPECT_EQ(dynamic_cast<TextInput&>(*Tour::find("txt_account")).text(), "tester");
  tour.tap("btn_zhuce");
  for (const char* field : {"txt_password", "txt_repeat"}) write(field, PASSWORD);
  tour.tap("btn_zhuce");
  waitFor("btn_jinru");
  tour.tap("btn_jinru");
  waitFor("img_skip");
  EXPECT_THAT(far->game.heard(), AllOf(HasSubstr("key-of-tests"), HasSubstr("pf-of-tests")));
}

TEST_F(Road, theLoginSaysWhatIsWrong) {
  // A port that leads to no server, so the login fails for want of an answer and not by a refusal.
  SlowLink nowhere({});
  startUp("127.0.0.1:" + std::to_string(nowhere.port()));
  waitFor("btn_denglu");
  write("txt_account", "tom");
  write("txt_password", "secret");
  tour.tap("btn_denglu");
  tour.waitFor("the failure", [&] { return textOf("lb_notice") == lang("login_error_-1"); });

  startServer();  // up at last
  // The panel stays open with what was typed, so the same button now reaches a server, which does
  // not know "tom".
  useLoginServer(far->address());
  tour.tap("btn_denglu");
  tour.waitFor("the refusal", [&] { return textOf("lb_notice") == lang("login_error_1"); });
}

// He would not see what became of his keys, and never get into his account again.
TEST_F(Road, noInputMethodMakesAPassword) {
  startUp();
  waitFor("btn_denglu");
  write("txt_password", "ab里");
  EXPECT_EQ(dynamic_cast<TextInput&>(*Tour::find("txt_password")).text(), "ab里")
      << "he may have made it elsewhere";
  tour.tap("btn_zhuce");
  write("txt_password", "ab里");
  EXPECT_EQ(dynamic_cast<TextInput&>(*Tour::find("txt_password")).text(), "");
  EXPECT_FALSE(stage.typist()) << "what he goes on to type would be a shorter one";

  write("txt_password", "taoyuan");
  // Composing begins when part of the password is already there. The whole field is emptied, not
  // only the unfinished letter, so that no half of a password remains.
  stage.typist()->composing("d", 1);
  EXPECT_FALSE(stage.typist()) << "dragon2008 would be dragon008";
  EXPECT_EQ(dynamic_cast<TextInput&>(*Tour::find("txt_password")).text(), "");
  stage.key({.key = Key::Tab});
  EXPECT_EQ(stage.focusedNode(), Tour::find("txt_password")) << "his next try would stand in his name";
}

TEST_F(Road, theBackKeyAsksAlsoBeforeTheLoginAndTakesTheQuestionBack) {
  startUp();
  waitFor("btn_denglu");
  // The second round shows that the question can be asked again after it was taken back.
  for (int i = 0; i < 2; ++i) {
    stage.key({.key = Key::Back});
    waitFor("btn_quxiaobutton1");
    EXPECT_EQ(textOf("lb_text"), "您确定退出游戏吗?");
    stage.key({.key = Key::Enter});  // is not meant for the panel below
    EXPECT_EQ(textOf("lb_notice"), "");
    stage.key({.key = Key::Back});
    EXPECT_EQ(Tour::find("btn_quxiaobutton1"), nullptr);
  }
}

TEST_F(Road, canBeWalkedWithTheKeysAlone) {
  startServer();
  startUp(far->address());
  waitFor("btn_zhuce");
  tour.tap("btn_zhuce");
  // Nothing has the focus at first, so a Tab comes before each word, the first one included.
  for (const char* words : {"liubei", PASSWORD, PASSWORD}) {
    stage.key({.key = Key::Tab});
    tour.type(words);
  }
  // From the repeated password back to the password, which shows that Shift turns the direction.
  // Enter then sends the form from there, though it is not the last field.
  stage.key({.key = Key::Tab, .shift = true});
  EXPECT_EQ(stage.focusedNode(), Tour::find("txt_password"));
  stage.key({.key = Key::Enter});
  waitFor("btn_jinru");
  stage.key({.key = Key::Enter});
  waitFor("img_skip");
}

TEST_F(Road, aFileThatCannotBeReadEndsTheLoadingWithWords) {
  startServer();
  startUp(far->address());
  makeAccount();
  // The picture may be loaded already. Only when it is let go is the broken file read at all.
  release({"UIResMiniLoad"});
  folder.write("uiRes/UIResMiniLoad.png", "no picture, but whole: IEND");
  tour.tap("btn_jinru");
  waitFor("lb_failure");
  EXPECT_EQ(Tour::find("lb_progress"), nullptr);
}

TEST_F(Road, soDoesAFirstScreenThatCannotBeRead) {
  startServer({}, PROJECT_ROOT "/server/prepared");
  startUp(far->address());
  waitFor("btn_denglu");
  // Written only when the login panel is there, so the start itself is not disturbed and the
  // failure falls into the loading after the login.
  folder.write("uiRes/UIResFightPass.png", "no picture, but whole: IEND");
  release({"UIResFightPass"});  // of an earlier test
  for (const char* field : {"txt_account", "txt_password"}) write(field, "traveller");
  tour.tap("btn_denglu");
  waitFor("btn_jinru");
  tour.tap("btn_jinru");
  waitFor("lb_failure");
  EXPECT_EQ(Tour::find("lb_progress"), nullptr);
}

// In a program of its own, since tables are read once.
TEST_F(Road, saysBeforeTheLoginThatATableIsMissing) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  // Runs in a child process. The "threadsafe" style starts the program again for it, so no table
  // has been read there yet.
  const auto start = [this] {
    const std::filesystem::path assets = folder.path / "assets";
    std::filesystem::copy(PROJECT_ROOT "/assets", assets, std::filesystem::copy_options::recursive);
    std::filesystem::remove(assets / "tables/zhenfa.tsv");
    readFilesFrom({PROJECT_ROOT "/build/art", assets});
    startUp();
    waitFor("lb_failure");
    // Leaves at once without destructors. The code carries the result out of the child: success
    // only if the panel for the login is not there. The message is matched against what the child
    // wrote to stderr.
    std::_Exit(Tour::find("btn_zhuce") ? EXIT_FAILURE : EXIT_SUCCESS);
  };
  EXPECT_EXIT(start(), testing::ExitedWithCode(EXIT_SUCCESS), "tables/zhenfa.tsv is missing");
}

TEST_F(Road, theWayBackLiesAboveTheLoading) {
  startServer();
  startUp(far->address());
  makeAccount();
  // Only the way to the game is cut. The one for the login still works, so the failure comes while
  // the loading is shown.
  far->game.leadTo(0);
  tour.tap("btn_jinru");
  waitFor("btn_chonglbutton");
  ASSERT_NE(Tour::find("lb_progress"), nullptr);
  // Leads both ways to the running server again, before the button is tapped.
  far->open();
  tour.tap("btn_chonglbutton");
  waitFor("img_skip");
}

TEST_F(Road, aStoppedServerOffersTheWayBackOnce) {
  goToRoleCreation();
  open(TOWER);
  Node* scene = mainView().sceneView();

  far->stop();
  waitFor("btn_chonglbutton");
  // A second report of the same loss, which must not put another button on top of the first.
  emit(ConnectionLost{});
  tour.pass(100ms);
  EXPECT_EQ(countIn(mainView().popLayer, "btn_chonglbutton"), 1);

  far->start();
  tour.tap("btn_chonglbutton");
  tour.waitFor("the next login", [] { return model<UserModel>().logins == 2; });
  EXPECT_EQ(mainView().sceneView(), scene);  // the open screen stays
  // Different first and last places mean that the words were heard at least twice, once for each
  // login. The ways belong to FarServer and not to the server it replaces, so what was heard
  // before the stop still counts.
  for (const char* twice : {"pxg_l7_forward", "into the tower"})
    tour.waitFor(twice, [&] {
      const std::string heard = far->game.heard();
      return heard.find(twice) != heard.rfind(twice);
    });
}

TEST_F(Road, aSceneThatTheServerRefusesLeadsBackWithAWord) {
  goToRoleCreation();
  // Code 0 has no words of its own and gets the general message with btn_ok. The other shows its
  // own text, error_34, with btn_quedingbutton. The plus turns it into a number, so that the list
  // has one type.
  for (int code : {0, +Refusal::MineExhausted}) {
    open(GARRISON);
    stage.pass(100ms);
    EXPECT_FALSE(isOpen(SELECT_ROLE));
    refuse(code);
    waitFor("img_skip");
    EXPECT_FALSE(isOpen(GARRISON));
    EXPECT_EQ(textOf(code ? "lb_infomation" : "lb_txt"), lang(code ? "error_34" : "moduleError"));
    EXPECT_EQ(Tour::find("btn_ok") != nullptr, code == 0);
    tour.tap(code ? "btn_quedingbutton" : "btn_ok");
  }
  open(GARRISON);
  // An answer to another question must not end the wait for Muster, nor keep the scene open. After
  // 20 seconds on the stage it is given up like a refused one.
  send(request(Ask::Activities));  // which is answered, and the other never
  tour.pass(1s);
  stage.pass(20s);
  waitFor("img_skip");
  EXPECT_EQ(textOf("lb_txt"), lang("moduleError"));
}

TEST_F(Road, anAccountOpenedElsewhereLeadsBackToTheLogin) {
  goToRoleCreation();
  // Leaves the question about quitting open on purpose: the login from the tablet must take it
  // away too.
  stage.key({.key = Key::Back});
  waitFor("btn_quxiaobutton1");
  Tablet tablet;
  tablet.enter("liubei", PASSWORD);
  waitFor("btn_denglu");
  EXPECT_EQ(Tour::find("btn_quxiaobutton1"), nullptr) << "whether to leave a game that is over";
  EXPECT_EQ(textOf("lb_infomation"), lang("loginOver"));
  EXPECT_EQ(Tour::find("btn_chonglbutton"), nullptr);
  EXPECT_FALSE(isOpen(SELECT_ROLE));

  tour.tap("btn_quedingbutton");
  write("txt_password", PASSWORD);
  tour.tap("btn_denglu");
  waitFor("btn_jinru");
  tour.tap("btn_jinru");
  watchTheIntro();
  // The count begins again with new models. If the old ones had stayed, it would be 2.
  EXPECT_EQ(model<UserModel>().logins, 1) << "as a new player";
}

// The story after it waits until the player has seen his new level.
TEST_F(Road, whatFollowsAWinGoesWithItsPlayer) {
  startServer({}, PROJECT_ROOT "/server/prepared");
  startUp(far->address());
  waitFor("btn_denglu");
  tour.playAs("traveller");
  open(LEVEL_UP);
  // This progress calls for a story, which waits because LEVEL_UP is open. The tablet then throws
  // the player out, and the waiting story must not open over the login.
  model<UserModel>().userStorylineVo.updateData(301, 20014, {20014});
  tour.pass(500ms);
  ASSERT_TRUE(isOpen(LEVEL_UP));
  Tablet tablet;
  tablet.enter("traveller", "traveller");
  waitFor("btn_denglu");
  EXPECT_FALSE(isOpen(STORY_DIALOGUE));
}

// Each a part that a screen can do without: clips of a layout, and what only moves or adorns.
TEST_F(Road, aMissingOrnamentClosesNothing) {
  startServer({}, PROJECT_ROOT "/server/prepared");
  startUp(far->address());
  waitFor("btn_denglu");
  for (const char* ornament :
       {"uiRes/UIResZzz", "uiRes/UIResLevelUp", "uiRes/UIResMoneyTreeMov", "uiRes/UIResMovieGainEffectBall",
        "uiRes/UIResOpenBoxMover", "uiRes/UIResHeroExtractMover", "uiRes/UIResBookIdleEffect"})
    folder.write(std::string(ornament) + ".xml", "torn");
  tour.playAs("veteran");
  ASSERT_TRUE(isOpen(HOME));
  // Each screen is paired with an element that is there only when it has opened, so the wait fails
  // if a torn file stops it.
  for (const auto& [module, part] :
       {std::pair(MONEY_TREE, "btn_duihuanbutton"), std::pair(HEROSOUL, "btn_exchange"),
        std::pair(BOOK, "btn_guanbibutton"), std::pair(HERO_EXTRACT, "btn_annioubutton1")}) {
    open(module);
    waitFor(part);
    close(module);
    tour.pass(100ms);
  }
}

TEST_F(Road, whoeverIsPreparedCanPlay) {
  startServer({}, PROJECT_ROOT "/server/prepared");
  startUp(far->address());
  waitFor("btn_denglu");
  for (const auto& [player, level] : {std::pair("veteran", 35), std::pair("champion", 92)}) {
    tour.playAs(player);
    EXPECT_EQ(model<UserModel>().userVo.level, level);
  }
}

TEST_F(Road, noRoomTakesLongerOnABusyMachine) {
  startServer({.delay = 100ms}, PROJECT_ROOT "/server/prepared");
  startUp(far->address());
  waitFor("btn_denglu");
  tour.playAs("veteran");
  open(HAILFELLOW);
  tour.pass(100ms);
  // Despite the delay of each answer, the button must be there after 100 ms.
  EXPECT_TRUE(Tour::find("btn_tjhybutton"));
}

// Taps pass faster than the real time that a login takes.
TEST_F(Road, thereIsAWayHomeFromASlowServer) {
  startServer({.delay = 400ms}, PROJECT_ROOT "/server/prepared");
  startUp(far->address());
  waitFor("btn_denglu");
  for (const char* field : {"txt_account", "txt_password"}) write(field, "traveller");
  // Begins with the fields filled in but nothing sent, so goHome() has to tap through the login
  // itself. The count shows that its taps made only one.
  goHome(tour);
  EXPECT_EQ(model<UserModel>().logins, 1);
}

TEST_F(Road, whoeverReturnsAfterAWeekMeetsOneGiftAndFewMarks) {
  startServer({}, PROJECT_ROOT "/server/prepared");
  startUp(far->address());
  waitFor("btn_denglu");
  tour.playAs("returned");
  waitFor("btn_get");
  EXPECT_TRUE(isOpen(BACK_GIFT));
  tour.tap("btn_get");
  waitFor("btn_quedingbutton");
  EXPECT_FALSE(isOpen(BACK_GIFT));
  tour.tap("btn_quedingbutton");
  tour.pass(2s);
  EXPECT_FALSE(isOpen(REWARD));
  // The upper bar must carry just these marks, in any order. For the lower one only the number is
  // limited.
  EXPECT_THAT(marked(*Tour::find("con_upIcon")),
              UnorderedElementsAre("btn_fenglu", "btn_meiriqiandao", "btn_jingcaihuodong", "btn_helper"));
  EXPECT_THAT(marked(*Tour::find("con_downIcon")), SizeIs(Le(6)));
}

TEST_F(Road, theFirstStoryLeadsIntoTheFirstBattleThatIsReportedAndTakenOnce) {
  goToRoleCreation();
  tour.tap("btn_go");
  waitFor("img_dhzidi");
  // Cuts the line while the story is open. The story must still be there after the next login and
  // lead into the battle.
  model<GameSocket>().lose("in the middle of a story");
  waitFor("btn_chonglbutton");
  tour.tap("btn_chonglbutton");
  tour.waitFor("the next login", [] { return model<UserModel>().logins == 2; });
  const UserModel& user = model<UserModel>();
  const int64_t coins = user.userVo.coin;
  auto reports = [this] {
    // The last three bytes are a number in protobuf's encoding: 0x21 + 0x1C * 128 + 16384 = 20001,
    // the point before the 20002 to which the player moves on below.
    const std::string said = far->game.heard(), report = "\x08\x02\x10\x01\x10\xA1\x9C\x01";
    int times = 0;
    for (size_t at = 0; (at = said.find(report, at)) != said.npos; ++at) ++times;
    return times;
  };

  constexpr int BUBBLES = 6;
  int taps = 0;
  for (; isOpen(STORY_DIALOGUE); ++taps) {
    EXPECT_FALSE(isOpen(BATTLE));
    tour.tapAt({400, 225});
  }
  // A line takes one tap to be written whole and one to go on. Six lines would take 12, but the
  // first is whole already, so 11 are enough.
  EXPECT_GE(taps, 2 * BUBBLES - 1) << "the first line had time to be written whole";
  EXPECT_TRUE(isOpen(BATTLE));
  EXPECT_EQ(stage.hit({400, 225})->parent(), &stage) << "another tap reaches nothing";
  waitFor("btn_jieguobutton");
  EXPECT_EQ(textOf("lb_txtz1"), "46430");
  const Owner listener;
  bool isOver = false;
  on<BattleOver>(listener, [&](auto&) { isOver = true; });
  // Ends after 1000 steps of 100 ms at the latest, so a fight that never ends makes the test fail
  // instead of hanging.
  for (int i = 0; !isOver && i < 1000; ++i) tour.pass(100ms);
  waitFor("img_guang");  // in real time: the server has to answer
  tour.pass(2s);
  EXPECT_EQ(textOf("lb_txtz1"), "11750");
  tour.tap("btn_shuaxinbutton");  // once more
  tour.pass(1s);
  EXPECT_EQ(textOf("lb_txtz1"), "46430");
  tour.tap("btn_jieguobutton");
  waitFor("lb_jinggongzhe");
  // The reward is shown but not yet added. The coins change only when the panel is closed, and
  // only once, although the fight was watched twice.
  EXPECT_EQ(user.userVo.coin, coins);
  tour.tap("btn_quedingbutton");
  tour.pass(1s);
  EXPECT_EQ(user.userVo.coin, coins + 1000);
  EXPECT_EQ(user.userStorylineVo.storylineNowPointId, 20002);
  EXPECT_TRUE(isOpen(STORYLINE));
  EXPECT_FALSE(isOpen(BATTLE));
  EXPECT_EQ(reports(), 1);
}

TEST_F(Road, aNameIsCheckedWhereItIsWritten) {
  goToRoleCreation();
  auto& name = dynamic_cast<TextInput&>(*Tour::find("txt_name"));
  std::string drawn = name.text();
  EXPECT_NE(drawn, "");

  tour.tap("txt_name");
  EXPECT_EQ(name.text(), "");  // a drawn name makes room
  // Touching another place without having written anything brings the same drawn name back.
  tour.tapAt({400, 30});
  EXPECT_EQ(name.text(), drawn);
  emit(ChooseSexFailure{.isNameUnlawful = false});
  EXPECT_NE(name.text(), drawn) << "somebody has it";
  waitFor("btn_quedingbutton");
  tour.tap("btn_quedingbutton");

  tour.tap("txt_name");
  stage.typist()->typed("赵云赵子");
  stage.typist()->composing("long", 4);  // unfinished, and may be longer than the name
  stage.step();
  EXPECT_EQ(name.text(), "赵云赵子");
  // Four characters fill the name, so a fifth is turned away and the four stay as they are.
  stage.typist()->typed("龙");
  EXPECT_EQ(name.text(), "赵云赵子");
  // Set directly, which goes past the limit on typing. So btn_go has to check the length itself,
  // and nothing may reach the server.
  name.text("abcdefg");
  tour.tap("btn_go");
  EXPECT_TRUE(isAlertOpen());
  EXPECT_THAT(far->game.heard(), Not(HasSubstr("abcdefg")));
}

TEST_F(Road, thePageTellsOfFriendsAndPayments) {
  struct Page : PageBridge {
    void offer(const std::string& callback, std::function<void(const std::string&)> call) override {
      offered[callback] = std::move(call);
    }
    std::map<std::string, std::function<void(const std::string&)>> offered;
  };
  // Must be in place before the program starts, so that it finds the page to which it offers its
  // functions.
  usePage(std::make_unique<Page>());
  auto offered = [] { return dynamic_cast<Page&>(page()).offered; };
  goToRoleCreation();
  // An empty answer and one that is no JSON must be borne without harm, as the third one still has
  // to get through.
  offered().at("inviteFriendCallBack")("");
  offered().at("paySucCallBack")("no payment");
  offered().at("paySucCallBack")(R"({"orderId": "77", "token": "paid-token"})");
  tour.pass(8s);
  tour.waitFor("the payment", [&] { return far->game.heard().find("paid-token") != std::string::npos; });
  EXPECT_THAT(far->game.heard(), HasSubstr("\x08\x44"));  // the request 68

  far->stop();
  waitFor("lb_txt");
  // With a page around the game there is no button for a new connection, and the alert has no
  // btn_ok to close it.
  EXPECT_EQ(textOf("lb_txt"), "网络中断，请刷新游戏！") << "the page brings him back";
  EXPECT_FALSE(Tour::find("btn_ok")->shown());
  EXPECT_EQ(Tour::find("btn_chonglbutton"), nullptr);
  // The page is shared by the whole program, and a later test would otherwise still run inside it.
  usePage(nullptr);
}

}  // namespace
