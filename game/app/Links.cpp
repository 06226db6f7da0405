#include "game/app/Links.h"

#include "engine/controls/Theme.h"
#include "game/app/PageCallbacks.h"
#include "game/app/QuitPanel.h"
#include "game/app/StandIns.h"
#include "game/core/Language.h"
#include "game/core/PlatformRun.h"
#include "game/core/Sounds.h"
#include "game/net/GameSocket.h"
#include "game/net/Questions.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/TraceView.h"
#include "game/ui/Wait.h"
#include "proto/Ask.h"

void linkSubjects() {
  Node& main = mainView();
  main.on<ConnectionLost>([](auto&) {
    closeWaitingModules();
    open(NETWORK_ISSUE);
  });
  main.on<Refused>([&main](const Refused& refused) {
    closeWaitingModules(refused.text.empty() ? lang("moduleError") : "");
