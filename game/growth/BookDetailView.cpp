/*
 * Draws one page of stars with the lines between them, shows a tip for the next or the touched
 * star, and sends the request that lights the next one. What is lit follows from
 * BookModel::currentNowId: smaller ids shine, the equal one comes next. turnTo() ends a running
 * celebration and calls show(), which rebuilds con_1 but reuses the effects kept in con_2.
 * Lighting goes from lightNext() through the answer to lit() and celebrate(). The free functions
 * tell of a newly taught skill on the main view, apart from this page.
 */
#include "game/growth/BookDetailView.h"

#include "engine/scene/Snapshot.h"
#include "engine/scene/Stage.h"
#include "game/award/SpecialAward.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/formation/FormationModel.h"
#include "game/growth/GrowthQuestions.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/SkillInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "game/ui/SmallPanel.h"

namespace {

constexpr float STAR = 31, SCALE = 0.8f;

// The table counts in other units than the page.
Point middleOf(const BookInfo& star) {
  constexpr float ACROSS = 1.2f, DOWN = 1.24f;
  // The table holds the top left corner of the scaled star, so half its drawn size, 31 * 0.4 =
  // 12.4, is added: a star at 100, 100 has its middle at 132.4, 136.4.
  return Point{static_cast<float>(star.x) * ACROSS, static_cast<float>(star.y) * DOWN} +
         Point{STAR, STAR} * (SCALE / 2);
}

// Null for a page without stars; the arrows and turn() find the ends of the book by this.
const BookInfo* firstOf(int page) {
  const auto star = std::ranges::find(table<BookInfo>(), page, &BookInfo::page);
  return star == table<BookInfo>().end() ? nullptr : &*star;
}

// The next star, or the last one when all shine.
const BookInfo& current() {
  const BookInfo* next = model<BookModel>().nextStar();
  return next ? *next : table<BookInfo>().highest();
}

// A property without gain makes no line, so the number of lines also sets the height of the tip's
// frame.
std::vector<std::string> gainsOf(const BookInfo& star) {
  std::vector<std::string> lines;
  for (const auto& [property, gain] : std::initializer_list<std::pair<const char*, int>>{{"atk", star.atk},
                                                                                         {"dfs", star.dfs},
                                                                                         {"hp", star.hp},
                                                                                         {"mp", star.mp},
                                                                                         {"sth", star.sth},
                                                                                         {"cmd", star.cmd},
                                                                                         {"wit", star.wit}})
    if (gain > 0)
      lines.push_back(lang(std::string("book_") + property) + lang("book_add") + std::to_string(gain));
  return lines;
}

// What a star gives, in a frame beside it.
class StarTip : public Node {
 public:
  StarTip(const BookInfo& star, std::unique_ptr<Node> frame) {
    constexpr Color TITLE = 0x55E522;
    touchable(false);
    const std::vector<std::string> gains = gainsOf(star);
    // Two gains need 50 + 20 * 2 = 90 in height. A star with a skill gets a fixed frame instead,
    // which has to hold the icon too.
    frame->size(star.skillId ? 170 : 150,
                star.skillId ? 125 : 50 + ROW_OF_FRAME * static_cast<float>(gains.size()));
    // Must be read before the frame is moved away; write() centres its labels on this width.
    width_ = frame->width();
    adopt(std::move(frame));
    write(star.name, {.size = 20, .color = TITLE}, 8);
    for (const std::string& gain : gains) writeLine(gain);
    if (star.skillId) tellSkill(star.skillId);
  }

 private:
  static constexpr float ROW = 18, ROW_OF_FRAME = 20;

  void write(const std::string& text, const TextStyle& style, float y) {
    Label& line = add<Label>(text, style);
    line.align(Align::Center);
    line.width(width_);
    line.position(0, y);
  }
  void writeLine(const std::string& text) {
    constexpr Color GAIN = 0xFFFF00;
    // The exchange hands out the present y and moves it on by ROW, so lines lie at 35, 53, 71 and
    // so on, and the icon goes below the last.
    write(text, {.size = 14, .color = GAIN}, std::exchange(y_, y_ + ROW));
  }

  void tellSkill(int id) {
    constexpr float ICON = 55, GAP = 5;
    // Name and icon come from two tables, so a skill that one of them lacks still shows its other
    // half.
    if (const SkillInfo* skill = table<SkillInfo>().find(id))
      writeLine(lang("book_skill") + "【" + skill->skillName + "】");
    if (const HeroAllSkillInfo* skill = getHeroSkillInfo(id))
      add<DisplayImageLoader>(skill->openIcon, Size{ICON, ICON})
          .position(std::round((width_ - ICON) / 2), y_ + GAP);
  }

