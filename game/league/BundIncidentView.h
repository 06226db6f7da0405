/*
 * Declares the page with the league's log; the row class needs no definition here, since the list
 * is held by reference.
 */
#pragma once

#include "engine/controls/List.h"
#include "game/league/BundModel.h"
#include "game/ui/View.h"

class BundIncidentItem;

// What has happened in the player's league.
class BundIncidentView : public View {
  static constexpr auto UI_NAME = "UIBundIncident";
  ELEMENT(Node, con_list);

 public:
  BundIncidentView();
  void refresh();

 private:
  List<BundIncidentItem, BundIncidentVo>& bundIncidentList_;
};
