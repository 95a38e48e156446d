#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

namespace Hux::DeepLinking {

struct Config {
  Action<const std::string&, bool> OnDeepLink;  // a link, and whether the game was installed with it
  Action<bool> OnSetupComplete;                 // FetchDeferredDeepLinks has ended; false: it failed
};

// Receives links as messages from the device, which addresses this object by its name. Lives as long as the game.
class AndroidProvider : public engine::Component {
 public:
  static constexpr const char* kObject = "deeplinking_plugin_android";
  static AndroidProvider& Create(Config config);

  void FetchDeferredDeepLinks(const std::string& fakeLink);  // asks once for the link with which the game was installed

  // Messages from the device.
  void OnNonDeferredDeepLink(const std::string& link);
  void OnDeferredDeepLink(const std::string& link);
  void OnDeferredDeepLinkFailed(const std::string& error);
  static void describe(auto& type) {
    type.method("OnNonDeferredDeepLink", &AndroidProvider::OnNonDeferredDeepLink);
    type.method("OnDeferredDeepLink", &AndroidProvider::OnDeferredDeepLink);
    type.method("OnDeferredDeepLinkFailed", &AndroidProvider::OnDeferredDeepLinkFailed);
  }

 private:
  Config _config;
  bool _hasFetched = false;
};

}  // namespace Hux::DeepLinking
