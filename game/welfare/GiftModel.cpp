/*
 * Takes server messages about gifts, compensation and membership into the models, then tells the
 * rest of the game by events and badge refreshes. Each handler stores its data before it emits, so
 * a listener that reads the model at once sees the new values. The handlers are constants at
 * namespace scope that register their callbacks when they are built.
 */
#include "game/welfare/GiftModel.h"

#include <algorithm>

#include "game/award/AwardModel.h"
#include "game/core/Cell.h"
#include "game/core/Json.h"
#include "game/core/Split.h"
#include "game/net/Handles.h"
#include "game/net/News.h"
#include "game/ui/Badges.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"

namespace {

// Its button lies in the helper, whose own button marks it too.
void tellOfMembership() {
  refreshBadge(LUSTER_PASS);
  refreshBadge(HELPER);
}

const Handles<msg::AwardGiftInfoResMsg> contents{[](const msg::AwardGiftInfoResMsg& message) {
  model<AwardModel>().setJsonAwardList(message.type(), {message.awards().begin(), message.awards().end()});
  if (message.type() == GiftList::ForGold) emit(GoldCoinAwardData{});
}};

// emplace() drops the list told before. A message without gifts leaves an empty list, which
// differs from no list at all.
const Handles<msg::AwardListResMsg> privileges{[](const msg::AwardListResMsg& message) {
  if (message.type() != PRIVILEGE_LIST) return;
  std::vector<PrivilegeAwardVo>& gifts = model<GiftModel>().privileges.emplace();
  for (const msg::AwardInfoResMsg& gift : message.list())
    gifts.push_back({gift.id(), gift.awardid(), gift.type(), gift.name(), gift.cdk()});
  emit(PrivilegeDataCom{});
}};

// The text is a JSON object from gift type to ids: {"3":[1,2]} declares ids 1 and 2 for type 3.
// Types it leaves out are not touched here.
const Handles<msg::GiftResMsg> received{[](const msg::GiftResMsg& message) {
  const Json lists = readJson(message.list());
  for (const auto& [type, ids] : lists.items()) {
    std::vector<int> indexes;
    for (const Json& id : ids)
      if (id.is_number_integer()) indexes.push_back(id);
    model<AwardModel>().declareGiftsReceived(Cell(type), std::move(indexes));
  }
  emit(GiftReceived{});
  tellOfMembership();
}};

const Handles<msg::CompenInfoResMsg> compensation{[](const msg::CompenInfoResMsg& message) {
  // An empty message keeps the gift told before and raises no event.
  if (!message.compeninfo_size()) return;
  const msg::OneCompen& told = message.compeninfo(0);
  BackGiftVo gift{.compenId = told.compenid(),
                  .isclose = told.isclose() == 1,
                  .title = told.title(),
                  .content = told.content()};
  // Each award is written type:count, so "2:500" gives type 2 and count 500. Text with fewer than
  // two fields is skipped.
  for (const std::string& award : told.param())
    if (const auto fields = split(award, ':'); fields.size() > 1)
      gift.awards.push_back({Cell(fields[0]), Cell(fields[1])});
  model<GiftModel>().backGift = std::move(gift);
  emit(BackGiftUpdate{});
  refreshBadge(BACK_GIFT);
}};

const News sevenDays(Told::SevenDayAward, [](const msg::IntResMsg& news) {
  model<GiftModel>().rechargeDay = {numberOf(news, 0), numberOf(news, 1) == 1};
  emit(SevenDayAwardDataCom{});
});

const Handles<msg::LusterVipResMsg> membership{[](const msg::LusterVipResMsg& message) {
  LusterPassModel& pass = model<LusterPassModel>();
  pass.isLusterVip = message.islustervip() != 0;
  pass.isLusterYearVip = message.islusteryearvip() != 0;
  pass.lusterVipLevel = message.lusterviplevel();
  emit(MembershipUpdate{});
  tellOfMembership();
}};

}  // namespace

// False for an empty list as well as when each gift in it has been received.
bool GiftModel::isCanAward() const {
  const AwardModel& awards = model<AwardModel>();
  return std::ranges::any_of(awards.getJsonAwardList(GiftList::ForGold), [&](const GiftLine& gift) {
    return !awards.isGiftReceived(GiftType::ForGold, gift.id);
  });
}
