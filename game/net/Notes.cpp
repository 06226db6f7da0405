#include "game/net/Notes.h"

#include <algorithm>
#include <string>
#include <vector>

#include "game/net/GameSocket.h"
#include "game/net/Login.h"
#include "proto/Codec.h"

namespace {

class Notes : public Model {
 public:
  Notes() {
    on<LetIn>([this](auto&) {
      for (Note& note : notes_) say(note);
    });
  }

  void leave(const Message& message) { say(notes_.emplace_back(Note{idOf(message), encode(message)})); }

  bool has(const Message& message) const {
    return std::ranges::any_of(notes_, [id = idOf(message), body = encode(message)](const Note& note) {
      return note.id == id && note.body == body;
    });
  }

  void forgetUntil(int32_t number) {
    std::erase_if(notes_, [=](const Note& note) { return note.number <= number; });
  }

 private:
  struct Note {
    int id;
    std::string body;
    int32_t number = 0;  // as what it went out
  };

  // Where there is no way now, the next login says it before anything can be answered.
  static void say(Note& note) {
    send(*decode(note.id, note.body));
    note.number = model<GameSocket>().latest();
  }

  std::vector<Note> notes_;  // that the server may not have read
};

}  // namespace

void leaveNote(const Message& note) { model<Notes>().leave(note); }

bool isOnItsWay(const Message& note) { return model<Notes>().has(note); }

void readUntil(int32_t number) { model<Notes>().forgetUntil(number); }
