#pragma once

#include <memory>
#include <string>

#include "client/core/runtime/PlatformService.h"
#include "engine/assets/WebRequest.h"

// Delivers asset bundles, for example through an app store. By default, they are downloaded from the web and kept in
// the engine's bundle cache, or come from the application package.
class AssetDelivery : public Hux::PlatformService<AssetDelivery> {
 public:
  // `address` is a URL or a name in the package. Once the request is done, its Make<AssetBundle> returns the bundle.
  virtual std::shared_ptr<engine::WebRequest> RetrieveAssetBundle(const std::string& address);
  virtual void Forget(const std::string& address);  // call this if the response was not a valid bundle
};
