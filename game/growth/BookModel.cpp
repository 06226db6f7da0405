/*
 * Tells whether the next star is affordable and adds up what a row of lit stars gives.
 */
#include "game/growth/BookModel.h"

#include "game/core/Bounded.h"
#include "game/core/Language.h"
#include "game/player/UserModel.h"

bool BookModel::canLightStar() const {
  const BookInfo* star = nextStar();
  return star && star->battleSoul <= user().battleSoul;
}

// For nextStar 4 it sums the stars with ids below 4 and takes the name from star 3; without such a
// row the name stays empty.
BookVo bookOf(int nextStar) {
  BookVo book;
  for (const BookInfo& star : table<BookInfo>()) {
    if (star.id >= nextStar) continue;
    book.atk += star.atk;
    book.dfs += star.dfs;
    book.hp += star.hp;
    book.mp += star.mp;
  }
  if (const BookInfo* last = table<BookInfo>().find(Bounded(nextStar) - 1))
    book.name = last->name + "(" + lang("book_" + last->bg) + ")";
  return book;
}
