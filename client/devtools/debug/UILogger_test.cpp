/*
 * Checks that UILogger ignores messages without a buffer, drops the oldest text when full and
 * refuses an entry larger than the buffer.
 */
#include "client/devtools/debug/UILogger.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace {

TEST(UILogger, DropsTheOldestText) {
  engine::World world;
  auto& logger = *engine::SceneObject::Create("Log")->Add<UILogger>();
  logger.Log("logged before there is a buffer");
  logger.logBuffer.emplace();
  logger.Append(std::string(10, 'a') + std::string(5980, 'b'));
  // 5990 + 20 is 10 over the default 6000, exactly the ten letters a.
  logger.Append(std::string(20, 'c'));
  EXPECT_EQ(logger.logBuffer->text, std::string(5980, 'b') + std::string(20, 'c'));
  logger.Append(std::string(6001, 'd'));
  EXPECT_EQ(logger.logBuffer->text.back(), 'c') << "a text longer than the whole log must be dropped";
}

}  // namespace
