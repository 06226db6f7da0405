/*
 * Loads what a sheet is made of, opens it as a pop-up and can fill it with a row of tips for a
 * picture. pictureOfTips() removes its sheet itself; whoever calls openCatalogue() has to do so on
 * his own.
 */
#include "tools/tour/Catalogue.h"

#include "game/core/Resources.h"
#include "game/ui/MobileTheme.h"
#include "game/ui/Parts.h"
#include "game/ui/PopUpLayer.h"

// The loading comes first because the sheet's constructor already builds its layout.
Catalogue& openCatalogue(Tour& tour, const std::string& title) {
  std::vector<std::string> names{layout("UICatalogue"), layout("UIComboListItem")};
  for (const char* group : {"base", "commonUI"})
    std::ranges::copy(resourcesOfGroup(group), std::back_inserter(names));
  tour.load(names);
  useMobileTheme();
  return popUp<Catalogue>(title);
}

void pictureOfTips(Tour& tour, const std::string& title, std::string_view picture,
                   std::initializer_list<TipMaker> tips) {
  Catalogue& sheet = openCatalogue(tour, title);
  for (float x = 20; const TipMaker& tip : tips) {
    // The ground goes in before the tip, so that it lies behind it, and gets its size afterwards,
    // when the tip's is known. A tip 200 wide at 20 puts the next at 232.
    Node& ground = sheet.put(makePicture("img_regank", "UIResCommon"), x, 62);
    Node& body = sheet.put(tip(), x, 62);
    ground.size(body.size());
    x += body.width() + 12;
  }
  tour.pass(300ms);
  tour.picture(picture);
  sheet.remove();
}
