/*
 * Lets the player type a name, pick one of six flags and found a league. The constructor lays the
 * text field over its frame, and hangFlags() puts a picture on each flag button and picks the
 * first. choose() remembers the flag and moves the glow; found() checks name and coins, asks for
 * consent and then sends the question.
 */
#include "game/league/BundFoundView.h"

#include "game/core/Language.h"
#include "game/league/BundModel.h"
#include "game/league/LeagueQuestions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/DisplayImageLoader.h"

BundFoundView::BundFoundView()
    : View(UI_NAME),
      textInput_(add<TextInput>(img_xibiank.width(), img_xibiank.height(), TextStyle{.size = 17})) {
  constexpr size_t CHARACTERS = 6, BYTES = 8;
  textInput_.position(img_xibiank.x(), img_xibiank.y());
  textInput_.name("txt_name");
  textInput_.align(Align::Center);
  textInput_.limit(CHARACTERS, BYTES);
  textInput_.prompt(lang("bund_ccc20"));

  hangFlags();
  btn_qrcjbutton.onTap([this] { found(); });
  btn_guanbibutton.onTap([this] { remove(); });
}

void BundFoundView::hangFlags() {
  // The glow lies above the buttons after raise(), so it must let touches through to them.
  img_guang.touchable(false);
  int flag = 0;
  for (Button* button : btnList_) {
    ++flag;
    // Flag is copied, so each button keeps its own number; a reference would see the last value of
    // the loop variable.
    button->onTap([this, flag] { choose(flag); });
    auto& picture = add<DisplayImageLoader>(flagPicture(flag), Size{57, 56});
    centerAt(picture, button->bounds().center());
  }
  img_guang.raise();
  choose(1);
}

void BundFoundView::choose(int flag) {
  flag_ = flag;
  // Flags count from 1 and the array from 0: flag 6 is btnList_[5].
  centerAt(img_guang, btnList_[static_cast<size_t>(flag - 1)]->bounds().center());
}

void BundFoundView::found() {
  constexpr int COINS = 100'000;
  if (textInput_.text().empty()) return alert(*this, lang("bund_ccc20"));
  if (user().coin < COINS) return alert(*this, lang("bund_ccc21"));
  // Name and flag are read when the player agrees, not when the question is put to him.
  alert(*this, lang("bund_ccc22"), {.mode = AlertMode::ButtonOkAndCancel, .agreed = [this] {
                                      ask(FoundLeague{{flag_}, {textInput_.text()}});
                                    }});
}
