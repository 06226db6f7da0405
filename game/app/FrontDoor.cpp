/*
 * Leads the player from the first pictures to the first scene: table check, login, server list,
 * loading, game login. Each step is started by the callback of the one before, and show() removes
 * the last screen when it adds the next. When the first screen's files are there, enterGame()
 * opens the module that suits the player, and giveWay() waits for its scene, fades this node out
 * and removes it. Files that can't be loaded end the way in fail().
 */
#include "game/app/FrontDoor.h"

#include "engine/platform/Log.h"
#include "game/app/LoginView.h"
#include "game/app/ServerListView.h"
#include "game/core/PlatformRun.h"
#include "game/core/Resources.h"
#include "game/core/Sounds.h"
#include "game/player/ArmyTold.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/Loading.h"
#include "game/ui/MainView.h"
#include "game/ui/MobileTheme.h"
#include "game/ui/Modules.h"
#include "game/welfare/GiftModel.h"

namespace {

constexpr int HOME_BUTTON = 9;  // the main screen's way into the city
constexpr auto UNREADABLE = "有文件无法读取，请重新安装游戏。";

bool isNewPlayer() { return user().sex.empty(); }

bool isCityOpen() {
  const auto& open = user().openMainIconButtonIds;
  return std::find(open.begin(), open.end(), HOME_BUTTON) != open.end();
}

}  // namespace

FrontDoor::FrontDoor() : tableFaults_(std::async(std::launch::async, checkTables)) {
  addBackdrop(*this, "denglu.jpg");
  playBgSound("denglu");
  std::vector<std::string> files{pack("UIResLogin")};
  for (const char* screen : {"UILogin", "UIServerList", "UIServerRow", "UILoading"})
    files.push_back(layout(screen));
  // The tables are asked first, so that their faults are traced even when a picture is missing
  // too.
  loadQuietly(*this, files,
              [this](bool complete) { areTablesThere() && complete ? showLogin() : fail(UNREADABLE); });
}

// Nobody should make an account for a game that can't begin. Whatever else the tables lack, it goes on.
bool FrontDoor::areTablesThere() {
  // Waits if the check still runs. A future gives its result once, so this may be called only
  // once.
  const TableFaults faults = tableFaults_.get();
  for (const std::string& each : {faults.missing, faults.others})
    if (!each.empty()) trace(each);
  return faults.missing.empty();
}

void FrontDoor::showLogin() {
  platformRun().platformLogin([this](const PlatformUser* user) {
    // Without a user from the platform, the player logs in at our own panel. Otherwise the
    // platform's name and token are exchanged for an account.
    if (!user) {
      show<LoginView>([this](const LoggedIn& account) { chooseServer(account); });
      return;
    }
    logInDevice(*this, user->name, user->token, [this](const AccountReply<LoggedIn>& reply) {
      reply ? chooseServer(reply.good) : fail(reply.failure);
    });
  });
}

void FrontDoor::chooseServer(const LoggedIn& account) {
  auto otherAccount = [this] {
    // Before showLogin(), or the new panel could log straight into the account he wants to leave.
    forgetLogin();
    showLogin();
  };
  show<ServerListView>(
      account, [this](const Ticket& ticket) { enter(ticket); }, otherAccount);
}

void FrontDoor::enter(const Ticket& ticket) {
  // Kept, because startGame() needs it only after the base group is loaded.
  ticket_ = ticket;
  loading_ = show<EntryView>();
  // The first half of the bar. The next share begins at 0.6, so the bar stands at 0.5 until the
  // game login is answered.
  loadGroups({"base"}, 0, 0.5f, &FrontDoor::startGame);
}

void FrontDoor::startGame() {
  useMobileTheme();
  // Listens before logIn() is called, so the answer can't be missed. Any login but the first is
  // ignored here, or the loading would begin once more.
  on<UserLoginDataOk>([this](auto&) {
    if (model<UserModel>().logins == 1) loadFirstScreen();
  });
  logIn(ticket_);
}

void FrontDoor::loadFirstScreen() {
  loadGroups({"commonUI", isNewPlayer() ? "selectRoleUI" : "homeUI"}, 0.6f, 1, &FrontDoor::openFirstScreen);
}

void FrontDoor::openFirstScreen() { play(*this, enterGame()); }

// Not before the player has heard what he has: a screen would show, and save, that he has nothing.
Sequence FrontDoor::enterGame() {
  while (!isArmyTold()) co_await heard<ArmyTold>();
  stopBgSound();
  if (isNewPlayer())
    open(SELECT_ROLE);
  else if (!isCityOpen())
    open(STORYLINE, model<UserModel>().userStorylineVo.storylineMapId);
  if (!isOpen(SELECT_ROLE) && !isOpen(STORYLINE)) open(HOME);  // a campaign may also have no map
  co_await giveWay();
}

Sequence FrontDoor::giveWay() {
  const auto standsThere = [](const Node* screen) { return screen && screen->children(); };
  while (!standsThere(mainView().sceneView())) {
    // With none of the three open, nothing will fill the scene any more, and the loop would never
    // end.
    if (!isOpen(SELECT_ROLE) && !isOpen(HOME) && !isOpen(STORYLINE)) co_return fail(UNREADABLE);
    // Lets the game go on between two looks; the scene could not load while this loop held the
    // thread.
    co_await pause(0ms);
  }
  // While it fades, this node no longer takes the taps.
  touchable(false);
  co_await over(tween(*this, 500ms).alpha(0));
  // All else that has happened waits behind its mark.
  if (isOpen(HOME) && model<GiftModel>().isReward()) open(BACK_GIFT);
  remove();
}

void FrontDoor::loadGroups(const std::vector<std::string>& groups, float from, float to,
                           void (FrontDoor::*next)()) {
  std::vector<std::string> names;
  for (const std::string& group : groups)
    std::ranges::copy(resourcesOfGroup(group), std::back_inserter(names));
  // The bar follows the same names that are loaded below, so its share is full when they are done.
  loading_->follow(names, from, to);
  loadQuietly(*loading_, names,
              [this, next](bool complete) { complete ? (this->*next)() : fail(UNREADABLE); });
}

// In plain words: the files for anything else may be the ones that are missing.
void FrontDoor::fail(const std::string& why) {
  trace(why);
  // show() also takes away the login panel, list or bar that stood there, so the words stand
  // alone.
  Label& words =
      show<Label>("游戏无法开始\n" + why, TextStyle{.size = 18, .color = 0xFFF2D0, .lineSpacing = 8});
  words.name("lb_failure");
  words.outline(0x2E1008, 2);
  words.align(Align::Center);
  words.width(600);
  words.wrap();
  words.position(100, 190);
  anchor(words, Anchor::Center);
}
