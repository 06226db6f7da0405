/*
 * Plays a lord by simple rules: he collects what the game gives, spends it on the heroes in his
 * line-up, and seats them for the next fight. A visit gathers yields first, then prepares the
 * army, and leaves talismans and the mystical store for last, so that they are paid from what
 * remains. Methods send requests and read the outcome from the player's record; many simply repeat
 * a request until it is refused, which is how they find out that money or material has run out. A
 * lord who doesn't care for his army only hires and lines up.
 */
#include "tools/march/Lord.h"

#include <algorithm>
#include <random>

#include "engine/platform/Time.h"
#include "game/award/AwardItemInfo.h"
#include "game/battle/SkillScope.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/economy/BuildingInfo.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/economy/Quarry.h"
#include "game/economy/StoreItemInfo.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/growth/BookInfo.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroInfo.h"
#include "game/hero/RecruitHeroInfo.h"
#include "game/hero/SkillInfo.h"
#include "game/item/EquipInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/TalismanInfo.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Buildings.h"
#include "proto/Gems.h"
#include "proto/Heroes.h"
#include "proto/Souls.h"
#include "proto/VipFunc.h"
#include "proto/formation.pb.h"
#include "proto/hero.pb.h"
#include "proto/item.pb.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/campaign/Campaign.h"
#include "server/formation/LineUps.h"
#include "server/hero/Heroes.h"
#include "server/item/Items.h"
#include "server/player/Uses.h"

namespace {

constexpr int ONCE = 1, FOR_COINS = 1, FOR_GOLD = 2;  // Ask::SearchHeroes
constexpr int FOR_PEACHES = 1;                        // Ask::OfferToAdviser, or for gold
constexpr int FOR_EXPERIENCE = 1;                     // Ask::ForgeSoul
constexpr int TRAIN = 1, NEXT_STAR = 2;               // Ask::TrainHero
constexpr int WEAPON_IN_STORE = 1, ARMOR_IN_STORE = 2, PLAIN_TALISMAN = 9, BEST_TALISMAN = 12;

// Null for other types of items and for an unknown row, which the two functions below take to mean
// that no special rule applies.
const MagicWeaponInfo* magicOf(const Item& item) {
  return item.type == ItemType::MagicWeapon ? table<MagicWeaponInfo>().find(item.row) : nullptr;
}

// Weapons and armor suit everybody, and so does a magic weapon whose heroId is 0.
bool suits(const Item& item, int hero) {
  const MagicWeaponInfo* magic = magicOf(item);
  return !magic || !magic->heroId || magic->heroId == hero;
}

// Comparable only between items of one type, since magic weapons go by quality and the rest by
// row.
int worthOf(const Item& item) {
  const MagicWeaponInfo* magic = magicOf(item);
  return magic ? magic->quality : item.row;
}

// Whether a hero's troops are of that type.
bool leads(int hero, std::string_view type) {
  const HeroInfo* row = table<HeroInfo>().find(hero);
  const CorpsInfo* troops = row ? table<CorpsInfo>().find(row->corpsId) : nullptr;
  return troops && std::ranges::count(troops->type, type) > 0;
}

using Ranking = std::vector<std::pair<double, int>>;  // what they are worth, and who

// Best first; of equals, the higher id comes first, because pairs compare their second part too.
// Asking for 5 out of 3 gives 3.
std::vector<int> bestOf(Ranking heroes, size_t most) {
  std::ranges::sort(heroes, std::greater());
  heroes.resize(std::min(heroes.size(), most));
  std::vector<int> best;
  for (const auto& [worth, hero] : heroes) best.push_back(hero);
  return best;
}

}  // namespace

// ---- A day

void Lord::visit() {
  if (manner_ != Manner::Diligent) return;
  // Counterpart of rest, which starts the training when he leaves.
  ask(Ask::EndIdleTraining);
  // Must be added before takeAwards asks for the online awards. Two visits in a day make 3600
  // seconds, the 60 minutes of the last of them.
  player.today.online += 1800;  // seconds
  takeAwards();
  workInCity();
  trainSouls();
  prepare();
  buyTalismans();
  shop();
}

void Lord::rest() {
  if (manner_ == Manner::Diligent) ask(Ask::StartIdleTraining);
  passUntilEight();
}

