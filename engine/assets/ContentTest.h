#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/core/NewFile.h"
#include "engine/platform/Directories.h"
#include "engine/platform/TemporaryFolder.h"
#include "engine/scene/World.h"

namespace engine {

// Gives a test its own content folder, and records the log.
struct OwnContent {
  OwnContent() {
    log::ToConsole(false);
    directories::SetPackageData(content.Path());
    resources::Reload();
  }
  ~OwnContent() {
    resources::Reload();
    directories::SetPackageData(packageData);
    log::ToConsole(true);
  }

  // Write all files before the first load, or call resources::Reload afterwards.
  void Write(const std::string& file, std::string_view text) {
    WriteFile(std::filesystem::path(content.Path()) / file, AsBytes(text));
  }
  std::string TakeLog() { return std::exchange(logged, {}); }

  const std::string packageData = directories::PackageData();
  const TemporaryFolder content;
  std::string logged;  // each line ends with a line break
  log::Subscription listening = log::Listen([this](const log::Line& line) { logged += line.text + "\n"; });
};

struct ContentTest : testing::Test, OwnContent {
  World world;
};

}  // namespace engine
