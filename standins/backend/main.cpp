// The backend's stand-in as a program of its own. It runs until it is ended.

#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>

#include <array>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <system_error>

#include "engine/assets/WebStream.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/platform/Directories.h"
#include "standins/backend/Backend.h"
#include "standins/backend/FileServer.h"

namespace {

using standins::Backend;

constexpr int kFailed = 1, kMisunderstood = 2, kPortIsTaken = 3;

constexpr std::string_view kHelp =
    "Usage: backend [switches] [-- COMMAND...]\n\n"
    "  --port NUMBER           listen there, or with 0 at one that is free; 8090 otherwise, where the game looks for it\n"
    "  --state FOLDER          keep players and world there; beside what the game keeps otherwise\n"
    "  --town NAME             of content/text/standins, for who begins: town, city or kovant_city\n"
    "  --battle LENGTH         who begins is in a battle: default, or quick for a short one\n"
    "  --key TEXT              signs the requests; the game's own otherwise\n"
    "  --signatures HOW        strict, warn or off\n"
    "  --tls                   speak https and wss, with a certificate made now\n"
    "  --files FOLDER          also serve the files of that folder, on the next port\n"
    "  --help                  show this\n\n"
    "With a command it runs as long as that does, and ends with its code; what it logs then goes to log.txt in the\n"
    "folder of its state. When another program has the port or the folder it ends with code 3, unless there is a command\n"
    "and that program is one like this: then the command makes do with that one.\n";

struct Settings {
  Backend::Options backend{.port = 8090};
  std::string files;
  char** command = nullptr;
};

bool Take(std::string_view name, std::string_view value, Settings& settings) {
  Backend::Options& backend = settings.backend;
  if (name == "--port") return (backend.port = engine::TextToInteger(value).value_or(-1)) >= 0;
  if (name == "--state") return !(backend.state = value).empty();
  if (name == "--town") return !(backend.town = value).empty();
  if (name == "--battle") return !(backend.battle = value).empty();
  if (name == "--key") return !(backend.key = value).empty();
  if (name == "--files") return !(settings.files = value).empty();
  const auto signatures = engine::ParseEnum<Backend::Signatures>(value);
  if (name != "--signatures" || !signatures) return false;
  backend.signatures = *signatures;
  return true;
}

// Takes signals one after the other, in place of all threads that follow.
sigset_t HoldSignals() {
  sigset_t held;
  sigemptyset(&held);
  for (const int signal : {SIGINT, SIGTERM, SIGCHLD}) sigaddset(&held, signal);
  pthread_sigmask(SIG_BLOCK, &held, nullptr);
  return held;
}

// Until somebody wants it to end, or the command has ended. Returns the exit code.
int Wait(const sigset_t& held, const Settings& settings) {
  pid_t child = 0;
  if (settings.command) {
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK);  // to none: the command hears its signals
    const int fault = posix_spawnp(&child, settings.command[0], nullptr, &attributes, settings.command, environ);
    posix_spawnattr_destroy(&attributes);
    if (fault != 0) throw std::system_error(fault, std::generic_category(), settings.command[0]);
    engine::directories::SendErrorsTo(settings.backend.state / "log.txt");  // the terminal is the command's
  }
  for (int signal = 0, status = 0;;) {
    sigwait(&held, &signal);
    if (signal == SIGCHLD) {
      if (waitpid(child, &status, WNOHANG) == child) return WIFEXITED(status) ? WEXITSTATUS(status) : kFailed;
    } else if (child == 0) {
      return 0;
    } else {
      kill(child, signal);
    }
  }
}

// Whether a program like this listens there, and keeps the same towns. Others may accept a call and say nothing, or
// answer whatever they are asked.
bool IsSameBackend(const Backend::Options& wanted) {
  try {
    engine::WebStream answer({.url = fmt::format("http://127.0.0.1:{}/_s/folder", wanted.port)}, {},
                             std::chrono::seconds(2));
    std::array<std::uint8_t, 4096> text;
    const std::size_t size = answer.Read(text);
    const std::string folder(engine::ReadJson(engine::AsText({text.data(), size})).value.Text());
    return answer.Code() == 200 && folder == std::filesystem::weakly_canonical(wanted.state).string();
  } catch (const std::exception&) {
    return false;
  }
}

// What a player should read who has no backend to play on.
void TellWhatIsTaken(const Backend::Options& wanted, const std::system_error& fault) {
  if (fault.code() == std::errc::address_in_use) {
    fmt::print(stderr, "Port {0} is taken by another program. End that, or play on another one: --backend http://127.0.0.1:{1}\n",
               wanted.port, wanted.port + 1);
  } else {
    fmt::print(stderr, "The game runs already, with what is kept in {}. End that, or choose another folder: --data FOLDER\n",
               wanted.state.string());
  }
}

int Serve(const Settings& settings, const sigset_t& held) {
  std::optional<Backend> backend;
  try {
    backend.emplace(settings.backend);
    if (!settings.command) fmt::print("The backend listens at {}\n", backend->Url());
  } catch (const std::system_error& fault) {
    const bool isRunning =
        fault.code() == std::errc::address_in_use || fault.code() == std::errc::device_or_resource_busy;
    if (!isRunning) throw;
    if (!settings.command || !IsSameBackend(settings.backend)) {
      TellWhatIsTaken(settings.backend, fault);
      return kPortIsTaken;
    }
  }
  std::optional<standins::FileServer> files;
  if (!settings.files.empty()) {
    files.emplace(settings.files, settings.backend.port + 1);
    fmt::print("{} serves {}\n", files->Url(), settings.files);
  }
  std::fflush(stdout);
  return Wait(held, settings);
}

}  // namespace

int main(int count, char** words) {
  Settings settings;
  for (int i = 1; i < count; ++i) {
    const std::string_view name = words[i];
    if (name == "--help") return fmt::print("{}", kHelp), 0;
    if (name == "--" && i + 1 < count) {
      settings.command = words + i + 1;
      break;
    }
    if (name == "--tls") {
      settings.backend.certificate = standins::Certificate::Make();
    } else if (++i == count || !Take(name, words[i], settings)) {
      fmt::print(stderr, "{} is not understood here; --help lists what is\n", name);
      return kMisunderstood;
    }
  }
  if (settings.backend.state.empty()) settings.backend.state = engine::directories::Persistent() + "/backend";


  try {
    engine::directories::Require(settings.backend.state, settings.command ? "--data" : "--state");
    return Serve(settings, HoldSignals());
  } catch (const std::exception& fault) {
    fmt::print(stderr, "{}\n", fault.what());
    return kFailed;
  }
}
