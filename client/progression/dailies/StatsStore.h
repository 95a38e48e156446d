#pragma once

#include "client/progression/dailies/StatUtils.h"
#include "client/ui/view/Store.h"
#include "client/region/RegionActions.h"
#include "client/world/data/WorldActions.h"

struct StatsStoreState {
  StatUtils::Claimables LocalStats;  // the goals of the day
};

// Keeps the goals of the day for screens. Many stats that change at once make one new list.
class StatsStore : public ReactiveViewLayer::Store<StatsStore, StatsStoreState> {
 public:
  StatsStore();
  void InitLocalStats();  // now

 private:
  void OnWorldInitialized(const WorldInitialized&) { Listen(); }
  void OnRegionInitialized(const RegionInitialized&) { Listen(); }
  void Listen();
  void OnDataChanged();

  bool isDue_ = false;
};
