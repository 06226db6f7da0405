#pragma once

#include "game/ui/ModuleSpec.h"

// One opening of a module, from its start until its view has left the stage. It lies there out of sight.
class Opening : public Node {
 public:
  Opening(const ModuleSpec& spec, std::any argument, int wish)
      : spec_(spec), argument_(std::move(argument)), wish_(wish) {}

  const ModuleSpec& spec() const { return spec_; }
  const std::any& argument() const { return argument_; }
  const std::vector<std::string>& pictures() const { return pictures_; }
  const Node* view() const { return view_.get(); }  // null before it shows
  int wish() const { return wish_; }
  bool isScene() const { return spec_.options.form == Form::Scene; }
  bool takesScene() const { return isScene() || spec_.options.form == Form::OverScene; }
  bool waits() const { return waiting_; }
  bool wasMade() const { return made_; }
  bool wasShown() const { return shown_; }
  bool shows(const Node& node) const { return view_ && view_->holds(node); }

  void start();
  void enterAgain();
  void bringToFront();  // what is open already, or on its way, and wanted again
  void playMusic();     // of a shown scene, unless it plays

 private:
  void gather();
  void waitForAnswer();
  void load();
  void rideAlong();
  bool isStillWanted() const;
  void showWhenReady();
  void giveUp(bool isTold = false);
  void giveWay(Node& panel) const;
  void putOnStage(std::unique_ptr<Node> view);
  void left() override;

  const ModuleSpec& spec_;
  std::any argument_;
  int wish_;
  std::vector<std::string> pictures_, files_, optional_;
  std::vector<Ref<Node>> covers_;  // what would hide it, from before it was opened
  Ref<Node> view_, loadingView_;
  bool loading_ = false, waiting_ = false, made_ = false, shown_ = false, plays_ = false;
  bool hasAsked_ = false;  // the server, and not only whether there is anything to show
};

std::vector<std::string_view> moduleNames();
