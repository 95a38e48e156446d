#pragma once

#include <string>
#include <string_view>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class EndPoint;

// Loads players' documents from the backend, and saves them there. Callbacks receive an error first (empty on success).
class DataAPI {
 public:
  explicit DataAPI(EndPoint& endPoint) : _api(endPoint) {}
  // Loads one slot of a player's document, or all of them if the key is empty.
  void Load(Id userId, std::string_view key, Action<const std::string&, const engine::Json&> callback);
  void Save(Id userId, const engine::Json& data, Action<const std::string&> callback);
  void SaveAtSessionEnd(Id userId, const engine::Json& data);  // skips the queue of requests, and ignores the reply

 private:
  EndPoint& _api;
};

}  // namespace Hux::Zentro
