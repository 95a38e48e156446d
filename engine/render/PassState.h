#pragma once

#include <array>
#include <cstdint>

#include "engine/core/Json.h"
#include "engine/render/Property.h"

namespace engine {

// How a pass of a shader treats what is already on the target. A shader's file sets each by name, or leaves it to a
// property of the material: { "cull": "Off", "sourceBlend": "_SrcBlend" }. Properties hold the number of a choice.
class PassState {
 public:
  enum Key { Cull, DepthTest, DepthWrite, SourceBlend, TargetBlend, StencilTest, StencilPass, StencilReference, kKeys };
  using Values = std::array<int, kKeys>;

  PassState();
  // False when it is no key of a state. Throws when the value is none of its choices.
  bool Read(std::string_view key, const Json& value);
  // What is in force for a material; `get` gives the number in a property.
  template <class Get>
  Values For(const Get& get) const {
    Values values = fixed_;
    for (std::size_t i = 0; i < kKeys; ++i) {
      if (properties_[i] >= 0) values[i] = get(Property(properties_[i]));
    }
    return values;
  }

  static void Apply(const Values& values);  // tells the device what changes
  static void ApplyUsual();                 // so that all can be cleared
  static void Forget();                     // the device has lost it

 private:
  Values fixed_;
  std::array<int, kKeys> properties_;  // -1: the value is fixed
};

}  // namespace engine
