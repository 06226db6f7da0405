/*
 * Builds the requests by which the player acts on others, and decides which news settles such a
 * wish. The maker that takes a name builds on the one that takes an id.
 */
#include "game/social/HailFellowerSend.h"

#include <algorithm>
#include <array>

// Flowers are written whenever a number is given, even 0. Without one the field is left out
// altogether.
msg::FriendReqMsg friendRequest(int action, int64_t player, std::optional<int> flowers) {
  msg::FriendReqMsg request;
  request.set_act(action);
  request.set_fuid(player);
  // Servers get them after the player, though their number is smaller. What a message doesn't know goes last.
  if (flowers)
    request.GetReflection()->MutableUnknownFields(&request)->AddVarint(msg::FriendReqMsg::kParamsFieldNumber,
                                                                       static_cast<uint64_t>(*flowers));
  return request;
}

// Nobody's id is known here, so fuid gets the fixed 1 and the name travels in strparams.
msg::FriendReqMsg friendRequest(int action, const std::string& name) {
  constexpr int64_t NAMED = 1;
  msg::FriendReqMsg request = friendRequest(action, NAMED);
  request.add_strparams(name);
  return request;
}

// A FriendActionMsg settles a wish if both are about flowers or neither is, whoever the player
// was. Lists settle the others once fuid stands in one of the four.
bool FriendWish::isAnswer(const Message& news) const {
  const bool areFlowers = wish.act() == FriendAction::SendFlowers;
  if (const auto* done = dynamic_cast<const msg::FriendActionMsg*>(&news))
    return areFlowers == (done->action() == FriendNews::FlowersSent);
  const auto* lists = dynamic_cast<const msg::FriendPopupResMsg*>(&news);
  if (!lists || areFlowers) return false;
  return std::ranges::any_of(
      std::array{&lists->list(), &lists->blocklist(), &lists->reqlist(), &lists->spelist()},
      [this](const auto* people) {
        return std::ranges::count(*people, wish.fuid(), &msg::PersonResMsg::userid) > 0;
      });
}
