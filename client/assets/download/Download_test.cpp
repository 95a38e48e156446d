/*
 * Tests the download functions from the high-level interface down to FetchFile, including the
 * cache and the disk space query. The tests start an operation, run the world until its callback
 * has set a result, and compare that with files and response counts. Most use the local file
 * server, whose query strings provoke failures; two define their own servers to control the exact
 * bytes of each response. Cache folder and disk space are shared by the whole process, so the
 * fixture resets both after each test.
 */
#include "client/assets/download/Download.h"

#include "client/assets/CoreDownload.h"
#include "client/assets/download/Cache.h"
#include "client/assets/download/DownloadTest.h"
#include "client/assets/download/DriveInfo.h"
#include "client/assets/download/FetchFile.h"
#include "engine/assets/AssetBundle.h"
#include "engine/scene/SceneObject.h"

namespace Hux {
namespace {

namespace fs = std::filesystem;
using testing::EndsWith;

struct DownloadsTest : DownloadTest {
  ~DownloadsTest() override {
    DriveInfo::SetSpaceForTest({});
    // Cached files would otherwise let a later test succeed without a download.
    fs::remove_all(Cache::CacheFolder());
  }

  // Returns the text of the downloaded file, or the error.
  template <class Key>
  std::string Save(const std::string& url, const Key& key) {
    // An empty string means "no answer yet", so this helper can't be used for empty files.
    std::string result;
    Download::Instance().SaveToFile(url, key, [&](std::string errorMessage, std::string file) {
      result = errorMessage.empty() ? Read(file.substr(7)) : "error: " + errorMessage;
    });
    EXPECT_TRUE(Until(world, [&] { return !result.empty(); }));
    return result;
  }
  // The different ending shows that the last bytes arrived and are in place after a resumed
  // download.
  const std::string text = std::string(200'000, 'a') + "end";
};

TEST_F(DownloadsTest, ResumesDownloadAfterLostConnection) {
  Serve("a.txt", text);
  EXPECT_EQ(Save(Url("a.txt?drop=2"), ""), text);
  // Two interrupted responses and the one that completed the file.
  EXPECT_EQ(server.ResponseCount(), 3);
  EXPECT_EQ(Download::Instance().GetDownloadProgress(Url("a.txt?drop=2")), 1);
  // The key is now the expected size, yet the same cached file is found, and the count of
  // responses stays at 3.
  EXPECT_EQ(Save(Url("a.txt?drop=2"), text.size()), text);  // from the cache
  EXPECT_EQ(server.ResponseCount(), 3);
  // Without ranges the server can't resume, so the download has to start over after each loss. The
  // text key gives the file its own name in the cache.
  EXPECT_EQ(Save(Url("a.txt?drop=2&ranges=no"), "by another name"), text);
  // A size of 0 accepts any cached file, while 5 doesn't match the 200,003 bytes of the text.
  EXPECT_TRUE(Download::IsInCache("by another name", 0));
  EXPECT_FALSE(Download::IsInCache("by another name", 5));
}

TEST_F(DownloadsTest, KeepsNoIncompleteFiles) {
  Serve("a.txt", text);
  // The last case can't resume, so repeated losses bring no progress beyond the first attempt, and
  // the download gives up.
  for (const std::string file : {"absent", "a.txt?length=short", "a.txt?length=long", "a.txt?drop=99&ranges=no"}) {
    EXPECT_THAT(Save(Url(file), static_cast<std::int64_t>(text.size())), testing::StartsWith("error: ")) << file;
  }
  EXPECT_TRUE(fs::is_empty(Cache::CacheFolder()));

  const std::string file = served.Path() + "/kept";
  engine::WriteFile(file, engine::AsBytes("old"));
  // The stalled response runs into the timeout of 50 ms until the attempts are used up. The old
  // file must survive this.
  EXPECT_ANY_THROW(
      FetchFile({.url = Url("a.txt?stall=yes&ranges=no"), .file = file, .timeout = std::chrono::milliseconds(50)}));
  EXPECT_EQ(Read(file), "old");
}

TEST_F(DownloadsTest, RequestsTheRestUntilComplete) {
  const standins::HttpServer interruptingServer(
      [](const standins::HttpRequest& request, standins::HttpResponse& answer) {
        const std::string_view text = "abcdefghi";
        const auto range = request.headers.find("range");  // "bytes=3-"
        if (range == request.headers.end()) {
          // Announces nine bytes but sends three, which counts as a lost connection. The ETag is
          // needed because FetchFile asks for a range only if it knows a version of the file.
          answer.Begin(200, text.size(), {{"ETag", "\"1\""}});
          return answer.Write(engine::AsBytes(text.substr(0, 3)));
        }
        // Reads a single digit, which is enough for the offsets 3 and 6 that occur here.
        const std::string start = range->second.substr(6, 1);
        // Claims to send everything up to byte 8 but sends three bytes, so the file grows from 3
        // to 6 to 9 bytes, and only the total after the slash tells that 6 is not the end.
        answer.Send(206, text.substr(std::stoul(start), 3), {{"Content-Range", "bytes " + start + "-8/9"}});
      });
  const std::string file = served.Path() + "/file";
  FetchFile({.url = interruptingServer.Url() + "/", .file = file});
  EXPECT_EQ(Read(file), "abcdefghi");
}

TEST_F(DownloadsTest, GivesUpOnInvalidResponses) {
  const std::string file = served.Path() + "/file";
  // Answers with a part although none was requested. This is an error and not a lost connection,
  // so there is no second attempt.
  const standins::HttpServer partialServer([](const auto&, standins::HttpResponse& answer) {
    answer.Send(206, "part", {{"Content-Range", "bytes 0-3/9"}});
  });
  EXPECT_ANY_THROW(FetchFile({.url = partialServer.Url() + "/", .file = file}));

  std::atomic<int> answers = 0;
  // Sends two of nine bytes, then one, then two again, so no attempt gets further than the first.
  const standins::HttpServer changingServer([&](const auto&, standins::HttpResponse& answer) {
    answer.Begin(200, 9);
    // The attempts reach 2, 1, 2, 1 and 2 bytes. Compared with the most bytes so far, the last
    // four bring no progress and end the download; compared with the previous attempt, every
    // second one would seem to.
    answer.Write(engine::AsBytes(++answers % 2 ? "ab" : "a"));
  });
  EXPECT_ANY_THROW(FetchFile({.url = changingServer.Url() + "/", .file = file}));
  EXPECT_FALSE(fs::exists(file));
}

TEST_F(DownloadsTest, DownloadsToGivenPath) {
  Serve("a.txt", text);
  const std::string file = served.Path() + "/copy";
  std::string result;
  for (const std::string name : {"a.txt", "absent"}) {
    // The event has the name of the URL. Subscribing before the download starts ensures that the
    // answer is not missed.
    Download::Instance().Events().Once<std::string, std::string>(
        Url(name), [&](std::string errorMessage, std::string fileUrl) { result = errorMessage + "|" + fileUrl; });
    Download::Instance().DownloadViaZentro(Url(name), file);
    EXPECT_TRUE(Until(world, [&] { return !result.empty(); }));
    // Empties the result, or the wait in the next round would end at once.
    EXPECT_EQ(std::exchange(result, ""), name == "absent" ? "ID_ZENTRO_CONTENT_FAILED|" : "|file://" + file);
    // In the second round this shows that the failed download left the earlier copy alone.
    EXPECT_EQ(Read(file), text);
  }
}

TEST_F(DownloadsTest, LoadsBundlesFromAllKindsOfUrls) {
  const std::string bundle(engine::AsText(engine::Zip({{"text/a.txt", "a"}})));
  Serve("ui.bundle", bundle);
  // This bundle is compressed and has extra bytes at its end, while the one in plain.apk is stored
  // as it is. Both have to load.
  Serve("packed.apk", engine::AsText(engine::Zip({{"assets/ui.bundle", bundle + std::string(5000, ' ')}})));
  Serve("plain.apk", engine::AsText(engine::Zip({{"assets/ui.bundle", bundle}}, /*compressed=*/false)));
  const std::string folder = "file://" + served.Path();
  // An absent file gives neither a bundle nor an error, whereas an unsupported form of URL gives
  // an error. A "jar:" URL may also point into a plain folder.
  const std::pair<std::string, std::string> cases[] = {
      {folder + "/ui.bundle", "1 asset"},
      {"jar:" + folder + "/plain.apk!/assets/ui.bundle", "1 asset"},
      {"jar:" + folder + "/packed.apk!/assets/ui.bundle", "1 asset"},
      {"jar:" + folder + "!/ui.bundle", "1 asset"},
      {Url("ui.bundle"), "1 asset"},
      {folder + "/absent", "nothing"},
      {"zip:" + folder + "/plain.apk!/assets/ui.bundle", "invalid zip entry"},
      {served.Path() + "/ui.bundle", "unknown url"},
  };
  for (const auto& [url, expected] : cases) {
    std::string result;
    Download::Instance().LoadUncompressedAssetBundle(url, [&](std::string errorMessage, engine::AssetBundle* loaded) {
      result = loaded                 ? std::to_string(loaded->AssetNames().size()) + " asset"
               : errorMessage.empty() ? "nothing"
                                      : errorMessage;
      // Unloads the bundle before the next case, since several cases load the same one.
      if (loaded) loaded->Unload(true);
    });
    EXPECT_TRUE(Until(world, [&] { return !result.empty(); }));
    EXPECT_EQ(result, expected) << url;
  }
}

TEST_F(DownloadsTest, NamesCachedFilesAfterUrl) {
  // The name consists of 40 hexadecimal digits and the extension, if the path in the URL has one.
  const auto name = [](const std::string& url) { return fs::path(Cache::GetCacheFile(url)).filename().string(); };
  EXPECT_EQ(name("http://host/a/b.png"), "E391BB7792902CF081ED4DF1C5DF2E30D0F756DF.png");
  // The query is part of the hashed text but not of the extension, so "?v=1.5" still gives ".png"
  // and not ".5".
  EXPECT_NE(name("http://host/b.png?v=1"), name("http://host/b.png?v=2"));
  EXPECT_THAT(name("http://host/b.png?v=1.5"), EndsWith(".png"));
  // Dots in the host or in a folder don't start an extension.
  EXPECT_EQ(name("http://host.com").size(), 40u);
  EXPECT_EQ(name("http://host/a.b/c").size(), 40u);
  EXPECT_THAT(name("Icons/star.png"), EndsWith(".png"));
}

TEST_F(DownloadsTest, CachesDownloadsIfThereIsSpace) {
  Serve("a.txt", "text");
  // Starts with the opposite of the first expected value, so the test notices if it is not set. It
  // is false after a download and true for a file from the cache.
  bool disposable = true;
  const auto load = [&](const std::string& url) {
    const Cache::Request request = Cache::LoadFromCacheOrDownload(url, disposable);
    EXPECT_TRUE(Until(world, [&] { return request->IsDone(); }));
    world.RunFrames(2);
    return request->IsOk() ? request->Text() : "error";
  };
  EXPECT_EQ(load(Url("a.txt")), "text");
  EXPECT_FALSE(disposable);
  EXPECT_EQ(load(Url("a.txt")), "text");
  EXPECT_TRUE(disposable);
  EXPECT_EQ(server.ResponseCount(), 1);
  EXPECT_EQ(load(Url("absent")), "error");
  EXPECT_FALSE(fs::exists(Cache::GetCacheFile(Url("absent"))));
  EXPECT_EQ(Cache::LoadFromCacheOrDownload(""), nullptr);
  EXPECT_EQ(Cache::LoadFromCacheOrDownload("no address"), nullptr);

  // The limit itself still allows caching; one byte less does not.
  DriveInfo::SetSpaceForTest(Cache::kMinDiskFree);
  EXPECT_TRUE(Cache::CanUseCache());
  DriveInfo::SetSpaceForTest(Cache::kMinDiskFree - 1);
  EXPECT_FALSE(Cache::CanUseCache());
  EXPECT_EQ(load(Url("a.txt")), "text");
  // The responses are the first download, the absent file, and a.txt again, because the cached
  // copy is not used when space is short.
  EXPECT_EQ(server.ResponseCount(), 3);
}

TEST_F(DownloadsTest, PrecacheReturnsUrlToLoadFrom) {
  Serve("a.txt", "text");
  for (const std::string name : {"a.txt", "absent"}) {
    std::string result;
    Cache::Precache(Url(name), [&](std::string url) { result = url; });
    EXPECT_TRUE(Until(world, [&] { return !result.empty(); }));
    // After a failure the caller gets the original URL back, so it has an address to load from in
    // either case.
    EXPECT_EQ(result, name == "absent" ? Url(name) : "file://" + Cache::GetCacheFile(Url(name)));
  }
}

TEST(DriveInfoTest, ReportsAvailableSpace) {
  // The missing folders are skipped, and the nearest existing one is measured.
  EXPECT_GT(DriveInfo::GetAvailableSpaceInBytes(fs::temp_directory_path() / "not/there/yet"), 0);
  EXPECT_EQ(DriveInfo::GetAvailableSpaceInBytes("nowhere"), 0);
  // This file system exists but has no space to offer.
  EXPECT_EQ(DriveInfo::GetAvailableSpaceInBytes("/proc"), 0);
}

}  // namespace
}  // namespace Hux
