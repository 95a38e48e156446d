/*
 * Derives a player's status from the local alliance's record of activity and a time limit in the
 * balance data. The count applies the same rule to each member.
 */
#include "client/social/chat/PlayerOnlineHelper.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/social/Alliance.h"
#include "client/social/AllianceUtils.h"

PlayerOnlineStatus PlayerOnlineHelper::GetOnlineStatus(Hux::Zentro::Id uid) {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const std::int32_t lastActive = alliance ? alliance->GetLastTimeActive(uid) : 0;
  // Without an alliance, or with a last activity of 0, nothing can be told about the player.
  if (lastActive == 0) return PlayerOnlineStatus::Secret;
  const ClientConfig::Info& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  // With a limit of 300, activity 299 seconds ago is online and 300 is offline.
  const bool isOnline = Hux::Time::Now() - lastActive < config.TimeDeltaPlayerConsideredOnlineSeconds;
  return isOnline ? PlayerOnlineStatus::Online : PlayerOnlineStatus::Offline;
}

int PlayerOnlineHelper::GetAllianceMemberOnlineCount() {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance) return 0;
  return static_cast<int>(std::ranges::count_if(alliance->members(), [](const auto& member) {
    return GetOnlineStatus(member->uid) == PlayerOnlineStatus::Online;
  }));
}
