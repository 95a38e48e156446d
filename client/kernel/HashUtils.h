#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace WylCommon {

// Hashes names to ids that are the same in every run, in the simulation and on the server.
struct HashUtils {
  struct UniqId {
    std::uint32_t idEnt = 0;

    constexpr UniqId(std::uint32_t value = 0) : idEnt(value) {}
    constexpr operator std::uint32_t() const { return idEnt; }
    constexpr std::uint32_t Value() const { return idEnt; }
    constexpr void SetValue(std::uint32_t value) { idEnt = value; }
    std::string ToString(std::string_view format = {}) const;
  };

  enum class enAlgo { ALGO_FowlerNollVo = 0, ALGO_Murmur = 1 };
  static constexpr enAlgo useAlgo = enAlgo::ALGO_Murmur;
  static constexpr std::uint32_t INVALID_ID = 0xffffffff;

  static UniqId sGenHash(std::string_view text);
};

}  // namespace WylCommon

template <>
struct std::hash<WylCommon::HashUtils::UniqId> {
  std::size_t operator()(WylCommon::HashUtils::UniqId id) const { return std::hash<std::uint32_t>()(id); }
};
