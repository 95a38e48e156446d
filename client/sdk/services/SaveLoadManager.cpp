/*
 * Collects the state of registered objects into one document and hands it to the DataManager, or
 * distributes a loaded document among them. Save and Load only note a request; Update later starts
 * SaveAll or LoadAll, one at a time. Connect requests the first load, and the state becomes
 * Connected at the end of SaveAfterLoad. The routines work through _remainingObjects, which
 * Unregister can shorten between frames. Reset increments _session, by which waiting routines and
 * late answers recognise that their session is over.
 */
#include "client/sdk/services/SaveLoadManager.h"

#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/services/DataManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/gui/DevMenu.h"

namespace Hux::Zentro {

namespace {

// Logs exceptions, so that a failure affects only one object.
Coroutines::Routine GuardedStep(Coroutines::Routine step, std::string key) {
  // An exception from the step surfaces at co_await, so the await itself must be inside the try
  // block. The key is taken by value because this routine may outlive the caller's string.
  try {
    co_await std::move(step);
  } catch (...) {
    engine::log::CurrentException(fmt::format("saving or loading \"{}\"", key));
  }
}

}  // namespace

void SaveLoadManager::Initialize(const Config& config) { _config = config.SaveLoadConfig; }

Id SaveLoadManager::LocalId() const { return Hub().LoginManager->LocalUserId(); }
Id SaveLoadManager::LoadedId() const { return _loadedId.Valid() ? _loadedId : LocalId(); }

// A document without a version counts as current. The version is stored as text, so "1" matches 1.
int SaveLoadManager::GetVersion(const Json& data) const { return Dot::Integer(kVersionKey, data, Version()); }

void SaveLoadManager::Register(ISaveLoadInterface& obj) {
  Unregister(obj);
  _saveMap.push_back(&obj);
}

// The object may be destroyed right after this call, so its pointer must also leave the pending
// save and the list of the running task.
void SaveLoadManager::Unregister(ISaveLoadInterface& obj) {
  std::erase(_saveMap, &obj);
  std::erase(_remainingObjects, &obj);
  if (_pendingSave) std::erase(_pendingSave->interfaces, &obj);
}

ISaveLoadInterface* SaveLoadManager::TakeNextObject() {
  if (_remainingObjects.empty()) return nullptr;
  ISaveLoadInterface* next = _remainingObjects.front();
  // Removed before it is processed, so no iterator is held while a routine is suspended and the
  // list may change.
  _remainingObjects.erase(_remainingObjects.begin());
  return next;
}

void SaveLoadManager::Load(Id userId, bool ignoreLoginData) {
  _doLoad = true;
  _ignoreLoginData = ignoreLoginData;
  _loadId = userId;
}

Coroutines::RoutineHandle SaveLoadManager::Save(bool ignoreSaveError, const Objects& saveLoad) {
  SaveApiCallStart = false;
  if (!_pendingSave) _pendingSave = {.id = _nextSaveId++, .ignoreSaveError = ignoreSaveError, .interfaces = {}};
  // Each request restarts the delay. With a SaveDelay of 2 seconds, requests at 0 and 1.5 seconds
  // are written together at about 3.5 seconds.
  _saveDelay = _config.SaveDelay;
  for (ISaveLoadInterface* object : saveLoad.empty() ? _saveMap : saveLoad) {
    if (!engine::Contains(_pendingSave->interfaces, object)) {
      _pendingSave->interfaces.push_back(object);
    }
  }
  return Wait(_pendingSave->id);
}

// Returns a routine that runs until this save has finished, or the session has ended.
Coroutines::RoutineHandle SaveLoadManager::Wait(std::int32_t saveId) {
  // The lambda captures nothing, because it is gone when the routine resumes; its parameters live
  // on in the routine. The session is compared too, since Reset starts the save numbers again from
  // 1.
  const auto wait = [](SaveLoadManager* self, std::int32_t id, int session) -> Coroutines::Routine {
    while (self->_session == session && self->_doneSaveId < id) co_await engine::NextFrame();
  };
  return StartRoutine(wait(this, saveId, _session));
}

void SaveLoadManager::Connect() {
  SetState(SubSystemState::Connecting);
  _ownId = LocalId();
  Load(_ownId, /*ignoreLoginData=*/false);
}

void SaveLoadManager::Disconnect(bool isLogout) {
  // Must come before Reset, which drops the pending save. Requiring that the player's own document
  // was loaded keeps unloaded state, or that of another player, from overwriting it.
  if (isLogout && _pendingSave && State() == SubSystemState::Connected && _loadedId == _ownId) SaveAtSessionEnd();
  SetState(SubSystemState::Disconnected);
  Reset();
  Hub().DataManager->Reset();
}

// Executes the pending save requests at the end of the session. Objects that need several frames to save are left out.
void SaveLoadManager::SaveAtSessionEnd() {
  const Json data = Json::Table();
  _remainingObjects = _pendingSave->interfaces;
  while (ISaveLoadInterface* object = TakeNextObject()) StartRoutine(SaveObject(object, _ownId, data));
  AddMetadata(data);
  Hub().DataManager->SaveAtSessionEnd(_ownId, data);
}

// Copies of a Json table share their content, so setting values in this by-value parameter changes
// the caller's document. SaveObject relies on the same.
void SaveLoadManager::AddMetadata(Json document) const {
  document.Set(kVersionKey, std::to_string(Version()));
  document.Set("platform", "Android");
}

void SaveLoadManager::Reset() {
  Coroutines::Stop(_work);
  ++_session;
  _nextSaveId = 1;
  _doneSaveId = 0;
  _loadId = _loadedId = Id::Null;
  _pendingSave.reset();
  _isLoading = _isSaving = _doLoad = _ignoreLoginData = false;
  SaveApiCallStart = true;
}

void SaveLoadManager::EndSessionWithError(int session, const std::string& error) {
  if (session == _session) Hub().FatalError(error);
}

void SaveLoadManager::Async(const std::string& message, const Json&) {
  const std::string lowerMessage = engine::ToLower(message);
  if (lowerMessage == "save") {
    Save({});
  } else if (lowerMessage == "load") {
    Load(LocalId(), /*ignoreLoginData=*/true);
  } else {
    engine::log::Warning("SaveLoadManager ignores the unknown push {}", message);
  }
}

void SaveLoadManager::Update() {
  // A pending save goes first and holds back a requested load, which would otherwise replace the
  // state that is still to be written. _doLoad stays set until the load can start.
  if (_isSaving || _isLoading || SaveWhenDue() || !_doLoad) return;
  _doLoad = false;
  _work = StartRoutine(LoadAll(_loadId.Valid() ? _loadId : LocalId()));
}

bool SaveLoadManager::SaveWhenDue() {
  if (!_pendingSave) return false;
  _saveDelay -= Time::deltaTime();
  if (_saveDelay > 0) return true;
  // The request stays pending, and returning false lets Update start the load that it depends on.
  // After another player's document was loaded, saving is blocked in the same way until the local
  // player's is loaded again.
  if (!_loadedId.Valid() || _loadedId != LocalId()) {
    Debug::LogError("Cant save because we havent loaded yet!");
    return false;
  }
  // Emptied before the routine starts, so requests made during the save form a new one with the
  // next id.
  _work = StartRoutine(SaveAll(*std::exchange(_pendingSave, std::nullopt)));
  return true;
}

Coroutines::Routine SaveLoadManager::SaveObject(ISaveLoadInterface* object, Id id, Json document) {
  const std::string key(object->Key());  // copied, because the object may be destroyed while it saves
  const Json part = Json::Table();
  co_await GuardedStep(object->Save(id, part), key);
  document.Set(key, part);
}

Coroutines::Routine SaveLoadManager::SaveAll(SaveInfo save) {
  _isSaving = true;
  const Id id = LocalId();
  Json data = Json::Table();
  _remainingObjects = save.interfaces;
  while (ISaveLoadInterface* object = TakeNextObject()) co_await SaveObject(object, id, data);
  AddMetadata(data);
  const auto isWritten = std::make_shared<bool>(false);
  // The answer may arrive after Reset has stopped this routine, so the flag is shared and the
  // session is remembered. A refused save also sets the flag; otherwise the loop below would not
  // end.
  const auto onSaved = [=, this, session = _session, isStrict = !save.ignoreSaveError](const std::string& error) {
    *isWritten = true;
    if (!error.empty() && isStrict) EndSessionWithError(session, error);
  };
  Hub().DataManager->Save(id, data, onSaved);
  while (!*isWritten) {
    co_await engine::NextFrame();
    SaveApiCallStart = true;
  }
  _isSaving = false;
  // Saves run one after another in the order of their ids, so counting is enough: after the first,
  // _doneSaveId is 1 and the routines waiting for id 1 end.
  ++_doneSaveId;
}

// An empty key loads the whole document.
Coroutines::Routine SaveLoadManager::Fetch(Id id, std::string key, std::shared_ptr<Document> document) {
  const auto onLoaded = [this, document, session = _session](const std::string& error, Data& data) {
    *document = {data.data, true, !error.empty()};
    if (!error.empty()) EndSessionWithError(session, error);
  };
  Hub().DataManager->Load(id, key, onLoaded, _ignoreLoginData);
  while (!document->isAnswered) co_await engine::NextFrame();
}

// An object without an entry in the document gets an empty table, and so starts from its defaults.
static engine::Json TableOrEmpty(const engine::Json& data) { return data.IsTable() ? data : engine::Json::Table(); }

Coroutines::RoutineHandle SaveLoadManager::LoadSingle(Id userId, ISaveLoadInterface& loader) {
  return StartRoutine(LoadObject(userId, &loader));
}

Coroutines::Routine SaveLoadManager::LoadObject(Id id, ISaveLoadInterface* object) {
  const std::string key(object->Key());
  const auto document = std::make_shared<Document>();
  co_await Fetch(id, key, document);
  if (document->hasFailed) co_return;
  co_await object->Load(id, TableOrEmpty(document->data[key]));
  co_await object->PostLoad(id);
  _ignoreLoginData = false;
}

Coroutines::RoutineHandle SaveLoadManager::DebugClear() { return StartRoutine(ClearDocument()); }
Coroutines::RoutineHandle SaveLoadManager::ResetAndReload() { return StartRoutine(ClearAndLoad()); }

static const engine::DevMenu forget("Player/Forget their settings", [] {
  // The menu entry exists independently of a hub, so the manager may be missing.
  auto* saves = Hub::Find<SaveLoadManager>();
  if (saves && saves->State() == SubSystemState::Connected) saves->ResetAndReload();
});

Coroutines::Routine SaveLoadManager::ClearAndLoad() {
  const int session = _session;
  co_await engine::Ended(Save({}));  // completes pending saves, which would otherwise restore the old state
  // This routine is not held in _work, so Reset does not stop it. Comparing the session after each
  // wait keeps it from clearing or loading in a later one.
  if (session != _session) co_return;
  co_await engine::Ended(DebugClear());
  if (session == _session) Load(LocalId(), /*ignoreLoginData=*/true);
}

Coroutines::Routine SaveLoadManager::ClearDocument() {
  // Version 0 differs from a configured version such as 1, so the next LoadAll discards the
  // document and gives each object an empty table.
  Json emptyDocument = Json::Table({{kVersionKey, 0}});
  for (const ISaveLoadInterface* object : _saveMap) emptyDocument.Set(object->Key(), Json::Table());
  const auto isWritten = std::make_shared<bool>(false);
  Hub().DataManager->Save(LocalId(), emptyDocument, [isWritten](const std::string&) { *isWritten = true; });
  while (!*isWritten) co_await engine::NextFrame();
}

Coroutines::Routine SaveLoadManager::LoadAll(Id id) {
  _isLoading = true;
  const auto document = std::make_shared<Document>();
  co_await Fetch(id, {}, document);
  // Set before the objects load, so LoadedId already names this player in their Load and PostLoad.
  _loadedId = id;

  Json savedData = document->data;
  if (GetVersion(savedData) != Version()) {
    Debug::Log("Version Mismatch, defaulting data!!");
    savedData = Json::Table();
  }
  _remainingObjects = _saveMap;
  while (ISaveLoadInterface* object = TakeNextObject()) {
    co_await GuardedStep(object->Load(id, TableOrEmpty(savedData[object->Key()])), std::string(object->Key()));
  }
  // A second pass, so that each PostLoad runs after the Load step of the other objects has ended.
  _remainingObjects = _saveMap;
  while (ISaveLoadInterface* object = TakeNextObject()) {
    co_await GuardedStep(object->PostLoad(id), std::string(object->Key()));
  }
  // Another player's document is only read: nothing is written back, and the state does not
  // change.
  if (id == LocalId()) co_await SaveAfterLoad(id);
  _isLoading = _ignoreLoginData = false;
  IsReady = true;
}

Coroutines::Routine SaveLoadManager::SaveAfterLoad(Id id) {
  Json changedData = Json::Table();
  _remainingObjects = _saveMap;
  while (ISaveLoadInterface* object = TakeNextObject()) {
    if (object->PostLoadSaveRequired()) co_await SaveObject(object, id, changedData);
  }
  // If no object asked for a save, the flag starts as true and the state becomes Connected at
  // once. Otherwise it waits for the answer, whether or not that is an error.
  const auto isWritten = std::make_shared<bool>(changedData.Size() == 0);
  if (!*isWritten) Hub().DataManager->Save(id, changedData, [isWritten](const std::string&) { *isWritten = true; });
  while (!*isWritten) co_await engine::NextFrame();
  SetState(SubSystemState::Connected);
}

}  // namespace Hux::Zentro
