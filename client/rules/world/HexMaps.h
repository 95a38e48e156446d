#pragma once

#include <cstdint>
#include <string_view>
#include <utility>

#include "client/rules/data/HexPos.h"
#include "client/rules/world/HexGrid.h"
#include "client/rules/world/HexType.h"
#include "engine/core/Bytes.h"

namespace WorldShared {

struct BiomeUtils {
  static std::string_view GetString(eBiome biome);  // such as "Jungle"
};

// The eHexType of every cell of a continent.
class HexTypeMap {
 public:
  HexTypeMap() = default;
  explicit HexTypeMap(engine::BytesView packed);  // in the format of HexUtils::ParseCSV
  explicit HexTypeMap(HexGrid<std::int32_t> hexTypes) : hexTypes_(std::move(hexTypes)) {}

  std::int32_t GetAt(std::int32_t q, std::int32_t r) const { return hexTypes_.At(q, r); }
  eBiome GetBiomeAt(HexPos pos) const;
  const HexGrid<std::int32_t>& GetHexTypes() const { return hexTypes_; }
  std::int32_t Width() const { return hexTypes_.Width(); }
  std::int32_t Height() const { return hexTypes_.Height(); }

 private:
  HexGrid<std::int32_t> hexTypes_;
};

// The difficulty of the computer's targets in every cell; 0 where no base can stand.
class TierMap {
 public:
  TierMap() = default;
  explicit TierMap(engine::BytesView packed);
  explicit TierMap(HexGrid<std::int32_t> tiers) : tiers_(std::move(tiers)) {}

  std::int32_t GetAt(HexPos pos) const { return tiers_.At(pos.q, pos.r); }
  std::int32_t Width() const { return tiers_.Width(); }
  std::int32_t Height() const { return tiers_.Height(); }

 private:
  HexGrid<std::int32_t> tiers_;
};

}  // namespace WorldShared
