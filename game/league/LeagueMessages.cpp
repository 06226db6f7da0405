/*
 * Turns the server's league messages into the state of BundModel. The data handlers replace their
 * part of the model as a whole, and some emit an event for the views. The message for a finished
 * action comes after the data that it changed, so its handler can judge by the model, choose the
 * words to show and pass the action on as BundAction. News of joining or leaving is told by a
 * sequence that first waits for battle and reward to close.
 */
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/Split.h"
#include "game/league/BundModel.h"
#include "game/league/LeagueQuestions.h"
#include "game/net/Handles.h"
#include "game/ui/Alert.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "game/ui/SmallPanel.h"

namespace {

// Others may take the player in or send him away at any moment, also during a battle: then he reads it when
// he is back, if it is still so.
Sequence tellOfMembership(bool isMember, const char* text) {
  // The words are made before the waits, because bundInfo may describe another league by the time
  // they end.
  const std::string words = lang(text, {{"name", model<BundModel>().bundInfo.name}});
  co_await untilClosed(BATTLE);
  co_await untilClosed(REWARD);
  // Membership is tested again after both waits: a player sent away and then taken in elsewhere
  // during one battle is not told that he left.
  if (model<BundModel>().isAddBund() == isMember) openSmallPanel(words);
}

const Handles<msg::MyLeagueResMsg> membership{[](const msg::MyLeagueResMsg& message) {
  // Read before the assignment below overwrites it, since only the old and the new state together
  // show that he has just lost his league.
  const bool wasMember = model<BundModel>().isAddBund();
  model<BundModel>().myBund = {.leagueId = message.leagueid(),
                               .devoteCurrent = message.devotecurrent(),
                               .devoteToday = message.devotetoday(),
                               .devoteTotal = message.devotetotal(),
                               .isDevote = message.isdevotetime() == 1};
  // A player who quits with the league's panel open sees the result there and needs no notice. The
  // data comes before the answer, so his question still counts as waiting here.
  const bool isSeen = waiting<QuitLeague>() && isOpen(BUND);
  if (wasMember && !message.leagueid() && !isSeen)  // or while his line was broken
    play(mainView(), tellOfMembership(false, "bund_left"));
}};

// Reads pairs of user and tier, parted by commas: "17|2,23|1" gives user 17 with tier 2 and user
// 23 with tier 1. A row without a second field is skipped, so an empty text gives no donations.
std::vector<DevoteVo> donationsOf(const std::string& text) {
  std::vector<DevoteVo> donations;
  for (const std::string_view row : split(text, ',')) {
    const auto fields = split(row, '|');
    if (fields.size() > 1) donations.push_back({Cell(fields[0]), Cell(fields[1])});
  }
  return donations;
}

// The whole record is replaced, so nothing of a former league lingers in it. No event is emitted
// here; whoever shows this data has to redraw on another one, such as BundAction.
const Handles<msg::LeagueInfoResMsg> league{[](const msg::LeagueInfoResMsg& message) {
  model<BundModel>().bundInfo = {.id = message.leagueid(),
                                 .name = message.name(),
                                 .level = message.level(),
                                 .exp = message.exp(),
                                 .notice = message.notice(),
                                 .introduce = message.introduce(),
                                 .condition = Cell(message.condition()),
                                 .autoJoin = message.autojoin() == 1,
                                 .master = Cell(message.master()),
                                 .members = Cell(message.members()),
                                 .watering = Cell(message.watering()),
                                 .devoteMembers = donationsOf(message.devotemembers()),
                                 .logs = message.logs(),
                                 .flag = message.flag()};
}};

const Handles<msg::LeagueMembersResMsg> members{[](const msg::LeagueMembersResMsg& message) {
  std::vector<MyBundMemberVo>& members = model<BundModel>().members;
  // Pointers into the old list end here, so nobody may keep one across messages.
  members.clear();
  for (const msg::LeagueMember& member : message.members())
    members.push_back({.userId = member.userid(),
                       .name = member.name(),
                       .level = member.level(),
                       .devoteToday = member.devotetoday(),
                       .devoteTotal = member.devotetotal(),
                       .sex = member.sex(),
                       .loginTime = member.logintime(),
                       .isOnline = member.isonline() == 1,
                       .vip = member.vip()});
  // Emitted only when the list is complete, because the listeners read it from the model.
  emit(BundMembersCome{});
}};

const Handles<msg::LeagueRequestsResMsg> applicants{[](const msg::LeagueRequestsResMsg& message) {
  std::vector<BundAuditingVo>& applicants = model<BundModel>().auditingList;
  applicants.clear();
  for (const msg::LeagueRequest& player : message.requests())
    applicants.push_back({player.userid(), player.name(), player.level(), player.rank(), player.time()});
}};

const Handles<msg::LeagueListResMsg> leagues{[](const msg::LeagueListResMsg& message) {
  std::vector<OtherBundVo>& leagues = model<BundModel>().otherBunds;
  leagues.clear();
  // The placing follows from the order of the message: the list's size is read before the row goes
  // in, so the first league gets 0 + 1 = 1.
  for (const msg::LeagueSingle& league : message.list())
    leagues.push_back({.bundId = league.leagueid(),
                       .placing = static_cast<int>(leagues.size()) + 1,
                       .level = league.level(),
                       .name = league.name(),
                       .bundHost = league.mastername(),
                       .number = league.membernum(),
                       .bundIntroduce = league.introduce(),
                       .vip = league.vip(),
                       .takesPlayer = league.takesplayer() == 1});
}};

const Handles<msg::LeagueWaterResMsg> watered{[](const msg::LeagueWaterResMsg& message) {
  // Stored before the event, because tellWatering() takes it out of the model. With no listener it
  // stays there until somebody calls that function.
  model<BundModel>().prevWatering = {message.devote(), message.exp()};
  emit(BundWaterSuc{});
}};

const Handles<msg::LeagueAwardResMsg> wheel{
    [](const msg::LeagueAwardResMsg& message) { model<BundModel>().bigDialType = message.type(); }};

// Names only the limits that are set, with 0 meaning none: rank 0 and level 20 add the line about
// the level and leave out the one about the rank.
std::string conditionOf(const msg::LeagueActionSucResMsg& message) {
  const std::array<int, 2> condition = Cell(message.condition());
  const auto [rank, level] = condition;
  return lang("bund_ccc25") + (level ? '\n' + lang("bund_needsLevel", {{"level", level}}) : "") +
         (rank ? '\n' + lang("bund_needsRank", {{"rank", rank}}) : "");
}

// How his wish has ended, where no screen shows it; "" there is nothing to say. He may have left the one that
// he wished it on.
std::string outcomeOf(const msg::LeagueActionSucResMsg& message) {
  switch (message.action()) {
    case LeagueAction::FoundNameRefused:
      return lang("bund_ccc2");
    case LeagueAction::Apply:  // or somebody applies to his own league
      return model<BundModel>().isAddBund() ? "" : lang("bund_ccc23");
    case LeagueAction::QuickJoinFailed:
      return lang("bund_ccc4");
    case LeagueAction::ConditionNotMet:
      return conditionOf(message);
    case LeagueAction::QuitRefused:
      return lang("bund_ccc26");
  }
  // Other endings add no words here; the reason for a refusal is shown by the handler below, from
  // its own number.
  return "";
}

// Some servers tell of his league only when he asks for it.
void tellThatHeIsIn(const char* text) {
  // Only the pointer is kept until the answer comes, so the text must be a literal or live as long
  // as one.
  const auto tell = [text](Ending) { play(mainView(), tellOfMembership(true, text)); };
  // If his league is already known, the notice starts at once. Otherwise the data is asked for
  // first, since the notice needs the league's name, and it stays silent if he turns out not to be
  // in.
  model<BundModel>().isAddBund() ? tell(Ending::Answered) : ask(mainView(), OpenLeague(), tell);
}

const Handles<msg::LeagueActionSucResMsg> done{[](const msg::LeagueActionSucResMsg& message) {
  // The key is made from the number, so refusal 3 looks up "bund_refusal3"; an empty text opens no
  // panel.
  const std::string refusal = lang("bund_refusal" + std::to_string(message.refusal()));
  if (!refusal.empty()) openSmallPanel(refusal);  // also while he is asked or told something else
  if (const std::string outcome = outcomeOf(message); !outcome.empty()) alert(mainView(), outcome);
  const bool hasFounded = message.action() == LeagueAction::Found;
  // Founding and joining share one path and differ only in the words. With OTHER_BUND open,
  // neither is told separately.
  if ((hasFounded || message.action() == LeagueAction::Joined) && !isOpen(OTHER_BUND))
    tellThatHeIsIn(hasFounded ? "bund_founded" : "bund_joined");
  // Cleared before the event goes out, so that listeners which test isAddBund(), such as
  // MembersPanel, already find him without a league.
  if (message.action() == LeagueAction::Quit) model<BundModel>().myBund.leagueId = 0;
  emit(BundAction{message.action()});
}};

}  // namespace
