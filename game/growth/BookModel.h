#pragma once

#include <string>
#include <vector>

#include "game/core/Model.h"
#include "game/growth/BookInfo.h"

struct BookDataUpdate {};

// What the stars of a heavenly book give together.
struct BookVo {
  std::string name;  // of the star lit last, empty for none
  int atk = 0, dfs = 0, hp = 0, mp = 0;
};

class BookModel : public Model {
 public:
  int currentNowId = 0;             // the star to be lit next: those before it shine. 0 untold
  std::vector<int> bookSkillIds;    // lead skills that it has taught
  std::vector<int> bookProperties;  // attack, defence, magic, troops

  const BookInfo* nextStar() const {  // null: all shine
    return currentNowId > table<BookInfo>().highest().id ? nullptr : table<BookInfo>().find(currentNowId);
  }
  bool canLightStar() const;  // the player has the souls for it
};

BookVo bookOf(int nextStar);  // of any player, by the star that he lights next
