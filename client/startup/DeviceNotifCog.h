#pragma once

#include <optional>

#include "client/kernel/Cog.h"
#include "client/startup/StartupRuntimeInfo.h"

namespace WylApp {

// Brings a player whom a notification has called into the game to where it points: a battle, a place on the map, a
// base.
class DeviceNotifCog : public WylCommon::Cog<DeviceNotifCog> {
 public:
  // Whether a notification decides how the game is entered.
  bool ForStartup_ExaminePendingNotifs(StartupRuntimeInfo& info) const { return HasGameEntry(info); }
  // Follows it, once. False when it leads nowhere.
  bool ProcessNotifs(StartupRuntimeInfo& info) const;

  std::optional<StartupRuntimeInfo> notifInfo;  // of one that comes while he plays; followed in the next frame
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  static bool HasGameEntry(StartupRuntimeInfo& info);
};

}  // namespace WylApp
