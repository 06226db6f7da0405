/*
 * Lets the leader edit the notice, the introduction, the two entry limits and the automatic
 * admission of his league. The fields start from the model's data, overlaid with settings that are
 * still on their way, so a form opened again at once shows what he wrote last. Confirming sends
 * all five values in one question.
 */
#include "game/league/BundSetUpView.h"

#include "game/core/Cell.h"
#include "game/league/BundModel.h"
#include "game/league/LeagueQuestions.h"

namespace {

// The league as it will be when what the leader wrote last has arrived.
MyBundInfoVo wished() {
  MyBundInfoVo league = model<BundModel>().bundInfo;
  // Each wish carries all five values, so the last one in the list replaces whatever the earlier
  // ones set.
  for (const SetUpLeague& wish : onTheirWay<SetUpLeague>()) {
    league.autoJoin = wish.numbers[0];
    // These places must match the order in save(): numbers {1, 50, 20} gives autoJoin true and
    // condition {50, 20}, rank before level.
    league.condition = {wish.numbers[1], wish.numbers[2]};
    league.notice = wish.words[0];
    league.introduce = wish.words[1];
  }
  return league;
}

TextInput& addInput(Node& place, const char* name, const std::string& text) {
  auto& input = place.add<TextInput>(place.width(), place.height(), TextStyle{.size = 16});
  input.name(name);
  input.text(text);
  return input;
}

TextInput& addWords(Node& place, const char* name, const std::string& text, size_t longest) {
  TextInput& words = addInput(place, name, text);
  words.multiline();
  words.limit(longest);
  return words;
}

TextInput& addNumber(Node& place, const char* name, int value) {
  constexpr size_t DIGITS = 3;
  TextInput& number = addInput(place, name, std::to_string(value));
  number.align(Align::Center);
  // With digits only and at most three of them, a typed number stays within 0 to 999.
  number.allow("0-9");
  number.limit(DIGITS);
  return number;
}

}  // namespace

BundSetUpView::BundSetUpView(std::function<void()> close)
    : View(UI_NAME),
      introduce_(addWords(con_introduce, "txt_introduce", wished().introduce, 60)),
      notice_(addWords(con_notice, "txt_notice", wished().notice, 20)),
      level_(addNumber(con_level, "txt_level", wished().condition[1])),
      rank_(addNumber(con_rank, "txt_rank", wished().condition[0])),
      selectedImg_(con_autoJoin.add<TickBox>(wished().autoJoin)) {
  btn_qrszbutton.onTap([this, close] {
    // Closing takes away the panel that holds the inputs, so they are read first.
    save();
    close();
  });
  btn_quxiao2button.onTap(close);
}

void BundSetUpView::save() {
  ask(SetUpLeague{{selectedImg_.ticked(), Cell(rank_.text()), Cell(level_.text())},
                  {notice_.text(), introduce_.text()}});
}

BundSetUpMainView::BundSetUpMainView() : UIPanelBase(UI_NAME) {
  con_1.add<BundSetUpView>([this] { remove(); });
}
