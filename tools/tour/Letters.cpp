// The mailbox: letters, what one brings, and none at all.

#include "game/social/MailBoxModel.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

const TourPart letters(46, [](Tour& tour) {
  tour.comeAs("champion");
  tour.visit(MAIL_BOX, "lb_theme", "107-letter-with-a-code");
  tour.tap("btn_scbutton");
  // Holds only if the champion starts with two letters, one of which has just been deleted.
  tour.waitFor("one letter less", [] { return model<MailBoxModel>().getMailList().size() == 1; });
  tour.pass(300ms);
  tour.picture("107-letter-with-an-attachment");
  tour.tap("btn_lqwjbutton");
  // The list is fetched anew at each check, and tested for emptiness because front() of an empty
  // one is undefined.
  tour.waitFor("what the letter brings", [] {
    const auto letters = model<MailBoxModel>().getMailList();
    return !letters.empty() && letters.front()->isTaken;
  });
  tour.pass(1s);
  tour.picture("107-what-it-brings");
  tour.tap("btn_quedingbutton");
  tour.pass(500ms);
  tour.picture("107-claimed");
  // Deletes the second letter, now that its attachment is claimed, and so empties the mailbox.
  tour.tap("btn_scbutton");
  tour.waitFor("an empty mailbox", [] { return model<MailBoxModel>().getMailList().empty(); });
  tour.pass(300ms);
  tour.picture("107-empty-mailbox");
  tour.leave(MAIL_BOX.name);

  tour.comeAs("veteran");
  tour.visit(MAIL_BOX, "lb_theme", "107-letters");
  tour.leave(MAIL_BOX.name);
});

}  // namespace
