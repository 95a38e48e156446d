/*
 * Translates between the backend's list of levels, which includes sublevels, and the levels and XP
 * that screens show. The functions look up the managers on each call and hold no state, so they
 * can be used before the managers exist and then return 0 or an empty list.
 */
#include "client/progression/levelups/LevelRewardsUtils.h"

#include <algorithm>

#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/LevelRewardsManager.h"

using Hux::Zentro::Hub;
using Hux::Zentro::LevelRewardsManager;
using Hux::Zentro::LevelRewardsStatus;
using Hux::Zentro::SublevelData;

// Names both the list of levels and the resource that counts the XP.
static constexpr std::string_view kCategory = LevelRewardsStatus::DefaultCategory;

static const SublevelData* FindLevelData(std::int32_t level) {  // counted from 1
  // The list itself is counted from 0, hence the `level - 1` below.
  const auto* levels = Hub::Find<LevelRewardsManager>();
  return levels ? levels->GetStaticLevelData(kCategory, level - 1) : nullptr;
}

static std::int32_t Level() {
  const auto* levels = Hub::Find<LevelRewardsManager>();
  return levels ? levels->Level : 0;
}

std::int32_t LevelRewardsUtils::GetPlayerLevel() {
  const SublevelData* data = FindLevelData(Level());
  // Falls back to the backend's own number if the level has no data, unlike
  // GetRealLevelFromLevelIndex(), which returns 0.
  return data ? data->RealLevel : Level();
}

std::int64_t LevelRewardsUtils::GetRelativePlayerXP() {
  const SublevelData* data = FindLevelData(Level());
  const auto* resources = Hub::Find<Hux::Zentro::ResourcesManager>();
  // With 250 XP in a level that starts at 200, the result is 50. A negative amount counts as 0 XP.
  return data && resources
             ? std::max<std::int64_t>(resources->GetAmount(kCategory), 0) - data->PreviousResourceThreshold
             : 0;
}

std::int32_t LevelRewardsUtils::GetNextLevelXPRequired() {
  const SublevelData* data = FindLevelData(Level());
  return data ? data->NextResourceThreshold - data->PreviousResourceThreshold : 0;
}

std::int32_t LevelRewardsUtils::GetNextLevelXPThreshold() {
  const SublevelData* data = FindLevelData(Level());
  return data ? data->NextResourceThreshold : 0;
}

std::vector<float> LevelRewardsUtils::GetSublevelPercentage(std::int32_t realLevel) {
  std::vector<float> shares;
  const auto* levels = Hub::Find<LevelRewardsManager>();
  const auto* sublevels = levels ? levels->GetStaticLevelDataList(kCategory) : nullptr;
  if (!sublevels) return shares;
  for (const SublevelData& data : *sublevels) {
    const std::int32_t span = data.NextResourceThreshold - data.PreviousResourceThreshold;
    // Skips the entries of other levels, and those without a span, which would divide by zero
    // below.
    if (data.RealLevel != realLevel || span <= 0) continue;
    // In a level from 100 to 300 XP, a sublevel that needs 150 lies at (150 - 100) / 200 = 0.25.
    shares.push_back(static_cast<float>(data.CurrentRequiredXP - data.PreviousResourceThreshold) /
                     static_cast<float>(span));
  }
  return shares;
}

std::int32_t LevelRewardsUtils::GetRealLevelFromLevelIndex(std::int32_t levelIndex) {
  const SublevelData* data = FindLevelData(levelIndex);
  return data ? data->RealLevel : 0;
}
