// Shows what has happened on the map while the player was away.
#include "client/modes-extra/ave/store/AvEStore.h"

void AvEStore::OnStartReplay(const AvE::StartReplay&) {}
void AvEStore::OnPlayReplay(const AvE::PlayReplay&) { ReactiveViewLayer::Dispatcher::Dispatch(AvE::ReplayComplete()); }
void AvEStore::OnPauseReplay(const AvE::PauseReplay&) {}
void AvEStore::OnStepReplay(const AvE::StepReplay&) {}
void AvEStore::UpdateReplay() {}
