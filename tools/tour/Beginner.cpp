/*
 * Plays the game as a newcomer would, one decision at a time, and keeps a diary of what it costs
 * him. A step begins with reading what is new on the screen and waiting for answers still due;
 * then the habits are tried in order, and the first that finds something to do ends the step.
 * Their judgement comes from the game's models, while their taps need elements within reach. Time
 * and taps go into the diary as they are spent, and the names of past taps help to recognise marks
 * that led nowhere.
 */
#include "tools/tour/Beginner.h"

#include <algorithm>
#include <cstdio>

#include "engine/controls/Button.h"
#include "engine/controls/Scroller.h"
#include "engine/scene/Stage.h"
#include "game/battle/BattleAttributeManager.h"
#include "game/battle/BattlePosition.h"
#include "game/battle/FightModel.h"
#include "game/campaign/InstanceDataMotor.h"
#include "game/economy/ProduceModel.h"
#include "game/formation/FormationModel.h"
#include "game/growth/BookModel.h"
#include "game/growth/HeroStars.h"
#include "game/hero/HeroExtractModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitModel.h"
#include "game/hero/Recruiting.h"
#include "game/item/BestItem.h"
#include "game/item/ItemModel.h"
#include "game/item/StrengthenModel.h"
#include "game/item/Strengthening.h"
#include "game/main/NewFunctions.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Buildings.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/Souls.h"
#include "tools/tour/Finger.h"
#include "tools/tour/Hint.h"

namespace {

// ---- What he sees

template <class Function>
void forAllShown(Node& from, const Function& function) {
  // A hidden node hides its children too, so the whole branch is left out. Parents come before
  // children.
  if (!from.visible()) return;
  function(from);
  for (int i = 0; i < from.children(); ++i) forAllShown(from.child(i), function);
}

int chineseCharacters(std::string_view text) {
  // Counts the first bytes of three-byte UTF-8 characters, 0xE0 to 0xEF. Following bytes and ASCII
  // do not match, so "桃园ab", eight bytes long, gives 2.
  return static_cast<int>(std::ranges::count_if(text, [](char byte) { return (byte & 0xF0) == 0xE0; }));
}

// A typewriter shows the same line again and again, each time with a bit more of it.
size_t partInCommon(const std::string& one, const std::string& other) {
  // In bytes; it stops at the end of the shorter text.
  return static_cast<size_t>(std::ranges::mismatch(one, other).in1 - one.begin());
}
// In a sorted set the text with the longest common beginning stands right beside the place of the
// new one, so two neighbours are enough. With "ab" known, "abcd" leaves "cd"; a known text leaves
// nothing. The result points into text and must not outlive it.
std::string_view freshPart(const std::set<std::string>& known, const std::string& text) {
  const auto after = known.lower_bound(text);
  size_t read = after == known.end() ? 0 : partInCommon(text, *after);
  if (after != known.begin()) read = std::max(read, partInCommon(text, *std::prev(after)));
  return std::string_view(text).substr(read);
}

const LineUp& lineUp() {
  const FormationModel& formations = model<FormationModel>();
  return *formations.getAllFormation().find(formations.currentlyZhenfaId);
}

// Who is stronger than the weakest on the field, or finds a free seat there; 0 nobody.
int heroToSeat() {
  // The lead hero does not count as the weakest, since he cannot be replaced. With 900 and 700 on
  // the field and 800 and 750 off it, the 800 is chosen because it beats 700. If nobody but the
  // lead is seated, weakest keeps its huge start and only a free seat helps.
  int best = 0, power = 0, weakest = std::numeric_limits<int>::max();
  for (const auto& [id, hero] : model<HeroModel>().getHeroList()) {
    const int strength = static_cast<int>(hero.combatPower);
    if (lineUp().seatOf(id)) {
      if (id != ROLE_HERO) weakest = std::min(weakest, strength);
    } else if (strength > power) {
      best = id, power = strength;
    }
  }
  return best && (lineUp().freeSeat() || power > weakest) ? best : 0;
}

int seatFor() {
  // Goes by the same rule as heroToSeat(): a free seat first, else that of the weakest who is not
  // the lead. So after heroToSeat() has named somebody, a seat is found; 0 means that there is
  // none.
  if (const int free = lineUp().freeSeat()) return free;
  int weakest = 0;
  for (int seat = 1; seat <= LineUp::SEATS; ++seat) {
    const HeroVo* hero = model<HeroModel>().getHeroVo(lineUp().heroOn(seat));
    if (!hero || hero->id == ROLE_HERO) continue;
    const HeroVo* last = weakest ? model<HeroModel>().getHeroVo(lineUp().heroOn(weakest)) : nullptr;
    if (!last || hero->combatPower < last->combatPower) weakest = seat;
  }
  return weakest;
}

// Magic weapons are left out because strengthens() chooses between two frames, one for weapons and
// one for whatever else there is.
bool canRise(const ItemVo& item) { return item.itemType != ItemType::MagicWeapon && canStrengthen(item); }

// The one that lies before him, or else what the first heroes of the line-up wear.
const ItemVo* itemToStrengthen() {
  const ItemVo* shown = model<StrengthenModel>().nowChoosedItemVo();
  if (shown && canRise(*shown)) return shown;
  // strengthens() taps a hero by his row in the list, so nobody further down is considered.
  constexpr size_t IN_SIGHT = 4;
  const auto heroes = model<HeroModel>().getUpFormation();
  for (size_t row = 0; row < std::min(heroes.size(), IN_SIGHT); ++row)
    for (const ItemVo* item : model<ItemModel>().getHeroItemList(heroes[row]->id))
      if (canRise(*item)) return item;
  return nullptr;
}

// Whoever the list begins with.
bool canTrainFirst() {
  const auto heroes = model<HeroModel>().getHeroSort();
  return !heroes.empty() && canTrain(*heroes.front());
}

bool canLightStar() { return model<BookModel>().canLightStar(); }
bool isCoinFree() { return model<HeroExtractModel>().isCoinFree(); }
bool isGoldFree() { return model<HeroExtractModel>().isYuanbaoFree(); }
bool isFaceOfSearch() {
  const Node* gold = Tour::find("con_gold");
  return gold && gold->shown();
}

// By her name on the card.
const RecruitHeroInfo* heroOn(const Node& card) {
  // Null if the card has no such label or no recruit bears the name.
  const auto* name = dynamic_cast<const Label*>(card.find("lb_heroName"));
  for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>())
    if (const HeroInfo* info = getHeroInfo(hero.heroId); name && info && info->heroName == name->text())
      return &hero;
  return nullptr;
}

