/*
 * Chooses the one thing that the tutorial points at on the line-up screen. teach goes through its
 * steps in order: fill a free seat or replace a weaker hero, then try the recommended skill or
 * formation, then press the button that leads on. It works out the step afresh from the draft, the
 * open tab and a few flags, so it has to be called again after each change. A suggestion after a
 * lost fight goes before all of this and silences teach while it stands.
 */
#include "game/formation/LineUpLessons.h"

#include "game/core/Language.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/growth/BookModel.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/SkillInfo.h"
#include "game/ui/ScrollToSee.h"
#include "proto/GuidActionId.h"
#include "proto/RoleHero.h"

namespace {

int powerOf(int heroId) {
  const HeroVo* hero = model<HeroModel>().getHeroVo(heroId);
  return hero ? hero->combatPower : 0;
}

// They are listed as they joined. 0: nobody has.
int whoCameLast() {
  int latest = 0;
  for (const auto& [id, hero] : model<HeroModel>().getHeroList())
    if (id != ROLE_HERO) latest = id;
  return latest;
}

}  // namespace

LineUpLessons::LineUpLessons(const Screen& screen) : screen_(screen), cameWith_(screen.draft.leadSkill()) {
  begin();
}

void LineUpLessons::begin() {
  const GuideModel& guide = model<GuideModel>();
  isTaught_ = guide.isRunning(GuidActionId::FillLineUp) || guide.isSomebodyNew;
  // Both belong to one lesson; left over from the last, they would send the player on too early.
  hasPlaced_ = isRecommended_ = false;
}

void LineUpLessons::teach(int selectedSeat, const Node* openTab) {
  // The pointer of a suggestion stays until suggest is called again.
  if (isSuggesting_) return;
  screen_.heroes.offer(0);
  if ((isTaught_ && inviteSomebody(selectedSeat, openTab)) || recommend(openTab)) return;
  // A newcomer without a place keeps the pointer off the button that leads on. So does a lesson
  // that neither teaches nor has recommended anything.
  const bool isSomebodyLeftOut = model<GuideModel>().isSomebodyNew && !hasPlaced_;  // all seats are taken
  if ((isTaught_ && !isSomebodyLeftOut) || isRecommended_)
    openGuid(screen_.self, screen_.end, lang("guidShangZhen2"));
}

// As long as there are free heroes and free seats. Whoever is new may come for another.
bool LineUpLessons::inviteSomebody(int selectedSeat, const Node* openTab) {
  const LineUp& lineUp = screen_.draft.lineUp();
  const int seat = lineUp.freeSeat();
  if (!seat)
    return model<GuideModel>().isSomebodyNew && !hasPlaced_ && replaceSomebody(selectedSeat, openTab);
  const Node* partner = screen_.partners.firstFree();
  if (!partner) return false;
  // The hero himself is pointed at only once an open seat is selected and the list is showing.
  // Until then the first free seat is.
  if (lineUp.heroOn(selectedSeat) == LineUp::OPEN && openTab == &screen_.partnerTab)
    openGuid(screen_.self, *partner, lang("guidShangZhen3"));
  else
    pointAtSeat(seat, lang(hasPlaced_ ? "guidShangZhen4" : "guidShangZhen1"));
  return true;
}

// First the weakest, then the list, then who comes. Nobody leaves for a weaker one.
bool LineUpLessons::replaceSomebody(int selectedSeat, const Node* openTab) {
  const LineUp& lineUp = screen_.draft.lineUp();
  const int newcomer = whoCameLast();
  // The cells of the list carry the hero's id as their name, so he is found by it. Whoever stands
  // on the field already needs no seat.
  const Node* partner = lineUp.seatOf(newcomer) ? nullptr : screen_.partners.find(std::to_string(newcomer));
  if (!partner) return false;
  // The role never has to leave, and an equally strong hero stays too.
  const auto canLeave = [&](int seat) {
    const int hero = lineUp.heroOn(seat);
    return hero > 0 && hero != ROLE_HERO && powerOf(hero) < powerOf(newcomer);
  };
  if (canLeave(selectedSeat)) {
    const bool isListOpen = openTab == &screen_.partnerTab;
    if (isListOpen) scrollToSee(screen_.partners, *partner);
    openGuid(screen_.self, isListOpen ? *partner : screen_.partnerTab, lang("guidShangZhen3"));
    return true;
  }
  // Of equally weak heroes the one on the lower seat is chosen. With 300, 200 and 200 on seats 1,
  // 2 and 5 and a newcomer of 250, it is seat 2.
  int weakest = 0;
  for (int seat = 1; seat <= LineUp::SEATS; ++seat)
    if (canLeave(seat) && (!weakest || powerOf(lineUp.heroOn(seat)) < powerOf(lineUp.heroOn(weakest))))
      weakest = seat;
  if (weakest) pointAtSeat(weakest, lang("guidShangZhen6"));
  return weakest > 0;
}

