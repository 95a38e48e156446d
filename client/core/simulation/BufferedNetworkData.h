#pragma once

#include <string>
#include <string_view>

#include "client/kernel/Vec3.h"

namespace WylGameplay {

// Positions on their way to a battle's server and back, to the bit: "3f800000|00000000|bf800000" is (1, 0, -1).
struct BufferedNetworkData {
  static std::string Serialize(const Vec3& position);
  static Vec3 Deserialize(std::string_view text);  // throws what is no such text
  static std::string FloatToHex(float value);
  static float HexToFloat(std::string_view text);
};

}  // namespace WylGameplay
