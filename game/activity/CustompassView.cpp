// Gold and coins for each chapter of the campaign that is passed, one after the other.

#include <algorithm>

#include "game/activity/ActiveParamInfo.h"
#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/player/UserModel.h"
#include "proto/Activities.h"

namespace {

int chapterOf(int id) { return id % 100; }  // of an award as of a map

// "第七章", "第十章", "第二十六章"
std::string nameOf(int chapter) {
  const auto digit = [](int number) { return lang("zhang_" + std::to_string(number)); };
  std::string name = chapter >= 20 ? digit(chapter / 10) : "";
  if (chapter >= 10) name += lang("zhang_shi");
  return lang("zhang_wenzi", {{"txt", name + digit(chapter % 10)}});
}

AwardStep stepOf(int award) { return {.task = nameOf(chapterOf(award)), .awards = getAwardList(award)}; }

// The next one to be taken, and those that come after it.
std::vector<AwardStep> steps() {
  constexpr size_t SHOWN = 6;
  const ActiveParamInfo* info = table<ActiveParamInfo>().find("20131023chapteraward");
  if (!info || info->values.empty()) return {};
  const int taken = chapterOf(model<ExcitingActivityModel>().currentCustompassAwardId);
  const int reached = chapterOf(model<UserModel>().userStorylineVo.storylineMapId);
  std::vector<AwardStep> steps;
  for (const std::string& text : info->values) {
    const int award = Cell(text);
    if (chapterOf(award) <= taken || steps.size() == SHOWN) continue;
    AwardStep& step = steps.emplace_back(stepOf(award));
    if (steps.size() == 1 && chapterOf(award) < reached) step.take = takes(Activity::ChapterAwards, {award});
  }
  if (!steps.empty()) return steps;
  steps.push_back(stepOf(Cell(info->values.back())));
  steps.back().stamp = AwardStep::Stamp::Taken;
  return steps;
}

const ShowsActivity chapterAwards({.id = Activity::ChapterAwards,
                                   .title = "img_tongguanzj",
                                   .layout = "UIExcitingActiveCustompass",
                                   .steps = steps});

}  // namespace
