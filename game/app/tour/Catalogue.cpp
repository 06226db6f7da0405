/*
 * Opens the catalogue as a popup for a tour, once its layouts and two resource groups are loaded
 * and the mobile theme is in use.
 */
#include "game/app/tour/Catalogue.h"

#include "game/core/Resources.h"
#include "game/ui/MobileTheme.h"
#include "game/ui/PopUpLayer.h"

Catalogue& openCatalogue(Tour& tour, const std::string& title) {
  std::vector<std::string> names{layout("UICatalogue"), layout("UIComboListItem")};
  for (const char* group : {"base", "commonUI"})
    std::ranges::copy(resourcesOfGroup(group), std::back_inserter(names));
  tour.load(names);
  useMobileTheme();
  return popUp<Catalogue>(title);
}
