/*
 * Follows the target of a notification into a battle or another game mode. The main tick takes the
 * pending target, lets HasGameEntry complete it and hands it to ProcessNotifs. That order matters,
 * because ProcessNotifs compares the mode that HasGameEntry fills in.
 */
#include "client/startup/DeviceNotifCog.h"

#include "client/combat/session/CombatManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/region/RegionModeInitData.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/sdk/hub/Hub.h"

namespace WylApp {

using WylGameplay::GameModeCog;

bool DeviceNotifCog::HasGameEntry(StartupRuntimeInfo& info) {
  // A battle takes precedence over an entry mode, which is then not copied.
  if (!info.pvpNotifBattleKnobId.empty()) return true;
  if (info.entryMode.empty()) return false;
  info.useLaunchPointGameMode = info.entryMode;
  return true;
}

void DeviceNotifCog::Cog_UpdateTickMain(WylCommon::CogManager&, float) {
  // Emptying the field first means that each target is tried once, even if it leads nowhere.
  auto info = std::exchange(notifInfo, {});
  if (info && HasGameEntry(*info)) ProcessNotifs(*info);
}

bool DeviceNotifCog::ProcessNotifs(StartupRuntimeInfo& info) const {
  // Clears everything but the locale, also when this returns false below.
  const StartupRuntimeInfo entry = std::exchange(info, {});
  info.useLocale = entry.useLocale;
  if (!entry.pvpNotifBattleKnobId.empty()) {
    Hux::Zentro::Hub::Find<CombatManager>()->JoinCombat(entry.pvpNotifBattleKnobId, /*observer=*/false, 0);
    return GameModeCog::IsTransitioning();
  }
  // Stays empty for the world mode without an entity or hex. The transition happens all the same.
  engine::Value data;
  if (entry.useLaunchPointGameMode == GameModeCog::MODE_WORLD) {
    if (!entry.worldEntity.empty()) {
      data = WorldModeInitData{.param1 = "entity", .param2 = entry.worldEntity};
    } else if (!entry.worldHex.empty()) {
      data = WorldModeInitData{.param1 = "hex", .param2 = entry.worldHex};
    }
  } else if (entry.useLaunchPointGameMode == GameModeCog::MODE_REGION && !entry.regionBaseId.empty()) {
    data = RegionModeInitData{entry.regionBaseId, entry.regionFindItem, entry.regionFindType};
  } else {
    return false;
  }
  GameModeCog::GetInstance()->TransitionTo(entry.useLaunchPointGameMode, std::move(data));
  return true;
}

}  // namespace WylApp
