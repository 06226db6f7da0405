/*
 * Opens and closes modules by name. Each ModuleSpec enters itself in a registry when it is
 * constructed; openModule finds it there, lets its takes refuse the argument, and passes it to the
 * single runner, whose children are the openings. ModuleRunner::open settles what becomes of those
 * already there. When one leaves, cleanUpAfter releases pictures, calls what the spec states for
 * closing, starts a waiting one and emits ModuleClosed. When no scene is left, the runner goes
 * back along the trail of earlier ones.
 */
#include <map>

#include "engine/platform/Log.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "game/ui/Opening.h"
#include "game/ui/SmallPanel.h"

namespace {

// A static inside the function exists from the first call on, so specs that are globals in other
// files can register in whatever order they are constructed.
std::map<std::string_view, const ModuleSpec*>& specs() {
  static std::map<std::string_view, const ModuleSpec*> all;
  return all;
}

using Openings = std::vector<Ref<Opening>>;

// Holds all that is open or opening, and knows the way back from a scene.
class ModuleRunner : public Node {
 public:
  // The default is evaluated at each call; openInstead passes an older wish to keep a place in the
  // order.
  void open(const ModuleSpec& spec, std::any argument, int wish = newWish());

 private:
  void cleanUpAfter(const Opening& opening);
  void releasePicturesOf(const Opening& opening) const;
  void openNext(const ModuleSpec& spec);
  void sceneEnded(const Opening& scene);
  void leadBack(const std::string& word);

  struct Start {
    const ModuleSpec* spec;
    std::any argument;
  };
  static Start startOf(const Opening& opening) { return {&opening.spec(), opening.argument()}; }

  std::vector<Start> trail_;    // the scenes that the player came through, the latest last, each once
  Ref<Opening> wayBack_;        // the latest that leads back; until it shows it may be left for another
  std::vector<Start> waiting_;  // for another one of their kind to close
};

Ref<ModuleRunner> runner;  // there since the first module was opened

// Collects Refs, since callers close openings while they go through the list. The cast relies on
// the runner having no children but Openings.
template <class Condition>
Openings openingsThat(Condition condition) {
  Openings found;
  for (int i = 0; runner && i < runner->children(); ++i)
    if (auto& opening = static_cast<Opening&>(runner->child(i)); opening.onStage() && condition(opening))
      found.emplace_back(opening);
  return found;
}

bool isScene(const Opening& opening) { return opening.isScene(); }
bool isUnfinishedScene(const Opening& opening) { return opening.isScene() && !opening.wasShown(); }

auto named(std::string_view name) {
  return [name](const Opening& opening) { return opening.spec().name == name; };
}

void finish(const Openings& those) {
  for (const Ref<Opening>& opening : those)
    if (opening) opening->remove();
}

// A stated choice wins over the form's rule. PopUp and OverScene end at Nothing, which open()
// answers by bringing the first one to the front.
Again whenOpen(const ModuleOptions& options) {
  if (options.again) return *options.again;
  if (options.form == Form::Scene) return Again::Replace;
  return options.form == Form::Free ? Again::Another : Again::Nothing;
}

void ModuleRunner::open(const ModuleSpec& spec, std::any argument, int wish) {
  // Both lists are taken before the new opening is added, so that finishing them can't end the new
  // one too.
  Openings same = openingsThat(named(spec.name)), unfinished = openingsThat(isUnfinishedScene);
  Again again = whenOpen(spec.options);
  if (!same.empty() && again == Again::Nothing) {
    if (same.front()->isScene() && same.front()->wasShown()) finish(unfinished);  // he stays
    return same.front()->bringToFront();
  }
  if (!same.empty() && again == Again::Next) return waiting_.push_back({&spec, std::move(argument)});

  Opening& opening = add<Opening>(spec, std::move(argument), wish);
  // Must be set before anything below can end the opening, or its cleaning up would be missed.
  opening.onLeft(*this, [this, &opening] { cleanUpAfter(opening); });
  if (again == Again::Replace) finish(same);
  if (opening.isScene()) {  // it ends the one that is still opening
    // leadBack has taken this scene off the trail already, and sceneEnded adds none that never
    // showed. If the way back to A is cut off by opening B, A is put back here, or it would be
    // lost.
    if (wayBack_ && std::ranges::count(unfinished, wayBack_.get(), &Ref<Opening>::get))
      trail_.push_back(startOf(*wayBack_));
    finish(unfinished);
  }
  // Finishing the others runs their closing functions, which may have opened another scene and so
  // ended this one.
  if (!opening.ended()) opening.start();
}

void ModuleRunner::cleanUpAfter(const Opening& opening) {
  releasePicturesOf(opening);
  const ModuleOptions& options = opening.spec().options;
  // With unseen stated, closed is not called for a view that never showed. Without it, closed
  // still runs if the view was made or the module entersAgain.
  if (!opening.wasShown() && options.unseen) {
    if (onStage()) options.unseen();
  } else if ((opening.wasMade() || options.entersAgain) && options.closed) {
    options.closed();
  }
  if (opening.isScene()) sceneEnded(opening);
  if (options.form == Form::OverScene)  // which may have had music of its own
    for (const Ref<Opening>& scene : openingsThat(isScene)) scene->playMusic();
  if (onStage()) openNext(opening.spec());
  // Comes after openNext, so a waiting start of the same name may be open by now, and untilClosed
  // then goes on waiting.
  emit(ModuleClosed{opening.spec().name});
}

// What another open module shows too, and what every screen needs, stays loaded.
void ModuleRunner::releasePicturesOf(const Opening& opening) const {
  std::vector<std::string> kept, gone = opening.pictures();
  for (const char* group : {"base", "commonUI"})
    std::ranges::copy(resourcesOfGroup(group), std::back_inserter(kept));
  for (const Ref<Opening>& other : openingsThat([](auto&) { return true; }))
    std::ranges::copy(other->pictures(), std::back_inserter(kept));
  std::erase_if(gone, [&](const std::string& name) { return std::ranges::count(kept, name) > 0; });
  release(gone);
}

// Takes the earliest start that waits for this spec, one for each that closes.
void ModuleRunner::openNext(const ModuleSpec& spec) {
  const auto next = std::ranges::find(waiting_, &spec, &Start::spec);
  if (next == waiting_.end()) return;
  // The entry is moved out and erased first: open() may add to waiting_, which would make the
  // iterator invalid.
  std::any argument = std::move(next->argument);
  waiting_.erase(next);
  open(spec, std::move(argument));
}

void ModuleRunner::sceneEnded(const Opening& scene) {
  if (openingsThat(isScene).empty()) {
    // In the next frame: whoever closes a scene may be about to open another one.
    return nextFrame([this, word = scene.waits() ? lang("moduleError") : ""] { leadBack(word); });
  }
  if (!scene.wasShown()) return;
  // Keeps each scene once, at its latest place: with A and B on the trail, the end of A leaves B,
  // A.
  std::erase_if(trail_, [&](const Start& start) { return start.spec == &scene.spec(); });
  trail_.push_back(startOf(scene));
}

// Nobody is left on an empty stage.
void ModuleRunner::leadBack(const std::string& word) {
  // A scene opened since the last one ended makes the way back needless.
  if (!openingsThat(isScene).empty()) return;
  if (!word.empty()) openSmallPanel(word);
  if (trail_.empty()) return;
  // Taken off before open(), which may itself add to the trail.
  Start last = std::move(trail_.back());
  trail_.pop_back();
  open(*last.spec, std::move(last.argument));
  // open() returns nothing and the scene may have ended at once, so the stage is asked which one
  // came.
  const Openings scenes = openingsThat(isScene);
  if (!scenes.empty()) wayBack_ = scenes.front();
}

}  // namespace

