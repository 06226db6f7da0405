/*
 * Lets the player arrange his line-up, at home or right before a battle. FormationUIView holds a
 * single draft: taps on the field and in the drawer change it, and the views are then redrawn from
 * it. It is saved when the panel ends, when a battle starts, or when the tutorial needs it.
 * Handing equipment from one hero to another needs the server's answer, so such wishes wait in
 * passing_, and leaving or starting waits for them. FormationMainUIView puts backdrop, top bar and
 * close button around this.
 */
#include <functional>
#include <utility>

#include "engine/scene/Gestures.h"
#include "engine/scene/Sequence.h"
#include "game/battle/FightModel.h"
#include "game/battle/SkillScope.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/core/Resources.h"
#include "game/formation/Drawer.h"
#include "game/formation/EmbattleView.h"
#include "game/formation/FormationModel.h"
#include "game/formation/FormationPickers.h"
#include "game/formation/FormationTarget.h"
#include "game/formation/FormationTipViews.h"
#include "game/formation/FormationTopView.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/formation/LineUpLessons.h"
#include "game/formation/PartnerListView.h"
#include "game/formation/PassOnEquip.h"
#include "game/growth/BookModel.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroModel.h"
#include "game/item/ItemModel.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/Items.h"

namespace {

constexpr auto PACK = "UIResFormation", COMMON = "UIResCommonMobile";
constexpr auto AT_HOME = "jinkuang.jpg", ANY_FIELD = "ZZ_ZD_ChangBanPoTongBiZhuiJi.jpg";

std::string whyRefused() {
  // The reason is worked out here from the bag: full gives the first text, anything else the
  // second.
  const bool isFull = model<ItemModel>().getBagItemCount(Bag::Equip) >= BagSize::Equip;
  return lang(isFull ? "equip_fullBagTip1" : "equip_fullBagTip2");
}

std::vector<int> wornBy(int hero) {
  std::vector<int> things;
  // Free and closed seats come in as numbers up to 0 and give an empty list, so callers needn't
  // check.
  if (hero > 0)
    for (const ItemVo* item : model<ItemModel>().getHeroItemList(hero)) things.push_back(item->signalId);
  return things;
}

std::string backdropFor(FormationMode mode) {
  if (mode != FormationMode::BeforeBattle) return AT_HOME;
  const std::string& field = model<FormationModel>().fight.battleMapUrl;
  return field.empty() ? ANY_FIELD : field;
}

// A role is a man or a woman, and whatever its lead skill makes it.
std::string modelOf(const HeroInfo& info, const std::string& face) {
  // With modelRes "x", the face of "m" gives "Mx", that of "w" gives "Wx", and any other face
  // leaves "x".
  if (face == faceOf("m")) return "M" + info.modelRes;
  return face == faceOf("w") ? "W" + info.modelRes : info.modelRes;
}
std::string modelOf(const HeroInfo& enemy) { return modelOf(enemy, enemy.headImageRes); }

const HeroInfo* figureOf(const HeroVo& hero, int leadSkill) {
  // The role's figure depends on the lead skill, so callers pass the draft's and not the saved
  // one.
  return hero.id == ROLE_HERO ? figureOfRole(leadSkill) : hero.baseHeroInfo();
}

// The ground and all who stand on it.
std::vector<std::string> picturesFor(FormationMode mode) {
  const std::string backdrop = backdropFor(mode);
  std::vector<std::string> pictures{img(backdrop, "img/" + backdrop)};
  // A fresh draft, made in the same way as the panel's own, so these are the figures it starts
  // with. Heroes without data are left out.
  const LineUpDraft draft;
  for (const int heroId : draft.lineUp().seats) {
    const HeroVo* hero = heroId > 0 ? model<HeroModel>().getHeroVo(heroId) : nullptr;
    if (const HeroInfo* info = hero ? figureOf(*hero, draft.leadSkill()) : nullptr)
      pictures.push_back(avatarPack(modelOf(*info, hero->headImageRes()), FACE_UP_LEFT));
  }
  if (mode == FormationMode::BeforeBattle)
    for (const FormationVo& enemy : model<FormationModel>().fight.enemies)
      if (const HeroInfo* info = getHeroInfo(enemy.heroId))
        pictures.push_back(avatarPack(modelOf(*info), FACE_DOWN_RIGHT));
  return pictures;
}

struct SeatPassedOn {  // along with the equipment, later than anybody waits
  PassOnEquip wish;
};

// Others' servers only move the equipment, and may say so when he has gone on or left: the seat still goes
// with it.
void followLate(const PassOnEquip& wish) {
  ask(model<FormationModel>(), wish, [wish, isLate = false](Ending how) mutable {
    // Passes just an answer that follows a late ending. An answer in time finds isLate false and
    // returns, since passOn() deals with it; Late sets isLate and returns; the answer after that
    // goes on.
    if (!std::exchange(isLate, how == Ending::Late) || how != Ending::Answered) return;
    // The panel may be closed by now, so the change is made to a new draft and saved from there. A
    // panel that is open follows through the event.
    LineUpDraft saved;
    saved.succeed(wish.formation, wish.from, wish.to);
    if (saved.isChanged()) saved.save();
    emit(SeatPassedOn{wish});
  });
}

// The working area: both sides' seats, the drawer with its three tabs, and what becomes of it all.
class FormationUIView : public View {
  static constexpr auto UI_NAME = "UIFormation";
  ELEMENT(Node, img_digezi);
  ELEMENT(Node, img_openzhenxing);
  ELEMENT(Node, img_openwujiang);
  ELEMENT(Node, img_openjineng);
  ELEMENT(Node, img_zhenxing);
  ELEMENT(Node, img_wujiang);
  ELEMENT(Node, img_jineng);
  ELEMENT(Button, btn_kaishizdbutton);
  ELEMENT(Button, btn_baocunzxbutton);
  ELEMENT(Button, btn_huanweibutton);
  ELEMENT(Button, btn_quxiaobutton);

