/*
 * Loads in two rounds and reports whether all that is needed came. A Load is a child of its owner:
 * start() fetches the names, then the packs of the layouts among them, and finish() removes the
 * Load, tells the player of a loss and calls done. Loads that show a view share one through a weak
 * pointer, and it goes when the last holder lets go.
 */
#include "game/ui/Loading.h"

#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/ui/MiniLoadView.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/SmallPanel.h"

namespace {

std::vector<std::string> layoutsAmong(std::vector<std::string> names) {
  // layoutOf() throws for a name that is not loaded, so such names are dropped before anybody asks
  // for their layout.
  std::erase_if(names, [](const std::string& name) { return !isLoaded(name) || !isLayout(name); });
  return names;
}

std::vector<std::string> packsOfLayouts(const std::vector<std::string>& names) {
  std::vector<std::string> packs;
  for (const std::string& name : layoutsAmong(names))
    for (const std::string& each : packsOf(layoutOf(name))) packs.push_back(pack(each));
  return packs;
}

void tellOfLoss(const std::vector<std::string>& missing) {
  openSmallPanel(lang("loadError", {{"name", missing.front()}}));
}

// One load: the files, then the packs that the layouts among them are drawn from. It ends with its owner, and
// its view with it.
class Load : public Node {
 public:
  Load(std::vector<std::string> names, std::vector<std::string> optional, std::function<void(bool)> done)
      : names_(std::move(names)), optional_(std::move(optional)), done_(std::move(done)) {}

  void showView() {
    isSeen_ = true;
    waitFor(names_);
  }

  void start() {
    load(*this, names_, [this](const std::vector<std::string>& missing) {
      // A needed file that is lost ends the load before the second round. Losses that can be borne
      // let it go on.
      if (auto lost = needed(missing); !lost.empty()) return finish(lost);
      std::vector<std::string> packs = packsOfLayouts(names_);
      // A pack that has just failed in the first round is not tried again in this load.
      std::erase_if(packs, [&](const std::string& pack) { return std::ranges::count(missing, pack) > 0; });
      waitFor(packs);
      load(*this, packs, [this](const auto& missingPacks) { finish(needed(missingPacks)); });
    });
  }

 private:
  void waitFor(const std::vector<std::string>& names) {
    // Nothing is shown when all is loaded already. view_ can stay null after the first round, and
    // then the second one asks again.
    if (isSeen_ && !view_ && !std::ranges::all_of(names, isLoaded)) view_ = holdLoadingView();
  }

  std::vector<std::string> needed(std::vector<std::string> missing) const {
    std::erase_if(missing, [this, layouts = layoutsAmong(names_)](const auto& name) {
      return std::ranges::count(optional_, name) > 0 || isOrnament(name, layouts);
    });
    return missing;
  }

  void finish(const std::vector<std::string>& missing) {
    // This load's hold on the view ends first, before a panel opens or done starts something new.
    view_.reset();
    remove();
    if (!missing.empty()) tellOfLoss(missing);
    done_(missing.empty());
  }

  std::vector<std::string> names_, optional_;
  bool isSeen_ = false;
  std::shared_ptr<void> view_;
  std::function<void(bool)> done_;
};

struct LoadingView {
  ~LoadingView() {
    if (shown) shown->remove();
  }
  Ref<Node> shown = popUp<MiniLoadView>(300ms);  // a load that is over at once shows nothing
};

}  // namespace

void loadBehindView(Node& owner, const std::vector<std::string>& names, std::function<void(bool)> done,
                    const std::vector<std::string>& optional) {
  Load& load = owner.add<Load>(names, optional, std::move(done));
  load.showView();
  load.start();
}

void loadQuietly(Node& owner, const std::vector<std::string>& names, std::function<void(bool)> done,
                 const std::vector<std::string>& optional) {
  owner.add<Load>(names, optional, std::move(done)).start();
}

std::shared_ptr<void> holdLoadingView() {
  static std::weak_ptr<LoadingView> held;
  auto view = held.lock();
  // The view may have gone from the screen while somebody still holds it. Then a new one is made,
  // and the old holders let go of the old one only.
  if (view && view->shown) {
    bringToFront(*view->shown);  // over what has come up since
    return view;
  }
  if (!isLoaded("UIMiniLoad")) return nullptr;  // the very first loads have nothing to show yet
  view = std::make_shared<LoadingView>();
  held = view;
  return view;
}