  float width_ = 0, y_ = 35;
};

SpecialAward announcementOf(const SkillInfo& skill) {
  const HeroAllSkillInfo* looks = getHeroSkillInfo(skill.skillId);
  return {SpecialAward::Kind::Skill,
          {.name = skill.skillName, .iconRes = looks ? looks->openIcon : "", .desc = skill.skillDes},
          [id = skill.skillId] {
            model<GuideModel>().leadSkill = id;
            goToLineUp();
          }};
}

// Once the star has burst into light, wherever the player is by then.
Sequence tellOfSkill(const SkillInfo& skill) {
  // The reference must outlive this pause, since a coroutine doesn't copy what it refers to.
  // learn() therefore passes the table's own row.
  co_await pause(1s);
  announce(announcementOf(skill));
}

// Once, however often he has asked for that star.
void learn(const BookInfo& star) {
  if (star.id >= model<BookModel>().currentNowId) return;
  const SkillInfo* skill = table<SkillInfo>().find(star.skillId);
  // The exchange stores the new id and returns the old one. If both are equal, the skill has been
  // told of already and nothing plays.
  if (skill && std::exchange(model<FormationModel>().newSkillId, skill->skillId) != skill->skillId)
    play(mainView(), tellOfSkill(*skill));
}

// A broken line leaves open whether the star shines. The book that comes with the next login tells.
Sequence learnAfterLogin(const BookInfo& star) {
  // Any update of the book ends this wait; learn() then compares ids, so a star that stayed dark
  // announces nothing.
  co_await heard<BookDataUpdate>();
  learn(star);
}

}  // namespace

BookDetailView::BookDetailView()
    : View(UI_NAME), idleEffect(addEffect("mov_weijihuodj")), activateEffect(addEffect("mov_tianshujh")) {
  for (Clip*& effect : activatedEffects) effect = &addEffect("mov_jihuohoudj");
  btn_zuojtbutton.onTap([this] { turn(-1); });
  btn_youjtbutton.onTap([this] { turn(1); });
  btn_jihuobutton.onTap([this] { lightNext(); });
  // What a star that has just been lit changes comes to the eye bit by bit.
  on<BookDataUpdate>([this](auto&) {
    // A redraw while the request is open would show the new star before its celebration does.
    if (!waiting<LightStar>()) turnTo(current());
  });
  on<Ended<LightStar>>([this](auto&) {  // which he may have asked for before he opened this page
    // A running celebration redraws the page itself when it ends.
    if (!celebration_) turnTo(current());
  });
  turnTo(current());
}

Clip& BookDetailView::addEffect(const char* part) {
  Clip& effect = con_2.adopt(spare<Clip>(part));
  effect.runOn(stage().clock());
  centerAt(effect, {});
  effect.scale(SCALE);
  effect.touchable(false);
  return effect;
}

void BookDetailView::showBook(const std::string& book) {
  const auto first = std::ranges::find(table<BookInfo>(), book, &BookInfo::bg);
  // An unknown book also leads to current(), so the end of the table is never dereferenced.
  const bool isHere = current().bg == book || first == table<BookInfo>().end();
  turnTo(isHere ? current() : *first);
}

void BookDetailView::turn(int pages) {
  if (const BookInfo* star = firstOf(page_ + pages)) turnTo(*star);
}

// A star that is being celebrated shines at once.
void BookDetailView::turnTo(const BookInfo& star) {
  // Otherwise the celebration would go on after its next wait and call show() over the page just
  // turned to.
  if (celebration_) celebration_->remove();
  show(star);
}

// ---- The page

void BookDetailView::show(const BookInfo& star) {
  // Set first, because tell() and the loop below compare stars with it.
  page_ = star.page;
  btn_zuojtbutton.visible(firstOf(page_ - 1));
  btn_youjtbutton.visible(firstOf(page_ + 1));
  // Also forgets told_. Without this, tell() at the end would return early for the same star, and
  // its old tip would stay hidden by the next line.
  tell(nullptr);
  for (int i = 0; i < con_2.children(); ++i) con_2.child(i).visible(false);
  btn_jihuobutton.enabled(model<BookModel>().nextStar());
  con_1.removeChildren();
  // Has to be the first child: tell() takes the width of the page from con_1.child(0).
  con_1.add<Image>(pictureOf("book_" + star.bg));
  Snapshot& lines = con_1.add<Snapshot>();

  constexpr Color LIT = 0xFFFF33, UNLIT = 0x555555;
  const int next = model<BookModel>().currentNowId;
  const BookInfo* before = nullptr;
  auto effect = activatedEffects.begin();
  // A line takes its colour from the star it leads to. With currentNowId 4 and stars 3, 4 and 5 on
  // the page, 3 is lit, 4 gets the idle effect, and the lines to 4 and 5 are grey.
  for (const BookInfo& each : table<BookInfo>()) {
    if (each.page != page_) continue;
    const bool isLit = each.id < next;
    if (before) lines.add<Line>(middleOf(*before), middleOf(each), 2, isLit ? LIT : UNLIT);
    before = &each;
    addStar(each, isLit);
    // Should a page have more lit stars than there are effects, the rest go without one.
    if (isLit && effect != activatedEffects.end()) shine(**effect++, each);
    if (each.id == next) shine(idleEffect, each);
  }
  tell(model<BookModel>().nextStar());
}

