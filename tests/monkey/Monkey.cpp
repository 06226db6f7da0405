#include "tests/monkey/Monkey.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <iterator>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/Window.h"
#include "engine/controls/Label.h"
#include "engine/controls/TextInput.h"
#include "engine/platform/Network.h"
#include "game/campaign/ChallengeList.h"
#include "game/core/LoadingPace.h"
#include "game/escort/DeliveryModel.h"
#include "game/main/MainButtons.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/social/PlayerMenu.h"
#include "game/ui/Modules.h"
#include "game/ui/Opening.h"
#include "proto/connection.pb.h"
#include "tests/app/FarServer.h"
#include "tests/monkey/Appearance.h"
#include "tests/monkey/Belongings.h"
#include "tests/monkey/Diary.h"
#include "tools/tour/Finger.h"
#include "tools/tour/Tour.h"

namespace {

constexpr int A_SECOND = 60;                // steps
constexpr int IN_HELPER = 5;                // MainIconButtonInfo::position
constexpr milliseconds LORDS_ACT = 1100ms;  // at least once, if it is their time

// As its layout names it, or whatever it lies in: rows of a list and strongholds are one thing to him.
std::string nameOf(const Node& node) {
  const auto isNumber = [](std::string_view name) {
    return name.find_first_not_of("0123456789") == name.npos;
  };
  const Node* named = &node;
  while (isNumber(named->name()) && named->parent()) named = named->parent();
  return (named == &node ? "" : "something in ") + std::string(named->name());
}

// Behind the buttons that he sees, or has in the corner.
std::vector<std::string_view> roomsOffered() {
  std::vector<std::string_view> rooms;
  for (const MainIconButtonInfo& info : table<MainIconButtonInfo>()) {
    const Node* button = stage().find(info.btn);
    const bool isOffered = info.position == IN_HELPER ? isButtonOpen(info.btn) : button && button->visible();
    const std::string_view room = roomBehind(info.btn);
    if (isOffered && !room.empty()) rooms.push_back(room);
  }
  return rooms;
}

// Whether nobody has taken the place of a "%name%" or a "{0}".
bool hasGap(std::string_view text) {
  const auto isGap = [&](size_t at, char end, auto isOfName) {
    const size_t close = text.find(end, at + 1);
    return close != text.npos && close > at + 1 &&
           std::all_of(text.begin() + at + 1, text.begin() + close, isOfName);
  };
  for (size_t at = 0; at < text.size(); ++at)
    if ((text[at] == '%' && isGap(at, '%', isalpha)) || (text[at] == '{' && isGap(at, '}', isalnum)))
      return true;
  return false;
}

void checkWords(const Node& node) {
  if (!node.visible()) return;
  const auto* label = dynamic_cast<const Label*>(&node);
  if (label && hasGap(label->text())) throw std::runtime_error("a text has gaps: " + label->text());
  for (int i = 0; i < node.children(); ++i) checkWords(node.child(i));
}

// What is only in one of the two, a line each. Both are in order.
std::string difference(const char* some, const std::vector<std::string>& ofSome, const char* others,
                       const std::vector<std::string>& ofOthers) {
  std::string all;
  const auto tell = [&all](const auto& these, const auto& those, const char* when) {
    std::vector<std::string> left;
    std::ranges::set_difference(these, those, std::back_inserter(left));
    for (const std::string& each : left) all += when + each + "\n";
  };
  tell(ofSome, ofOthers, some);
  tell(ofOthers, ofSome, others);
  return all;
}

// What lies over all others; null where it can't be opened anew: a fight passes, and an award that he has
// taken would be given twice. What tells of something that has happened takes more than a number.
const Opening* latestRoom(std::string_view called = {}) {
  const Opening* latest = nullptr;
  const auto look = [&](const auto& self, const Node& node) -> void {
    const auto* opening = dynamic_cast<const Opening*>(&node);
    if (opening && opening->wasShown() && opening->view() &&
        (called.empty() || opening->spec().name == called)) {
      const Form form = opening->spec().options.form;
      if (form == Form::PopUp || form == Form::Scene) latest = opening;
    }
    for (int i = 0; i < node.children(); ++i) self(self, node.child(i));
  };
  look(look, stage());
  // Two go on by themselves, and nobody leaves the book while one of its stars is being lit.
  constexpr std::string_view OTHERS[] = {NETWORK_ISSUE.name, GONGFU_MATCH.name, BOOK.name};
  const bool isLasting =
      latest && latest->spec().read("1").has_value() && !std::ranges::count(OTHERS, latest->spec().name);
  return isLasting ? latest : nullptr;
}

}  // namespace