bool isSomebodyToHire() {
  return std::ranges::any_of(model<RecruitModel>().heroesOf(RecruitHeroInfo::BLUE),
                             [](const auto& hero) { return canRecruit(hero.info); });
}

// Somebody else would find a seat, and there are coins for his souls.
bool wantsSouls() {
  const auto heroes = model<RecruitModel>().heroesOf(RecruitHeroInfo::BLUE);
  // Hiring comes before buying: as long as somebody can be hired, no more souls are wanted.
  return lineUp().freeSeat() && user().coin > TrainingPrice::BlueSouls && !isSomebodyToHire() &&
         std::ranges::count(heroes, int{RecruitState::Open}, &RecruitHeroVo::state) > 0;
}

// As long as nobody digs: another tap would stop it.
bool canDig() {
  // The bar stays on the screen when nobody digs, so its alpha tells and not its presence.
  const Node* bar = Tour::find("con_loadBar");
  return user().hoe > 0 && bar && bar->alpha() == 0;
}

// What he does on a screen as long as it makes sense, in this order.
struct Chore {
  // A row without a condition makes sense whenever its button can be pressed. The condition is a
  // plain function pointer, so a lambda here cannot capture anything.
  std::string_view screen, button;
  bool (*makesSense)() = [] { return true; };
};
// Within a screen the earlier row wins: he takes the souls he has gained and hires before he buys
// more. The rows of GUID_HOIST lead to other screens and ask what is asked there, so he is not
// sent where nothing waits for him.
const Chore CHORES[] = {
    {HERO_EXTRACT.name, "btn_anniohbutton1", isGoldFree},
    {HERO_EXTRACT.name, "btn_annioubutton1", isCoinFree},
    {HERO_EXTRACT.name, "btn_annioubutton2", [] { return isGoldFree() && isFaceOfSearch(); }},
    {HEROSOUL.name, "btn_gain"},
    {HEROSOUL.name, "btn_recruit", isSomebodyToHire},
    {HEROSOUL.name, "btn_blue", wantsSouls},
    {RECRUIT.name, "btn_heroSoul", wantsSouls},
    {EQUIPMENT.name, "btn_xiangshangjtbutton"},
    {HERO_UP_STAR.name, "btn_heroTrian", canTrainFirst},
    {BOOK.name, "btn_jihuobutton", canLightStar},
    {BOOK.name, "btn_qinglongbutton", canLightStar},
    {TEACH_TASK.name, "btn_lqjlhbutton"},
    {REPUTATION.name, "btn_shengjibutton"},
    {REPUTATION.name, "btn_lqflbutton"},
    {SALARY.name, "btn_lqflbutton"},
    {ARMY_ADVISER.name, "btn_yueducjbutton", [] { return user().peach > 0; }},
    {QUARRY.name, "btn_yincbutton", canDig},
    {GUID_HOIST.name, "btn_zhuangbei", [] { return isSomebodyUnarmed() || itemToStrengthen(); }},
    {GUID_HOIST.name, "btn_tianshu", canLightStar},
    {GUID_HOIST.name, "btn_zhaomu", [] { return isSomebodyToHire() || wantsSouls(); }},
    {GUID_HOIST.name, "btn_zhenxing", [] { return heroToSeat() > 0; }},
    {PRODUCTION.name, "btn_shouhuo2button"},
    {PRODUCTION.name, "btn_jiasuwancbutton", [] { return user().goldCoin > 0; }},
};

}  // namespace

