#include "client/core/data/GzipStream.h"

#include <gtest/gtest.h>
#include <zlib.h>

namespace Hux {
namespace {

engine::Bytes Pack(std::string_view text) {
  z_stream packer{};
  deflateInit2(&packer, 6, Z_DEFLATED, MAX_WBITS + 16, 8, Z_DEFAULT_STRATEGY);
  engine::Bytes packed(text.size() + 100);
  packer.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
  packer.avail_in = static_cast<uInt>(text.size());
  packer.next_out = packed.data();
  packer.avail_out = static_cast<uInt>(packed.size());
  deflate(&packer, Z_FINISH);
  packed.resize(packer.total_out);
  deflateEnd(&packer);
  return packed;
}

TEST(GzipStream, ReadsOneMemberAfterAnother) {
  engine::MemoryStream packed;
  for (const char* text : {"{\"a\":1", "", ",\"b\":2}"}) packed.Write(Pack(text));
  packed.Write(engine::Bytes(3));
  GzipStream stream(packed);
  std::string text;
  engine::Bytes block(4);
  while (const std::size_t count = stream.Read(block)) text += engine::AsText({block.data(), count});
  EXPECT_EQ(text, "{\"a\":1,\"b\":2}");
}

}  // namespace
}  // namespace Hux
