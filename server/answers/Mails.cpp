/*
 * Lets a player's mailbox be listed, read, emptied and thinned out. tellMails sends the whole list
 * at once, while the action handler finds one stored mail by its id, changes it in place and
 * confirms with that id. A refused wish changes nothing and gets no such confirmation.
 * Player::lastMail numbers the mails and also tells whether a newcomer still has to be welcomed.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/social.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"

namespace {

constexpr int WITH_ATTACHMENT = 1;  // MailInfoResMsg.type

// The numeric kind is the key: kind 3 with 50 pieces gives {"3":{"id":"0","num":50}}. A mail with
// no attachment gives "{}", as the object starts out empty and not null.
std::string attachmentOf(const Mail& mail) {
  nlohmann::json things = nlohmann::json::object();
  for (const auto& [kind, amount] : mail.attachment)
    things[std::to_string(kind)] = {{"id", "0"}, {"num", amount}};
  return things.dump();
}

msg::MailInfoResMsg messageOf(const Mail& mail, int64_t receiver) {
  msg::MailInfoResMsg message;
  message.set_id(mail.id);
  message.set_receiverid(receiver);
  message.set_type(mail.attachment.empty() ? 0 : WITH_ATTACHMENT);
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

// Raising lastMail before its use makes the first id 1. It also stops tellMails from welcoming the
// player again, even after this mail has been deleted.
void welcomeMail(Player& player) {
  player.mails.push_back({.id = ++player.lastMail,
                          .title = "欢迎来到乱世",
                          .content = "主公，乱世已至，天下英雄都在等着您。附上一份薄礼，助您起兵！",
                          .attachment = {{AwardKind::Coin, 5000}, {AwardKind::Anima, 100}},
                          .time = wallClock()});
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
      if (mail->taken || mail->attachment.empty()) return session.refuse();
      mail->taken = true;
      give(session, rewardOf(mail->attachment), AwardShowType::Panel);
      break;
    case MailAction::Delete:
      // The iterator is invalid from here on, so the confirmation below takes its id from the
      // wish.
      mails.erase(mail);
      break;
    default:
      return session.refuse();
  }
  msg::MailActionResMsg done;
  done.set_actionid(wish.actionid());
  done.set_id(wish.id());
  done.set_receiverid(session.player.id);
  session.send(done);
}};

}  // namespace

void tellMails(Session& session) {
  if (!session.player.lastMail) welcomeMail(session.player);
  msg::MailListResMsg mails;
  for (const Mail& mail : session.player.mails) *mails.add_mail() = messageOf(mail, session.player.id);
  session.send(mails);
}
