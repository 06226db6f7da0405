#include "game/app/StartUp.h"

#include <stdexcept>

#include "engine/platform/Files.h"
#include "engine/scene/Stage.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/core/Settings.h"
#include "game/core/Sounds.h"
#include "game/core/TraceConsole.h"
#include "game/ui/MainView.h"
#include "game/ui/TraceView.h"

namespace {

std::string need(const char* file) {
  if (auto text = readFile(file)) return *text;
  throw std::runtime_error(std::string(file) + " is missing");
}

}  // namespace

void startUp() {
  keepTrace();
  readSettings();
  readLanguage(need("config/language.xml"));
  readSounds(need("config/sound.xml"));
  readResourceList(need("config/assetUI.xml"));
  stage().root().add<MainView>();
  installTraceView();
}
