#include "client/sdk/odr/ODRAPI.h"

#include "client/core/runtime/Version.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/login/Device.h"

namespace Hux::Zentro {

void ODRAPI::GetManifest(EndPoint::RPCCallback callback) {
  _api.Get("/odr/get-manifest",
           {{"api", ODRAPIVersion},
            {"build_machine", Version::GetBuildMachine()},
            {"platform", Device::MobilePlatform},
            {"cl", Version::GetVersion()}},
           [callback = std::move(callback)](Response& response) {
             if (response.sucessful) return callback({}, response.hashtable());
             callback(response.localizedError(), {});
           });
}

}  // namespace Hux::Zentro
