/*
 * Keeps the roll calls opened since a login and, once that login is complete, hands each one the
 * ids that no list has named. The set of ids is shared with the RollCall, so lists heard later
 * still shorten what is kept here.
 */
#include "game/player/RollCall.h"

#include <utility>

#include "game/player/UserModel.h"

namespace {

struct OpenCall {
  int login;
  std::shared_ptr<std::set<int64_t>> unnamed;
  RollCall::Gone gone;
};

struct OpenCalls : Model {
  std::vector<OpenCall> all;
};

}  // namespace

bool RollCall::isDue() {
  const int now = model<UserModel>().logins;
  return std::exchange(login_, now) != now;
}

bool RollCall::isCalled() const { return login_ == model<UserModel>().logins; }

void RollCall::begin(Gone gone) {
  unnamed_ = std::make_shared<std::set<int64_t>>();
  model<OpenCalls>().all.push_back({login_, unnamed_, std::move(gone)});
}

void RollCall::endIfAllIsTold() {
  if (model<UserModel>().isLoginComplete) endRollCalls();
}

void endRollCalls() {
  // The store is emptied before the first call runs, so none is reported twice and a call begun
  // meanwhile is kept.
  for (const OpenCall& call : std::exchange(model<OpenCalls>().all, {}))
    if (call.login == model<UserModel>().logins && !call.unnamed->empty())  // else the line broke meanwhile
      call.gone({call.unnamed->begin(), call.unnamed->end()});
}
