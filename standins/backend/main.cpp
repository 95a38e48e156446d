// The local backend as a program of its own.

#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <span>
#include <system_error>

#include "engine/assets/WebStream.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Directories.h"
#include "standins/backend/Backend.h"
#include "standins/backend/FileServer.h"

namespace {

using standins::Backend;

constexpr int kFailed = 1, kInvalidArgument = 2, kAlreadyInUse = 3;

struct Settings {
  Backend::Options backend{.port = 8090};
  std::string files = {};
  char** command = nullptr;
  std::string clientData = {};  // the folder of the client's log; empty: the default
  bool isTrial = false;         // nothing is saved unless a folder is given
};

// Functions for the tables of switches. They return whether the value is valid.
bool TakeText(auto& option, std::string_view value) {
  option = value;
  return !value.empty();
}

bool TurnOn(bool& setting) {
  setting = true;
  return true;
}

// Makes new players begin without the tutorial, on whose island they could have neither battles nor an alliance.
void SkipTutorial(Settings& settings) {
  if (settings.backend.town == "newcomer") settings.backend.town = "town";
}

struct Switch {
  std::string_view name, value, help;  // `value` is empty for a switch without one
  bool (*take)(Settings& settings, std::string_view value);
};

// Switches for the kind of game. They may also be part of the command, and are removed from it before it runs, so that
// ./play accepts them all. `./play --help` reads them from this file, so each must begin with a line that contains its
// name, value and help.
constexpr Switch kToPlay[] = {
    {"--town", "NAME", "village for new players: town, city, kovant_city, undecided or newcomer",
     [](Settings& s, std::string_view value) {
       constexpr std::string_view kTowns[] = {"town",   "kovant_town",   "city",      "kovant_city",
                                              "island", "kovant_island", "undecided", "newcomer"};
       if (value.ends_with("city") && s.backend.alliance.empty()) s.backend.alliance = "officer";
       s.backend.town = value;
       return engine::Contains(kTowns, value);
     }},
    {"--battle", "LENGTH", "start new players in a battle: default, or quick for a short one",
     [](Settings& s, std::string_view value) {
       SkipTutorial(s);
       return TakeText(s.backend.battle, value);
     }},
};
constexpr Switch kToTry[] = {
    {"--alliance", "RANK", "put new players into an alliance, as recruit, member, officer or leader",
     [](Settings& s, std::string_view value) {
       constexpr std::string_view kRanks[] = {"recruit", "member", "officer", "leader"};
       SkipTutorial(s);
       s.backend.alliance = value;
       return engine::Contains(kRanks, value);
     }},
    {"--ave", "quick", "put new players into an alliance that is raiding the islands in the mist, for five minutes",
     [](Settings& s, std::string_view value) {
       SkipTutorial(s);
       if (s.backend.alliance.empty()) s.backend.alliance = "member";
       s.backend.ave = value;
       return value == "quick";
     }},
    {"--siege", "usual", "send raiders to the bases of active players; quick: the first after half a minute",
     [](Settings& s, std::string_view value) {
       s.backend.siege = value;
       return value == "usual" || value == "quick";
     }},
    {"--fray", "quick", "fill lobbies in 20 seconds, and end their battles after a minute",
     [](Settings& s, std::string_view value) {
       s.backend.fray = value;
       return value == "quick";
     }},
    {"--terms", "", "ask players for their age and consent if they have not given them",
     [](Settings& s, std::string_view) { return TurnOn(s.backend.hasTerms); }},
    {"--news", "", "show news to the player", [](Settings& s, std::string_view) { return TurnOn(s.backend.hasNews); }},
    {"--device", "KIND", "treat this machine as weak, usual or strong",
     [](Settings& s, std::string_view value) { return TakeText(s.backend.device, value); }},
    {"--odr", "", "download part of the content while the game runs",
     [](Settings& s, std::string_view) { return TurnOn(s.backend.hasContent); }},
    {"--cheats", "", "accept developer commands",
     [](Settings& s, std::string_view) { return TurnOn(s.backend.allowsCheats); }},
};

// Switches that only make sense for this program.
constexpr Switch kToServe[] = {
    {"--port", "NUMBER", "port to listen on, or 0 for any free one; by default 8090, where the game looks for it",
     [](Settings& s, std::string_view value) {
       s.backend.port = engine::TextToInteger(value).value_or(-1);
       return s.backend.port >= 0;
     }},
    {"--state", "FOLDER", "save players and world there; by default beside the game's own data",
     [](Settings& s, std::string_view value) { return TakeText(s.backend.state, value); }},
    {"--key", "TEXT", "key that signs requests; by default the game's own",
     [](Settings& s, std::string_view value) { return TakeText(s.backend.key, value); }},
    {"--signatures", "HOW", "check signatures of requests: strict, warn or off",
     [](Settings& s, std::string_view value) {
       const auto signatures = engine::ParseEnum<Backend::Signatures>(value);
       s.backend.signatures = signatures.value_or(s.backend.signatures);
       return signatures.has_value();
     }},
    {"--tls", "", "use https and wss, with a new certificate",
     [](Settings& s, std::string_view) {
       s.backend.certificate = standins::Certificate::Make();
       return s.backend.certificate.has_value();
     }},
    {"--files", "FOLDER", "also serve the files of that folder, on the next port, or with --port 0 on any free one",
     [](Settings& s, std::string_view value) { return TakeText(s.files, value); }},
};

// Switches of the game's client that matter here, too. They stay in the command.
constexpr Switch kSharedWithClient[] = {
    {"--backend", "ADDRESS", "listen at its port",
     [](Settings& s, std::string_view value) {
       if (const std::size_t colon = value.rfind(':'); colon != std::string_view::npos) {
         value.remove_prefix(colon + 1);
         std::from_chars(value.data(), value.data() + value.size(), s.backend.port);  // unchanged without a port
       }
       return true;
     }},
    {"--data", "FOLDER", "keep players and world below it",
     [](Settings& s, std::string_view value) {
       s.backend.state = fmt::format("{}/backend", value);
       s.clientData = fmt::format("{}/data", value);
       return true;
     }},
    {"--headless", "", "save nothing, unless there is a --state or --data",
     [](Settings& s, std::string_view) { return TurnOn(s.isTrial); }},
    {"--developer", "PLACE", "allow cheats",
     [](Settings& s, std::string_view) { return TurnOn(s.backend.allowsCheats); }},
};

constexpr std::string_view kAboutCommand =
    "With a command, the backend runs until the command ends, and returns its exit code. Meanwhile it logs to log.txt\n"
    "in the folder of its state. If another program uses the port or the folder, the backend ends with code 3, unless\n"
    "that program is a backend on which the player can play: then the command uses that one. If both have the same\n"
    "folder, this backend takes over when the other one ends.\n"
    "If the command has --headless, and neither --state nor --data names a folder, the backend saves nothing, uses no\n"
    "other backend, and logs to the terminal.\n";

void ShowHelp() {
  const auto list = [](std::span<const Switch> switches) {
    for (const Switch& known : switches)
      fmt::print("  {:<24}{}\n", fmt::format("{} {}", known.name, known.value), known.help);
  };
  fmt::print("Usage: backend [switches] [-- COMMAND...]\n\n");
  list(kToServe);
  fmt::print("\nWhat the game is like. These switches may also be part of the command:\n\n");
  list(kToPlay);
  list(kToTry);
  fmt::print("\n{}", kAboutCommand);
}

struct InvalidArgument {
  std::string text;
};

// Applies the switch at the start of `arguments`. Returns how many arguments it uses, including its value; 0 if no
// table has the switch.
std::size_t ApplySwitch(std::initializer_list<std::span<const Switch>> tables, char** arguments, Settings& settings) {
  for (const std::span<const Switch> table : tables) {
    const Switch* option = engine::Find(table, std::string_view(*arguments), &Switch::name);
    if (!option) continue;
    const bool hasValue = !option->value.empty();
    const std::string_view value = hasValue && arguments[1] ? arguments[1] : "";
    const bool isValid = (!hasValue || arguments[1]) && option->take(settings, value);
    if (!isValid) throw InvalidArgument{fmt::format("{}{}{}", *arguments, value.empty() ? "" : " ", value)};
    return hasValue ? 2 : 1;
  }
  return 0;
}

// Applies the switches in the command that are meant for this program, and removes them from the command. The command's
// first word is the program to run.
void TakeFromCommand(Settings& settings) {
  char** out = settings.command + 1;
  for (char** argument = out; *argument;) {
    if (const std::size_t count = ApplySwitch({kToPlay, kToTry}, argument, settings)) {
      argument += count;
    } else {
      std::size_t keptCount = std::max<std::size_t>(ApplySwitch({kSharedWithClient}, argument, settings), 1);
      for (; keptCount > 0; --keptCount) *out++ = *argument++;
    }
  }
  *out = nullptr;
}

// Blocks signals in this thread and all that it starts, so that `Wait` gets them one by one.
sigset_t BlockSignals() {
  sigset_t signals;
  sigemptyset(&signals);
  for (const int signal : {SIGINT, SIGTERM, SIGCHLD}) sigaddset(&signals, signal);
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
  return signals;
}

// Tells the player where to find the errors of a game that had a window.
void PrintLogFile(const Settings& settings) {
  const std::string& folder = settings.clientData.empty() ? engine::directories::Persistent() : settings.clientData;
  fmt::print("The game has ended because of an error. Its log is {}/log.txt\n", folder);
}

// Waits until the command has ended, and passes signals on to it. Without a command, waits for a signal to stop.
// Returns the exit code. If `takeOver` is set, calls it every second until it returns true.
int Wait(const sigset_t& blockedSignals, const Settings& settings, std::function<bool()> takeOver) {
  constexpr timespec kSecond{.tv_sec = 1, .tv_nsec = 0};
  pid_t child = 0;
  if (settings.command) {
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK);  // blocks no signals in the command
    const int error = posix_spawnp(&child, settings.command[0], nullptr, &attributes, settings.command, environ);
    posix_spawnattr_destroy(&attributes);
    if (error != 0) throw std::system_error(error, std::generic_category(), settings.command[0]);
    if (!settings.backend.state.empty()) {
      engine::directories::SendErrorsTo(settings.backend.state / "log.txt");  // leaves the terminal to the command
    }
  }
  bool wasStopped = false;
  for (int status = 0;;) {
    const int signal = sigtimedwait(&blockedSignals, nullptr, &kSecond);
    if (signal < 0) {  // none has arrived
      if (takeOver && takeOver()) takeOver = nullptr;
    } else if (signal == SIGCHLD) {
      if (waitpid(child, &status, WNOHANG) != child) continue;
      const int exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : kFailed;
      if (exitCode == kFailed && !wasStopped && !settings.isTrial) PrintLogFile(settings);
      return exitCode;
    } else if (child == 0) {
      return 0;
    } else {
      kill(child, signal);
      wasStopped = true;
    }
  }
}

