/*
 * Plays the game from inside by putting touches on the stage and stepping it, and keeps
 * screenshots on the way. Parts enter themselves in a list when they are constructed; walkAll()
 * picks from it by file name and runs them by order. Game time moves through step(), which first
 * hears the network; pass() counts such steps, while waitFor() polls in real time and throws when
 * it has waited too long. picture() hands its files to other threads, so finish() has to come
 * last: it waits for them and brings up their errors.
 */
#include "tools/tour/Tour.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>
#include <thread>

#include "engine/controls/TextInput.h"
#include "engine/platform/Network.h"
#include "engine/platform/StepTime.h"
#include "engine/scene/Stage.h"
#include "game/app/StartUp.h"
#include "game/core/LoadingPace.h"
#include "game/core/Resources.h"
#include "game/main/SystemNews.h"
#include "game/net/Login.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"

namespace {

// The gestures below share this one pointer, so each must lift it before another begins.
constexpr int FINGER = 0;

// Parts are constructed before main() in several source files, in no fixed order between them. A
// static inside the function exists from the first call on, whichever part comes first.
std::vector<const TourPart*>& parts() {
  static std::vector<const TourPart*> all;
  return all;
}

constexpr auto REAL = milliseconds(static_cast<int>(STEP_MS));  // how long a step takes a player
constexpr double JUST_ASKED = 5 * STEP_MS;

// Compares every tenth pixel each way with the top left one; a single difference on that grid is
// enough.
bool isBlank(const Screenshot& shot) {
  for (int y = 0; y < shot.height; y += 10)
    for (int x = 0; x < shot.width; x += 10)
      if (shot.color(x, y) != shot.color(0, 0)) return false;
  return true;
}

}  // namespace

std::function<bool()> there(std::string_view element) {
  return [element] { return Tour::find(element) != nullptr; };
}

Point middleOf(std::string_view element) { return Tour::the(element).bounds(stage()).center(); }

// The stage is not stepped here, so no game time passes. The half second is real time and caps the
// wait even if the condition goes on holding.
void hearWhile(const std::function<bool()>& goesOn) {
  const auto enough = std::chrono::steady_clock::now() + 500ms;
  while (goesOn() && std::chrono::steady_clock::now() < enough) {
    std::this_thread::sleep_for(50us);
    deliverNetwork();
  }
}

void hearAnswers() {
  // With no question open, value_or() yields JUST_ASKED, which is not less than itself, and the
  // wait ends at once. A question that has already waited longer does not hold up the step either.
  hearWhile([] { return model<Questions>().longestWait().value_or(JUST_ASKED) < JUST_ASKED; });
}

void show(Tour& tour, std::string_view button, std::string_view picture) {
  tour.tap(button);
  tour.pass(700ms);
  tour.picture(picture);
}

// The default for place is evaluated where the part is defined, so file names that source file and
// not this one.
TourPart::TourPart(int order, std::function<void(Tour&)> walk, std::source_location place)
    : order(order), walk(std::move(walk)), file(place.file_name()) {
  // The list keeps the address, so a part has to stay where it was constructed until the walk is
  // over.
  parts().push_back(this);
}

void walkAll(Tour& tour, const std::string& only) {
  std::vector<const TourPart*> chosen;
  std::ranges::copy_if(parts(), std::back_inserter(chosen), [&only](const TourPart* part) {
    // The slash put in front lets a search be tied to the beginning of a name: "/Ti" finds
    // Tips.cpp, "ips" finds it too, but "/ips" does not. An empty text finds every part.
    return ("/" + std::filesystem::path(part->file).filename().string()).find(only) != std::string::npos;
  });
  if (chosen.empty()) throw std::runtime_error("no part of the tour stands in a file called " + only);
  // Stable, so parts of equal order keep the order in which they were entered, within one file
  // from top to bottom.
  std::ranges::stable_sort(chosen, {}, &TourPart::order);
  for (const TourPart* part : chosen) part->walk(tour);
}

