/*
 * Lists those who ask to join, with a button to accept and one to refuse in each row. A tap sends
 * the question and refreshes the view at once; the end of either question refreshes it again. Each
 * refresh rebuilds the rows from BundModel's auditingList, less those whose answer is still on its
 * way, so no separate list of answered applicants is kept.
 */
#include "game/league/BundAuditingView.h"

#include <algorithm>
#include <iterator>

#include "game/core/Language.h"
#include "game/league/LeagueQuestions.h"
#include "game/player/UserModel.h"
#include "game/ui/ButtonLineItem.h"

namespace {

constexpr Size ROW{515, 52};

// Also while that is still on its way: he need not be answered again, nor otherwise.
bool isAnswered(const BundAuditingVo& applicant) {
  const auto isHis = [&applicant](const auto& wish) { return wish.whom == applicant.id; };
  return std::ranges::any_of(onTheirWay<AcceptMember>(), isHis) ||
         std::ranges::any_of(onTheirWay<RefuseMember>(), isHis);
}

}  // namespace

class BundAuditingItem : public LitLineItem {
 public:
  BundAuditingItem(std::unique_ptr<Button> agree, std::unique_ptr<Button> refuse,
                   std::function<void()> answered)
      : LitLineItem(ROW.width, ROW.height) {
    // The handler reads applicant_ when tapped, not when wired, so it answers whoever show() put
    // into the row last.
    put(std::move(agree), 363).onTap([this, answered] {
      ask(AcceptMember{.whom = applicant_});
      // After ask(), because the refresh behind it leaves out applicants by the questions on their
      // way.
      answered();
    });
    put(std::move(refuse), 435).onTap([this, answered] {
      ask(RefuseMember{.whom = applicant_});
      answered();
    });
  }

  void show(const BundAuditingVo& applicant) {
    applicant_ = applicant.id;
    name_.text(applicant.name);
    level_.text(applicant.level);
    // A rank of 0 or less counts as none and shows a word instead of the number.
    rank_.text(applicant.sportsRan > 0 ? std::to_string(applicant.sportsRan) : lang("gameWu"));
  }

 private:
  Button& put(std::unique_ptr<Button> button, float x) {
    // Centres the button in the row's height: one 30 high stands at (52 - 30) / 2 = 11.
    button->position(x, (ROW.height - button->height()) / 2);
    return static_cast<Button&>(adopt(std::move(button)));
  }
  Label& addColumn(float x, float width) {
    auto& label = add<Label>("", TextStyle{.size = 16});
    label.align(Align::Center);
    label.width(width);
    label.position(x, 16);
    return label;
  }

  int64_t applicant_ = 0;
  Label &name_ = addColumn(0, 138), &level_ = addColumn(140, 98), &rank_ = addColumn(240, 118);
};

BundAuditingView::BundAuditingView()
    : View(UI_NAME), list_(con_list.add<List<BundAuditingItem, BundAuditingVo>>([this] {
        return std::make_unique<BundAuditingItem>(spare<Button>("btn_tongyibutton"),
                                                  spare<Button>("btn_jujuebutton"), [this] { refresh(); });
      })) {
  list_.size(con_list.size());
  list_.rowSize(ROW.width, ROW.height);
  list_.arrange(column({.gap = 4}));
  list_.choice(Choice::None);
  list_.thinBar();
  // Once a question has ended it no longer hides the applicant, so he comes back if he is still in
  // auditingList.
  on<Ended<AcceptMember>>([this](auto&) { refresh(); });
  on<Ended<RefuseMember>>([this](auto&) { refresh(); });
  refresh();
}

void BundAuditingView::refresh() {
  const BundModel& bund = model<BundModel>();
  const bool isOfficer = bund.getPlace(user().userId) != BundModel::Member;
  std::vector<BundAuditingVo> applicants;
  // A plain member gets an empty list, and lb_none then tells him that this is for officers.
  if (isOfficer) std::ranges::remove_copy_if(bund.auditingList, std::back_inserter(applicants), isAnswered);
  list_.refresh(std::move(applicants));
  lb_none.visible(!list_.count());
  lb_none.text(lang(isOfficer ? "bund_noRequests" : "bund_officersOnly"));
}
