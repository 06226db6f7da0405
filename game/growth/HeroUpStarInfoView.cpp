/*
 * Draws one hero's training and stars, and sends the requests that train him or raise his star.
 * Drawing goes through refresh, which reads the hero anew from the model and hands him to the show
 * methods. A rise takes longer than its data: rise sets isRising_, the model may already hold the
 * new star, and the row keeps the old ones until land has played and endRise clears the flag.
 * Refused requests come back to hasSouls or hasMaterials, which tell the player what is lacking.
 */
#include "game/growth/HeroUpStarInfoView.h"

#include "engine/scene/Tween.h"
#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/formation/FormationTipViews.h"
#include "game/growth/GrowthQuestions.h"
#include "game/growth/HeroStars.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/SkillInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Effects.h"
#include "game/ui/Modules.h"
#include "game/ui/NameColor.h"
#include "proto/GuidActionId.h"

namespace {

constexpr auto TRAINED = "UpStarMovie", RISEN = "UpStarMovieTwo", READY = "UpStarMovieThree";
constexpr float RATE = 16;

// An empty bar is hidden, not set to width 0.
void fill(NineSlice& bar, int width) {
  bar.visible(width > 0);
  if (width > 0) bar.width(static_cast<float>(width));
}

// Zero and negative amounts give an empty text, so the label beside the value stays blank.
std::string bonus(int amount) { return amount > 0 ? "+" + std::to_string(amount) : ""; }

std::string share(int64_t part, int64_t whole) { return std::to_string(part) + "/" + std::to_string(whole); }

}  // namespace

// Static, so that the module's declaration can list the movies before a view exists.
std::vector<std::string> HeroUpStarInfoView::movies() { return {movie(TRAINED), movie(RISEN), movie(READY)}; }

HeroUpStarInfoView::HeroUpStarInfoView()
    : View(UI_NAME),
      sparkle_(addEffect(*this, movie(TRAINED), RATE)),
      shine_(addEffect(btn_upStar, movie(READY), RATE)) {
  for (Label* label : {&lb_txtAtk, &lb_txt1}) label->outline();
  for (Label* trait : traits_) trait->outline();
  lb_txt1.wrap();
  for (Node* star : stars_) centerAt(*star, star->bounds().center());
  for (Node* glow : glows_) {
    glow->touchable(false);
    glow->visible(false);
    glow->raise();
  }
  for (Node* part : std::initializer_list<Node*>{&img_HeroTrain, &sparkle_, &shine_}) part->touchable(false);
  portrait_.x(-10);

  sparkle_.position(img_xx.x() - 10, img_xx.y() - 14);
  sparkle_.visible(false);
  sparkle_.stop();
  // The sparkle is one clip used again for each training, so it is stopped and hidden at its end,
  // not removed.
  sparkle_.onComplete(*this, [this] {
    sparkle_.stop();
    sparkle_.visible(false);
  });
  shine_.position(-7, -6);

  btn_heroTrian.onTap([this] { train(); });
  btn_upStar.onTap([this] { rise(); });
  btn_sxbeibaobutton.onTap([] { open(UP_ITEM_PACK); });
  on<UpdateUpStarInfo>([this](auto&) {
    refresh();
    // During a rise the glows are left out; refresh still brings the bars and numbers up to date.
    if (!isRising_) light();
  });
  on<PlayUpStarInfoCartoon>([this](const PlayUpStarInfoCartoon& risen) {
    // The player may have turned to another hero since asking; his panel must not play this one's
    // star.
    if (risen.heroId != heroId_) return;
    isRising_ = true;
    // A second event would otherwise leave the earlier landing on the portrait, as landing_ holds
    // just one.
    if (landing_) landing_->remove();
    landing_ = con_HeadImg.add();
    landing_->touchable(false);
    play(*landing_, land(risen.star));
  });
  on<UserBaseDataChange>([this](auto&) { refresh(); });  // souls and materials can be on their way
  on<GuidListChanged>([this](auto&) { teach(); });
  refresh();
}

