#pragma once

#include <array>

#include "engine/scene/Sequence.h"
#include "game/growth/BookModel.h"
#include "game/ui/View.h"

// The page of stars: each tells what it gives, and the next one can be lit.
class BookDetailView : public View {
  static constexpr auto UI_NAME = "UIBookDetail";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Button, btn_zuojtbutton);
  ELEMENT(Button, btn_youjtbutton);
  ELEMENT(Button, btn_jihuobutton);

 public:
  BookDetailView();

  void showBook(const std::string& book);  // opens it at the next star, else at its beginning

 private:
  static constexpr size_t STARS = 7;  // at most, on one page

  void show(const BookInfo& star);
  void addStar(const BookInfo& star, bool isLit);
  void shine(Clip& effect, const BookInfo& star);
  Clip& addEffect(const char* part);
  void tell(const BookInfo* star);
  void turn(int pages);
  void turnTo(const BookInfo& star);

  void lightNext();
  void lit(const BookInfo& star);
  Sequence celebrate(const BookInfo& star);

  Clip &idleEffect, &activateEffect;
  std::array<Clip*, STARS> activatedEffects;
  int page_ = 0;
  Ref<Node> toolTip_, celebration_;
  const BookInfo* told_ = nullptr;
};
