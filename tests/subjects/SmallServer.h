/*
 * Starts the server as a child process, and the constructor returns only when the login port has
 * been read from what the child prints, so a test can connect at once. The other methods act on
 * that process by its number, and the destructor ends it and waits for it.
 */
#pragma once

#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

// The small game server as a program of its own, on free ports, until the test is over.
class SmallServer {
 public:
  explicit SmallServer(const std::filesystem::path& folder) {
    int ends[2];
    if (pipe(ends)) throw std::runtime_error("no pipe to the server");
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_addclose(&files, ends[0]);
    std::vector<std::string> words = {SMALL_SERVER, "--folder",    folder, "--login-port",
                                      "0",          "--game-port", "0"};
    words.insert(words.end(), {"--assets", PROJECT_ROOT "/assets", "--art", PROJECT_ROOT "/build/art"});
    // These point into "words", which must not change until the process is started.
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    if (posix_spawn(&process, SMALL_SERVER, &files, nullptr, arguments.data(), environ))
      throw std::runtime_error("no server at " SMALL_SERVER);
    posix_spawn_file_actions_destroy(&files);
    // With this end still open here, a server that dies early would leave the read below waiting
    // forever instead of failing.
    close(ends[1]);
    FILE* says = fdopen(ends[0], "r");
    if (fscanf(says, "Players log in at port %d", &port) != 1) throw std::runtime_error("the server fails");
    fclose(says);
  }
  ~SmallServer() {
    kill(process, SIGTERM);
    waitpid(process, nullptr, 0);
  }
  SmallServer(const SmallServer&) = delete;

  std::string address() const { return "127.0.0.1:" + std::to_string(port); }
  uint16_t loginPort() const { return static_cast<uint16_t>(port); }
  void limitFiles(rlim_t most) const {
    const rlimit files{most, most};
    prlimit(process, RLIMIT_NOFILE, &files, nullptr);
  }
  // The dead process keeps its number until the destructor has waited for it, so a later signal
  // can't hit another program.
  void crash() const { end(SIGKILL); }
  void end(int signal) const { kill(process, signal); }

 private:
  pid_t process = 0;
  int port = 0;
};
