// The backend's stand-in as a program of its own. It runs until it is ended.

#include <fmt/format.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <system_error>

#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/platform/Directories.h"
#include "standins/backend/Backend.h"
#include "standins/backend/FileServer.h"

namespace {

using standins::Backend;

constexpr int kFailed = 1, kMisunderstood = 2, kPortIsTaken = 3;

constexpr std::string_view kHelp =
    "Usage: backend [switches]\n\n"
    "  --port NUMBER           listen there; 8090 otherwise\n"
    "  --state FOLDER          keep the players there; beside what the game keeps otherwise\n"
    "  --key TEXT              signs the requests; the game's own otherwise\n"
    "  --signatures HOW        strict, warn or off\n"
    "  --tls                   speak https and wss, with a certificate made now\n"
    "  --files FOLDER          also serve the files of that folder, on the next port\n"
    "  --help                  show this\n\n"
    "It ends with code 3 when another program has the port, which may be one like this.\n";

struct Settings {
  Backend::Options backend{.port = 8090};
  std::string files;
};

bool Take(std::string_view name, std::string_view value, Settings& settings) {
  Backend::Options& backend = settings.backend;
  if (name == "--port") return (backend.port = engine::TextToInteger(value).value_or(0)) > 0;
  if (name == "--state") return !(backend.state = value).empty();
  if (name == "--key") return !(backend.key = value).empty();
  if (name == "--files") return !(settings.files = value).empty();
  const auto signatures = engine::ParseEnum<Backend::Signatures>(value);
  if (name != "--signatures" || !signatures) return false;
  backend.signatures = *signatures;
  return true;
}

int Fail(const std::exception& fault) {
  fmt::print(stderr, "{}\n", fault.what());
  return kFailed;
}

}  // namespace

int main(int count, char** words) {
  Settings settings;
  for (int i = 1; i < count; ++i) {
    const std::string_view name = words[i];
    if (name == "--help") return fmt::print("{}", kHelp), 0;
    if (name == "--tls") {
      settings.backend.certificate = standins::Certificate::Make();
    } else if (++i == count || !Take(name, words[i], settings)) {
      fmt::print(stderr, "{} is not understood here; --help lists what is\n", name);
      return kMisunderstood;
    }
  }
  if (settings.backend.state.empty()) settings.backend.state = engine::directories::Persistent() + "/backend";

  sigset_t ending;
  sigemptyset(&ending);
  sigaddset(&ending, SIGINT);
  sigaddset(&ending, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ending, nullptr);  // in all threads that follow too
  try {
    const Backend backend(settings.backend);
    std::optional<standins::FileServer> files;
    if (!settings.files.empty()) files.emplace(settings.files, settings.backend.port + 1);
    fmt::print("The backend listens at {}\n", backend.Url());
    if (files) fmt::print("{} serves {}\n", files->Url(), settings.files);
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ending, &signal);
  } catch (const std::system_error& fault) {
    if (fault.code() != std::errc::address_in_use) return Fail(fault);
    fmt::print(stderr, "{}, perhaps by a backend that goes on\n", fault.what());
    return kPortIsTaken;
  } catch (const std::exception& fault) {
    return Fail(fault);
  }
}
