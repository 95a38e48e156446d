/*
 * Fills Options from the program's arguments and prepares the folders that the game writes to. Two
 * tables pair each switch with its help text and a function that stores its value; the parser and
 * the help screen both walk them, so a new row is parsed and listed alike. Reading stops at the
 * first --help or invalid argument and hands back an exit code. Otherwise Options::Read settles
 * the data folder, then requires writable folders, and last redirects errors to the log.
 */
#include "engine/app/Options.h"

#include <charconv>
#include <cstdio>

#include "engine/app/Driver.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/platform/Directories.h"

namespace engine {
namespace {

constexpr int kMaxPixels = 16384;
constexpr int kMaxFrames = 1'000'000'000;

// The whole text must be a decimal number: "12a" fails because parsing ends before the text does,
// and an empty or overflowing number sets `error`. A minus sign is parsed, but then fails a
// minimum of 0 or more.
std::optional<int> ReadNumber(std::string_view text, int minimum, int maximum) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  const bool isValid =
      error == std::errc() && end == text.data() + text.size() && number >= minimum && number <= maximum;
  return isValid ? std::optional(number) : std::nullopt;
}

// "800x600" splits at index 3 into 800 and 600. "800x600x2" fails, since "600x2" is not a whole
// number. Both halves are checked before either is stored, so invalid text leaves the size as it
// was.
bool ReadSize(std::string_view text, Options& options) {
  const std::size_t separator = text.find('x');
  if (separator == std::string_view::npos) return false;
  const auto width = ReadNumber(text.substr(0, separator), 1, kMaxPixels);
  const auto height = ReadNumber(text.substr(separator + 1), 1, kMaxPixels);
  if (!width || !height) return false;
  options.width = *width;
  options.height = *height;
  return true;
}

// Returns false if the value is empty.
bool SetText(std::string& option, std::string_view value) {
  option = value;
  return !value.empty();
}

// `apply` is a plain function pointer, so the lambdas in the tables must not capture anything.
struct Switch {
  std::string_view name, value, help;                       // `value` names the argument; empty if there is none
  bool (*apply)(Options& options, std::string_view value);  // false if the value is invalid
};

// ./play --help parses these rows, so the first line of each row must contain its three strings.
constexpr Switch kToPlay[] = {
    {"--data", "FOLDER", "where to keep settings and downloads; without it, runs without a window keep none",
     [](Options& options, std::string_view value) { return SetText(options.data, value); }},
    {"--backend", "ADDRESS", "connect to that backend; ./play --backend http://127.0.0.1:8091 starts it there",
     [](Options& options, std::string_view value) {
       const bool hasProtocol = ContainsText(value, "://");
       const bool isOnlyHost = !ContainsText(value, ":");  // gets the port of the local backend
       options.backend = fmt::format("{}{}{}", hasProtocol ? "" : "http://", value, isOnlyHost ? ":8090" : "");
       return !value.empty();
     }},
    {"--size", "WIDTHxHEIGHT", "size of the picture in pixels",
     [](Options& options, std::string_view value) { return ReadSize(value, options); }},
};
// The row for --benchmark stores nothing in Options; it makes the parser accept the switch and the
// help list it.
constexpr Switch kToTry[] = {
    {"--headless", "", "run without a window, with a fixed time step per frame",
     [](Options& options, std::string_view) {
       options.headless = true;
       return true;
     }},
    {"--script", "FILE", "run the actions in a file, or from standard input for -; see below",
     [](Options& options, std::string_view value) { return SetText(options.script, value); }},
    {"--tests", "FOLDER", "run every script in a folder, and write the results to tests.txt in the folder of --data",
     [](Options& options, std::string_view value) { return SetText(options.tests, value); }},
    {"--benchmark", "", "report what took longest when the game ends; BENCHMARK=1 does the same",
     [](Options&, std::string_view) { return true; }},
    {"--frames", "COUNT", "quit after that many frames",
     [](Options& options, std::string_view value) {
       // 0 is a valid count and differs from leaving the switch out, which keeps `frames` empty.
       options.frames = ReadNumber(value, 0, kMaxFrames);
       return options.frames.has_value();
     }},
    {"--picture", "FILE", "save the last frame as a PNG file",
     [](Options& options, std::string_view value) { return SetText(options.picture, value); }},
    {"--sound", "FILE", "save the sound as a WAV file; only without a window",
     [](Options& options, std::string_view value) { return SetText(options.sound, value); }},
    {"--scene", "NAME", "start with another scene",
     [](Options& options, std::string_view value) { return SetText(options.scene, value); }},
    {"--developer", "PLACE", "turn on the developer menu (F1), and start at Select, a mode, a window or event:NAME",
     [](Options& options, std::string_view value) { return SetText(options.developer, value); }},
};

const Switch* FindSwitch(std::string_view name) {
  for (const std::span<const Switch> table : {std::span<const Switch>(kToPlay), std::span<const Switch>(kToTry)}) {
    if (const Switch* found = Find(table, name, &Switch::name)) return found;
  }
  return nullptr;
}

std::string LogFile() { return directories::Persistent() + "/log.txt"; }

void ShowHelp() {
  fmt::print("Usage: play [switches]\n\n");
  for (const std::span<const Switch> table : {std::span<const Switch>(kToPlay), std::span<const Switch>(kToTry)}) {
    // Name and argument are joined first, so that they are padded as one column: "--frames COUNT"
    // has 14 characters and gets 10 spaces.
    for (const Switch& option : table)
      fmt::print("  {:<24}{}\n", fmt::format("{} {}", option.name, option.value), option.help);
  }
  fmt::print("  {:<24}{}\n\n", "--help", "show this");
  fmt::print("The log is saved in {}; without a window, it goes to the terminal.\n\n{}", LogFile(), Driver::Help());
}

int ReportInvalid(std::string_view argument) {
  fmt::print(stderr, "Unknown switch or value: {}; see --help\n", argument);
  return 2;
}

// Returns nothing if all arguments were applied. Switches before an invalid one stay applied, and
// a repeated switch keeps its last value.
std::optional<int> ReadAll(std::span<const char* const> arguments, Options& options) {
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    const std::string_view name = arguments[i];
    // Only checked where a switch is expected: in "--scene --help", the second word is the scene's
    // name.
    if (name == "--help") {
      ShowHelp();
      return 0;
    }
    const Switch* found = FindSwitch(name);
    if (!found) return ReportInvalid(name);
    const bool hasValue = !found->value.empty();
    // Must come before `++i` below, which would otherwise read past the last argument.
    if (hasValue && i + 1 == arguments.size()) return ReportInvalid(name);
    const std::string_view value = hasValue ? arguments[++i] : "";
    if (!found->apply(options, value)) return ReportInvalid(fmt::format("{} {}", name, value));
  }
  return std::nullopt;
}

}  // namespace

std::optional<int> Options::Read(std::span<const char* const> arguments) try {
  if (const auto exitCode = ReadAll(arguments, *this)) return exitCode;
  if (headless && data.empty()) {  // a test run must not change the player's own settings
    // Copies of these options share the folder object, which lives until the last copy lets go of
    // it.
    temporaryData = std::make_shared<TemporaryFolder>();
    data = temporaryData->Path();
  }
  if (!data.empty()) directories::SetWritable(data);
  directories::RequireWritable(directories::Persistent());
  directories::RequireWritable(directories::TemporaryCache());
  // Comes last because the log lies in the persistent folder, which must be writable first.
  // Invalid switches are therefore still reported on the terminal.
  if (!headless) directories::SendErrorsTo(LogFile());
  return std::nullopt;
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}

}  // namespace engine
