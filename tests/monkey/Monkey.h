#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "engine/scene/Stage.h"

class Diary;
class FarServer;
class Tour;
class Window;

// A player who doesn't know what he does, in a world where whatever can go wrong does. A seed leads him the
// same way again, as far as the server's own pace allows.
class Monkey {
 public:
  // Without a server in this program he plays on somebody else's, who stops it and holds its answers back.
  // Whoever is late doesn't wait for answers that come at once.
  Monkey(Window& window, Tour& tour, FarServer* server, Diary& diary, std::string player, uint32_t seed,
         bool isLate)
      : window_(window),
        tour_(tour),
        server_(server),
        diary_(diary),
        player_(std::move(player)),
        dice_(seed),
        isLate_(isLate) {}

  std::string self() const;               // his number and his name
  void meet(const std::string& another);  // likewise, to whom he turns now and then

  void enter();     // from the login panel, with a new account when he has none
  void act();       // with a hand or two; now and then something happens to him as well
  void comeHome();  // when the world is in order again; throws when there is no way

  void checkBelongings();  // at home, while the clock stands still; throws when the server knows better
  void goOut();            // from there

  // Does something, leaves, and opens a screen before he has heard how it ended. When all is told, that
  // screen shows what it does when it is opened anew; throws when it doesn't.
  void turnAway();
  void lookAnew();

  const std::map<std::string_view, int>& modules() const { return modules_; }  // how often each was open

 private:
  // Of a hundred.
  struct Deed {
    int share;
    void (Monkey::*does)();
  };
  static const std::vector<Deed> DEEDS, MISHAPS;
  void doOneOf(const std::vector<Deed>& deeds);
  const auto& oneOf(const auto& all) { return all[static_cast<size_t>(below(static_cast<int>(all.size())))]; }
  int below(int sides) { return static_cast<int>(dice_() % static_cast<uint32_t>(sides)); }

  // What he does.
  void tapWhatAnswers();
  void tapAnywhere();
  void tapTheOther();
  void leave();
  void drag();
  void useTwoFingers();
  void type();
  void pressBack();
  void wait();
  void fret();  // while an answer is on its way

  // What happens to him.
  void cutTheWire();
  void holdAnswers();
  void refuseSomething();
  void stopTheServer();
  void readSlowly();
  void turnTheScreen();
  void leaveTheApp();
  void lasts(std::function<void()> mended);  // until that is called, some acts later
  void mend();

  struct Place {
    Point at;
    std::string name;
  };
  Place anywhere();
  Place whatAnswers();
  Place nearest(Point to, size_t next);
  Place somewhere() { return below(4) ? whatAnswers() : anywhere(); }

  void write(std::initializer_list<const char*> fields) const;
  void goTo(std::string_view room);
  void tap(const Place& place);
  void touch(int finger, Phase phase, Point at);
  void pass(int steps);
  void hearAll();
  void cut();
  void look();

  Window& window_;
  Tour& tour_;
  FarServer* server_;
  Diary& diary_;
  std::string player_;
  int64_t otherId_ = 0;
  std::string otherName_;
  std::mt19937 dice_;
  Place latest_;  // that he has tapped
  std::map<std::string, int> tapped_;
  std::map<std::string_view, int> modules_;
  std::string_view turnedTo_;     // the module
  bool isLate_, isHeld_ = false;  // nothing comes through
  int mishapLasts_ = 0;           // acts
  std::function<void()> mended_;
};
