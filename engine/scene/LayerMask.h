#pragma once

#include <cstdint>

#include "engine/core/FieldType.h"

namespace engine {

// Some of the 32 layers, one bit each. Files list their names: ["Default", "Ground"].
struct LayerMask {
  std::uint32_t bits = ~0u;

  LayerMask() = default;
  LayerMask(std::uint32_t bits) : bits(bits) {}
  operator std::uint32_t&() { return bits; }
  operator std::uint32_t() const { return bits; }
  bool Has(int layer) const { return bits >> layer & 1; }
};

template <>
struct FieldTypeFor<LayerMask> final : MemberType<LayerMask> {
  Json Write(const void* member) const override;
  bool Read(void* member, const Json& data, RefResolver*) const override;
};

}  // namespace engine
