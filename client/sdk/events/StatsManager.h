#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/sdk/events/StatObject.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// Holds what the backend counts of the player's deeds: "pcs", his renown, and "lvl", the level of his commons.
class StatsManager : public SubSystem {
 public:
  std::int32_t GetIntValue(std::string_view statId) const;  // 0 when there is none
  const std::map<std::string, std::int32_t, std::less<>>& UserIntStats() const { return _userIntStats; }
  const Zentro::StatObjectDict& StatObjectDict() const { return _statObjectDict; }
  const StatObject* GetStatObject(std::string_view statId) const;  // null when nobody counts that

  Action<const std::string&> OnStatChange;  // which

  StatsManager() { On<Json>("stats-updated", &StatsManager::OnStatsUpdated); }
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;

 private:
  void OnStatsUpdated(const Json& payload);
  void HandleUserStatsUpdate(const Json& values);

  Zentro::StatObjectDict _statObjectDict;
  std::map<std::string, std::int32_t, std::less<>> _userIntStats;
};

}  // namespace Hux::Zentro
