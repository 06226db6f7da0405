// The activities that the server makes up: the titles of all of them, and what the chosen one says.

#include <cmath>

#include "engine/controls/List.h"
#include "game/activity/SemActivityContentView.h"
#include "game/activity/SemActivityHelp.h"
#include "game/net/Questions.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/welfare.pb.h"

namespace {

struct NewActivities {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::NewActivities); }
  // The message carries the whole list and the question names no activity, so any such message is
  // the answer.
  bool isAnswer(const msg::NewActiveListResMsg&) const { return true; }
};

class SemActivityTitleItemView : public View {
  static constexpr auto UI_NAME = "UISemActivityTitleItem";
  ELEMENT(Button, btn);
  ELEMENT(Node, con_icon);
  ELEMENT(Label, lb_title);

 public:
  SemActivityTitleItemView() : View(UI_NAME) {}
  void show(const SemActivityVo& activity) {
    write(activity.title);
    // A title can be shown again for another activity, whose picture may come late or not at all;
    // the former one must not stay until then.
    con_icon.removeChildren();
    con_icon.adopt(getImage(activity.activityIconUrl,
                            [room = con_icon.bounds()](Image& icon) { icon.size(room.width, room.height); }));
  }
  // The chosen title's button is disabled, so it can't be tapped a second time.
  void selected(bool selected) { btn.enabled(!selected); }

 private:
  void write(const std::string& title) {
    constexpr float SIZE = 16;
    // Starts from full size each time, or a title would be measured at the size to which the last
    // one was shrunk. If 200 is needed and there is room for 160, 12.8 is rounded down to 12.
    lb_title.fontSize(SIZE);
    lb_title.text(title);
    const float room = lb_title.width(), needed = lb_title.layout().size().width;
    if (needed > room) lb_title.fontSize(std::floor(SIZE * room / needed));
    // Has to follow the shrinking, since a smaller font makes a lower text to centre on the
    // button.
    lb_title.y(btn.y() + std::round((btn.height() - lb_title.layout().size().height) / 2));
  }
};

class SemActivityMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UISemActivitys";
  ELEMENT(Node, con_titles);
  ELEMENT(Node, con_content);

 public:
  SemActivityMainView() : UIPanelBase(UI_NAME) {
    constexpr float GAP = 18;
    titles_.size(con_titles.size());
    titles_.arrange(column({.gap = GAP}));
    // Set before list() is called, because select(0) there is meant to draw the first activity
    // through this handler.
    titles_.onSelect([this](int) {
      content_.scrollTo({});
      refresh();
    });
    list();
    on<ActivityDataCom>([this](auto&) { refresh(); });
    on<UpdateOneData>([this](auto&) { refresh(); });
  }

 private:
  void list() {
    std::vector<SemActivityVo> all;
    for (const auto& [id, activity] : model<SemActivityModel>().activities) all.push_back(activity);
    // Empties the page so that nothing of a vanished activity remains and the next show() builds
    // from scratch.
    content_.content().removeChildren();
    titles_.data(std::move(all));
    titles_.select(0);
  }

  // A line that was broken for a while may have brought other activities.
  void refresh() {
    // Has to come before the index is used, as NONE names no entry.
    if (titles_.selected() == AnyList::NONE) return;
    // The list holds copies from when it was filled, so only the number is taken from it and the
    // state comes from the model. If the activity is gone, list() starts over with the first one.
    // That doesn't go round in circles, because the new copies come from the same model.
    const int64_t chosen = titles_.data()[static_cast<size_t>(titles_.selected())].activityId;
    const SemActivityVo* activity = model<SemActivityModel>().activities.find(chosen);
    activity ? content_.show(*activity) : list();
  }

  // Both references point to children of the elements above and have to stay declared below them.
  List<SemActivityTitleItemView, SemActivityVo>& titles_ =
      con_titles.add<List<SemActivityTitleItemView, SemActivityVo>>();
  SemActivityContentView& content_ = con_content.add<SemActivityContentView>(con_content.size());
};

// The layouts include those that SemActivityContentView and its parts use; a new one there has to
// be added here too.
const ModuleSpec madeUp = module<SemActivityMainView>(
    SEM_ACTIVITY, {.layouts = {"UISemActivitys", "UISemActivityTitleItem", "UISemActivityContentTop",
                               "UISemActivityAward", "UISemActivityAwardItem"},
                   .waitsFor = answer<NewActivities>(),
                   .entersAgain = true});

}  // namespace