Tour::Tour(Window& window, std::filesystem::path folder) : window_(window), folder_(std::move(folder)) {
  paceLoading(IN_ONE_STEP);
}

Tour::~Tour() { paceLoading(); }

// For a server that stays silent the game waits as long as any player's.
void Tour::step() {
  hearAnswers();
  // An empty optional compares as less than any number, so without an open question there is no
  // sleep and the game runs as fast as it can.
  if (isLoggingIn() || model<Questions>().longestWait() > JUST_ASKED) std::this_thread::sleep_for(REAL);
  stage().step();
}

// Rounds to the nearest whole step; less than half a step runs none.
void Tour::pass(milliseconds time) {
  for (int steps = static_cast<int>(static_cast<double>(time.count()) / STEP_MS + 0.5); steps > 0; --steps)
    step();
}

// pass() alone hardly takes real time when no question is open. The short sleeps between its ten
// portions of 50 ms give the server a chance to be heard.
void Tour::breathe() {
  constexpr int MOMENTS = 10;
  for (int i = 0; i < MOMENTS; ++i) {
    pass(500ms / MOMENTS);
    std::this_thread::sleep_for(1ms);
  }
}

void Tour::waitFor(std::string_view what, const std::function<bool()>& condition) {
  constexpr int ENOUGH = 10 * 60;
  // The condition is tried before anything runs, so one that is already true costs no step. Each
  // round sleeps for itself and steps the stage directly, as step() might sleep a second time.
  for (int steps = 0; !condition(); ++steps) {
    if (steps == ENOUGH) throw std::runtime_error("waited in vain for " + std::string(what));
    hearAnswers();
    std::this_thread::sleep_for(REAL);
    stage().step();
  }
}

void Tour::load(const std::vector<std::string>& names) {
  // Empty until the callback has come; an empty list inside it means that all was loaded.
  std::optional<std::vector<std::string>> missing;
  ::load(stage(), names, [&](const std::vector<std::string>& lost) { missing = lost; });
  waitFor("what it shows", [&] { return missing.has_value(); });
  if (!missing->empty()) throw std::runtime_error("cannot load " + missing->front());
}

void Tour::leaveGame() {
  if (!find("btn_denglu")) returnToLogin();
  waitFor("the login panel", there("btn_denglu"));
  pass(300ms);
  removeAlert();  // which says why he is back there
  pass(100ms);
}

void Tour::playAs(const std::string& player) {
  leaveGame();
  for (const char* field : {"txt_account", "txt_password"}) dynamic_cast<TextInput&>(the(field)).text(player);
  tap("btn_denglu");
  waitFor("the servers", there("btn_jinru"));
  tap("btn_jinru");
  // Either screen may come first after login, so both count as having arrived.
  waitFor("the game of " + player, [] { return isOpen(HOME) || isOpen(STORYLINE); });
  pass(2s);
  model<SystemNewsModel>().waiting.clear();  // it would scroll across whatever the pictures show
  pass(1s);                                  // until the front door has gone
}

void Tour::comeAs(const std::string& player) {
  playAs(player);
  pass(50s);
}

void Tour::goOnAs(const std::string& player) {
  if (!model<UserModel>().logins) playAs(player);
}

void Tour::visit(const Module<>& module, std::string_view sign, std::string_view picture) {
  open(module);
  waitFor(picture, there(sign));
  pass(1s);
  this->picture(picture);
}

void Tour::leave(std::string_view module, std::string_view closeButton) {
  tap(closeButton);
  waitFor("the screen below", [module] { return !isModuleOpen(module); });
}

// The system layer lies above the stage and is searched first: a button in it is found before one
// of the same name on the screen below.
Node* Tour::find(std::string_view element) {
  Node* above = stage().system().find(element);
  return above ? above : stage().find(element);
}