// Runs at the end of each full refresh and whenever the guides change. While the TrainHero step is
// running the hint points at the training button, otherwise at the star button.
void HeroUpStarInfoView::teach() {
  const HeroVo* hero = model<HeroModel>().getHeroVo(heroId_);
  if (!hero || !canFollowLesson(*hero)) return closeGuid(*this);
  if (model<GuideModel>().isRunning(GuidActionId::TrainHero))
    openGuid(*this, btn_heroTrian, lang("guidshengxing1"), GuidActionId::TrainHero);
  else
    openGuid(*this, btn_upStar, lang("guidshengxing2"), GuidActionId::RaiseHeroStar);
}

// The id has to change first, because endRise refreshes with it. Going through endRise also drops
// a landing that was still playing for the hero before.
void HeroUpStarInfoView::show(int heroId) {
  heroId_ = heroId;
  for (Node* glow : glows_) glow->visible(false);
  sparkle_.visible(false);
  endRise();
}

// ---- What there is to see

void HeroUpStarInfoView::refresh() {
  const HeroVo* hero = model<HeroModel>().getHeroVo(heroId_);
  const HeroUpStarInfo* growth = getHeroUpStarInfo(heroId_);
  if (!hero || !growth) return;  // nobody is there who could rise, and the panel is not seen
  btn_heroTrian.enabled(true);
  describe(*hero);
  for (size_t i = 0; i < traits_.size(); ++i) {
    // Each entry is a pair: the attribute id picks the text, and the value is put into it. Entry i
    // belongs to star i + 1.
    const Listed<std::string>& trait = growth->stars[i];
    traits_[i]->text(lang("hero_texing_" + trait[0], {{"value", trait[1]}}));
  }
  showMaterials(*hero);
  showTraining(*hero);
  showGrowth(*hero);
  // In the middle of a rise the model can already hold the new star, and showing it here would
  // spoil its landing.
  if (!isRising_) showStars(hero->star);
  teach();
}

void HeroUpStarInfoView::describe(const HeroVo& hero) {
  const HeroInfo& info = *hero.baseHeroInfo();
  const SkillInfo* skill = table<SkillInfo>().find(info.skillId);
  portrait_.load(info.bigHeadImg + ".png");
  toolTipTouch(con_HeadImg, tip<FormationAttributeTip>(heroId_));
  lb_HeroName.text(info.heroName);
  colorName(lb_HeroName, getHeroColor(info.quality));
  lb_txtAtk.text(hero.combatPower);
  lb_txt1.text(skill ? skill->skillDes : "");
  lb_WuLi.text(hero.strength);
  lb_addWuli.text(bonus(hero.strengthAdd));
  lb_ZhiLi.text(hero.intelligence);
  lb_AddZhiLi.text(bonus(hero.intelligenceAdd));
  lb_TongShuai.text(hero.command);
  lb_AddTongShuai.text(bonus(hero.commandAdd));
}

// With star 3 the places 0, 1 and 2 show their stars and have their traits in the REACHED colour;
// the traits at 3 and 4 stay grey.
void HeroUpStarInfoView::showStars(int star) {
  constexpr uint32_t REACHED = 0x91EF27, AHEAD = 0xAFAFAF;
  for (size_t i = 0; i < stars_.size(); ++i) {
    const bool isReached = static_cast<int>(i) < star;
    stars_[i]->visible(isReached);
    traits_[i]->color(isReached ? REACHED : AHEAD);
  }
}

