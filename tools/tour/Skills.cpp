// Every effect of the table on a small field of its own, at the moment when it strikes.

#include <map>
#include <span>

#include "engine/scene/Image.h"
#include "game/battle/BattleSceneView.h"
#include "game/battle/SkillEffect.h"
#include "game/battle/SkillScope.h"
#include "game/core/Resources.h"
#include "game/hero/HeroModel.h"
#include "proto/Battle.h"
#include "tools/tour/Tour.h"

namespace {

constexpr auto MAP = "ZZ_ZD_GuanKou.jpg";
// Camp first, then seat. All three have to be taken in armies(): there they are the heroes 520,
// 1060 and 23.
constexpr BattleSeat ACTOR{1, 6}, ENEMY{2, 2}, FRIEND{1, 1};

// One skill for each effect.
std::vector<const SkillInfo*> skillsToShow() {
  // The first skill with an effect is kept, as try_emplace leaves an entry that is there alone.
  // The map also sorts by effect, which keeps the pages in the same order from run to run. The
  // pointers lead into the table itself.
  std::map<int, const SkillInfo*> byEffect;
  for (const SkillInfo& skill : table<SkillInfo>())
    if (getEffectInfo(skill)) byEffect.try_emplace(skill.skillEffectID, &skill);
  std::vector<const SkillInfo*> skills;
  for (const auto& [effect, skill] : byEffect) skills.push_back(skill);
  return skills;
}

// The same heroes for each scene, all at full health, so that the pictures differ by the skill
// alone.
BattleResList armies() {
  BattleResList fight{.battleType = BattleType::Storyline};
  auto join = [&fight](int camp, int seat, int id) {
    fight.heroes.push_back(
        {.id = id, .at = {camp, seat}, .health = 900, .maxHealth = 900, .heroInfo = getHeroInfo(id)});
  };
  for (const auto& [seat, id] : {std::pair{1, 23}, {2, 501}, {6, 520}, {7, 300}}) join(1, seat, id);
  for (const auto& [seat, id] : {std::pair{1, 1056}, {2, 1060}, {3, 1090}, {6, 1075}, {10, 1178}})
    join(2, seat, id);
  return fight;
}

// A field of its own, whose clock stops at the moment that is worth a picture.
struct Moment {
  using Show = std::function<Sequence(BattleSceneView&, std::function<void()> stop)>;

  // The field is given this object's own fight, heroes and clock, and the callback keeps its
  // address, so a Moment must stay where it was made. That is why showAll holds them by pointer.
  Moment(Node& on, BattleResList told, Rect at, const Show& show) : fight(std::move(told)) {
    Node& frame = on.add();
    frame.position(at.x, at.y);
    // The field is laid out at full size and shrunk as a whole: a quarter of the width gives a
    // scale of 0.25. The clip is therefore given in full-size measures.
    frame.scale(at.width / Stage::BASE_WIDTH);
    frame.clip(Rect{0, 0, Stage::BASE_WIDTH, Stage::BASE_HEIGHT});
    auto& field = frame.add<BattleSceneView>(fight, heroes, clock, MAP);
    play(field, show(field, [this] { clock.stop(); }));
  }

