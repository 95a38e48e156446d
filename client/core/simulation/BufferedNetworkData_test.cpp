/*
 * Checks the string formats of positions and long texts, including malformed input, and plays a
 * receiver that gets a text in two pieces.
 */
#include "client/core/simulation/BufferedNetworkData.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <cstdint>
#include <stdexcept>

namespace WylGameplay {
namespace {

using engine::Json;

TEST(BufferedNetworkDataTest, PositionsKeepEveryBit) {
  EXPECT_EQ(BufferedNetworkData::Serialize({1, 0, -1}), "3f800000|00000000|bf800000");
  // Digits may be upper case. The second part is negative zero, which equals 0, so only signbit
  // can tell it apart; the third is a NaN, which equals nothing, so its bits are compared.
  const Vec3 position = BufferedNetworkData::Deserialize("3FC00000|80000000|7fc00123");
  EXPECT_EQ(position.x, 1.5f);
  EXPECT_TRUE(std::signbit(position.y));
  EXPECT_EQ(std::bit_cast<std::uint32_t>(position.z), 0x7fc00123u);
  for (const char* broken :
       {"", "3f800000|00000000", "3f800000|00000000|", "1.5|0|0", "3f800000|0x1|0", "123456789|0|0"})
    EXPECT_THROW(BufferedNetworkData::Deserialize(broken), std::invalid_argument) << broken;
}

// `data` is itself JSON text inside the message, since ReceiveData parses it a second time to
// reach `keyData`.
Json Piece(int index, std::string_view text) {
  return Json::Table(
      {{"chunks", "2"}, {"chunk", std::to_string(index)}, {"data", Json::Table({{"keyData", text}}).ToText()}});
}

TEST(BufferedNetworkDataTest, LongTextsArriveInPiecesInAnyOrder) {
  const std::string text = "Grüße aus dem Tal, " + std::string(5000, 'x');
  const std::string compressed = BufferedNetworkData::compressString(text);
  BufferedNetworkData incoming;
  EXPECT_EQ(incoming.ReceiveData(Json::Table({{"chunk", "0"}})), BufferedNetworkData::RESULT_NONE);
  // The second round shows that GetData leaves the object ready for another text. Index 2 is out
  // of range for two pieces and must not count towards completion.
  for (int time = 0; time < 2; ++time) {
    EXPECT_EQ(incoming.ReceiveData(Piece(1, compressed.substr(20))), BufferedNetworkData::RESULT_NOT_COMPLETE);
    EXPECT_EQ(incoming.ReceiveData(Piece(2, "nowhere")), BufferedNetworkData::RESULT_NOT_COMPLETE);
    EXPECT_EQ(incoming.ReceiveData(Piece(0, compressed.substr(0, 20))), BufferedNetworkData::RESULT_COMPLETE);
    EXPECT_EQ(incoming.GetData(), text);
  }
  // 40 Base64 characters hold 30 bytes, so the length prefix is intact but the compressed data is
  // cut off.
  EXPECT_THROW(BufferedNetworkData::decompressString(compressed.substr(0, 40)), std::exception);
}

}  // namespace
}  // namespace WylGameplay
