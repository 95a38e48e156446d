#include "engine/core/CallStack.h"

#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/core/Stream.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

TEST(CallStack, LogShowsWhereExceptionWasThrown) {
  log::Line heard;
  const auto listening = log::Listen([&](const log::Line& line) { heard = line; });
  Guarded("a test", [] { World::Instance(); });
  EXPECT_THAT(heard.stack, testing::HasSubstr("at engine::World::Instance()\n"));
}

TEST(Log, WhatTheSystemRefusesIsAnOrdinaryError) {
  log::Line heard;
  const auto listening = log::Listen([&](const log::Line& line) { heard = line; });
  Guarded("a test", [] { ReadFile("/none"); });
  EXPECT_EQ(heard.level, log::Level::Error) << heard.text;
}

}  // namespace
}  // namespace engine
