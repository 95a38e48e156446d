#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/events/StatObject.h"
#include "client/sdk/hub/SubSystem.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

// Holds the player's stats, such as "pcs" (renown), and the goals based on them. Some stats are reset at fixed
// intervals, such as every day at midnight in the player's time zone, and read 0 until they change again. Getters of
// values return 0 or an empty value for a stat that is unknown or of another type. Claims change nothing here until the
// backend pushes the update.
class StatsManager : public SubSystem {
 public:
  static constexpr int StatsAPIVersion = 1;
  using Prizes = std::vector<RedeemerItem>;
  template <class T>
  using ById = std::map<std::string, T, std::less<>>;

  StatsManager();

  Action<const std::string&> OnStatChange;  // gets the stat's id
  Action<> DataChanged;                     // after any stats changed, or a goal was claimed
  void TriggerDataChanged();

  // ---- Values
  std::int32_t GetIntValue(std::string_view statId) const;
  std::int32_t GetValue(std::string_view statId) const { return GetIntValue(statId); }
  float GetFloatValue(std::string_view statId) const;
  std::string GetStringValue(std::string_view statId) const;
  Json GetJSONValue(std::string_view statId) const;
  const ById<Json>& UserStats();
  const Json* FindUserStat(std::string_view statId);  // its value in UserStats, or null
  ById<std::int32_t> UserIntStats();
  ById<float> UserFloatStats();
  ById<std::string> UserStringStats() const;
  ById<Json> UserJSONStats() const;
  void ClearLocalUserData() { _userStats.clear(); }
  std::int32_t LastStatUpdateTS() const { return _lastStatUpdateTS; }

  // ---- Definitions of stats and goals
  const Zentro::StatObjectDict& StatObjectDict() const { return _statObjectDict; }
  const StatObject* GetStatObject(std::string_view statId) const;  // null if unknown
  const Zentro::AchievementObjectDict& AchievementObjectDict() const { return _achievementObjectDic; }
  Zentro::AchievementObjectDict& AchievementObjectDict() { return _achievementObjectDic; }
  const AchievementObject* GetAchievementObject(std::string_view achievementId) const;  // null if unknown
  bool IsClaimed(std::string_view achievementId) const;
  const ById<bool>& ClaimedAchievementsObjectDict() const { return _claimedAchievementsDict; }
  void UpdateUserLocalClaimedAchievementDict(const std::string& aid, bool claimed);  // ignores unknown goals
  // Returns the default of a stat, or nothing if the stat is unknown. Throws if it has another type.
  template <class T>
  std::optional<T> GetDefaultValue(std::string_view statId) const {
    const StatObject* stat = GetStatObject(statId);
    if (!stat) engine::log::Warning("Stat not found: {}", statId);
    return stat ? std::optional(stat->GetDefaultValue<T>()) : std::nullopt;
  }
  // Whether the stat was reset after the last update.
  bool checkStatReset(std::string_view statId, std::int32_t now) const;

  // ---- Claims
  void ClaimAchievementPrize(const std::string& achievementId, const Action<const std::string&, bool>& cb);
  // Claims the prize of a bundle, or of one of its goals. Callbacks get an error, or "" and the prizes.
  void ClaimOTA(const std::string& aid, const Action<const std::string&, const Prizes&>& cb);
  void ClaimOTASub(const std::string& aid, const std::string& subAid,
                   const Action<const std::string&, const Prizes&>& cb);
  void ForceResetStats(const Action<const std::string&>& cb);  // called at the end of the tutorial

  // Fetches the definitions and the player's stats again. The callback gets whether they have arrived. A failure ends
  // the session.
  void Fetch(const Action<bool>& cb);

  // ---- For the hub
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void AsyncOnChannel(const std::string& channel, const std::string& message, const Json& payload) override;

 private:
  const Json& Value(std::string_view statId, std::string_view type) const;     // null if there is none of this type
  std::int32_t LastResetTime(const StatObject& stat, std::int32_t now) const;  // 0 if the stat is never reset
  void OnStatsData(const Json& data);
  void OnStatsUpdated(const Json& payload);
  void OnClaimedUpdated(const Json& payload);
  void OnProgressUpdated(const Json& payload);
  void HandleUserStatsUpdate(const Json& values);
  void ApplyStatReset(std::string_view statId, Json& value, std::int32_t now) const;
  void ApplyStatResets(std::int32_t now);
  void SetUpdateTime(std::int32_t time);
  void HandleClaimed(const Json& claims);
  void ClaimBundle(const char* path, Json data, const Action<const std::string&, const Prizes&>& cb);

  Zentro::StatObjectDict _statObjectDict;
  Zentro::AchievementObjectDict _achievementObjectDic;
  ById<Json> _userStats;
  ById<bool> _claimedAchievementsDict;
  std::int32_t _lastStatUpdateTS = 0;
};

}  // namespace Hux::Zentro
