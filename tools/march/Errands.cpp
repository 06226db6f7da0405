/*
 * Finds the name of an errand from a request's message class and, for integer requests, from the
 * number it carries. Two constant tables hold the names: one goes by request number, the other by
 * activity number, because awards asked for with TakeActivityAward share one request number. What
 * is in neither table and of no class tested here gets an empty name.
 */
#include "tools/march/Errands.h"

#include <map>

#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/connection.pb.h"
#include "proto/hero.pb.h"
#include "proto/welfare.pb.h"

namespace {

using Names = std::map<int, std::string_view>;

// Requests that belong together share a name: digging and choosing afterwards both count as
// quarry.
const Names ERRANDS = {
    // Gifts
    {Ask::TakeSalary, "salary"},
    {Ask::TakeGuideAward, "guide"},
    {Ask::TakeDailyAward, "daily quests"},
    {Ask::TakeNewActivityAward, "weekly tasks"},
    {Ask::TakeGift, "gifts"},

    // The city
    {Ask::Harvest, "buildings"},
    {Ask::Produce, "buildings"},
    {Ask::ExchangeMoneyTree, "money tree"},
    {Ask::Dig, "quarry"},
    {Ask::ChooseAfterDig, "quarry"},
    {Ask::StartIdleTraining, "idle training"},
    {Ask::EndIdleTraining, "idle training"},
    {Ask::SearchHeroes, "search"},
    {Ask::ForgeSoul, "forge"},

    // What he spends it on
    {Ask::StrengthenEquip, "equipment"},
    {Ask::BuyGoods, "store"},
    {Ask::BuyMysticalGoods, "mystical store"},
    {Ask::TrainHero, "heroes"},
    {Ask::OfferToAdviser, "adviser"},
    {Ask::LightStar, "book"},
    {Ask::TrainWarSouls, "war souls"},
    {Ask::RaisePrestige, "prestige"},
};

const Names ACTIVITIES = {
    {Activity::SevenDays, "seven days"},       {Activity::LevelGifts, "level gifts"},
    {Activity::Online, "online awards"},       {Activity::ChapterAwards, "chapter gifts"},
    {Activity::AdviserGifts, "adviser gifts"}, {Activity::Recruit, "recruit gifts"},
    {Activity::ThreeDays, "three days"},       {Activity::GoldSpent, "lucky bags"},
};

// An unknown number is an ordinary case and gives an empty view; the other views point at
// literals, which last for the whole run.
std::string_view in(const Names& names, int number) {
  const auto name = names.find(number);
  return name == names.end() ? "" : name->second;
}

template <class Asked>
bool is(const Message& request) {
  return dynamic_cast<const Asked*>(&request) != nullptr;
}

}  // namespace

std::string_view errandOf(const Message& request) {
  // An activity award has to carry its activity as the first parameter. An integer request is
  // settled here even when its name is empty, so the tests below see other classes only.
  if (const auto* ask = dynamic_cast<const msg::IntReqMsg*>(&request))
    return ask->msgtype() == Ask::TakeActivityAward ? in(ACTIVITIES, ask->params(0))
                                                    : in(ERRANDS, ask->msgtype());
  if (is<msg::SignActionReqMsg>(request)) return "sign-in";
  if (is<msg::HireHeroReqMsg>(request) || is<msg::Blue2PurpleReqMsg>(request)) return "hiring";
  return "";
}
