#include "client/modes-extra/ave/store/AvEStore.h"

#include "client/core/runtime/Time.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"

AvEViewState AvEState::ViewState() const {
  if (!InstanceData) return AvEViewState::Invalid;
  if (InstanceData->endTS < Hux::Time::Now()) return AvEViewState::Ended;
  return AvEUtils::IsLocalPlayerParticipating(*InstanceData) ? AvEViewState::Default : AvEViewState::OtherSquad;
}

AvEStore::AvEStore() { RegisterHandler(&AvEStore::OnSetInstanceData); }

void AvEStore::OnSetInstanceData(const AvE::SetInstanceData& action) {
  SetState({.InstanceData = action.instanceData});
}
