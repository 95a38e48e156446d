#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/sdk/rewards/Buff.h"
#include "engine/core/DateTime.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// What a buff changes about a resource.
enum class ResourcesBuffScope { Any = 0, Redeem = 1, GrowthAmount = 2, GrowthTimeReduce = 3 };

// The balance of a resource: as last reported by the backend, plus its growth and minus what the game has spent since
// then. Buffs of the local player change how much it grows, and how fast.
// Times are in seconds on the server's clock; 0: none.
class ResourcesType {
 public:
  static constexpr std::int64_t kNoMax = std::numeric_limits<std::int64_t>::max();

  ResourcesType(std::string name, const engine::Json& table);

  std::string Name;
  std::int64_t Max = 0;  // growth stops at this balance
  std::int32_t ResVersion = -1;

  std::int64_t Amount() const { return EstimateAmount(); }
  std::int64_t EstimateAmount() const;
  std::int64_t EstimateAmountAt(std::int32_t time) const;  // does not deduct what the game has spent

  std::int32_t LastGrowthTime() const { return lastGrowthTime_; }
  std::int32_t GetNextGrowthAmount() const;
  std::int32_t GetGrowthInterval() const;  // 0: no growth
  std::int32_t GetNextGrowthTime() const;  // time of the first growth step that the reported balance does not include
  std::int32_t GetNextFullGrowthTime() const;
  std::int32_t EstimateNextGrowthTime() const;
  std::int32_t EstimateNextGrowthTimeAt(std::int32_t time) const;

  // Growth times as dates, in UTC or the player's local time. The "unbuffed" ones ignore buffs.
  engine::DateTime GetNextGrowthTime_UTC() const;
  engine::DateTime GetNextGrowthTime_Local() const;
  engine::DateTime GetNextGrowthTime_UTC_unbuffed() const;
  engine::DateTime GetNextFullGrowthTime_UTC() const;
  engine::DateTime GetNextFullGrowthTime_Local() const;
  engine::DateTime GetNextFullGrowthTime_UTC_unbuffed() const;

  bool IsReportedAmountOutOfDate() const;  // whether the amount has changed since the last update
  bool UpdateReportedAmount();             // returns whether it was out of date

  void UseInGame(std::int64_t quantity) { used_ += quantity; }  // deducted until the backend's balance includes it
  void Internal_SetAmount(std::int64_t amount);
  void Internal_SetMax(std::int64_t max) { Max = max; }
  // Negative values change nothing.
  void Internal_SetGrowth(std::int32_t nextAmount, std::int32_t nextTime, std::int32_t nextFullGrowthTime,
                          std::int32_t growthInterval, std::int32_t lastGrowthTime);

  void HandleThreshold(std::int32_t index, std::int32_t value) const;  // notifies the listeners

  BuffList GetBuffs(ResourcesBuffScope scope) const;  // the local player's buffs on this resource
  void ClearBuffCache() { buffChanges_ = ~0u; }       // the next use reloads the buffs

  std::string ToString() const;

 private:
  const BuffList& Buffs(BuffList ResourcesType::*cachedBuffs) const;

  std::int64_t amount_ = 0;
  std::int64_t used_ = 0;
  std::int64_t lastReportedAmount_ = 0;
  std::int32_t lastGrowthTime_ = 0;
  std::int32_t nextGrowthAmount_ = 0;
  std::int32_t nextGrowthTime_ = 0;
  std::int32_t nextFullGrowthTime_ = 0;
  std::int32_t growthInterval_ = 0;
  // Buffs that change this resource, cached because every frame needs them. They are reloaded when the BuffsManager's
  // number of changes is no longer `buffChanges_`.
  mutable BuffList growthAmountBuffs_, growthTimeReduceBuffs_;
  mutable std::uint32_t buffChanges_ = 0;
};

// The balances of a player or an alliance, by resource name.
class ResourcesStatus {
 public:
  ResourcesStatus() = default;
  explicit ResourcesStatus(const engine::Json& table);

  std::vector<ResourcesType> Types;

  const ResourcesType* GetResource(std::string_view name) const;  // null if unknown; valid until the status is replaced
  ResourcesType* GetResource(std::string_view name) {
    return const_cast<ResourcesType*>(std::as_const(*this).GetResource(name));
  }
  std::int64_t GetAmount(std::string_view name) const;  // 0 if unknown
  void OnBuffsUpdated(const Buff& buff);                // reloads the buffs of all resources
  bool Update();                                        // returns whether any amount has changed since the last call
};

}  // namespace Hux::Zentro
