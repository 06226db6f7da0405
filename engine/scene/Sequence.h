#pragma once

#include <coroutine>
#include <exception>
#include <optional>

#include "engine/scene/Clip.h"
#include "engine/scene/Tween.h"

// One thing after the other, written as one text:
//
//   Sequence Gate::fall() {
//     co_await over(tween(beam_, 300ms).rotation(1));  // until that is done
//     co_await dust(beam_);                            // another sequence
//     play(*this, shake());                            // side by side with what follows
//     co_await pause(200ms);
//   }
//
//   falling_ = play(*this, fall());  // a Ref<Node>
//   falling_->remove();              // skips the rest, wherever it stands
//
// A sequence ends with the node that it plays on, at once; it may itself remove that node. Its parameters
// live as long as it does, what they refer to may not: small things go by value, and a lambda with captures
// can be none. GCC 12 ends a sequence twice that is chosen by ?: behind co_await: write an if there. And
// it makes wrong code of a co_await inside a condition: name the result first.
class Script;

class Sequence {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  explicit Sequence(Handle handle) : handle_(handle) {}
  Sequence(Sequence&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  ~Sequence() {
    if (handle_) handle_.destroy();
  }

  // What co_await asks for. Most need not wait for anything: then the outer one goes on at once, and the
  // stack does not grow with their number.
  bool await_ready() const { return false; }
  bool await_suspend(Handle outer);
  void await_resume() const;  // throws what it has thrown

 private:
  friend class Script;
  Handle handle_;
};

// Waits for anything that calls back once. It owns what it starts, so nothing is left behind:
//   const bool agreed = co_await Wait<bool>([&](const Owner& wait, auto go) { askPlayer(wait, text, go); });
// What it waits for must also call back when it ends early; else the sequence stands still for ever.
template <class Result = void>
class Wait;

Wait<> pause(milliseconds time);  // on the display clock
Wait<> pause(Clock& clock, milliseconds time);
Wait<> shows(Clip& clip, int frame);  // that frame or a later one of the action that it plays
Wait<bool> over(Clip& clip);          // true: its last frame has had its time; false: it was cut short
Wait<> over(Tween& tween);            // also when another one has taken it over
Wait<> gone(const Owner& other);      // such as a sequence that was played side by side
template <class Event>
Wait<Event> heard();

// Begins at once. The node that it adds is there as long as the sequence goes on.
Node& play(Node& on, Sequence sequence);

// What the above stands on.

class Script : public Node {
 public:
  explicit Script(Sequence sequence) : sequence_(std::move(sequence)) {}
  void start();
  void goOn(std::coroutine_handle<> from);
  using Node::end;  // it goes no further, and is still to be removed

 private:
  Sequence sequence_;
};

struct Sequence::promise_type {
  struct End {
    bool await_ready() const noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle ended) const noexcept;
    void await_resume() const noexcept {}
  };

  Sequence get_return_object() { return Sequence(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() const noexcept { return {}; }
  End final_suspend() const noexcept { return {}; }
  void return_void() const noexcept {}
  void unhandled_exception() { failure = std::current_exception(); }

  Ref<Script> script;
  std::coroutine_handle<> outer;
  std::exception_ptr failure;
};

template <class Result>
class Wait : public Owner {
 public:
  using Go = std::function<void(Result)>;
  explicit Wait(std::function<void(const Owner& wait, Go go)> start) : start_(std::move(start)) {}

  // The callback may come inside the call that starts it. Then there is nothing to wait for.
  bool await_ready() const { return false; }
  bool await_suspend(Sequence::Handle here) {
    const Ref<Script> script = here.promise().script;
    if (!script) return true;  // it has ended: nothing begins any more
    start_(*this, Callback<Result>(*this, [this](Result result) { arrive(std::move(result)); }));
    if (result_ && script) return false;
    here_ = here;
    return true;
  }
  Result await_resume() { return std::move(*result_); }

 private:
  void arrive(Result result) {
    result_ = std::move(result);
    end();
    if (!here_) return;
    if (const Ref<Script> script = here_.promise().script)
      script->goOn(here_);  // and this wait is over and gone
  }

  std::function<void(const Owner&, Go)> start_;
  std::optional<Result> result_;
  Sequence::Handle here_;
};

struct Nothing {};

template <>
class Wait<void> : public Wait<Nothing> {
 public:
  explicit Wait(std::function<void(const Owner& wait, std::function<void()> go)> start)
      : Wait<Nothing>(
            [start = std::move(start)](const Owner& wait, const Go& go) { start(wait, [go] { go({}); }); }) {}
  void await_resume() const {}
};

template <class Event>
Wait<Event> heard() {
  return Wait<Event>([](const Owner& wait, const std::function<void(Event)>& go) {
    on<Event>(wait, std::function<void(const Event&)>(go));
  });
}