ModuleSpec::ModuleSpec(const char* name, ModuleOptions options, decltype(make) make, decltype(read) read)
    : name(name), options(std::move(options)), make(std::move(make)), read(std::move(read)) {
  // Keeps the address of this object, which is why a spec can't be copied. module() constructs its
  // result in place, so the address is the final one.
  specs()[this->name] = this;
}

void openModule(std::string_view name, std::any argument) {
  auto known = specs().find(name);
  if (known == specs().end()) return trace("no such module: " + std::string(name));
  if (const auto& takes = known->second->options.takes; takes && !takes(argument)) return;
  if (!runner) runner = mainView().add<ModuleRunner>();
  runner->open(*known->second, std::move(argument));
}

// The new opening takes over the wish of the one that is, or shows, the given node; if none does,
// it gets a new one. An unregistered name throws here, unlike in openModule.
void openInstead(const Owner& opening, const Module<>& other) {
  const auto& node = dynamic_cast<const Node&>(opening);
  const Openings its = openingsThat([&node](auto& each) { return &each == &node || each.shows(node); });
  runner->open(*specs().at(other.name), None(), its.empty() ? newWish() : its.front()->wish());
}

void closeModule(std::string_view name) { finish(openingsThat(named(name))); }

bool isModuleOpen(std::string_view name) { return !openingsThat(named(name)).empty(); }

void enterAgain() {
  for (const Ref<Opening>& room :
       openingsThat([](auto& opening) { return opening.spec().options.entersAgain; }))
    if (room) guarded("module", [&] { room->enterAgain(); });
}

// ModuleClosed comes for other modules too, so the name is tested again each time. The coroutine
// keeps only a view: the text must outlive it.
Sequence untilClosed(std::string_view module) {
  while (isModuleOpen(module)) co_await heard<ModuleClosed>();
}

std::vector<std::string_view> moduleNames() {
  std::vector<std::string_view> names;
  for (const auto& [name, spec] : specs()) names.push_back(name);
  return names;
}

bool openByText(std::string_view name, std::string_view argument) {
  constexpr std::string_view START = "_START";
  if (name.ends_with(START)) name.remove_suffix(START.size());
  auto known = specs().find(name == "DIDONG" ? "DIGONG" : name);  // spelt so in the tables
  std::any value = known == specs().end() ? std::any() : known->second->read(argument);
  // "STORYLINE_START" with "301" finds STORYLINE and reads the int 301; with "abc" the value stays
  // empty. An unknown name ends here too, before known is used. True doesn't mean opened: takes
  // may still refuse.
  if (!value.has_value()) return false;
  openModule(known->first, std::move(value));
  return true;
}
