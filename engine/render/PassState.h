#pragma once

#include <array>
#include <cstddef>
#include <string_view>

#include "engine/core/Json.h"
#include "engine/render/Property.h"

namespace engine {

// The culling, depth, blend and stencil state of a shader pass. A shader's file gives each value by name, or names a
// material property: { "cull": "Off", "sourceBlend": "_SrcBlend" }. Such a property holds the value's index in the
// lists of PassState.cpp.
class PassState {
 public:
  enum Key { Cull, DepthTest, DepthWrite, SourceBlend, TargetBlend, StencilTest, StencilPass, StencilReference, kKeys };
  using Values = std::array<int, kKeys>;

  PassState();
  // Returns false if `key` is not a state. Throws if the state has no such value.
  bool Read(std::string_view key, const Json& value);
  // Returns the values for a material; `get` reads a property of it.
  template <class Get>
  Values ValuesFor(const Get& get) const {
    Values values = fixed_;
    for (std::size_t i = 0; i < kKeys; ++i) {
      if (properties_[i] >= 0) values[i] = get(Property(properties_[i]));
    }
    return values;
  }

  static void Apply(const Values& values);  // sends only changes to the device
  static void ApplyDefaults();              // call before glClear, which skips the depth buffer while DepthWrite is off
  static void Invalidate();  // call when the state of the device is unknown: the next Apply sends everything

 private:
  Values fixed_;
  std::array<int, kKeys> properties_;  // -1: the value is fixed
};

}  // namespace engine
