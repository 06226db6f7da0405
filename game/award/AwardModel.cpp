/*
 * Keeps two stores, both maps by number: which gifts of a type the player has had, and lists of
 * gifts read from JSON texts. setJsonAwardList() turns the texts into lines once; the getters look
 * these up and return copies, which a later list doesn't change. A number that was never set gives
 * false or an empty result, not an error.
 */
#include "game/award/AwardModel.h"

#include <algorithm>

#include "game/core/Json.h"
#include "game/core/Language.h"

namespace {

// The order here is the order of the amounts in a GiftLine. field is the key in the JSON, nameId
// the text that lang() turns into the name shown.
constexpr struct {
  const char* field;
  const char* nameId;
} AMOUNTS[] = {
    {"anima", "mailAward_4"},
    {"battleSoul", "battleSoul"},
    {"blueSoul", "mailAward_8"},
    {"coin", "gameQianBi"},
    {"crossPoints", "crossPoints"},
    {"exp", "e_active_diaochan11"},
    {"hoe", "hoe"},
    {"jewelMaterialGreat", "jewelMaterialGreat"},
    {"jewelMaterialNormal", "jewelMaterialNormal"},
    {"level", "dengji"},
    {"magicItemPiece", "magicItemPiece"},
    {"minStone", "e_active_gift2"},
    {"peach", "peach"},
    {"prestige", "mailAward_18"},
    {"purpleSoul", "recruit_purpleSoul"},
    {"orangeSoul", "mailAward_10"},
    {"strengthenStone", "strengthenStone"},
    {"heroSoul", "heroSoul"},
    {"wuSoul", "hero_trainmsg0"},
    {"yuanbao", "gameYuanBao"},
};

GiftLine readGift(const Json& gift) {
  const auto number = [&gift](const char* field) { return static_cast<int>(numberIn(gift, field)); };
  // anima is read here on its own and again among the AMOUNTS, so above 0 it stands in both
  // places.
  GiftLine line{
      .id = number("id"), .name = textIn(gift, "name"), .ybCost = number("ybCost"), .anima = number("anima")};
  for (const auto& [field, nameId] : AMOUNTS)
    if (const int amount = number(field); amount > 0) line.amounts.push_back({lang(nameId), amount});
  // Both fields must be above 0. Level 3 then adds an entry with the amount 1, whose name begins
  // with "VIP3".
  const int trialLevel = number("testVipLevel");
  if (trialLevel > 0 && number("testVipExpired") > 0)
    line.amounts.push_back({"VIP" + std::to_string(trialLevel) + lang("e_active_diaochan13"), 1});
  return line;
}

}  // namespace

bool AwardModel::isGiftReceived(int giftType, int index) const {
  const auto indexes = received.find(giftType);
  return indexes != received.end() && std::ranges::find(indexes->second, index) != indexes->second.end();
}

std::vector<int> AwardModel::getGiftsReceived(int giftType) const {
  const auto indexes = received.find(giftType);
  return indexes == received.end() ? std::vector<int>{} : indexes->second;
}

// Replaces the whole list. A text that isn't read as an object is left out, so the list can be
// shorter than gifts.
void AwardModel::setJsonAwardList(int list, const std::vector<std::string>& gifts) {
  std::vector<GiftLine> lines;
  for (const std::string& text : gifts)
    if (const Json gift = readJson(text); gift.is_object()) lines.push_back(readGift(gift));
  lists[list] = std::move(lines);
}

std::vector<GiftLine> AwardModel::getJsonAwardList(int list) const {
  const auto lines = lists.find(list);
  return lines == lists.end() ? std::vector<GiftLine>{} : lines->second;
}

GiftLine AwardModel::getJsonAward(int list, int id) const {
  for (const GiftLine& line : getJsonAwardList(list))
    if (line.id == id) return line;
  return {};
}
