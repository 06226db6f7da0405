/*
 * Leads from a tap on a rival to a battle. challenge() looks at the attempts left and at the pause
 * first, and opens ArenaAlert when neither stands in the way. Otherwise the player is offered
 * another attempt or the end of his pause for gold, with BuyChallenge or EndPause handed to
 * spendGold() as the question for the server. awardOf() puts the award of a rank into words, here
 * for what a win would bring.
 */
#include "game/arena/ArenaPanels.h"
#include "game/battle/FightModel.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/net/Questions.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/NameColor.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"
#include "proto/Arena.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/VipFunc.h"
#include "proto/contest.pb.h"

namespace {

struct EndPause {
  auto message() const { return request(Ask::ClearArenaPause); }
  bool isAnswer(const msg::ArenaResMsg&) const { return true; }
};
struct BuyChallenge {
  auto message() const { return request(Ask::BuyArenaAttempt); }
  bool isAnswer(const msg::ArenaResMsg&) const { return true; }
};

class ArenaAlert : public View {
  static constexpr auto UI_NAME = "UIArenaAlert";
  ELEMENT(Label, lb_pvpMsg);
  ELEMENT(Node, con_face);
  ELEMENT(Label, lb_AtkVauletxt);
  ELEMENT(Label, lb_ArgValuetxt);
  ELEMENT(Label, lb_RankValuetxt);
  ELEMENT(Button, btn_ok);
  ELEMENT(Button, btn_cancel);

 public:
  explicit ArenaAlert(const ArenaVo& rival) : View(UI_NAME) {
    lb_pvpMsg.text(lang("arena_pvp", {{"value", rival.userName}}));
    con_face.add<DisplayImageLoader>(faceOf(rival.sex), con_face.size());
    // The ladder only knows how strong he was when he came.
    compareStrength(lb_AtkVauletxt, rival.atkValue, user().fightForce);
    compareStrength(lb_ArgValuetxt, rival.argValue, user().firstFightValue);
    const int own = model<ArenaModel>().myArenaVo.rank;  // 0: the ladder leaves him out
    // A smaller number is a better rank: for a player at 5, a rival at 3 is a rise and one at 8 is
    // not. Without a rank of his own, whoever he beats is a rise.
    const bool wouldRise = !own || rival.rank < own;
    lb_RankValuetxt.text(wouldRise ? awardOf(rival.rank) : lang("arena_noRise"));
    if (!wouldRise) lb_RankValuetxt.color(0xC0B090);
    on<BattleBegins>([this](auto&) { remove(); });
    btn_cancel.onTap([this] { remove(); });
    // Holds a copy of the rival, since the reference given to the constructor may be gone by the
    // time of the tap.
    btn_ok.onTap([this, rival] {
      model<FormationModel>().fight = {
          .type = BattleType::Arena, .stronghold = rival.userId, .battleMapUrl = ARENA_FIELD};
      sendBattle(BattleType::Arena, {rival.rank}, rival.userId);
      remove();
    });
  }
};

void offerEndOfPause(const Owner& scene) {
  // The price is a function and not a number, because it follows from what is left of the pause at
  // the moment it is called.
  spendGold(scene,
            {VipFunc::ClearArenaPause, [] { return priceOfArenaPause(model<ArenaModel>().pauseLeft()); }},
            lang("arena_consumeComfirm"), EndPause());
}

void offerChallenge(const Owner& scene) {
  const VipModel& vip = model<VipModel>();
  const int left = vip.usesLeft(VipFunc::BuyArenaAttempt, &VipInfo::arenaBuyNum);
  // Reads the model at each call, so it tells of the attempts he has then and not of those he had
  // at the tap.
  const auto hasNone = [] { return model<ArenaModel>().leaveTimes <= 0; };  // midnight brings new ones
  if (left > 0)
    return spendGold(scene, VipFunc::BuyArenaAttempt, lang("arena_number1", {{"value", left}}),
                     BuyChallenge(), hasNone);
  const bool isForSale = left + vip.getVipFunc(VipFunc::BuyArenaAttempt) > 0;
  alert(scene, lang(isForSale ? "arena_number" : "arena_number2"));
}

}  // namespace

// Joins the amounts that are not 0, with a mark between two of them. Coins 500, prestige 0 and
// yuanbao 20 give two parts and one mark. A rank without a row gets the words of "gameWu", a row
// of nothing but zeros an empty string.
std::string awardOf(int rank) {
  const ArenaAwardInfo* award = getArenaAward(rank);
  if (!award) return lang("gameWu");
  std::string words;
  for (const auto& [amount, name] :
       {std::pair(award->coin, "gameQianBi"), std::pair(award->prestige, "prestige"),
        std::pair(award->yuanbao, "gameYuanBao")})
    if (amount) words += (words.empty() ? "" : "、") + std::to_string(amount) + lang(name);
  return words;
}

void challenge(const Owner& scene, const ArenaVo& rival) {
  const ArenaModel& arena = model<ArenaModel>();
  if (arena.leaveTimes <= 0) return offerChallenge(scene);  // first: without one a pause is worth nothing
  // pauseLeft() does not go below 0, so 0 stands both for a pause that is over and for none at
  // all.
  if (arena.pauseLeft() > 0) return offerEndOfPause(scene);
  closeWith(popUp<ArenaAlert>(rival), scene);
}