void Lord::win(int battleType, int point) {
  ::win(session(), battleType, point);
  // A battle takes two minutes of his day, and only a won one comes through here.
  pass(std::chrono::minutes(2));
}

void Lord::prepare() {
  if (!caresForArmy_) {
    hire();
    return lineUp();
  }
  searchForNothing();
  rise();
  hire();
  // From here the order matters: dress and trainHeroes go by the seats that lineUp has just sent,
  // and strengthen and awakeMagicWeapons touch only what is worn after dress.
  lineUp();
  dress();
  strengthen();
  awakeMagicWeapons();
  trainHeroes();
  study();
  dig();
  forgeSouls();
  lightStars();
}

// ---- Awards and yields

bool Lord::has(std::string_view button) const { return hasFunction(player, button); }

void Lord::takeAwards() {
  ask(Ask::TakeGift, {GiftType::NewRole, 1});
  ask(Ask::TakeSalary);
  ask(Ask::TakeActivityAward, {Activity::SevenDays});
  for (int step = 1; step <= 7; ++step) ask(Ask::TakeActivityAward, {Activity::LevelGifts, step});
  for (const int minutes : {5, 10, 20, 30, 60}) ask(Ask::TakeActivityAward, {Activity::Online, minutes});
  // Only maps that lie behind him: on map 303 he asks for 901 and 902.
  for (int map = 301; map < player.campaign.map; ++map)
    ask(Ask::TakeActivityAward, {Activity::ChapterAwards, 600 + map});
  if (has("btn_meiriqiandao")) {
    msg::SignActionReqMsg sign;
    sign.set_actionid(SignAction::Sign);
    sign.set_userid(0);
    sign.set_param("");
    send(sign);
  }
  if (has("btn_zhaocai")) ask(Ask::ExchangeMoneyTree, {vipOf(player).moneyTreeNum});
  if (has("btn_rican"))
    for (int quest = 1; quest <= 5; ++quest) ask(Ask::TakeDailyAward, {quest});
}

// The longest work, since he comes twice a day. Grain goes to the forge first, and to no more pages than his
// adviser reads by tomorrow.
void Lord::workInCity() {
  if (!has("btn_home")) return;
  // With an offerUpFreeNum of 10, 20 peaches are enough. The pages are then still harvested but
  // not started again, and their grain is left for the buildings that follow in the list.
  const bool hasPages = player.purse.peach >= 2 * vipOf(player).offerUpFreeNum;
  for (const int building : {Building::Anima, Building::StrengthenStones, Building::BookFragments,
                             Building::Merit, Building::Coin}) {
    ask(Ask::Harvest, {building});
    if (building == Building::BookFragments && hasPages) continue;
    // Takes the last product as the longest, so productId has to be filled and sorted by duration.
    ask(Ask::Produce, {building, table<BuildingInfo>().find(building)->productId.back()});
  }
}

void Lord::searchForNothing() {
  if (!has("btn_zmbutton")) return;
  const HeroSearch& search = player.heroSearch;
  const int64_t now = wallClock();
  // Both searches have a waiting time of their own; the one for coins is also limited to five a
  // day.
  if (player.today.freeSearches < 5 && now >= search.freeForCoins) ask(Ask::SearchHeroes, {ONCE, FOR_COINS});
  if (now >= search.freeForGold) ask(Ask::SearchHeroes, {ONCE, FOR_GOLD});
}

// The first time of a day is free.
void Lord::trainSouls() {
  if (!has("btn_zmbutton") || player.today.uses[VipFunc::BlueSoulTraining]) return;
  msg::InitHeroSoulReqMsg train;
  train.set_collecttype(SoulKind::Blue);
  send(train);
  msg::ReceiveHeroSoulReqMsg take;
  take.set_msgtype(SoulGain::Take);
  send(take);
}

// ---- What he spends them on

void Lord::rise() {
  // Goes through a copy, since taking an award may change the list of tasks.
  for (const GuideTask& task : std::vector(player.tasks)) ask(Ask::TakeGuideAward, {task.id});
  if (!has("btn_shengwang")) return;
  // Goes on as long as the last request raised the level. At level 3, -1 differs from 3 and he
  // asks; if that makes it 4, he asks again; if it stays 4, the loop ends.
  for (int before = -1; std::exchange(before, player.prestigeLevel) != player.prestigeLevel;)
    ask(Ask::RaisePrestige);
}

