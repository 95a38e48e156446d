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

// Holds the log of the player's recent events, which the backend keeps.
class LogManager : public Hux::Zentro::SubSystem {
 public:
  const LogData& Data() const { return logData; }
  std::shared_ptr<const CombatLogData> GetCombatLog(std::string_view battleId) const;  // the first match, or null

  Hux::Action<const LogData&> OnLogChanged;  // any entry may have changed; not called after a fetch
  Hux::Action<const LogData::Entry&> OnLogAdded;
  // The entry and its index; the index is also 0 if the log doesn't have the entry.
  Hux::Action<const LogData::Entry&, std::int32_t> OnLogEntryUpdated;
  Hux::Action<const LogData&> OnFetchedLogComplete;  // also called after a failed fetch

  void Sync(Hux::Action<const LogData&> callback);
  // Claims a reward, unless its claim is already pending. The backend's pushes then bring the changed entry and the
  // goods.
  void ClaimReward(const std::string& rewardId, Hux::Action<bool> callback);
  // Claims all rewards of a type: "progress" or "reward". The response lists what was granted in "redeemed".
  void ClaimAllRewards(std::string_view type, Hux::Action<bool, const Json&> callback);

  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredForeground() override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  void OnFetchedLog(const std::string& error, const Json& table);
  void OnClaimed();
  void UpdateLogEntry(const LogData::Entry& entry);

  LogData logData;
  std::optional<LogAPI> _api;
  std::set<std::string> _claiming;
};
