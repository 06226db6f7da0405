/*
 * Keeps each player's letters and what is enclosed in them. writeLetter makes room, adds a letter
 * and sends it, tellMails sends the whole box, and the handler lets the player read, empty or
 * delete one. A letter can hold amounts of several kinds and one thing for the bag; its taken flag
 * covers both, so they are handed out together and once.
 */
#include <algorithm>
#include <nlohmann/json.hpp>
#include <ranges>

#include "engine/platform/Time.h"
#include "game/core/Bounded.h"
#include "proto/Ask.h"
#include "proto/Frame.h"
#include "proto/Mails.h"
#include "proto/social.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/item/Items.h"
#include "server/social/Letters.h"

namespace {

constexpr int CAN_BE_DELETED = 1;  // MailInfoResMsg.type, also of one that brings nothing

std::string attachmentOf(const Mail& mail) {
  nlohmann::json things;
  for (const auto& [kind, award] : MAIL_AMOUNTS)
    if (const auto amount = mail.attachment.find(award); amount != mail.attachment.end())
      things[std::to_string(kind)] = {{"id", "0"}, {"num", amount->second}};
  for (const auto& [kind, type] : MAIL_THINGS)
    if (mail.thing.type == type)
      things[std::to_string(kind)] = {{"id", std::to_string(mail.thing.row)}, {"num", mail.thing.count}};
  // Without any entry the value is still null and would be dumped as the word null. holdsSomething
  // needs the empty string to see that a letter brings nothing.
  return things.is_null() ? "" : things.dump();
}

msg::MailInfoResMsg messageOf(const Mail& mail, int64_t receiver) {
  msg::MailInfoResMsg message;
  message.set_id(mail.id);
  message.set_receiverid(receiver);
  message.set_type(CAN_BE_DELETED);
  message.set_title(mail.title);
  message.set_content(mail.content);
  message.set_senderid(0);
  message.set_sendername("系统");
  message.set_attachment(attachmentOf(mail));
  message.set_attachmentstatus(mail.taken);
  message.set_sendtime(mail.time);
  message.set_isread(mail.read);
  return message;
}

void tellDone(Session& session, int action, int64_t mail) {
  msg::MailActionResMsg done;
  done.set_actionid(action);
  done.set_id(mail);
  done.set_receiverid(session.player.id);
  session.send(done);
}

bool holdsSomething(const Mail& letter) { return !letter.taken && !attachmentOf(letter).empty(); }

// The oldest gives way, one that he has read before one that he has not. What still holds something stays,
// however many there are.
void makeRoom(Session& session) {
  constexpr size_t MOST = 100;
  // The order of these values is the order in which letters give way.
  enum Worth { Read, Unread, Full };
  const auto worth = [](const Mail& each) { return holdsSomething(each) ? Full : each.read ? Read : Unread; };
  std::vector<Mail>& mails = session.player.mails;
  // Goes down to 99, so that the new letter is the 100th. If all of them still hold something,
  // none goes and the box grows beyond 100.
  while (mails.size() >= MOST) {
    // Of equals, min_element finds the first, and add appends, so this is the oldest.
    const auto least = std::ranges::min_element(mails, {}, worth);
    if (worth(*least) == Full) return;
    tellDone(session, MailAction::Delete, least->id);
    mails.erase(least);
  }
}

void add(Player& player, Mail letter) {
  // The number only grows, so the id of a deleted letter is not given out again.
  letter.id = ++player.lastMail;
  letter.time = wallClock();
  player.mails.push_back(std::move(letter));
}

bool canBeTaken(Player& player, const Mail& letter) {
  // A letter with amounts alone can be taken even when the bag is full.
  return holdsSomething(letter) && (!letter.thing.type || freePlace(player, letter.thing.type));
}

// Takes a copy, since a gift may bring the next letter.
void handOut(Session& session, const Mail letter) {
  Reward reward = rewardOf(letter.attachment);
  if (letter.thing.type) {
    // The result is dereferenced at once, so canBeTaken must have found a free place before.
    const msg::ItemInfoResMsg item = *putIntoBag(session, letter.thing);
    session.send(item);
    reward.things.push_back(gainOf(item));
  }
  give(session, reward, AwardShowType::Panel);
}

const Answers<msg::MailActionReqMsg> action{[](Session& session, const msg::MailActionReqMsg& wish) {
  std::vector<Mail>& mails = session.player.mails;
  const auto mail = std::ranges::find(mails, wish.id(), &Mail::id);
  if (mail == mails.end()) return session.refuse();
  switch (wish.actionid()) {
    case MailAction::Read:
      mail->read = true;
      break;
    case MailAction::TakeAttachment:
      if (!canBeTaken(session.player, *mail)) return session.refuse();
      // Marked before handOut, while mail still points into the list: a letter written meanwhile
      // may move the whole vector.
      mail->taken = true;
      handOut(session, *mail);
      break;
    case MailAction::Delete:
      mails.erase(mail);
      break;
    default:
      return session.refuse();
  }
  // Takes the id from the wish, as mail is no longer valid after an erase and may not be after
  // handOut.
  tellDone(session, wish.actionid(), wish.id());
}};

}  // namespace

void writeLetter(Session& to, Mail letter) {
  // Before add, so that the new letter can't be the one that gives way.
  makeRoom(to);
  add(to.player, std::move(letter));
  to.send(messageOf(to.player.mails.back(), to.player.id));
}

void enclose(Mail& letter, const Reward& reward) {
  // Adds to what the letter already holds, so it can be called several times: 3 of a kind and then
  // 5 make 8.
  for (const auto& [kind, amount] : amountsOf(reward)) {
    int& all = letter.attachment[kind];  // of as many lucky bags as anybody can buy
    all = Bounded(all) + amount;
  }
}

void sendAfter(Session& to, const Item& thing) {
  writeLetter(to, {.title = "背包已满",
                   .content = "主公，您的背包装不下了，这件物品先由驿站代为保管。腾出位置后，随时可来领取。",
                   .thing = thing});
  notifyAloud(to, "背包已满，物品已寄到邮箱。");
}

void tellMails(Session& session) {
  // lastMail is 0 only until the first letter, so the welcome is written once and does not return
  // when he deletes it.
  if (!session.player.lastMail)
    add(session.player, {.title = "欢迎来到乱世",
                         .content = "主公，乱世已至，天下英雄都在等着您。附上一份薄礼，助您起兵！日后在「特"
                                    "权」中打开「结义礼包」，填入兑换码「桃园结义」，还有一份心意。",
                         .attachment = {{AwardKind::Coin, 5000}, {AwardKind::Anima, 100}}});
  // The newest first, as many in a list as a frame takes: the client adds the later lists to the first.
  constexpr size_t ROOM = LONGEST_FRAME - 2000;
  msg::MailListResMsg mails;
  mails.set_whole(true);
  for (const Mail& mail : session.player.mails) mails.add_all(mail.id);
  for (const Mail& mail : session.player.mails | std::views::reverse) {
    // The size is tested before a letter is added, so a list may pass ROOM by one letter, for
    // which the 2000 bytes leave space. The exchange starts an empty list; only the first one has
    // whole set and carries all the ids.
    if (mails.ByteSizeLong() >= ROOM) session.send(std::exchange(mails, {}));
    *mails.add_mail() = messageOf(mail, session.player.id);
  }
  // Sends the last list, which is the only one for a small box and goes out for an empty box too.
  session.send(mails);
}
