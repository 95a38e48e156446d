#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/assets/Resources.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/LogForTest.h"
#include "engine/platform/Directories.h"
#include "engine/platform/TemporaryFolder.h"
#include "engine/scene/World.h"

namespace engine {

// Gives a test its own content folder.
struct OwnContentForTest {
  OwnContentForTest() {
    directories::SetPackageData(content.Path());
    resources::Reload();
  }
  ~OwnContentForTest() {
    resources::Reload();
    directories::SetPackageData(packageData);
  }

  // Write all files before the first load, or call resources::Reload afterwards.
  void Write(const std::string& file, std::string_view text) {
    WriteFile(std::filesystem::path(content.Path()) / file, AsBytes(text));
  }

  const std::string packageData = directories::PackageData();
  const TemporaryFolder content;
};

struct ContentTest : testing::Test, OwnContentForTest {
  LogForTest log;
  World world;
};

}  // namespace engine