// Starts the backend. If another program uses its port or its folder, returns the error that says which.
std::error_code Start(std::optional<Backend>& backend, const Backend::Options& options) {
  try {
    backend.emplace(options);
    return {};
  } catch (const std::system_error& error) {
    const std::error_code code = error.code();
    if (code != std::errc::address_in_use && code != std::errc::device_or_resource_busy) throw;
    return code;
  }
}

// Returns the folder in which the backend at this port saves its state. Empty if it saves nothing, or if another
// program uses the port: that may accept the connection and stay silent, or answer anything.
std::string FolderOfBackendAt(int port) {
  try {
    engine::WebStream answer({.url = fmt::format("http://127.0.0.1:{}/_s/folder", port)}, {}, std::chrono::seconds(2));
    std::array<std::uint8_t, 4096> text;
    const std::size_t size = answer.Read(text);
    const engine::Json folder = engine::ReadJson(engine::AsText({text.data(), size})).value;
    return answer.Code() == 200 ? std::string(folder.Text()) : "";
  } catch (const std::exception&) {
    return "";
  }
}

// Tells the player why there is no backend to play on, and what to do about it. `isGame`: another game uses the port,
// and the player does not join it because they have a saved town of their own.
void PrintStartError(const Backend::Options& options, std::error_code error, bool isGame) {
  if (error == std::errc::address_in_use) {
    fmt::print(
        stderr,
        "Port {0} is taken by another program. End that program, or use another port: --backend http://127.0.0.1:{1}\n",
        options.port, options.port + 1);
    if (isGame) {
      fmt::print(stderr, "If that is the game in which you have played before, rename {} to return there.\n",
                 (options.state / "state.log").string());
    }
  } else {
    fmt::print(stderr,
               "The game is already running with the data in {}. End it, or choose another folder: --data FOLDER\n",
               options.state.string());
  }
}

