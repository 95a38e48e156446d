#pragma once

#include <cstdint>
#include <initializer_list>
#include <string_view>

// The names of the layers. Each object is on one of 32 layers; cameras and raycasts select layers by a mask.
namespace engine::layers {

inline constexpr int kDefault = 0;
inline constexpr int kEffects = 1;

int Find(std::string_view name);                                    // -1 if no layer has this name
std::string_view Name(int layer);                                   // empty if it has none
std::uint32_t Mask(std::initializer_list<std::string_view> names);  // ignores unknown names

}  // namespace engine::layers
