/*
 * Shows the league's log as rows of name, event and day. BundIncidentView owns no copy of the log
 * in its own members: refresh() has BundModel parse it anew and hands the result to the list,
 * which shows the entries through BundIncidentItem.
 */
#include "game/league/BundIncidentView.h"

#include "game/ui/ButtonLineItem.h"

namespace {

constexpr Size ROW{515, 52};

}  // namespace

// Stands outside the unnamed namespace because the header declares it ahead under the same name.
class BundIncidentItem : public ButtonLineItem {
 public:
  BundIncidentItem() : ButtonLineItem(ROW.width, ROW.height) {
    name_.color(0xFEF091);
    time_.color(0x999999);
    for (Label* label : {&name_, &time_}) label->align(Align::Center);
  }

  void show(const BundIncidentVo& incident) {
    name_.text(incident.name);
    content_.text(incident.content);
    time_.markup(incident.onTime);
  }

 private:
  Label& addColumn(float x, float width) {
    auto& label = add<Label>("", TextStyle{.size = 15});
    label.width(width);
    label.position(x, 16);
    return label;
  }

  // Addends are left edge and width: the columns end at 85, 420 and 511, within the row's 515. The
  // labels exist before the constructor body colours and aligns them.
  Label &name_ = addColumn(4, 81), &content_ = addColumn(100, 320), &time_ = addColumn(430, 81);
};

BundIncidentView::BundIncidentView()
    : View(UI_NAME), bundIncidentList_(con_list.add<List<BundIncidentItem, BundIncidentVo>>()) {
  bundIncidentList_.size(con_list.size());
  bundIncidentList_.rowSize(ROW.width, ROW.height);
  bundIncidentList_.arrange(column({.gap = 4}));
  bundIncidentList_.choice(Choice::None);
  bundIncidentList_.thinBar();
  refresh();
}

void BundIncidentView::refresh() { bundIncidentList_.refresh(model<BundModel>().getIncidentArr()); }
