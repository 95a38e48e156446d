/*
 * Writes three texts, one of them empty, as separate gzip members, and expects one joined text
 * from reads of at most four bytes.
 */
#include "client/core/data/GzipStream.h"

#include <gtest/gtest.h>

namespace Hux {
namespace {

TEST(GzipStream, ReadsSeveralMembers) {
  engine::MemoryStream compressed;
  for (const char* text : {"{\"a\":1", "", ",\"b\":2}"}) compressed.Write(CompressText(text));
  // Zero bytes after the last member must not add to the text.
  compressed.Write(engine::Bytes(3));
  GzipStream stream(compressed);
  std::string text;
  engine::Bytes block(4);
  while (const std::size_t count = stream.Read(block)) text += engine::AsText({block.data(), count});
  EXPECT_EQ(text, "{\"a\":1,\"b\":2}");
}

}  // namespace
}  // namespace Hux
