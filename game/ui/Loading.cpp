#include "game/ui/Loading.h"

#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/ui/MiniLoadView.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/SmallPanel.h"

namespace {

std::vector<std::string> packsOfLayouts(const std::vector<std::string>& names) {
  std::vector<std::string> packs;
  for (const std::string& name : names)
    if (isLayout(name))
      for (const std::string& each : packsOf(layoutOf(name))) packs.push_back(pack(each));
  return packs;
}

void tellOfLoss(const std::vector<std::string>& missing) {
  openSmallPanel(lang("loadError", {{"name", missing.front()}}));
}

void loadAll(Node& owner, const std::vector<std::string>& names, std::shared_ptr<void> view,
             std::function<void(bool)> done) {
  auto finish = [view, done](const std::vector<std::string>& missing) mutable {
    view.reset();
    if (!missing.empty()) tellOfLoss(missing);
    done(missing.empty());
  };
  load(owner, names, [&owner, names, finish](const std::vector<std::string>& missing) mutable {
    if (!missing.empty()) return finish(missing);
    load(owner, packsOfLayouts(names), finish);
  });
}

}  // namespace

void loadBehindView(Node& owner, const std::vector<std::string>& names, std::function<void(bool)> done) {
  bool allThere =
      std::all_of(names.begin(), names.end(), [](const std::string& name) { return isLoaded(name); });
  loadAll(owner, names, allThere ? nullptr : holdLoadingView(), std::move(done));
}

void loadQuietly(Node& owner, const std::vector<std::string>& names, std::function<void(bool)> done) {
  loadAll(owner, names, nullptr, std::move(done));
}

std::shared_ptr<void> holdLoadingView() {
  static std::weak_ptr<void> held;
  if (auto view = held.lock()) return view;
  if (!isLoaded("UIMiniLoad")) return nullptr;   // the very first loads have nothing to show yet
  Ref<Node> shown = popUp<MiniLoadView>(300ms);  // a load that is over at once would only flash
  std::shared_ptr<void> view(nullptr, [shown](void*) {
    if (shown) shown->remove();
  });
  held = view;
  return view;
}
