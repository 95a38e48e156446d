/*
 * Answers what a player may build or upgrade, who can work on it, and how long it takes. The
 * obstacle checks test required buildings first, then the player's level, then whether a builder
 * is free, and report the first failure. Builder 0 is tested before the hired ones, who come from
 * active buffs and must stay long enough. The timing functions apply buffs to durations and to the
 * alliance's help. Most interfaces use milliseconds, while the rows and buffs count in seconds, so
 * values are converted at the border between them.
 */
#include "client/rules/region/BuildingRules.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/goods/BuffRules.h"
#include "client/rules/goods/Prices.h"
#include "client/rules/goods/TimerBuffs.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace {

constexpr std::int32_t kMaxOfOneType = 1;

// The member pointer lets one search serve both the type and the class column. A higher level also
// satisfies the requirement.
bool HasBuildingWith(InternedString BuildingConfig::*field, std::string_view value, std::int32_t level,
                     const PlayerFacts& player) {
  return std::ranges::any_of(player.Buildings(), [&](const PlayerFacts::Building& building) {
    return building.config->*field == value && building.config->Level >= level;
  });
}

// Whether the builder with this index works on an upgrade. Upgrades with unknown builders count for the builder whose
// index is their position among the running upgrades.
bool IsBusy(std::int32_t builder, const PlayerFacts& player) {
  std::int32_t ordinal = 0;
  for (const PlayerFacts::Building& building : player.Buildings()) {
    // Only a building with a positive `ts` has an upgrade running; the others neither occupy a
    // builder nor advance the position.
    if (building.ts <= 0) continue;
    // With running upgrades whose indices are -1 and 2, the first counts for builder 0 and the
    // second for builder 2, so builder 1 is free.
    const std::int32_t busyBuilder = building.builderIndex == -1 ? ordinal : building.builderIndex;
    if (busyBuilder == builder) return true;
    ++ordinal;
  }
  return false;
}

// Whether a builder, who is hired for a limited time, stays for at least `seconds`.
bool StaysFor(const Hux::Zentro::Buff& builder, std::int32_t seconds, std::int64_t now) {
  // `expiry` is in seconds, so `now` is converted first. A builder with exactly 600 seconds left
  // can still take an upgrade of 600 seconds.
  return !builder.hasDuration || builder.expiry - BuffRules::ToSeconds(now) >= seconds;
}

BuildingRules::Obstacle ObstacleToBegin(const BuildingConfig& config, const PlayerFacts& player, std::int64_t now) {
  using enum BuildingRules::Obstacle;
  if (!BuildingRules::HasBuildings(config, player)) return InsufficientPrereq;
  // A negative player level is treated as 0, so a row that requires level 0 stays open.
  if (config.RequiredPlayerLevel > std::max(player.Level(), 0)) return InsufficientLevel;
  return BuildingRules::FindFreeBuilder(config, player, now) == -1 ? BuildQueuesFull : None;
}

}  // namespace

bool BuildingRules::HasBuilding(std::string_view type, std::int32_t level, const PlayerFacts& player) {
  return type.empty() || HasBuildingWith(&BuildingConfig::BuildingType, type, level, player);
}

bool BuildingRules::HasBuildings(const RequirementsConfig& requirements, const PlayerFacts& player) {
  // If a row lists any required classes, its list of types is ignored.
  const bool byClass = !requirements.RequiredBuildingClass.empty();
  const auto& names = byClass ? requirements.RequiredBuildingClass : requirements.RequiredBuildingType;
  const auto& levels = requirements.RequiredBuildingLevel;
  if (names.empty()) return true;
  // Names and levels are paired by index, so lists of different lengths would read past the end or
  // drop a requirement.
  if (names.size() != levels.size()) {
    throw std::runtime_error(fmt::format("RequiredBuilding{} RequiredBuildingLevel different counts ({}/{})",
                                         byClass ? "Class" : "Type", names.size(), levels.size()));
  }
  const auto field = byClass ? &BuildingConfig::BuildingClass : &BuildingConfig::BuildingType;
  for (std::size_t i = 0; i < names.size(); ++i) {
    // Each pair is tested by itself, so one building may satisfy several of them.
    if (!HasBuildingWith(field, names[i], levels[i], player)) return false;
  }
  return true;
}

bool BuildingRules::MeetsRequirements(const RequirementsConfig& requirements, const PlayerFacts& player) {
  return HasBuildings(requirements, player) && player.Level() >= requirements.RequiredPlayerLevel;
}

// ---- Building and upgrading

BuildingRules::Obstacle BuildingRules::ObstacleToBuild(const BuildingConfig& config, const PlayerFacts& player,
                                                       std::int64_t now) {
  const auto count = std::ranges::count_if(player.Buildings(), [&](const PlayerFacts::Building& building) {
    return building.config->BuildingType == config.BuildingType;
  });
  // The limit comes first: a player who already owns this type, at whatever level, gets
  // AtBuildingLimit even if a prerequisite is missing too.
  const Obstacle obstacle = count >= kMaxOfOneType ? Obstacle::AtBuildingLimit : ObstacleToBegin(config, player, now);
  // Only the level 0 row of the player's own faction can be built. NotOffered is reported only
  // when nothing else stands in the way.
  const bool isOffered = config.Level == 0 && config.Faction == player.Faction();
  return obstacle == Obstacle::None && !isOffered ? Obstacle::NotOffered : obstacle;
}

