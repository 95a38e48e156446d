#pragma once

#include <string>
#include <string_view>

#include "client/rules/Factions.h"

// Names and icons of the two factions. For the main thread only.
struct PlayerFaction : Factions {
  static constexpr const char* ALL = "All";  // marks things that belong to both factions

  static std::string Opposite(std::string_view faction) { return IsTehlani(faction) ? Kovant : Tehlani; }
  static std::string Name(std::string_view faction);  // in the player's language

  // ---- Icons, and the paths of their textures
  static std::string IconTexturePathForFaction(std::string_view faction, std::string_view textureName);
  static std::string IconTexturePathForCurrentFaction(std::string_view textureName);
  // Returns the icon for the player's faction.
  static std::string IconForCurrentFactionWithIcons(std::string_view iconTehlani, std::string_view iconKovant);
  // Returns the texture path of the icon for the player's faction.
  static std::string IconTexturePathForCurrentFactionWithIcons(std::string_view iconTehlani,
                                                               std::string_view iconKovant);
};

// Whether the player belongs to the Kovant. If they have no faction yet, logs an error and returns false.
bool IsOwnSideKovant();

// Returns the value for the player's faction; see IsOwnSideKovant.
inline const char* BySide(const char* tehlani, const char* kovant) { return IsOwnSideKovant() ? kovant : tehlani; }
template <class T>
const T& BySide(const T& tehlani, const T& kovant) {
  return IsOwnSideKovant() ? kovant : tehlani;
}
