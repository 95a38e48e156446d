#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/services/ISaveLoadInterface.h"
#include "client/sdk/services/SaveLoadManagerConfig.h"

namespace Hux::Zentro {

// Saves the state of other objects in the player's document, and restores it after a login. Requests in quick
// succession are written together. Nothing is written before the document has been loaded. Registered objects must live
// as long as the hub, or unregister.
class SaveLoadManager : public SubSystem, public Updatable {
 public:
  using Objects = std::vector<ISaveLoadInterface*>;

  void Register(ISaveLoadInterface& obj);  // registering again moves it to the end
  void Unregister(ISaveLoadInterface& obj);

  // Makes all objects load this player's document soon. Uses the document in the login data, if there is one, unless
  // `ignoreLoginData` is set.
  void Load(Id userId, bool ignoreLoginData);
  // Loads only this object, immediately. It must exist until the routine has ended. A failure ends the session.
  Coroutines::RoutineHandle LoadSingle(Id userId, ISaveLoadInterface& loader);
  // Saves these objects, or all if the list is empty. The routine ends once they are written. A failure ends the
  // session, unless `ignoreSaveError` is set.
  Coroutines::RoutineHandle Save(const Objects& saveLoad) { return Save(/*ignoreSaveError=*/false, saveLoad); }
  Coroutines::RoutineHandle Save(bool ignoreSaveError, const Objects& saveLoad);
  Coroutines::RoutineHandle Wait(std::int32_t saveId);
  Coroutines::RoutineHandle DebugClear();  // empties the document; the objects keep their state
  // Empties the document, and makes all objects load it: they begin again as for a new player.
  Coroutines::RoutineHandle ResetAndReload();

  Id LoadedId() const;  // the player whose document was loaded last; initially the local player
  int GetVersion(const Json& data) const;
  bool IsLoading() const { return _isLoading; }
  bool IsSaving() const { return _isSaving; }
  bool SaveApiCallStart = true;        // false from each call of Save until a frame after data was sent
  static inline bool IsReady = false;  // whether a document was loaded since the game started

  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override;
  bool UpdateOffline() const override { return true; }
  void Async(const std::string& message, const Json& payload) override;
  int Version() const override { return _config.Version; }

 private:
  struct SaveInfo {
    std::int32_t id;
    bool ignoreSaveError;
    Objects interfaces;
  };
  struct Document {
    Json data;
    bool isAnswered = false, hasFailed = false;
  };
  static constexpr std::string_view kVersionKey = "version";

  Id LocalId() const;
  void Reset();
  void SaveAtSessionEnd();
  void AddMetadata(Json document) const;
  void EndSessionWithError(int session, const std::string& error);  // does nothing if `session` has already ended
  bool SaveWhenDue();  // returns true if saving has started, or waits for more requests
  Coroutines::Routine SaveAll(SaveInfo save);
  Coroutines::Routine Fetch(Id id, std::string key, std::shared_ptr<Document> document);
  Coroutines::Routine LoadAll(Id id);
  Coroutines::Routine LoadObject(Id id, ISaveLoadInterface* object);
  Coroutines::Routine ClearDocument();
  Coroutines::Routine ClearAndLoad();
  Coroutines::Routine SaveObject(ISaveLoadInterface* object, Id id, Json document);
  Coroutines::Routine SaveAfterLoad(Id id);
  ISaveLoadInterface* TakeNextObject();  // removes the next object from _remainingObjects; null if there is none

  Objects _saveMap;           // all registered objects
  Objects _remainingObjects;  // objects that the current task has yet to process
  SaveLoadManagerConfig _config;
  bool _doLoad = false, _ignoreLoginData = false;
  Id _loadId, _loadedId;
  Id _ownId;  // the local player of this session
  float _saveDelay = 0;
  bool _isLoading = false, _isSaving = false;
  std::optional<SaveInfo> _pendingSave;
  std::int32_t _nextSaveId = 1, _doneSaveId = 0;
  int _session = 0;  // number of the session; Reset increments it
  Coroutines::RoutineHandle _work;
};

}  // namespace Hux::Zentro
