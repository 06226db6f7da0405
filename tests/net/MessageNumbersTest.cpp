/*
 * Checks how message numbers are taken over from two XML lists, one for each direction, and what
 * happens when the lists are absent, repeat themselves or contradict each other. A temporary
 * folder holds the lists, and agreeOnNumbers() reads them anew after each change.
 */
#include "game/net/MessageNumbers.h"

#include <gtest/gtest.h>

#include "proto/Messages.h"
#include "proto/battle.pb.h"
#include "proto/connection.pb.h"
#include "tests/TestFolder.h"

namespace {

TEST(MessageNumbers, areThoseOfTheListsWhereThereAreAny) {
  const int ping = idOf(msg::PingReqMsg()), answer = idOf(msg::PingResMsg()),
            request = idOf(msg::IntReqMsg());
  const TestFolder folder;
  // The folder is still empty, so the built-in numbers stay.
  agreeOnNumbers();
  EXPECT_EQ(idOf(msg::PingReqMsg()), ping);

  // The list starts with a byte order mark, uses single quotes and hides one entry in a comment,
  // which must not count.
  folder.write(
      "config/messageClient.xml",
      "\xEF\xBB\xBF<messages pack='client'>\r\n<message id='4018' file='ping' name='PingReqMsg'/>\r\n"
      "<!-- <message id='4019' file='ping' name='PingResMsg'/> -->"
      "<message id='4021' name='BattleReqMsg'/><message id='4020' name='BattleReqMsg'/></messages>");
  // Makes two conflicts: 4018 already belongs to the client's ping, and the number of IntReqMsg
  // goes to a name that the program doesn't have.
  folder.write("config/messageServer.xml", "<messages><message id='4018' name='PingResMsg'/><message id='" +
                                               std::to_string(request) + "' name='NewerResMsg'/></messages>");
  agreeOnNumbers();
  EXPECT_EQ(idOf(msg::PingReqMsg()), 4018);
  EXPECT_EQ(newMessage(4018)->GetTypeName(), "msg.PingReqMsg");
  EXPECT_EQ(newMessage(ping), nullptr);
  EXPECT_EQ(idOf(msg::PingResMsg()), answer) << "4018 is taken";
  EXPECT_EQ(idOf(msg::IntReqMsg()), 0) << "its number means something else there";
  EXPECT_EQ(idOf(msg::BattleReqMsg()), 4020) << "the last of two";
  // Both numbers are still understood when read, though only 4020 is used for writing.
  for (const int id : {4020, 4021}) EXPECT_EQ(newMessage(id)->GetTypeName(), "msg.BattleReqMsg");
  renumber({});
}

}  // namespace
