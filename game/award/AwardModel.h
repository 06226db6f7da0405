#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/core/Model.h"

// One gift of a list that the server writes.
struct GiftLine {
  struct Amount {
    std::string name;
    int amount = 0;
  };
  int id = 0;
  std::string name;
  int ybCost = 0;  // gold, for gifts that are sold
  std::vector<Amount> amounts;
  int anima = 0;  // among them, which needs room
};

class AwardModel : public Model {
 public:
  // The numbers of the gifts that the player has had, by GiftType::….
  void declareGiftsReceived(int giftType, std::vector<int> indexes) {
    received[giftType] = std::move(indexes);
  }
  bool isGiftReceived(int giftType, int index) const;
  std::vector<int> getGiftsReceived(int giftType) const;

  // Gifts as JSON texts, one object each. List 1 is for gold, 2 for privileges.
  void setJsonAwardList(int list, const std::vector<std::string>& gifts);
  std::vector<GiftLine> getJsonAwardList(int list) const;
  GiftLine getJsonAward(int list, int id) const;  // empty: it isn't there

 private:
  std::map<int, std::vector<int>> received;
  std::map<int, std::vector<GiftLine>> lists;
};
