#include "client/core/simulation/BufferedNetworkData.h"

#include <fmt/format.h>

#include <bit>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <stdexcept>

#include "engine/core/Text.h"

namespace WylGameplay {

std::string BufferedNetworkData::FloatToHex(float value) {
  return fmt::format("{:08x}", std::bit_cast<std::uint32_t>(value));
}

float BufferedNetworkData::HexToFloat(std::string_view text) {
  std::uint32_t bits = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
  if (error != std::errc() || end != text.data() + text.size())
    throw std::invalid_argument(fmt::format("\"{}\" is no number of a position", text));
  return std::bit_cast<float>(bits);
}

std::string BufferedNetworkData::Serialize(const Vec3& position) {
  return fmt::format("{}|{}|{}", FloatToHex(position.x), FloatToHex(position.y), FloatToHex(position.z));
}

Vec3 BufferedNetworkData::Deserialize(std::string_view text) {
  Vec3 position;
  for (float* part : {&position.x, &position.y, &position.z}) *part = HexToFloat(engine::TakeUntil('|', text));
  return position;
}

}  // namespace WylGameplay
