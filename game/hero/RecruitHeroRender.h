#pragma once

#include "game/hero/RecruitModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/View.h"

// The player wants to know all about somebody.
struct EnterDetail {
  const RecruitHeroInfo& hero;
};

// A card of the recruitment's lists, with the one thing that can be done with him.
class RecruitHeroRender : public View {
  static constexpr auto UI_NAME = "UIRecruitHero";
  ELEMENT(Node, img_lankapai);
  ELEMENT(Node, img_zikapai);
  ELEMENT(Node, img_chengkapai);
  ELEMENT(Node, con_heroIcon);
  ELEMENT(Label, lb_heroName);
  ELEMENT(Node, img_guang);
  ELEMENT(Button, btn_detail);
  ELEMENT(Node, img_jianzi);
  ELEMENT(Node, img_lock);
  ELEMENT(Node, img_teamTag);
  ELEMENT(Node, img_leaveTag);
  ELEMENT(Node, img_upgrade);
  ELEMENT(Button, btn_recruit);
  ELEMENT(Button, btn_leave);
  ELEMENT(Button, btn_back);
  ELEMENT(Button, btn_go);

 public:
  RecruitHeroRender();
  void show(const RecruitHeroVo& hero);

 private:
  void light(const Touch& touch);
  void go() const;

  const RecruitHeroInfo* hero_ = nullptr;
  DisplayImageLoader& portrait_ = con_heroIcon.add<DisplayImageLoader>();
};
