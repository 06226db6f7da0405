/*
 * Checks what somebody is told who opens another player's profile. Tom plays the prepared veteran
 * and ann has only just entered, and each looks at the other, so that both a full profile and a
 * nearly empty one are seen.
 */
#include "proto/Ask.h"
#include "proto/Items.h"
#include "proto/social.pb.h"
#include "tests/server/Playing.h"
#include "tests/server/Prepared.h"

using ProfileTest = Playing;

namespace {

std::unique_ptr<msg::RolerInfoResMsg> profile(Guest& guest, int64_t id) {
  msg::FriendReqMsg wish;
  wish.set_act(FriendAction::Profile);
  wish.set_fuid(id);
  guest.send(wish);
  return guest.hear<msg::RolerInfoResMsg>();
}

}  // namespace

TEST_F(ProfileTest, tellsOfTheLineUpAndWhatItWears) {
  playAs(prepared("veteran"));
  Guest ann = guest();
  const int64_t annId = enter(ann, "ann", "貂蝉");
  const auto veteran = profile(ann, 10001);
  EXPECT_EQ(veteran->f(), 49573) << "as on his own main screen";
  EXPECT_EQ(veteran->herolist_size(), 6);
  // The heroes come as one string, in which twelve entries have eleven commas.
  EXPECT_EQ(std::ranges::count(veteran->heros(), ','), 12 - 1);
  EXPECT_EQ(veteran->book().nowid(), 33);
  EXPECT_EQ(veteran->c().level(), 24);
  std::set<int64_t> described, worn;
  for (const auto& state : veteran->m()) described.insert(state.signalid());
  for (const auto& state : veteran->protectitemdesc()) described.insert(state.signalid());
  for (const auto& item : veteran->item())
    if (item.itemtype() > ItemType::Armor) worn.insert(item.signalid());
  // What he wears beyond plain equipment must be described, and nothing else may be.
  EXPECT_EQ(described, worn);
  // Without the count, two empty sets would pass as equal.
  EXPECT_EQ(worn.size(), 5u + 3u);

  const auto beginner = profile(tom, annId);
  EXPECT_EQ(beginner->herolist_size(), 1);
  EXPECT_FALSE(beginner->has_book() || beginner->has_c()) << "she has neither yet";
}
