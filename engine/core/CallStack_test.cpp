/*
 * Checks what Guarded logs when the function it runs throws, by keeping the last line that a
 * listener received.
 */
#include "engine/core/CallStack.h"

#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/core/Stream.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

TEST(CallStack, LogShowsWhereExceptionWasThrown) {
  log::Line lastLine;
  const auto listening = log::Listen([&](const log::Line& line) { lastLine = line; });
  Guarded("a test", [] { World::Instance(); });
  // The line break after the name makes sure that the line ends there, without an offset or other
  // text.
  EXPECT_THAT(lastLine.stack, testing::HasSubstr("at engine::World::Instance()\n"));
}

TEST(Log, SystemErrorsAreLoggedAsOrdinaryErrors) {
  log::Line lastLine;
  const auto listening = log::Listen([&](const log::Line& line) { lastLine = line; });
  Guarded("a test", [] { ReadFile("/none"); });
  EXPECT_EQ(lastLine.level, log::Level::Error) << lastLine.text;
}

}  // namespace
}  // namespace engine
