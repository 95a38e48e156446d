#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What the operating system knows of the player and does for the game.
namespace engine::platform {

std::string_view Language();  // "German"; "English" too when the system's is none of those that games speak
std::string Locale();         // "de_DE", or empty
std::string Country();        // "DE", or empty

enum class Reachability { None, MobileData, LocalNetwork };
Reachability GetReachability();

float BatteryLevel();  // 0 to 1; negative when there is none, or nobody can tell

struct Memory {
  std::uint64_t used = 0;       // by this process, in bytes
  std::uint64_t allocated = 0;  // by its code, of that
};
Memory GetMemory();

// Hands a web page, a mail address or a store page to the program that shows such. False when it is none of these, or
// there is no such program; `isRefused` becomes true a moment later when that one finds nothing to show it with. What
// was opened is also listed; without a window it is only listed.
bool OpenUrl(const std::string& url, const std::shared_ptr<std::atomic<bool>>& isRefused = {});
const std::vector<std::string>& OpenedUrls();

// Tells the player something while he is away, by the desktop's own notes. Without a window it is only listed. Any thread.
void Notify(const std::string& text);
std::vector<std::string> Notices();

void Vibrate();  // one pulse, on devices that can
int Vibrations();

// Ends the game when the current frame is complete. Any thread may call it, and a signal handler. The exit code is 0
// unless somebody gives another one.
void Quit(int exitCode = 0);
bool IsQuitting();
int ExitCode();

// The frame loop's side: a new run begins, in a window or without.
void Begin(bool hasWindow);

}  // namespace engine::platform