// When no blue hero is left to come, their souls become purple ones.
void Lord::exchangeSouls() {
  const bool isAnyLeft = std::ranges::any_of(table<RecruitHeroInfo>(), [this](const RecruitHeroInfo& hero) {
    return hero.soulType == SoulKind::Blue && !isHere(player, hero.heroId);
  });
  msg::Blue2PurpleReqMsg exchange;
  exchange.set_bluesoul(SoulRule::BlueExchanged);
  // Each request exchanges one portion, and the first refusal ends the loop. While a blue hero is
  // still to come, nothing is sent at all.
  while (!isAnyLeft && send(exchange)) {
  }
}

void Lord::hire() {
  // Comes first, so that the purple souls gained can already count for the wishes below.
  exchangeSouls();
  for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>()) {
    if (isHere(player, hero.heroId) || hero.heroQuality == RecruitHeroInfo::SPECIAL) continue;
    msg::HireHeroReqMsg wish;
    wish.set_msgtype(RecruitState::Open);
    wish.set_heroid(hero.heroId);
    send(wish);
  }
}

std::vector<int> Lord::seated() const {
  std::vector<int> heroes;
  // Only the line-up of the formation in use counts. A seat holds a hero's id, 0 when it is empty,
  // or a negative number when it can't be taken; the last two are left out.
  for (const SavedLineUp& lineUp : player.lineUps)
    if (lineUp.formation == player.formation)
      std::ranges::copy_if(lineUp.seats, std::back_inserter(heroes), [](int hero) { return hero > 0; });
  return heroes;
}

// As they are.
std::vector<int> Lord::strongest(size_t most) const {
  Ranking heroes;
  // The role is left out here and in favourites, because lineUp adds him on its own.
  for (const Hero& hero : player.heroes)
    if (hero.id != ROLE_HERO) heroes.emplace_back(powerOf(valuesOf(player, hero)), hero.id);
  return bestOf(heroes, most);
}

// By what they will be, since he trains whom he likes. Half of them fight from near.
std::vector<int> Lord::favourites(size_t most) const {
  // Liking outweighs a whim: with equal talent of 300, a favourite gets at least 390, and anybody
  // else at most 345.
  constexpr double LIKED = 1.3, WHIM = 0.15;
  Ranking near, far;
  for (const Hero& hero : player.heroes) {
    if (hero.id == ROLE_HERO) continue;
    const HeroInfo* row = table<HeroInfo>().find(hero.id);
    const int talent = row->initForce + row->initCommand + row->initIntelligence + 5 * row->growthHp;
    const bool isNear = leads(hero.id, "near");
    const double liking = leads(hero.id, isNear ? taste_.front : taste_.back) ? LIKED : 1;
    (isNear ? near : far).emplace_back((liking + WHIM * whim(hero.id)) * talent, hero.id);
  }
  // Half of the seats, rounded up, go to those who fight from near, and more when there are too
  // few others. For 5 seats with 4 near and 4 far it is 3; with only 1 far it is 4; with only 1
  // near it is 1, and the others fill up.
  const size_t inFront = std::min(near.size(), std::max((most + 1) / 2, most - std::min(most, far.size())));
  std::vector<int> heroes = bestOf(near, inFront);
  std::ranges::copy(bestOf(far, most - inFront), std::back_inserter(heroes));
  return heroes;
}

// From 0 to 1; it changes every few levels.
double Lord::whim(int hero) const {
  // Changes every second level: without whims, levels 10 and 11 both give 5, and level 12 gives 6.
  const int mood = (player.level + taste_.whims) / 2;
  // The seed depends on taste, mood and hero alone, so repeated calls agree and the line-up
  // doesn't waver between two fights. It also leaves the common dice untouched.
  std::minstd_rand dice(static_cast<uint32_t>((taste_.whims * 100 + mood) * 1000 + hero));
  // Neighbouring seeds start this generator with similar numbers; a few steps on, they have
  // spread.
  dice.discard(3);
  return static_cast<double>(dice()) / std::minstd_rand::max();
}

