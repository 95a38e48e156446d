/*
 * Tests both ways of getting files out of a package: Zip, with real archives and a folder, and
 * JarExtractor, with a fake device and on a worker thread. The fixture writes numbered packages
 * and runs frames until the extraction calls back, recording the copy's path and the number of
 * frames. Tests use these to tell a reused copy from a new one. The device test counts extractions
 * instead.
 */
#include "client/assets/download/Zip.h"

#include <fstream>

#include "client/assets/download/DownloadTest.h"
#include "client/assets/download/JarExtractor.h"
#include "client/core/runtime/DeviceBridge.h"
#include "engine/platform/Directories.h"

namespace Hux {
namespace {

namespace fs = std::filesystem;

struct ZipTest : DownloadTest {
  // Creates a package with a new name each time, because archives stay open.
  std::string Package(const std::vector<std::pair<std::string, std::string>>& entries, bool compressed = true) {
    // The counter starts again in each test, because every test has its own fixture. Tests rely on
    // this when they name "1.apk" or "2.apk" directly.
    const std::string file = std::to_string(++packages) + ".apk";
    Serve(file, engine::AsText(engine::Zip(entries, compressed)));
    return "jar:file://" + served.Path() + "/" + file + "!/";
  }
  // Returns the text of the copy, or the error.
  std::string Extract(const std::string& url) {
    // A separate flag is needed because an empty result is also what a correctly extracted empty
    // file gives.
    bool isOver = false;
    std::string result;
    Zip::Extract(url, [&](std::string errorMessage, std::string file) {
      isOver = true;
      copy = file.empty() ? "" : file.substr(7);
      result = file.empty() ? "error: " + errorMessage : Read(copy);
    });
    // The limit turns a callback that never comes into a failed comparison instead of an endless
    // loop. `frames` stays 0 if the callback already ran inside Zip::Extract.
    for (frames = 0; !isOver && frames < 100; ++frames) world.RunFrame();
    return result;
  }
  int packages = 0, frames = 0;
  std::string copy;
};

// The two files named "a.txt" lie in different folders of one package, so their copies must have
// different paths.
TEST_F(ZipTest, ReusesCopyWhileItsHashMatches) {
  const std::string url = Package({{"assets/a.txt", "text"}, {"a.txt", "other"}, {"empty", ""}});
  EXPECT_EQ(Extract(url + "assets/a.txt"), "text");
  EXPECT_EQ(frames, 1);
  const std::string first = copy;
  EXPECT_EQ(Read(first + ".hash"), "999008199");
  EXPECT_EQ(Extract(url + "a.txt"), "other");
  EXPECT_NE(copy, first);
  EXPECT_EQ(Extract(url + "empty"), "");

  // Changes the copy but not its hash file. Getting "TEXT" back after 0 frames shows that the
  // content isn't compared again.
  engine::WriteFile(first, engine::AsBytes("TEXT"));
  EXPECT_EQ(Extract(url + "assets/a.txt"), "TEXT");  // an existing copy is trusted
  EXPECT_EQ(frames, 0);
  // A hash file that doesn't match makes the copy outdated, so the original text returns.
  engine::WriteFile(first + ".hash", engine::AsBytes("nonsense"));
  EXPECT_EQ(Extract(url + "assets/a.txt"), "text");
  // The hash file still matches here, but a missing copy must be extracted anyway.
  fs::remove(first);
  EXPECT_EQ(Extract(url + "assets/a.txt"), "text");
  std::string address;
  fs::remove(first);
  EXPECT_TRUE(Zip::ExtractSync(url + "assets/a.txt", address));
  EXPECT_EQ(address, "file://" + first);
  EXPECT_EQ(Read(first), "text");
}

// A small file takes one frame, as the test above shows; 3,000,000 bytes must take three.
TEST_F(ZipTest, SpreadsLargeEntriesOverFrames) {
  const std::string large(3'000'000, 'x');
  EXPECT_EQ(Extract(Package({{"large", large}}) + "large"), large);
  EXPECT_EQ(frames, 3);
}

TEST_F(ZipTest, ReportsInvalidUrlsAndDamagedEntries) {
  const std::string url = Package({{"a", "text"}}, /*compressed=*/false);
  // In turn: an unknown entry, a second "!", no "jar:" (its 4 characters are cut off), "zip" in
  // place of "jar", a missing package and an empty URL.
  for (const std::string& wrong : {url + "b", url + "a!", url.substr(4) + "a", "zip" + url.substr(3) + "a",
                                   std::string("jar:file:///none!/a"), std::string()}) {
    EXPECT_EQ(Extract(wrong), "error: invalid zip entry") << wrong;
    std::string address;
    EXPECT_FALSE(Zip::ExtractSync(wrong, address));
    EXPECT_EQ(Zip::GeUncompressedFileOffset(wrong, address), -1);
  }
  engine::Bytes damaged = engine::Zip({{"a", "text"}}, /*compressed=*/false);
  // A ZIP entry's local header has 30 bytes, followed by the name, here 1 byte. Without extra
  // fields the data starts at 31, so this changes the "e" of "text", and the content no longer
  // fits its checksum.
  ++damaged[32];
  Serve("damaged.apk", engine::AsText(damaged));
  EXPECT_THAT(Extract("jar:file://" + served.Path() + "/damaged.apk!/a"), testing::StartsWith("error: a: "));
}

TEST_F(ZipTest, FindsFilesReadableWithoutExtraction) {
  std::string archive;
  // 99 equal letters are stored compressed, so they can't be read in place. The next package is
  // uncompressed and, as the second one, is named "2.apk".
  EXPECT_EQ(Zip::GeUncompressedFileOffset(Package({{"a", std::string(99, 'a')}}) + "a", archive), -1);
  EXPECT_GE(Zip::GeUncompressedFileOffset(Package({{"a", "a"}}, false) + "a", archive), 0);
  EXPECT_EQ(archive, served.Path() + "/2.apk");

  Serve("assets/cinematic", "plain");  // a package that is a folder
  const std::string url = "jar:file://" + served.Path() + "!/assets/cinematic";
  EXPECT_EQ(Extract(url), "plain");
  // The path is that of the original file: nothing was copied to the cache.
  EXPECT_EQ(copy, served.Path() + "/assets/cinematic");
  EXPECT_GE(Zip::GeUncompressedFileOffset(url, archive), 0);
}

// Stands in for a device whose packages are read through its API. It writes the output only on
// completion, and refuses to start if the output is named "locked".
struct Device : DeviceBridge {
  struct Extraction : JarExtraction {
    explicit Extraction(std::string output) : output(std::move(output)) {}
    bool StartExtractFromJar() override { return output != "locked"; }
    // Adds up the requested bytes and reports the end once the sum exceeds 100,000, so the number
    // of steps depends on the slice size that the caller asks for.
    bool StepExtractFromJar(int bytes) override { return (copied += bytes) > 100'000; }
    void CompleteExtractFromJar() override { engine::WriteFile(output, engine::AsBytes("copied")); }
    std::string output;
    int copied = 0;
  };
  bool HasPackages() override { return true; }
  std::unique_ptr<JarExtraction> ExtractFromJar(const std::string&, const std::string&,
                                                const std::string& output) override {
    ++extractions;
    return std::make_unique<Extraction>(output);
  }
  int extractions = 0;
};

TEST_F(ZipTest, CopiesThroughTheDevice) {
  const auto load = [&](const std::string& output, int hash) {
    // Stays -1 if there is no callback within the three frames, which differs from both false (0)
    // and true (1).
    int result = -1;
    Coroutines::Run(JarExtractor::SyncLoadFromJar("p.apk", "assets/device.bin", output, hash,
                                                  [&](bool isThere) { result = isThere; }));
    world.RunFrames(3);
    return result;
  };
  const std::string output = served.Path() + "/device.bin";
  EXPECT_EQ(load(output, -5), false);  // this device has no packages
  auto device = std::make_unique<Device>();
  // Remains valid after the move below, which hands over the pointer and leaves the object in
  // place.
  const int& extractions = device->extractions;
  DeviceBridge::Install(std::move(device));
  EXPECT_EQ(load("locked", -5), false);
  EXPECT_EQ(load(output, -5), true);
  EXPECT_EQ(Read(JarExtractor::GetOutFilename("device.bin.hash")), "-5");
  EXPECT_EQ(load(output, -5), true);
  // The refused start and the first copy make two. Loading again with the same hash adds none.
  EXPECT_EQ(extractions, 2);
  EXPECT_EQ(load(output, 6), true);
  EXPECT_EQ(extractions, 3);
  // Stopped before it can finish, this is the fourth extraction. The next load asks for 6, the
  // hash of the last complete copy, and must still make a fifth, so starting a copy has to
  // invalidate the old hash.
  Coroutines::Stop(Coroutines::Run(JarExtractor::SyncLoadFromJar("p.apk", "assets/device.bin", output, 7, {})));
  EXPECT_EQ(load(output, 6), true);  // after an interrupted copy, the file must be copied again
  EXPECT_EQ(extractions, 5);
  // Replaces the fake so that later tests don't meet it. `extractions` refers into the fake and
  // must not be read after this.
  DeviceBridge::Install(std::make_unique<DeviceBridge>());
}

TEST_F(ZipTest, CopiesOnlyRequestedBundles) {
  const auto extract = [&](const std::string& package) {
    // Atomic because the worker thread sets it. The lambda must not return before the callback has
    // run, since the callback refers to this local variable.
    std::atomic<int> result = -1;
    JarExtractor::ExtractAssetBundles(package, {{"ui", 5}, {"absent", 6}},
                                      [&](bool isComplete) { result = isComplete; });
    EXPECT_TRUE(Until(world, [&] { return result >= 0; }));
    return result == 1;
  };
  // Only the first entry is both listed and a bundle: "map" isn't listed, and the last entry lacks
  // the extension. The listed "absent" is in no package, yet the result is true; a missing package
  // gives false.
  Package({{"x/ui.assetbundle", "ui"}, {"x/map.assetbundle", "map"}, {"ui", "no"}});
  EXPECT_TRUE(extract(served.Path() + "/1.apk"));
  const std::string copied = JarExtractor::GetOutFilename("ui.assetbundle");
  EXPECT_EQ(Read(copied), "ui");
  EXPECT_EQ(Read(copied + ".hash"), "5");
  EXPECT_FALSE(fs::exists(JarExtractor::GetOutFilename("map.assetbundle")));
  EXPECT_FALSE(extract("/none"));
}

}  // namespace
}  // namespace Hux
