#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "client/sdk/hub/SubSystem.h"
#include "client/session/logs/LogAPI.h"
#include "client/session/logs/LogData.h"

class CombatLogData;

// Holds the list of what happened to the player lately, as the backend keeps it.
class LogManager : public Hux::Zentro::SubSystem {
 public:
  const LogData& Data() const { return logData; }
  std::shared_ptr<const CombatLogData> GetCombatLog(std::string_view battleId) const;  // the first; null: none

  Hux::Action<const LogData&> OnLogChanged;  // anything in it may be another now
  Hux::Action<const LogData::Entry&> OnLogAdded;
  Hux::Action<const LogData::Entry&, std::int32_t> OnLogEntryUpdated;  // with its place; 0 also when it has none
  Hux::Action<const LogData&> OnFetchedLogComplete;                    // also when it could not be fetched

  void Sync(Hux::Action<const LogData&> callback);
  // The entry says by another push that it is claimed, and the goods arrive by their own. Does nothing while it is
  // being claimed already.
  void ClaimReward(const std::string& rewardId, Hux::Action<bool> callback);
  // Of one kind: "progress" or "reward". The reply has what was granted in "redeemed".
  void ClaimAllRewards(std::string_view type, Hux::Action<bool, const Json&> callback);

  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredForeground() override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  void OnFetchedLog(const std::string& error, const Json& table);
  void OnClaimed(bool isGranted);
  void UpdateLogEntry(const LogData::Entry& entry);

  LogData logData;
  std::optional<LogAPI> _api;
  std::set<std::string> _claiming;
};