 public:
  FormationUIView(FormationMode mode, FormationTopView& top, std::function<void()> leave)
      : View(UI_NAME), mode_(mode), top_(top), leave_(std::move(leave)) {
    leaveOut(*this, {"btn_guanbibutton"});  // the whole panel has one
    img_digezi.visible(mode != FormationMode::BeforeBattle);
    img_digezi.touchable(false);
    btn_kaishizdbutton.visible(mode == FormationMode::BeforeBattle);
    // Before a battle there is nothing to save here, unless the fight may only be looked at.
    btn_baocunzxbutton.visible(mode != FormationMode::BeforeBattle ||
                               fight().enable == FightEnable::LookOnly);
    btn_kaishizdbutton.onTap([this] { whenSettled([this] { start(); }); });
    btn_baocunzxbutton.onTap([this] { finish(true); });
    btn_huanweibutton.onTap([this] { changePositions(true); });
    btn_quxiaobutton.onTap([this] { changePositions(false); });
    for (Button* button : {&btn_huanweibutton, &btn_quxiaobutton}) button->silent();

    // Both fields go right above img_digezi, and so below the layout's buttons; added children
    // would otherwise cover them.
    int index = img_digezi.index() + 1;
    for (Node* field : {static_cast<Node*>(&enemies_), static_cast<Node*>(&heroes_)}) field->index(index++);
    for (const auto& [tab, panel] : tabs_) {
      onTap(*tab, {.distance = 20, .eachAxis = true}, [this, tab = tab](Touch&) { choose(*tab); });
      // The tabs are raised first and their words after them, so the words lie on top; being
      // untouchable, they let taps through to the tabs.
      tab->raise();
    }
    for (Node* word : {&img_zhenxing, &img_wujiang, &img_jineng}) {
      word->raise();
      word->touchable(false);
    }
    drawer_.position(16, 185);
    downHandBtn_.position(125, DOWN_CLOSED);
    downHandBtn_.visible(false);
    downHandBtn_.silent(false);
    downHandBtn_.onTap([this] { open(false); });

    enemies_.y(16);  // as in the battle: their last row stands below the bar at the top
    // First the field, which also selects the role's seat, then the tabs. changePositions() brings
    // the two exchange buttons into their starting state, and the lessons come last because they
    // look at what is set up.
    standUp();
    showTabs();
    changePositions(false);
    lessons_.suggest();
    teach();
    on<LineUpsTold>([this](auto&) { follow(); });
    on<UpdateUpStarInfo>([this](auto&) { follow(); });
    on<SeatPassedOn>([this](const SeatPassedOn& passed) { succeed(passed.wish); });
    on<FormationOpened>([this](auto&) { showNews(); });
    on<BookDataUpdate>([this](auto&) { showNews(); });
    on<LineUpWanted>([this](auto&) { showNews(); });
  }

