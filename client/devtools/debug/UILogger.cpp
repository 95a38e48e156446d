/*
 * Keeps recent log messages with their call stacks and shows them over the running game. LogTool
 * creates a UILogger with a buffer and then listens to the engine's log. Messages from the main
 * thread go straight to Log, which adds the stack; those from other threads wait in
 * fromOtherThreads until OnUpdate appends them. Draw reads the same buffer.
 */
#include "client/devtools/debug/UILogger.h"

#include <fmt/format.h>
#include <imgui/imgui.h>

#include <mutex>
#include <utility>
#include <vector>

#include "client/core/data/StringBuilderPool.h"
#include "client/devtools/OpenOrClose.h"
#include "engine/core/CallStack.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"
#include "engine/core/Time.h"
#include "engine/gui/DevMenu.h"
#include "engine/gui/DevTool.h"

using engine::DevGui;

REGISTER_CLASS(UILogger, engine::Component);

void UILogger::Log(const std::string& message) {
  // Without a buffer, the call stack is not even gathered.
  if (logBuffer) Append(message + "\n" + GetCallStack() + "\n");
}

// Needs a buffer; Log checks for one, other callers must make sure themselves.
void UILogger::Append(const std::string& entry) {
  auto& [text, capacity] = *logBuffer;
  if (entry.size() > capacity) return engine::log::Error("Log too big!");
  const std::size_t length = text.size() + entry.size();
  // Cuts just enough from the front: with a capacity of 100, a text of 90 and an entry of 30, the
  // first 20 characters go. The cut may fall in the middle of a line.
  if (length > capacity) text.erase(0, length - capacity);
  text += entry;
  lastUpdateFrame = engine::time::FrameNumber();
}

// Goes back from `end` by one character or, if that is a closing bracket, to its opening bracket.
static std::size_t StepBackOverBrackets(std::string_view text, std::size_t end, std::string_view opening,
                                        std::string_view closing) {
  int depth = 0;
  while (end > 0) {
    const char character = text[--end];
    depth += closing.find(character) != closing.npos;
    depth -= opening.find(character) != opening.npos;
    // An ordinary character leaves the depth at 0 and ends the loop at once. For "Foo<int>" the
    // depth is 1 from the ">" back to the "<", and the result is 3.
    if (depth <= 0) break;
  }
  return end;
}

// Splits "Hux::Store::Set(int) const" into "Hux::Store" and "Set".
static std::pair<std::string_view, std::string_view> Split(std::string_view function) {
  const std::size_t closingBracket = function.rfind(')');
  if (closingBracket != function.npos)
    function = function.substr(0, StepBackOverBrackets(function, closingBracket + 1, "(", ")"));
  for (std::size_t at = function.size(); at > 1;) {
    // Skipping brackets whole keeps a "::" inside them from splitting the name: "Store::Get<A::B>"
    // gives "Store" and "Get<A::B>".
    at = StepBackOverBrackets(function, at, "(<", ")>");
    if (function[at] == ':' && function[at - 1] == ':') return {function.substr(0, at - 1), function.substr(at + 1)};
  }
  return {"", function};
}

std::string UILogger::GetCallStack() {
  // Skips the logging functions at the top of the stack, so it depends on how many calls lie
  // between the message and this function.
  constexpr int kOwnFrames = 3;
  std::string text = Hux::StringBuilderPool::Acquire();
  const std::string stack = engine::CallStack();
  int depth = 0;
  for (std::string_view line : engine::Split(stack, '\n')) {
    if (depth++ < kOwnFrames) continue;
    // The minimum matters for lines shorter than the prefix, as removing more than a view holds is
    // undefined.
    line.remove_prefix(std::min(line.size(), std::string_view("  at ").size()));
    const auto [type, name] = Split(line);
    text += fmt::format("({}) {}\n", type, name);
  }
  return Hux::StringBuilderPool::ReleaseAndReturn(std::move(text));
}

// ---- The log over the running game

namespace {

struct LogTool : engine::DevTool {
  engine::log::Subscription listening;
  std::mutex mutex;
  std::vector<std::string> fromOtherThreads;  // messages to append in the next update
  bool showsCalls = false;

  void OnCreate() override {
    constexpr std::size_t kSize = 100'000;
    // The buffer must exist before listening starts, because Append and Draw use it unchecked.
    Owner().Add<UILogger>()->logBuffer.emplace(UILogger::Buffer{.text = {}, .maxCapacity = kSize});
    listening = engine::log::Listen([this](const engine::log::Line& line) {
      if (engine::IsMainThread()) return UILogger::Instance->Log(line.text);
      const std::lock_guard lock(mutex);
      fromOtherThreads.push_back(line.text);
    });
  }
  // The listener captures this, so it must not outlive the tool.
  void OnDestroy() override { listening = {}; }
  void OnUpdate() override {
    std::vector<std::string> lines;
    {
      const std::lock_guard lock(mutex);
      // Swapping keeps the lock short: other threads need not wait while the lines are appended.
      lines.swap(fromOtherThreads);
    }
    // Added without a call stack, which would show this update instead of the message's origin.
    for (const std::string& line : lines) UILogger::Instance->Append(line + "\n\n");
  }
  void Draw() override {
    const DevGui::Panel panel("Log", {16, 330});
    DevGui::Toggle("With calls", showsCalls);
    ImGui::BeginChild("Lines", {900, 240});
    for (const std::string_view line : engine::Split(UILogger::Instance->logBuffer->text, '\n')) {
      // Lines of a call stack start with a bracket, as GetCallStack writes them.
      if (!line.empty() && (showsCalls || !line.starts_with('('))) DevGui::Text(std::string(line));
    }
    // Follows new messages, unless the user has scrolled up.
    if (ImGui::GetScrollY() >= ImGui::GetScrollMaxY() - 1) ImGui::SetScrollHereY(1);
    ImGui::EndChild();
  }
};
const engine::DevMenu logTool("Show/Log", OpenOrClose<LogTool>);

}  // namespace
