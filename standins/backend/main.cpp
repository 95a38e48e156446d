// The backend's stand-in: backend FOLDER [PORT] serves the files of a folder on this machine until it is ended.

#include <fmt/format.h>

#include <csignal>
#include <cstdio>

#include "engine/core/Text.h"
#include "standins/backend/FileServer.h"

int main(int count, char** words) {
  if (count < 2) {
    fmt::print(stderr, "backend FOLDER [PORT]\n");
    return 1;
  }
  sigset_t ending;
  sigemptyset(&ending);
  sigaddset(&ending, SIGINT);
  sigaddset(&ending, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ending, nullptr);  // in all threads that follow too
  try {
    const standins::FileServer server(words[1], count > 2 ? engine::TextToInteger(words[2]).value_or(0) : 8080);
    fmt::print("{} serves {}\n", server.Url(), words[1]);
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ending, &signal);
  } catch (const std::exception& fault) {
    fmt::print(stderr, "{}\n", fault.what());
    return 1;
  }
}
