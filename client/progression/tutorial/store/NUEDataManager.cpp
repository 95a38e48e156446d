/*
 * Keeps the session's copy of the tutorial record up to date and tells listeners about changes. On
 * connecting, the record comes from the login data or, if it isn't there, from a fetch; both ways
 * lead through OnFetched. Later updates arrive in Async, which protects the step that the player
 * has reached locally. Startup clears the record before a new session.
 */
#include "client/progression/tutorial/store/NUEDataManager.h"

#include "client/core/data/Dot.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Class.h"
#include "engine/core/NotifyAll.h"

using Hux::Zentro::SubSystemState;

namespace {

NUEData ReadProgress(const engine::Json& data) { return engine::ReadRecord<NUEData>(data, "nueData"); }

}  // namespace

NUEDataManager::Record NUEDataManager::Current() {
  const auto* manager = Hux::Zentro::Hub::Find<NUEDataManager>();
  return manager ? manager->Data() : nullptr;
}

NUEDataManager::Record NUEDataManager::Tutorial() {
  const Record data = Current();
  return data && data->enabled ? data : nullptr;
}

bool NUEDataManager::HasActiveModule() {
  const Record progress = Tutorial();
  return progress && !progress->currentModule.empty();
}

void NUEDataManager::UpdateRecord(NUEData progress) {
  // The existing object is overwritten, not replaced, so everyone who holds the shared pointer
  // sees the new values.
  if (!nueData) nueData = std::make_shared<NUEData>();
  *nueData = std::move(progress);
}

void NUEDataManager::Startup() {
  nueData = nullptr;
  NUEStore::Instance().Startup();
}

HUDVisibilityFlags NUEDataManager::GetCurrentHUDVisibilityFlags(const ClientContinentContext* context) const {
  return NUEUtils::GetCurrentNUEHUDVisibility(context, nueData.get());
}

void NUEDataManager::Initialize(const Hux::Zentro::Config&) { _api.emplace(*Hub().ApiEndPoint()); }

void NUEDataManager::Connect() {
  const Json found = Hux::Dot::Object("nueData", Hub().LoginManager->LoginData());
  // The manager is connected only after the reply. The callback also runs after an error, so a
  // failed fetch doesn't stop the login.
  if (found.IsNull()) return Sync([this](const Record&) { SetState(SubSystemState::Connected); });
  OnFetched({}, found);
  SetState(SubSystemState::Connected);
}

void NUEDataManager::Disconnect(bool) { SetState(SubSystemState::Disconnected); }

void NUEDataManager::Sync(Hux::Action<const Record&> callback) {
  _api->FetchNUEData(InSession([this, callback = std::move(callback)](const std::string& error, const Json& table) {
    OnFetched(error, table);
    if (callback) callback(nueData);
  }));
}

void NUEDataManager::OnFetched(const std::string& error, const Json& table) {
  if (!error.empty()) engine::log::Error("OnFetchedPlayerData {}", error);
  // The record is read completely before it is stored, so data that can't be read leaves the
  // previous record as it was.
  if (table.IsTable()) engine::Guarded("reading the tutorial's progress", [&] { UpdateRecord(ReadProgress(table)); });
  // Both events are sent after a failure too, and listeners then get the old record or null.
  engine::NotifyAll("NUEDataManager.OnFetchNUEDataComplete", OnFetchNUEDataComplete, nueData);
  engine::NotifyAll("NUEDataManager.OnNUEDataChanged", OnNUEDataChanged, nueData);
}

void NUEDataManager::Async(const std::string& message, const Json& payload) {
  const bool isUpdate = message == "dataUpdated";
  if (!isUpdate && message != "debugDataUpdated") return;
  NUEData progress = ReadProgress(payload);
  // This has to be compared before the record is overwritten. Without a record, the old module
  // counts as empty.
  const bool isSameModule = progress.currentModule == (nueData ? nueData->currentModule : std::string());
  // Keeps the local step, because the backend only receives steps that are saved.
  if (isUpdate && isSameModule && nueData) {
    progress.currentStep = nueData->currentStep;
    progress.uiReady = nueData->uiReady;
  }
  UpdateRecord(std::move(progress));
  // An ordinary update within the same module is stored silently; a debug update is always
  // announced.
  if (isUpdate && isSameModule) return;
  engine::NotifyAll("NUEDataManager.OnNUEDataChanged", OnNUEDataChanged, nueData);
}
