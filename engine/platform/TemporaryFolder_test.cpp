#include "engine/platform/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

namespace engine {
namespace {

TEST(TemporaryFolder, TheNextOneClearsWhatNobodyUses) {
  const TemporaryFolder used;
  const std::string abandoned = used.Path() + "-killed";
  std::filesystem::create_directories(abandoned + "/data");
  std::ofstream(abandoned + "/data/preferences.json") << "{}";
  const TemporaryFolder next;
  // Another program that has come upon it first may still be at it.
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(30);
  while (std::filesystem::exists(abandoned) && std::chrono::steady_clock::now() < deadline) std::this_thread::yield();
  EXPECT_FALSE(std::filesystem::exists(abandoned));
  EXPECT_TRUE(std::filesystem::exists(used.Path()));
}

}  // namespace
}  // namespace engine