Node& Tour::the(std::string_view element) {
  return stage().system().find(element) ? the(element, stage().system()) : the(element, stage());
}

Node& Tour::the(std::string_view element, const Node& within) {
  if (Node* node = within.find(element)) return *node;
  throw std::runtime_error("there is no " + std::string(element));
}

void Tour::tap(std::string_view element) { tap(the(element)); }

void Tour::tap(Node& node) { tapAt(node.bounds(stage()).center()); }

// Three steps follow the press and three the release, so a tap takes six steps and the node sees
// both phases apart.
void Tour::tapAt(Point at) {
  for (const Phase phase : {Phase::Began, Phase::Ended}) {
    stage().touch(FINGER, phase, at);
    for (int steps = 3; steps > 0; --steps) step();
  }
}

void Tour::drag(Point from, Point to, milliseconds time) {
  stage().touch(FINGER, Phase::Began, from);
  // At least one move is made, even for no time at all. With four steps the finger stands at 1/4,
  // 2/4, 3/4 and then exactly at the goal before it is lifted.
  int steps = std::max(1, static_cast<int>(static_cast<double>(time.count()) / STEP_MS));
  for (int i = 1; i <= steps; ++i) {
    stage().touch(FINGER, Phase::Moved,
                  from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    step();
  }
  stage().touch(FINGER, Phase::Ended, to);
  step();
}

void Tour::hold(Point at, std::string_view picture) {
  stage().touch(FINGER, Phase::Began, at);
  pass(100ms);
  this->picture(picture);
  stage().touch(FINGER, Phase::Ended, at);
  pass(100ms);
}

void Tour::carry(Point from, Point over, std::string_view picture) {
  constexpr Point NOWHERE{600, 20};
  stage().touch(FINGER, Phase::Began, from);
  pass(200ms);
  // A first move by one pixel starts the drag near its origin; the second goes straight to the
  // goal.
  for (const Point at : {from + Point{1, 0}, over}) {
    stage().touch(FINGER, Phase::Moved, at);
    pass(50ms);
  }
  this->picture(picture);
  stage().touch(FINGER, Phase::Ended, NOWHERE);
  pass(100ms);
}

void Tour::type(std::string_view text) {
  Typist* typist = stage().typist();
  if (!typist) throw std::runtime_error("nothing takes what is typed");
  typist->typed(std::string(text));
  step();
}

void Tour::picture(std::string_view name) {
  // Lets the latest changes reach the screen before it is captured.
  step();
  steps_.emplace(takeLongestStep(), name);
  std::filesystem::create_directories(folder_);
  std::filesystem::path file = folder_ / (std::string(name) + ".png");
  Screenshot shot = window_.screenshot();
  if (isBlank(shot)) throw std::runtime_error("the picture " + std::string(name) + " is blank");
  constexpr size_t AT_ONCE = 8;
  // The future has to be kept: dropping one that came from std::async would wait for the writing
  // right here.
  writing_.push_back(std::async(std::launch::async, [shot = std::move(shot), file] {
    if (!shot.write(file)) throw std::runtime_error("cannot write " + file.string());
  }));
  // With more than eight under way the oldest is waited for, which bounds the screenshots held in
  // memory. get() also throws here if that one could not be written.
  for (; writing_.size() > AT_ONCE; writing_.pop_front()) writing_.front().get();
  station(name);
}

void Tour::look() { window_.draw(); }

void Tour::finish() {
  // Leaving this to the destructors of the futures would still wait for the files, but lose the
  // errors.
  for (; !writing_.empty(); writing_.pop_front()) writing_.front().get();
  if (steps_.empty()) return;
  constexpr int ENOUGH = 10;
  std::puts("The slowest steps, in milliseconds of work:");
  // The map is sorted with the greatest time first, so the first ten entries are the slowest.
  for (int told = 0; const auto& [time, picture] : steps_)
    if (told++ < ENOUGH) std::printf("%5.1f before %s\n", time, picture.c_str());
}
