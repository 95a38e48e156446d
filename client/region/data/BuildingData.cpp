/*
 * Keeps a building's level, its row in the rules and its upgrade timer consistent. StartUpgrade
 * stores the planned end in `ts`, the alliance's help is subtracted only when the end is read, and
 * FinalizeUpgrade moves on to the row that the current one names as its successor. Each change of
 * level goes through SetIdle, so no timer or help is carried over to the next level.
 */
#include "client/region/data/BuildingData.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/BuffRules.h"
#include "client/rules/region/BuildingRules.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

std::int32_t LevelOf(std::string_view configId) {
  // Takes the last two characters, or the whole id if it is shorter: "hall_02" gives 2, while
  // "hall" gives "ll" and throws.
  const std::string_view digits = configId.substr(configId.size() - std::min<std::size_t>(configId.size(), 2));
  if (const auto level = engine::TextToInteger<std::int32_t>(digits)) return *level;
  throw std::invalid_argument(fmt::format("The ID of the building \"{}\" does not end in a level", configId));
}

}  // namespace

BuildingData::BuildingData(std::string entityId, std::string configId, RegionPos pos)
    : entityId(std::move(entityId)), buildingConfigId(std::move(configId)), pos(pos) {
  if (buildingConfigId.empty()) {
    engine::log::Error("ERROR: User {} is broken, fixing illegally", LocalPlayerUtils::uid());
    // The replacement ends in a level, so LevelOf below yields 1 instead of throwing on an empty
    // id.
    buildingConfigId = "tl_harvesterWood_01";
  }
  level = LevelOf(buildingConfigId);
}

void BuildingData::Init() {
  const BuildingConfig* config = Config();
  if (!config) return;
  if (config->BuildingClass == BuildingConfig::CRAFTING) craftList.emplace();
  if (config->BuildingClass == BuildingConfig::HARVESTER) harvestData.emplace();
}

const BuildingConfig* BuildingData::Config() const {
  const RulesFacade& rules = RulesFacade::Instance();
  // The cache is valid for one set of rules and one id. The rules are compared first, because a
  // row cached from other rules must not be read any more. A missing row is looked up again on
  // each call.
  if (rules_ != &rules || !config_ || config_->id != buildingConfigId) {
    const bool wasMissing = rules_ == &rules && !config_;  // logged already
    config_ = rules.GetBuildingConfig(buildingConfigId, /*allowInvalid=*/true);
    rules_ = &rules;
    // Only logs a missing row, so that the rest of the town still works.
    if (!wasMissing && !config_ && !buildingConfigId.empty()) {
      engine::log::Error("No rules for the building {}, \"{}\"", entityId, buildingConfigId);
    }
  }
  return config_;
}

std::int64_t BuildingData::UpgradeDuration() const {
  return Config() ? BuildingRules::UpgradeDuration(*Config(), LocalPlayer(), Hux::Time::NowMS()) : -1;
}

std::int64_t BuildingData::GetUpgradeCompleteTimestamp() const {
  // Without help the stored end is exact, and an idle building returns 0 here.
  if (timerHelps <= 0 && ts >= 0) return ts;  // the usual case, kept fast
  const std::int64_t now = Hux::Time::NowMS();
  if (ts < 0) {
    const std::int32_t seconds = BalanceDataFacade::Instance().global_values().TimerHelpDuration;
    const std::int32_t bonus = BuffRules::GetBuffAmount(LocalPlayer(), "timer_help_duration", seconds, now);
    engine::log::Error("GetUpgradeCompleteTimestamp helpCount={} duration={} durationFromBuffs={}",
                       std::min<std::int64_t>(timerHelps, BuildingRules::MaxTimerHelps(LocalPlayer(), now)),
                       std::int64_t{seconds} + bonus, bonus);
    engine::log::Error("You have corrupt building data!! config Id: {}", buildingConfigId);
  }
  return BuildingRules::UpgradeEnd(ts, timerHelps, LocalPlayer(), now);
}

std::int64_t BuildingData::CurrentUpgradeDuration(std::int64_t now) const {
  const std::int64_t end = GetUpgradeCompleteTimestamp();
  return end <= 0 ? 0 : end - now;
}

bool BuildingData::StartUpgrade(std::int64_t now, std::int32_t slot) {
  if (IsUpgrading()) return false;
  const std::int64_t duration = Config() ? BuildingRules::UpgradeDuration(*Config(), LocalPlayer(), now) : -1;
  // Covers both a building without a row, whose duration is -1, and an upgrade that takes no time.
  if (duration <= 0) return false;
  if (now + duration <= 0) {
    throw std::logic_error(fmt::format(
        "UpgradeCompleteTimestamp has been corrupted!!  Now timestamp: {}, durationBuff: {}", now, duration));
  }
  // Must come before the new values are set, since it clears `ts` and the builder. It also drops
  // help left from an earlier upgrade.
  SetIdle();
  ts = now + duration;
  builderIndex = slot;
  return true;
}

void BuildingData::FinalizeUpgrade() {
  // Finishing twice is harmless: the first call sets `ts` to 0, so the second returns here without
  // raising the level.
  if (GetUpgradeCompleteTimestamp() <= 0) return;
  const BuildingConfig* config = Config();
  if (!config || config->UpgradesTo.empty()) return SetIdle();  // there is no next level
  SetLevel(level + 1, config->UpgradesTo);
}

void BuildingData::SetLevel(std::int32_t newLevel, std::string configId) {
  SetIdle();
  level = newLevel;
  buildingConfigId = std::move(configId);
}

void BuildingData::SetIdle() {
  ts = 0;
  timerHelps = 0;
  helpRequested = false;
  builderIndex = -1;
}