  // The close button saves what was changed, but for the tournament, where only the save button does.
  void finish(bool saves) {
    whenSettled([=, this] {
      // Looked at once everything is settled, since equipment that was on its way may have changed
      // the draft meanwhile.
      if (draft_.isChanged() && saves) save();
      // This removes the panel, so nothing that uses its members may follow.
      leave_();
    });
  }
  void close() { finish(mode_ != FormationMode::ForTournament); }

  // Beside all seats.
  void tapNobody() {
    // While seats are exchanged, a tap beside them drops the first of the two.
    if (changing_) mark(0);
  }

 private:
  static constexpr float DOWN_CLOSED = 340, DOWN_OPEN = 159;
  static const Fight& fight() { return model<FormationModel>().fight; }
  int from() const {
    if (mode_ == FormationMode::ForEscort) return LineUpFrom::Escort;
    return mode_ == FormationMode::ForTournament ? LineUpFrom::Tournament : 0;
  }
  // A battle that has been called for would begin below whatever the player opens meanwhile. While equipment
  // is passed on nobody knows yet who stands there in the end.
  void whenSettled(std::function<void()> end) {
    if (waiting<BattleRequest>()) return;
    // Just the latest wish to leave or start is kept; passOn() runs it when the last equipment has
    // arrived.
    passing_.empty() ? end() : void(end_ = std::move(end));
  }
  void save() {
    closeGuid(*this);
    draft_.save(from());
  }
  // Whatever closes it: a fight that comes doesn't ask. The tournament's is left as it was.
  void left() override {
    for (const PassOnEquip& wish : onTheirWay<PassOnEquip>())  // or whoever gives his things away would stay
      if (std::ranges::count(passing_, wish)) draft_.succeed(wish.formation, wish.from, wish.to);
    if (draft_.isChanged() && mode_ != FormationMode::ForTournament) draft_.save(from());
  }

  // ---- What is new while he is here

  void follow() {
    draft_.follow();
    partners_.follow();
    // showHeroes() rebuilds all seats, so it is left out if nobody looks different.
    if (inSight() != shown_) showHeroes();
    // A rebuilt field has lost its selection, so it is marked anew.
    mark(selected_);
  }

  // Who stands there may be told later than that he does.
  LineUp inSight() const {
    LineUp lineUp = draft_.lineUp();
    for (int& hero : lineUp.seats)
      if (hero > 0 && !model<HeroModel>().getHeroVo(hero)) hero = LineUp::OPEN;
    return lineUp;
  }

  void showNews() {
    formations_.refresh(draft_.formation());
    skills_.list.refresh(draft_.leadSkill());
    showTabs();
    lessons_.begin();
    teach();
  }

  // ---- Who stands where

  void standUp() {
    if (mode_ == FormationMode::BeforeBattle) {
      std::vector<int> seats;
      for (const FormationVo& enemy : fight().enemies) seats.push_back(enemy.position);
      // The seats must be known before comeUp(), which ignores others.
      enemies_.setEmbattleType(seats);
      for (const FormationVo& enemy : fight().enemies)
        if (const HeroInfo* info = getHeroInfo(enemy.heroId))
          enemies_.comeUp(enemy.position,
                          {.modelRes = modelOf(*info),
                           .tip = tip<FormationTip>(getEnemyTips(enemy, fight().pointLevel))});
    }
    showHeroes();
    select(draft_.lineUp().seatOf(ROLE_HERO));
  }