// The order is the priority. What lies over everything comes first, then the work on the open
// screen. leaves() follows that work, so that he does not walk out on it, and the ways to new
// places come last.
const std::vector<Beginner::Habit> Beginner::HABITS = {
    &Beginner::watches,      &Beginner::hearsStory,  &Beginner::answersQuestion,
    &Beginner::harvests,     &Beginner::followsHint, &Beginner::takesWhatHeIsGiven,
    &Beginner::linesUp,      &Beginner::doesChores,  &Beginner::strengthens,
    &Beginner::hires,        &Beginner::leaves,      &Beginner::followsMark,
    &Beginner::caresForArmy, &Beginner::marches};

Beginner::Beginner(Tour& tour) : tour_(tour) {
  // Kept from the first blow on; later ones find it set.
  on<HeroHpChange>(*this, [this](auto&) {
    if (!diary_.firstBlow) diary_.firstBlow = diary_.time;
  });
  on<BattleOver>(*this, [this](auto&) { countLosses(model<FightModel>().battleResList()); });
  on<BattleLeft>(*this, [this](const BattleLeft& battle) {
    ++diary_.battles;
    diary_.defeats += !battle.isWin;
    // After a battle he may have new means, so what he tried before is worth another try.
    tried_.clear();
  });
}

void Beginner::countLosses(const BattleResList& fight) {
  if (fight.isFirst) return;  // it goes the same way for everybody
  // As a share of the army: 4000 lost of 10000 adds 0.4 to armies and, being over a third, counts
  // as a hard battle. Without the casts the division would be whole and give 0.
  const double lost = static_cast<double>(fight.mine.lossHP) / static_cast<double>(fight.mine.totalHP);
  diary_.armies += lost;
  diary_.hardBattles += lost > 1.0 / 3;
  // An action of his own camp that uses up rage is taken for a skill.
  diary_.skills += static_cast<int>(std::ranges::count_if(
      fight.actions, [](const BattleVo& action) { return action.actor.camp == 1 && action.rage < 0; }));
}

// One step of play. Each way through it lets time pass or taps, so calling it in a loop moves the
// game on.
void Beginner::act() {
  constexpr int PATIENCE = 8;
  if (reads()) return;
  if (model<Questions>().longestWait()) return wait();  // he sees that something is still to come
  for (const Habit habit : HABITS)
    if ((this->*habit)()) return void(idle_ = 0);
  // idle_ counts the steps in a row without a deed. Every eighth of them he taps the middle, in
  // case something waits for any touch.
  if (++idle_ % PATIENCE == 0) tapAt({stage().width() / 2, stage().height() / 2}, "anywhere");
  wait();
}

