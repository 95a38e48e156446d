/*
 * Requests the list of bases, sending the API version along.
 */
#include "client/region/BaseAPI.h"

#include "client/sdk/hub/EndPoint.h"

void BaseAPI::FetchBases(Hux::Action<const std::string&, const engine::Json&> callback) {
  _api.Get("/bases/fetch", {{"api", BaseAPIVersion}}, std::move(callback));
}