  void showHeroes() {
    std::vector<int> seats;
    // Seats count from 1. Free ones are included and can be tapped; closed ones are not there at
    // all.
    for (int seat = 1; seat <= LineUp::SEATS; ++seat)
      if (draft_.lineUp().heroOn(seat) != LineUp::CLOSED) seats.push_back(seat);
    heroes_.setEmbattleType(seats);
    for (const int seat : seats) showHero(seat);
    const FormationTypeInfo* type = table<FormationTypeInfo>().find(draft_.formation());
    // openPosition lists the seats in the order they open, counted from 0. With five open, entry 5
    // is the next; if it holds 8, the lock lies on seat 9.
    if (type && seats.size() < type->openPosition.size())
      heroes_.addLock(type->openPosition[seats.size()] + 1);
  }

  void showHero(int seat) {
    // Noted on each single change as well, so that a later follow() doesn't rebuild the field for
    // something already drawn.
    shown_ = inSight();
    top_.show(shown_);
    const int heroId = draft_.lineUp().heroOn(seat);
    const HeroVo* hero = heroId > 0 ? model<HeroModel>().getHeroVo(heroId) : nullptr;
    const HeroInfo* info = hero ? figureOf(*hero, draft_.leadSkill()) : nullptr;
    // A free seat and a hero without data end here alike: the seat is emptied.
    if (!info) return heroes_.comeDown(seat);
    heroes_.comeUp(seat, {.modelRes = modelOf(*info, hero->headImageRes()),
                          .name = hero->roleName(),
                          .color = getHeroColor(info->quality),
                          .tip = tipOf(heroId)});
  }

  TipMaker tipOf(int heroId) const {  // who may have risen by then
    // The hero is looked up when the tip is made, not when he is put there, and with the lead
    // skill of that moment.
    return [this, heroId] {
      const HeroVo* hero = model<HeroModel>().getHeroVo(heroId);
      return std::make_unique<FormationTip>(hero ? getHeroTips(*hero, draft_.leadSkill())
                                                 : FormationTipsVo{});
    };
  }

  // ---- What a tap does

  void tapHero(int seat) {
    const bool isFree = draft_.lineUp().heroOn(seat) == LineUp::OPEN;
    // Two free seats have nothing to exchange; the second tap then just moves the selection.
    if (changing_ && selected_ && !(isFree && draft_.lineUp().heroOn(selected_) == LineUp::OPEN))
      return exchange(selected_, seat);
    select(seat);
    if (!isFree || changing_) return;
    // Has to follow select(), which shows this button again.
    btn_huanweibutton.visible(false);  // the seat waits for somebody from the list
    // Opening is forced, because choosing the tab that is already chosen would close an open
    // drawer.
    choose(img_openwujiang, true);
  }

  // Whoever moved shows whom he strikes from there. The next two taps are another exchange.
  void exchange(int from, int to) {
    draft_.exchange(from, to);
    showHero(from);
    showHero(to);
    // Picks the seat that has somebody now. A hero moved from 2 to a free 5 selects 5; with the
    // free 2 tapped first and then the hero on 5, he lands on 2 and 2 is selected.
    select(draft_.lineUp().heroOn(to) > 0 ? to : from);
    // Clears the selection but leaves the scope that select() has just drawn.
    mark(0);
    lessons_.suggest();
  }