std::string Beginner::latestTaps() const {
  constexpr size_t ENOUGH = 20;
  std::string list;
  // Taking the smaller number off the size keeps the unsigned index from wrapping while there are
  // fewer than 20 taps. The oldest comes first.
  for (size_t i = taps_.size() - std::min(taps_.size(), ENOUGH); i < taps_.size(); ++i)
    list += " " + taps_[i];
  return list;
}

double minutes(milliseconds time) { return static_cast<double>(time.count()) / 60'000; }

// Gives the difference between two moments of one diary. Army losses are added up over the
// battles, so 0.4 and 0.8 read as 120%.
void tell(const std::string& what, const Beginner::Diary& from, const Beginner::Diary& to) {
  std::printf("%s: %d taps, %.1f minutes, %d battles, %d of them lost; %d skills, %.0f%% of an army gone\n",
              what.c_str(), to.taps - from.taps, minutes(to.time - from.time), to.battles - from.battles,
              to.defeats - from.defeats, to.skills - from.skills, 100 * (to.armies - from.armies));
}

// ---- Time and taps

void Beginner::pass(milliseconds time) {
  // Time must go through here or wait(), or else the diary falls behind the tour.
  tour_.pass(time);
  diary_.time += time;
}

void Beginner::wait() {
  constexpr milliseconds MOMENT = 500ms;
  tour_.breathe();
  // Counted as half a second, however long breathe() takes.
  diary_.time += MOMENT;
}

// Nobody reads a whole page.
bool Beginner::reads() {
  // Ten new characters take 1.2 s, and 60 or more take 7.2 s. Each text is remembered as it is
  // seen, so a second look costs nothing. Texts without Chinese characters are remembered too but
  // do not count as reading.
  constexpr milliseconds PER_CHARACTER = 120ms;
  constexpr int MOST = 60;
  int fresh = 0;
  forAllShown(stage(), [&](Node& node) {
    const auto* label = dynamic_cast<Label*>(&node);
    if (!label) return;
    fresh += chineseCharacters(freshPart(read_, label->text()));
    read_.insert(label->text());
  });
  pass(PER_CHARACTER * std::min(fresh, MOST));
  return fresh > 0;
}

void Beginner::tapAt(Point at, std::string what) {
  // The same target again needs less thought: 300 ms instead of 800. Targets are compared by the
  // given name, not by place.
  const bool isAgain = !taps_.empty() && taps_.back() == what;
  pass(isAgain ? 300ms : 800ms);
  tour_.tapAt(at);
  ++diary_.taps;
  taps_.push_back(std::move(what));
  wait();
}

// A null node is a plain "no", which lets the habits chain taps with || until one succeeds.
bool Beginner::tap(Node* node) {
  if (node) tapAt(node->bounds(stage()).center(), node->name());
  return node != nullptr;
}

bool Beginner::tap(std::string_view element) { return tap(inReach(element)); }

// ---- What lies over everything else

bool Beginner::watches() {
  if (isFunctionIntroduced()) {
    tapAt({stage().width() / 2, stage().height() / 2}, "a new function");
    // A new function may give sense to marks that led nowhere before.
    inVain_.clear();
    pass(2s);
    return true;
  }
  // An open reward is not something to watch, even if the fight still counts as going on:
  // takesWhatHeIsGiven() has to close it.
  if (isOpen(REWARD) || !model<FightModel>().isFight()) return false;
  pass(1s);
  if (!isModuleOpen(BATTLE.name)) wait();  // it still loads
  return true;
}

bool Beginner::hearsStory() {
  // A question may lie over the story, so it is left to answersQuestion() first.
  if (!isOpen(STORY_DIALOGUE) || isPlayerAsked()) return false;
  tapAt({stage().width() / 2, 60}, "the story");
  return true;
}

// He was asked because of what he wanted.
bool Beginner::answersQuestion() {
  if (!isPlayerAsked()) return false;
  // The first answer within reach is given, so agreeing goes before cancelling.
  for (const char* answer :
       {"btn_chonglbutton", "btn_quedingbutton", "btn_quedingtwobutton", "btn_quxiaobutton"})
    if (tap(answer)) return true;
  return false;
}

// The first time costs a piece of gold; he does not wait half an hour for it.
bool Beginner::harvests() {
  const ProductVo* forge = model<ProduceModel>().getCurrentProduct(Building::StrengthenStones);
  const bool isBusy = isOpen(HOME) && forge && forge->state() != ProductVo::State::Idle;
  return isBusy && isNew("harvest") && tap("img_JZ_TieJiangPu");
}

bool Beginner::followsHint() {
  const std::optional<Hint> hint = hintInSight();
  if (!hint) return false;
  // The first sight of a hint counts 0, so the same text is followed three times. After that he
  // leaves it alone and the other habits get their turn, until the text changes.
  followed_ = hint->text == hint_ ? followed_ + 1 : 0;
  hint_ = hint->text;
  constexpr int PATIENCE = 3;
  if (followed_ >= PATIENCE) return false;
  tapAt(hint->tip, "(" + hint->text + ")");
  return true;
}

bool Beginner::takesWhatHeIsGiven() {
  for (const char* button : {"btn_woyaobianq", "btn_quding", "lb_texing", "btn_enter", "btn_go"})
    if (tap(button)) return true;
  for (Node* frame : allInReach())  // the stones that he has dug out, or more of them another time
    if (isOpen(QUARRY) && frame->name() == "img_xibiank") return tap(frame);
  // Other panels use this button name too, hence the check for the reward.
  return isOpen(REWARD) && tap("btn_quedingbutton");
}

// ---- What there is to do on the screen that is open

bool Beginner::linesUp() {
  if (!isOpen(ZHENGFA)) return false;
  const Node* change = Tour::find("btn_huanweibutton");
  if (!change) {  // it still opens
    wait();
    return true;
  }
  const int hero = heroToSeat();
  // With nobody better to seat, or one already tried, he is done here: he starts the battle if
  // there is one, else he saves.
  if (!hero || !isNew("seat " + std::to_string(hero)))
    return tap("btn_kaishizdbutton") || tap("btn_baocunzxbutton");
  // Seats and the list are placed in the coordinates of the panel that holds the button, so they
  // are turned into stage points through it.
  const Node& field = *change->parent();
  const int seat = seatFor();
  tapAt(field.toStage(battlePosition(1, seat)), "seat " + std::to_string(seat));
  if (lineUp().heroOn(seat)) tap("img_openwujiang");  // beside a free seat the heroes come by themselves
  constexpr Point FIRST_IN_LIST{59, 224};
  tapAt(field.toStage(FIRST_IN_LIST), "a hero for it");
  return true;
}

bool Beginner::doesChores() {
  for (const Chore& chore : CHORES) {
    if (!isModuleOpen(chore.screen) || !chore.makesSense()) continue;
    // A missing or disabled button does not end the search; a later row for the same screen may
    // still do.
    auto* button = dynamic_cast<Button*>(inReach(chore.button));
    if (button && button->enabled()) return tap(button);
  }
  return false;
}

// Makes one move per call: from the equipment to the strengthening screen, then to the right hero,
// then to the right item, then the upgrade itself. The next act() finds the item again and goes on
// from there.
bool Beginner::strengthens() {
  const ItemVo* item = itemToStrengthen();
  if (!item) return false;
  if (!isOpen(STRENGTHEN)) {
    constexpr Point FIRST_WEAPON{130, 45};
    const Node* heroes = Tour::find("con_hero");
    if (!isOpen(EQUIPMENT) || !heroes) return false;
    if (!inReach("btn_qianghuabutton")) tapAt(heroes->toStage(FIRST_WEAPON), "a weapon");
    return tap("btn_qianghuabutton");
  }
  Node* weapons = inReach("btn_djkuang2button");
  if (!weapons) return false;
  const StrengthenModel& shown = model<StrengthenModel>();
  if (shown.getNowChoosedHeroId() != item->containerId) {
    const auto heroes = model<HeroModel>().getUpFormation();
    const auto row = std::ranges::find(heroes, item->containerId, &HeroVo::id) - heroes.begin();
    // Rows are 88 apart, so the third hero, row 2, lies at 49 + 176 = 225.
    return tapInList(*weapons->parent(), {55, 49 + 88 * static_cast<float>(row)}, "his hero");
  }
  if (shown.nowChooseItemType() == item->itemType) return holdsUpgrade();
  return tap(item->itemType == ItemType::Weapon ? weapons : inReach("btn_djkuang2button1"));
}

// As far as the list stands at its beginning; else he draws it there first.
bool Beginner::tapInList(Node& screen, Point place, const char* what) {
  for (int i = 0; i < screen.children(); ++i) {
    const auto* list = dynamic_cast<const Scroller*>(&screen.child(i));
    if (!list || list->scrolled().y <= 0) continue;
    const Point middle = list->bounds(stage()).center();
    // Draws 40 further than the list has been scrolled, so that it surely reaches its beginning.
    // The tap is left for the next step.
    tour_.drag(middle, middle + Point{0, list->scrolled().y + 40});
    wait();
    return true;
  }
  tapAt(screen.toStage(place), what);
  return true;
}

// Down, until nothing more comes of it.
bool Beginner::holdsUpgrade() {
  constexpr milliseconds PATIENCE = 10s;
  constexpr int FINGER = 0;
  const Node* button = inReach("btn_upgrade");
  if (!button) return false;
  const Point at = button->bounds(stage()).center();
  // The finger that goes down here must come up again below, so nothing may return in between.
  stage().touch(FINGER, Phase::Began, at);
  const auto canGoOn = [] {
    const ItemVo* item = model<StrengthenModel>().nowChoosedItemVo();
    return item && canRise(*item);
  };
  // Looks every 200 ms whether the item can still rise, and lets go after ten seconds at the
  // latest.
  for (milliseconds held = 0ms; held < PATIENCE && canGoOn(); held += 200ms) pass(200ms);
  stage().touch(FINGER, Phase::Ended, at);
  // This touch does not go through tapAt(), so it is entered by hand, as a single tap.
  ++diary_.taps;
  taps_.push_back("held btn_upgrade");
  wait();
  return true;
}

bool Beginner::hires() {
  if (!isOpen(RECRUIT)) return false;
  for (Node* button : allInReach()) {
    // The recruit buttons share one name, so the hero is told by the card around the button.
    const RecruitHeroInfo* hero = button->name() == "btn_recruit" ? heroOn(*button->parent()) : nullptr;
    if (hero && canRecruit(*hero)) return tap(button);
  }
  return isNew("blue heroes") && tap("btn_blue");
}

bool Beginner::leaves() {
  constexpr int LOOKING_AROUND = 2;
  // Two idle steps must come before it, as something may still be opening.
  Node* out = idle_ < LOOKING_AROUND ? nullptr : wayOut();
  if (!out) return false;
  // Must come before tap(), which puts the way out at the end of taps_.
  if (!taps_.empty()) inVain_.insert(taps_.back());  // nothing came of it
  return tap(out);
}

// ---- Where to go from the city and the map

bool Beginner::followsMark() {
  if (tap("btn_lingqujianglibutton") || tap("btn_chengzrwbutton")) return true;
  // A mark is a child named "badge". Buttons that leaves() found useless are passed over.
  for (Node* button : allInReach())
    if (button->find("badge") && !inVain_.contains(button->name()) && isNew(button->name()))
      return tap(button);
  return false;
}

bool Beginner::caresForArmy() {
  if (isSomebodyUnarmed() && isNew("wear")) return tap("btn_zhuangbei");
  return heroToSeat() && isNew("seat") && tap("btn_zhenxing");
}

// The panel of the enemy, or else the enemy himself.
bool Beginner::marches() {
  // From the last step back to the first: attack if the panel is open, go to the map if he is in
  // the city, else tap the enemy, whose node is named by the number of the point.
  if (tap("btn_attack")) return true;
  if (isOpen(HOME)) return tap("btn_zhengzhan");
  return tap(std::to_string(model<InstanceDataMotor>().currentPointId));
}
