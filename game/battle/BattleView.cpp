#include "game/award/RewardVo.h"
#include "game/battle/BattleController.h"
#include "game/battle/BattleMainUIView.h"
#include "game/battle/BattleResult.h"
#include "game/battle/BattleSceneView.h"
#include "game/battle/FightModel.h"
#include "game/battle/SkillEffect.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/core/Sounds.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "proto/Awards.h"
#include "proto/Battle.h"

namespace {

std::string mapPicture(const BattleResList& battle) {
  const std::string& file = battle.place.battleMapUrl;
  return file.empty() ? "ZZ_ZD_ChangBanPoTongBiZhuiJi.jpg" : file;
}

// The battle that FightModel holds, from its first blow until the player leaves it.
class BattleView : public Node {
 public:
  BattleView() {
    close(ZHENGFA);
    if (battle_.isReport) seen_ = std::make_shared<RewardVo>(RewardVo{.battle = battleInfo(battle_)});
    on<RepeatBattle>([this](const RepeatBattle& again) {
      if (result_) result_->remove();
      seen_ = again.reward;
      begin();
    });
    // Nobody misses a blow while he is asked something, or looks at what he was given just before.
    onFrame([this] {
      const bool isGiven = isOpen(REWARD) || isOpen(AWARD_POPUP);  // what he hasn't taken yet hides the fight
      isPlayerAsked() || (replay_ && isGiven) ? clock_.stop() : clock_.start();
    });
    begin();
  }

 private:
  void left() override {
    stopBgSound(false);
    for (const char* fanfare : {"battlewin", "battlefail"}) killSound(fanfare);
  }

  void begin() {
    for (const Ref<Node>& before : {Ref<Node>(field_), Ref<Node>(hud_)})
      if (before) before->remove();
    playBgSound("fight_scene", 0.5f);

    heroes_.emplace(battle_);
    field_ = add<BattleSceneView>(battle_, *heroes_, clock_, mapPicture(battle_));
    hud_ = add<BattleMainUIView>(battle_, *heroes_, field_->outLayer);
    controller_.emplace(battle_, *heroes_, *field_, clock_);
    offerButtons(hud_->btnView.btn_jieguobutton, hud_->btnView.btn_fangqibutton);

    replay_ = field_->add();
    play(*replay_, replay());
  }

  void offerButtons(Button& result, Button& abandon) {
    const bool isRefight = battle_.place.isNotRepeat();
    result.visible(seen_ || fights_.openResultBtn(isRefight));
    result.onTap([this] { skip(false); });
    abandon.visible(!seen_ && fights_.openAbandonBtn(isRefight));
    abandon.onTap([this] {
      alert(*this, lang("battle_2"),
            {.mode = AlertMode::ButtonOkAndCancel, .agreed = [this] { skip(!battle_.isFirst); }});
    });
    controller_->showButtonFun = [&result, &abandon] {
      result.visible(true);
      abandon.visible(true);
    };
  }

  Sequence replay() {
    co_await controller_->fight(*replay_);
    end(false);
  }

  // A blow that no longer lands is not to be heard under the fanfare.
  void skip(bool isAbandon) {
    field_->hush();
    end(isAbandon);
  }

  // Wherever the replay stands.
  void end(bool isAbandon) {
    if (!replay_) return;
    replay_->remove();
    isAbandon ? heroes_->halt() : heroes_->settle(battle_);

    stopBgSound(false);
    const bool isWin = battle_.isWon() && !isAbandon;
    if (battle_.battleType != BattleType::WorldBoss) playSound(isWin ? "battlewin" : "battlefail", 0.7f);
    if (seen_) {
      result_ = play(*this, showReward(inPanel(RewardPanelType::RepeatBattle, seen_)));
    } else {
      fights_.over(isAbandon);
      result_ = play(*this, showBattleResult(battle_, isAbandon));
    }
  }

  FightModel& fights_ = model<FightModel>();
  const BattleResList battle_ = fights_.battleResList();
  Clock clock_{stage().clock()};
  std::optional<BattleAttributeManager> heroes_;
  std::optional<BattleController> controller_;
  Ref<BattleSceneView> field_;
  Ref<BattleMainUIView> hud_;
  Ref<Node> replay_;  // there while the fight plays
  Ref<Node> result_;  // and this one from its end until the player leaves it
  Reward seen_;       // at its end: from then on the player only looks again
};

std::vector<std::string> picturesOf(const std::any&) {
  const BattleResList& battle = model<FightModel>().battleResList();
  std::vector<std::string> pictures = battlePacks(battle);
  pictures.push_back(img(mapPicture(battle), "img/" + mapPicture(battle)));
  return pictures;
}

void leave() { model<FightModel>().leave(); }

Sequence tellUnseen(Node& end) {
  co_await showBattleResult(model<FightModel>().battleResList(), false);
  end.remove();
}

// The server has decided it: without its scene the player still reads how it ended, and has what it brought.
void endUnseen() {
  close(ZHENGFA);
  if (model<FightModel>().battleResList().isReport) return leave();
  model<FightModel>().over(false);
  Node& end = mainView().add();
  end.onLeft(mainView(), leave);
  end.on<RewardExit>([&end](auto&) { end.remove(); });  // he has taken it
  play(end, tellUnseen(end));
}

const ModuleSpec battle =
    module<BattleView>(BATTLE, {.form = Form::OverScene,
                                .layouts = {"Battle_comm", "Battle_UIMain", "Battle_UIHp", "Battle_UIBtn",
                                            "Battle_UIAttribute", "BattleHero_Tip", "UIBattleArmyadviserTip"},
                                .optional = picturesOf,
                                .closed = leave,
                                .unseen = endUnseen});

}  // namespace
