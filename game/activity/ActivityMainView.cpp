// The activity centre: a button for each activity that is open now, and the page of the chosen one.

#include <algorithm>
#include <array>

#include "engine/controls/List.h"
#include "game/activity/ActiveHelp.h"
#include "game/activity/ActivityPage.h"
#include "game/core/Resources.h"
#include "game/ui/Anchors.h"
#include "game/ui/Loading.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"

namespace {

constexpr auto PACK = "UIResExcitingActivityMain";

// Never let go of.
bool isNeededEverywhere(const std::string& pack) {
  return std::ranges::any_of(std::array{"base", "commonUI"}, [&](const char* group) {
    return std::ranges::count(resourcesOfGroup(group), pack) > 0;
  });
}

struct ActivityButton {
  int activeID;
  bool isReward;
  bool operator==(const ActivityButton&) const = default;
};

class ActiveBtnRender : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveButton";
  ELEMENT(Button, btn);
  ELEMENT(Node, con_1);
  ELEMENT(Node, imgReward);

 public:
  ActiveBtnRender() : View(UI_NAME) {}
  void show(const ActivityButton& button) {
    con_1.removeChildren();
    con_1.adopt(makePicture(pageOf(button.activeID)->title, PACK));
    imgReward.visible(button.isReward);
  }
  void selected(bool selected) { btn.enabled(!selected); }
};

class ActivityMainCenterFrameView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveMainCenterFrame";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);

 public:
  explicit ActivityMainCenterFrameView(int wanted) : View(UI_NAME), chosen_(wanted) {
    list_btn_.size(con_1.size());
    list_btn_.rowSize(con_1.width(), con_1.height() / IN_SIGHT);
    list_btn_.thinBar(true);
    followActivities(*this, [this] { refresh(); });
    list_btn_.scrollToRow(list_btn_.selected());
    list_btn_.onSelect([this](int row) { show(list_btn_.data()[static_cast<size_t>(row)].activeID); });
  }

 private:
  void left() override { release(pictures_); }

  static std::vector<int> marked() {
    std::vector<int> marked = openActivities();
    std::erase_if(marked, [](int activeID) { return !isBtnReward(activeID); });
    return marked;
  }

  // The first takes the place of one that is over, or was never listed.
  void refresh() {
    std::vector<int> open = openActivities();
    std::ranges::stable_partition(open, [this](int id) { return std::ranges::count(first_, id) > 0; });
    std::vector<ActivityButton> buttons;
    for (const int activeID : open) buttons.push_back({activeID, isBtnReward(activeID)});
    constexpr float BAR = 12;
    list_btn_.x(std::ssize(buttons) > IN_SIGHT ? 0 : BAR / 2);
    if (buttons != list_btn_.data()) list_btn_.refresh(std::move(buttons));
    auto place = std::ranges::find(open, chosen_);
    if (place == open.end()) place = open.begin();
    show(*place);
    list_btn_.select(static_cast<int>(place - open.begin()));
  }

  // Each page is made when it is first chosen, and stays as it was left.
  void show(int activeID) {
    chosen_ = activeID;
    if (std::exchange(shown_, activeID) == activeID) return;
    if (con_2.find(nameOf(activeID)))
      turnTo(activeID);
    else
      load(*pageOf(activeID));
  }

  static std::string nameOf(int activeID) { return "activity" + std::to_string(activeID); }

  void turnTo(int activeID) {
    const std::string name = nameOf(activeID);
    for (int i = 0; i < con_2.children(); ++i) con_2.child(i).visible(con_2.child(i).name() == name);
  }

  // The page before stays in sight until this one is there.
  void load(const ActivityPage& page) {
    loadBehindView(*this, {layout(page.layout), layout(page.row)}, [this, &page](bool isComplete) {
      if (!isComplete || con_2.find(nameOf(page.id))) return;  // he may have left it and come back
      for (const std::string& pack : packsOf(layoutOf(page.layout)))
        if (!isNeededEverywhere(pack)) pictures_.push_back(pack);
      con_2.adopt(makePage(page)).name(nameOf(page.id));
      turnTo(shown_);
    });
  }

  static constexpr int IN_SIGHT = 8;
  List<ActiveBtnRender, ActivityButton>& list_btn_ = con_1.add<List<ActiveBtnRender, ActivityButton>>();
  const std::vector<int> first_ = marked();  // what waited when he came; later each keeps its place
  int chosen_, shown_ = 0;
  std::vector<std::string> pictures_;  // that only its pages show
};

class ActivityMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIExcitingActiveMain";

 public:
  explicit ActivityMainView(std::optional<int> activeID) : UIPanelBase(UI_NAME) {
    anchor(add<ActivityMainCenterFrameView>(activeID.value_or(0)), Anchor::Center);
  }
};

const ModuleSpec activities = module<ActivityMainView>(
    EXCITING_ACTIVITY,
    {.layouts = {"UIExcitingActiveMain", "UIExcitingActiveMainCenterFrame", "UIExcitingActiveButton"}});

}  // namespace
