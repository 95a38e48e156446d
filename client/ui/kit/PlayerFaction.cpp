/*
 * Looks up the names, icons and texture paths that depend on a faction. The choices for the
 * current player ask LocalPlayerUtils on every call and store nothing, so they follow a change of
 * faction.
 */
#include "client/ui/kit/PlayerFaction.h"

#include "client/core/text/Localizer.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

// Builds the text's key from the faction in capitals: "Kovant" gives "ID_UI_KOVANT".
std::string PlayerFaction::Name(std::string_view faction) {
  return Hux::Localizer::GetString("ID_UI_" + engine::ToUpper(faction));
}

std::string PlayerFaction::IconTexturePathForFaction(std::string_view /*faction*/, std::string_view textureName) {
  return IconTexturePathForCurrentFaction(textureName);
}

std::string PlayerFaction::IconTexturePathForCurrentFaction(std::string_view textureName) {
  return "Bundles/UITextures/" + std::string(textureName);
}

std::string PlayerFaction::IconForCurrentFactionWithIcons(std::string_view iconTehlani, std::string_view iconKovant) {
  // Anyone for whom IsTehlani is false gets iconKovant.
  return std::string(LocalPlayerUtils::IsTehlani() ? iconTehlani : iconKovant);
}

std::string PlayerFaction::IconTexturePathForCurrentFactionWithIcons(std::string_view iconTehlani,
                                                                     std::string_view iconKovant) {
  return IconTexturePathForCurrentFaction(IconForCurrentFactionWithIcons(iconTehlani, iconKovant));
}

bool IsOwnSideKovant() {
  // The error doesn't end the call. A player without a faction counts as not Kovant, so BySide
  // then returns the Tehlani value.
  if (LocalPlayerUtils::IsFactionless()) engine::log::Error("The player has no side yet");
  return LocalPlayerUtils::IsKovant();
}
