/*
 * Keeps at most one gift waiting for each player, either an apology for a hard end of the server
 * or a welcome after a long absence. It is a single number in the player: 0 for none, -1 for the
 * welcome, above 0 for the count of hard ends. beginService detects a hard end by a kept flag that
 * only endService clears. The client is told the number and has to name it again to claim the
 * gift.
 */
#include "server/welfare/Compensation.h"

#include <algorithm>

#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Shared.h"
#include "server/Welcome.h"

namespace {

struct Gift {
  const char *title, *words;
  std::map<int, int> contents;
};
const Gift APOLOGY = {"致歉补偿",
                      "服务器方才意外中断，扰了主公的雅兴。特备薄礼赔罪，请主公笑纳！",
                      {{AwardKind::Coin, 20'000}, {AwardKind::Anima, 200}, {AwardKind::StrengthenStone, 20}}};
const Gift WELCOME_BACK = {
    "久别重逢",
    "主公可算回来了！将士们备下薄礼，为主公接风。收下之后，先去「日常」走一遭，那里列着今日最要紧的事。",
    {{AwardKind::Coin, 50'000}, {AwardKind::Anima, 500}, {AwardKind::StrengthenStone, 50}}};

// Apologies are counted, and so have numbers above 0.
constexpr int FOR_RETURNING = -1;
// 0 gives the apology as well, which tellCompensation sends as closed when nothing waits.
const Gift& giftOf(int number) { return number == FOR_RETURNING ? WELCOME_BACK : APOLOGY; }

struct Service {
  bool isOn = false;
  int hardEnds = 0;
  bool operator==(const Service&) const = default;
};
KEPT(Service, isOn, hardEnds)
const Shared<Service> service("service");

// What several ends have left waiting is one gift.
void makeUpForHardEnd(World& world) {
  // The new number replaces an older one: if 3 still waits when 4 comes, only 4 can be claimed. A
  // waiting welcome stays.
  const int number = ++service.change(world).hardEnds;
  for (const Player* player : world.everybody())
    if (!player->isLord && player->compensation != FOR_RETURNING)
      world.session(player->id).player.compensation = number;
}

void tell(Session& session, int number, bool isClosed) {
  const Gift& gift = giftOf(number);
  msg::CompenInfoResMsg message;
  msg::OneCompen& told = *message.add_compeninfo();
  told.set_compenid(number);
  for (const auto& [kind, count] : gift.contents)
    told.add_param(std::to_string(kind) + ":" + std::to_string(count));
  told.set_isclose(isClosed);
  told.set_starttime("");
  told.set_endtime("");
  told.set_title(gift.title);
  told.set_content(gift.words);
  session.send(message);
}

const AnswersAsk take(Ask::TakeCompensation, [](Session& session, const msg::IntReqMsg& ask) {
  int& waiting = session.player.compensation;
  const int gift = numberOf(ask, 0);
  if (!waiting || gift != waiting) return session.refuse();
  // waiting refers to the player's own field, so the lines below use the copy in gift, which still
  // has the number.
  waiting = 0;
  give(session, rewardOf(giftOf(gift).contents), AwardShowType::Panel);
  tell(session, gift, true);
});

}  // namespace

// The larger gift takes the place of an apology that waits.
void welcomeBack(Player& player) {
  constexpr int LONG = 5;  // days
  const int64_t last = player.activities.lastLogin;
  // A last login of 0 brings no gift. Days count from midnight to midnight, not in full 24 hours,
  // so lastLogin must still hold the earlier visit here.
  if (last && midnightOf(last, LONG) <= midnightOf(player.today.date)) player.compensation = FOR_RETURNING;
}

// Also that there is none: the answer to a claim may have been lost with the connection.
void tellCompensation(Session& session) {
  const int gift = session.player.compensation;
  tell(session, gift, !gift);
}

void beginService(World& world) {
  world.act("service begins", [&] {
    // The flag still being on means that endService did not run last time. It has to be tested
    // before the next line sets it.
    if (service.of(world).isOn) makeUpForHardEnd(world);
    service.change(world).isOn = true;
  });
}

void endService(World& world) {
  world.act("service ends", [&] { service.change(world).isOn = false; });
}