const SavedLineUp& Lord::formation() const {
  std::vector<const SavedLineUp*> known;
  for (const SavedLineUp& lineUp : player.lineUps) known.push_back(&lineUp);
  std::ranges::sort(known, std::greater(), &SavedLineUp::formation);
  // The list is sorted from the highest formation down, so a late learner gets the second when
  // there is one. At least one formation has to be known, and the reference points into the
  // player's own list.
  return *known[taste_.isLate && known.size() > 1];
}

// The latest that harms; one that gives him troops that he likes, when he knows any.
int Lord::leadSkill() const {
  int latest = 0, liked = 0;
  for (const int skill : leadSkills(player)) {
    // Skips what works on his own side. The last one left counts as the latest, so the order of
    // leadSkills matters; 0 means that none is left.
    if (table<SkillInfo>().find(skill)->effectObject == SkillSide::Own) continue;
    latest = skill;
    const int figure = getHeroSkillInfo(skill)->roleId;
    if (leads(figure, taste_.front) || leads(figure, taste_.back)) liked = skill;
  }
  return liked ? liked : latest;
}

// The sturdiest in front: seats count from there. He himself is always among them.
void Lord::lineUp() {
  const SavedLineUp& lineUp = formation();
  std::vector<int> seats = seatsOf(player, lineUp);
  // Seats that can be taken, less one for himself: of 0, 12, -1, 0, 0 four are open, which leaves
  // three for others.
  const auto others =
      static_cast<size_t>(std::ranges::count_if(seats, [](int hero) { return hero >= 0; })) - 1;
  // Moved out so that valuesOf sees the heroes bare; otherwise whoever wears the best things today
  // would keep his seat. They have to be back before anything is sent, so there must be no return
  // until then.
  std::vector<Item> worn = std::exchange(player.items, {});  // which doesn't count
  std::vector<int> heroes = taste_.front.empty() ? strongest(others) : favourites(others);
  heroes.push_back(ROLE_HERO);
  Ranking bySturdiness;
  for (const Hero& hero : player.heroes) {
    if (!std::ranges::count(heroes, hero.id)) continue;
    const HeroValues values = valuesOf(player, hero);
    // Roughly how much harm he can take: 1000 troops with defence 50, block 0.2 and lessHarm 0.25
    // give 1000 * 50 * 1.2 / 0.75 = 80000. This works only while lessHarm is below 1.
    bySturdiness.emplace_back(values.troops * values.defence * (1 + values.block) / (1 - values.lessHarm),
                              hero.id);
  }
  player.items = std::move(worn);
  heroes = bestOf(bySturdiness, heroes.size());
  // Puts those who are easily hurt in front.
  if (!caresForArmy_) std::ranges::reverse(heroes);
  auto next = heroes.begin();
  for (int& seat : seats)
    if (seat >= 0) seat = next == heroes.end() ? 0 : *next++;

  msg::ZhenfaReqMsg wish;
  wish.set_currentlyzhenfaid(lineUp.formation);
  msg::ZhenfaParams& changed = *wish.add_params();
  changed.set_id(lineUp.formation);
  changed.set_position(joined(seats));
  if (caresForArmy_) wish.set_skillid(leadSkill());
  send(wish);
}

// The best that lies in the bag takes the place of what is worse, and the store helps out.
void Lord::dress() {
  const std::vector<int> heroes = seated();
  // Those outside the line-up pass on what they wear before the bag is searched. The heroes are
  // copied, since a request may change the list.
  for (const Hero& hero : std::vector(player.heroes))
    if (!std::ranges::count(heroes, hero.id) && std::ranges::count(player.items, hero.id, &Item::container))
      ask(Ask::PassOnEquip, {0, hero.id});
  for (const int hero : heroes)
    for (const int type : {ItemType::Weapon, ItemType::Armor, ItemType::MagicWeapon}) {
      // Slots count from 0 and types from 1, hence type - 1 here and in the move below.
      const Item* best = itemAt(player, {hero, type - 1});
      // Noted now, because best may soon point at something from the bag or the store.
      const bool isBare = !best;
      for (const Item& item : player.items)
        if (item.type == type && item.container == Bag::Equip && suits(item, hero) &&
            (!best || worthOf(item) > worthOf(*best)))
          best = &item;
      // The store is asked only when he wears nothing of this type and the bag has nothing either.
      // What he buys is expected at the end of the list.
      if (!best && type != ItemType::MagicWeapon &&
          ask(Ask::BuyGoods, {type == ItemType::Weapon ? WEAPON_IN_STORE : ARMOR_IN_STORE, type}))
        best = &player.items.back();
      // Nothing is sent when the best is what he already wears.
      if (best && (isBare || best->container != hero))
        ask(Ask::MoveItem, {best->container, best->cell, hero, type - 1});
    }
}

