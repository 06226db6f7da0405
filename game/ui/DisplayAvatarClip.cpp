#include "game/ui/DisplayAvatarClip.h"

#include <array>

#include "engine/scene/Stage.h"
#include "game/core/Resources.h"
#include "game/ui/Loading.h"

namespace {

bool isMirrored(int face) { return face > FACE_DOWN; }

std::string packName(const std::string& model, int face) {
  static constexpr std::array DRAWN{"UP", "UR", "RIGHT", "DR", "DOWN", "DR", "RIGHT", "UR"};
  return DRAWN.at(static_cast<size_t>(face - FACE_UP)) + model;
}

// Frames are named UR_GJ_ONE0000: the facing, the action, the number.
std::shared_ptr<const Film> actionsOf(const std::string& pack) {
  constexpr size_t DIGITS = 4;
  auto film = std::make_shared<Film>();
  auto atlas = packOf(pack);
  for (const std::string& frame : atlas ? atlas->names() : std::vector<std::string>()) {
    std::string drawn = frame.substr(0, frame.size() - DIGITS), action = drawn.substr(drawn.find('_') + 1);
    if (!film->has(action)) film->add(action, atlas->frames(drawn));
  }
  return film;
}

}  // namespace

std::string avatarPack(const std::string& model, int face) {
  std::string name = packName(model, face);
  return addResource({name, ResourceType::Pack, "avatar/" + name});
}

DisplayAvatarClip::DisplayAvatarClip(const std::string& model, int face, float rate)
    : Clip(actionsOf(packName(model, face)), rate) {
  pivot(width() / 2, height() / 2);
  if (isMirrored(face)) scaleX(-1);
  onComplete(*this, [this] {
    if (film().has("DIE") && lastFrame() == film().action("DIE").last) pause();
  });
  hold();
}

void DisplayAvatarClip::attack(int number) {
  static constexpr std::array ACTIONS{"DJ", "GJ_ONE", "GJ_TWO", "GJ_THREE", "GJ_FOUR", "GJ_FIVE", "RUN"};
  bool known = number > 0 && number < static_cast<int>(ACTIONS.size());
  playAction(ACTIONS[static_cast<size_t>(known ? number : 0)]);
}

void addAvatar(Node& container, const std::string& model, int face,
               std::function<void(DisplayAvatarClip&)> added) {
  std::string pack = avatarPack(model, face);
  bool loadedByOthers = isLoaded(pack);
  loadQuietly(container, {pack}, [=, &container](bool complete) {
    if (!complete) return;
    auto& figure = container.add<DisplayAvatarClip>(model, face);
    figure.runOn(stage().clock());
    if (!loadedByOthers) release({pack});  // the figure keeps what it shows
    if (added) added(figure);
  });
}
