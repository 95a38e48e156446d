/*
 * Gathers the pieces of a group at creation, then switches them together between harvested and
 * harvestable. SetAsUnharvestable works out when the pieces ripen, marks them and starts a routine
 * that waits for that time; ForceSetAsHarvestable stops the wait and ripens them at once.
 */
#include "client/army/harvest/HarvestableObject.h"

#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

REGISTER_CLASS(Harvestable, engine::Component);
REGISTER_CLASS(HarvestableObject, engine::Component);

void HarvestableObject::OnCreate() {
  const auto add = [this](Harvestable* piece) {
    // The index is the list size before the push, so preloaded pieces come first and a missing
    // piece leaves no gap.
    if (piece) InitHarvestable(*piece, static_cast<int>(m_harvestableObjs.size()));
  };
  for (const auto& piece : HarvestablePreloaded) add(piece.Get());
  for (const auto& spot : HarvestableObjectSpots) {
    add(Hux::Util::AddChild(spot, HarvestableObjPrefab)->Get<Harvestable>());
  }
}

void HarvestableObject::InitHarvestable(Harvestable& piece, int index) {
  piece.IsReady = piece.IsCooldownReady = true;
  piece.Index = index;
  m_harvestableObjs.push_back(&piece);
}

void HarvestableObject::SetAsUnharvestable(std::int64_t finishTimestamp, bool isReload) {
  constexpr std::int64_t kFallbackCooldownMS = 10'000;
  const int duration = First() ? First()->GetPreCooldownDuration() : 0;
  // With a finish at 60,000 ms and a lead of 2 s, the pieces ripen at 58,000 ms. The 64-bit factor
  // keeps the product from overflowing an int.
  m_cooldownTime = finishTimestamp - duration * std::int64_t{1000};
  if (m_cooldownTime <= 0) {
    engine::log::Warning(
        "SetAsUnharvestable called with negative cooldown time. finishTimestamp={}, preCooldownDuration={}. Resetting "
        "m_cooldownTime to ten seconds for animation purposes. If this is called from 'accrue' then finishTimestamp "
        "param should be the time at which the result will reach 1.0f.",
        finishTimestamp, duration);
    m_cooldownTime = Hux::Time::NowMS() + kFallbackCooldownMS;
  }
  for (const auto& piece : m_harvestableObjs) {
    if (piece) piece->SetAsUnharvestable(isReload);
  }
  StopRoutine(m_cooldown);
  // Started after the pieces are marked: if the time has already passed, the routine ripens them
  // within this call.
  m_cooldown = StartRoutine(StartCooldownCor());
}

void HarvestableObject::ForceSetAsHarvestable() {
  StopRoutine(m_cooldown);
  SetAllAsHarvestable();
}

engine::Routine HarvestableObject::StartCooldownCor() {
  while (m_cooldownTime > Hux::Time::NowMS()) co_await engine::Seconds(0.1f);
  SetAllAsHarvestable();
}

void HarvestableObject::SetAllAsHarvestable() {
  for (const auto& piece : m_harvestableObjs) {
    if (piece) piece->SetAsHarvestable();
  }
}
