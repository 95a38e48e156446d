#pragma once

#include <optional>
#include <string>

#include "client/core/runtime/Version.h"

namespace WylApp {

// What the steps of the start know in common: the language, and where a launch from a notification leads. It outlives a
// restart.
struct StartupRuntimeInfo {
  std::optional<Hux::Language> useLocale = Hux::Version::GetDefaultLanguageFromLanguageCode();

  std::string pvpNotifBattleKnobId;  // a battle to join
  std::string entryMode, useLaunchPointGameMode;
  std::string worldEntity, worldHex;                         // the place on the map for the mode "World"
  std::string regionBaseId, regionFindType, regionFindItem;  // the base for the mode "Region", and what to show there
};

}  // namespace WylApp
