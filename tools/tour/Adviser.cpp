// The adviser: a beginner's, one whose next star is near, and the highest; with what his skills do, one on
// the finger, and all his titles.

#include "engine/scene/Stage.h"
#include "game/adviser/ArmyAdviserModel.h"
#include "game/guide/GuideModel.h"
#include "game/ui/Modules.h"
#include "proto/GuidActionId.h"
#include "tools/tour/Tour.h"

namespace {

// Taps the button for a study and takes a picture shortly after its result has come. The last
// second lets what is moving come to rest before the caller goes on.
void study(Tour& tour, std::string_view picture) {
  // Remembered before the tap, as the change of exp is the sign that the study has been answered.
  // A study that left exp as it was would not end the wait.
  const int exp = model<ArmyAdviserModel>().adviser->exp;
  tour.tap("btn_yueducjbutton");
  tour.waitFor("the study", [exp] { return model<ArmyAdviserModel>().adviser->exp != exp; });
  tour.pass(250ms);
  tour.picture(picture);
  tour.pass(1s);
}

const TourPart beginner(36, [](Tour& tour) {
  tour.comeAs("besieger");
  // The guide is set before the visit so that it is in the first picture, and emptied before the
  // study so that it doesn't stand in the way of the tap.
  model<GuideModel>().setGuidArr({{.questId = 1, .actionId = GuidActionId::StudyWithAdviser}});
  tour.visit(ARMY_ADVISER, "con_exp", "096-adviser-of-a-beginner");
  model<GuideModel>().setGuidArr({});
  study(tour, "096-a-study");
  tour.leave(ARMY_ADVISER.name);
});

const TourPart veteran(36, [](Tour& tour) {
  tour.comeAs("veteran");
  tour.visit(ARMY_ADVISER, "con_exp", "096-adviser");
  study(tour, "096-a-new-star");
  tour.picture("096-and-its-place");

  // The middle of the skill is kept, because both the tap and the later carrying start from it.
  const Point first = middleOf("con_skill1");
  tour.tapAt(first);
  tour.pass(300ms);
  tour.picture("096-what-a-skill-does");
  // A tap away from the skill comes first, so that the carrying doesn't begin with its description
  // open.
  tour.tapAt({400, 440});
  // The skill is carried 205 to the right and 10 down from where it was taken.
  tour.carry(first, first + Point{205, 10}, "096-a-skill-on-the-finger");
  tour.leave(ARMY_ADVISER.name);
});

const TourPart champion(36, [](Tour& tour) {
  tour.comeAs("champion");
  tour.visit(ARMY_ADVISER, "con_exp", "096-highest-adviser");
  tour.leave(ARMY_ADVISER.name);
  // The titles are opened on their own, after the adviser has been left.
  open(ARMY_ADVISER_INFO);
  tour.waitFor("all titles", there("con_rankImg"));
  tour.tap("btn_zuojtbutton");
  tour.pass(500ms);
  tour.picture("096-titles-of-the-adviser");
  tour.tap("btn_guanbibutton");
  // Closing the titles leads to the adviser, though this part had left it, so it has to be waited
  // for and left once more.
  tour.waitFor("the adviser", [] { return isOpen(ARMY_ADVISER); });
  tour.pass(500ms);
  tour.leave(ARMY_ADVISER.name);
});

}  // namespace