  void select(int seat) {
    mark(seat);
    btn_huanweibutton.visible(!changing_);
    enemies_.setSelected(0);
    heroes_.closeAttackScope();
    const int heroId = draft_.lineUp().heroOn(seat);
    // Nobody there strikes nobody, so an older scope is taken away.
    if (heroId <= 0) return enemies_.closeAttackScope();
    top_.tell(heroId);
    const HeroInfo* info = getHeroInfo(heroId);
    // The role strikes with the draft's lead skill, the others with the one from the table. A
    // skill of 0 is meant for nobody, and foretell() closes the scope if the table has none.
    const int skill = heroId == ROLE_HERO ? draft_.leadSkill() : info ? info->skillId : 0;
    foretell(enemies_, skill, seat, fight().enemyLineUp());
  }

  void mark(int seat) {
    selected_ = seat;
    heroes_.setSelected(seat);
    teach();
  }

  // The own seat stays chosen: somebody may still be put there.
  void tapEnemy(int seat) {
    enemies_.setSelected(seat);
    enemies_.closeAttackScope();
    const HeroInfo* info = getHeroInfo(fight().enemyLineUp().heroOn(seat));
    // The enemy's scope lies on the player's side, so here the draft is the defender.
    if (info) foretell(heroes_, info->skillId, seat, draft_.lineUp());
  }

  // Whom somebody on that seat would strike.
  void foretell(EmbattleView& struck, int skillId, int seat, const LineUp& defenders) const {
    const SkillInfo* skill = table<SkillInfo>().find(skillId);
    // getTarget() counts seats from 0 and the field from 1: seat 5 goes in as 4, and a target of 2
    // gets its arrow on seat 3. Away from a battle there is no target, and -1 closes the scope.
    const int target =
        skill && mode_ == FormationMode::BeforeBattle ? getTarget(*skill, seat - 1, defenders) : -1;
    if (target < 0) return struck.closeAttackScope();
    struck.addAttackScope(getSkillScope(skill->effectScope, target), target + 1);
  }

  // Two taps on the field then exchange two seats.
  void changePositions(bool changing) {
    changing_ = changing;
    heroes_.setCanUpFormation(changing);
    // Empties and redraws the marks, which setCanUpFormation(false) alone would leave standing.
    heroes_.setSelected(selected_);
    drawer_.mask(changing);
    btn_quxiaobutton.visible(changing);
    btn_huanweibutton.visible(!changing);
  }

  // ---- Heroes come and go

  void tapPartner(int heroId) {
    const int seat = selected_, leaving = draft_.lineUp().heroOn(seat);
    const bool comes = heroId != PartnerListView::TAKE_DOWN;
    // Tells about a hero who isn't in the line-up even if no seat is chosen to put him on.
    if (comes && !draft_.lineUp().seatOf(heroId)) top_.tell(heroId);
    // Nothing to do without a seat, for a hero who already has one, or when nobody is there to be
    // taken down.
    if (!seat || (comes ? draft_.lineUp().seatOf(heroId) > 0 : leaving <= 0)) return;
    if (leaving == ROLE_HERO) return alert(*this, lang("formation1"));
    // A hero whose equipment is on its way can't be moved again until that has ended.
    if (isPassing(heroId) || isPassing(leaving)) return;

    constexpr size_t FULLY_DRESSED = 4;
    // Asks if the one who leaves wears something and the newcomer has a slot left. A newcomer with
    // 3 things brings the question, one with 4 doesn't; taking somebody down with equipment does
    // so too.
    const bool asks = !wornBy(leaving).empty() && !(comes && wornBy(heroId).size() == FULLY_DRESSED);
    if (!asks) return change(seat, heroId);
    const auto nameOf = [](int hero) {
      const HeroInfo* info = getHeroInfo(hero);
      return info ? info->heroName : "";
    };
    alert(*this,
          comes ? lang("formation3", {{"name", nameOf(heroId)}, {"other", nameOf(leaving)}})
                : lang("formation2", {{"name", nameOf(leaving)}}),
          {.mode = AlertMode::ButtonOkAndCancel,
           .agreed =
               [=, this] {
                 // Agreeing leaves the seat as it is until passOn() ends; refusing changes the
                 // seat at once and moves no equipment.
                 play(*this, passOn({heroId, leaving, draft_.formation()}));
               },
           .refused = [=, this] { change(seat, heroId); }});
  }

