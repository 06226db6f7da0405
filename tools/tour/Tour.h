#pragma once

#include <deque>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <source_location>
#include <string>
#include <string_view>

#include "engine/Window.h"
#include "engine/scene/Node.h"
#include "game/ui/Modules.h"

// A walk through the program that needs nobody: it taps and types as a player does, and keeps a picture of
// each place.
class Tour {
 public:
  Tour(Window& window, std::filesystem::path folder);
  ~Tour();
  Tour(const Tour&) = delete;
  Tour& operator=(const Tour&) = delete;

  // The game's time passes as fast as it goes, but stands still while files are read or the server thinks: a
  // busy machine changes nothing in it.
  static void step();
  void pass(milliseconds time);
  void breathe();  // half a second, in which the server may say something unasked
  // For answers from outside: real time, until it comes true. Throws after ten seconds.
  void waitFor(std::string_view what, const std::function<bool()>& condition);

  void load(const std::vector<std::string>& names);  // what a part shows before any screen has loaded it

  void leaveGame();  // to the login panel

  // Logs in as one of server/prepared/, from wherever the tour is: playAs("veteran").
  void playAs(const std::string& player);
  void comeAs(const std::string& player);  // the same, until the news are over that scroll across the screen
  void goOnAs(const std::string& player);  // only if nobody plays yet: the part is taken alone

  // Keeps a picture of a screen, as soon as an element shows that it is there.
  void visit(const Module<>& module, std::string_view sign, std::string_view picture);
  void leave(std::string_view module, std::string_view closeButton = "btn_guanbibutton");

  static Node* find(std::string_view element);  // on the stage or above it; null when it is on neither
  static Node& the(std::string_view element);   // throws then
  static Node& the(std::string_view element, const Node& within);

  // On the element of that name, or on a node.
  void tap(std::string_view element);
  void tap(Node& node);
  void tapAt(Point at);
  void drag(Point from, Point to, milliseconds time = 300ms);
  void hold(Point at, std::string_view picture);                 // a finger rests there
  void carry(Point from, Point over, std::string_view picture);  // and lets go where nothing takes it
  void type(std::string_view text);

  void picture(std::string_view name);
  void look();  // draws without keeping a picture
  void station(std::string_view name) { station_ = name; }
  const std::string& station() const { return station_; }  // the last one, for whoever tells what went wrong

  void finish();  // all pictures are there then; tells the slowest steps

 private:
  Window& window_;
  std::filesystem::path folder_;
  std::string station_ = "the start";
  std::deque<std::future<void>> writing_;  // pictures: packing one takes longer than the way to the next
  std::multimap<double, std::string, std::greater<>> steps_;  // the longest one before each picture
};

std::function<bool()> there(std::string_view element);  // for waitFor()
Point middleOf(std::string_view element);

// What arrives while the stage stands still: for as long as that goes on, but for a moment at most.
void hearWhile(const std::function<bool()>& goesOn);
void hearAnswers();  // to what has just been asked

void show(Tour& tour, std::string_view button, std::string_view picture);  // what a tap on it brings

// One part of the walk. Each is listed by being there.
struct TourPart {
  int order;
  std::function<void(Tour&)> walk;
  std::string_view file;  // that it stands in
  TourPart(int order, std::function<void(Tour&)> walk,
           std::source_location place = std::source_location::current());
};
void walkAll(Tour& tour, const std::string& only = "");  // or those in files that are called so: "/Recharge"

// In place of the walk: tells what memory is in use after each round through all screens and ten battles.
void goRounds(Tour& tour, int rounds);
