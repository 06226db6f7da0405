#include "game/ui/Opening.h"

#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/core/Sounds.h"
#include "game/ui/BattleLoading.h"
#include "game/ui/Loading.h"
#include "game/ui/MainView.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/SmallPanel.h"
#include "game/ui/UIPanelBase.h"

namespace {

void append(std::vector<std::string>& names, const std::vector<std::string>& more) {
  names.insert(names.end(), more.begin(), more.end());
}

void close(const std::vector<Ref<Node>>& panels) {
  for (const Ref<Node>& panel : panels)
    if (panel) panel->remove();
}

}  // namespace

void Opening::start() {
  const ModuleOptions& options = spec_.options;
  if (takesScene()) covers_ = openPanels();
  if (isScene() && options.blanksFirst) mainView().changeSceneView(std::make_unique<Node>());
  if (ended()) return;  // the end of the scene before has opened another one

  // The load and the server's answer go on side by side; either may come before the call returns.
  loading_ = true;
  if (options.waitsFor) waitForAnswer();
  if (options.asks) options.asks(argument_);
  if (!ended() && !options.loadsWhenAnswered) load();
}

void Opening::gather() {
  const ModuleOptions& options = spec_.options;
  if (options.optional) optional_ = options.optional(argument_);
  pictures_ = optional_;
  for (const std::string& name : options.packs) pictures_.push_back(pack(name));
  files_ = pictures_;
  for (const std::string& name : options.layouts) files_.push_back(layout(name));
}

void Opening::waitForAnswer() {
  waiting_ = true;
  auto go = [this] {
    waiting_ = false;
    spec_.options.loadsWhenAnswered ? load() : showWhenReady();
  };
  spec_.options.waitsFor(*this, argument_, go, [this](bool isTold) { giveUp(isTold); });
  hasAsked_ = waiting_;
}

// It stands there already, whatever the server says.
void Opening::enterAgain() {
  if (spec_.options.waitsFor)
    spec_.options.waitsFor(
        *this, argument_, [] {}, [](bool) {});
  if (spec_.options.asks && !ended()) spec_.options.asks(argument_);
}

void Opening::bringToFront() {
  if (takesScene()) close(openPanels());
  if (spec_.options.form != Form::PopUp) return;
  wish_ = newWish();
  if (view_) ::bringToFront(*view_, wish_);
}

void Opening::load() {
  gather();
  LoadsBehind view = spec_.options.loadsBehind;
  if (view == LoadsBehind::BattleLoading) rideAlong();
  auto loaded = [this](bool complete) {
    if (!complete) return remove();
    guarded(spec_.name, [this] {
      for (const std::string& name : spec_.options.layouts) append(pictures_, packsOf(layoutOf(name)));
    });
    loading_ = false;
    showWhenReady();
  };
  (view == LoadsBehind::SmallView ? loadBehindView : loadQuietly)(*this, files_, loaded, optional_);
}

void Opening::rideAlong() {
  auto& view = static_cast<BattleLoading&>(mainView().coverScene(std::make_unique<BattleLoading>()));
  view.onFrame([&view, files = files_] { view.setProgress(loadProgress(files)); });
  loadingView_ = view;
}

// What it takes can have gone on the way, such as the player's membership.
bool Opening::isStillWanted() const { return !spec_.options.takes || spec_.options.takes(argument_); }

void Opening::showWhenReady() {
  if (loading_ || waiting_ || made_) return;
  if (!isStillWanted()) return remove();
  if (loadingView_) loadingView_->remove();
  made_ = true;
  std::unique_ptr<Node> view;
  guarded(spec_.name, [&] { view = spec_.make(argument_); });
  if (!view) return giveUp();

  // It may have closed itself or this module, or opened another scene, and may do so when it is put on the
  // stage.
  if (ended()) view->remove();
  view_ = *view;
  view->onLeft(*this, [this] { remove(); });
  putOnStage(std::move(view));
  shown_ = bool(view_);
  if (!shown_) remove();
}

// A panel can be so long on its way that the player has gone on to a scene or a fight, which it would hide.
void Opening::giveWay(Node& panel) const {
  for (int i = 0; i < parent()->children(); ++i) {
    auto& other = static_cast<Opening&>(parent()->child(i));
    if (!other.takesScene() || other.wish_ < wish_) continue;
    if (other.wasShown()) return panel.remove();
    other.covers_.emplace_back(panel);
  }
}

void Opening::putOnStage(std::unique_ptr<Node> view) {
  const ModuleOptions& options = spec_.options;
  close(covers_);
  switch (options.form) {
    case Form::PopUp:
      if (!ended() && (hasAsked_ || dynamic_cast<UIPanelBase*>(view.get()))) giveWay(*view);
      showPanel(std::move(view),
                {.modal = options.modal, .kind = options.kind, .wish = options.isNews ? newWish() : wish_});
      break;
    case Form::Scene:
      mainView().changeSceneView(std::move(view));
      plays_ = view_ && !options.music.empty();
      playMusic();
      break;
    case Form::OverScene:
      mainView().coverScene(std::move(view));
      break;
    case Form::Free:
      mainView().topLayer.adopt(std::move(view));
      break;
  }
}

void Opening::playMusic() {
  if (plays_ && !isBgSound(spec_.options.music)) playBgSound(spec_.options.music);
}

void Opening::giveUp(bool isTold) {
  waiting_ = false;
  remove();
  if (!isTold && isStillWanted()) openSmallPanel(lang("moduleError"));
}

void Opening::left() {
  for (const Ref<Node>& view : {loadingView_, view_})
    if (view) view->remove();
  if (plays_) stopBgSound();
}