// The cheapest step first, of what is worn.
void Lord::strengthen() {
  while (true) {
    const Item* weakest = nullptr;
    int price = 0;
    for (const Item& item : player.items) {
      // Considers only steps that his level allows. After each step the prices are compared anew:
      // of 300, 120 and 500 he pays the 120, and that item's next price competes in the following
      // round. The first refusal ends it all, since the other steps cost at least as much.
      const BaseEquipInfo* next = item.container > 0 ? nextEquipInfo(item.type, item.row) : nullptr;
      if (!next || next->level > player.level || (weakest && next->coinConsume >= price)) continue;
      weakest = &item;
      price = next->coinConsume;
    }
    if (!weakest || !ask(Ask::StrengthenEquip, {weakest->container, weakest->cell})) return;
  }
}

// One level each in turn.
void Lord::awakeMagicWeapons() {
  // Ends after a round in which no upgrade went through.
  for (bool goesOn = true; goesOn;) {
    goesOn = false;
    for (const Item& item : player.items) {
      if (item.type != ItemType::MagicWeapon || item.container <= 0) continue;
      msg::MagicStageReqMsg upgrade;
      upgrade.set_signalid(item.id);
      upgrade.set_msgtype(MagicAction::Upgrade);
      if (send(upgrade)) goesOn = true;
    }
  }
}

// In turn, so that none falls behind.
void Lord::trainHeroes() {
  if (!has("btn_wjbutton")) return;
  while (true) {
    std::vector<Hero> heroes;
    for (const Hero& hero : player.heroes)
      if (std::ranges::count(seated(), hero.id)) heroes.push_back(hero);
    // Sorted anew in each round, from the least trained on, because the round before has changed
    // somebody.
    std::ranges::sort(heroes, {}, &Hero::training);
    bool isTrained = false;
    for (const Hero& hero : heroes) {
      ask(Ask::TrainHero, {NEXT_STAR, hero.id});
      // Only the first hero who can be trained gets a turn in this round, but the request for the
      // next star goes out for each of them.
      if (!isTrained) isTrained = ask(Ask::TrainHero, {TRAIN, hero.id});
    }
    if (!isTrained) return;
  }
}

void Lord::study() {
  // Offers peaches until he is refused, and only then gold.
  for (const int way : {FOR_PEACHES, FOR_GOLD})
    while (has("btn_junshi") && ask(Ask::OfferToAdviser, {way})) {
    }
}

void Lord::dig() {
  // Each dig is followed by its choice before the next one, and the first refused dig ends the
  // work.
  while (has("btn_caishi") && ask(Ask::Dig, {static_cast<int>(QuarryType::Silver)}))
    ask(Ask::ChooseAfterDig, {static_cast<int>(QuarryChoice::Stone)});
}

// Only with experience that no point on his way asks for.
void Lord::forgeSouls() {
  // If the point opens at level 20, he keeps his experience at level 20 and forges from 21 on.
  const bool isOldEnough =
      player.level > table<StorylinePointInfo>().find(player.campaign.point)->unlockLevel;
  while (isOldEnough && has("btn_lianhun") && ask(Ask::ForgeSoul, {FOR_EXPERIENCE})) {
  }
}

// Stars of the book first. When they are dear, the souls of war have their share too.
void Lord::lightStars() {
  const auto& stars = table<BookInfo>();
  // Lighting moves player.star on by one, so the star just paid for is the one before: after star
  // 7 he stands at 8, and row 7 tells the price. Each dear star allows one training of the war
  // souls.
  while (has("btn_tianshu") && ask(Ask::LightStar, {player.star}))
    if (stars.find(player.star - 1)->battleSoul > TrainingPrice::WarSouls) ask(Ask::TrainWarSouls);
}

