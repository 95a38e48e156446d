#pragma once

#include <string>
#include <string_view>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class EndPoint;

// Callbacks take what went wrong, or nothing.
class DataAPI {
 public:
  explicit DataAPI(EndPoint& endPoint) : _api(endPoint) {}
  // One slot of a player's document, or with an empty key all of them.
  void Load(Id userId, std::string_view key, Action<const std::string&, const engine::Json&> callback);
  void Save(Id userId, const engine::Json& data, Action<const std::string&> callback);
  void SaveLast(Id userId, const engine::Json& data);  // as the session ends

 private:
  EndPoint& _api;
};

}  // namespace Hux::Zentro
