#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// What the operating system knows about the player and does for the game.
namespace engine::platform {

std::string_view Language();  // such as "German"; "English" if the system's language is not supported
std::string Locale();         // "de_DE", or empty
std::string Country();        // "DE", or empty

enum class Reachability { None, MobileData, LocalNetwork };
Reachability GetReachability();

float BatteryLevel();  // 0 to 1; negative if there is none, or if it is unknown

struct Memory {
  std::uint64_t used = 0;       // by this process, in bytes
  std::uint64_t allocated = 0;  // the part allocated by its code
};
Memory GetMemory();

// Opens a web page, a mail address or a store page in the system's program for it. Returns false if `url` is something
// else, or if there is no such program. OpenedUrls lists what was opened. Without a window, URLs are only listed.
bool OpenUrl(const std::string& url);
const std::vector<std::string>& OpenedUrls();

// Shows a desktop notification, for a player who is away, and adds it to Notices. Without a window, it is only added
// there. Any thread may call it.
void Notify(const std::string& text);
std::vector<std::string> Notices();

void Vibrate();  // only counts the calls: desktops cannot vibrate
int Vibrations();

// Ends the game after the current frame. Any thread or signal handler may call it. The exit code is 0 unless a call
// sets another one.
void Quit(int exitCode = 0);
bool IsQuitting();
int ExitCode();

// For the frame loop: begins a new run, with or without a window.
void BeginRun(bool hasWindow);

}  // namespace engine::platform