void LineUpLessons::pointAtSeat(int seat, const std::string& text) {
  screen_.heroes.offer(seat);
  openGuid(screen_.self, screen_.heroes.placeOf(seat), text);
}

// Another lead skill or formation: first its tab, and in the open drawer the thing itself.
bool LineUpLessons::recommend(const Node* openTab) {
  const GuideModel& guide = model<GuideModel>();
  // A skill named by the guide goes first. If it names none, the lesson on switching skills takes
  // another that the player owns; outside that lesson it stays 0.
  const int skill = guide.leadSkill || !guide.isRunning(GuidActionId::SwitchLeadSkill) ? guide.leadSkill
                                                                                       : unusedLeadSkill();
  // A skill that the draft already leads with needs no pointer, so the formation gets its turn.
  if (const SkillInfo* info = skill == screen_.draft.leadSkill() ? nullptr : table<SkillInfo>().find(skill))
    return recommend(screen_.skillTab, openTab, screen_.skills, skill,
                     lang("guidJiNeng2", {{"name", info->skillName}}));
  const auto* type = guide.formation == screen_.draft.formation()
                         ? nullptr
                         : table<FormationTypeInfo>().find(guide.formation);
  return type && recommend(screen_.formationTab, openTab, screen_.formations, type->id,
                           lang("guidZhenXing2", {{"name", type->name}}));
}

bool LineUpLessons::recommend(const Node& tab, const Node* openTab, FormationGridList& list, int id,
                              const std::string& text) {
  const Node* item = list.itemOf(id);
  if (item && !isRecommended_) scrollToSee(list, *item);  // from then on it is the player who scrolls
  // While another tab is open, or the list lacks the item, the tab is shown instead.
  openGuid(screen_.self, item && openTab == &tab ? *item : tab, text);
  // Stays set after the player has followed the advice. teach then finds nothing more to recommend
  // and points at the button that leads on.
  return isRecommended_ = true;
}

// 0: he has chosen one, and the server may still have to hear of it.
int LineUpLessons::unusedLeadSkill() const {
  if (screen_.draft.leadSkill() != cameWith_) return 0;
  for (const int skill : model<BookModel>().bookSkillIds)
    if (skill != cameWith_) return skill;
  return 0;
}

void LineUpLessons::suggest() {
  // Calling again ends the suggestion that stands, even if no other follows.
  if (std::exchange(isSuggesting_, false)) {
    closeGuid(screen_.self);
    screen_.heroes.offer(0);
  }
  std::vector<ChangeHero>& wishes = model<GuideModel>().changeHeroes;
  while (!wishes.empty() && !isSuggesting_) {
    const ChangeHero wish = wishes.front();
    // Taken off the guide's own list before it is checked, so that a wish that cannot be met does
    // not come back either. That is why wish is a copy.
    wishes.erase(wishes.begin());
    const HeroInfo* hero = getHeroInfo(wish.heroId);
    const int now = screen_.draft.lineUp().heroOn(wish.seat);
    // Passes over an unknown hero, one who already stands there, and a seat that is closed or
    // outside the grid.
    if (!hero || now == wish.heroId || now == LineUp::CLOSED) continue;
    pointAtSeat(wish.seat, lang("guidShangZhen5", {{"name", hero->heroName}}));
    isSuggesting_ = true;
  }
}
