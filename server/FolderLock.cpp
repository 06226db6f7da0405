/*
 * Claims a folder for one process through an exclusive lock on a file in it, from constructor to
 * destructor.
 */
#include "server/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <stdexcept>

FolderLock::FolderLock(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  file_ = open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
  if (file_ >= 0 && flock(file_, LOCK_EX | LOCK_NB) == 0) return;
  // Read before close(), which may set errno anew.
  const int fault = errno;
  if (file_ >= 0) close(file_);
  throw std::runtime_error(
      fault == EWOULDBLOCK ? "the players in " + folder.string() + " belong to another server that runs now"
                           : "no player can be kept in " + folder.string() + ": " + std::strerror(fault));
}

// Closing the descriptor releases the lock; the file stays.
FolderLock::~FolderLock() { close(file_); }
