/*
 * Tests the pool with a small image file, real requests and simulated frames. Requests finish on
 * their own, but the pool notices this only in its update, so the tests run frames to move it on.
 * Callbacks write to a shared list, whose order and content show who was served and how.
 */
#include "client/assets/TexturePoolManager.h"

#include <gmock/gmock.h>

#include "engine/assets/ContentTest.h"

namespace Hux {
namespace {

using engine::Texture;
using testing::ElementsAre;
using testing::HasSubstr;

// The image is 4 x 2 pixels. Some tests ask for it in lower case and without the extension, to
// cover the lenient lookup.
struct TexturePoolTest : engine::ContentTest {
  TexturePoolTest() {
    const engine::Bytes png = EncodePng(engine::Picture(4, 2));
    Write("textures/Bundles/Hero.png", engine::AsText(png));
    pool = engine::SceneObject::Create("Pool")->Add<CoreTexturePoolManager>();
  }
  // Returns a callback that records the result of a request.
  TexturePoolManager::Callback Note(std::string who) {
    return [this, who = std::move(who)](Texture* texture) { received.push_back(texture ? who : who + " got nothing"); };
  }
  // Needs an existing entry. Waiting for the request is not enough: the frame afterwards lets
  // OnUpdate store the result and clear the flag.
  void WaitFor(const std::string& name) {
    while (pool->GetTextureInfo(name)->processing) {
      pool->GetTextureInfo(name)->webRequest->Wait();
      world.RunFrame();
    }
  }

  std::vector<std::string> received;
  TexturePoolManager* pool;
};

TEST_F(TexturePoolTest, LoadsEachTextureOnce) {
  pool->LoadTexture("bundles/hero", Note("first"));
  const auto request = pool->GetTextureInfo("bundles/hero")->webRequest;
  pool->LoadTexture("bundles/hero", Note("second"));
  EXPECT_EQ(pool->GetTextureInfo("bundles/hero")->webRequest, request);
  engine::SceneObject* owner = engine::SceneObject::Create("Owner");
  pool->LoadTexture("bundles/hero", owner, Note("one that is gone"));
  engine::DestroyNow(owner);
  WaitFor("bundles/hero");
  // Callbacks run from the latest to the first, and the one with the destroyed owner is silent.
  // Its reference still counts, which makes 4 after the third note.
  EXPECT_THAT(received, ElementsAre("second", "first"));
  pool->LoadTexture("bundles/hero", Note("third"));
  EXPECT_EQ(received.back(), "third") << "a texture that is already loaded must be delivered synchronously";
  EXPECT_EQ(pool->GetTextureInfo("bundles/hero")->refCount, 4);
  EXPECT_EQ(pool->GetTextureInfo("bundles/hero")->size(), 4 * 2 * 3) << "an opaque texture must use 3 bytes per pixel";
}

// Covers both ways to fail: a name without a URL fails inside LoadTexture, while an unreadable
// file fails once its request is done.
TEST_F(TexturePoolTest, FailedLoadsReturnNothing) {
  pool->LoadTexture("Bundles/Nobody", Note("first"));
  EXPECT_THAT(log.TakeText(), HasSubstr("Can't find texture=Bundles/Nobody"));
  pool->LoadTexture("file:///no/such/file.png", Note("second"));
  WaitFor("file:///no/such/file.png");
  EXPECT_THAT(received, ElementsAre("first got nothing", "second got nothing"));
}

TEST_F(TexturePoolTest, LoadAfterEvictionReportsMissingTexture) {
  pool->LoadTexture("Bundles/Hero", Note("first"));
  pool->ReleaseTexture("Bundles/Hero");
  // Drops the entry while its name is still listed as loading, and the first callback with it. The
  // next load then creates an entry without a request, which the following frame must not touch.
  pool->ForceEvict();
  const auto usualFindUrl =
      std::exchange(TexturePoolManager::findUrl, [](const std::string&) { return std::string(); });
  pool->LoadTexture("Bundles/Hero", Note("second"));
  // The function is static, so the replacement would otherwise affect later tests.
  TexturePoolManager::findUrl = usualFindUrl;
  world.RunFrame();
  EXPECT_THAT(received, ElementsAre("second got nothing"));
}

TEST_F(TexturePoolTest, EvictsUnusedTexturesAboveLimit) {
  std::vector<int> warnings, evictions;
  pool->OnTexturePoolMemoryWarning = [&](int, int unused) { warnings.push_back(unused); };
  pool->OnTexturePoolEviction = [&](int, int unused) { evictions.push_back(unused); };
  pool->LoadTexture("Bundles/Hero", nullptr);
  WaitFor("Bundles/Hero");
  constexpr int kMegabyte = 1 << 20;
  // Pretends that a tiny texture takes up 6 MiB, which avoids loading large images.
  pool->GetTextureInfo("Bundles/Hero")->SetTexture(Texture::White(), 6 * kMegabyte);
  const auto loadAnother = [&] {
    // A new frame is needed because the pool checks its memory once per frame. The missing texture
    // fails each time, so each request starts a load and with it a check.
    world.RunFrame();
    pool->LoadTexture("Bundles/Nobody", nullptr);
  };

  loadAnother();
  EXPECT_TRUE(warnings.empty()) << "a texture in use must not cause a memory warning";
  pool->ReleaseTexture("Bundles/Hero");
  loadAnother();
  EXPECT_THAT(warnings, ElementsAre(6 * kMegabyte));
  EXPECT_TRUE(pool->ExistsInPool("Bundles/Hero"));
  // Exactly the limit, to show that reaching it is enough.
  pool->GetTextureInfo("Bundles/Hero")->SetTexture(Texture::White(), 8 * kMegabyte);
  loadAnother();
  EXPECT_THAT(evictions, ElementsAre(8 * kMegabyte));
  EXPECT_FALSE(pool->ExistsInPool("Bundles/Hero"));
  // Only the missing texture is left, with three references, so this returns true without freeing
  // an entry.
  EXPECT_TRUE(pool->ForceEvict()) << "a forced eviction must succeed below the memory limit, too";
}

}  // namespace
}  // namespace Hux
