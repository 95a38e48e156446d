#include "client/core/simulation/BufferedNetworkData.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <cstdint>
#include <stdexcept>

namespace WylGameplay {
namespace {

TEST(BufferedNetworkDataTest, PositionsKeepEveryBit) {
  EXPECT_EQ(BufferedNetworkData::Serialize({1, 0, -1}), "3f800000|00000000|bf800000");
  const Vec3 position = BufferedNetworkData::Deserialize("3FC00000|80000000|7fc00123");
  EXPECT_EQ(position.x, 1.5f);
  EXPECT_TRUE(std::signbit(position.y));
  EXPECT_EQ(std::bit_cast<std::uint32_t>(position.z), 0x7fc00123u);
  for (const char* broken :
       {"", "3f800000|00000000", "3f800000|00000000|", "1.5|0|0", "3f800000|0x1|0", "123456789|0|0"})
    EXPECT_THROW(BufferedNetworkData::Deserialize(broken), std::invalid_argument) << broken;
}

}  // namespace
}  // namespace WylGameplay
