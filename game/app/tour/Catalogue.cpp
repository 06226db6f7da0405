#include "game/app/tour/Catalogue.h"

#include "game/core/Resources.h"
#include "game/ui/Loading.h"
#include "game/ui/MainView.h"
#include "game/ui/PopUpLayer.h"

Catalogue& openCatalogue(Tour& tour, const std::string& title) {
  auto names = resourcesOfGroup("base");
  for (const char* name : {"UICatalogue", "UIComboListItem"}) names.push_back(layout(name));
  bool loaded = false;
  loadQuietly(mainView(), names, [&](bool complete) { loaded = complete; });
  tour.waitFor("what every screen needs", [&] { return loaded; });
  return popUp<Catalogue>(title);
}
