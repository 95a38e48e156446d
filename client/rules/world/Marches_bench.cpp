/*
 * Measures march progress and army health over 10,000 generated armies, each next to a baseline
 * that does the same kind of calculation directly on the records. All four benchmarks run through
 * BenchAllMarches, which builds the armies once and then calls the given function for each of them
 * per iteration. The clock stands still, so every iteration does the same work.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "client/rules/world/Clock.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/MovementUtils.h"

// Benchmarks what the map calculates for each entity in each frame against plain arithmetic on the same records.
namespace WorldShared {
namespace {

struct FrameTime : ContinentContext, IClock {
  // The measured functions are expected to do without the continent. A call would end the run at
  // once.
  const ContinentFacade& continent() const override { std::abort(); }
  const IClock& clock() const override { return *this; }
  bool IsInCombat(EntityData&) const override { return false; }
  std::int64_t GetTime() const override { return now; }
  std::int64_t now = 1'600'000'000'000;
};

std::vector<std::shared_ptr<EntityData>> MakeMarches(const FrameTime& time) {
  std::vector<std::shared_ptr<EntityData>> entities;
  for (int i = 0; i < 10'000; ++i) {
    // Every third army has equal start and end positions and therefore stands still. The others
    // left i milliseconds ago and arrive in 100 * i, so none of them has arrived.
    const EntityPosData pos({i % 100, i / 100}, {i % 100 + i % 3, i / 100}, time.now - i, time.now + 100 * i);
    entities.push_back(
        std::make_shared<EntityData>(EntityType::Army, "c", i, std::to_string(i), EntityFaction::Kovant, pos));
    for (const std::string_view type : {"AP_default", "stat.moveSpeed", "chlth"}) {
      // Expires after the fixed time, so no attribute is ever dropped as expired.
      entities.back()->attributes.push_back({std::string(type), 0.5, time.now + 1000 + i, StackType::Add, {}, {}});
    }
  }
  return entities;
}

void BenchAllMarches(benchmark::State& state, auto&& function) {
  const FrameTime time;
  const auto entities = MakeMarches(time);
  const ContinentContext* context = &time;
  benchmark::DoNotOptimize(context);  // prevents the compiler from resolving the virtual calls
  for (auto _ : state) {
    for (const auto& entity : entities) benchmark::DoNotOptimize(function(*context, *entity));
  }
  // Lets the report show the rate per entity, not just per pass over all of them.
  state.SetItemsProcessed(state.iterations() * std::ssize(entities));
}

void GetMarchProgressBaseline(benchmark::State& state) {
  BenchAllMarches(state, [](const ContinentContext& context, const EntityData& entity) {
    const EntityPosData& pos = entity.pos;
    const std::int64_t now = context.clock().GetTime();
    if (pos.prev == pos.next || now >= pos.nextTS) return 1.0f;
    const float duration = static_cast<float>(pos.nextTS - pos.prevTS) / 1000 - 0.02f;
    const float elapsed = static_cast<float>(now - pos.prevTS) / 1000 - 0.01f;
    // For i = 100 this is (0.1 - 0.01) / (10.1 - 0.02), about 0.009. For i = 1 the elapsed time is
    // negative and the lower limit applies.
    return std::clamp(elapsed / duration, 0.001f, 0.999f);
  });
}
BENCHMARK(GetMarchProgressBaseline)->Unit(benchmark::kMicrosecond);

void GetMarchProgress(benchmark::State& state) {
  BenchAllMarches(state, [](const ContinentContext& context, const EntityData& entity) {
    if (!MovementUtils::IsMoving(entity)) return 1.0f;
    return MovementUtils::GetProgress(context, entity);
  });
}
BENCHMARK(GetMarchProgress)->Unit(benchmark::kMicrosecond);

void GetArmyHealthBaseline(benchmark::State& state) {
  BenchAllMarches(state, [](const ContinentContext& context, const EntityData& entity) {
    const std::int64_t now = context.clock().GetTime();
    double health = 0;
    bool isKnown = false;
    for (const EntityAttribute& attribute : entity.attributes) {
      // An expiry time of 0 means that the attribute does not expire.
      if (attribute.expireTS != 0 && attribute.expireTS <= now) continue;
      if (attribute.type != EntityAttribute::COMMANDER_HEALTH) continue;
      health += attribute.data;
      isKnown = true;
    }
    // An army without a health attribute counts as having full health, not none.
    return isKnown ? static_cast<float>(health) : 1;
  });
}
BENCHMARK(GetArmyHealthBaseline)->Unit(benchmark::kMicrosecond);

void GetArmyHealth(benchmark::State& state) {
  BenchAllMarches(state, [](const ContinentContext& context, EntityData& entity) {
    return EntityUtils::GetHealth(context, entity);
  });
}
BENCHMARK(GetArmyHealth)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace WorldShared
