/*
 * Tests DownloadExtractor end to end: the fixture packs entries into a zip, a local server hands
 * it out, and the extractor unpacks it into a temporary folder. Download() starts a routine and
 * runs the world until the completion callback has filled the fixture's fields, which the tests
 * then compare with the files on disk and with the number of server responses. Query strings such
 * as "?drop=2" make the server misbehave and also make a distinct URL. This matters because a
 * successful result is remembered per process, so a later download of the same URL may not reach
 * the server.
 */
#include "client/assets/download/DownloadExtractor.h"

#include <zlib.h>

#include <fstream>
#include <random>

#include "client/assets/download/DownloadTest.h"
#include "client/assets/download/DriveInfo.h"
#include "client/core/runtime/Coroutines.h"

namespace Hux {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Error = DownloadExtractor::DownloadError;
using Descriptors = std::vector<DownloadExtractor::FileDescriptor>;
using Entries = std::vector<std::pair<std::string, std::string>>;

// The generator has its default seed, so the bytes are the same in each run, and a shorter text is
// the beginning of a longer one.
std::string Noise(std::size_t size) {  // random bytes can't be compressed
  std::mt19937 random;
  std::string text(size, ' ');
  for (char& byte : text) byte = static_cast<char>(random());
  return text;
}

struct DownloadExtractorTest : DownloadTest {
  // The reported disk space is global to the process, so a test that sets it would otherwise
  // affect the tests after it.
  ~DownloadExtractorTest() override { DriveInfo::SetSpaceForTest({}); }

  // Derives the descriptors from the plain contents, not from the archive, so damage in an archive
  // shows up as a mismatch.
  static Descriptors Expect(const Entries& entries) {
    Descriptors files;
    for (const auto& [name, text] : entries) {
      // Zip files use the same CRC-32 with the start value 0. It is unsigned, so it stays positive
      // as a 64-bit integer.
      const auto crc = crc32_z(0, reinterpret_cast<const Bytef*>(text.data()), text.size());
      files.push_back({name, static_cast<std::int64_t>(text.size()), static_cast<std::int64_t>(crc)});
    }
    return files;
  }

  // Prepares an extractor whose callbacks record their arguments in the fixture. They capture
  // `this`, so the fixture must outlive the calls.
  std::shared_ptr<DownloadExtractor> Make(const std::string& file, const Descriptors& files, int retries) {
    isOver = false;
    const auto extractor = std::make_shared<DownloadExtractor>(
        Url(file), 0, out.Path(), files, nullptr, nullptr,
        [this](std::string, std::string, float percent) { progress = percent; },
        [this](std::string text, Error error, bool success, std::vector<std::string> written, bool begun) {
          // Completion must be reported once per extractor. Make() resets the flag for the next
          // one.
          EXPECT_FALSE(isOver);
          isOver = true;
          errorMessage = text, result = error, isComplete = success, wasBegun = begun;
          names.clear();
          // Keeps the order of the report but drops the random temporary folder, so tests can
          // compare names such as "deep/b.bin".
          for (const fs::path path : written) names.push_back(path.lexically_relative(out.Path()));
        },
        retries);
    extractor->SetYieldingFactor(0);
    return extractor;
  }
  // Returns whether the extractor reports that all files are complete.
  bool Download(const std::string& file, const Descriptors& files, int retries = 0, ICRCBypassStore* store = nullptr) {
    const auto extractor = Make(file, files, retries);
    extractor->SetCRCBypassStore(store);
    Coroutines::Run(extractor->Start());
    // The callback has run when this returns, so the caller can read the recorded fields. They
    // keep their values until the next download completes.
    EXPECT_TRUE(Until(world, [this] { return isOver; }));
    return isComplete;
  }