const std::vector<Monkey::Deed> Monkey::DEEDS = {{48, &Monkey::tapWhatAnswers},
                                                 {12, &Monkey::tapTheOther},
                                                 {6, &Monkey::leave},
                                                 {10, &Monkey::tapAnywhere},
                                                 {10, &Monkey::drag},
                                                 {4, &Monkey::useTwoFingers},
                                                 {4, &Monkey::type},
                                                 {2, &Monkey::pressBack},
                                                 {4, &Monkey::wait}};

const std::vector<Monkey::Deed> Monkey::MISHAPS = {
    {20, &Monkey::cutTheWire},   {15, &Monkey::holdAnswers}, {20, &Monkey::refuseSomething},
    {5, &Monkey::stopTheServer}, {15, &Monkey::readSlowly},  {15, &Monkey::turnTheScreen},
    {10, &Monkey::leaveTheApp}};

void Monkey::doOneOf(const std::vector<Deed>& deeds) {
  int drawn = below(100);
  for (const Deed& deed : deeds)
    if ((drawn -= deed.share) < 0) return (this->*deed.does)();
}

void Monkey::act() {
  constexpr int PEACE = 25;  // acts from one mishap to the next, about
  if (mishapLasts_-- == 0) mend();
  if (below(PEACE) == 0) {
    mend();
    doOneOf(MISHAPS);
  }
  if (model<Questions>().longestWait() && below(2))
    fret();
  else
    isHome() && below(3) == 0 ? goOut() : doOneOf(DEEDS);
  pass(below(3) ? A_SECOND / 4 : below(3));
  look();
}

void Monkey::enter() {
  tour_.waitFor("the login panel", [] { return Tour::find("btn_denglu") != nullptr; });
  if (std::filesystem::exists(PROJECT_ROOT "/server/prepared/" + player_ + ".json")) return comeHome();
  tour_.tap("btn_zhuce");
  write({"txt_account", "txt_password", "txt_repeat"});
  tour_.tap("btn_zhuce");
  tour_.waitFor("the servers", [] { return Tour::find("btn_jinru") != nullptr; });
  comeHome();
}

// Whoever is prepared has his name for a password as well.
void Monkey::write(std::initializer_list<const char*> fields) const {
  for (const char* field : fields) dynamic_cast<TextInput&>(Tour::the(field)).text(player_);
}

void Monkey::comeHome() {
  mend();
  diary_.note("goes home");
  if (Tour::find("btn_denglu")) write({"txt_account", "txt_password"});
  goHome(tour_);
}

// The server answers in turn: with this answer all others are there. A refusal was meant for something that
// he has long given up, and a line may break even now.
void Monkey::hearAll() {
  for (std::optional<Ending> ended; ended != Ending::Answered;) {
    if (ended == Ending::Lost) goHome(tour_);
    ended.reset();
    ask(stage(), ChallengeList(), [&](Ending how) { ended = how; });
    tour_.waitFor("the last answer", [&] { return ended.has_value(); });
  }
}

// Whatever went wrong on the way: what he believes to have is what the server tells him all anew.
void Monkey::checkBelongings() {
  std::this_thread::sleep_for(LORDS_ACT);
  hearAll();
  const auto before = belongings();
  diary_.note("logs in again");
  cut();
  tour_.waitFor("the lost connection", [] { return isOpen(NETWORK_ISSUE); });
  goHome(tour_);
  hearAll();
  const std::string wrong = difference("believed ", before, "told now ", belongings());
  if (!wrong.empty()) throw std::runtime_error("the server knows better:\n" + wrong);
}

