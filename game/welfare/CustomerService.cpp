/*
 * Sends the player's questions to the account server, one at a time, and keeps the draft and the
 * time until which he must wait. The contact and the group come separately, through news from the
 * server.
 */
#include "game/welfare/CustomerService.h"

#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/net/AccountServer.h"
#include "game/net/News.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "proto/Ask.h"

namespace {

const News contacts(Told::CustomerService, [](const msg::IntResMsg& news) {
  model<CustomerService>().contact = textOf(news, 0);
  model<CustomerService>().group = textOf(news, 1);
});

}  // namespace

void CustomerService::ask(int type, const std::string& question) {
  // A question asked while another is under way is dropped without a word or an event.
  if (isAsking_) return;
  isAsking_ = true;
  askKeepers(*this,
             {{"name", user().name},
              {"uid", std::to_string(user().userId)},
              {"sid", std::to_string(user().serverId)},
              {"type", std::to_string(type)},
              {"content", question},
              {"t", std::to_string(serverTime())}},
             [this, question](const AccountReply<int64_t>& reply) {
               // Cleared on failure too, and before the event, so that whoever hears it can ask
               // again at once.
               isAsking_ = false;
               if (reply) {
                 // Only a success sets a new waiting time.
                 nextTime_ = reply.good;
                 if (draft == question) draft.clear();  // else he has written on
               }
               emit(QuestionEnded{bool(reply)});
               // He may have closed the form by now.
               alert(mainView(), lang(reply ? "OnLineCustomServiceView_8" : "OnLineCustomServiceView_7"));
             });
}

// At nextTime_ itself the wait is over.
bool CustomerService::hasToWait() const { return nextTime_ > serverTime(); }
