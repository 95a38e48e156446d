#pragma once

#include <optional>
#include <string>

#include "client/core/runtime/Version.h"

namespace WylApp {

// Data shared by the steps of the startup: the language, and where to go if a notification launched the game. It
// survives a restart of the startup.
struct StartupRuntimeInfo {
  std::optional<Hux::Language> useLocale = Hux::Version::GetDefaultLanguageFromLanguageCode();

  std::string pvpNotifBattleKnobId;  // a battle to join
  std::string entryMode, useLaunchPointGameMode;
  std::string worldEntity, worldHex;           // the place on the map for the mode "World"
  std::string regionBaseId;                    // the base for the mode "Region"
  std::string regionFindType, regionFindItem;  // type and id of what to show in the base, such as a "RegionBuilding"
};

}  // namespace WylApp
