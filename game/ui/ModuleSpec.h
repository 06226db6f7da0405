#pragma once

#include <charconv>
#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "game/ui/Modules.h"
#include "game/ui/PopUpLayer.h"

// How a module opens. Each subject states it beside its view:
//   extern const ModuleSpec vip = module<VipView>(VIP, {.layouts = {"UIVip"}});

enum class Form {
  PopUp,      // a panel above the scene
  Scene,      // takes the whole screen, and ends when the next scene comes
  OverScene,  // hides the scene while it lasts
  Free        // an effect or notice that places itself; it may run several times at once
};

// The battle loading takes the whole screen: for scenes with large pictures.
enum class LoadsBehind { SmallView, BattleLoading, Nothing };

// What a second start does while it is open. Next: it waits until that has closed.
enum class Again { Nothing, Replace, Another, Next };

using Continue = std::function<void()>;
using GiveUp = std::function<void(bool isTold)>;  // told: the player has read why
using FilesFor = std::function<std::vector<std::string>(const std::any& argument)>;

// Every field has a default: only what differs is stated.
struct ModuleOptions {
  Form form = Form::PopUp;
  std::vector<std::string> layouts, packs;
  std::function<bool(const std::any& argument)> takes;  // the others open nothing: from<int>(isMap)
  FilesFor optional;  // what it can do without, from its argument: from<int>(…); stand-ins take its place
  std::function<void(const std::any&)> asks;  // what it asks of the server while it loads
  // The answer without which it does not show: answer<MineState, int>() in game/net/Questions.h.
  std::function<void(const Owner&, const std::any&, Continue, GiveUp)> waitsFor;
  bool loadsWhenAnswered = false;  // for an answer that may lead elsewhere
  // The server knows who is in here: when a broken line is whole again, the player enters anew, with what it
  // asks and waits for.
  bool entersAgain = false;
  std::optional<Again> again;  // a scene is replaced, a free one joins it, anything else comes to the front
  bool modal = true;
  PanelKind kind = PanelKind::Panel;
  bool isNews = false;  // nobody has asked for it: it lies above what is there when it shows
  LoadsBehind loadsBehind = LoadsBehind::SmallView;
  bool blanksFirst = true;  // the scene before ends when this one starts to load, not when it shows
  std::string music;        // of a scene
  // What closing resets or goes on with: the tutorial's next step, a badge. Who entersAgain tells the server
  // here that he leaves, also when the view never came up.
  std::function<void()> closed;
  std::function<void()> unseen;  // in its place, when the view never came up
};

void enterAgain();  // after a login, all that are open and say so

// For what a module waits for, or its view: either may lead elsewhere. That comes up below what the player
// has opened since, and not at all when he has gone on to another scene.
void openInstead(const Owner& opening, const Module<>& other);

template <class Argument, class Function>
auto from(Function function) {
  return [function](const std::any& argument) { return function(std::any_cast<const Argument&>(argument)); };
}

struct ModuleSpec {
  const char* name;
  ModuleOptions options;
  std::function<std::unique_ptr<Node>(const std::any&)> make;
  std::function<std::any(std::string_view)> read;  // an argument from a text; none for what no text can say

  ModuleSpec(const char* name, ModuleOptions options, decltype(make) make, decltype(read) read);
  ModuleSpec(const ModuleSpec&) = delete;
};

template <class Argument>
std::any argumentOf(std::string_view text) {
  if constexpr (std::is_same_v<Argument, None>) {
    return None();
  } else if constexpr (std::is_enum_v<Argument>) {
    std::any number = argumentOf<std::underlying_type_t<Argument>>(text);
    return number.has_value()
               ? std::any(static_cast<Argument>(std::any_cast<std::underlying_type_t<Argument>>(number)))
               : number;
  } else if constexpr (std::is_integral_v<Argument>) {
    Argument number = 0;
    bool good = std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc();
    return good ? std::any(number) : std::any();
  } else if constexpr (requires { typename Argument::value_type; }) {
    std::any inner = argumentOf<typename Argument::value_type>(text);
    if (text.empty()) return Argument();
    return inner.has_value() ? std::any(Argument(std::any_cast<typename Argument::value_type>(inner)))
                             : inner;
  } else {
    return {};
  }
}

template <class View, class Argument>
ModuleSpec module(const Module<Argument>& module, ModuleOptions options = {}) {
  auto make = [](const std::any& argument) -> std::unique_ptr<Node> {
    if constexpr (std::is_constructible_v<View, const Argument&>) {
      return std::make_unique<View>(std::any_cast<const Argument&>(argument));
    } else {
      return std::make_unique<View>();
    }
  };
  return {module.name, std::move(options), make, argumentOf<Argument>};
}
