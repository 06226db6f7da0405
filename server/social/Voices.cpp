/*
 * Gives lords a voice: now and then one of them tells the world a deed or a saying, and whispers
 * and flowers get a delayed reply. One Talk for each world holds when a lord speaks next, what was
 * said lately and the replies that wait. The letAnswer and letThank functions only queue a reply,
 * with its words already chosen. Two happenings name the time they are next due and do the work
 * then: speakUp for the world, and a sweep over the queue for the replies.
 */
#include "server/social/Voices.h"

#include <algorithm>

#include "engine/platform/Time.h"
#include "game/hero/HeroInfo.h"
#include "game/social/SayingInfo.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Shared.h"
#include "server/battle/Armies.h"

namespace {

constexpr int LEVEL_TO_SPEAK = 20;
constexpr size_t NOT_AGAIN = 30;      // sayings after which one may come again
constexpr size_t MOST_REPLIES = 200;  // that wait, some until both are here again

// Both sides are kept as ids, since either may leave before the reply is due. The words are final
// when it is queued, along with any hero's name in them.
struct Reply {
  int64_t time = 0, lord = 0, player = 0;
  std::string words;
  bool operator==(const Reply&) const = default;
};
KEPT(Reply, time, lord, player, words)

struct Talk {
  int64_t next = 0;  // when a lord speaks up
  bool isDeed = false;
  std::vector<int> said;  // the latest sayings
  std::vector<int> told;  // and kinds of deeds
  std::vector<Reply> replies;
  bool operator==(const Talk&) const = default;
};
KEPT(Talk, next, isDeed, said, told, replies)
const Shared<Talk> talk("talk");

// ---- Sayings

std::string_view hourOfDay() {
  const int hour = localTime(wallClock()).hour;
  if (hour >= 5 && hour < 10) return "morning";
  if (hour >= 11 && hour < 14) return "noon";
  if (hour >= 17 && hour < 21) return "evening";
  // Night runs over midnight, hence the "or". The hours that fit no part, 10 and 14 to 16, are
  // plain "day".
  return hour >= 21 || hour < 5 ? "night" : "day";
}

std::string heroOf(const Player& lord) {
  std::vector<std::string> names;
  for (const Fighter& fighter : armyOf(lord).fighters)
    if (const HeroInfo* hero = table<HeroInfo>().find(fighter.id); !hero->isNotRole)
      names.push_back(hero->heroName);
  // A fixed name fills in when the army yields none, so the saying still has somebody in it.
  return names.empty() ? "老马" : pick(names);
}

// One of those that he has not just used.
std::string say(Talk& talk, const Player& lord, std::vector<const SayingInfo*> sayings) {
  // When all have been used lately the full list serves again, so the caller has to bring at least
  // one saying.
  std::vector<const SayingInfo*> fresh = sayings;
  std::erase_if(fresh, [&](const SayingInfo* one) { return std::ranges::count(talk.said, one->id); });
  const SayingInfo& saying = *pick(fresh.empty() ? sayings : fresh);
  talk.said.push_back(saying.id);
  // One goes in and at most one goes out, which keeps the list at 30. It is shared by all lords,
  // so one does not echo another.
  if (talk.said.size() > NOT_AGAIN) talk.said.erase(talk.said.begin());
  std::string words = saying.content;
  constexpr std::string_view HOLE = "{0}";
  if (const size_t hole = words.find(HOLE); hole != words.npos)
    words.replace(hole, HOLE.size(), heroOf(lord));
  return words;
}

std::vector<const SayingInfo*> sayingsFor(std::string_view occasion) {
  std::vector<const SayingInfo*> sayings;
  for (const SayingInfo& saying : table<SayingInfo>())
    if (saying.occasion == occasion) sayings.push_back(&saying);
  return sayings;
}

// Half of what they tell the world is of use.
std::vector<const SayingInfo*> sayingsForWorld() {
  if (chance(50)) return sayingsFor("tip");
  std::vector<const SayingInfo*> sayings = sayingsFor("day");
  // Sayings for "day" fit any hour and those of the present hour join them. Without the test the
  // "day" ones would be in the list twice.
  if (hourOfDay() != "day") std::ranges::copy(sayingsFor(hourOfDay()), std::back_inserter(sayings));
  return sayings;
}

// Chinese stands anywhere, a word in letters by itself: there is no "hi" in "nothing".
bool isHeard(std::string_view word, std::string_view words) {
  // Knows small letters only, so the words must be in lower case already. The bytes of Chinese
  // characters lie outside a to z and count as no letters.
  const auto isLetter = [&](size_t place) {
    return place < words.size() && words[place] >= 'a' && words[place] <= 'z';
  };
  // Goes on after a find inside another word: in "nothing, hi" the first "hi" has a "t" before it
  // and is passed over, the second stands free.
  for (size_t at = words.find(word); at != words.npos; at = words.find(word, at + 1))
    if (!isLetter(at) || !((at && isLetter(at - 1)) || isLetter(at + word.size()))) return true;
  return false;
}

// Those that know the longest of his words; else those that fit anything.
std::vector<const SayingInfo*> answersTo(std::string words) {
  // Changes only A to Z and leaves other bytes alone, so Chinese text stays whole.
  std::ranges::transform(words, words.begin(), [](char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
  });
  std::vector<const SayingInfo*> answers;
  size_t longest = 0;
  for (const SayingInfo& saying : table<SayingInfo>()) {
    size_t heard = 0;
    for (const std::string& word : saying.hears)
      if (isHeard(word, words)) heard = std::max(heard, word.size());
    const bool fitsAnything = saying.occasion == "answer" && saying.hears.empty();
    // While nothing is heard, longest is 0 and the general answers gather. The first word heard
    // clears them, and a longer one clears those of a shorter: after a match of 5 bytes, one of 2
    // is skipped and another of 5 is added.
    if (heard < longest || (!heard && !fitsAnything)) continue;
    if (heard > longest) answers.clear();
    longest = heard;
    answers.push_back(&saying);
  }
  return answers;
}

// ---- When

void speakUp(World& world) {
  Talk& now = talk.change(world);
  // Set before the return below. Otherwise the time would stay in the past when no lord can speak,
  // and this would be due again at once.
  now.next = wallClock() + 52 * SECOND + roll(16 * SECOND);
  // Deeds and sayings take turns. A lord of any level may tell a deed, but for a saying he needs
  // level 20.
  now.isDeed = !now.isDeed;
  std::vector<const Player*> lords;
  for (const Player* player : world.everybody())
    if (player->isLord && world.isHere(*player) && (now.isDeed || player->level >= LEVEL_TO_SPEAK))
      lords.push_back(player);
  if (lords.empty()) return;
  const Player& lord = *pick(lords);
  now.isDeed ? tellOfDeed(world, lord, now.told) : sayToWorld(world, lord, say(now, lord, sayingsForWorld()));
}

const Happening lordsTalk(
    "lords talk",
    [](const World& world) { return world.here.empty() ? Happening::NEVER : talk.of(world).next; }, speakUp);

// A reply whose lord or player is away is put off, not dropped: it keeps its time and is due as
// soon as both are here.
int64_t timeOf(const World& world, const Reply& reply) {
  const Player* lord = world.known(reply.lord);
  return lord && world.isHere(*lord) && world.here.contains(reply.player) ? reply.time : Happening::NEVER;
}

const Happening lordsAnswer(
    "lords answer",
    [](const World& world) {
      int64_t next = Happening::NEVER;
      for (const Reply& reply : talk.of(world).replies) next = std::min(next, timeOf(world, reply));
      return next;
    },
    [](World& world) {
      // The test for erasing also sends: a reply leaves the queue in the same step in which it is
      // whispered. timeOf has made sure that both are here before their sessions are asked for.
      std::erase_if(talk.change(world).replies, [&](const Reply& reply) {
        if (timeOf(world, reply) > wallClock()) return false;
        whisper(world.session(reply.lord), world.session(reply.player), reply.words);
        return true;
      });
    });

void letReply(World& world, const Player& lord, const Player& player,
              const std::vector<const SayingInfo*>& sayings) {
  Talk& now = talk.change(world);
  const auto waits = [&](const Reply& reply) { return reply.lord == lord.id && reply.player == player.id; };
  // One reply waits for each pair of lord and player. Further whispers until then get none, and
  // use up no saying, as say is called only below.
  if (std::ranges::any_of(now.replies, waits)) return;
  // A full queue loses its oldest reply, which may be one that waits for somebody who is away.
  if (now.replies.size() >= MOST_REPLIES) now.replies.erase(now.replies.begin());
  now.replies.push_back(
      {wallClock() + SECOND + roll(3 * SECOND), lord.id, player.id, say(now, lord, sayings)});
}

}  // namespace

void letAnswer(World& world, const Player& lord, const Player& player, const std::string& words) {
  letReply(world, lord, player, answersTo(words));
}

void letThank(World& world, const Player& lord, const Player& player) {
  letReply(world, lord, player, sayingsFor("flowers"));
}
