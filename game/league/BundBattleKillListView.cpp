/*
 * Shows up to ten names with their wins, in the order in which BundBattleModel keeps them. The
 * constructor makes all the labels once, and setView() only changes their texts. It doesn't listen
 * to the model: the owner calls setView() when the new numbers may be seen.
 */
#include "game/league/BundBattleKillListView.h"

#include "engine/scene/Gestures.h"
#include "game/guide/DebugWords.h"
#include "game/league/BundBattleDetailView.h"
#include "game/league/BundBattleModel.h"

BundBattleKillListView::BundBattleKillListView() : View(UI_NAME) {
  constexpr int ROWS = 10;
  constexpr float APART = 25;
  for (int i = 0; i < ROWS; ++i) {
    // Both labels of a row span the full width and differ only in alignment, so name and number
    // share one line.
    const auto column = [&](Align align, Color color) -> Label& {
      auto& label =
          con_list.add<Label>("", TextStyle{.size = 15, .color = color, .bold = align == Align::Right});
      label.width(con_list.width());
      label.y(APART * static_cast<float>(i));
      label.align(align);
      return label;
    };
    rows_.push_back({column(Align::Left, 0xFFF2D0), column(Align::Right, 0xFFE27A)});
  }
  img_jisha.onTouch([this](const Touch& touch) {
    // Only the beginning of a touch counts, so one touch opens one popup.
    if (touch.phase == Phase::Began && debugFlags().jisha) openBundBattleDetail(*this);
  });
  setView();
}

void BundBattleKillListView::setView() {
  const std::vector<BundBattleKillVo>& kills = model<BundBattleModel>().kills;
  for (size_t i = 0; i < rows_.size(); ++i) {
    const bool isThere = i < kills.size();  // a new evening begins with an empty list
    rows_[i].name.text(isThere ? kills[i].name : "");
    rows_[i].kills.text(isThere ? std::to_string(kills[i].winTimes) + "杀" : "");
  }
}
