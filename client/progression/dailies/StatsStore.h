#pragma once

#include "client/progression/dailies/StatUtils.h"
#include "client/region/RegionActions.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

struct StatsStoreState {
  StatUtils::Claimables LocalStats;  // the goals of the day
};

// Keeps the goals of the day for screens. If many stats change at the same time, the list is updated only once.
class StatsStore : public ReactiveViewLayer::Store<StatsStore, StatsStoreState> {
 public:
  StatsStore();
  void InitLocalStats();  // updates the list immediately

 private:
  void OnWorldInitialized(const WorldInitialized&) { Listen(); }
  void OnRegionInitialized(const RegionInitialized&) { Listen(); }
  void Listen();
  void OnDataChanged();

  bool isDue_ = false;
};