  // The old one keeps his seat until the answer comes. When it is lost, whoever wears the things now tells.
  // Nobody is held up by one that is late.
  Sequence passOn(PassOnEquip wish) {
    // Kept for comparison: if the answer is lost, other things on him afterwards show that the
    // request went through.
    const std::vector<int> worn = wornBy(wish.from);
    const int login = model<UserModel>().logins;
    passing_.push_back(wish);
    followLate(wish);
    Ending how = co_await answered(wish);
    // The player should see that it failed, so whatever he had chosen to do next is dropped.
    if (how == Ending::Refused || how == Ending::Lost) end_ = nullptr;
    // Waits for a login after the one at the start, and for its end, since what the heroes wear is
    // compared right after.
    while (how == Ending::Lost && (login == model<UserModel>().logins || !model<UserModel>().isLoginComplete))
      co_await heard<LoginComplete>();
    // Off the list before the seat changes, so that neither hero counts as busy any longer.
    std::erase(passing_, wish);
    if (how == Ending::Refused)
      alert(*this, whyRefused());
    else if (how == Ending::Answered || wornBy(wish.from) != worn)
      succeed(wish);
    // Emptied before it is called and called last, because it may remove this panel.
    if (end_ && passing_.empty()) std::exchange(end_, nullptr)();
  }

  bool isPassing(int hero) const {
    // Numbers up to 0 are no heroes. Without this check, one hero being taken down could block
    // taking down another.
    return hero > 0 && std::ranges::any_of(passing_, [hero](const PassOnEquip& wish) {
             return hero == wish.to || hero == wish.from;
           });
  }

  // He may stand elsewhere by now, and the player look at something else.
  void succeed(const PassOnEquip& wish) {
    // Goes by formation and heroes instead of a seat number, as the seats may have been exchanged
    // since.
    draft_.succeed(wish.formation, wish.from, wish.to);
    if (inSight() != shown_) showHeroes();
    goOn(wish.to, selected_);
  }

  void change(int seat, int heroId) {
    heroId == PartnerListView::TAKE_DOWN ? draft_.takeDown(seat) : draft_.place(heroId, seat);
    // One seat has changed, so just that one is drawn again.
    showHero(seat);
    goOn(heroId, seat);
  }

  // Whoever has come shows whom he strikes, and the tutorial what comes next.
  void goOn(int whoHasCome, int seat) {
    if (whoHasCome != PartnerListView::TAKE_DOWN) lessons_.placed();
    // The list is brought up to date before select() and the lessons, which go by the new line-up.
    partners_.changed();
    select(seat);
    lessons_.suggest();
  }

  // ---- The drawer

  void showTabs() {
    // A new id of -1 means that nothing is new, and the tab bears no mark.
    put(img_openzhenxing, signOf(draft_.formation()), {}, model<FormationModel>().newFormationId != -1);
    put(img_openwujiang, std::make_unique<DisplayImageLoader>(user().faceImgRes(), FACE), {}, false);
    const HeroAllSkillInfo* lead = getHeroSkillInfo(draft_.leadSkill());
    put(img_openjineng, std::make_unique<DisplayImageLoader>(lead ? lead->openIcon : "", FACE),
        tip<SkillTip>(draft_.leadSkill()), model<FormationModel>().newSkillId != -1);
  }

  void put(Node& tab, std::unique_ptr<Node> picture, const TipMaker& tip, bool isNew) {
    while (tab.children() > 0) tab.child(0).remove();
    Node& shown = tab.adopt(std::move(picture));
    centerAt(shown, {TAB / 2, TAB / 2});
    if (isNew) {
      Node& mark = tab.adopt(makePicture("img_yuanxin", COMMON));
      // 22 wide from 76 - 24 = 52, so it ends 2 short of the right edge.
      mark.size(22, 22);
      mark.position(TAB - 24, 2);
    }
    // Before the first choice chosen_ is null and the partners' tab wears the frame, though no
    // panel is shown yet.
    if (&tab == (chosen_ ? chosen_ : &img_openwujiang))
      tab.adopt(makePicture("img_guang", COMMON)).size(TAB, TAB);
    if (tip) toolTipTouch(tab, tip, TipSide::Up);
  }

