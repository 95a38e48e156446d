/*
 * Gives widget tests a texture pool that reads small generated images from a temporary folder.
 * AddTexture writes a file and registers its name, the replaced `findUrl` leads the pool to it,
 * and Settle waits until the requests are done.
 */
#pragma once

#include <algorithm>
#include <filesystem>
#include <functional>
#include <set>
#include <string>

#include "client/assets/TexturePoolManager.h"
#include "engine/core/AtomicFile.h"
#include "engine/platform/TemporaryFolder.h"
#include "toolkit/core/WidgetTest.h"

namespace Hux {

// Fixture for widgets whose textures come from the pool. Each texture has a single color.
struct PictureTest : toolkit::WidgetTest {
  PictureTest() {
    pool = engine::SceneObject::Create("Pool")->Add<CoreTexturePoolManager>();
    TexturePoolManager::findUrl = [this](const std::string& name) {
      return names.contains(name) ? "file://" + PathOf(name) : std::string();
    };
  }
  // The replacement captures this fixture, so it must not outlive it.
  ~PictureTest() override { TexturePoolManager::findUrl = usualUrl; }

  void AddTexture(const std::string& name, const engine::Pixel& color) {
    names.insert(name);
    engine::Picture picture(4, 4);
    std::ranges::fill(picture.pixels, color);
    engine::WriteFile(PathOf(name), EncodePng(picture));
  }
  std::string PathOf(const std::string& name) const {
    // Keeps only the last part of the name: ui/red.png is stored as red.png, so names in one test
    // need different last parts.
    return folder.Path() + "/" + std::filesystem::path(name).filename().string();
  }
  int UsesOf(const std::string& name) const {
    const auto* info = pool->GetTextureInfo(name);
    return info ? info->refCount : 0;
  }
  // Runs frames until all textures have loaded.
  void Settle() {
    game.RunFrames(1);
    for (const std::string& name : names) {
      const auto* info = pool->GetTextureInfo(name);
      if (info && info->webRequest) info->webRequest->Wait();
    }
    game.RunFrames(2);
  }

  const engine::Pixel kNothing{0, 0, 0}, kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255}, kWhite{255, 255, 255};
  const engine::TemporaryFolder folder;
  // Initialized before the constructor body runs, so it holds the function from before the
  // replacement.
  const std::function<std::string(const std::string&)> usualUrl = TexturePoolManager::findUrl;
  std::set<std::string> names;
  TexturePoolManager* pool;
};

}  // namespace Hux