  const engine::TemporaryFolder out;
  bool isOver = false, isComplete = false, wasBegun = false;
  std::string errorMessage;
  Error result{};
  std::vector<std::string> names;
  float progress = 0;
};

// The sizes of 5, 100,000 and 300,000 bytes and the order matter: tests refer to entries by index
// and compute the needed disk space from them.
const Entries kEntries = {{"a.txt", "first"}, {"deep/b.bin", Noise(100'000)}, {"c.bin", Noise(300'000)}};

TEST_F(DownloadExtractorTest, RetriesAfterLostConnection) {
  Serve("maps.zip", engine::AsText(engine::Zip(kEntries)));
  ASSERT_TRUE(Download("maps.zip?drop=2", Expect(kEntries), -1)) << errorMessage;
  // Two responses break off and the third one completes the archive.
  EXPECT_EQ(server.ResponseCount(), 3);
  EXPECT_THAT(names, ElementsAre("a.txt", "deep/b.bin", "c.bin"));
  EXPECT_TRUE(wasBegun && result == Error::None && errorMessage.empty());
  EXPECT_GT(progress, 0);
  for (const auto& [name, text] : kEntries) EXPECT_EQ(Read(out.Path() + "/" + name), text) << name;

  EXPECT_TRUE(Download("maps.zip?drop=2", Expect(kEntries)));  // the result is cached while the program runs
  EXPECT_TRUE(Download("maps.zip", Expect(kEntries)));         // the files are already complete
  EXPECT_FALSE(wasBegun);
  // The count has not changed, so neither of the last two downloads contacted the server.
  EXPECT_EQ(server.ResponseCount(), 3);
}

TEST_F(DownloadExtractorTest, ReplacesOnlyMissingOrDamagedFiles) {
  Serve("maps.zip", engine::AsText(engine::Zip(kEntries)));
  const std::string intact = out.Path() + "/a.txt";
  const std::string damaged = out.Path() + "/c.bin";
  engine::WriteFile(intact, engine::AsBytes("first"));
  // The damaged file has the expected size of 300,000 bytes, so only its checksum can reveal the
  // damage.
  engine::WriteFile(damaged, engine::AsBytes(std::string(300'000, 'x')));
  const auto written = fs::last_write_time(intact);
  EXPECT_TRUE(Download("maps.zip", Expect(kEntries))) << errorMessage;
  // An unchanged time shows that the intact file was not even rewritten with the same content.
  EXPECT_EQ(fs::last_write_time(intact), written);
  EXPECT_EQ(Read(damaged), kEntries[2].second);

  fs::remove(intact);  // the cached result is no longer valid
  EXPECT_TRUE(Download("maps.zip", Expect(kEntries))) << errorMessage;
  EXPECT_EQ(Read(intact), "first");
}

TEST_F(DownloadExtractorTest, RejectsIncompleteAndDamagedArchives) {
  // Without compression the archive holds the contents as they are, so changing one byte damages a
  // file but not the structure of the archive.
  const engine::Bytes good = engine::Zip(kEntries, /*compressed=*/false);
  engine::Bytes damaged = good;
  // The local header takes 30 bytes and the name "a.txt" 5, so the content starts at offset 35,
  // and offset 36 turns "first" into "fjrst".
  ++damaged[36];  // a byte of a.txt
  Serve("good.zip", engine::AsText(good));
  Serve("damaged.zip", engine::AsText(damaged));
  Serve("none.zip", "no archive");
  // Covers a wrong length, more lost connections than the two retries can outlast, a wrong
  // checksum, a file that is no archive, and a missing one.
  for (const std::string file : {"good.zip?length=short", "good.zip?drop=9", "damaged.zip", "none.zip", "absent.zip"}) {
    // Files from the previous round could satisfy the extractor without a download.
    for (const fs::path path : {"a.txt", "deep/b.bin", "c.bin"}) fs::remove(out.Path() / path);
    EXPECT_FALSE(Download(file, Expect(kEntries), 2)) << file;
    EXPECT_EQ(result, Error::ExceededMaxRetries) << file;
    EXPECT_THAT(errorMessage, HasSubstr("we've retried download: 2 times")) << file;
    EXPECT_FALSE(Download(file, Expect(kEntries))) << file;  // a later download must fail, too
  }
  Descriptors others = Expect(kEntries);
  // Here the archive is good but the expectation is not: flipping one bit gives a checksum that
  // a.txt can't have.
  others[0].Crc ^= 1;
  EXPECT_FALSE(Download("good.zip", others, -1));
  others = Expect(kEntries);
  // The archive has no such entry, and the error must name it.
  others.push_back({"d.txt", 1, 1});
  EXPECT_FALSE(Download("good.zip", others, -1));
  EXPECT_THAT(errorMessage, HasSubstr("d.txt"));
}

TEST_F(DownloadExtractorTest, WritesNothingOutsideItsFolder) {
  const std::string outside = served.Path() + "/outside";
  // Three entries lead out of the folder: by a relative path, by an absolute one, and through a
  // subfolder. "a/../../evil" amounts to "../evil", so one check below covers both.
  Serve("bad.zip",
        engine::AsText(engine::Zip({{"../evil", "x"}, {outside, "x"}, {"a/../../evil", "x"}, {"good", "y"}})));
  EXPECT_TRUE(Download("bad.zip", Expect({{"good", "y"}}))) << errorMessage;
  EXPECT_THAT(names, ElementsAre("good"));
  EXPECT_FALSE(fs::exists(fs::path(out.Path()).parent_path() / "evil") || fs::exists(outside));
  // Such an entry is refused even if the caller asks for it by name. The added "?" makes this a
  // new URL for the same archive.
  EXPECT_FALSE(Download("bad.zip?", Expect({{"../evil", "x"}})));
}

TEST_F(DownloadExtractorTest, RequiresFreeDiskSpace) {
  Serve("maps.zip", engine::AsText(engine::Zip(kEntries)));
  // One MiB of reserve plus the sizes of all files: 1,048,576 + 5 + 100,000 + 300,000 = 1,448,581,
  // the number in the message below.
  const std::int64_t needed = (1 << 20) + 5 + 100'000 + 300'000;
  DriveInfo::SetSpaceForTest(needed - 1);
  EXPECT_FALSE(Download("maps.zip", Expect(kEntries)));
  EXPECT_EQ(result, Error::InsufficientSpace);
  EXPECT_EQ(errorMessage, "DownloadExtractor does not have sufficient disk space (1448581) to write to:" + out.Path());
  // The space is checked before the first request.
  EXPECT_EQ(server.ResponseCount(), 0);
  // Exactly the needed space passes the check, so the next failure comes from writing.
  DriveInfo::SetSpaceForTest(needed);

  engine::WriteFile(out.Path() + "/a.txt", engine::AsBytes("old"));
  // Simulates a drive that becomes full during the download.
  fs::create_symlink("/dev/full", out.Path() + "/a.txt.part");
  EXPECT_FALSE(Download("maps.zip", Expect(kEntries), -1));
  EXPECT_EQ(result, Error::InsufficientSpace);
  EXPECT_EQ(Read(out.Path() + "/a.txt"), "old");
  EXPECT_TRUE(Download("maps.zip", Expect(kEntries))) << errorMessage;
}

TEST_F(DownloadExtractorTest, TrustsVerifiedChecksums) {
  struct Store : ICRCBypassStore {
    bool GetCRC(const std::string& path, std::int64_t& crc) override {
      // 7 is not the real checksum of "12345", so a match can come only from the store.
      crc = 7;
      return path == "a";
    }
    void SetCRC(const std::string&, std::int64_t) override {}
  } store;
  engine::WriteFile(out.Path() + "/a", engine::AsBytes("12345"));
  // Nothing is served under "none", so success means that no download was needed. With 8 as the
  // expected checksum the file counts as damaged, and the download fails.
  EXPECT_TRUE(Download("none", {{"a", 5, 7}}, 0, &store));
  EXPECT_FALSE(Download("none", {{"a", 5, 8}}, 0, &store));
  EXPECT_TRUE(Download("none", {}));
  EXPECT_THAT(names, IsEmpty());
}

// The second number in statm is the resident memory in pages, counted here as 4096 bytes each. The
// result is 0 if the file can't be read.
std::size_t ResidentBytes() {
  std::size_t all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return resident * 4096;
}

TEST_F(DownloadExtractorTest, NeedsLittleMemoryForLargeArchives) {
  // 40 MiB is well above the 24 MiB allowed below, so holding the whole file in memory would fail
  // the test.
  const Entries large = {{"stored", std::string(40 << 20, 'x')}};
  Serve("stored.zip", engine::AsText(engine::Zip(large, /*compressed=*/false)));
  Serve("packed.zip", engine::AsText(engine::Zip({{"packed", large[0].second}})));
  for (const std::string name : {"stored", "packed"}) {
    Descriptors files = Expect(large);
    // Both archives contain the same text, so size and checksum stay valid and only the name
    // differs.
    files[0].FilePath = name;
    const std::size_t before = ResidentBytes();
    ASSERT_TRUE(Download(name + ".zip", files)) << errorMessage;
    EXPECT_LT(ResidentBytes(), before + (24 << 20)) << name;  // some room for sanitizers, which release memory late
  }
}

TEST_F(DownloadExtractorTest, StoppingRoutineCancelsDownload) {
  Serve("maps.zip", engine::AsText(engine::Zip(kEntries)));
  // Two URLs occupy both download threads. If stopping a routine left its thread stalled, the last
  // download would find no free one.
  for (const std::string file : {"maps.zip?stall=yes", "maps.zip?stall=yes&"}) {  // stalls each download thread
    const int before = server.ResponseCount();
    const auto routine = Coroutines::Run(Make(file, Expect(kEntries), -1)->Start());
    // Waits until the request has reached the server, so that the stop hits a running download.
    EXPECT_TRUE(Until(world, [&] { return server.ResponseCount() > before; }));
    Coroutines::Stop(routine);
  }
  EXPECT_TRUE(Download("maps.zip", Expect(kEntries))) << errorMessage;
}

TEST_F(DownloadExtractorTest, ReleasesCallbacksOnMainThread) {
  Serve("maps.zip", engine::AsText(engine::Zip(kEntries)));
  const auto captured = std::make_shared<int>();
  // Doesn't use Make(), because the completion callback itself has to own `captured`.
  const auto extractor = std::make_shared<DownloadExtractor>(
      Url("maps.zip?stall=yes"), 0, out.Path(), Expect(kEntries), nullptr, nullptr, nullptr,
      [captured](std::string, Error, bool, std::vector<std::string>, bool) {}, -1);
  const auto routine = Coroutines::Run(extractor->Start());
  EXPECT_TRUE(Until(world, [&] { return server.ResponseCount() > 0; }));
  Coroutines::Stop(routine);
  world.RunFrame();
  // The local `extractor` is still alive, so the count drops to 1 only if stopping makes the
  // extractor let go of its callbacks.
  EXPECT_EQ(captured.use_count(), 1);  // even if the download thread still holds the extractor
}

TEST(DownloadExtractorDigestTest, WritesPairsOfDigits) {
  engine::MemoryStream empty;
  // A zero-width space separates the pairs. The escape takes exactly four digits, so the "1" after
  // it is already part of the digest.
  EXPECT_THAT(DownloadExtractor::ComputeMd5Hash(empty), testing::StartsWith("d4\u200b1d\u200b8c"));
}

}  // namespace
}  // namespace Hux
