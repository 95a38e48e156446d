#include "engine/platform/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Await.h"

namespace engine {
namespace {

TEST(TemporaryFolder, NewFolderDeletesAbandonedOnes) {
  const TemporaryFolder used;
  const std::string abandoned = used.Path() + "-killed";
  std::filesystem::create_directories(abandoned + "/data");
  std::ofstream(abandoned + "/data/preferences.json") << "{}";
  const TemporaryFolder next;
  // Another program may have found it first and still be deleting it.
  EXPECT_TRUE(Await([&] { return !std::filesystem::exists(abandoned); }, [] {}));
  EXPECT_TRUE(std::filesystem::exists(used.Path()));
}

}  // namespace
}  // namespace engine
