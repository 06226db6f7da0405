#pragma once

#include "proto/item.pb.h"
#include "proto/player.pb.h"
#include "server/Session.h"

struct Reward {
  Purse purse;
  int exp = 0;
  std::map<int, int> materials;
  std::vector<msg::PropertiesItem> things;  // only shown: they are the player's already
};

bool isNothing(const Reward& reward);
Reward rewardOf(int award);                                // a row of the table of awards
Reward rewardOf(const std::map<int, int>& amounts);        // by AwardKind::…
std::map<int, int> amountsOf(const Reward& reward);        // likewise, without materials and things
std::map<std::string, int> amountsOf(const Purse& purse);  // by the messages' fields

msg::PropertiesItem gainOf(const msg::ItemInfoResMsg& item);  // as rewards show what lies in the bag now

// Adds it and tells the client where to show it, by AwardShowType::… Experience may raise the level.
msg::PropertiesResMsg give(Session& session, const Reward& reward, int show);
void give(Session& session, const Reward& reward);  // nowhere

// Whatever finds none in the granary is lost, and so not to be sold.
bool hasRoomFor(const Player& player, const Purse& goods);

bool canPay(const Player& player, const Purse& price);

// False, and nothing has happened, when the player has not so much.
bool pay(Session& session, const Purse& price);

// Without a word to the client. Whether a level was reached.
bool gain(Player& player, const Reward& reward);

void tellTotals(const Player& player, msg::PlayerInfoResMsg& message);
