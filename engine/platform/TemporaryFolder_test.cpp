#include "engine/platform/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Await.h"

namespace engine {
namespace {

TEST(TemporaryFolder, TheNextOneClearsWhatNobodyUses) {
  const TemporaryFolder used;
  const std::string abandoned = used.Path() + "-killed";
  std::filesystem::create_directories(abandoned + "/data");
  std::ofstream(abandoned + "/data/preferences.json") << "{}";
  const TemporaryFolder next;
  // Another program that has come upon it first may still be at it.
  EXPECT_TRUE(Await([&] { return !std::filesystem::exists(abandoned); }, [] {}));
  EXPECT_TRUE(std::filesystem::exists(used.Path()));
}

}  // namespace
}  // namespace engine
