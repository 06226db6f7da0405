/*
 * Writes one of the player's numbers into a label and lets the difference float up from it. Each
 * UserBaseDataChange leads to refresh(), which compares the present amount with last_.
 */
#include "game/player/MoneyUnit.h"

#include "engine/scene/Stage.h"
#include "game/core/Format.h"
#include "game/player/UserModel.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/UIPanelBase.h"

MoneyUnit::MoneyUnit(Label& label, const Currency& currency, Floats floats, Digits digits)
    : Lease(label), label_(label), currency_(currency), floats_(floats), digits_(digits), last_(now()) {
  label_.touchable(false);
  label_.outline();
  on<UserBaseDataChange>(*this, [this](auto&) { refresh(); });
  refresh();
}

int64_t MoneyUnit::now() const { return user().*currency_.amount; }

void MoneyUnit::refresh() {
  constexpr size_t SHOWN_DIGITS = 6;
  int64_t change = now() - last_;
  const bool floats = change > 0 ? floats_.rises : change < 0 && floats_.falls;
  if (floats && label_.shown() && !isUnderPanel(label_))  // in front of what lies below the label
    floatNumber(stage(), change, {.from = label_.toStage({-40, 70}), .to = label_.toStage({0, 16}).y},
                currency_.icon);
  // Moves on even when nothing has floated: after 100 to 130 behind a panel, a later rise to 150
  // in view floats 20, not 50.
  last_ = now();
  label_.text(digits_ == Digits::All ? std::to_string(last_) : getAb(last_, SHOWN_DIGITS));
}
