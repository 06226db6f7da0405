/*
 * Connects to the game server with the stored ticket and logs the player in. Connected leads
 * straight to the login message or, behind a gateway, to a greeting first; the PxgResMsg that
 * answers it then sends the login. The ticket stays in the model, so logInAgain() relies on an
 * earlier logIn().
 */
#include "game/net/Login.h"

#include "engine/platform/Log.h"
#include "engine/scene/Stage.h"
#include "game/core/Countdowns.h"
#include "game/core/PageBridge.h"
#include "game/core/TessarConfig.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "proto/Ask.h"

namespace {

constexpr auto PLATFORM_CHECK = "kivLoginCheck";
// Ten ticks make a second: 25200 / 10 = 2520 seconds.
constexpr int CHECK_TICKS = 25200;  // 42 minutes

class Login : public Model {
 public:
  // The flag goes up only once the socket is connected, and either LetIn or the loss of the
  // connection takes it down.
  Login() {
    on<Connected>([this](const auto&) {
      isUnderWay = true;
      ticket.gateway ? greetGateway() : sendLogin();
    });
    on<LetIn>([this](const auto&) { isUnderWay = false; });
    on<ConnectionLost>([this](const auto&) { isUnderWay = false; });
  }

  void connect() { model<GameSocket>().connect(ticket.host, ticket.port); }

  void sendLogin() {
    msg::UserLoginReqMsg login;
    login.set_openid(ticket.loginName);
    const UserLoginTestConfig& test = tessarConfig().test;
    // A value in the test configuration goes before the ticket's; an empty one leaves the ticket's
    // in force.
    login.set_openkey(test.openKey.empty() ? ticket.openKey : test.openKey);
    login.set_pf(test.pf.empty() ? ticket.pf : test.pf);
    login.set_appcustom(ticket.appCustom + ",");
    login.set_contractid(ticket.taskId);
    login.set_pfkey(ticket.pfKey);
    send(login);
  }

  Ticket ticket;
  bool isUnderWay = false;

 private:
  void greetGateway() {
    model<GameSocket>().sendUnframed("pxg_l7_forward\r\nHost: " + ticket.host + ":" +
                                     std::to_string(ticket.port) + "\r\n\r\n");
    // A countdown from an earlier connection may still run; after a new greeting the wait begins
    // anew.
    dropCountdown(PLATFORM_CHECK);
    checkLater();
  }

  // The platform wants to hear now and then that its player is still here.
  void checkLater() {
    // Each run starts the next three seconds after sending, so checks are 42 minutes and 3 seconds
    // apart.
    startCountdown(*this, PLATFORM_CHECK, CHECK_TICKS, [this] {
      trace("========kivLoginCheck=========");
      send(request(Ask::CheckPlatformLogin, {}, {ticket.openId, ticket.openKey, ticket.pf}));
      stage().steadyClock().after(*this, 3000ms, [this] { checkLater(); });
    });
  }
};

const Handles<msg::PxgResMsg> gatewayIsReady{[](const msg::PxgResMsg&) {
  trace("send Login...................");
  model<Login>().sendLogin();
}};

// The account has been opened on another device since. A page around the game starts it anew.
const Handles<msg::ReLoginResMsg> loginAgain{[](const msg::ReLoginResMsg&) {
  page().call("reLogin");
  model<GameSocket>().lose("the server wants a new login", {.isLoginOver = true});
}};

}  // namespace

void logIn(Ticket ticket) {
  // Has to come before connect(), which reads host and port from it.
  model<Login>().ticket = std::move(ticket);
  model<Login>().connect();
}

void logInAgain() { model<Login>().connect(); }

bool isLoggingIn() { return model<Login>().isUnderWay; }

// Refers to the model's own ticket: the next logIn() changes what the caller sees.
const Ticket& ticket() { return model<Login>().ticket; }
