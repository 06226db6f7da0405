/*
 * Knows which module lies behind which button, and whether the player has it yet. One table of
 * pairs is read both ways: from a button to its module for opening it, and from a module to its
 * button for asking whether it is open. That answer comes from the table of main buttons together
 * with the ids the player has opened. Apart from that, announced() hands a newly opened function
 * to a bar and waits until the bar is done.
 */
#include "game/main/MainButtons.h"

#include <algorithm>

#include "game/player/UserModel.h"
#include "game/ui/Modules.h"

namespace {

struct Way {
  std::string_view button, room;
};
// Searches from either side stop at the first hit. A module entered under two buttons would be
// judged by isRoomOpen() after the upper one alone.
constexpr Way WAYS[] = {
    // The lower bar
    {"btn_zhengzhan", STORYLINE.name},
    {"btn_tiaozhan", CHALLENGE_SELECT.name},
    {"btn_guanqia", STORYLINE_SELECT.name},
    {"btn_xyybutton", XIAOYAOYOU.name},
    {"btn_home", HOME.name},
    {"btn_hufu", HUFU.name},
    {"btn_haoyou", HAILFELLOW.name},
    {"btn_tongmeng", BUND.name},
    {"btn_junshi", ARMY_ADVISER.name},
    {"btn_zhuangbei", EQUIPMENT.name},
    {"btn_tianshu", BOOK.name},
    {"btn_wuhun", DANCE_SOUL.name},
    {"btn_zhenxing", ZHENGFA.name},
    {"btn_wjbutton", HERO_UP_STAR.name},
    {"btn_zmbutton", HERO_EXTRACT.name},
    {"btn_chat", CHAT.name},
    // The upper one
    {"btn_helper", HELPER.name},
    {"btn_rican", DAILY.name},
    {"btn_shenmishangdian", MYSTICAL_STORE.name},
    {"btn_fenglu", SALARY.name},
    {"btn_meiriqiandao", DAY_SIGN.name},
    {"btn_jingcaihuodong", EXCITING_ACTIVITY.name},
    {"btn_libao", BACK_GIFT.name},
    {"btn_shouconglibao", FIRST_RECHARGE_GIFT.name},
    {"btn_denglulibao", LANDING_AWARD.name},
    {"btn_tequanlibao", PRIVILEGE_AWARD.name},
    {"btn_czlbbutton", GOLDCOIN_AWARD.name},
    {"btn_sevenAward", SEVEN_DAY_AWARD.name},
    {"btn_huodong", SEM_ACTIVITY.name},
    // The helper panel
    {"btn_caishi", QUARRY.name},
    {"btn_zhaocai", MONEY_TREE.name},
    {"btn_gongxun", GONGXUN.name},
    {"btn_lianhun", FORGE_SOUL.name},
    {"btn_yunbiao", DELIVERY.name},
    {"btn_jinji", ARENA.name},
    {"btn_xunlian", TRAINING_UI.name},
    {"btn_tanbao", DIGONG.name},
    {"btn_taofalvbu", WORLD_BOSS.name},
    {"btn_mijingxunbao", TREASURY.name},
    {"btn_biwudahui", GONGFU_MATCH.name},
    {"btn_shengwang", REPUTATION.name},
    {"btn_zhaomu", RECRUIT.name},
    {"btn_youjian", MAIL_BOX.name},
    {"btn_lusterpasslibao", LUSTER_PASS.name},
    {"btn_zaixiankefu", ONLINECUSTOMSERVICE.name},
    {"btn_paihangbang", RANK_LIST.name},
    {"btn_jinkuang", GOLDORE.name},
    {"btn_shenjiang", HERO_TRAIN.name},
    {"btn_xiaofei", CONSUME_TXTSELECT.name},
};

}  // namespace

std::string_view roomBehind(std::string_view btn) {
  const auto* way = std::ranges::find(WAYS, btn, &Way::button);
  // Empty for a button without an entry, and callers test for that before they open anything.
  return way == std::end(WAYS) ? "" : way->room;
}

void leadToRoom(Button& button) {
  const std::string_view room = roomBehind(button.name());
  // The view is copied into the handler and points into the constant table, so it outlasts the
  // tap. Buttons without a module get no handler here.
  if (!room.empty()) button.onTap([room] { openByText(room); });
}

bool isButtonOpen(std::string_view btn) {
  const MainIconButtonInfo* info = getMainIconButtonInfoByButtonName(btn);
  const auto& open = user().openMainIconButtonIds;
  // Three cases: no row in the table means open; a row with ifOpen unset means closed for
  // everybody; otherwise the player's own list must hold its id.
  return !info || (info->ifOpen && std::ranges::count(open, info->id));
}

bool isRoomOpen(std::string_view room) {
  const auto* way = std::ranges::find(WAYS, room, &Way::room);
  // A module that no button leads to counts as open.
  return way == std::end(WAYS) || isButtonOpen(way->button);
}

Wait<> announced(const MainIconButtonInfo& button) {
  return Wait<>([&button](const Owner& wait, const std::function<void()>& go) {
    // Listening starts before the event goes out, since a bar may finish at once and its answer
    // would otherwise be missed. The id is compared because several functions can be under way.
    // The button is held by reference and must outlive the wait.
    on<OpenFunctionIconOver>(wait, [&button, go](const OpenFunctionIconOver& over) {
      if (over.id == button.id) go();
    });
    // Lives only as long as this function, so a bar has to set it while the event is being
    // handled, not later.
    bool isTaken = false;
    emit(OpenFunctionIcon{button, isTaken});
    if (!isTaken) go();
  });
}
