#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"

// How many the player wants: a number that he types, or changes by one with the buttons on either side.
class CountInput : public TextInput {
 public:
  CountInput(const Rect& place, Button& fewer, Button& more);

  int count() const { return count_; }
  void choose(int count);  // or the nearest that he may have: 1 at least, where there is any
  void most(int most);

  // As many have been asked for. With the answer he begins anew, unless he has chosen again by then.
  void asked() { isAsked_ = true; }
  void answered() {
    if (std::exchange(isAsked_, false)) choose(1);
  }
  void onChoose(std::function<void()> chosen) { chosen_.add(*this, std::move(chosen)); }

 private:
  void pick(int count);  // by his own hand

  int count_ = 1, most_ = 1;
  bool isAsked_ = false;
  Listeners<> chosen_;
};
