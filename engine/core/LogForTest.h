#pragma once

#include <gtest/gtest.h>

#include <cstddef>
#include <exception>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/Log.h"

namespace engine {

// For tests: while this exists, the log is kept here instead of going to the console. If the test has failed when this
// is destroyed, the whole log is printed.
class LogForTest {
 public:
  LogForTest() = default;
  ~LogForTest() {
    log::SetConsoleOutput(wasOnConsole_);
    if (!testing::Test::HasFailure() && std::uncaught_exceptions() == 0) return;
    const std::lock_guard lock(mutex_);
    for (const log::Line& line : lines_) log::Print(line);
  }

  // Returns the lines that were logged since the last call, if they have at least this level.
  std::vector<std::string> Take(log::Level minLevel = log::Level::Log) {
    const std::lock_guard lock(mutex_);
    std::vector<std::string> texts;
    for (; taken_ < lines_.size(); ++taken_) {
      if (lines_[taken_].level >= minLevel) texts.push_back(lines_[taken_].text);
    }
    return texts;
  }
  // Like Take, but returns a single string, with a line break after each line.
  std::string TakeText(log::Level minLevel = log::Level::Log) {
    std::string text;
    for (const std::string& line : Take(minLevel)) text += line + "\n";
    return text;
  }

 private:
  const bool wasOnConsole_ = log::SetConsoleOutput(false);
  std::mutex mutex_;  // any thread may write to the log
  std::vector<log::Line> lines_;
  std::size_t taken_ = 0;
  const log::Subscription listening_ = log::Listen([this](const log::Line& line) {
    const std::lock_guard lock(mutex_);
    lines_.push_back(line);
  });
};

// While the subscription exists, each exception in the log fails the test, because it would end the game.
[[nodiscard]] inline log::Subscription ExpectNoExceptions() {
  return log::Listen([](const log::Line& line) { EXPECT_NE(line.level, log::Level::Exception) << line.text; });
}

}  // namespace engine