  void choose(Node& tab, bool opens = false) {
    // Another tap on the same tab opens or closes the drawer; with opens set it stays or becomes
    // open.
    if (chosen_ == &tab) return open(opens || !drawer_.isOpen());
    // Set before showTabs() and teach(), which both read it.
    chosen_ = &tab;
    for (const auto& [each, panel] : tabs_)
      if (each == &tab) drawer_.show(*panel);
    showTabs();
    open(true);
    teach();
  }

  void open(bool opens) {
    if (opens == drawer_.isOpen()) return;
    // The tabs rest while the drawer slides, so that no second slide starts in between; the
    // callback at the end wakes them.
    for (const auto& [tab, panel] : tabs_) tab->touchable(false);
    drawer_.open(opens, [=, this] {
      for (const auto& [tab, panel] : tabs_) tab->touchable(true);
      // The button for closing appears once the drawer is fully open and goes once it is fully
      // closed.
      downHandBtn_.visible(opens);
    });
    tween(downHandBtn_, Drawer::SLIDE, Ease::Out).y(opens ? DOWN_OPEN : DOWN_CLOSED);
    if (opens) partners_.opened();
    teach();
  }

  void chooseFormation(int formation) {
    FormationModel& formations = model<FormationModel>();
    // The formation has been looked at, so its mark goes; showTabs() below draws the tab without
    // it.
    if (formations.newFormationId == formation) formations.newFormationId = -1;
    draft_.choose(formation);
    // Another formation has other seats, so the whole field is rebuilt and the old selection is
    // replaced by the role's seat.
    showHeroes();
    partners_.refresh();
    showTabs();
    select(draft_.lineUp().seatOf(ROLE_HERO));
  }

  void chooseSkill(int skill) {
    FormationModel& formations = model<FormationModel>();
    if (formations.newSkillId == skill) formations.newSkillId = -1;
    draft_.lead(skill);
    // The tutorial waits for the server to hear of it.
    if (model<GuideModel>().isRunning(GuidActionId::SwitchLeadSkill)) save();
    showTabs();
    const int seat = draft_.lineUp().seatOf(ROLE_HERO);
    // The lead skill can change the role's figure, and select() then shows the scope of the new
    // skill.
    showHero(seat);
    select(seat);
  }

  // ---- Into the battle

  void start() {
    // A second tap must not call for another battle.
    if (model<FightModel>().hasBegun()) return;
    const Fight& fight = FormationUIView::fight();
    if (fight.type == BattleType::BoardPoint || fight.type == BattleType::BoardRival) {
      // These battles are started by whoever hears the event, so the line-up is saved before it
      // goes out.
      save();
      return emit(BoardBattle{fight.type});
    }
    if (fight.type == BattleType::WorldBoss) {
      sendBattle(fight.type, {1}, 0, &draft_);
    } else if (playsForTesting()) {
      // Returns before the save() below, so a test battle doesn't store the line-up here.
      return sendTestBattle();
    } else {
      sendBattle(fight.type, {static_cast<int>(fight.stronghold), fight.mapId}, 0, &draft_);
    }
    save();
  }

  // The tab is passed on while the drawer is open; null says that it is closed.
  void teach() { lessons_.teach(selected_, drawer_.isOpen() ? chosen_ : nullptr); }

  static constexpr float TAB = 76;
  static constexpr Size FACE{56, 56};

  const FormationMode mode_;
  FormationTopView& top_;
  std::function<void()> leave_;
  // Declared before the views, because members are made in this order and the panels below take
  // the draft or values from it.
  LineUpDraft draft_;
  // What the field showed last, with unknown heroes as free seats.
  LineUp shown_;
  std::vector<PassOnEquip> passing_;  // whose equipment is on its way
  std::function<void()> end_;         // what he has chosen meanwhile
  int selected_ = 0;                  // seat
  bool changing_ = false;             // seats, by two taps
  Node* chosen_ = nullptr;            // tab

