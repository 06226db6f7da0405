/*
 * Plays the clips of a skill in step with the fight and names beforehand the packs to load.
 * playSkillEffect follows a row of EffectInfo: it waits for frames, shows the clips that
 * SkillShape has placed, and calls lands at the hit, the moment that framesToHit counts. Skills
 * numbered from 10001 have no such row; addCommonHit gives whoever is struck a single clip
 * instead. battlePacks gathers the clips of both kinds.
 */
#include "game/battle/SkillEffect.h"

#include <set>

#include "game/battle/CommanderSkill.h"
#include "game/battle/FightModel.h"
#include "game/battle/SkillScope.h"
#include "game/battle/SkillShape.h"
#include "game/ui/Effects.h"

namespace {

constexpr milliseconds AFTER_ONLY_CLIP = 200ms;
constexpr int FIRST_COMMON_HIT = 10001;  // SkillInfo::skillEffectID
constexpr std::array COMMON_HITS{"SKTBingXiPuTongShouJi",   "SKTDuXiPuTongShouJi",  "SKTFengXiPuTongShouJi",
                                 "SKTGongJianPuTongShouJi", "SKTHuoXiPuTongShouJi", "SKTLeiXiPuTongShouJi"};

std::string commonHit(const SkillInfo& skill) {
  const auto kind = static_cast<size_t>(skill.skillEffectID - FIRST_COMMON_HIT);  // huge for any other skill
  return kind < COMMON_HITS.size() ? COMMON_HITS[kind] : "";
}

void addClips(std::set<std::string>& clips, int skillId, int camp) {
  const SkillInfo* skill = table<SkillInfo>().find(skillId);
  if (!skill) return;
  // This name and those below may be empty; battlePacks takes the empty one out at the end.
  clips.insert(commonHit(*skill));
  if (const EffectInfo* effect = getEffectInfo(*skill))
    for (const auto* names : {&effect->attEffectOneName, &effect->attEffectTwoName, &effect->attedEffectName})
      clips.insert(nameFor(camp, *names));
}

// The hit comes by value: this runs beside playSkillEffect and may outlast it, where the hit is a
// mere local.
Sequence playFirstClip(BattleSceneView& field, SkillHit hit) {
  co_await frames(field, hit.effect.attEffectOneFrame);
  show(field, field.skillUPLayer, firstClip(hit));
}

}  // namespace

const EffectInfo* getEffectInfo(const SkillInfo& skill) {
  const int id = skill.skillEffectID;
  return id > 0 && id < FIRST_COMMON_HIT ? table<EffectInfo>().find(id) : nullptr;
}

// With 10, 5 and 8 for attEffectTwoFrame, attedEffectFrame and attackedFrame this is 18;
// playSkillEffect waits 10, then 5, then 3.
int framesToHit(const EffectInfo& effect) {
  return effect.attEffectTwoFrame + std::max(effect.attedEffectFrame, effect.attackedFrame);
}

// The actor's figure and his first clip go on by themselves, while the area and the hits follow each other.
Sequence playSkillEffect(BattleSceneView& field, Blow blow, std::function<void()> lands) {
  // Only for skills for which getEffectInfo finds a row: both results are used without a test.
  const SkillInfo& skill = *table<SkillInfo>().find(blow.skillId);
  const EffectInfo& effect = *getEffectInfo(skill);
  AvatarView* actor = field.getAvatarView(blow.who);
  if (!actor) co_return;
  const SkillHit hit{skill, effect, blow, actor->position(), field.heroes()};

  if (skill.isNotName == 1) emit(SkillNamed{field.heroes(), blow.who.camp, skill.skillName});
  actor->avatarMC.attack(std::max(1, skill.skillAttack));
  play(field.skillUPLayer, actor->finish());
  play(field.skillUPLayer, playFirstClip(field, hit));

  co_await frames(field, effect.attEffectTwoFrame);
  field.cameraShake(effect.alreadyHit[0]);
  const Ref<Clip> area = show(field, field.skillUPLayer, areaClips(hit));
  co_await frames(field, effect.attedEffectFrame);
  const Ref<Clip> struck = show(field, field.skillUPLayer, hitClips(hit));
  if (!effect.attedEffectName.empty() || skill.effectScope == SkillScope::Cross)
    field.cameraShake(effect.alreadyHit[1]);
  if (effect.attackedFrame > effect.attedEffectFrame)
    co_await frames(field, effect.attackedFrame - effect.attedEffectFrame);
  lands();

  const Ref<Clip> last = struck ? struck : area;
  // A skill over a row spares 3 frames: a clip that ends at 20 is awaited to 17, provided that
  // attackedFrame is below 17, otherwise to 20.
  if (last) co_await shows(*last, lastFrameAwaited(hit, last->lastFrame()));
  // True when just one of the two clips is named; with both or neither there is no pause.
  if (effect.attEffectTwoName.empty() != effect.attedEffectName.empty())
    co_await pause(field.clock(), AFTER_ONLY_CLIP);
}

void addCommonHit(AvatarView& struck, const SkillInfo& skill) {
  static constexpr std::array<Point, 3> MOUNTS{{{0, -100}, {0, -50}, {0, 0}}};  // head, body, feet
  const std::string clip = commonHit(skill);
  // A negative position wraps to a huge number, so it fails the range test just as 3 does, and no
  // clip is added.
  const auto mount = static_cast<size_t>(skill.comAtkedPosition);
  if (!clip.empty() && mount < MOUNTS.size())
    playOnce(struck.addClip(struck.hitSprite, clip, Clip::USUAL_RATE, MOUNTS[mount]));
}

std::vector<std::string> battlePacks(const BattleResList& fight, bool showsSkills) {
  std::set<std::string> clips{AvatarView::ANGER_GLOW};
  for (const std::string& clip : getBufferMovUrl()) clips.insert(clip);
  if (showsSkills)
    for (const BattleVo& action : fight.actions) {
      for (const BattleAttackResultVo& attack : action.attacks)
        addClips(clips, attack.skillId, action.actor.camp);
      // Strikes come from the other camp, so its names are the ones to load.
      for (const BattleAttackResultVo& strike : action.strikes)
        addClips(clips, strike.skillId, action.actor.otherCamp());
    }
  for (const CommanderVo& cast : fight.casts)
    for (const std::string& clip : clipsOf(cast)) clips.insert(clip);
  clips.erase("");

  std::vector<std::string> packs;
  for (const std::string& clip : clips) packs.push_back(battleMovie(clip));
  for (const BattleHeroVo& hero : fight.heroes)
    packs.push_back(
        avatarPack(setRoleModelRes(fight, hero), hero.at.camp == 1 ? FACE_UP_LEFT : FACE_DOWN_RIGHT));
  return packs;
}
