/*
 * Tests the image cache against a test server, following the counts, the widget's texture and the
 * callbacks through loading, sharing, unloading and failure. Callbacks append to `results`, and
 * WaitFor runs the world until enough have arrived.
 */
#include "client/ui/widgets/ImageUtils.h"

#include "client/assets/download/Cache.h"
#include "client/assets/download/DownloadTest.h"
#include "engine/scene/SceneObject.h"

namespace {

struct WebImagesTest : Hux::DownloadTest {
  WebImagesTest() { Serve("art.png", engine::AsText(EncodePng(engine::Picture(4, 2)))); }
  // The map is static and the files are on disk, so both would otherwise carry over into the next
  // test.
  ~WebImagesTest() override {
    ImageUtils::CleanCache();
    std::filesystem::remove_all(Hux::Cache::CacheFolder());
  }

  // Returns a callback that records the width of the image, such as "4", or "none" after a failure.
  ImageUtils::Loaded Note() {
    return [this](bool isShown, engine::Texture* texture) {
      results.push_back(isShown ? std::to_string(texture->Width()) : "none");
    };
  }
  // `answers` is the total since the test began, not the number of new callbacks.
  void WaitFor(std::size_t answers) {
    EXPECT_TRUE(Until(world, [&] { return results.size() >= answers; }));
  }
  static int Users(const std::string& key) {
    const auto& cache = ImageUtils::GetTextureRefCacheForDebugOnly();
    // An image that was never loaded and one that was fully unloaded both give 0.
    return cache.contains(key) ? cache.at(key).refCount : 0;
  }

  std::vector<std::string> results;
  ImageUtils::Widget widget = engine::SceneObject::Create("Card")->Add<toolkit::TextureWidget>();
};

TEST_F(WebImagesTest, AreLoadedOnceAndKeptWhileInUse) {
  ImageUtils::LoadCachedImageFromURL("art", Url("art.png"), widget, Note());
  WaitFor(1);
  const engine::Ref<engine::Texture> texture = widget->MainTexture();
  ASSERT_TRUE(texture);

  const int answers = server.ResponseCount();
  // The handle is empty because no download was needed.
  EXPECT_FALSE(ImageUtils::LoadCachedImageFromURL("art", Url("art.png"), nullptr, Note()));
  EXPECT_EQ(results, (std::vector<std::string>{"4", "4"})) << "loading an image again must call back immediately";
  EXPECT_EQ(server.ResponseCount(), answers);
  EXPECT_EQ(Users("art"), 2);

  // Lowers the count from 2 to 1. Without a widget nothing is cleared, so the picture stays on
  // screen.
  ImageUtils::Unload("art", nullptr);
  EXPECT_EQ(widget->MainTexture(), texture.Get());
  ImageUtils::Unload("art", widget);
  ImageUtils::Unload("art", widget);  // does nothing, because the image is unloaded already
  world.RunFrame();
  EXPECT_EQ(widget->MainTexture(), nullptr);
  EXPECT_FALSE(texture);
}

TEST_F(WebImagesTest, SimultaneousLoadsAreCountedSeparately) {
  // Two URLs: with one, both loads would be notified of the first download while the second is still writing.
  ImageUtils::LoadCachedImageFromURL("art", Url("art.png?first"), widget, Note());
  ImageUtils::LoadCachedImageFromURL("art", Url("art.png?second"), nullptr, Note());
  WaitFor(2);
  // Both loads count although they share one texture, so this goes from 2 to 1 and the texture
  // must survive.
  ImageUtils::Unload("art", nullptr);  // undoes one of the two loads
  world.RunFrame();
  EXPECT_TRUE(widget->MainTexture());
  EXPECT_EQ(Users("art"), 1);
}

TEST_F(WebImagesTest, InvalidFilesAreDownloadedAgain) {
  // The download itself succeeds here, but the content is not an image, so the failure comes from
  // decoding and the saved file is deleted.
  Serve("broken.png", "<?xml version='1.0'?><Error>not yet</Error>");
  ImageUtils::LoadCachedImageFromURL(Url("broken.png"), widget, Note());
  ImageUtils::LoadCachedImageFromURL(Url("absent.png"), widget, Note());
  // An empty URL fails at once, without a download.
  ImageUtils::LoadCachedImageFromURL("", widget, Note());
  WaitFor(3);
  EXPECT_EQ(results, (std::vector<std::string>{"none", "none", "none"}));
  EXPECT_TRUE(ImageUtils::GetTextureRefCacheForDebugOnly().empty());

  Serve("broken.png", engine::AsText(EncodePng(engine::Picture(3, 3))));
  // Gives the new image only if the broken file is gone from the device.
  ImageUtils::LoadCachedImageFromURL(Url("broken.png"), widget, Note());
  WaitFor(4);
  EXPECT_EQ(results.back(), "3");
  EXPECT_EQ(Users(Url("broken.png")), 1);
}

}  // namespace
