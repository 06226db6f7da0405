#pragma once

#include <cxxabi.h>
#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/platform/Files.h"
#include "engine/scene/Stage.h"
#include "game/core/Language.h"
#include "game/core/Model.h"
#include "game/net/Handles.h"
#include "game/ui/MainView.h"

// A player of his own for each test, with the game's tables and texts but without a server: what it would
// say is handed over with handle(message).
class Playing : public testing::Test {
 protected:
  Playing() {
    readFilesFrom({PROJECT_ROOT "/assets"});
    readLanguage(readFile("config/language.xml").value_or(""));
    stage.root().add<MainView>();  // what the player gains may open something
  }
  ~Playing() override { forgetModels(); }

  // Writes down the name of every such event from here on.
  template <class... Events>
  void note() {
    (on<Events>(listener, [this](const Events&) { heard.push_back(nameOf<Events>()); }), ...);
  }

  Stage stage;
  std::vector<std::string> heard;

 private:
  template <class Event>
  static std::string nameOf() {
    const std::unique_ptr<char, void (*)(void*)> name{
        abi::__cxa_demangle(typeid(Event).name(), nullptr, nullptr, nullptr), free};
    return name.get();
  }

  Owner listener;
};
