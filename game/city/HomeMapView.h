#pragma once

#include "game/city/BuildingStateView.h"

struct Harvested;

// The city's picture with its eight buildings. The market, the mansion and the training ground lead on; the
// other five produce, and above each stands how far it is.
class HomeMapView : public View {
  static constexpr auto UI_NAME = "UIHomeMap";
  ELEMENT(Node, img_map);
  ELEMENT(Node, img_JZ_JiShi);
  ELEMENT(Node, img_JZ_FuDi);
  ELEMENT(Node, img_JZ_XiaoWuChang);
  ELEMENT(Node, img_JZ_JinKuang);
  ELEMENT(Node, img_JZ_NongTian);
  ELEMENT(Node, img_JZ_DaoGuang);
  ELEMENT(Node, img_JZ_JunShiFu);
  ELEMENT(Node, img_JZ_TieJiangPu);
  ELEMENT(Node, mov_ShuiChe);
  ELEMENT(Node, mov_TieJiang);

 public:
  HomeMapView();

 private:
  struct Workplace {
    int building;  // Building::…
    Node& house;
    BuildingStateView& mark;
    Node* alive;  // what moves there lights up with it
  };

  Workplace workplace(int building, Node& house, Point mark, Node* alive = nullptr);
  void enliven();
  void continueLand();
  void lead(Node& house, std::function<void()> tapped, Node* alive = nullptr);
  void visit(const Workplace& place);
  void bringIn(const Workplace& place);
  void tell(const Harvested& harvested);
  void show(const Workplace& place);
  const Workplace* placeOf(int building) const;
  bool pointAtSmithy();

  const std::vector<Workplace> places_;
};
