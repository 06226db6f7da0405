/*
 * Lets a player light the stars of a book one after another for battle souls. player.star is the
 * number of the next star to light, and everything else follows from it: leadSkills and
 * bonusOfStars add up the stars below it whenever they are asked. So lightStar only has to raise
 * that number before it tells the book and the heroes.
 */
#include "game/growth/BookInfo.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/home.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/hero/Heroes.h"

namespace {

constexpr int FIRST_LEAD_SKILL = 1903;

const AnswersAsk lightStar(Ask::LightStar, [](Session& session, const msg::IntReqMsg& ask) {
  const BookInfo* star = table<BookInfo>().ifAny(session.player.star);
  // The star asked for must be the next one, so a repeated request can't light another: after star
  // 7 a second 7 meets 8 and is refused.
  if (!star || star->id != numberOf(ask, 0) || !pay(session, {.battleSoul = star->battleSoul}))
    return session.refuse();
  ++session.player.star;
  tellBook(session);
  tellHeroes(session);
  if (star->skillId)
    announce(session.world, ChatText::LearntLeadSkill, {session.player, Piece::leadSkill(star->skillId)});
  countGuideStep(session, GuidActionId::LightBookStar);
});

const GuideStep lightOne{GuidActionId::LightBookStar, [](Player& player) {
                           const BookInfo* star = table<BookInfo>().ifAny(player.star);
                           // No star is left once all are lit, and then the step can't be done.
                           return star && canPay(player, {.battleSoul = star->battleSoul});
                         }};

}  // namespace

std::vector<int> leadSkills(const Player& player) {
  std::vector<int> skills = {FIRST_LEAD_SKILL};
  for (const BookInfo& star : table<BookInfo>())
    if (star.id < player.star && star.skillId) skills.push_back(star.skillId);
  return skills;
}

HeroValues bonusOfStars(const Player& player) {
  HeroValues bonus;
  for (const BookInfo& star : table<BookInfo>()) {
    // Stopping here relies on rows in rising order of id. With player.star at 4 only the stars
    // below 4 count.
    if (star.id >= player.star) break;
    bonus.attack += star.atk;
    bonus.defence += star.dfs;
    bonus.magic += star.mp;
    bonus.troops += star.hp;
    bonus.force += star.sth;
    bonus.command += star.cmd;
    bonus.intelligence += star.wit;
  }
  return bonus;
}

void tellBook(Session& session) {
  msg::BookResMsg book;
  const HeroValues bonus = bonusOfStars(session.player);
  for (int skill : leadSkills(session.player)) book.add_skillids(skill);
  // Only these four amounts are told, known by their order; force, command and intelligence are
  // left out.
  for (int amount : {bonus.attack, bonus.defence, bonus.magic, bonus.troops}) book.add_properties(amount);
  book.set_nowid(session.player.star);
  session.send(book);
}
