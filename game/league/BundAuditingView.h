#pragma once

#include "engine/controls/List.h"
#include "game/league/BundModel.h"
#include "game/ui/View.h"

class BundAuditingItem;

// Who wants to join, for the officers to answer.
class BundAuditingView : public View {
  static constexpr auto UI_NAME = "UIBundAuditing";
  ELEMENT(Node, con_list);
  ELEMENT(Label, lb_none);

 public:
  BundAuditingView();
  void refresh();

 private:
  List<BundAuditingItem, BundAuditingVo>& list_;
};
