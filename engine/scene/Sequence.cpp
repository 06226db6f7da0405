/*
 * Runs coroutines as nodes. play() adds a Script, whose goOn() resumes the coroutine until it
 * waits or is done, and removes the script when the outermost one has finished. An awaited
 * sequence shares the script of its outer one, so the whole chain stops with that node.
 */
#include "engine/scene/Sequence.h"

#include "engine/scene/Stage.h"

namespace {

// Whoever joins the animations later is served later: what ended in this step is seen in this step.
void whenGone(const Owner& wait, const Owner& other, const std::function<void()>& go) {
  // Holds the other's life and not the other itself, which may be freed before the next look.
  stage().clock().animate(wait, [life = other.life(), go] {
    if (life.expired()) go();
  });
}

// A clip that is removed, rests or plays another action has ended the one that it played.
void whenCutShort(const Owner& wait, const Clip& clip, const std::function<void()>& go) {
  stage().clock().animate(wait, [clip = Ref(clip), begun = clip.begun(), go] {
    // The count of beginnings tells a restarted action from the one waited for, though the clip is
    // running in both cases.
    if (!clip || !clip->running() || clip->begun() != begun) go();
  });
}

}  // namespace

bool Sequence::await_suspend(Handle outer) {
  const Ref<Script> script = outer.promise().script;
  if (!script) return true;
  handle_.promise().script = script;
  // Runs before outer is set, so a sequence that finishes at once returns here instead of resuming
  // the outer one. False then lets that go on without a pause.
  handle_.resume();
  if (script && handle_.done()) return false;
  handle_.promise().outer = outer;
  return true;
}

void Sequence::await_resume() const {
  if (handle_.promise().failure) std::rethrow_exception(handle_.promise().failure);
}

std::coroutine_handle<> Sequence::promise_type::End::await_suspend(Handle ended) const noexcept {
  const promise_type& promise = ended.promise();
  if (promise.outer && promise.script) return promise.outer;
  return std::noop_coroutine();
}

void Script::start() {
  sequence_.handle_.promise().script = *this;
  goOn(sequence_.handle_);
}

void Script::goOn(std::coroutine_handle<> from) {
  from.resume();
  if (!sequence_.handle_.done()) return;
  // Brings out an exception that nobody in the chain has caught.
  guarded("sequence", [this] { sequence_.await_resume(); });
  if (!ended()) remove();
}

Node& play(Node& on, Sequence sequence) {
  Script& script = on.add<Script>(std::move(sequence));
  script.start();
  return script;
}

Wait<> pause(milliseconds time) { return pause(stage().clock(), time); }

Wait<> pause(Clock& clock, milliseconds time) {
  return Wait<>([&clock, time](const Owner& wait, auto go) { clock.after(wait, time, std::move(go)); });
}

Wait<> shows(Clip& clip, int frame) {
  return Wait<>([&clip, frame](const Owner& wait, auto go) {
    if (clip.currentFrame() >= frame) return go();
    clip.onStep(wait, [&clip, frame, go] {
      if (clip.currentFrame() >= frame) go();
    });
    clip.onComplete(wait, go);
    whenCutShort(wait, clip, go);
  });
}

Wait<bool> over(Clip& clip) {
  return Wait<bool>([&clip](const Owner& wait, const std::function<void(bool)>& go) {
    clip.onComplete(wait, [go] { go(true); });
    whenCutShort(wait, clip, [go] { go(false); });
  });
}

Wait<> over(Tween& tween) { return gone(tween); }

Wait<> gone(const Owner& other) {
  return Wait<>([&other](const Owner& wait, auto go) {
    if (other.ended()) return go();
    whenGone(wait, other, go);
  });
}
