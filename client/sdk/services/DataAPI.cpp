/*
 * Maps loading and saving of players' documents to requests under "/ds/", followed by the user's
 * ID.
 */
#include "client/sdk/services/DataAPI.h"

#include <fmt/format.h>

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"

namespace Hux::Zentro {

void DataAPI::Load(Id userId, std::string_view key, Action<const std::string&, const engine::Json&> callback) {
  // For user 42, the key "pets" gives "/ds/42/pets", and an empty key gives "/ds/42/".
  _api.Get(fmt::format("/ds/{}/{}", userId.Value(), key), {}, [callback = std::move(callback)](Response& response) {
    // A failed request passes null data along with the error.
    callback(response.localizedError(), response.sucessful ? response.hashtable() : engine::Json());
  });
}

void DataAPI::Save(Id userId, const engine::Json& data, Action<const std::string&> callback) {
  _api.Post(fmt::format("/ds/{}", userId.Value()), {{"data", data}}, std::move(callback));
}

void DataAPI::SaveAtSessionEnd(Id userId, const engine::Json& data) {
  _api.SendAtSessionEnd(fmt::format("/ds/{}", userId.Value()), {{"data", data}});
}

}  // namespace Hux::Zentro
