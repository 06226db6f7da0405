#include "game/ui/DisplayAvatarClip.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/scene/Stage.h"
#include "game/core/Resources.h"
#include "game/ui/Loading.h"
#include "game/ui/Parts.h"

namespace {

bool isMirrored(int face) { return face > FACE_DOWN; }

std::string packName(const std::string& model, int face) {
  // Faces 6 to 8 share the packs of 4 to 2: FACE_LEFT is 7, takes index 6 and so "RIGHT". at()
  // throws for a face outside 1 to 8.
  static constexpr std::array DRAWN{"UP", "UR", "RIGHT", "DR", "DOWN", "DR", "RIGHT", "UR"};
  return DRAWN.at(static_cast<size_t>(face - FACE_UP)) + model;
}

// For a figure whose pack is missing: a dark one that has every action, as long as others have it, steps
// ahead to strike and is gone when it falls.
std::shared_ptr<const Film> standInFilm() {
  struct Action {
    const char* name;
    int frames;
    float reach = 0;
    bool falls = false;
  };
  constexpr Action ACTIONS[] = {
      {"DJ", 10},          {"SHUNYI", 5, 20},  {"BGJ", 5, -6},     {"DIE", 8, -10, true},
      {"RUN", 8},          {"GJ_ONE", 11, 18}, {"GJ_TWO", 11, 18}, {"GJ_THREE", 11, 18},
      {"GJ_FOUR", 11, 18}, {"GJ_FIVE", 11, 18}};
  auto film = std::make_shared<Film>();
  for (const Action& action : ACTIONS) {
    std::vector<Picture> frames(static_cast<size_t>(action.frames), partOf("img_figure", STAND_INS));
    for (int i = 0; Picture & frame : frames) {
      // Runs from 0 to 1, so the sine carries the figure out and back: of 11 frames the sixth has
      // the full reach. An action needs two frames at least, or this divides by zero.
      float way = static_cast<float>(i++) / static_cast<float>(action.frames - 1);
      frame.offset.x += action.reach * std::sin(way * std::numbers::pi_v<float>);
      // Of the 8 frames of "DIE" the last four are empty.
      if (action.falls && way > 0.5f) frame.texture.reset();
    }
    film->add(action.name, frames);
  }
  return film;
}

// Frames are named UR_GJ_ONE0000: the facing, the action, the number.
std::shared_ptr<const Film> actionsOf(const std::string& pack) {
  constexpr size_t DIGITS = 4;
  auto film = std::make_shared<Film>();
  auto atlas = packOf(pack);
  for (const std::string& frame : atlas ? atlas->names() : std::vector<std::string>()) {
    // Only the first underscore parts facing and action, so "GJ_ONE" stays whole.
    std::string drawn = frame.substr(0, frame.size() - DIGITS), action = drawn.substr(drawn.find('_') + 1);
    // The first frame of an action brings in all of them; the others find it there.
    if (!film->has(action)) film->add(action, atlas->frames(drawn));
  }
  return film->frames() > 0 ? film : standInFilm();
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
  // Only the end of "DIE" pauses the clip.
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
  // Has to be asked before loading, as afterwards the pack would seem to be there in any case. A
  // pack that others had loaded isn't released here.
  bool loadedByOthers = isLoaded(pack);
  // Whether loading succeeded doesn't matter: without its pack the figure is the dark one.
  auto add = [=, &container](bool) {
    auto& figure = container.add<DisplayAvatarClip>(model, face);
    figure.runOn(stage().clock());
    if (!loadedByOthers) release({pack});  // the figure keeps what it shows
    if (added) added(figure);
  };
  loadQuietly(container, {pack}, add, {pack});
}
