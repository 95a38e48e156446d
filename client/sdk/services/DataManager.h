#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/core/data/Id.h"
#include "client/sdk/hub/Manager.h"
#include "client/sdk/services/DataAPI.h"

namespace Hux::Zentro {

// What is known here of a player's document: any value in each of its slots.
struct Data {
  explicit Data(Id id) : userId(id) {}

  void StoreResult(const engine::Json& obj, bool full);  // what it leaves out stays
  engine::Json Delta(const engine::Json& obj) const;     // the slots that the backend does not have in this form
  void Forget(const engine::Json& slots);  // it has none of them after all: the next save sends them again

  // What this device keeps of it, in its signed preferences.
  void Load(std::string_view key);
  void Save(std::string_view key) const;

  const Id userId;
  engine::Json data = engine::Json::Table();
  bool fullFetch = false;  // all of it was loaded

 private:
  std::map<std::string, std::string, std::less<>> fragments;  // the slots as the backend has them
};

// Keeps documents of each player on the backend, with a copy here. Only what has changed is sent.
class DataManager : public Manager {
 public:
  using OnLoaded = Action<const std::string&, Data&>;

  void Initialize(const Config& config) override;
  void Reset() { _data.clear(); }
  Data& GetData(Id userId);  // until the next Reset

  // The player's own document comes with the login, unless the caller ignores that.
  void Load(Id userId, std::string_view key, OnLoaded callback, bool ignoreLoginData);
  // Without a session nothing is sent, which is no error.
  void Save(Id userId, const Json& obj, Action<const std::string&> callback);
  void SaveLast(Id userId, const Json& obj);  // as the session ends, and with it all that is kept here

 private:
  std::optional<DataAPI> _api;
  std::map<Id, std::shared_ptr<Data>> _data;
};

}  // namespace Hux::Zentro
