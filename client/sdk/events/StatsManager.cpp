#include "client/sdk/events/StatsManager.h"

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/TellAll.h"

namespace Hux::Zentro {

std::int32_t StatsManager::GetIntValue(std::string_view statId) const {
  const auto found = _userIntStats.find(statId);
  return found == _userIntStats.end() ? 0 : found->second;
}

const StatObject* StatsManager::GetStatObject(std::string_view statId) const {
  const auto found = _statObjectDict.find(statId);
  return found == _statObjectDict.end() ? nullptr : &found->second;
}

void StatsManager::Connect() {
  const Json& stats = Hub().LoginManager->LoginData()["gamestats"];
  _statObjectDict.clear();
  for (const auto& [key, data] : stats["setData"].Members()) {
    auto stat = engine::ReadRecord<StatObject>(data, "gamestats");
    _statObjectDict[stat.Id] = std::move(stat);
  }
  _userIntStats.clear();
  HandleUserStatsUpdate(stats["userstats"]);
  SetState(SubSystemState::Connected);
}

void StatsManager::Disconnect(bool isLogout) {
  if (isLogout) _userIntStats.clear();
  SetState(SubSystemState::Disconnected);
}

void StatsManager::OnStatsUpdated(const Json& payload) { HandleUserStatsUpdate(payload["result"]); }

void StatsManager::HandleUserStatsUpdate(const Json& values) {
  for (const auto& [key, value] : values.Members()) {
    const std::string id(key);
    if (!GetStatObject(id)) continue;
    _userIntStats[id] = Dot::Integer("", value);
    engine::TellAll("who looks at what is counted", OnStatChange, id);
  }
}

}  // namespace Hux::Zentro