void Monkey::turnAway() {
  constexpr int PATIENCE = 10;  // taps, until one of them asks for something
  turnedTo_ = "";
  if (isOpen(NETWORK_ISSUE) || !model<UserModel>().isLoginComplete) return act();
  const Opening* room = latestRoom();
  const std::string_view name = room ? room->spec().name : "";
  const std::any argument = room ? room->argument() : std::any();
  const bool isPanel = room && !room->isScene();
  for (int taps = 0; taps < PATIENCE && !model<Questions>().longestWait(); ++taps) {
    tapWhatAnswers();
    pass(below(A_SECOND / 2));
  }
  auto rooms = roomsOffered();
  std::erase_if(rooms, [](std::string_view offered) {  // he would stay there, with all that he has touched
    const Opening* open = latestRoom(offered);
    return open && open->isScene();
  });
  if (!isPanel && rooms.empty()) return;
  turnedTo_ = rooms.empty() || (isPanel && below(3)) ? name : oneOf(rooms);
  for (const std::string_view left : {name, turnedTo_})
    if (const Opening* open = latestRoom(left); open && !open->isScene()) closeModule(left);
  diary_.note("turns to " + std::string(turnedTo_));
  turnedTo_ == name ? openModule(name, argument) : void(openByText(turnedTo_));
  pass(below(A_SECOND));
}

void Monkey::lookAnew() {
  constexpr auto PANEL_SETTLES = 3s, SCENE_SETTLES = 10s;  // on the board game he walks as long
  mend();
  if (Tour::find("btn_denglu")) return;
  if (server_) std::this_thread::sleep_for(LORDS_ACT);
  const auto look = [&]() -> std::vector<std::string> {
    hearAll();
    const Opening* room = latestRoom();
    tour_.pass(room && room->isScene() ? SCENE_SETTLES : PANEL_SETTLES);
    room = latestRoom();
    if (!room || room->spec().name != turnedTo_) return {};
    const Unrolled lists(*room->view());
    tour_.pass(100ms);
    return appearance(*room->view());
  };
  const auto before = look();
  if (before.empty()) return;
  diary_.keep(window_.screenshot());
  const Opening& seen = *latestRoom();
  const std::any argument = seen.argument();
  Choices choices(*seen.view());
  diary_.note("opens " + std::string(turnedTo_) + " anew");
  if (!seen.isScene()) {
    closeModule(turnedTo_);
  } else if (seen.spec().options.again == Again::Nothing) {  // from elsewhere he would only come back
    open(HOME);
    look();
  }
  openModule(turnedTo_, argument);
  auto now = look();
  const std::string wrong = difference("before: ", before, "now: ", now);
  while (!now.empty() && now != before) {
    if (!choices.makeNext(*latestRoom()->view()))
      throw std::runtime_error(std::string(turnedTo_) + " shows something else when it is opened anew:\n" +
                               wrong);
    now = look();
  }
}

std::string Monkey::self() const {
  const UserVo& user = model<UserModel>().userVo;
  return std::to_string(user.userId) + " " + user.name;
}

// Who both ask are friends. Their carts set off together from now on, or they would hardly ever meet on the
// road.
void Monkey::meet(const std::string& another) {
  std::istringstream(another) >> otherId_ >> otherName_;
  send(friendRequest(FriendAction::Add, otherId_));
  sendDelivery(EscortAction::SetAutomatic, {"1"});
}

// To the other player, to a room that no button leads to, or to the one that he knows least.
void Monkey::goOut() {
  constexpr int SELDOM = 5;
  constexpr std::array HIDDEN = {SIGN, SEVEN_DAY_AWARD, ARMY_ADVISER_INFO};
  constexpr std::array MEETING_PLACES = {ARENA, DELIVERY, GOLDORE, HAILFELLOW};
  if (below(SELDOM) == 0) return goTo(oneOf(MEETING_PLACES).name);
  if (below(SELDOM) == 0) {
    diary_.note("turns to " + otherName_);
    return showPlayerMenu(stage(), otherId_, otherName_, {stage().width() / 2, stage().height() / 2});
  }
  if (below(2 * SELDOM) == 0) return goTo(oneOf(HIDDEN).name);
  const auto rooms = roomsOffered();
  if (!rooms.empty()) goTo(*std::ranges::min_element(rooms, {}, [&](auto room) { return modules_[room]; }));
}

