#pragma once

#include <optional>

#include "client/kernel/Cog.h"
#include "client/startup/StartupRuntimeInfo.h"

namespace WylApp {

// Takes a player who has opened a notification to where it leads: a battle, a place on the map, or a base.
class DeviceNotifCog : public WylCommon::Cog<DeviceNotifCog> {
 public:
  // Whether a notification decides how the game is entered.
  bool ForStartup_ExaminePendingNotifs(StartupRuntimeInfo& info) const { return HasGameEntry(info); }
  // Follows the notification and clears it. Returns false if it leads nowhere.
  bool ProcessNotifs(StartupRuntimeInfo& info) const;

  std::optional<StartupRuntimeInfo> notifInfo;  // target of a notification opened while playing; used next frame
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  static bool HasGameEntry(StartupRuntimeInfo& info);
};

}  // namespace WylApp
