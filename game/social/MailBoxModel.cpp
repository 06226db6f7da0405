/*
 * Takes the server's mail messages into MailBoxModel and tells the badges and views about it.
 * Whole lists and single new mails are stored first, then the badges are refreshed and one
 * MailDataCom goes out. Results of the player's own actions go to model methods that emit their
 * own events.
 */
#include "game/social/MailBoxModel.h"

#include <algorithm>

#include "game/net/Handles.h"
#include "game/net/WholeList.h"
#include "game/ui/Badges.h"
#include "proto/Ask.h"
#include "proto/social.pb.h"

namespace {

// Only an attachmentstatus of exactly 1 counts as taken, while any isread but 0 counts as read.
MailVo mailOf(const msg::MailInfoResMsg& message) {
  return {.id = message.id(),
          .type = message.type(),
          .senderId = message.senderid(),
          .senderName = message.sendername(),
          .title = message.title(),
          .content = message.content(),
          .attachment = message.attachment(),
          .isTaken = message.attachmentstatus() == 1,
          .isRead = message.isread() != 0,
          .sendTime = message.sendtime()};
}

void refreshMailBadges() {
  refreshBadge(MAIL_BOX);
  refreshBadge(HELPER);
}

const Handles<msg::MailListResMsg> mails{[](const msg::MailListResMsg& message) {
  // Mails that goneFrom names are deleted first, each with its own DeleteMail. The mails in the
  // message are then added or replaced without events, and one MailDataCom covers them all.
  MailBoxModel& box = model<MailBoxModel>();
  for (const int64_t id : goneFrom(box.allMails(), message, message.all(), std::identity()))
    box.deleteMail(id);
  for (const msg::MailInfoResMsg& mail : message.mail()) box.setMailVo(mailOf(mail));
  refreshMailBadges();
  emit(MailDataCom{});
}};

const Handles<msg::MailInfoResMsg> newMail{[](const msg::MailInfoResMsg& message) {
  model<MailBoxModel>().setMailVo(mailOf(message));
  refreshMailBadges();
  emit(MailDataCom{});
}};

const Handles<msg::MailActionResMsg> done{[](const msg::MailActionResMsg& message) {
  MailBoxModel& box = model<MailBoxModel>();
  switch (message.actionid()) {
    case MailAction::Delete:
      return box.deleteMail(message.id());
    case MailAction::TakeAttachment:
      return box.getAwardSuccess(message.id());
    case MailAction::Read:
      return box.readSuccess(message.id());
  }
}};

}  // namespace

std::vector<const MailVo*> MailBoxModel::getMailList() const {
  std::vector<const MailVo*> list;
  // The map is sorted by id, so walking it backwards gives the highest id first: 3, 5, 8 come out
  // as 8, 5, 3. The pointers lead into the map and hold until their mail is erased.
  for (auto mail = mails.rbegin(); mail != mails.rend(); ++mail) list.push_back(&mail->second);
  return list;
}

const MailVo* MailBoxModel::getMail(int64_t id) const {
  const auto mail = mails.find(id);
  return mail == mails.end() ? nullptr : &mail->second;
}

int MailBoxModel::canIsRead() const {
  return static_cast<int>(std::ranges::count_if(mails, [](const auto& mail) { return !mail.second.isRead; }));
}

// An id that isn't there erases nothing, but the event goes out all the same.
void MailBoxModel::deleteMail(int64_t id) {
  mails.erase(id);
  refreshMailBadges();
  emit(DeleteMail{id});
}

void MailBoxModel::getAwardSuccess(int64_t id) {
  const auto mail = mails.find(id);
  if (mail == mails.end()) return;
  mail->second.isTaken = true;
  emit(GetAwardSucc{id});
}

void MailBoxModel::readSuccess(int64_t id) {
  const auto mail = mails.find(id);
  // An unknown id ends here, with no event.
  if (mail == mails.end()) return;
  mail->second.isRead = true;
  refreshMailBadges();
  emit(ReadSucc{id});
}