void HeroUpStarInfoView::showMaterials(const HeroVo& hero) {
  constexpr Point INSET{2, 2};
  constexpr uint32_t MISSING = 0x666666;
  const std::pair<Node*, Label*> slots[] = {{&img_UpStarItem1, &lb_UpStarItem1},
                                            {&img_UpStarItem2, &lb_UpStarItem2},
                                            {&img_UpStarItem3, &lb_UpStarItem3}};
  // The icons have a node of their own, so they can be thrown away and rebuilt without touching
  // the slots beneath.
  icons_.removeChildren();
  const auto needed = starMaterials(hero);
  for (size_t i = 0; const auto& [slot, count] : slots) {
    slot->visible(hero.star < TOP_STAR);
    // A star may need fewer than three materials; the slots left over get an empty count and no
    // icon.
    const ItemCount* material = i < needed.size() ? &needed[i] : nullptr;
    ++i;
    count->text(material ? share(ownedMaterial(material->id), material->count) : "");
    if (!material) continue;
    Node& icon = icons_.adopt(makeIcon(EasyGet::getHeroMaterial(material->id, 0), {40, 40}));
    icon.position(slot->x() + INSET.x, slot->y() + INSET.y);
    const bool isEnough = ownedMaterial(material->id) >= material->count;
    colorPrice(*count, isEnough);
    if (!isEnough) icon.tint(MISSING);
  }
}

void HeroUpStarInfoView::showTraining(const HeroVo& hero) {
  constexpr int FULL = 148, END = 3;
  const bool isTop = hero.star >= TOP_STAR;
  // Star n reads entry n - 1. Star 0 is held to the first stage and star 5 to the last, which has
  // no successor in STAR_LEVELS.
  const StarLevels& levels = STAR_LEVELS[std::clamp<size_t>(hero.star, 1, STAR_LEVELS.size()) - 1];
  const int length = levels.last - levels.first + 1;
  // Just after a rise to star 2 a hero of level 20 has done 20 - 21 + 1 = 0 of 40 levels, so the
  // bar starts empty.
  const int done = isTop ? length : std::clamp(hero.trainLevel - levels.first + 1, 0, length);
  // Ten of 40 levels give (1480 - 120) / 40 + 3 = 37 pixels. Division cuts toward zero, so tiny
  // bars are rounded up: one of 80 levels gives -92 / 80 + 3 = 2, where plain division would give
  // 1.
  fill(img_HeroTrain, done ? (done * FULL - END * length) / length + END : 0);
  toolTipTouch(img_jindutiaodi,
               tip<TxtTip>(lang(isTop ? "hero_upStar_msg3" : "hero_upStar_msg2") + share(done, length)));

  const bool isReady = !isTop && done == length;
  // At most one of the two buttons is seen: training within a stage, the star at its end, neither
  // at the top star.
  btn_heroTrian.visible(!isTop && !isReady);
  btn_upStar.visible(isReady);
  isReady ? shine_.play() : shine_.stop();
  img_yddf.visible(isTop);
  img_jhs.visible(!isTop);
  lb_TrianNumber.text(isTop ? "" : share(user().heroSoul, trainingCost(hero)));
  // At the top star the cost is not asked for, as the check stops at isTop.
  colorPrice(lb_TrianNumber, isTop || user().heroSoul >= trainingCost(hero));
}

void HeroUpStarInfoView::showGrowth(const HeroVo& hero) {
  constexpr double FULL = 132, ROUNDING = 1e-6;
  const std::array<double, 4> grown = getPropertyGrowValue(hero);
  for (size_t i = 0; i < growth_.size(); ++i) {
    // The cast cuts off fractions, so the small addend saves a product that falls just short of a
    // pixel: 65.9999999 becomes 66, not 65.
    const int width = static_cast<int>(grown[i] * FULL + ROUNDING);
    fill(*growth_[i], width == 7 || width == 8 ? 9 : width);  // the round end needs as much
  }
}

// Needs the bars as refresh has left them, since each glow sits at the right end of its bar: x 100
// and width 66 put it at 145. Hidden bars get no glow.
void HeroUpStarInfoView::light() {
  constexpr Point MIDDLE{21, 17};
  for (size_t i = 0; i < growth_.size(); ++i) {
    const Rect bar = growth_[i]->bounds();
    glows_[i]->visible(growth_[i]->visible());
    glows_[i]->position(bar.x + bar.width - MIDDLE.x, bar.y - MIDDLE.y);
    // The fade before has left alpha at 0, so it must be set back to 1 for the glow to be seen
    // again.
    glows_[i]->alpha(1);
    tween(*glows_[i], 1s, Ease::InOut).alpha(0);
  }
}

