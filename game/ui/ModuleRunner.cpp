#include <map>

#include "engine/platform/Log.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/core/Sounds.h"
#include "game/ui/BattleLoading.h"
#include "game/ui/Loading.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/SmallPanel.h"

namespace {

std::map<std::string_view, const ModuleSpec*>& specs() {
  static std::map<std::string_view, const ModuleSpec*> all;
  return all;
}

// All that is open or opening hangs below the main view, out of sight.
class Opening;
std::vector<Ref<Opening>> openings;

// One opening of a module, from its start until its view has left the stage.
class Opening : public Node {
 public:
  Opening(const ModuleSpec& spec, std::any argument, Continue wayBack)
      : spec_(spec), argument_(std::move(argument)), wayBack_(std::move(wayBack)) {}

  const ModuleSpec& spec() const { return spec_; }
  bool waits() const { return waiting_; }
  bool isShown() const { return bool(view_); }
  bool isScene() const { return spec_.options.form == Form::Scene; }

  // To the scene that the player sees, or saw before this one began to open.
  Continue wayBack() const {
    if (!isShown()) return wayBack_;
    return [name = spec_.name, argument = argument_] { openModule(name, argument); };
  }

  void start() {
    const ModuleOptions& options = spec_.options;
    if (isScene() && options.blanksFirst) mainView().changeSceneView(std::make_unique<Node>());

    if (options.loads) pictures_ = options.loads(argument_);
    for (const std::string& name : options.packs) pictures_.push_back(pack(name));
    std::vector<std::string> names = pictures_;
    for (const std::string& name : options.layouts) names.push_back(layout(name));

    // The load and the server's answer go on side by side; either may come before the call returns.
    loading_ = true;
    if (options.waitsFor) {
      waiting_ = true;
      options.waitsFor(*this, [this] {
        waiting_ = false;
        showWhenReady();
      });
    }
    if (options.asks) options.asks(argument_);
    if (ended()) return;
    if (options.loadsBehind == LoadsBehind::BattleLoading) rideAlong(names);
    auto loadThem = options.loadsBehind == LoadsBehind::SmallView ? loadBehindView : loadQuietly;
    loadThem(*this, names, [this](bool complete) {
      if (!complete) return giveUp();
      for (const std::string& name : spec_.options.layouts)
        for (std::string& pack : packsOf(layoutOf(name))) pictures_.push_back(std::move(pack));
      loading_ = false;
      showWhenReady();
    });
  }

  // Nobody is left on an empty screen when a scene cannot be shown.
  void giveUp() {
    Continue goBack = std::move(wayBack_);
    remove();
    bool hasScene =
        std::ranges::any_of(openings, [](const Ref<Opening>& other) { return other && other->isScene(); });
    if (goBack && !hasScene) goBack();
  }

 private:
  void rideAlong(const std::vector<std::string>& names) {
    auto& view = static_cast<BattleLoading&>(mainView().coverScene(std::make_unique<BattleLoading>()));
    view.onFrame([&view, names] { view.setProgress(loadProgress(names)); });
    loadingView_ = view;
  }

  void showWhenReady() {
    if (loading_ || waiting_ || view_) return;
    if (loadingView_) loadingView_->remove();
    std::unique_ptr<Node> view;
    guarded(spec_.name, [&] { view = spec_.make(argument_); });
    if (!view) {
      openSmallPanel(lang("moduleError"));
      return giveUp();
    }
    view_ = *view;
    view->onLeft(*this, [this] { remove(); });
    const ModuleOptions& options = spec_.options;
    switch (options.form) {
      case Form::PopUp:
        showPanel(std::move(view), {.modal = options.modal});
        break;
      case Form::Scene:
        mainView().changeSceneView(std::move(view));
        if (!options.music.empty()) playBgSound(options.music);
        break;
      case Form::OverScene:
        mainView().coverScene(std::move(view));
        break;
      case Form::Free:
        mainView().topLayer.adopt(std::move(view));
        break;
    }
  }