int Serve(const Settings& settings, const sigset_t& signals) {
  const std::filesystem::path& state = settings.backend.state;
  std::optional<Backend> backend;
  std::function<bool()> takeOver;
  if (const std::error_code error = Start(backend, settings.backend)) {
    // Joins the other backend if it uses the same folder, or if there is no town in this folder yet. A trial never
    // joins one, because it would leave a town behind in somebody's world.
    const bool mayJoin = settings.command && !state.empty();
    const std::string folder = mayJoin ? FolderOfBackendAt(settings.backend.port) : "";
    const bool isSame = !folder.empty() && folder == std::filesystem::weakly_canonical(state).string();
    if (folder.empty() || (!isSame && std::filesystem::exists(state / "state.log"))) {
      PrintStartError(settings.backend, error, !folder.empty());
      return kAlreadyInUse;
    }
    // Starts the backend once the other one has ended with its command. Returns false until then. Any other error also
    // returns true, because further attempts would fail, too.
    const auto begin = [&] {
      std::error_code stillTaken;
      engine::Guarded("taking over from another backend", [&] { stillTaken = Start(backend, settings.backend); });
      return !stillTaken;
    };
    if (isSame) takeOver = begin;
  } else if (!settings.command) {
    fmt::print("The backend listens at {}\n", backend->Url());
  }
  std::optional<standins::FileServer> files;
  if (!settings.files.empty()) {
    const int port = settings.backend.port;
    files.emplace(settings.files, port == 0 ? 0 : port + 1);  // 0: any free port
    fmt::print("{} serves {}\n", files->Url(), settings.files);
  }
  std::fflush(stdout);
  return Wait(signals, settings, std::move(takeOver));
}

}  // namespace

int main(int, char** words) try {
  Settings settings;
  while (*++words) {
    const std::string_view name = *words;
    if (name == "--help") {
      ShowHelp();
      return 0;
    }
    if (name == "--" && words[1]) {
      settings.command = words + 1;
      TakeFromCommand(settings);
      break;
    }
    const std::size_t count = ApplySwitch({kToPlay, kToTry, kToServe}, words, settings);
    if (count == 0) throw InvalidArgument{*words};
    words += count - 1;
  }
  std::filesystem::path& state = settings.backend.state;
  if (state.empty() && !settings.isTrial) state = engine::directories::Persistent() + "/backend";
  if (!state.empty()) engine::directories::RequireWritable(state, settings.command ? "--data" : "--state");
  return Serve(settings, BlockSignals());
} catch (const InvalidArgument& error) {
  fmt::print(stderr, "Unknown switch or value: {}; see --help\n", error.text);
  return kInvalidArgument;
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return kFailed;
}
