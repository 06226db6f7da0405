/*
 * Keeps the player's mails by id and declares the events that tell of changes to them. Deleting,
 * taking and reading emit their own event; setMailVo is silent, so whoever calls it must emit.
 */
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/core/Model.h"

struct MailDataCom {};  // a mail has come
struct DeleteMail {
  int64_t id;
};
struct GetAwardSucc {
  int64_t id;
};
struct ReadSucc {
  int64_t id;
};

struct MailVo {
  // A value of type: the letter view gives attachment and buttons only to mails that have it.
  static constexpr int CAN_BE_DELETED = 1;

  int64_t id = 0;
  int type = 0;
  int64_t senderId = 0;
  std::string senderName;
  std::string title;
  std::string content;
  std::string attachment;  // JSON: kind of award to {id, num}
  bool isTaken = false;    // the attachment
  bool isRead = false;
  int64_t sendTime = 0;
};

class MailBoxModel : public Model {
 public:
  std::vector<const MailVo*> getMailList() const;  // the newest first
  const std::map<int64_t, MailVo>& allMails() const { return mails; }
  const MailVo* getMail(int64_t id) const;
  int canIsRead() const;  // unread ones

  void setMailVo(MailVo mail) { mails[mail.id] = std::move(mail); }
  void deleteMail(int64_t id);
  void getAwardSuccess(int64_t id);
  void readSuccess(int64_t id);

 private:
  // Sorted by id, on which the order of getMailList rests.
  std::map<int64_t, MailVo> mails;
};
