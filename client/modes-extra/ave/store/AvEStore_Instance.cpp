// The map as the backend has it, and who flies over it.
#include "client/modes-extra/ave/store/AvEStore.h"

// Stores the map before notifying, so whoever reacts to the notification reads the new one. The
// pointer is taken over without a comparison or a check, so an action that carries no map clears
// the current one. OnTransitionFromCombat also comes through here.
void AvEStore::OnSetInstanceData(const AvE::SetInstanceData& action) {
  Record().InstanceData = action.instanceData;
  Notify();
}

void AvEStore::UpdateInstanceData(const InstancePtr&) {}
void AvEStore::OnNewNodeDiscovered(const AvE::NodeData&) {}
void AvEStore::UpdateVariationData(const AvE::InstanceData&) {}
void AvEStore::CreateTravelersIfNeeded() {}
void AvEStore::UpdateTravelers() {}
void AvEStore::OnInstanceUpdated(const InstancePtr&) {}
void AvEStore::OnInstanceRemoved(const std::string&) {}
void AvEStore::OnAvECreated(const Run&) {}
void AvEStore::OnAvEUpdated(const Run&) {}
void AvEStore::OnAvEResolved(const Run&) {}
void AvEStore::OnAllianceChanged(const std::shared_ptr<Hux::Zentro::Alliance>&) {}
void AvEStore::OnCombatAdded(const std::shared_ptr<const CombatInstanceData>&) {}
void AvEStore::TryToJoinActiveCombat() {}
void AvEStore::CheckPurchasesRefresh() {}
