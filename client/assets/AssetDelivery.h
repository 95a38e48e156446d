#pragma once

#include <memory>
#include <string>

#include "client/core/runtime/PlatformService.h"
#include "engine/assets/WebRequest.h"

// Brings asset bundles, as an app store does. Without one they come from the web, where they are kept in the engine's
// cache of bundles, or out of the application package.
class AssetDelivery : public Hux::PlatformService<AssetDelivery> {
 public:
  // By a web address, or by a name in the package. Once the request is done, its Make<AssetBundle> gives the bundle.
  virtual std::shared_ptr<engine::WebRequest> RetrieveAssetBundle(const std::string& address);
  virtual void Forget(const std::string& address);  // what came was no bundle
};