void Monkey::goTo(std::string_view room) {
  if (!isRoomOpen(room)) return;
  diary_.note("goes to " + std::string(room));
  ++modules_[room];  // some are over at once
  openByText(room);
}

void Monkey::look() {
  constexpr int SELDOM = 10;  // to draw takes longer than all the rest
  for (const std::string_view module : moduleNames()) modules_[module] += isModuleOpen(module);
  if (below(SELDOM)) return;
  diary_.keep(window_.screenshot());
  checkWords(stage());
}

void Monkey::pass(int steps) {
  while (steps-- > 0) {
    if (!isHeld_ && !isLate_) hearAnswers();
    stage().step();
  }
}

void Monkey::touch(int finger, Phase phase, Point at) {
  stage().touch(finger, phase, at);
  pass(below(4));
}

// ---- What he does

Monkey::Place Monkey::anywhere() {
  const Point at{static_cast<float>(below(static_cast<int>(stage().width()))),
                 static_cast<float>(below(static_cast<int>(stage().height())))};
  const Node* there = stage().hit(at);
  return {at, there ? nameOf(*there) : "nothing"};
}

// What answers there, or is the next one to it.
Monkey::Place Monkey::nearest(Point of, size_t next) {
  std::vector<Node*> all = allInReach();
  const auto distance = [of](const Node* node) { return (node->bounds(stage()).center() - of).length(); };
  std::ranges::sort(all, {}, distance);
  if (all.size() <= next) return anywhere();
  return {all[next]->bounds(stage()).center(), nameOf(*all[next])};
}

// Of several the one that he knows least, or he would never leave the main screen.
Monkey::Place Monkey::whatAnswers() {
  constexpr int MOST = 4;
  const std::vector<Node*> all = allInReach();
  if (all.empty()) return anywhere();
  const Node* least = nullptr;
  for (int looks = 1 + below(MOST); looks > 0; --looks) {
    const Node* each = oneOf(all);
    if (!least || tapped_[nameOf(*each)] < tapped_[nameOf(*least)]) least = each;
  }
  ++tapped_[nameOf(*least)];
  return {least->bounds(stage()).center(), nameOf(*least)};
}

// Wherever he reads that name: whatever answers a tap beside it, be it a rival, a cart or a line of the chat.
void Monkey::tapTheOther() {
  std::vector<const Node*> names;
  const auto collect = [&](const auto& self, const Node& node) -> void {
    const auto* label = dynamic_cast<const Label*>(&node);
    if (label && label->text().find(otherName_) != std::string::npos && node.shown()) names.push_back(&node);
    for (int i = 0; i < node.children(); ++i) self(self, node.child(i));
  };
  collect(collect, stage());
  if (names.empty()) return tapWhatAnswers();
  tap({nearest(oneOf(names)->bounds(stage()).center(), 0).at, otherName_});
}

void Monkey::leave() {
  const Node* out = wayOut();
  out ? tap({out->bounds(stage()).center(), nameOf(*out)}) : tapWhatAnswers();
}

void Monkey::tapWhatAnswers() { tap(whatAnswers()); }
void Monkey::tapAnywhere() { tap(anywhere()); }

void Monkey::tap(const Place& place) {
  const int times = below(8) ? 1 : 2;
  diary_.note((times == 1 ? "taps " : "taps twice ") + place.name);
  for (int i = 0; i < times; ++i) {
    touch(0, Phase::Began, place.at);
    touch(0, Phase::Ended, place.at);
  }
  latest_ = place;
}

// Nothing happens, and he knows no patience.
void Monkey::fret() {
  switch (below(4)) {
    case 0:
      return leave();
    case 1:
      return tap(nearest(latest_.at, 1));
    default:
      return tap(latest_);
  }
}

