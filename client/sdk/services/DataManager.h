#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/core/data/Id.h"
#include "client/sdk/hub/Manager.h"
#include "client/sdk/services/DataAPI.h"

namespace Hux::Zentro {

// The local copy of a player's document. Each of its slots has a value of any type.
struct Data {
  explicit Data(Id id) : userId(id) {}

  void StoreResult(const engine::Json& obj, bool full);  // stores the slots of `obj`; others keep their values
  engine::Json Delta(const engine::Json& obj) const;     // the slots that differ from the backend's
  void MarkUnsaved(const engine::Json& slots);           // makes the next save send these slots again

  void Load(std::string_view key);        // reads the slots from this device's signed preferences
  void Save(std::string_view key) const;  // writes the slots to this device's signed preferences

  const auto& Fragments() const { return fragments; }
  static bool Equal(const engine::Json& o1, const engine::Json& o2);  // whether both have the same JSON text

  const Id userId;
  engine::Json data = engine::Json::Table();
  bool fullFetch = false;  // whether the whole document has been loaded

 private:
  std::map<std::string, std::string, std::less<>> fragments;  // the backend's values as JSON text, by slot
};

// Keeps documents of players on the backend, with a local copy. Only changes are sent.
class DataManager : public Manager {
 public:
  using OnLoaded = Action<const std::string&, Data&>;

  void Initialize(const Config& config) override;
  void Reset() { _data.clear(); }
  Data& GetData(Id userId);  // valid until the next Reset

  // Loads one slot of the document, or all of them if the key is empty. The local player's document is taken from the
  // login data instead, unless `ignoreLoginData` is set.
  void Load(Id userId, std::string_view key, OnLoaded callback, bool ignoreLoginData);
  // Saves the slots that have changed. Without a session, it sends nothing and reports success.
  void Save(Id userId, const Json& obj, Action<const std::string&> callback);
  void SaveAtSessionEnd(Id userId, const Json& obj);  // sends the changed slots without waiting for a reply

 private:
  std::optional<DataAPI> _api;
  std::map<Id, std::shared_ptr<Data>> _data;
};

}  // namespace Hux::Zentro
