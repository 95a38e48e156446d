/*
 * Keeps a copy of each player's document and compares new values with it, slot by slot, so that a
 * save sends only what differs. The comparison uses JSON text in `fragments`, which stands for
 * what the backend has or is about to receive. A save records its values there first and removes
 * them again if they did not arrive.
 */
#include "client/sdk/services/DataManager.h"

#include "client/core/data/JSON.h"
#include "client/core/data/SecurePrefs.h"
#include "client/core/runtime/Debug.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"

namespace Hux::Zentro {

void Data::StoreResult(const engine::Json& obj, bool full) {
  if (obj.IsNull()) return;
  // Once set, the flag stays set when single slots are stored later.
  fullFetch = fullFetch || full;
  for (const auto& [slot, value] : obj.Members()) {
    data.Set(slot, value);
    fragments[std::string(slot)] = JSON::Stringify(value);
  }
}

// With 1 stored for "a" and 2 for "b", passing 1 and 3 returns only "b" with 3. Slots missing from
// `obj` are not reported, so leaving one out does not delete it.
engine::Json Data::Delta(const engine::Json& obj) const {
  engine::Json changedSlots = engine::Json::Table();
  for (const auto& [slot, value] : obj.Members()) {
    const std::string text = JSON::Stringify(value);
    const std::string* savedText = engine::FindByKey(fragments, slot);
    if (savedText && *savedText == text) {
      Debug::Log("skipping save for key: {0}", slot);
    } else {
      changedSlots.Set(slot, engine::Json::Fragment(text));
    }
  }
  return changedSlots;
}

void Data::MarkUnsaved(const engine::Json& slots) {
  // Only the text for comparison goes; `data` keeps the value for readers.
  for (const auto& [slot, value] : slots.Members()) fragments.erase(std::string(slot));
}

bool Data::Equal(const engine::Json& o1, const engine::Json& o2) { return JSON::Stringify(o1) == JSON::Stringify(o2); }

void Data::Load(std::string_view key) { StoreResult(SecurePrefs::GetJSON(key), /*full=*/true); }

void Data::Save(std::string_view key) const {
  engine::Json allSlots = engine::Json::Table();
  for (const auto& [slot, text] : fragments) allSlots.Set(slot, engine::Json::Fragment(text));
  SecurePrefs::SetJSON(key, allSlots);
}

void DataManager::Initialize(const Config&) { _api.emplace(*Hub().ApiEndPoint()); }

Data& DataManager::GetData(Id userId) {
  std::shared_ptr<Data>& data = _data[userId];
  if (!data) data = std::make_shared<Data>(userId);
  return *data;
}

void DataManager::Load(Id userId, std::string_view key, OnLoaded callback, bool ignoreLoginData) {
  Data& data = GetData(userId);
  if (userId == Id::Offline) return callback({}, data);
  const LoginManager& login = *Hub().LoginManager;
  const Json& dataFromLogin = login.LoginData()["ds"];
  // Needs no request, so the callback runs before Load returns.
  if (userId == login.LocalUserId() && !ignoreLoginData && dataFromLogin.IsTable()) {
    data.StoreResult(dataFromLogin, /*full=*/true);
    return callback({}, data);
  }
  // The reply's handler shares ownership of the copy, which therefore survives a Reset while the
  // request is under way.
  _api->Load(userId, key,
             [copy = _data[userId], isWhole = key.empty(), callback = std::move(callback)](const std::string& error,
                                                                                           const Json& result) {
               if (error.empty()) copy->StoreResult(result, isWhole);
               callback(error, *copy);
             });
}

void DataManager::Save(Id userId, const Json& obj, Action<const std::string&> callback) {
  Data& data = GetData(userId);
  const Json delta = data.Delta(obj);
  if (delta.Size() == 0) {
    Debug::Log("Nothing to save");
    return callback({});
  }
  // Stored before the reply, so another save in the meantime sends only newer changes.
  data.StoreResult(obj, /*full=*/false);
  if (Hub().State() == HubState::Idle || userId == Id::Offline) {
    // The values stay readable here, and the next save that includes these slots during a session
    // sends them.
    data.MarkUnsaved(delta);
    return callback({});
  }
  _api->Save(userId, delta, [copy = _data[userId], delta, callback = std::move(callback)](const std::string& error) {
    if (!error.empty()) copy->MarkUnsaved(delta);
    callback(error);
  });
}

void DataManager::SaveAtSessionEnd(Id userId, const Json& obj) {
  // The local copy is left as it is, because no reply will confirm these values.
  const Json delta = GetData(userId).Delta(obj);
  if (delta.Size() > 0) _api->SaveAtSessionEnd(userId, delta);
}

}  // namespace Hux::Zentro
