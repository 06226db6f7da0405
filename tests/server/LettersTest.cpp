/*
 * Checks the letters that the world writes to players, without any network: the tests act on a
 * world directly and then read the mails of a player. They cover letters to somebody who is away,
 * the answers of leagues, and prizes that find no room in the bag. The fixture can end its world
 * and start another on the same folder, which shows what has really been kept.
 */
#include "server/social/Letters.h"

#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Items.h"
#include "proto/social.pb.h"
#include "server/Answers.h"
#include "server/campaign/Campaign.h"
#include "server/item/Items.h"
#include "server/league/League.h"
#include "tests/server/Hosted.h"
#include "tests/server/Prepared.h"

using namespace testing;

namespace {

class Letters : public Test {
 protected:
  Letters() {
    readFilesFrom({PROJECT_ROOT "/assets"});
    open();
  }
  void open() {
    // The old world must end before the new one reads the same folder. Assigning alone would build
    // the new one first.
    world.reset();
    world = std::make_unique<World>(settings, [](WriteAheadLog::Task) {});
  }

  Folder folder;
  // Needs the folder above it, and the world below needs both, so their order must stay.
  const Settings settings{.folder = folder};
  std::unique_ptr<World> world;
};

void claim(Session& session, int64_t mail) {
  msg::MailActionReqMsg wish;
  wish.set_actionid(MailAction::TakeAttachment);
  wish.set_id(mail);
  answer(session, wish);
}

}  // namespace

TEST_F(Letters, reachWhoeverIsAway) {
  world->settle({.id = 1001, .name = "貂蝉", .sex = "w"});
  world->act("a letter", [&] {
    writeLetter(world->session(1001), {.title = "捷报", .attachment = {{2, 500}}});
  });
  // From here on a new world answers, so the letter must have come from the folder.
  open();
  const std::vector<Mail>& mails = world->known(1001)->mails;
  ASSERT_EQ(mails.size(), 1);
  EXPECT_EQ(mails[0].title, "捷报");
  EXPECT_GT(mails[0].id, 0);
}

TEST_F(Letters, tellWhoeverIsAwayHowALeagueHasAnswered) {
  world->settle({.id = 1001, .name = "貂蝉", .sex = "w"});
  world->settle({.id = 1002, .name = "吕布", .sex = "m", .isLord = true});
  world->act("answers", [&] {
    League& league = changeLeagues(*world).all[1];
    league = {.number = 1, .name = "龙虎", .officers = {1002}};
    for (const int64_t who : {1001, 1002}) {
      turnDown(world->session(who), league);
      takeIn(world->session(who), league);
    }
  });
  const std::vector<Mail>& mails = world->known(1001)->mails;
  ASSERT_EQ(mails.size(), 2);
  EXPECT_THAT(mails[0].content, HasSubstr("「龙虎」没有接受"));
  EXPECT_THAT(mails[1].content, HasSubstr("「龙虎」接受了"));
  EXPECT_THAT(world->known(1002)->mails, IsEmpty()) << "nobody reads a lord's";
}

TEST_F(Letters, bringWhatFindsNoRoom) {
  constexpr int LAMP = 2;  // a magic weapon
  Player player =
      preparedPlayer(R"({"sex": "m", "campaign": {"map": 301, "point": 20014, "open": [20014]}})");
  // Fills each cell, so that the prize has to come by letter. The ids start at 1, hence item 7
  // lies in cell 6.
  for (int cell = 0; cell < BagSize::Equip; ++cell)
    player.items.push_back(
        {.id = 1 + cell, .type = ItemType::Weapon, .row = 1, .container = Bag::Equip, .cell = cell});
  Session session(player, *world);
  ASSERT_TRUE(win(session, BattleType::Storyline, 20014));
  ASSERT_EQ(player.mails.size(), 1);
  const int64_t letter = player.mails[0].id;
  // While the bag is full, the attachment stays in the letter and can be claimed later.
  claim(session, letter);
  EXPECT_FALSE(player.mails[0].taken);
  lose(session, 7);
  claim(session, letter);
  // Claiming twice must not bring a second lamp: one weapon lost and one lamp gained leave the bag
  // exactly full.
  claim(session, letter);
  EXPECT_TRUE(player.mails[0].taken);
  EXPECT_EQ(std::ranges::count_if(
                player.items,
                [](const Item& item) { return item.type == ItemType::MagicWeapon && item.row == LAMP; }),
            1);
  EXPECT_EQ(player.items.size(), BagSize::Equip);
}
