#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/services/ISaveLoadInterface.h"
#include "client/sdk/services/SaveLoadManagerConfig.h"

namespace Hux::Zentro {

// Saves what other objects hand it in the player's document, and gives it back after a login. Requests that come
// together are written together, and none before the player's document was loaded. Who registers lives as long as the
// hub, or unregisters.
class SaveLoadManager : public SubSystem, public Updatable {
 public:
  using Objects = std::vector<ISaveLoadInterface*>;

  void Register(ISaveLoadInterface& obj);  // once more puts it last
  void Unregister(ISaveLoadInterface& obj);

  // Everybody loads the document of that player, soon. Without `ignoreLoginData` that which came with the login will
  // do.
  void Load(Id userId, bool ignoreLoginData);
  // This one alone, at once; it stays until the routine has ended. A failure ends the session.
  Coroutines::RoutineHandle LoadSingle(Id userId, ISaveLoadInterface& loader);
  // These objects, or all without any. The routine ends when they are written; a failure ends the session.
  Coroutines::RoutineHandle Save(const Objects& saveLoad) { return Save(false, saveLoad); }
  Coroutines::RoutineHandle Save(bool ignoreSaveError, const Objects& saveLoad);
  Coroutines::RoutineHandle Wait(std::int32_t saveId);
  Coroutines::RoutineHandle DebugClear();  // the next load begins with nothing, as for who is new

  Id LoadedId() const;  // whose document was loaded last; the player's own before any was
  int GetVersion(const Json& data) const;
  bool IsLoading() const { return _isLoading; }
  bool IsSaving() const { return _isSaving; }
  bool SaveApiCallStart = true;        // no request waits that was not sent for at least a frame
  static inline bool IsReady = false;  // something was loaded in this run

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
  void SaveLast();
  void AddDetails(Json all) const;
  void Fail(int session, const std::string& error);  // ends that session, if it is still the present one
  bool SaveWhenDue();                                // true when it has begun, or waits for more
  Coroutines::Routine SaveAll(SaveInfo save);
  Coroutines::Routine Fetch(Id id, std::string key, std::shared_ptr<Document> document);
  Coroutines::Routine LoadAll(Id id);
  Coroutines::Routine LoadOne(Id id, ISaveLoadInterface* object);
  Coroutines::Routine Clear();
  Coroutines::Routine SavePart(ISaveLoadInterface* object, Id id, Json all);
  Coroutines::Routine SaveAfterLoad(Id id);
  ISaveLoadInterface* Next();  // of those whose turn is still to come; null after the last one

  Objects _saveMap;  // all that are registered
  Objects _turns;    // whom the present work has still to ask
  SaveLoadManagerConfig _config;
  bool _doLoad = false, _ignoreLoginData = false;
  Id _loadId, _loadedId;
  Id _ownId;  // of the player of this session
  float _saveDelay = 0;
  bool _isLoading = false, _isSaving = false;
  std::optional<SaveInfo> _waiting;
  std::int32_t _nextSaveId = 1, _doneSaveId = 0;
  int _session = 0;  // another one after each Reset
  Coroutines::RoutineHandle _work;
};

}  // namespace Hux::Zentro
