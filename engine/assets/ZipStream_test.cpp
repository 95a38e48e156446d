/*
 * Feeds archives to ZipStream in tiny pieces and turns what comes out into one string that the
 * tests compare. Contents lists entries as "name=text;", puts BROKEN where reading an entry
 * throws, and ends with END, or with CUT once Next throws. Changed damages single bytes at offsets
 * of the zip format's local header: the checksum is at 14, the compressed size at 18, the size at
 * 22 and the name at 30.
 */
#include "engine/assets/ZipStream.h"

#include <gmock/gmock.h>
#include <zlib.h>

#include "engine/assets/Zip.h"

namespace engine {
namespace {

struct SlowStream : MemoryStream {  // returns few bytes at a time, like a slow connection
  using MemoryStream::MemoryStream;
  // With 7 bytes per call, even an entry's 30-byte header takes at least five reads, so a reader
  // must not expect a full buffer from one call.
  std::size_t Read(std::span<std::uint8_t> into) override {
    return MemoryStream::Read(into.first(std::min<std::size_t>(into.size(), 7)));
  }
};

std::string ReadEntry(ZipStream& zip) {
  std::string text;
  std::uint8_t part[5];
  while (const std::size_t count = zip.Read(part)) text += AsText({part, count});
  return text;
}

// Lists the entries of an archive, and how it ends.
std::string Contents(Bytes archive) {
  SlowStream source(std::move(archive));
  ZipStream zip(source);
  std::string contents;
  try {
    while (const ZipStream::Entry* entry = zip.Next()) {
      // The name goes in before the data is read, and text collected before an exception is lost,
      // so a damaged entry gives exactly "a=BROKEN;".
      contents += entry->name + "=";
      try {
        contents += ReadEntry(zip) + ";";
      } catch (const std::exception&) {
        contents += "BROKEN;";
      }
    }
    return contents + "END";
  } catch (const std::exception&) {
    return contents + "CUT";
  }
}

// The addition wraps, so 255 subtracts 1: the size 3000 is 0x0BB8, and its low byte B8 becomes B9
// (3001) or B7 (2999).
Bytes Changed(Bytes archive, std::size_t at, std::uint8_t by = 1) {
  archive[at] = static_cast<std::uint8_t>(archive[at] + by);
  return archive;
}

const std::string kLong(3000, 'x');

TEST(ZipStreamTest, ReadsEntriesInTheirOrder) {
  for (const bool compressed : {true, false}) {
    EXPECT_EQ(Contents(Zip({{"a", kLong}, {"b/c", ""}, {"d", "dd"}}, compressed)), "a=" + kLong + ";b/c=;d=dd;END");
  }
  // The 30-byte header and the one-letter name put the first data byte at 31. Stored text stays
  // readable after such a change, so it takes the checksum to notice it.
  EXPECT_EQ(Contents(Changed(Zip({{"a", "text"}, {"b", "b"}}, /*compressed=*/false), 31)),
            "a=BROKEN;b=b;END");  // damages a's data
}

TEST(ZipStreamTest, SkipsUnreadEntries) {
  SlowStream source(Zip({{"a", kLong}, {"b", kLong}, {"c", "cc"}}));
  ZipStream zip(source);
  zip.Next();
  std::uint8_t byte;
  // Leaves a partly read, so the next call has 2999 bytes to skip, and the one after it all of b.
  zip.Read({&byte, 1});
  zip.Next();
  ASSERT_EQ(zip.Next()->name, "c");
  EXPECT_EQ(zip.Next(), nullptr);
  EXPECT_EQ(zip.Next(), nullptr);
}

TEST(ZipStreamTest, ChecksSizesAndChecksums) {
  const Bytes good = Zip({{"a", kLong}, {"b", "b"}});
  for (const std::size_t at : {14, 22}) {  // the checksum, the size
    EXPECT_THAT(Contents(Changed(good, at)), testing::HasSubstr("BROKEN;b=b;END"));
    EXPECT_THAT(Contents(Changed(good, at, 255)), testing::HasSubstr("BROKEN;b=b;END"));
  }
  // Only a's failure is expected, as a wrong compressed size also shifts where b seems to begin.
  EXPECT_THAT(Contents(Changed(good, 18)), testing::HasSubstr("BROKEN;"));  // the compressed size
  EXPECT_THAT(Contents(Changed(good, 18, 255)), testing::HasSubstr("BROKEN;"));
}

TEST(ZipStreamTest, DetectsTruncatedArchives) {
  const Bytes good = Zip({{"a", kLong}, {"b", "bb"}});
  const std::size_t directory = std::string(AsText(good)).find("PK\1\2");
  // Up to directory + 3 bytes, the directory's four-byte signature is incomplete, so the archive
  // counts as cut even if all entries are intact.
  for (std::size_t length = 0; length < directory + 4; ++length) {
    EXPECT_TRUE(Contents({good.begin(), good.begin() + static_cast<std::ptrdiff_t>(length)}).ends_with("CUT"))
        << length;
  }
  EXPECT_EQ(Contents({'n', 'o', ' ', 'z', 'i', 'p'}), "CUT");
}

// An archive that was written in one pass: the size and checksum follow the data.
TEST(ZipStreamTest, ReadsSizesAfterTheData) {
  Bytes compressed(100);
  // Negative window bits give raw deflate data without zlib's own header, as zip entries hold it.
  z_stream deflater{};
  deflateInit2(&deflater, 9, Z_DEFLATED, -MAX_WBITS, 9, Z_DEFAULT_STRATEGY);
  deflater.next_in = reinterpret_cast<Bytef*>(const_cast<char*>("hello"));
  deflater.avail_in = 5;
  deflater.next_out = compressed.data();
  deflater.avail_out = 100;
  deflate(&deflater, Z_FINISH);
  compressed.resize(deflater.total_out);
  deflateEnd(&deflater);

  Bytes archive;
  const auto put = [&](std::uint64_t value, int bytes) {
    for (; bytes-- > 0; value >>= 8) archive.push_back(static_cast<std::uint8_t>(value));
  };
  for (const std::uint32_t wrong : {0, 1}) {
    archive.clear();
    for (const char name : {'a', 'b'}) {
      // Flag 8 announces the sizes after the data, so their 12 bytes here stay zero.
      put(0x04034b50, 4), put(20, 2), put(8, 2), put(8, 2), put(0, 4), put(0, 12), put(1, 2), put(0, 2), put(name, 1);
      archive.insert(archive.end(), compressed.begin(), compressed.end());
      if (name == 'a') put(0x08074b50, 4);  // this mark is optional
      put(crc32(0, reinterpret_cast<const Bytef*>("hello"), 5) + wrong, 4), put(compressed.size(), 4), put(5, 4);
    }
    put(0x02014b50, 4);
    EXPECT_EQ(Contents(archive), wrong ? "a=BROKEN;b=BROKEN;END" : "a=hello;b=hello;END");
  }
}

}  // namespace
}  // namespace engine
