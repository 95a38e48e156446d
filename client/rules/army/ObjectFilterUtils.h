#pragma once

#include <string_view>

struct ObjectFilterConfig;

// Tests units against the rules' filters, which select them by name and attributes.
struct ObjectFilterUtils {
  static bool Evaluate(const ObjectFilterConfig& filter, std::string_view unitId);  // whether it selects the unit
  static bool RequiresAttribute(const ObjectFilterConfig& filter, std::string_view attribute);
};
