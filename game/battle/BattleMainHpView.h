#pragma once

#include <set>

#include "engine/controls/ProgressBar.h"
#include "engine/scene/Tween.h"
#include "game/battle/BattleAttributeManager.h"
#include "game/ui/View.h"

// Above the field: whose armies these are, how many soldiers each has left, and its adviser.
class BattleMainHpView : public View {
  static constexpr auto UI_NAME = "Battle_UIHp";
  ELEMENT(Label, lb_txtName1);  // the enemy's things, on the left
  ELEMENT(Label, lb_txty1);
  ELEMENT(Label, lb_txty2);
  ELEMENT(Node, img_youxtdi);
  ELEMENT(NineSlice, img_xtshenlan);
  ELEMENT(Node, con_1);
  ELEMENT(Node, img_xiangongzhizi1);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Node, img_zidi3);
  ELEMENT(Node, img_junshijinengzi1);
  ELEMENT(Label, lb_leftJSname);

  ELEMENT(Label, lb_txtName2);  // the player's
  ELEMENT(Label, lb_txtz1);
  ELEMENT(Label, lb_txtz2);
  ELEMENT(Node, img_zuoxtdi);
  ELEMENT(NineSlice, img_xthong);
  ELEMENT(Node, con_2);
  ELEMENT(Node, img_xiangongzhizi2);
  ELEMENT(Label, lb_txt4);
  ELEMENT(Node, img_zidi4);
  ELEMENT(Node, img_junshijinengzi2);
  ELEMENT(Label, lb_rightJSName);

 public:
  BattleMainHpView(const BattleResList& fight, const BattleAttributeManager& heroes);

 private:
  struct Army {
    int camp;
    Label &name, &current, &total, &initiative, &adviser;
    Node &initiativeWord, &adviserWord, &plate;
    ProgressBar& bar;
    Ref<Tween> change;         // of the bar
    std::set<int> castRounds;  // in which its adviser has cast
    Ref<Node> attributes;
  };
  Army& army(int camp) { return camp == 1 ? mine_ : enemy_; }
  ProgressBar& makeBar(NineSlice& fill, Node& background);
  void introduce(Army& army);
  void showAdviser(Army& army, const BattleMainArmyadviserMCVo& adviser);
  void showSoldiers(Army& army);
  void addAttriButeView(Army& army);  // or takes it away again

  const BattleResList& fight_;
  const BattleAttributeManager& heroes_;
  Army mine_, enemy_;
};