void BookDetailView::addStar(const BookInfo& star, bool isLit) {
  constexpr float FINGER = 44;
  Node& sprite = con_1.adopt(spare(isLit ? "img_icoxingxiangshil" : "img_icoxingxiangshia"));
  sprite.pivot(STAR / 2, STAR / 2);
  sprite.scale(SCALE);
  const Point middle = middleOf(star);
  sprite.position(middle.x, middle.y);
  // An invisible field of 44 by 44 widens the area to touch; its offset of (31 - 44) / 2 = -6.5
  // centres it on the star.
  Node& touched = sprite.add<Fill>(FINGER, FINGER);
  touched.alpha(0);
  touched.position((STAR - FINGER) / 2, (STAR - FINGER) / 2);
  // The star is captured by reference, so callers must pass rows of the table, not copies.
  sprite.onTouch([this, &star](const Touch& touch) {
    const bool isOver =
        touch.phase == Phase::Ended || touch.phase == Phase::Cancelled || touch.phase == Phase::Left;
    tell(isOver ? model<BookModel>().nextStar() : &star);
  });
}

void BookDetailView::shine(Clip& effect, const BookInfo& star) {
  const Point middle = middleOf(star);
  effect.position(middle.x, middle.y);
  effect.visible(true);
  effect.playFrames(0, effect.frames() - 1);
}

// Beside the star: to its left where the page ends.
void BookDetailView::tell(const BookInfo* star) {
  constexpr float GAP = 2, EDGE = 6;  // to the end of the page
  if (toolTip_ && star == told_) return;
  if (toolTip_) toolTip_->remove();
  told_ = star;
  // The next star may be on another page; then this page shows no tip.
  if (!star || star->page != page_) return;

  Node& place = con_2.add();
  place.touchable(false);
  toolTip_ = place;
  Node& arrow = place.adopt(spare("img_xingkongjt"));
  Node& tip = place.add<StarTip>(*star, spare("img_xingkongk"));
  const Point middle = middleOf(*star);
  const float reach = STAR * SCALE / 2, away = reach + arrow.width() + GAP;
  // With an arrow 20 wide, away is 12.4 + 20 + 2 = 34.4. A tip of 150 beside a star at x = 300
  // then goes right only if the picture is wider than 490.4.
  const bool isRight = middle.x + away + tip.width() + EDGE < con_1.child(0).width();
  place.position(middle.x, middle.y);
  arrow.position(isRight ? reach : -reach, -std::round(arrow.height() / 2));
  if (!isRight) arrow.scaleX(-1);
  // The tip is centred on the star but kept EDGE below the top of the page: for a star at y = 30
  // and a tip 90 high, -24 wins over -45, which puts its top at 6.
  tip.position(isRight ? away : -away - tip.width(),
               std::max(-std::round(tip.height() / 2), EDGE - middle.y));
}

// ---- The next star

void BookDetailView::lightNext() {
  const BookInfo* star = model<BookModel>().nextStar();
  if (!star || waiting<LightStar>()) return;
  if (user().battleSoul < star->battleSoul) return openSmallPanel(lang("source_not_enough"));
  // The star to be lit must be in view before the request goes out, and an older celebration must
  // not run into the new one.
  if (celebration_ || page_ != star->page) turnTo(current());
  ask(*this, LightStar{star->id}, [this, star](Ending how) {
    // After a lost connection the wait runs on the main view, so it doesn't depend on this page.
    // Other endings go to lit(), which judges by the model and not by the ending.
    how == Ending::Lost ? void(play(mainView(), learnAfterLogin(*star))) : lit(*star);
  });
}

// The book may also have come for another reason, and nothing may have come at all.
void BookDetailView::lit(const BookInfo& star) {
  if (star.id >= model<BookModel>().currentNowId) return;
  learn(star);
  celebration_ = play(*this, celebrate(star));
}

Sequence BookDetailView::celebrate(const BookInfo& star) {
  // The player may have turned the page while the request was open.
  if (page_ != star.page) show(star);
  idleEffect.visible(false);
  tell(nullptr);
  shine(activateEffect, star);
  co_await over(activateEffect);
  show(star);
  co_await pause(400ms);
  // Moves on to the page of the following star if that is another one. This calls show() because
  // turnTo() would remove the very celebration that is running.
  show(current());
}
