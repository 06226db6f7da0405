#pragma once

#include <any>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

// A module is a feature that opens and closes: a scene, a panel, an effect. Whoever opens one needs nothing
// of it but its name and what it takes:
//   open(STORYLINE, 301);
//   close(VIP);

struct None {};

template <class Argument = None>
struct Module {
  const char* name;
};

void openModule(std::string_view name, std::any argument);
void closeModule(std::string_view name);
bool isModuleOpen(std::string_view name);  // opening ones too

template <class Argument>
void open(const Module<Argument>& module, std::type_identity_t<Argument> argument) {
  openModule(module.name, std::move(argument));
}
inline void open(const Module<>& module) { openModule(module.name, None()); }
template <class Argument>
void open(const Module<std::optional<Argument>>& module) {
  openModule(module.name, std::optional<Argument>());
}
template <class Argument>
void close(const Module<Argument>& module) {
  closeModule(module.name);
}
template <class Argument>
bool isOpen(const Module<Argument>& module) {
  return isModuleOpen(module.name);
}

// As tables and typed words name it: "STORYLINE_START" or "STORYLINE", the argument as a text.
// False when there is no such module, or when it takes what no text can say.
bool openByText(std::string_view name, std::string_view argument = "");

struct AwardNotice;
struct DeliveryLogVo;
struct FlowerReceiver;
struct RewardVo;
struct SpecialAward;

// What the application itself shows.
inline constexpr Module<> NETWORK_ISSUE{"NETWORK_ISSUE"};
inline constexpr Module<> LEVEL_UP{"LEVEL_UP"};

// Rewards.
inline constexpr Module<std::shared_ptr<const RewardVo>> REWARD{"REWARD"}, AWARD{"AWARD"},
    COMMON_AWARD{"COMMON_AWARD"};
inline constexpr Module<AwardNotice> AWARD_POPUP{"AWARD_POPUP"};
inline constexpr Module<SpecialAward> SPECIAL_AWARD{"SPECIAL_AWARD"};

// Campaign, line-up and battle.
inline constexpr Module<int> STORYLINE{"STORYLINE"}, CHALLENGE{"CHALLENGE"};  // the map's id
inline constexpr Module<> STORYLINE_SELECT{"STORYLINE_SELECT"}, BATTLE_REPORT{"BATTLE_REPORT"};
inline constexpr Module<std::optional<int>> CHALLENGE_SELECT{"CHALLENGE_SELECT"};  // the map to begin with
enum class FormationMode { BeforeBattle = 1, EditOnly = 2, ForEscort, ForTournament };
inline constexpr Module<FormationMode> ZHENGFA{"ZHENGFA"};
inline constexpr Module<> BATTLE{"BATTLE"};  // shows what FightModel holds, over the scene

// Main screen and city.
inline constexpr Module<> GAMEWJFA{"GAMEWJFA"}, HELPER{"HELPER"}, SELECT_ROLE{"SELECT_ROLE"}, HOME{"HOME"},
    GUID_HOIST{"GUID_HOIST"}, TEACH_TASK{"TEACH_TASK"};
inline constexpr Module<int> PRODUCE{"PRODUCE"}, PRODUCTION{"PRODUCTION"};  // the building
inline constexpr Module<int> STORY_DIALOGUE{"STORY_DIALOGUE"};              // story/<id>.xml

// Equipment, heroes, talismans.
inline constexpr Module<> EQUIPMENT{"EQUIPMENT"}, FORGE_SOUL{"FORGE_SOUL"}, UP_ITEM_PACK{"UP_ITEM_PACK"},
    CONSUME_TXTSELECT{"CONSUME_TXTSELECT"}, RECRUIT{"RECRUIT"}, HEROSOUL{"HEROSOUL"},
    HERO_EXTRACT{"HERO_EXTRACT"}, ARMY_ADVISER{"ARMY_ADVISER"}, ARMY_ADVISER_INFO{"ARMY_ADVISER_INFO"},
    BOOK{"BOOK"}, DANCE_SOUL{"DANCE_SOUL"}, HERO_TRAIN{"HERO_TRAIN"}, HERO_UP_STAR{"HERO_UP_STAR"};
inline constexpr Module<int> HERO_TRAIN_LINE{"HERO_TRAIN_LINE"};           // one of three
inline constexpr Module<std::optional<int>> HUFU{"HUFU"};                  // the hero to begin with
inline constexpr Module<int> GEMSTONE_TRAIN{"GEMSTONE_TRAIN"};             // the gem, set in a worn talisman
inline constexpr Module<std::optional<int64_t>> STRENGTHEN{"STRENGTHEN"};  // the item to begin with

// Other players.
inline constexpr Module<> BUND{"BUND"}, OTHER_BUND{"OTHER_BUND"}, BUND_BATTLE{"BUND_BATTLE"},
    OPEN_BUND_WATER{"OPEN_BUND_WATER"}, BUND_DONATE{"BUND_DONATE"}, BIG_DIAL{"BIG_DIAL"}, CHAT{"CHAT"},
    MAIL_BOX{"MAIL_BOX"}, HAILFELLOW{"HAILFELLOW"}, ARENA{"ARENA"}, RANK_LIST{"RANK_LIST"},
    GONGFU_MATCH{"GONGFU_MATCH"};
inline constexpr Module<std::optional<int64_t>> ROLEINFO{"ROLEINFO"};  // whose profile, or the player's own
inline constexpr Module<FlowerReceiver> SENDFLOWER{"SENDFLOWER"};

// Modes, escort and mines.
inline constexpr Module<> GONGXUN{"GONGXUN"}, TRAINING_UI{"TRAINING_UI"}, TRAINING_SCENE{"TRAINING_SCENE"},
    DIGONG{"DIGONG"}, WORLD_BOSS{"WORLD_BOSS"}, DELIVERY{"DELIVERY"}, GOLDORE{"GOLDORE"};
inline constexpr Module<DeliveryLogVo> DELIVERY_POP{"DELIVERY_POP"};  // a robbery of the player's cart

// Activities, welfare, economy, games.
inline constexpr Module<std::optional<int>> EXCITING_ACTIVITY{
    "EXCITING_ACTIVITY"};  // whose page to show first
inline constexpr Module<> SEM_ACTIVITY{"SEM_ACTIVITY"}, SIGN{"SIGN"}, DAY_SIGN{"DAY_SIGN"},
    SIGN_AWARD{"SIGN_AWARD"}, SEVEN_DAY_AWARD{"SEVEN_DAY_AWARD"}, LANDING_AWARD{"LANDING_AWARD"},
    PRIVILEGE_AWARD{"PRIVILEGE_AWARD"}, GOLDCOIN_AWARD{"GOLDCOIN_AWARD"}, BACK_GIFT{"BACK_GIFT"},
    FIRST_RECHARGE_GIFT{"FIRST_RECHARGE_GIFT"}, DAILY{"DAILY"}, VIP{"VIP"}, LUSTER_PASS{"LUSTER_PASS"},
    FILLMONEY{"FILLMONEY"}, ONLINECUSTOMSERVICE{"ONLINECUSTOMSERVICE"}, STORE{"STORE"},
    MYSTICAL_STORE{"MYSTICAL_STORE"}, MONEY_TREE{"MONEY_TREE"}, QUARRY{"QUARRY"}, REPUTATION{"REPUTATION"},
    SALARY{"SALARY"}, TREASURY{"TREASURY"}, TREASURY_GAME{"TREASURY_GAME"}, XIAOYAOYOU{"XIAOYAOYOU"};
