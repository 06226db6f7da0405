/*
 * Takes the program from its launch to the front door, and back there when a login is over.
 * startUp reads the settings and the configuration, builds a fresh stage and hands openFrontDoor
 * to the patch service, which may give it a folder of newer files. The font, words, sounds and
 * resource list are read from there on. returnToLogin repeats just the reset of stage and models,
 * as the files have been read by then.
 */
#include "game/app/StartUp.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "engine/render/Font.h"
#include "game/app/FrontDoor.h"
#include "game/app/Links.h"
#include "game/app/LoginView.h"
#include "game/core/CodeModules.h"
#include "game/core/Language.h"
#include "game/core/Model.h"
#include "game/core/PlatformRun.h"
#include "game/core/Resources.h"
#include "game/core/Settings.h"
#include "game/core/Sounds.h"
#include "game/core/TessarConfig.h"
#include "game/core/TraceConsole.h"
#include "game/net/MessageNumbers.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/TraceView.h"

namespace {

// The reader runs if there is a text at all, so the error can tell a missing file from a broken
// one.
void read(const char* file, bool (*reader)(std::string_view)) {
  auto text = readFile(file);
  if (!text || !reader(*text))
    throw std::runtime_error(std::string(file) + (text ? " cannot be read" : " is missing"));
}

// A newer one may know less than the one that the game was built with: that one makes up for it.
void readOver(const char* file, bool (*reader)(std::string_view), bool firstWins) {
  // The first text prevails either way: a reader that keeps what it has gets it first, one that
  // overwrites gets it last.
  std::vector<std::string> texts = readEach(file);
  if (!firstWins) std::ranges::reverse(texts);
  // One readable copy is enough; a broken one beside it is merely traced.
  bool isRead = false;
  for (const std::string& text : texts) {
    if (reader(text))
      isRead = true;
    else
      trace("one " + std::string(file) + " cannot be read");
  }
  if (!isRead)
    throw std::runtime_error(std::string(file) + (texts.empty() ? " is missing" : " cannot be read"));
}

const CodeModule embedMyFont{"EmbedMyFont", openFont};

// Before anything is written: what has been laid out keeps its measures.
void loadFont(const std::filesystem::path& newerFiles) {
  ModuleFileLoader loader("font/EmbedMyFont.ttf", newerFiles, "build/art");
  loader.doLoad([](const ModuleRoot& font) { useFont(std::static_pointer_cast<FontFile>(font)); });
}

// What the player sees and owns.
void beginAnew() {
  stage().root().removeChildren();
  forgetModels();
  stage().root().add<MainView>();
  linkSubjects();
}

Node& showFrontDoor() { return mainView().adopt(std::make_unique<FrontDoor>(), 1); }

void openFrontDoor(const std::filesystem::path& newerFiles) {
  // Comes before the reads below, so that they look there too.
  if (!newerFiles.empty()) readFilesFirstFrom(newerFiles);
  loadFont(newerFiles);
  readOver("config/language.xml", readLanguage, false);
  readOver("config/sound.xml", readSounds, true);
  readOver("config/assetUI.xml", readResourceList, true);
  agreeOnNumbers();
  installTraceView();  // it has words on its buttons
  showFrontDoor();
}

}  // namespace

void startUp(const std::string& loginServer) {
  keepTrace();
  readSettings();
  read("config/config.xml", readConfig);
  // After config.xml, whose login server it replaces.
  if (!loginServer.empty()) useLoginServer(loginServer);
  device().keepAwake(true);
  beginAnew();
  analytics().track("start");
  platformRun().platformInit([] { patchService().checkUpdate(openFrontDoor); });
}

void returnToLogin() {
  // A step later, when whoever found out is done.
  stage().steadyClock().after(stage(), 0ms, [] {
    beginAnew();
    forgetLogin();
    // The alert hangs on the new front door, since the old screens went with beginAnew.
    alert(showFrontDoor(), lang("loginOver"));
  });
}
