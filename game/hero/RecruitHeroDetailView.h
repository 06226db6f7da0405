#pragma once

#include "game/hero/RecruitHeroInfo.h"
#include "game/ui/UIPanelBase.h"

// All about somebody who can be recruited, above the list that he was chosen from.
class RecruitHeroDetailView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIRecruitHeroDetail";

 public:
  explicit RecruitHeroDetailView(const RecruitHeroInfo& hero);
};
