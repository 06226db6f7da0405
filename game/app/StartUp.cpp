#include "game/app/StartUp.h"

#include <stdexcept>

#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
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
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/TraceView.h"

namespace {

void read(const char* file, bool (*reader)(std::string_view)) {
  auto text = readFile(file);
  if (!text || !reader(*text))
    throw std::runtime_error(std::string(file) + (text ? " cannot be read" : " is missing"));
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
  if (!newerFiles.empty()) readFilesFirstFrom(newerFiles);
  loadFont(newerFiles);
  read("config/language.xml", readLanguage);
  read("config/sound.xml", readSounds);
  read("config/assetUI.xml", readResourceList);
  installTraceView();  // it has words on its buttons
  showFrontDoor();
}

}  // namespace

void startUp(const std::string& loginServer) {
  keepTrace();
  readSettings();
  read("config/config.xml", readConfig);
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
    alert(showFrontDoor(), lang("loginOver"));
  });
}
