#include "game/net/Notes.h"

#include <algorithm>
#include <limits>
#include <string>
#include <vector>

#include "engine/scene/Stage.h"
#include "game/net/GameSocket.h"
#include "game/net/Login.h"
#include "proto/Codec.h"

namespace {

class Notes : public Model {
 public:
  Notes() {
    on<WordHeard>([this](auto&) { lastWord_ = stage().steadyClock().now(); });
    on<ConnectionLost>([this](auto&) {
      forgetRead();
      for (Note& note : notes_) note.said = NEVER;
    });
    on<LetIn>([this](auto&) {
      for (Note& note : notes_) say(note);
    });
  }

  void leave(const Message& message) {
    forgetRead();
    say(notes_.emplace_back(Note{idOf(message), encode(message)}));
  }

  bool has(const Message& message) {
    forgetRead();
    return std::ranges::any_of(notes_, [id = idOf(message), body = encode(message)](const Note& note) {
      return note.id == id && note.body == body;
    });
  }

  void forget(int32_t number) {
    std::erase_if(notes_, [=](const Note& note) { return note.said != NEVER && note.number == number; });
  }

 private:
  static constexpr double NEVER = std::numeric_limits<double>::max();

  struct Note {
    int id;
    std::string body;
    double said = NEVER;  // when; the steady clock's milliseconds
    int32_t number = 0;   // as what
  };

  static void say(Note& note) {
    if (!send(*decode(note.id, note.body))) return;
    note.said = stage().steadyClock().now();
    note.number = model<GameSocket>().latest();
  }

  // Where the server's words arrive, the notes that went out a while before have arrived too.
  void forgetRead() {
    constexpr double A_WHILE = 5000;
    std::erase_if(notes_, [this](const Note& note) { return note.said < lastWord_ - A_WHILE; });
  }

  std::vector<Note> notes_;  // that the server may not have read
  double lastWord_ = 0;
};

}  // namespace

void leaveNote(const Message& note) { model<Notes>().leave(note); }

bool isOnItsWay(const Message& note) { return model<Notes>().has(note); }

void noteAnswered(int32_t number) { model<Notes>().forget(number); }
