#include "client/core/data/GzipStream.h"

#include <gtest/gtest.h>

namespace Hux {
namespace {

TEST(GzipStream, ReadsSeveralMembers) {
  engine::MemoryStream packed;
  for (const char* text : {"{\"a\":1", "", ",\"b\":2}"}) packed.Write(CompressText(text));
  packed.Write(engine::Bytes(3));
  GzipStream stream(packed);
  std::string text;
  engine::Bytes block(4);
  while (const std::size_t count = stream.Read(block)) text += engine::AsText({block.data(), count});
  EXPECT_EQ(text, "{\"a\":1,\"b\":2}");
}

}  // namespace
}  // namespace Hux