  void left() override {
    for (const Ref<Node>& view : {loadingView_, view_})
      if (view) view->remove();
    if (isScene() && !spec_.options.music.empty()) stopBgSound();
    releasePictures();
    if (spec_.options.closed) spec_.options.closed();
  }

  // What another open module shows too, and what every screen needs, stays loaded.
  void releasePictures() {
    std::vector<std::string> kept;
    for (const char* group : {"base", "commonUI"})
      std::ranges::copy(resourcesOfGroup(group), std::back_inserter(kept));
    for (const Ref<Opening>& other : openings)
      if (other && other.get() != this) std::ranges::copy(other->pictures_, std::back_inserter(kept));
    std::erase_if(pictures_, [&](const std::string& name) { return std::ranges::count(kept, name) > 0; });
    release(pictures_);
  }

  const ModuleSpec& spec_;
  std::any argument_;
  std::vector<std::string> pictures_;
  Ref<Node> view_, loadingView_;
  Continue wayBack_;
  bool loading_ = false, waiting_ = false;
};

template <class Condition>
std::vector<Ref<Opening>> openingsThat(Condition condition) {
  std::vector<Ref<Opening>> found;
  std::erase_if(openings, [](const Ref<Opening>& opening) { return !opening; });
  std::copy_if(openings.begin(), openings.end(), std::back_inserter(found),
               [&](const Ref<Opening>& opening) { return condition(*opening); });
  return found;
}

Continue wayBack() {
  Continue way;
  for (const Ref<Opening>& scene : openingsThat([](const Opening& each) { return each.isScene(); }))
    way = scene->wayBack();
  return way;
}

auto named(std::string_view name) {
  return [name](const Opening& opening) { return opening.spec().name == name; };
}

void finish(const std::vector<Ref<Opening>>& those) {
  for (const Ref<Opening>& opening : those)
    if (opening) opening->remove();
}

Again whenOpen(const ModuleOptions& options) {
  if (options.again) return *options.again;
  if (options.form == Form::Scene) return Again::Replace;
  return options.form == Form::Free ? Again::Another : Again::Nothing;
}

}  // namespace

ModuleSpec::ModuleSpec(const char* name, ModuleOptions options, decltype(make) make, decltype(read) read)
    : name(name), options(std::move(options)), make(std::move(make)), read(std::move(read)) {
  specs()[this->name] = this;
}

void openModule(std::string_view name, std::any argument) {
  auto known = specs().find(name);
  if (known == specs().end()) return trace("no such module: " + std::string(name));
  const ModuleSpec& spec = *known->second;

  auto open = openingsThat(named(name));
  Again again = whenOpen(spec.options);
  if (!open.empty() && again == Again::Nothing) return;
  Continue back = wayBack();
  if (again == Again::Replace) finish(open);
  if (spec.options.form == Form::Scene)  // a new scene ends the one that is still opening
    finish(openingsThat([](const Opening& other) { return other.isScene() && !other.isShown(); }));

  Opening& opening = mainView().add<Opening>(spec, std::move(argument), std::move(back));
  openings.emplace_back(opening);
  opening.start();
}

void closeModule(std::string_view name) { finish(openingsThat(named(name))); }

bool isModuleOpen(std::string_view name) { return !openingsThat(named(name)).empty(); }

bool isModuleThere(std::string_view name) { return specs().contains(name); }

bool openByText(std::string_view name, std::string_view argument) {
  constexpr std::string_view START = "_START";
  if (name.ends_with(START)) name.remove_suffix(START.size());
  auto known = specs().find(name == "DIDONG" ? "DIGONG" : name);  // spelt so in the tables
  std::any value = known == specs().end() ? std::any() : known->second->read(argument);
  if (!value.has_value()) return false;
  openModule(known->first, std::move(value));
  return true;
}

void closeWaitingModules() {
  for (const Ref<Opening>& opening : openingsThat([](const Opening& each) { return each.waits(); }))
    if (opening) opening->giveUp();
}
