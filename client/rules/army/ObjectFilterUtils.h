#pragma once

#include <string_view>

struct ObjectFilterConfig;

// Groups of units that the rules name by what the units are.
struct ObjectFilterUtils {
  static bool Evaluate(const ObjectFilterConfig& filter, std::string_view unitId);  // whether the unit belongs to it
  static bool RequiresAttribute(const ObjectFilterConfig& filter, std::string_view attribute);
};
