#pragma once

#include <memory>
#include <vector>

#include "client/rules/world/SectorData.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

struct SectorStoreState {
  // The known sectors in view. A changed sector is a new record, so comparing pointers is enough to find changes.
  std::vector<std::shared_ptr<WorldShared::SectorData>> ActiveSectors;
};

// The part of the continent that the map shows while it is open.
class SectorStore : public ReactiveViewLayer::Store<SectorStore, SectorStoreState> {
 public:
  SectorStore();

  // For debugging: makes views redraw every sector, changed or not, and then clear ForceDebugRefresh.
  void ForceDirty();
  bool ForceDebugRefresh = false;

 private:
  void OnWorldInitialized(const WorldInitialized&);
  void OnWorldShutdown(const WorldShutdown&);
  void StopListening();
  void UpdateState();
  void OnSectorDataUpdated(const std::shared_ptr<WorldShared::SectorData>& sector);
};
