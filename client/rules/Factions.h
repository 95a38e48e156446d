#pragma once

#include <string_view>

// The two sides: the natives and the humans.
struct Factions {
  static constexpr const char* Tehlani = "Tehlani";
  static constexpr const char* Kovant = "Kovant";

  static constexpr bool IsTehlani(std::string_view faction) { return faction == Tehlani; }
  static constexpr bool IsKovant(std::string_view faction) { return faction == Kovant; }
};
