#include "game/app/FrontDoor.h"

#include "game/app/Backdrop.h"
#include "game/app/LoginView.h"
#include "game/app/ServerListView.h"
#include "game/content/Tables.h"
#include "game/core/PlatformRun.h"
#include "game/core/Resources.h"
#include "game/core/TessarConfig.h"
#include "game/player/UserModel.h"
#include "game/ui/Loading.h"
#include "game/ui/MobileTheme.h"
#include "game/ui/Modules.h"

namespace {

constexpr int HOME_BUTTON = 9;  // the main screen's way into the city

bool isNewPlayer() { return model<UserModel>().userVo.sex.empty(); }

bool isCityOpen() {
  const auto& open = model<UserModel>().userVo.openMainIconButtonIds;
  return std::find(open.begin(), open.end(), HOME_BUTTON) != open.end();
}

}  // namespace

FrontDoor::FrontDoor() {
  addBackdrop(*this, "denglu.jpg");
  std::vector<std::string> needed = resourcesOfGroup("login");
  loadQuietly(*this, needed, [this](bool complete) {
    if (complete) showLogin();  // otherwise the player has been told
  });
}

void FrontDoor::showLogin() {
  platformRun().platformLogin([this](const PlatformUser* user) {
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
  show<ServerListView>(account, [this](const Ticket& ticket) { enter(ticket); });
}

void FrontDoor::enter(const Ticket& ticket) {
  ticket_ = ticket;
  tessarConfig().loginName = ticket.loginName;
  loading_ = show<EntryView>();
  loadConfig();
}

void FrontDoor::loadConfig() { loadGroups({"config"}, 0, 0.2f, &FrontDoor::loadBase); }

void FrontDoor::loadBase() { loadGroups({"base"}, 0.2f, 0.5f, &FrontDoor::startGame); }

void FrontDoor::startGame() {
  useMobileTheme();
  if (std::string faults = checkTables(); !faults.empty()) return fail(faults);
  on<UserLoginDataOk>([this](auto&) {
    if (model<UserModel>().logins == 1) loadFirstScreen();
  });
  logIn(ticket_);
}

void FrontDoor::loadFirstScreen() {
  loadGroups({"commonUI", isNewPlayer() ? "selectRoleUI" : "homeUI"}, 0.6f, 1, &FrontDoor::openFirstScreen);
}

void FrontDoor::openFirstScreen() {
  if (isNewPlayer()) {
    open(SELECT_ROLE);
  } else if (isCityOpen()) {
    open(HOME);
  } else {
    open(STORYLINE, model<UserModel>().userStorylineVo.storylineMapId);
  }
  after(2s, [this] { remove(); });
}

void FrontDoor::loadGroups(const std::vector<std::string>& groups, float from, float to,
                           void (FrontDoor::*next)()) {
  std::vector<std::string> names;
  for (const std::string& group : groups)
    for (std::string& name : resourcesOfGroup(group)) names.push_back(std::move(name));
  loading_->progress(from);
  loading_->onFrame(
      [this, names, from, to] { loading_->progress(from + (to - from) * loadProgress(names)); });
  loadQuietly(*loading_, names, [this, to, next](bool complete) {
    if (!complete) return fail("有文件无法读取，请重新安装游戏。");
    loading_->progress(to);
    (this->*next)();
  });
}

void FrontDoor::fail(const std::string& why) {
  if (!loading_) loading_ = show<EntryView>();
  loading_->fail(why);
}
