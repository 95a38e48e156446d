/*
 * Follows a downloaded picture from a zip file on a test server to a pixel in a render texture.
 * DownloadExtractor unpacks the zip into a temporary folder, that folder becomes the first search
 * path, and LoadPack then loads the pack named in it. Only after this is the picture requested
 * from the texture pool by its path. The stages depend on each other's results, so the test runs
 * the world until one has ended before it starts the next.
 */
#include <zlib.h>

#include "client/assets/Assets.h"
#include "client/assets/download/DownloadExtractor.h"
#include "client/assets/download/DownloadTest.h"
#include "client/assets/TexturePoolManager.h"
#include "client/assets/TextureUtils.h"
#include "client/assets/vfs/FileDriver.h"
#include "client/assets/vfs/Manager.h"
#include "engine/render/Blit.h"
#include "engine/render/Device.h"

namespace Hux {
namespace {

struct AddedContentTest : DownloadTest {
  // A timeout is recorded as a failure, but does not end the test.
  void Finish(const Coroutines::RoutineHandle& routine) {
    EXPECT_TRUE(Until(world, [&] { return !routine.IsRunning(); }));
  }
  const std::unique_ptr<engine::render::Device> device = engine::render::Device::CreateOffscreen();
  const engine::TemporaryFolder folder;
};

TEST_F(AddedContentTest, IsShownAfterDownloadOverBadConnection) {
  engine::Picture hero(16, 16);
  // A single colour makes the check at the end independent of flipping or filtering in the blit.
  std::ranges::fill(hero.pixels, engine::Pixel(200, 100, 50));
  const std::vector<std::pair<std::string, std::string>> files = {
      {"toc.txt", R"({ "files": ["Season/Hero.png"] })"},
      {"Season/Hero.png", std::string(engine::AsText(engine::EncodePng(hero)))}};
  Serve("season.zip", engine::AsText(engine::Zip(files)));

  // Size and CRC describe the unpacked contents, not the zip entries.
  std::vector<DownloadExtractor::FileDescriptor> expected;
  for (const auto& [name, text] : files) {
    const auto crc = crc32_z(0, reinterpret_cast<const Bytef*>(text.data()), text.size());
    expected.push_back({name, static_cast<std::int64_t>(text.size()), static_cast<std::int64_t>(crc)});
  }
  // Stays false if the callback reports a failure or is not called at all.
  bool isComplete = false;
  const auto extractor = std::make_shared<DownloadExtractor>(
      Url("season.zip?drop=2"), 0, folder.Path(), expected, nullptr, nullptr, nullptr,
      [&](std::string, DownloadExtractor::DownloadError, bool success, auto, bool) { isComplete = success; }, 5);
  Finish(Coroutines::Run(extractor->Start()));
  ASSERT_TRUE(isComplete);
  EXPECT_EQ(server.ResponseCount(), 3);

  auto* plainFiles = FileSystem::Manager::Instance().GetDriver<FileSystem::FileDriver>();
  plainFiles->AddSearchPath(folder.Path(), FileSystem::SearchOrder::First);
  Finish(Assets::LoadPack("Season", ""));

  auto* pool = engine::SceneObject::Create("Pool")->Add<CoreTexturePoolManager>();
  engine::Ref<engine::Texture> shownTexture;
  pool->LoadTexture("season/hero", [&](engine::Texture* texture) { shownTexture = texture; });
  EXPECT_TRUE(Until(world, [&] { return static_cast<bool>(shownTexture); }));
  auto* screen = engine::MakeAsset<engine::RenderTexture>(16, 16);
  engine::render::Blit(shownTexture.Get(), screen);
  EXPECT_EQ(engine::DecodePicture(TextureUtils::ToPNG(*screen)).At(8, 8), engine::Pixel(200, 100, 50));
}

}  // namespace
}  // namespace Hux