void Monkey::drag() {
  constexpr int MOVES = 5;
  const Place from = somewhere(), to = somewhere();
  diary_.note("drags " + from.name + " to " + to.name);
  touch(0, Phase::Began, from.at);
  if (below(2)) pass(A_SECOND / 4);  // as one takes a thing out of a list
  for (int i = 1; i <= MOVES; ++i)
    touch(0, Phase::Moved, from.at + (to.at - from.at) * (static_cast<float>(i) / MOVES));
  touch(0, below(10) ? Phase::Ended : Phase::Cancelled, to.at);
}

void Monkey::useTwoFingers() {
  const Place one = somewhere(), other = somewhere();
  diary_.note("taps with two fingers " + one.name + " and " + other.name);
  touch(0, Phase::Began, one.at);
  touch(1, Phase::Began, other.at);
  const int first = below(2);
  for (const int finger : {first, 1 - first}) touch(finger, Phase::Ended, finger ? other.at : one.at);
}

void Monkey::type() {
  static const std::vector<std::string> WORDS = {"7", "99999999999999999999", "-1", "赵云", "a b<br>&c", "🐒",
                                                 "",  std::string(300, 'x')};
  static const std::vector<Key> KEYS = {Key::Enter, Key::Backspace, Key::Delete,
                                        Key::Tab,   Key::Left,      Key::End};
  Typist* typist = stage().typist();
  if (!typist) return tapWhatAnswers();
  const std::string& word = oneOf(WORDS);
  diary_.note("types " + word);
  below(4) ? typist->typed(word) : typist->composing(word, 0);
  pass(1);
  stage().key({.key = oneOf(KEYS)});
}

void Monkey::pressBack() {
  diary_.note("presses the back key");
  stage().key({.key = Key::Back});
}

void Monkey::wait() {
  diary_.note("waits");
  pass(A_SECOND * (1 + below(8)));
}

// ---- What happens to him

void Monkey::cut() { server_ ? server_->game.cut() : model<GameSocket>().lose("the wire is cut"); }

void Monkey::cutTheWire() {
  diary_.note("the wire is cut");
  cut();
  hearWhile([] { return !isOpen(NETWORK_ISSUE); });
}

void Monkey::holdAnswers() {
  if (!server_) return cutTheWire();
  diary_.note("nothing comes through");
  server_->game.hold(isHeld_ = true);
  lasts([this] { server_->game.hold(isHeld_ = false); });
}

// Whoever asks something then takes it for his answer.
void Monkey::refuseSomething() {
  constexpr int REFUSALS = 60;
  msg::ErrorResMsg refusal;
  refusal.set_errorcode(below(REFUSALS));
  diary_.note("is refused by " + std::to_string(refusal.errorcode()));
  handle(refusal);
  model<Questions>().hear(&refusal, model<GameSocket>().latest());
}

void Monkey::stopTheServer() {
  if (!server_) return cutTheWire();
  diary_.note("the server stops");
  server_->stop();
  hearWhile([] { return !isOpen(NETWORK_ISSUE); });
  lasts([this] { server_->start(); });
}

void Monkey::readSlowly() {
  diary_.note("no file can be read");
  paceLoading(0ms);
  lasts([] { paceLoading(IN_ONE_STEP); });
}

void Monkey::turnTheScreen() {
  const int width = 600 + below(1400), height = 400 + below(800);
  diary_.note("the screen has " + std::to_string(width) + " × " + std::to_string(height) + " points");
  stage().screen(width, height);
}

void Monkey::leaveTheApp() {
  diary_.note("another app lies over the game");
  stage().background(true);
  pass(below(10 * A_SECOND));
  stage().background(false);
}

void Monkey::lasts(std::function<void()> mended) {
  constexpr int LONGEST = 15;  // acts
  mishapLasts_ = 1 + below(LONGEST);
  mended_ = std::move(mended);
}

void Monkey::mend() {
  if (const auto mended = std::exchange(mended_, nullptr)) mended();
}
