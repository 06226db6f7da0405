#pragma once

#include <algorithm>

#include "engine/platform/Files.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/ui/MainView.h"

// What every screen of the game stands on: its root, its texts, and the pictures that all of them share.
inline void loadWhatScreensShare(Stage& stage, Loaded loaded) {
  readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
  readLanguage(*readFile("config/language.xml"));
  readResourceList(*readFile("config/assetUI.xml"));
  stage.root().add<MainView>();
  std::vector<std::string> common = resourcesOfGroup("base");
  std::ranges::copy(resourcesOfGroup("commonUI"), std::back_inserter(common));
  load(stage, common, std::move(loaded));
}
