#include <gmock/gmock.h>

#include "engine/platform/Files.h"
#include "game/ui/View.h"

namespace {

// Every screen of the game is linked into this program and has listed what it looks for.
TEST(Layouts, haveWhatTheirViewsLookFor) {
  readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
  EXPECT_THAT(compareViewsWithLayouts(), testing::IsEmpty());
}

}  // namespace