  EmbattleView& enemies_ = add<EmbattleView>(2, [this](int seat) { tapEnemy(seat); });
  EmbattleView& heroes_ = add<EmbattleView>(1, [this](int seat) { tapHero(seat); });
  Drawer& drawer_ = add<Drawer>();
  Button& downHandBtn_ = static_cast<Button&>(adopt(makeButton("btn_xiabutton", PACK)));
  PartnerListView& partners_ =
      drawer_.put<PartnerListView>({12, 8}, draft_, [this](int hero) { tapPartner(hero); });
  FormationInfoView& formations_ = drawer_.put<FormationInfoView>(
      {12, 12}, draft_.formation(), [this](int formation) { chooseFormation(formation); });
  HeroSkillShowView& skills_ =
      drawer_.put<HeroSkillShowView>({8, 6}, draft_.leadSkill(), [this](int skill) { chooseSkill(skill); });
  const std::vector<std::pair<Node*, Node*>> tabs_ = {
      {&img_openzhenxing, &formations_}, {&img_openwujiang, &partners_}, {&img_openjineng, &skills_}};
  // Comes last, since it keeps references to the draft, the views and the panels above.
  LineUpLessons lessons_{
      {.self = *this,
       .draft = draft_,
       .heroes = heroes_,
       .partners = partners_,
       .formations = formations_,
       .skills = skills_.list,
       .formationTab = img_openzhenxing,
       .partnerTab = img_openwujiang,
       .skillTab = img_openjineng,
       .end = mode_ == FormationMode::BeforeBattle ? btn_kaishizdbutton : btn_baocunzxbutton}};
};

// Lies over the scene, which is there unchanged when it closes.
class FormationMainUIView : public Node {
 public:
  explicit FormationMainUIView(FormationMode mode) {
    Node& backdrop = addBackdrop(*this, backdropFor(mode));
    Node& vignette = adopt(makePicture("img_heibeijingBg", "UIResCommon"));
    vignette.touchable(false);
    auto fit = [&vignette] { vignette.size(stage().size()); };
    fit();
    // Bound to the vignette, whose size has to follow the screen.
    stage().onResize(vignette, fit);

    Node& middle = add();
    anchor(middle, Anchor::Center);
    // Made before the line-up, whose constructor already shows its heroes and tells about one up
    // here.
    FormationTopView& top = add<FormationTopView>();
    top.position(200, 24);
    anchor(top, Anchor::Top);
    // The whole panel goes, not just the working area in it.
    auto& lineUp = middle.add<FormationUIView>(mode, top, [this] { remove(); });
    Button& close = static_cast<Button&>(adopt(makeButton("btn_guanbibutton", COMMON)));
    close.name("btn_guanbibutton");
    close.position(584, 1);
    anchor(close, Anchor::TopRight);
    // Closing goes through the line-up, which saves and waits for equipment where it has to, and
    // then calls back to remove the panel.
    close.onTap([&lineUp] { lineUp.close(); });
    backdrop.onTouch([&lineUp](Touch& touch) {
      if (touch.phase == Phase::Ended) lineUp.tapNobody();
    });
  }
};

void leave() {
  // What the tutorial noted for this panel is cleared on closing, so that the next opening doesn't
  // start with old advice.
  GuideModel& guide = model<GuideModel>();
  guide.changeHeroes.clear();
  guide.leadSkill = guide.formation = 0;
  guide.isSomebodyNew = false;
}

const ModuleSpec zhengfa = module<FormationMainUIView>(ZHENGFA, {.form = Form::OverScene,
                                                                 .layouts = {"UIFormation", "UIFormationTop"},
                                                                 .optional = from<FormationMode>(picturesFor),
                                                                 .closed = leave});

}  // namespace
