/*
 * Computes balances between the backend's reports: the reported balance plus the growth steps
 * passed since, limited by the maximum, minus what the game has spent. The raw growth fields go
 * through ApplyBuffs in the getters, and the estimates build on those getters, so buffs affect
 * amounts and times alike. ResourcesStatus compares the estimates with the amounts last reported
 * to find out whether listeners need to be told.
 */
#include "client/sdk/goods/ResourcesStatus.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Saturate.h"

namespace Hux::Zentro {

namespace {

// Adds to `value` the change that the buffs make to `base`. The result is at least 0, so that no balance shrinks over
// time.
std::int32_t ApplyBuffs(std::int32_t value, std::int32_t base, const BuffList& buffs) {
  if (buffs.empty()) return value;
  // For an interval of 600 and a buff of -50 percent, the change is -300. Added to the interval
  // this gives 300; added to a growth time of 1,000,000 it gives 999,700.
  const double change = BuffsManager::GetBuffAmount(buffs, static_cast<float>(base));
  return std::max(0, engine::Saturate<std::int32_t>(value + change));
}

}  // namespace

ResourcesType::ResourcesType(std::string name, const engine::Json& table) : Name(std::move(name)) {
  if (!table.IsTable()) return;
  amount_ = lastReportedAmount_ = Dot::Long("v", table);
  lastGrowthTime_ = Dot::Integer("ts", table);
  nextGrowthAmount_ = Dot::Integer("nextGrowthAmount", table);
  nextGrowthTime_ = Dot::Integer("nextGrowthTime", table);
  nextFullGrowthTime_ = Dot::Integer("nextFullGrowthTime", table);
  growthInterval_ = Dot::Integer("growthInterval", table);
  // A resource that does not grow gets its "ts" as next growth time, because
  // IsReportedAmountOutOfDate skips resources whose time is 0. With {"v": 100, "ts": 1}, spending
  // is therefore noticed.
  if (growthInterval_ == 0 && nextGrowthTime_ == 0) nextGrowthTime_ = lastGrowthTime_;
  const std::int64_t max = Dot::Long("max", table);
  // Here a maximum of 0 means no limit, whereas Internal_SetMax stores 0 as it is.
  Max = max > 0 ? max : kNoMax;
}

const BuffList& ResourcesType::Buffs(BuffList ResourcesType::*cachedBuffs) const {
  const Hub* hub = Hub::Instance();
  const BuffsManager* buffs = hub ? hub->BuffsManager : nullptr;
  const std::uint32_t changes = buffs ? buffs->Changes() : 0;
  // Both lists share one counter, so they are reloaded together, whichever of them the caller asks
  // for. ClearBuffCache forces this by storing a number that the counter is not expected to have.
  if (buffChanges_ != changes) {
    buffChanges_ = changes;
    growthAmountBuffs_ = ResourcesManager::GetBuffsForResource(Name, ResourcesBuffScope::GrowthAmount);
    growthTimeReduceBuffs_ = ResourcesManager::GetBuffsForResource(Name, ResourcesBuffScope::GrowthTimeReduce);
  }
  return this->*cachedBuffs;
}

BuffList ResourcesType::GetBuffs(ResourcesBuffScope scope) const {
  return ResourcesManager::GetBuffsForResource(Name, scope);
}

std::int32_t ResourcesType::GetNextGrowthAmount() const {
  return ApplyBuffs(nextGrowthAmount_, nextGrowthAmount_, Buffs(&ResourcesType::growthAmountBuffs_));
}

std::int32_t ResourcesType::GetGrowthInterval() const {
  if (growthInterval_ == 0) return 0;
  return ApplyBuffs(growthInterval_, growthInterval_, Buffs(&ResourcesType::growthTimeReduceBuffs_));
}

// Returns the time of the next growth, which is earlier by as much as buffs shorten the interval.
std::int32_t ResourcesType::GetNextGrowthTime() const {
  // A time of 0 means that there is no next growth and must stay 0; without an interval, buffs
  // have nothing to shorten.
  if (growthInterval_ == 0 || nextGrowthTime_ == 0) return nextGrowthTime_;
  return ApplyBuffs(nextGrowthTime_, growthInterval_, Buffs(&ResourcesType::growthTimeReduceBuffs_));
}

// Spending is deducted after the limit is applied: a balance that has grown to its maximum of 50
// shows 20 once 30 are spent.
std::int64_t ResourcesType::EstimateAmount() const { return EstimateAmountAt(Hux::Time::Now()) - used_; }

std::int64_t ResourcesType::EstimateAmountAt(std::int32_t time) const {
  const std::int64_t interval = GetGrowthInterval();
  const std::int64_t next = GetNextGrowthTime();
  // A balance already above the maximum stays as it is; taking the minimum below would cut 60 down
  // to 50.
  if (interval <= 0 || next == 0 || next > time || Max < amount_) return amount_;
  // The 1 counts the step at `next` itself. With an interval of 360, time `next` + 359 gives 0 + 1
  // = 1 step, and `next` + 360 gives 1 + 1 = 2.
  const std::int64_t grownAmount = GetNextGrowthAmount() * ((time - next) / interval + 1);
  std::int64_t sum = 0;
  // A sum too large for 64 bits lies beyond any maximum, so the maximum is the result.
  return __builtin_add_overflow(amount_, grownAmount, &sum) ? Max : std::min(Max, sum);
}

std::int32_t ResourcesType::EstimateNextGrowthTime() const { return EstimateNextGrowthTimeAt(Hux::Time::Now()); }

std::int32_t ResourcesType::EstimateNextGrowthTimeAt(std::int32_t time) const {
  const std::int32_t interval = GetGrowthInterval();
  const std::int32_t next = GetNextGrowthTime();
  if (interval <= 0 || next == 0 || next > time) return next;
  // Returns the first step strictly after `time`: with `next` 1000 and interval 360, time 1000
  // gives 1360 and time 1360 gives 1720. The maximum plays no part here.
  return next + interval * ((time - next) / interval + 1);
}

std::int32_t ResourcesType::GetNextFullGrowthTime() const {
  const std::int32_t next = GetNextGrowthTime();
  const std::int32_t amount = GetNextGrowthAmount();
  const std::int32_t interval = GetGrowthInterval();
  if (Max == kNoMax || amount <= 0 || interval <= 0) return next;
  // The estimate includes the step at `next`, so only later steps are counted. With balance 40,
  // maximum 50 and 3 per step, 43 are reached at `next`, 7 are missing, and floor(7 / 3) = 2 more
  // intervals follow. The inner minimum keeps a balance above the maximum from giving a negative
  // number of steps.
  const auto missingAmount = static_cast<float>(Max - std::min(Max, EstimateAmountAt(next)));
  const double steps = std::floor(missingAmount / static_cast<float>(amount));
  return engine::Saturate<std::int32_t>(next + interval * steps);
}

engine::DateTime ResourcesType::GetNextGrowthTime_UTC() const { return Hux::Time::FromPosixTime(GetNextGrowthTime()); }
engine::DateTime ResourcesType::GetNextGrowthTime_Local() const { return engine::ToLocal(GetNextGrowthTime_UTC()); }
engine::DateTime ResourcesType::GetNextGrowthTime_UTC_unbuffed() const {
  return Hux::Time::FromPosixTime(nextGrowthTime_);
}
engine::DateTime ResourcesType::GetNextFullGrowthTime_UTC() const {
  return Hux::Time::FromPosixTime(GetNextFullGrowthTime());
}
engine::DateTime ResourcesType::GetNextFullGrowthTime_Local() const {
  return engine::ToLocal(GetNextFullGrowthTime_UTC());
}
engine::DateTime ResourcesType::GetNextFullGrowthTime_UTC_unbuffed() const {
  return Hux::Time::FromPosixTime(nextFullGrowthTime_);
}

void ResourcesType::HandleThreshold(std::int32_t index, std::int32_t value) const {
  const Hub* hub = Hub::Instance();
  // The listeners belong to the hub's manager, so without one there is nobody to notify.
  if (!hub || !hub->ResourcesManager) return;
  engine::NotifyAll("ResourcesManager.OnResourceThreshold", hub->ResourcesManager->OnResourceThreshold, Name, index,
                    value);
}

bool ResourcesType::IsReportedAmountOutOfDate() const {
  return GetNextGrowthTime() != 0 && lastReportedAmount_ != EstimateAmount();
}

bool ResourcesType::UpdateReportedAmount() {
  if (!IsReportedAmountOutOfDate()) return false;
  lastReportedAmount_ = EstimateAmount();
  return true;
}

// Sets the balance reported by the backend. A decrease means that the backend has deducted some of what the game spent,
// so that amount is no longer deducted here. Likewise, an increase settles gains.
void ResourcesType::Internal_SetAmount(std::int64_t amount) {
  const std::int64_t change = amount - amount_;
  // Only a change that runs against `used_` settles it: a fall for spending, which is positive, or
  // a rise for gains, which are negative. With 100 reported and 30 spent, a new balance of 110
  // leaves the 30 deducted and shows 80; a following 80 settles them and still shows 80.
  if (used_ != 0 && change != 0 && (used_ < 0) != (change < 0)) {
    // The smaller of the two amounts is settled, so that `used_` stops at 0 and does not change
    // its sign.
    const std::int64_t settledAmount = std::min(std::abs(change), std::abs(used_));
    used_ += change < 0 ? -settledAmount : settledAmount;
  }
  amount_ = amount;
}

void ResourcesType::Internal_SetGrowth(std::int32_t nextAmount, std::int32_t nextTime, std::int32_t nextFullGrowthTime,
                                       std::int32_t growthInterval, std::int32_t lastGrowthTime) {
  const auto setIfValid = [](std::int32_t& field, std::int32_t value) {
    if (value >= 0) field = value;
  };
  setIfValid(nextGrowthAmount_, nextAmount);
  setIfValid(nextGrowthTime_, nextTime);
  setIfValid(nextFullGrowthTime_, nextFullGrowthTime);
  setIfValid(growthInterval_, growthInterval);
  setIfValid(lastGrowthTime_, lastGrowthTime);
}

std::string ResourcesType::ToString() const {
  using std::chrono::floor, std::chrono::seconds;
  // The amount printed is the reported balance without growth or spending, while the growth values
  // include buffs.
  return fmt::format(
      "[{}] Amount={} Max={} NextGrowthTime={:%m/%d/%Y %H:%M:%S} NextGrowthAmount={} GrowthInterval{} "
      "NextFullGrowthTime{:%m/%d/%Y %H:%M:%S}",
      Name, amount_, Max, floor<seconds>(GetNextGrowthTime_Local()), GetNextGrowthAmount(), GetGrowthInterval(),
      floor<seconds>(GetNextFullGrowthTime_Local()));
}

ResourcesStatus::ResourcesStatus(const engine::Json& table) {
  for (const auto& [name, resource] : table.Members()) Types.emplace_back(std::string(name), resource);
}

const ResourcesType* ResourcesStatus::GetResource(std::string_view name) const {
  return engine::Find(Types, name, &ResourcesType::Name);
}

std::int64_t ResourcesStatus::GetAmount(std::string_view name) const {
  const ResourcesType* type = GetResource(name);
  return type ? type->Amount() : 0;
}

void ResourcesStatus::OnBuffsUpdated(const Buff&) {
  for (ResourcesType& type : Types) type.ClearBuffCache();
}

bool ResourcesStatus::Update() {
  bool hasChanged = false;
  // `|=` calls UpdateReportedAmount on every resource even after a change is found; stopping early
  // would leave the others to be reported by later calls.
  for (ResourcesType& type : Types) hasChanged |= type.UpdateReportedAmount();
  return hasChanged;
}

}  // namespace Hux::Zentro
