#pragma once

#include <string>
#include <string_view>

#include "client/rules/Factions.h"

// Shows the player the two sides. For the main thread only.
struct PlayerFaction : Factions {
  static constexpr const char* ALL = "All";  // for things that belong to both

  static std::string Opposite(std::string_view faction) { return IsTehlani(faction) ? Kovant : Tehlani; }
  static std::string Name(std::string_view faction);  // in the player's language

  // Icons and their texture paths. The last two take an icon for each faction, and choose the player's.
  static std::string IconTexturePathForFaction(std::string_view faction, std::string_view textureName);
  static std::string IconTexturePathForCurrentFaction(std::string_view textureName);
  static std::string IconForCurrentFactionWithIcons(std::string_view iconTehlani, std::string_view iconKovant);
  static std::string IconTexturePathForCurrentFactionWithIcons(std::string_view iconTehlani,
                                                               std::string_view iconKovant);
};

// BySide returns the value for the player's faction. If there is none yet, it logs an error and returns the first one.
bool IsOwnSideKovant();
inline const char* BySide(const char* tehlani, const char* kovant) { return IsOwnSideKovant() ? kovant : tehlani; }
template <class T>
const T& BySide(const T& tehlani, const T& kovant) {
  return IsOwnSideKovant() ? kovant : tehlani;
}
