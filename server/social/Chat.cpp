/*
 * Takes a chat line from a client and brings it to those who should get it. say tests it for
 * blankness, length and silence and sorts it by channel; sayToAll, sayToLeague and sayTo add the
 * conditions of their channel and ask hasBreath for an allowance; sayToWorld and whisper do the
 * sending. Console lines branch off first, into command. Listeners who have blocked the speaker
 * are passed over in every channel.
 */
#include <algorithm>

#include "engine/Unicode.h"
#include "proto/Chat.h"
#include "proto/social.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/league/League.h"
#include "server/social/Friends.h"
#include "server/social/Voices.h"

namespace {

constexpr size_t LONGEST_LINE = 30;  // characters, as many as the game lets him type
constexpr int LEVEL_FOR_WORLD = 20;

// A line to the console names whom to silence. ChatCode::Test names nobody and does nothing.
void command(Session& session, const msg::ChatReqMsg& wish) {
  if (!session.world.settings.takesCommands) return session.refuse();
  if (wish.code() == ChatCode::Test) return;
  const Player* named = session.world.named(wish.content());
  const bool silences = wish.code() == ChatCode::Block;
  if (!named || !(silences || wish.code() == ChatCode::Unblock)) return session.refuse();
  session.world.session(named->id).player.isSilenced = silences;
}

// One line: a break in it would let the rest pass for somebody else's.
std::string oneLine(std::string words) {
  // The letter is taken as unsigned: as a signed char, bytes from 0x80 up, of which Chinese
  // characters consist in UTF-8, would be negative and turn into spaces.
  std::ranges::replace_if(
      words, [](unsigned char letter) { return letter < ' '; }, ' ');
  return words;
}

// Only the listener's list counts: whoever blocks somebody can still be heard by him.
bool hears(const Player& listener, const Player& speaker) {
  return !isIn(listener.friends.blocked, speaker.id);
}

msg::ChatResMsg lineOf(const Player& speaker, int channel, const std::string& words) {
  msg::ChatResMsg line;
  line.set_channel(channel);
  line.set_inputmsg(words);
  // The speaker is the first piece of data; whisper relies on this when it adds the listener as
  // the second.
  line.add_appenddata(Piece(speaker).json);
  return line;
}

// Whoever speaks hears himself, or why others don't: until then the words stay in his field.
void refuse(Session& session, const std::string& why) {
  notify(session, why);
  session.refuse();
}

void sayToAll(Session& session, const std::string& words) {
  if (session.player.level < LEVEL_FOR_WORLD) return refuse(session, "达到20级后才能在这里发言。");
  // Asked after the level, so that a line refused for the level takes nothing from the allowance.
  if (!hasBreath(session, &Manners::linesToMany)) return session.refuse();
  sayToWorld(session.world, session.player, words);
}

// No words are a call to its tree.
void sayToLeague(Session& session, const std::string& words) {
  const League* league = leagueOf(session.world, session.player);
  if (!league) return refuse(session, "您还没有加入同盟，没有盟友听得到。");
  if (!hasBreath(session, &Manners::linesToMany)) return session.refuse();
  // leagueOf gives a league that can't be changed, so it is looked up again by its number.
  if (words.empty()) return callToWater(session, changeLeagues(session.world).all.at(league->number));
  const msg::ChatResMsg line = lineOf(session.player, ChatChannel::League, words);
  for (Session* each : session.world.everybodyHere())
    if (each->player.allegiance.league == league->number && hears(each->player, session.player))
      each->send(line);
}

void sayTo(Session& session, int64_t receiver, const std::string& words) {
  World& world = session.world;
  const Player* listener = world.known(receiver);
  // A player whose sex is still empty has not created his role yet.
  const bool isKnown = listener && !listener->sex.empty();
  if (!isKnown) return refuse(session, "找不到这位玩家。");
  if (!world.isHere(*listener)) return refuse(session, listener->name + "不在线，听不到您的话。");
  if (!hasBreath(session, &Manners::linesToOne)) return session.refuse();
  whisper(session, world.session(receiver), words);
  if (listener->isLord) letAnswer(world, *listener, session.player, words);
}

const Answers<msg::ChatReqMsg> say{[](Session& session, const msg::ChatReqMsg& wish) {
  // Ahead of the test for silence, so that commands also work for somebody who is silenced.
  if (wish.channel() == ChatChannel::Console) return command(session, wish);
  const std::u32string words = characters(wish.content());
  // Spaces, control characters and U+3000 alone make a line blank, and so does no character at
  // all. Its length is then 0, which World and Private refuse, while League takes it as a call if
  // the code says so.
  const bool isBlank =
      std::ranges::all_of(words, [](char32_t each) { return each <= U' ' || each == U'\u3000'; });
  const size_t length = isBlank ? 0 : words.size();
  // Counted in characters, not bytes: 30 Chinese characters fit, though they take 90 bytes in
  // UTF-8.
  if (length > LONGEST_LINE) return session.refuse();
  if (session.player.isSilenced) return refuse(session, "您已被禁言，没有人听得到您的话。");
  switch (wish.channel()) {
    case ChatChannel::World:
      if (length) return sayToAll(session, oneLine(wish.content()));
      break;
    case ChatChannel::Private:
      if (length) return sayTo(session, wish.receiver(), oneLine(wish.content()));
      break;
    case ChatChannel::League:
      // Words win over the code: a line that has both is said to the league, and no call is made.
      if (length || wish.code() == ChatCode::CallToWater)
        return sayToLeague(session, length ? oneLine(wish.content()) : "");
  }
  session.refuse();
}};

}  // namespace

bool hasBreath(Session& speaker, Allowance Manners::*lines) {
  // lines chooses which allowance of the speaker is drawn on. When it is used up he is told here,
  // so callers only refuse.
  const bool isRested = (speaker.world.manners[speaker.player.id].*lines).take();
  if (!isRested) notify(speaker, "说话太快了，歇一歇吧。");
  return isRested;
}

void sayToWorld(World& world, const Player& speaker, const std::string& words) {
  const msg::ChatResMsg line = lineOf(speaker, ChatChannel::World, words);
  for (Session* each : world.everybodyHere())
    if (hears(each->player, speaker)) each->send(line);
}

// Whoever is blocked does not learn of it.
void whisper(Session& speaker, Session& listener, const std::string& words) {
  msg::ChatResMsg line = lineOf(speaker.player, ChatChannel::Private, words);
  line.add_appenddata(Piece(listener.player).json);
  if (hears(listener.player, speaker.player)) listener.send(line);
  // He gets his own line even if the listener has blocked him. The comparison keeps whoever
  // whispers to himself from getting it twice.
  if (&speaker != &listener) speaker.send(line);
}
