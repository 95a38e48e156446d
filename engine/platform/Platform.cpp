/*
 * Reads the player's language, country, battery and memory use from environment variables, SDL,
 * /proc and the allocator, and hands URLs and notifications to programs of the desktop. URLs,
 * notices and vibrations are also recorded in variables of this file, which BeginRun resets
 * together with the quit state. It also sets the window flag, without which no program is started
 * for a URL or notification. The notices have a mutex and the quit state is atomic; the other
 * variables have no lock.
 */
#include "engine/platform/Platform.h"

#include <malloc.h>
#include <SDL_power.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <mutex>
#include <thread>

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace engine::platform {
namespace {

bool hasWindow = false;
std::vector<std::string> openedUrls;
std::mutex noticesMutex;
std::vector<std::string> notices;
int vibrations = 0;
std::atomic<bool> isQuitting = false;
std::atomic<int> exitCode = 0;
// Signal handlers call Quit, so it may only write to lock-free atomics.
static_assert(std::atomic<bool>::is_always_lock_free && std::atomic<int>::is_always_lock_free);

struct LanguageName {
  std::string_view code, name;
};
constexpr LanguageName kLanguages[] = {
    {"ar", "Arabic"},    {"de", "German"},    {"es", "Spanish"},    {"fr", "French"},    {"id", "Indonesian"},
    {"it", "Italian"},   {"ja", "Japanese"},  {"ko", "Korean"},     {"nb", "Norwegian"}, {"nl", "Dutch"},
    {"nn", "Norwegian"}, {"no", "Norwegian"}, {"pt", "Portuguese"}, {"ru", "Russian"},   {"sv", "Swedish"},
    {"th", "Thai"},      {"tr", "Turkish"},   {"zh", "Chinese"},  // Locale() tells which script
};

// Without a colon the whole text counts as the scheme, so "https" alone fails the size check. The
// cast keeps the bytes of non-ASCII letters from being negative and so counting as control
// characters.
bool MayOpen(std::string_view url) {
  const std::string scheme = ToLower(url.substr(0, url.find(':')));
  const bool isKnown = scheme == "http" || scheme == "https" || scheme == "mailto" || scheme == "market";
  return isKnown && url.size() > scheme.size() && std::ranges::none_of(url, [](char character) {
           return static_cast<unsigned char>(character) <= ' ' || character == '\x7F';
         });
}

// Starts another program. Returns false if it does not exist.
bool StartProgram(std::vector<std::string> words) {
  std::vector<char*> arguments;
  // The pointers lead into `words`, which is therefore a copy that must outlive the spawn call.
  // The list has to end with a null pointer.
  for (std::string& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  pid_t child = 0;
  if (posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0) return false;
  // Waiting for the child keeps it from staying behind as a zombie. A thread does it, so the
  // caller goes on at once and the program's exit code is dropped.
  std::thread([child] { waitpid(child, nullptr, 0); }).detach();
  return true;
}

// Whether a mail program is installed. If there is none, xdg-open does not report an error.
bool HasMailProgram() {
  FILE* const program = popen("xdg-mime query default x-scheme-handler/mailto", "r");
  if (!program) return false;
  const bool hasName = std::fgetc(program) != EOF;
  pclose(program);
  return hasName;
}

}  // namespace

std::string_view Language() {
  const std::string locale = Locale();
  // A view into `locale`, which must therefore stay a named variable. "de_AT" gives "de"; without
  // an underscore the whole name is the code.
  const std::string_view code = std::string_view(locale).substr(0, locale.find('_'));
  const LanguageName* found = Find(kLanguages, code, &LanguageName::code);
  return found ? found->name : "English";
}

std::string Locale() {
  // The first variable that is not empty decides, even if it is "C": the later ones are then not
  // consulted.
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(variable);
    if (!value || !*value) continue;
    const std::string_view locale = value;
    const std::string_view name = locale.substr(0, locale.find_first_of(".@"));
    return std::string(name == "C" || name == "POSIX" ? "" : name);
  }
  return {};
}

std::string Country() {
  const std::string locale = Locale();
  const std::size_t underscore = locale.rfind('_');
  // An underscore and two letters make 3: "zh_Hant_HK" has 10 characters and its last underscore
  // at 7, so the country is "HK". "zh_Hans" leaves 7 - 2 = 5, so it has none.
  const bool hasCountry = underscore != std::string::npos && locale.size() - underscore == 3;
  return hasCountry ? locale.substr(underscore + 1) : "";
}

Reachability GetReachability() { return Reachability::LocalNetwork; }

float BatteryLevel() {
  // Stays -1 if SDL knows no percentage, which gives the negative result -0.01.
  int percent = -1;
  SDL_GetPowerInfo(nullptr, &percent);
  return static_cast<float>(percent) / 100;
}

Memory GetMemory() {
  std::uint64_t total = 0, resident = 0;
  // Both numbers are in pages. The first is read only to get to the second.
  std::ifstream("/proc/self/statm") >> total >> resident;
  const struct mallinfo2 heap = mallinfo2();
  return {resident * static_cast<std::uint64_t>(sysconf(_SC_PAGESIZE)), heap.uordblks + heap.hblkhd};
}

bool OpenUrl(const std::string& url) {
  if (!MayOpen(url)) {
    log::Warning("cannot open {}: not a web address", url);
    return false;
  }
  const bool isMail = ToLower(url).starts_with("mailto:");
  // The order matters: without a window neither program runs, and the mail check comes before
  // xdg-open.
  if (hasWindow && ((isMail && !HasMailProgram()) || !StartProgram({"xdg-open", url}))) {
    log::Warning("no program can open {}", url);
    return false;
  }
  openedUrls.push_back(url);
  return true;
}
const std::vector<std::string>& OpenedUrls() { return openedUrls; }

void Notify(const std::string& text) {
  log::Info("notification for the player: {}", text);
  {
    const std::lock_guard lock(noticesMutex);
    notices.push_back(text);
  }
  // After "--", a text that begins with a dash is not taken for an option.
  if (hasWindow && !StartProgram({"notify-send", "--", text}))
    log::Warning("notify-send is missing, so the player sees no notification");
}
std::vector<std::string> Notices() {
  const std::lock_guard lock(noticesMutex);
  return notices;
}

void Vibrate() { ++vibrations; }
int Vibrations() { return vibrations; }

void Quit(int code) {
  // The code is stored before the flag, so a thread that sees the flag also sees the code. Quit(3)
  // followed by Quit(0) leaves 3.
  if (code != 0) exitCode = code;
  isQuitting = true;
}
bool IsQuitting() { return isQuitting; }
int ExitCode() { return exitCode; }

void BeginRun(bool withWindow) {
  hasWindow = withWindow;
  isQuitting = false;
  exitCode = 0;
  vibrations = 0;
  openedUrls.clear();
  const std::lock_guard lock(noticesMutex);
  notices.clear();
}

}  // namespace engine::platform
