#include "proto/campaign.pb.h"
#include "server/Uses.h"
#include "server/Welcome.h"

// Nobody fights there yet, but the store sells more to whoever has come deeper.
void tellPalace(Session& session) {
  if (!hasFunction(session.player, "btn_tanbao")) return;
  const int floor = session.player.palace.floor;
  msg::TempleResMsg palace;
  palace.set_passlevel(floor);
  palace.set_leavetimes(0);
  palace.set_boxes("{}");
  palace.set_nodeid(floor);
  palace.set_refreshbox(0);
  session.send(palace);
}
