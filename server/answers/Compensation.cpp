/*
 * Gives a gift to the players who are not lords when the service has stopped without endService.
 * The kept flag isOn is set at the beginning and cleared at a proper end, so finding it still set
 * at the next beginning reveals a hard end. The number of that end goes into player.compensation,
 * where 0 means that nothing waits.
 */
#include "server/Compensation.h"

#include <algorithm>

#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Shared.h"
#include "server/Welcome.h"

namespace {

const std::map<int, int> CONTENTS = {
    {AwardKind::Coin, 20'000}, {AwardKind::Anima, 200}, {AwardKind::StrengthenStone, 20}};

struct Service {
  bool isOn = false;
  int hardEnds = 0;
  bool operator==(const Service&) const = default;
};
KEPT(Service, isOn, hardEnds)
const Shared<Service> service("service");

// What several ends have left waiting is one gift.
void makeUpForHardEnd(World& world) {
  // Counting from 1 leaves 0 free for "no gift". After a third hard end the gift is 3, and a claim
  // for 2 is refused.
  const int number = ++service.change(world).hardEnds;
  for (const Player* player : world.everybody())
    if (!player->isLord) world.session(player->id).player.compensation = number;
}

void tell(Session& session, int gift, bool isClosed) {
  msg::CompenInfoResMsg message;
  msg::OneCompen& told = *message.add_compeninfo();
  told.set_compenid(gift);
  for (const auto& [kind, count] : CONTENTS)
    told.add_param(std::to_string(kind) + ":" + std::to_string(count));
  told.set_isclose(isClosed);
  told.set_starttime("");
  told.set_endtime("");
  told.set_title("致歉补偿");
  told.set_content("服务器方才意外中断，扰了主公的雅兴。特备薄礼赔罪，请主公笑纳！");
  session.send(message);
}

const AnswersAsk take(Ask::TakeCompensation, [](Session& session, const msg::IntReqMsg& ask) {
  int& waiting = session.player.compensation;
  const int gift = numberOf(ask, 0);
  if (!waiting || gift != waiting) return session.refuse();
  // Cleared once claimed, so a repeated claim is refused.
  waiting = 0;
  give(session, rewardOf(CONTENTS), AwardShowType::Panel);
  tell(session, gift, true);
});

}  // namespace

// Also that there is none: the answer to a claim may have been lost with the connection.
void tellCompensation(Session& session) {
  const int gift = session.player.compensation;
  tell(session, gift, !gift);
}

void beginService(World& world) {
  world.act("service begins", [&] {
    // Has to look at the flag before the next line sets it.
    if (service.of(world).isOn) makeUpForHardEnd(world);
    service.change(world).isOn = true;
  });
}

void endService(World& world) {
  world.act("service ends", [&] { service.change(world).isOn = false; });
}
