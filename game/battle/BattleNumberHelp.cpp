/*
 * Builds what flies up from a hero out of the digit and word pictures of one pack. setNumberRes
 * makes a row from the names partsOf gives and sets the status word to its left, if there is one
 * to show.
 */
#include "game/battle/BattleNumberHelp.h"

#include <array>

#include "game/ui/NumberHelp.h"
#include "game/ui/Parts.h"
#include "proto/Battle.h"

namespace {

constexpr auto PACK = "battleCommUI";

// The sign comes first, then the digits: -205 gives RED_Decr, RED_Two, RED_Zero, RED_Five. A
// change of 0 counts as a gain and gives GREED_Add, GREED_Zero.
std::vector<std::string> partsOf(int change) {
  static constexpr std::array DIGITS{"Zero", "One", "Two",   "Three", "Four",
                                     "Five", "Six", "Seven", "Eight", "Nine"};
  const std::string colour = change < 0 ? "RED_" : "GREED_";
  std::vector<std::string> parts{colour + (change < 0 ? "Decr" : "Add")};
  // Widened before abs, since the lowest int has no positive counterpart of its own size.
  for (char digit : std::to_string(std::abs(int64_t{change})))
    parts.push_back(colour + DIGITS[static_cast<size_t>(digit - '0')]);
  return parts;
}

const char* wordOf(int skillStatus) {
  switch (skillStatus) {
    case HitStatus::Dodge:
      return "SKT_ShanBi";
    case HitStatus::Block:
      return "SKT_DiDang";
    case HitStatus::Crit:
      return "SKT_BaoJi";
    case HitStatus::InstantKill:
      return "SKT_MiaoSha";
    case HitStatus::Strong:
      return "SKT_QiangGong";
  }
  return nullptr;
}

}  // namespace

std::unique_ptr<Node> setNumberRes(int change, int skillStatus) {
  constexpr float OVERLAP = 5, USUAL = 0.8f;
  constexpr Point PLACE{0, -30};
  auto whole = std::make_unique<Node>();
  Node& number = whole->adopt(pictureRow(partsOf(change), PACK, OVERLAP));
  // Gains keep their full size, whatever the status.
  if (change < 0 && skillStatus != HitStatus::Crit) number.scale(USUAL);
  number.position(PLACE.x, PLACE.y);
  const bool standsAlone = skillStatus == HitStatus::Strong;  // it has been seen before the blow
  if (auto word = standsAlone ? nullptr : getTypeFaceRes(skillStatus)) {
    // The word ends where the number begins: one 60 wide lies at x -60. Its width must be read
    // before it is moved away below.
    word->position(PLACE.x - word->width(), PLACE.y);
    whole->adopt(std::move(word), 0);
  }
  return whole;
}

std::unique_ptr<Node> getTypeFaceRes(int skillStatus) {
  const char* word = wordOf(skillStatus);
  return word ? makePicture(word, PACK) : nullptr;
}
