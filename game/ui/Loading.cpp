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

// One load: the files, then the packs that the layouts among them are drawn from. It ends with its owner, and
// its view with it.
class Load : public Node {
 public:
  Load(std::vector<std::string> names, std::shared_ptr<void> view, std::function<void(bool)> done)
      : names_(std::move(names)), view_(std::move(view)), done_(std::move(done)) {}

  void start() {
    load(*this, names_, [this](const std::vector<std::string>& missing) {
      if (!missing.empty()) return finish(missing);
      load(*this, packsOfLayouts(names_), [this](const auto& missingPacks) { finish(missingPacks); });
    });
  }

 private:
  void finish(const std::vector<std::string>& missing) {
    view_.reset();
    remove();
    if (!missing.empty()) tellOfLoss(missing);
    done_(missing.empty());
  }

  std::vector<std::string> names_;
  std::shared_ptr<void> view_;
  std::function<void(bool)> done_;
};

}  // namespace

void loadBehindView(Node& owner, const std::vector<std::string>& names, std::function<void(bool)> done) {
  bool allThere =
      std::all_of(names.begin(), names.end(), [](const std::string& name) { return isLoaded(name); });
  owner.add<Load>(names, allThere ? nullptr : holdLoadingView(), std::move(done)).start();
}

void loadQuietly(Node& owner, const std::vector<std::string>& names, std::function<void(bool)> done) {
  owner.add<Load>(names, nullptr, std::move(done)).start();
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
