#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <utility>

class Lease;

// Whoever starts something that calls back later. Everything an owner started ends with it:
// subscriptions, timers, tweens, loads, questions.
class Owner {
 public:
  Owner() = default;
  virtual ~Owner() { endLeases(); }
  Owner(const Owner&) = delete;
  Owner& operator=(const Owner&) = delete;

  bool ended() const { return ended_; }

  // Expires when the owner ends. Keep this, not the owner, to find out later.
  std::weak_ptr<const void> life() const;

 protected:
  void end();  // earlier than the destructor: nothing calls back from here on

 private:
  friend class Lease;
  void endLeases();

  mutable std::shared_ptr<const void> life_;  // made when somebody first asks
  mutable Lease* leases_ = nullptr;           // the first of a chain
  bool ended_ = false;
};

// For what an owner starts and may stop before it ends itself: a timer, a listener. Where it is a member it
// lives until its owner is freed, but it ends as soon as that one does.
class Lease : public Owner {
 public:
  explicit Lease(const Owner& within);
  ~Lease() override { leaveChain(); }

  using Owner::end;

 private:
  friend class Owner;
  void leaveChain();

  Lease* next_ = nullptr;
  Lease** place_ = nullptr;  // where the chain points at this one; null outside any
};

// Points at an owner that somebody else owns, and empties itself when that one ends.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(T& target) : target_(&target), life_(target.life()) {}
  Ref(T* target) {
    if (target) *this = Ref(*target);
  }
  template <class Derived>
  Ref(const Ref<Derived>& other) : Ref(other.get()) {}

  T* get() const { return life_.expired() ? nullptr : target_; }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  explicit operator bool() const { return get() != nullptr; }
  bool operator==(const Ref& other) const { return get() == other.get(); }

 private:
  T* target_ = nullptr;
  std::weak_ptr<const void> life_;
};

void traceFailure(const char* door, const std::exception& failure);
void failuresTo(void (*listener)(const std::string& failure));  // who else wants to hear of them

// Runs a callback at one of the program's doors: what it throws is traced, and the caller goes on.
template <class Function>
void guarded(const char* door, Function&& callback) {
  try {
    callback();
  } catch (const std::exception& failure) {
    traceFailure(door, failure);
  }
}

// A function that does nothing once its owner has ended.
template <class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(const Owner& owner, std::function<void(Args...)> function)
      : life_(owner.life()), function_(std::move(function)) {}

  bool ended() const { return !function_ || life_.expired(); }
  void operator()(Args... args) const {
    if (!ended()) guarded("callback", [&] { function_(args...); });
  }

 private:
  std::weak_ptr<const void> life_;
  std::function<void(Args...)> function_;
};
