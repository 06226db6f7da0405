/*
 * Splits the program in two with a fork and leaves one end of a socket pair to each, over which
 * they send each other words and wait for them.
 */
#include "tests/monkey/Turns.h"

#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <cstdlib>
#include <stdexcept>

Turns::Turns() {
  std::array<int, 2> ends{};
  if (socketpair(AF_UNIX, SOCK_SEQPACKET, 0, ends.data()) < 0 || (other_ = fork()) < 0)
    throw std::runtime_error("no second player can be started");
  line_ = ends[isFirst()];
  // Each keeps one end only, or recv would never tell that the other has gone.
  close(ends[!isFirst()]);
}

Turns::~Turns() { close(line_); }

void Turns::say(const std::string& word) const { ::send(line_, word.data(), word.size(), MSG_NOSIGNAL); }

std::string Turns::hear() const {
  std::string word(200, '\0');
  ssize_t size = 0;
  do size = recv(line_, word.data(), word.size(), 0);
  while (size < 0 && errno == EINTR);
  word.resize(size < 0 ? 0 : static_cast<size_t>(size));
  return word;
}

bool Turns::otherEndsWell() const {
  // First, since the other may be waiting in hear(): now it gets "" and can end, instead of both
  // waiting for each other.
  shutdown(line_, SHUT_RDWR);
  int status = 0;
  return waitpid(other_, &status, 0) == other_ && status == EXIT_SUCCESS;
}
