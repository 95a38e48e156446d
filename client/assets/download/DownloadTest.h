#pragma once

#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <thread>

#include "engine/assets/Zip.h"
#include "engine/core/Log.h"
#include "engine/core/NewFile.h"
#include "engine/platform/TemporaryFolder.h"
#include "engine/scene/World.h"
#include "standins/backend/FileServer.h"

namespace Hux {

// For tests: a folder that a server of this machine serves.
struct DownloadTest : testing::Test {
  DownloadTest() { engine::log::ToConsole(false); }
  ~DownloadTest() override { engine::log::ToConsole(true); }

  void Serve(const std::string& file, std::string_view text) {
    engine::WriteFile(served.Path() + "/" + file, engine::AsBytes(text));
  }
  std::string Url(const std::string& file) const { return server.Url() + "/" + file; }

  void RunUntil(const std::function<bool()>& isOver) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    while (!isOver() && std::chrono::steady_clock::now() < deadline) {
      world.RunFrame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(isOver()) << "it took too long";
  }

  static std::string Read(const std::filesystem::path& file) {
    return std::filesystem::exists(file) ? std::string(engine::AsText(engine::ReadFile(file))) : "(absent)";
  }

  engine::World world;
  const engine::TemporaryFolder served;
  standins::FileServer server{served.Path()};
};

}  // namespace Hux
