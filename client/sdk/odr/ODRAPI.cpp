/*
 * Builds backend requests that carry a description of this build, and fetches the manifest with
 * one of them. Get and Post run each new request through AddData before returning it, so a caller
 * only has to send it, as GetManifest does through the endpoint.
 */
#include "client/sdk/odr/ODRAPI.h"

#include "client/core/runtime/Version.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/login/Device.h"

namespace Hux::Zentro {

void ODRAPI::AddData(Request& request) const {
  request.AddData(engine::Json::Table({{"api", ODRAPIVersion},
                                       {"build_machine", Version::GetBuildMachine()},
                                       {"platform", Device::MobilePlatform},
                                       {"cl", Version::GetVersion()}}));
}

RequestPtr ODRAPI::Get(std::string_view path) const {
  RequestPtr request = _api.Get(path);
  AddData(*request);
  return request;
}

RequestPtr ODRAPI::Post(std::string_view path) const {
  RequestPtr request = _api.Post(path);
  AddData(*request);
  return request;
}

void ODRAPI::GetManifest(EndPoint::RPCCallback callback) {
  // The lambda takes over the callback so that it outlives this call. Success passes an empty
  // error with the reply, and failure passes the error with an empty reply.
  _api.Service(Get("/odr/get-manifest"), [callback = std::move(callback)](Response& response) {
    if (response.sucessful) return callback({}, response.hashtable());
    callback(response.localizedError(), {});
  });
}

}  // namespace Hux::Zentro