// ---- What the player does

bool HeroUpStarInfoView::hasSouls(const HeroVo& hero) {
  const int cost = trainingCost(hero);
  const bool isEnough = user().heroSoul >= cost;
  if (!isEnough) alert(*this, lang("hero_train_msg", {{"value", cost}}));
  return isEnough;
}

bool HeroUpStarInfoView::hasMaterials(const HeroVo& hero) {
  const auto materials = starMaterials(hero);
  const auto lacking = std::ranges::find_if(
      materials, [](const ItemCount& each) { return ownedMaterial(each.id) < each.count; });
  // Only the first material that falls short is named, even if several do.
  if (lacking == materials.end()) return true;
  alert(*this, EasyGet::getHeroMaterial(lacking->id, 0).name + lang("hero_upStar_msg"));
  return false;
}

// What he has may be on its way to another hero: then the refusal finds it gone.
void HeroUpStarInfoView::train() {
  const HeroVo* hero = model<HeroModel>().getHeroVo(heroId_);
  // One request per hero at a time: further taps do nothing until the TrainHero for this id is no
  // longer on its way.
  if (!hero || std::ranges::count(onTheirWay<TrainHero>(), heroId_, &TrainHero::heroId)) return;
  if (!hasSouls(*hero)) return;
  sparkle_.visible(true);
  sparkle_.playFrames(0, sparkle_.frames() - 1);
  // The id is copied because heroId_ may name another hero by the time the answer comes.
  ask(*this, TrainHero{heroId_}, [this, asked = heroId_](Ending how) {
    const HeroVo* hero = model<HeroModel>().getHeroVo(asked);
    if (how == Ending::Refused && hero) hasSouls(*hero);
  });
}

void HeroUpStarInfoView::rise() {
  const HeroVo* hero = model<HeroModel>().getHeroVo(heroId_);
  if (!hero || !hasMaterials(*hero)) return;
  // Set before asking, so that an update arriving ahead of the animation leaves the star row
  // alone.
  isRising_ = true;
  ask(*this, RaiseHeroStar{heroId_}, [this, asked = heroId_](Ending how) {
    // An answered request leaves the flag set for land to clear. Any other ending clears it here,
    // but only for the hero still shown, as show has already reset it for another.
    if (how != Ending::Answered && asked == heroId_) endRise();
    const HeroVo* hero = model<HeroModel>().getHeroVo(asked);
    if (how == Ending::Refused && hero) hasMaterials(*hero);
  });
}

// He shines, and the star falls into its place.
Sequence HeroUpStarInfoView::land(int star) {
  Clip& burst = addEffect(*landing_, movie(RISEN), RATE);
  centerAt(burst, portrait_.bounds().center());
  co_await over(burst);
  burst.remove();
  // Star 3 lands at place 2; the clamp keeps the index between 0 and 4.
  Node& landed = *stars_[static_cast<size_t>(std::clamp(star, 1, TOP_STAR)) - 1];
  landed.visible(true);
  landed.raise();
  // The star starts large and shrinks by 16/46 and 15/45, so at scale 1 it goes from 46 by 45 to
  // 16 by 15.
  landed.size(46, 45);
  co_await over(
      tween(landed, 350ms, Ease::InOut).scaleX(landed.scaleX() * 16 / 46).scaleY(landed.scaleY() * 15 / 45));
  endRise();
}

// Whatever was under way, the stars are those of the hero.
void HeroUpStarInfoView::endRise() {
  // Cleared before refresh, which otherwise would skip the star row and leave the old stars
  // standing.
  isRising_ = false;
  refresh();
  if (landing_) landing_->remove();
}
