#include "server/Welcome.h"

#include <set>

#include "engine/platform/Time.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/main/MainIconButtonInfo.h"
#include "game/player/LvAndExpInfo.h"

namespace {

// Functions of the main screen that no point of the campaign opens are there from the start.
std::vector<int> functionsFromTheStart() {
  std::set<int> opened;
  for (const auto& point : table<StorylinePointInfo>())
    opened.insert(point.openFunctionId.begin(), point.openFunctionId.end());
  std::vector<int> functions;
  for (const auto& function : table<MainIconButtonInfo>())
    if (!opened.contains(function.id)) functions.push_back(function.id);
  return functions;
}

std::string joined(const std::vector<int>& numbers) {
  std::string text;
  for (int number : numbers) text += (text.empty() ? "" : ",") + std::to_string(number);
  return text;
}

void add(const Purse& purse, msg::PlayerInfoResMsg& message) {
  message.set_coin(purse.coin);
  message.set_yuanbao(purse.gold);
  message.set_anima(purse.anima);
  message.set_peach(purse.peach);
  message.set_prestige(purse.prestige);
  message.set_battlesoul(purse.battleSoul);
  message.set_herosoul(purse.heroSoul);
  message.set_bluesoul(purse.blueSoul);
  message.set_purplesoul(purse.purpleSoul);
  message.set_orangesoul(purse.orangeSoul);
  message.set_wusoul(purse.wuSoul);
  message.set_strengthenstone(purse.strengthenStone);
  message.set_minstone(purse.merit);
  message.set_hoe(purse.hoe);
  message.set_piece1(purse.gemFragments);
  message.set_piece2(purse.gemEssence);
  message.set_magicitempiece(purse.magicFragments);
}

void add(const Campaign& campaign, msg::PlayerInfoResMsg& message) {
  message.set_zzchapterid(campaign.map);
  message.set_zznodeid(campaign.point);
  message.set_zzcurrentlyids(joined(campaign.open));
  message.set_zzdialogflag(campaign.storySeen);
  message.set_tzchapterid(campaign.challengeMap);
  message.set_tznodeid(campaign.challengePoint);
}

}  // namespace

msg::PlayerInfoResMsg snapshot(const Player& player, int32_t seed) {
  static const std::vector<int> functions = functionsFromTheStart();
  const LvAndExpInfo* level = table<LvAndExpInfo>().find(player.level);
  msg::PlayerInfoResMsg message;
  message.set_msgcheckcode(seed);
  message.set_servertime(wallClock());
  message.set_serverid(1);
  message.set_userid(player.id);
  message.set_name(player.name);
  message.set_sex(player.sex);
  message.set_level(player.level);
  message.set_exp(player.exp);
  message.set_expmax(level ? level->exp : 0);
  message.set_viplevel(player.vipLevel);
  message.set_payamount(player.goldBought);
  message.set_prestigelevel(player.prestigeLevel);
  message.set_roleheroid(player.roleHero);
  message.set_roleskillid(player.roleSkill);
  message.mutable_funcids()->Add(functions.begin(), functions.end());
  message.mutable_funcids()->Add(player.functions.begin(), player.functions.end());
  message.set_collecttype(0);
  add(player.purse, message);
  add(player.campaign, message);
  return message;
}

void welcome(Session&) {}