  BattleResList fight;
  // Built from the fight, so it must stay declared after it: members come to life in this order.
  BattleAttributeManager heroes{fight};
  // Runs on the stage's clock, but can be stopped alone, so each field freezes at its own blow
  // while its neighbours play on.
  Clock clock{stage().clock()};
};

struct Scene {
  BattleResList fight;
  Moment::Show show;
};

// The blow is taken by value because this is a coroutine: it goes on after the call has returned,
// when a reference to the caller's copy could be gone. The field must outlive it.
Sequence strike(BattleSceneView& field, Blow blow, std::function<void()> lands) {
  if (blow.standsBeside) co_await field.runUp(blow.who, blow.target);
  co_await field.attack(blow, std::move(lands));
}

// A skill for one's own side goes to the friend, any other to the enemy. The action is written
// into the fight too, which is what battlePacks is given, while the show itself plays from the
// blow.
Scene sceneOf(const SkillInfo& skill) {
  const Blow blow{.who = ACTOR,
                  .target = skill.effectObject == SkillSide::Own ? FRIEND : ENEMY,
                  .skillId = skill.skillId,
                  .standsBeside = skill.isNotMove == 1};
  BattleResList fight = armies();
  fight.actions.push_back({.actor = ACTOR, .attacks = {{.skillId = skill.skillId}}});
  // Captured by copy, since the show runs long after this function has returned.
  return {fight, [blow](BattleSceneView& field, std::function<void()> stop) {
            return strike(field, blow, std::move(stop));
          }};
}

Scene sceneOf(const CommanderVo& cast) {
  BattleResList fight = armies();
  fight.casts.push_back(cast);
  return {fight, [cast](BattleSceneView& field, std::function<void()> stop) {
            return field.cast(cast, std::move(stop));
          }};
}

// Side by side, as many as a page holds.
void showAll(Tour& tour, const std::string& name, const std::vector<Scene>& scenes) {
  constexpr int IN_A_ROW = 4, ON_A_PAGE = IN_A_ROW * IN_A_ROW;
  constexpr Size SIZE{Stage::BASE_WIDTH / IN_A_ROW, Stage::BASE_HEIGHT / IN_A_ROW};
  for (size_t first = 0; first < scenes.size(); first += ON_A_PAGE) {
    // The last page may be shorter: 20 scenes make one of 16 and one of 4, and the pictures end in
    // 1 and 2.
    const std::span page(scenes.begin() + first, std::min<size_t>(ON_A_PAGE, scenes.size() - first));
    std::vector<std::string> packs{layout("Battle_comm"), pack("battleCommUI"), pack("UIResCommon"),
                                   "ImageIcon", img(MAP, std::string("img/") + MAP)};
    for (const Scene& scene : page) std::ranges::copy(battlePacks(scene.fight), std::back_inserter(packs));
    tour.load(packs);
    Node& sheet = stage().root().add<Fill>(stage().width(), stage().height());
    std::vector<std::unique_ptr<Moment>> moments;
    for (int place = 0; const Scene& scene : page) {
      // Filled row by row: place 5 is in the second column of the second row.
      const Rect at{SIZE.width * static_cast<float>(place % IN_A_ROW),
                    SIZE.height * static_cast<float>(place / IN_A_ROW), SIZE.width, SIZE.height};
      moments.push_back(std::make_unique<Moment>(sheet, scene.fight, at, scene.show));
      ++place;
    }
    // Long enough for the fields to come to their blow and stop. One that has not done so by then
    // is shown as far as it got.
    tour.pass(5s);
    tour.picture(name + "-" + std::to_string(first / ON_A_PAGE + 1));
    // The fields go first, while the moments they draw on are still alive; those end with this
    // turn of the loop.
    sheet.remove();
    tour.step();
  }
}

const TourPart skills(2, [](Tour& tour) {
  std::vector<Scene> scenes;
  for (const SkillInfo* skill : skillsToShow()) scenes.push_back(sceneOf(*skill));
  showAll(tour, "002-skills", scenes);

  scenes.clear();
  // The camps take turns by the id: an even one such as 6 is cast by camp 1, an odd one such as 7
  // by camp 2.
  for (const ArmyAdviserSkillInfo& skill : table<ArmyAdviserSkillInfo>())
    scenes.push_back(sceneOf(CommanderVo{.camp = 1 + skill.skillId % 2, .skillId = skill.skillId}));
  showAll(tour, "002-advisers", scenes);

  // This one leaves stop unused, so its clock runs on and the pause below alone picks the moment.
  const Moment::Show banner = [](BattleSceneView& field, std::function<void()>) {
    return field.cast({.camp = 1, .skillId = 6}, [] {});
  };
  Node& sheet = stage().root().add();
  Moment moment(sheet, armies(), {0, 0, Stage::BASE_WIDTH, Stage::BASE_HEIGHT}, banner);
  tour.pass(1700ms);
  tour.picture("002-adviser");
  sheet.remove();  // before the fight that it shows
  tour.step();
});

}  // namespace