// What strengthens heroes, and what he needs for the next fights is paid by then.
void Lord::shop() {
  if (!has("btn_shenmishangdian")) return;
  ask(Ask::MysticalGoods);
  // A copy, so that buying can't disturb the loops. The position in it is the place that the
  // request names.
  const std::vector<MysticalOffer> offers = player.mysticalStore.offers;
  // The kinds in order of preference: the whole store is searched for hero souls before prestige
  // gets any money.
  for (const int wanted : {AwardKind::HeroSoul, AwardKind::Prestige, AwardKind::BattleSoul, AwardKind::Merit})
    for (size_t place = 0; place < offers.size(); ++place) {
      const auto* goods = table<MysticalStoreItemInfo>().find(offers[place].goods);
      const AwardItemInfo* kind = goods ? getItemByName(goods->name) : nullptr;
      if (kind && kind->awardType == wanted && !offers[place].isSold)
        ask(Ask::BuyMysticalGoods, {static_cast<int>(place)});
    }
}

// The plain ones that everybody can buy, better ones with coins that he can spare, and a gem in each hole.
void Lord::buyTalismans() {
  if (!has("btn_hufu")) return;
  for (const int hero : seated()) {
    const int worn = talismanOf(hero);
    // A plain one is bought only for a hero without any, and only when none lies in the bag.
    if (!worn && std::ranges::count(player.items, int{Bag::Talisman}, &Item::container) == 0)
      ask(Ask::BuyGoods, {PLAIN_TALISMAN, ItemType::Talisman});
    // Tries 12, 11 and 10 in this order and stops at the first that he gets, so a hero costs him
    // at most one better talisman on each visit.
    for (int better = BEST_TALISMAN; better > PLAIN_TALISMAN; --better) {
      const StoreItemInfo& goods = *table<StoreItemInfo>().find(better);
      if (goods.ids > worn && canSpare(goods.cost) && ask(Ask::BuyGoods, {better, ItemType::Talisman})) break;
    }
    const Item* best = nullptr;
    for (const Item& item : player.items)
      if (item.container == Bag::Talisman && (!best || item.row > best->row)) best = &item;
    if (best && best->row > worn) ask(Ask::MoveItem, {Bag::Talisman, best->cell, hero, TALISMAN_SLOT});
  }
  // In a round of its own, once every talisman is in place, since gems are set into the talisman
  // that is worn.
  for (const int hero : seated()) setGems(hero);
}

int Lord::talismanOf(int hero) const {
  const Item* worn = itemAt(player, {hero, TALISMAN_SLOT});
  return worn ? worn->row : 0;
}

bool Lord::canSpare(int coins) const {
  constexpr int SPARED = 5;
  // The price may be less than a fifth of his coins: for 1000 he needs 5001, and 5000 are not
  // enough.
  return player.purse.coin > SPARED * coins;
}

void Lord::setGems(int hero) {
  constexpr int GEM = 3, COLOURS = 3, FIRST_HOLES = 2;  // in the store
  const Item* talisman = itemAt(player, {hero, TALISMAN_SLOT});
  const int id = talisman ? talisman->id : 0;
  const int holes = talisman ? table<TalismanInfo>().find(talisman->row)->hole : 0;
  // Searches anew on each call, because buying a gem may move the list and leave an older iterator
  // dangling. Positions count from 1 and holes from 0.
  const auto gemFor = [this](int hole) {
    return std::ranges::find_if(player.items, [=](const Item& item) {
      return item.container == Bag::Gem && table<GemstoneInfo>().find(item.row)->position == hole + 1;
    });
  };
  for (int hole = 0; hole < holes; ++hole) {
    // The colours take turns: holes 0, 1, 2 and 3 ask for goods 3, 4, 5 and 3.
    const int goods = GEM + hole % COLOURS;
    // A gem that is set has the talisman's id as its container and the hole as its cell.
    if (itemAt(player, {id, hole})) continue;
    // The first two holes are worth any price; further ones are filled from the store only with
    // coins to spare, though a gem from the bag is still set.
    const bool isAffordable = hole < FIRST_HOLES || canSpare(table<StoreItemInfo>().find(goods)->cost);
    if (gemFor(hole) == player.items.end() && isAffordable)
      ask(Ask::BuyGoods, {goods, StoreItemInfo::GEM_OF_COLOUR, hole + 1});
    if (const auto gem = gemFor(hole); gem != player.items.end())
      ask(Ask::SetGem, {Bag::Gem, gem->cell, hero, TALISMAN_SLOT});
  }
}
