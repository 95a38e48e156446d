/*
 * Rebuilds the goals through StatUtils when the world or a region is initialized and when stats
 * change, and publishes them with SetState.
 */
#include "client/progression/dailies/StatsStore.h"

#include "client/core/runtime/Coroutines.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"

StatsStore::StatsStore() {
  RegisterHandler(&StatsStore::OnWorldInitialized);
  RegisterHandler(&StatsStore::OnRegionInitialized);
}

// Subscribes again on each call, since the manager may have been replaced.
void StatsStore::Listen() {
  if (auto* stats = Hux::Zentro::Hub::Find<Hux::Zentro::StatsManager>()) {
    const Hux::Action<> changed(this, &StatsStore::OnDataChanged);
    // Removing the handler first prevents a double subscription if the manager is still the same.
    stats->DataChanged -= changed;
    stats->DataChanged += changed;
  }
  InitLocalStats();
}

void StatsStore::OnDataChanged() {
  // An update is already queued; InitLocalStats clears the flag.
  if (std::exchange(isDue_, true)) return;
  Hux::Coroutines::EndOfFrame([this] { InitLocalStats(); });
}

void StatsStore::InitLocalStats() {
  isDue_ = false;
  SetState({StatUtils::GetDailyObjectives()});
}
