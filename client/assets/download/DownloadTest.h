/*
 * Provides the fixture that the download tests derive from: tests put files into a temporary
 * folder and fetch them by URL from a server that runs as long as the test.
 */
#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/assets/Zip.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Await.h"
#include "engine/core/LogForTest.h"
#include "engine/platform/TemporaryFolder.h"
#include "engine/scene/World.h"
#include "standins/backend/FileServer.h"

namespace Hux {

// For tests: a local server with the files of a folder.
struct DownloadTest : testing::Test {
  void Serve(const std::string& file, std::string_view text) {
    engine::WriteFile(served.Path() + "/" + file, engine::AsBytes(text));
  }
  std::string Url(const std::string& file) const { return server.Url() + "/" + file; }

  // The placeholder for a missing file makes a comparison fail with a readable message instead of
  // an exception.
  static std::string Read(const std::filesystem::path& file) {
    return std::filesystem::exists(file) ? std::string(engine::AsText(engine::ReadFile(file))) : "(absent)";
  }

  engine::LogForTest log;
  engine::World world;
  // Must be declared before the server, which needs its path and has to be destroyed first.
  const engine::TemporaryFolder served;
  standins::FileServer server{served.Path()};
};

}  // namespace Hux
