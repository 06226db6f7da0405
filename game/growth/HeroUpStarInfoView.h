#pragma once

#include "engine/scene/Clip.h"
#include "engine/scene/Sequence.h"
#include "game/hero/HeroVo.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/View.h"

// One hero on the star screen: what he can do, how far he is trained, and what his next level or star costs.
class HeroUpStarInfoView : public View {
  static constexpr auto UI_NAME = "UIHeroUpStarInfo";
  ELEMENT(Node, con_HeadImg);
  ELEMENT(Label, lb_HeroName);
  ELEMENT(Label, lb_txtAtk);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_WuLi);
  ELEMENT(Label, lb_addWuli);
  ELEMENT(Label, lb_ZhiLi);
  ELEMENT(Label, lb_AddZhiLi);
  ELEMENT(Label, lb_TongShuai);
  ELEMENT(Label, lb_AddTongShuai);
  ELEMENT(Node, img_xx1);
  ELEMENT(Node, img_xx2);
  ELEMENT(Node, img_xx3);
  ELEMENT(Node, img_xx4);
  ELEMENT(Node, img_xx5);
  ELEMENT(Label, lb_HeroAtt1);
  ELEMENT(Label, lb_HeroAtt2);
  ELEMENT(Label, lb_HeroAtt3);
  ELEMENT(Label, lb_HeroAtt4);
  ELEMENT(Label, lb_HeroAtt5);
  ELEMENT(Node, img_xx);
  ELEMENT(Node, img_jindutiaodi);
  ELEMENT(NineSlice, img_HeroTrain);
  ELEMENT(Label, lb_TrianNumber);
  ELEMENT(Node, img_jhs);
  ELEMENT(NineSlice, img_gongjiTiao);
  ELEMENT(NineSlice, img_fayuTiao);
  ELEMENT(NineSlice, img_faliTiao);
  ELEMENT(NineSlice, img_hpTiao);
  ELEMENT(Node, img_1guang);
  ELEMENT(Node, img_2guang);
  ELEMENT(Node, img_3guang);
  ELEMENT(Node, img_4guang);
  ELEMENT(Node, img_UpStarItem1);
  ELEMENT(Node, img_UpStarItem2);
  ELEMENT(Node, img_UpStarItem3);
  ELEMENT(Label, lb_UpStarItem1);
  ELEMENT(Label, lb_UpStarItem2);
  ELEMENT(Label, lb_UpStarItem3);
  ELEMENT(Button, btn_heroTrian);
  ELEMENT(Button, btn_upStar);
  ELEMENT(Button, btn_sxbeibaobutton);
  ELEMENT(Node, img_yddf);

 public:
  HeroUpStarInfoView();
  void show(int heroId);

  static std::vector<std::string> movies();

 private:
  void teach();

  void refresh();
  void describe(const HeroVo& hero);
  void showStars(int star);
  void showMaterials(const HeroVo& hero);
  void showTraining(const HeroVo& hero);
  void showGrowth(const HeroVo& hero);
  void light();  // the ends of what has grown

  bool hasSouls(const HeroVo& hero);      // for his next level; else the player reads what he lacks
  bool hasMaterials(const HeroVo& hero);  // for his next star, likewise
  void train();
  void rise();
  Sequence land(int star);
  void endRise();

  const std::array<Node*, 5> stars_{&img_xx1, &img_xx2, &img_xx3, &img_xx4, &img_xx5};
  const std::array<Label*, 5> traits_{&lb_HeroAtt1, &lb_HeroAtt2, &lb_HeroAtt3, &lb_HeroAtt4, &lb_HeroAtt5};
  const std::array<NineSlice*, 4> growth_{&img_gongjiTiao, &img_fayuTiao, &img_faliTiao, &img_hpTiao};
  const std::array<Node*, 4> glows_{&img_1guang, &img_2guang, &img_3guang, &img_4guang};

  DisplayImageLoader& portrait_ = con_HeadImg.add<DisplayImageLoader>("", Size{117, 148}, "ImageFace");
  Clip &sparkle_, &shine_;
  Node& icons_ = add();
  int heroId_ = 0;
  bool isRising_ = false;  // the new star has not landed yet: the row shows those before
  Ref<Node> landing_;
};
