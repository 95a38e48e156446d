/*
 * Mirrors the requester's sectors in view into a state for the views. WorldInitialized connects
 * the store and builds a first state; later, a change of the active set or new data for an active
 * sector rebuilds the whole list, until WorldShutdown disconnects the store and empties it.
 */
#include "client/world/data/SectorStore.h"

#include "client/world/data/SectorDataRequester.h"
#include "engine/core/Find.h"

SectorStore::SectorStore() {
  RegisterHandler(&SectorStore::OnWorldInitialized);
  RegisterHandler(&SectorStore::OnWorldShutdown);
}

void SectorStore::OnWorldInitialized(const WorldInitialized&) {
  StopListening();  // prevents duplicate listeners if the map is initialized twice
  auto* requester = SectorDataRequester::GetInstance();
  if (!requester) return;
  requester->onActiveSectorsChanged += {this, &SectorStore::UpdateState};
  requester->onSectorDataUpdated += {this, &SectorStore::OnSectorDataUpdated};
  UpdateState();
}

void SectorStore::OnWorldShutdown(const WorldShutdown&) {
  StopListening();
  SetState({});
}

void SectorStore::StopListening() {
  auto* requester = SectorDataRequester::GetInstance();
  if (!requester) return;
  requester->onActiveSectorsChanged -= {this, &SectorStore::UpdateState};
  requester->onSectorDataUpdated -= {this, &SectorStore::OnSectorDataUpdated};
}

void SectorStore::UpdateState() {
  const SectorDataRequester& requester = *SectorDataRequester::GetInstance();
  SectorStoreState state;
  for (const WorldShared::SectorPos pos : requester.ActiveSectors()) {
    // Sectors without data yet are left out, so the list can be shorter than ActiveSectors and
    // positions in the two need not match.
    if (auto sector = requester.GetSectorData(pos)) state.ActiveSectors.push_back(std::move(sector));
  }
  SetState(std::move(state));
}

void SectorStore::OnSectorDataUpdated(const std::shared_ptr<WorldShared::SectorData>& sector) {
  // Updates out of view are ignored, which spares the views a new state.
  if (engine::Contains(SectorDataRequester::GetInstance()->ActiveSectors(), sector->pos)) UpdateState();
}

void SectorStore::ForceDirty() {
  ForceDebugRefresh = true;
  Notify();
}
