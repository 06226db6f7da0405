/*
 * Shows the level of each of the three lines, opens a line on a tap and redraws the levels when
 * training data arrives.
 */
#include "game/growth/HeroTrainGuanYu.h"

#include "game/growth/HeroTrainModel.h"
#include "game/ui/Modules.h"
#include "game/ui/Parts.h"

std::unique_ptr<Node> makeGuanYu(const Rect& place) {
  std::unique_ptr<Node> picture = makePicture("img_nan", "UIResHeroTrainMain");
  picture->position(place.x, place.y);
  picture->size(place.width, place.height);
  return picture;
}

std::string lineLevel(int line) {
  return std::to_string(model<HeroTrainModel>().getCurrentLvLine(GUAN_YU, line)) + "/" +
         std::to_string(getLine(line).size());
}

HeroTrainGuanYu::HeroTrainGuanYu() : View(UI_NAME) {
  lb_txt33.wrap();
  for (int line = 0; Button * button : {&btn_dibutton1, &btn_dibutton2, &btn_dibutton3})
    button->onTap([line = ++line] { open(HERO_TRAIN_LINE, line); });
  refresh();
  on<HeroTrainUpdate>([this](auto&) { refresh(); });
  on<HeroTrainTold>([this](auto&) { refresh(); });
}

void HeroTrainGuanYu::refresh() {
  for (int line = 0; Label * level : {&lb_txt1, &lb_txt2, &lb_txt3}) level->text(lineLevel(++line));
}
