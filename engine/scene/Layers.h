#pragma once

#include <cstdint>
#include <initializer_list>
#include <string_view>

// The layers by name. An object stands on one of 32; cameras and rays look at some of them, by mask.
namespace engine::layers {

inline constexpr int kDefault = 0;
inline constexpr int kEffects = 1;

int Find(std::string_view name);       // -1 when no layer bears the name
std::string_view Name(int layer);      // empty when it has none
std::uint32_t Mask(std::initializer_list<std::string_view> names);  // a name that no layer bears adds nothing

}  // namespace engine::layers
