/*
 * Ends all that an owner started: its life token expires, which silences callbacks and empties
 * Refs, and the leases chained to it end one by one.
 */
#include "engine/Owner.h"

#include <string>

#include "engine/platform/Log.h"

namespace {

thread_local void (*listener)(const std::string&) = nullptr;

}  // namespace

std::weak_ptr<const void> Owner::life() const {
  if (!life_ && !ended_) life_ = std::make_shared<char>();
  return life_;
}

void Owner::end() {
  ended_ = true;
  life_.reset();
  endLeases();
}

void Owner::endLeases() {
  // Leaving the chain moves its head on; end() alone does not, and the loop would meet the same
  // lease for ever.
  while (Lease* lease = leases_) {
    lease->leaveChain();
    lease->end();
  }
}

Lease::Lease(const Owner& within) {
  if (within.ended()) {
    end();
    return;
  }
  next_ = std::exchange(within.leases_, this);
  place_ = &within.leases_;
  if (next_) next_->place_ = &next_;
}

void Lease::leaveChain() {
  if (!place_) return;
  *place_ = next_;
  if (next_) next_->place_ = place_;
  place_ = nullptr;
}

void traceFailure(const char* door, const std::exception& failure) {
  std::string line = std::string("failed in a ") + door + ": " + failure.what();
  trace(line);
  if (listener) listener(line);
}

void failuresTo(void (*newListener)(const std::string&)) { listener = newListener; }
