/*
 * Tests BitStream by writing a message, checking selected bytes and sizes, and reading it back,
 * then covers slices, reserved bytes and size limits. The last two tests check how Fixed and Mathd
 * treat rounding and values out of range.
 */
#include "client/core/data/BitStream.h"

#include <gtest/gtest.h>

#include "client/core/data/Fixed.h"
#include "client/core/data/Mathd.h"

namespace Hux {
namespace {

struct Message {
  bool first = false, second = false, third = false;
  std::int16_t small = 0;
  std::uint8_t byte = 0;
  std::uint64_t large = 0;
  std::uint32_t middle = 0;
  float whole = 0, fixed8 = 0, fixed16 = 0;
  std::string text;
  engine::Bytes bytes;
  engine::Vector3 position{0};
  engine::Quaternion turn = engine::kNoRotation;

  // Serves both directions, so the two sides cannot differ in order. The layout begins with the
  // booleans in byte 0, `small` in 1 and 2, `byte` in 3, `third` in 4, `large` in 5 to 12 and
  // `middle` in 13 to 15.
  void Serialize(BitStream& stream) {
    stream.Serialize(first);
    stream.Serialize(small);
    // Goes into bit 1 of byte 0, although `small` has been written since.
    stream.Serialize(second);
    // Without this, `third` would become bit 2 of byte 0.
    stream.ResetBoolFlag();
    stream.Serialize(byte);
    stream.Serialize(third);
    stream.Serialize(large);
    stream.SerializeUInt24(middle);
    stream.Serialize(whole);
    stream.SerializeFixed8(fixed8, 4);
    stream.SerializeFixed16(fixed16, 8);
    stream.Serialize(text);
    stream.Serialize(bytes);
    stream.Serialize(position);
    stream.Serialize(turn);
  }
};

TEST(BitStream, ReadsWhatTheSameCallsWroteOrThrows) {
  Message sent{.first = true,
               .second = true,
               .third = true,
               .small = -2,
               .byte = 9,
               .large = 1ull << 60,
               .middle = 0x123456,
               .whole = 0.1f,
               .fixed8 = 2.5f,
               .fixed16 = -1.5f,
               .text = "é",
               .bytes = engine::Bytes(300, 7),
               .position = {1, 2, 3},
               .turn = engine::FromEuler({0, 90, 0})};
  BitStream out(1000);
  sent.Serialize(out);
  const Buffer message = out.Slice();
  const auto written = message.ToArraySegment(true);
  EXPECT_EQ(written[0], 0b11);  // both booleans share the byte
  EXPECT_EQ(written[4], 0b1);
  EXPECT_EQ(Buffer(engine::Bytes(&written[13], &written[16]), true).ToHexString(), "123456");

  // Copies the bytes, so the reader does not share memory with `out`.
  BitStream in(engine::Bytes(written.begin(), written.end()));
  Message received;
  received.Serialize(in);
  // The reader must end exactly where the writer did.
  EXPECT_FALSE(in.DataAvailable());
  EXPECT_TRUE(received.first && received.second && received.third);
  EXPECT_EQ(received.small, -2);
  EXPECT_EQ(received.byte, 9);
  EXPECT_EQ(received.large, 1ull << 60);
  EXPECT_EQ(received.middle, 0x123456u);
  // Exact comparison works because 2.5 * 16 = 40 and -1.5 * 256 = -384 are whole numbers, which
  // lose nothing in fixed point.
  EXPECT_EQ(std::tuple(received.whole, received.fixed8, received.fixed16), std::tuple(0.1f, 2.5f, -1.5f));
  EXPECT_EQ(received.text, "é");
  EXPECT_EQ(received.bytes, sent.bytes);
  EXPECT_EQ(received.position, sent.position);
  // The detour through Euler angles can round, so this is not an exact comparison.
  EXPECT_TRUE(engine::Near(received.turn, sent.turn));

  // The message has 353 bytes, so each cut, from 0 to 350 bytes, lacks at least its end.
  // `received` keeps values from before, which does not matter as only the exception counts.
  for (std::size_t size = 0; size < written.size(); size += 7) {
    BitStream cut(engine::Bytes(written.begin(), written.begin() + static_cast<std::ptrdiff_t>(size)));
    EXPECT_THROW(received.Serialize(cut), std::out_of_range) << size;
  }
}

TEST(BitStream, SlicesMessagesAndFillsReservedBytes) {
  BitStream stream(20);
  const std::size_t count = stream.Reserve();
  std::uint8_t item = 5;
  stream.Serialize(item);
  stream.Poke(count, 1);
  // 01 is the count poked in after the item 05 was written.
  EXPECT_EQ(stream.Slice().ToHexString(), "0105");
  Buffer inner(engine::Bytes{1, 2}, /*setLength=*/true);
  stream.Serialize(inner);
  const Buffer second = stream.Slice();
  // Starts after the first message: the array's length, 02, and then its bytes.
  EXPECT_EQ(second.ToHexString(), "020102");

  // Clone puts the cursor at 0; `second` itself has it at the end and would leave nothing to read.
  BitStream reader(second.Clone(), /*write=*/false);
  reader.Serialize(inner);
  EXPECT_EQ(inner.Capacity(), 2u);
  EXPECT_EQ(inner[1], 2);
  EXPECT_THROW(reader.Reserve(), std::logic_error);
  EXPECT_THROW(reader.Poke(0, 0), std::logic_error);
  EXPECT_THROW(reader.Slice(), std::logic_error);
}

TEST(BitStream, WritesByteArraysOfEveryLengthUpToALimit) {
  // Array size and bytes written: one length byte up to 254, three from 255 on.
  const std::pair<std::size_t, std::size_t> cases[] = {{0, 1}, {254, 255}, {255, 258}, {65534, 65537}};
  for (const auto& [size, written] : cases) {
    BitStream stream(70000);
    engine::Bytes bytes(size);
    stream.Serialize(bytes);
    EXPECT_EQ(stream.Slice().Length(), written);
  }
  BitStream stream(70000);
  engine::Bytes bytes(65535);
  EXPECT_THROW(stream.Serialize(bytes), std::invalid_argument);
  std::uint32_t number = 0x1000000;
  EXPECT_THROW(stream.SerializeUInt24(number), std::invalid_argument);
  // Both calls threw before they wrote anything.
  EXPECT_EQ(stream.Slice().Length(), 0u);
}

TEST(Fixed, TruncatesAndWrapsAround) {
  EXPECT_EQ(Fixed::ToFixed16(1.5f, 8), 384);
  EXPECT_EQ(Fixed::ToFixed16(-0.7f, 0), 0);
  // 1 * 256 does not fit into eight bits and wraps to 0, whereas 0.99 * 256 = 253.44 is cut to
  // 253.
  EXPECT_EQ(Fixed::ToFixed8(1, 8), 0);
  EXPECT_EQ(Fixed::ToFixed8(0.99f, 8), 253);
  EXPECT_EQ(Fixed::FromFixed8(Fixed::ToFixed8(-1, 0), 0), 255);
  EXPECT_EQ(Fixed::ToFixed16(1e30f, 8), -1);
}

// Halves round to the even neighbour, and a floor too large for an int becomes INT32_MAX. The
// absolute value of INT32_MIN has no int to hold it and stays negative. With crossed limits, Clamp
// tests the lower one first: 5 is below 7 and gives 7, but 8 passes that test and is cut to 3.
TEST(Mathd, RoundsAndClamps) {
  EXPECT_EQ(Mathd::Round(0.5), 0);
  EXPECT_EQ(Mathd::Round(-2.5), -2);
  EXPECT_EQ(Mathd::Round(3.5), 4);
  EXPECT_EQ(Mathd::FloorToInt(-0.1), -1);
  EXPECT_EQ(Mathd::FloorToInt(1e300), INT32_MAX);
  EXPECT_EQ(Mathd::Abs(INT32_MIN), INT32_MIN);
  EXPECT_EQ(Mathd::Clamp(5, 7, 3), 7);
  EXPECT_EQ(Mathd::Clamp(8, 7, 3), 3);
}

}  // namespace
}  // namespace Hux
