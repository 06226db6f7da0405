// The portraits of all heroes, the most precious first, and a few heroes in every size that the game shows.

#include <set>

#include "game/core/Resources.h"
#include "game/hero/HeroInfo.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/DisplayImageLoader.h"
#include "tools/tour/Catalogue.h"

namespace {

// A hero's own line stands before those of his doubles in the campaign.
std::vector<const HeroInfo*> cards() {
  // The pointers lead into the table itself, so they hold only as long as its rows stay where they
  // are.
  std::vector<const HeroInfo*> heroes;
  std::set<std::string> seen;
  // A picture counts once: insert reports false for one already seen, so the first line with it
  // stays and later ones are passed over. Lines without a picture are left out.
  for (const HeroInfo& hero : table<HeroInfo>())
    if (!hero.bigHeadImg.empty() && seen.insert(hero.bigHeadImg).second) heroes.push_back(&hero);
  // Stable, so that heroes of equal quality keep the order of the table and the picture stays the
  // same from run to run.
  std::ranges::stable_sort(heroes, std::greater(), &HeroInfo::quality);
  return heroes;
}

void showCards(Catalogue& sheet) {
  constexpr int COLUMNS = 15;
  constexpr Size CARD{50, 70};
  for (int i = 0; const HeroInfo* hero : cards()) {
    // Steps are 52 across and 74 down. Hero 17 falls into column 2 of row 1, so he stands at 10 +
    // 104 = 114 and 50 + 74 = 124. The division must happen in whole numbers, before the cast.
    const Point at{10.f + (CARD.width + 2) * static_cast<float>(i % COLUMNS),
                   50.f + (CARD.height + 4) * static_cast<float>(i / COLUMNS)};
    sheet.put<Fill>(at, CARD.width, CARD.height, 0x2A1E1A);
    sheet.put<DisplayImageLoader>(at, hero->bigHeadImg + ".png", CARD, "ImageFace");
    ++i;
  }
}

void showAllSizes(Catalogue& sheet, const std::string& hero, Point at) {
  sheet.put<DisplayImageLoader>(at, "TX_KP_" + hero + ".png", Size{134, 170}, "ImageFace");
  sheet.put<DisplayImageLoader>({at.x + 144, at.y}, "ZM_" + hero + ".png", Size{85, 170});
  sheet.put<DisplayImageLoader>({at.x + 250, at.y}, "Face_" + hero + ".png", Size{70, 70});
  // The figure's x of 285 is the middle of the face above it, which starts at 250 and is 70 wide.
  auto& figure = sheet.put<DisplayAvatarClip>({at.x + 285, at.y + 135}, hero, FACE_DOWN_RIGHT);
  figure.runOn(stage().clock());
}

// Looks through the whole tree and fails on the first loader without a picture. A sheet without
// loaders counts as whole.
bool isWhole(const Node& sheet) {
  for (int i = 0; i < sheet.children(); ++i) {
    const Node& child = sheet.child(i);
    const auto* portrait = dynamic_cast<const DisplayImageLoader*>(&child);
    if ((portrait && !portrait->picture()) || !isWhole(child)) return false;
  }
  return true;
}

const TourPart heroes(3, [](Tour& tour) {
  Catalogue& all = openCatalogue(tour, "名将谱");
  showCards(all);
  tour.waitFor("the portraits", [&all] { return isWhole(all); });
  tour.picture("003-heroes");
  all.remove();

  const std::vector<std::string> four{"ZhaoYun", "DiaoChan", "SiMaYi", "ZhangFei"};
  std::vector<std::string> packs;
  // Figures need their packs beforehand, because isWhole asks only image loaders whether they are
  // ready.
  for (const std::string& hero : four) packs.push_back(avatarPack(hero, FACE_DOWN_RIGHT));
  tour.load(packs);
  Catalogue& sizes = openCatalogue(tour, "名将");
  for (int i = 0; const std::string& hero : four) {
    // Two by two: the fourth hero, i = 3, stands at 30 + 390 = 420 and 62 + 192 = 254.
    showAllSizes(sizes, hero,
                 {30.f + 390.f * static_cast<float>(i % 2), 62.f + 192.f * static_cast<float>(i / 2)});
    ++i;
  }
  tour.waitFor("the portraits", [&sizes] { return isWhole(sizes); });
  tour.picture("003-heroes-in-all-sizes");
  sizes.remove();
});

}  // namespace
