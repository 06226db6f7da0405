#include "game/award/AwardModel.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/platform/Log.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"

namespace {

using Json = nlohmann::json;

int number(const Json& gift, const char* field) {
  const auto value = gift.find(field);
  if (value == gift.end()) return 0;
  if (value->is_string()) return Cell(value->get_ref<const std::string&>());
  return value->is_number() ? value->get<int>() : 0;
}

constexpr struct {
  const char* field;
  const char* nameId;
} AMOUNTS[] = {
    {"anima", "mailAward_4"},
    {"battleSoul", "battleSoul"},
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
    {"strengthenStone", "strengthenStone"},
    {"heroSoul", "heroSoul"},
    {"yuanbao", "gameYuanBao"},
};

GiftLine readGift(const std::string& text) {
  const Json gift = Json::parse(text);
  GiftLine line{.id = number(gift, "id")};
  for (const auto& [field, nameId] : AMOUNTS)
    if (const int amount = number(gift, field); amount > 0) line.amounts.push_back({lang(nameId), amount});
  const int trialLevel = number(gift, "testVipLevel");
  if (trialLevel > 0 && number(gift, "testVipExpired") > 0)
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

void AwardModel::setJsonAwardList(int list, const std::vector<std::string>& gifts) {
  std::vector<GiftLine> lines;
  for (const std::string& gift : gifts) try {
      lines.push_back(readGift(gift));
    } catch (const Json::exception& error) {
      trace("unreadable gift " + gift + ": " + error.what());
    }
  lists[list] = std::move(lines);
}

std::vector<GiftLine> AwardModel::getJsonAwardList(int list) const {
  const auto lines = lists.find(list);
  return lines == lists.end() ? std::vector<GiftLine>{} : lines->second;
}

std::vector<GiftLine::Amount> AwardModel::getJsonAward(int list, int id) const {
  for (const GiftLine& line : getJsonAwardList(list))
    if (line.id == id) return line.amounts;
  return {};
}
