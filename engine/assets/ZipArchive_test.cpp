/*
 * Checks ZipArchive against archives built by Zip: first that memory and a range within a file
 * give the same entries, then that damage is not returned as data. Both tests go through TextOf,
 * which reads a whole entry.
 */
#include "engine/assets/ZipArchive.h"

#include <gmock/gmock.h>

#include <fstream>

#include "engine/assets/Zip.h"
#include "engine/core/RecordReader.h"
#include "engine/platform/TemporaryFolder.h"

namespace engine {
namespace {

std::string TextOf(const ZipArchive& archive, const std::string& name) {
  const Bytes bytes = archive.Read(name);
  return std::string(AsText(bytes));
}

// At 100,003 bytes it outgrows Read's first buffer of 16,384, and the different ending shows a
// lost or shifted tail.
const std::string kLongText = std::string(100'000, 'a') + "end";

TEST(ZipArchive, ReadsFromMemoryAndFromWithinAFile) {
  const TemporaryFolder folder;
  const std::string file = folder.Path() + "/many.wad";
  for (const bool compressed : {true, false}) {
    const Bytes bytes = Zip({{"a/long.txt", kLongText}, {"b.txt", ""}}, compressed);
    // The first archive begins at offset 6, after "before". The second one follows it to check
    // that its entry is not listed.
    std::ofstream(file) << "before" << AsText(bytes) << AsText(Zip({{"other", "x"}}));
    const ZipArchive inMemory(bytes, "memory"), inFile(file, 6);
    for (const ZipArchive* archive : {&inMemory, &inFile}) {
      EXPECT_THAT(archive->List(), testing::ElementsAre("a/long.txt", "b.txt"));
      EXPECT_EQ(TextOf(*archive, "a/long.txt"), kLongText);
      EXPECT_EQ(TextOf(*archive, "b.txt"), "");
      EXPECT_EQ(archive->Find("a/long.txt")->size, kLongText.size());
      EXPECT_EQ(archive->Find("a/long.txt")->isStored, !compressed);
      EXPECT_THROW(archive->Read("A/long.txt"), std::runtime_error);
    }
  }
  // Offset 7 is one byte into the first record, so no known kind is found there.
  EXPECT_THROW(ZipArchive(file, 7), RecordError);
  EXPECT_THROW(ZipArchive(folder.Path() + "/none"), RecordError);
}

// Corrupts each byte of the archive in turn: the archive must throw a RecordError, or return the right text.
TEST(ZipArchive, CorruptArchivesNeverReturnWrongData) {
  const Bytes original = Zip({{"a.txt", "some text, some text, some text"}});
  int read = 0;
  for (std::size_t i = 0; i < original.size(); ++i) {
    Bytes bytes = original;
    bytes[i] ^= 0xFF;
    try {
      const ZipArchive archive(bytes, "broken");
      if (!archive.Find("a.txt")) continue;
      EXPECT_EQ(TextOf(archive, "a.txt"), "some text, some text, some text") << i;
      ++read;
    } catch (const RecordError&) {
    }
  }
  // Rejecting every copy would pass the loop, so at least one must still be readable.
  EXPECT_GT(read, 0);
}

}  // namespace
}  // namespace engine
