// Gems in their holes: how they are trained, for fragments and for gold, with all that luck can bring.

#include "game/guide/GuideModel.h"
#include "game/item/ItemModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/GuidActionId.h"
#include "proto/Souls.h"
#include "tools/tour/Tour.h"

namespace {

// One that is set in a worn talisman.
int setGem(const std::function<bool(int level)>& fits) {
  // Goes up two steps: the gem's containerId leads to the talisman, and a talisman whose own
  // containerId is above zero is worn. The first gem whose level fits is returned. Finding none
  // throws, so the tour stops here instead of training a gem that does not exist.
  const ItemModel& items = model<ItemModel>();
  for (const auto& [id, item] : items.allItemList()) {
    const ItemVo* talisman = items.getItem(item.containerId);
    const GemstoneVo* gem = items.gemstones.find(id);
    if (gem && talisman && talisman->containerId > 0 && fits(gem->level)) return id;
  }
  throw std::runtime_error("no such gem in a worn talisman");
}

void openTraining(Tour& tour, int gem) {
  open(GEMSTONE_TRAIN, gem);
  tour.waitFor("the training", there("btn_normalTrain"));
  tour.pass(1s);
}

void train(Tour& tour, const char* button) {
  bool answered = false;
  const Owner listener;
  // Listens before the tap, so that even a quick answer is noticed. The handler writes to a local
  // variable, which is why its owner is local to this call as well.
  on<TrainGemstoneRes>(listener, [&](auto&) { answered = true; });
  tour.tap(button);
  tour.waitFor("what it brings", [&] { return answered; });
  tour.pass(100ms);
}

// Luck is rare: it takes as many trainings as the fragments are enough for.
void trainUntil(Tour& tour, const char* word, std::string_view picture) {
  // The fragments are counted again before every training. When they no longer cover the price the
  // loop ends quietly, without a picture, and the tour goes on.
  while (user().piece1 >= TrainingPrice::GemFragments) {
    train(tour, "btn_normalTrain");
    if (!Tour::the(word).visible()) continue;
    tour.pass(200ms);
    return tour.picture(picture);
  }
}

const TourPart gems(39, [](Tour& tour) {
  tour.comeAs("champion");
  // Below the full level, since this gem still has to be trained several times.
  const int gem = setGem([](int level) { return level < GemstoneVo::FULL_LEVEL; });
  model<GuideModel>().setGuidArr({{.questId = 1, .actionId = GuidActionId::TrainGem}});
  openTraining(tour, gem);
  tour.picture("099-the-first-training");
  // The lesson is taken away again, so the next picture shows the same screen without it.
  model<GuideModel>().setGuidArr({});
  tour.pass(100ms);
  tour.picture("099-a-gem-in-training");
  constexpr Point GEM{190, 225};
  tour.tapAt(GEM);
  tour.picture("099-what-a-gem-gives");
  tour.tap("lb_level");
  train(tour, "btn_extremTrain");
  tour.pass(200ms);
  tour.picture("099-trained-for-gold");
  tour.pass(2s);
  trainUntil(tour, "img_double", "099-twice-the-experience");
  trainUntil(tour, "img_baoji", "099-a-lucky-strike");
  tour.pass(2s);
  tour.leave(GEMSTONE_TRAIN.name);

  // A second gem, already at the full level, shows the screen when nothing is left to train.
  openTraining(tour, setGem([](int level) { return level == GemstoneVo::FULL_LEVEL; }));
  tour.picture("099-fully-trained");
  tour.leave(GEMSTONE_TRAIN.name);
});

}  // namespace
