/*
 * Tests Buffer's number formats, text, bounds, shared views and signatures. Many checks rely on
 * the single cursor: they write, move back with Reset or take a view, and then read.
 */
#include "client/core/data/Buffer.h"

#include <gmock/gmock.h>

#include "client/core/data/Encoding.h"
#include "client/core/data/Hmac.h"

namespace Hux {
namespace {

using engine::AsBytes;

// Returns the exception's message, or an empty text if nothing was thrown, so one comparison
// checks both.
std::string Thrown(const std::function<void()>& call) {
  try {
    call();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "";
}

TEST(Buffer, WritesAndReadsBothByteOrders) {
  // Exactly the size of the nine numbers: 4 + 4 + 2 + 4 + 8 + 8 + 8 + 4 + 4.
  Buffer buffer(46);
  buffer.WriteInt32LE(1);
  buffer.WriteInt32BE(1);
  buffer.WriteInt16BE(-2);
  buffer.WriteFloatLE(1);
  buffer.WriteDoubleBE(1);
  buffer.WriteUInt64LE(0x0102030405060708);
  buffer.WriteInt64BE(-2);
  EXPECT_EQ(buffer.ToHexString(), "0100000000000001FFFE0000803F3FF00000000000000807060504030201FFFFFFFFFFFFFFFE");
  buffer.WriteFloatBE(-0.5f);
  buffer.WriteUInt32LE(~0u);
  EXPECT_EQ(buffer.Length(), buffer.Capacity());

  buffer.Reset();
  EXPECT_EQ(buffer.ReadInt32LE(), 1);
  EXPECT_EQ(buffer.ReadInt32BE(), 1);
  // Written as big-endian -2, the bytes FF FE read in the other order are 0xFEFF, which is -257.
  EXPECT_EQ(buffer.ReadInt16LE(), -257);
  EXPECT_EQ(buffer.ReadFloatLE(), 1);
  EXPECT_EQ(buffer.ReadDoubleBE(), 1);
  EXPECT_EQ(buffer.ReadUInt64LE(), 0x0102030405060708u);
  EXPECT_EQ(buffer.ReadInt64BE(), -2);
  EXPECT_EQ(buffer.ReadFloatBE(), -0.5f);
  EXPECT_EQ(buffer.ReadUInt32BE(), ~0u);
}

TEST(Buffer, ReadsTextUpToAZeroOrTheEnd) {
  Buffer buffer(8);
  buffer.WriteString("abc");
  buffer.WriteString("é");
  buffer.Reset();
  EXPECT_EQ(buffer.ReadString(), "abc");
  EXPECT_EQ(buffer.Length(), 4u);
  EXPECT_EQ(buffer.ReadString(), "é");
  EXPECT_THROW(buffer.WriteString({"a\0b", 3}), std::invalid_argument);

  // Ends just before the terminator of "abc", so the text is ended by the view instead.
  Buffer open = buffer.Slice(0, 3, /*setLength=*/false);
  EXPECT_EQ(open.ReadString(), "abc");
  // One past the capacity of 3, as if a terminator had been read. From there, text reads as empty
  // but a byte throws.
  EXPECT_EQ(open.Length(), 4u);
  EXPECT_EQ(open.ReadString(), "");
  EXPECT_THROW(open.ReadByte(), std::out_of_range);
}

TEST(Buffer, ThrowsOutsideItsView) {
  Buffer storage(12);
  // Covers bytes 2 to 5 of `storage`.
  Buffer buffer = storage.Slice(2, 6, /*setLength=*/false);
  buffer.WriteInt16LE(1);
  EXPECT_EQ(Thrown([&] { buffer.WriteInt32LE(1); }), "WriteBytes buffer overflow length: 2 count:4 capacity4");
  // The length is still 2, since the failed write before it did not move the cursor.
  EXPECT_EQ(Thrown([&] { buffer.ReadInt32LE(); }), "ReadBytes buffer underun length: 2 count:4 capacity4");
  EXPECT_EQ(buffer.ToString(), "[Buffer: Length=2, Capacity=4, Offset=2]");
  // Two of the three bytes fit. The third throws after moving the cursor to 5, so even an empty
  // slice up to the cursor fails below.
  EXPECT_EQ(Thrown([&] { buffer.WriteBuffer(Buffer(engine::Bytes(3, 7), true)); }), "Buffer Overflow");
  EXPECT_EQ(buffer[3], 7);
  EXPECT_EQ(buffer.Length(), 5u);
  EXPECT_THROW(buffer.Slice(), std::out_of_range);
  EXPECT_THROW(buffer.ReadBytes(~std::size_t{0}), std::out_of_range);
  // The first byte after the view is untouched.
  EXPECT_EQ(storage[6], 0);
}

TEST(Buffer, ViewsShareItsBytes) {
  Buffer buffer(10);
  buffer.WriteBytes(AsBytes("hello"));
  Buffer rest = buffer.Remaining();
  EXPECT_EQ(rest.Capacity(), 5u);
  rest.WriteByte('!');
  EXPECT_EQ(buffer[5], '!');
  // The cursor is at 0, though the view holds the five written bytes.
  EXPECT_EQ(buffer.Clone().Length(), 0u);
  EXPECT_EQ(buffer.Slice(1).ToHexString(), "656C6C6F");
  // Takes the whole view of 10 bytes, not just the five before the cursor.
  EXPECT_EQ(Encoding::GetString(buffer), std::string("hello!\0\0\0\0", 10));
}

TEST(Buffer, VerifiesItsSignature) {
  Hmac hmac = Hmac::Sha1(AsBytes("key"));
  // Room for 10 bytes of text and the 20 of a SHA-1 signature.
  Buffer written(30);
  written.WriteBytes(AsBytes("0123456789"));
  written.Sign(hmac);
  const auto sentBytes = written.ToArraySegment(false);
  Buffer received(engine::Bytes(sentBytes.begin(), sentBytes.end()), /*setLength=*/true);
  received[3] ^= 1;
  EXPECT_FALSE(received.Verify(hmac));
  // A failed check does not cut anything off.
  EXPECT_EQ(received.Capacity(), 30u);
  received[3] ^= 1;
  EXPECT_TRUE(received.Verify(hmac));
  EXPECT_EQ(Encoding::GetString(received), "0123456789");
  // The 10 bytes left are fewer than a signature needs.
  EXPECT_FALSE(received.Verify(hmac));
}

}  // namespace
}  // namespace Hux
