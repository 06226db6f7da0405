// Recruiting: the lists, a page of each kind, the announcement and the tip.

#include "engine/scene/Stage.h"
#include "game/guide/GuideModel.h"
#include "game/hero/RecruitHeroRender.h"
#include "game/hero/TipHeroIcon.h"
#include "game/ui/Modules.h"
#include "proto/GuidActionId.h"
#include "tools/tour/Catalogue.h"

namespace {

// Opens the page of a hero by the event and not by a tap in the list, so he need not be in sight
// there. The id must be in the recruit table, since the result of find is used unchecked. The page
// is closed again, which lets calls follow one another.
void lookAt(Tour& tour, int heroId, std::string_view picture) {
  emit(EnterDetail{*table<RecruitHeroInfo>().find(heroId)});
  tour.waitFor("his page", there("lb_heroDingwei"));
  tour.pass(1s);
  tour.picture(picture);
  tour.tap("btn_guanbibutton");
  tour.pass(100ms);
}

const TourPart beginner(30, [](Tour& tour) {
  tour.playAs("traveller");
  tour.visit(RECRUIT, "con_heroList", "090-recruits-of-a-beginner");
  show(tour, "btn_blue", "090-whom-he-can-have");
  tour.tap("btn_guanbibutton");
  // The lesson must be set before the visit, so that the screen finds it when it opens.
  model<GuideModel>().setGuidArr({{.questId = 1, .actionId = GuidActionId::RecruitHero}});
  tour.visit(RECRUIT, "con_heroList", "090-a-lesson");
  show(tour, "btn_blue", "090-and-its-second-step");
  tour.tap("btn_guanbibutton");
});

const TourPart veteran(30, [](Tour& tour) {
  tour.playAs("veteran");
  tour.visit(RECRUIT, "con_heroList", "090-recruits");
  show(tour, "btn_blue", "090-blue-recruits");
  show(tour, "btn_special", "090-special-recruits");
  lookAt(tour, 13, "090-one-who-is-locked");
  lookAt(tour, 1, "090-one-of-the-squad");
  lookAt(tour, 2, "090-one-who-has-left");
  lookAt(tour, 520, "090-a-special-one");

  // Not done by lookAt, which would close the page: he is recruited from it.
  emit(EnterDetail{*table<RecruitHeroInfo>().find(15)});
  tour.pass(1s);
  tour.picture("090-one-to-be-recruited");
  tour.tap(Tour::the("btn_recruit", *Tour::the("lb_heroDingwei").parent()));  // the list below has more
  tour.pass(300ms);
  tour.picture("090-his-price");
  tour.tap("btn_quedingbutton");
  // The announcement comes some time after the price is confirmed, so it is waited for by its
  // button.
  tour.waitFor("the news of him", there("btn_ljcz"));
  tour.pass(500ms);
  tour.picture("090-he-has-joined");
  tour.tap("btn_chabutton");
  // The same two as above: 1 is of the squad and 13 is locked.
  pictureOfTips(tour, "武将提示", "090-tips-of-recruits",
                {tip<TipRecruitHeroIcon>(1), tip<TipRecruitHeroIcon>(13)});
});

}  // namespace