BuildingRules::Obstacle BuildingRules::ObstacleToUpgrade(const BuildingConfig& config, const PlayerFacts& player,
                                                         std::int64_t now) {
  // An upgrade granted by an unlock skips all checks, including those for prerequisites and player
  // level.
  return ComesWithUnlock(config, player) ? Obstacle::None : ObstacleToBegin(config, player, now);
}

std::int32_t BuildingRules::FindFreeBuilder(const BuildingConfig& config, const PlayerFacts& player, std::int64_t now) {
  // The base's own builder does not expire, so the duration of the upgrade does not matter for
  // builder 0.
  if (!IsBusy(0, player)) return 0;
  std::int32_t builder = 0;
  // Hired builders are numbered from 1 by their position in the active group. With two hired and
  // builders 0 and 1 busy, the second hired one is returned as 2 if that builder stays long
  // enough.
  for (const auto& hired : BuffRules::GetActiveGroup(player, "max_build_queues", now)) {
    ++builder;
    // The time needed is the row's duration, before any buffs.
    if (!IsBusy(builder, player) && StaysFor(*hired, config.duration, now)) return builder;
  }
  return -1;
}

bool BuildingRules::ComesWithUnlock(const BuildingConfig& config, const PlayerFacts& player) {
  return std::ranges::any_of(WorldRulesFacade::Instance().worldRules->Unlocks, [&](const auto& unlock) {
    return unlock.row.autoUpgrade == config.id && player.HasUnlocked(unlock.key);
  });
}

// ---- Durations

std::int64_t BuildingRules::UpgradeDuration(const BuildingConfig& config, const PlayerFacts& player, std::int64_t now) {
  const auto baseDuration = static_cast<float>(config.duration);
  const DurationBuffInfo buffed = TimerBuffs::GetDurationBuffInfo(
      player.Buffs(), "buildAndUpgradeTimer", {config.BuildingClass}, baseDuration, BuffRules::ToSeconds(now));
  // The buffed duration is in seconds; 90 becomes 90000 milliseconds.
  return engine::Saturate<std::int64_t>(static_cast<double>(buffed.duration) * 1000);
}

static std::int64_t WithBuffs(const char* buff, std::int32_t value, const PlayerFacts& player, std::int64_t now) {
  // The buff amount is an addition to the base value, not the total. Widening to 64 bits first
  // keeps the sum from overflowing.
  return std::int64_t{value} + BuffRules::GetBuffAmount(player, buff, value, now);
}

std::int64_t BuildingRules::UpgradeEnd(std::int64_t ts, std::int32_t timerHelps, const PlayerFacts& player,
                                       std::int64_t now) {
  if (timerHelps <= 0) return ts;
  // Helps beyond the player's maximum are ignored.
  const std::int64_t helps = std::min<std::int64_t>(timerHelps, MaxTimerHelps(player, now));
  const std::int32_t seconds = BalanceDataFacade::Instance().global_values().TimerHelpDuration;
  // With `ts` at 1000000, 5 helps, a maximum of 3 and 60 seconds for each help, the end moves
  // forward by 180000 to 820000.
  return ts - helps * WithBuffs("timer_help_duration", seconds, player, now) * 1000;
}

std::int64_t BuildingRules::MaxTimerHelps(const PlayerFacts& player, std::int64_t now) {
  return WithBuffs("max_timer_helps", BalanceDataFacade::Instance().global_values().MaxTimerHelps, player, now);
}

std::int64_t BuildingRules::SpeedupMS(const ConsumableConfigData& item) {
  static constexpr std::array<std::string_view, 2> kMethods = {"upgrade_speedup", "building_upgrade_speedup"};
  // Items for other kinds of timers yield 0 here, even if they skip time elsewhere.
  return item.Intersects(kMethods) ? item.SkippedMS() : 0;
}

std::int32_t BuildingRules::PriceToFinish(std::int64_t end, const PlayerFacts& player, std::int64_t now) {
  return Prices::OfSpeedup(BuffRules::ToSeconds(end - now), RushCost::RushCostType::Building, player, now);
}

std::int32_t BuildingRules::ProtectedCoins(const PlayerFacts& player, std::int64_t now) {
  // The local list must outlive `protectingBuilding`, which points into it.
  const auto buildings = player.Buildings();
  const auto* protectingBuilding =
      engine::FindIf(buildings, [](const auto& each) { return each.config->ProtectedSC != 0; });
  // Without a protecting building the base is 0, but the buffs are still applied to it.
  const std::int32_t coins = protectingBuilding ? protectingBuilding->config->ProtectedSC : 0;
  return BuffRules::GetBuffedAmount(player, "playerStat", "protection", "item", "sc", coins, now);
}
