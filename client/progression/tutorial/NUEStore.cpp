#include "client/progression/tutorial/NUEStore.h"

#include "client/ui/hud/MenuStore.h"

NUEStore::NUEStore() {
  RegisterHandler(&NUEStore::OnRegion);
  RegisterHandler(&NUEStore::OnWorld);
}

void NUEStore::AllowAll() { ReactiveViewLayer::Dispatcher::Dispatch(SetNUECurrencyFlags{HUDCurrencyFlags::All}); }
