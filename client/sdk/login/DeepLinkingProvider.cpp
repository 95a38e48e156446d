/*
 * Bridges the device's link messages to the callbacks in Config. Create makes a named scene object
 * that survives scene changes, so that the device can address it at any time.
 */
#include "client/sdk/login/DeepLinkingProvider.h"

#include "client/core/runtime/DeviceBridge.h"
#include "engine/scene/SceneObject.h"

namespace Hux::DeepLinking {

REGISTER_CLASS(AndroidProvider, engine::Component);

AndroidProvider& AndroidProvider::Create(Config config) {
  engine::SceneObject* object = engine::SceneObject::Create(kObject);
  object->KeepAcrossScenes();
  auto* provider = object->Add<AndroidProvider>();
  provider->_config = std::move(config);
  // Comes after the callbacks are stored, so a link delivered during this call finds them in
  // place.
  engine::Guarded(kObject, [] { DeviceBridge::Instance().InitDeepLinks(kObject); });
  return *provider;
}

void AndroidProvider::FetchDeferredDeepLinks(const std::string& fakeLink) {
  // Later calls return without a new answer, so OnSetupComplete does not follow them.
  if (std::exchange(_hasFetched, true)) return;
  engine::Guarded(kObject, [&] { DeviceBridge::Instance().FetchDeferredDeepLink(kObject, fakeLink); });
}

void AndroidProvider::OnNonDeferredDeepLink(const std::string& link) {
  if (!link.empty()) _config.OnDeepLink(link, false);
}

void AndroidProvider::OnDeferredDeepLink(const std::string& link) {
  // The link goes first, so its referrer is recorded before completion lets the login go on. An
  // empty link means success without one.
  if (!link.empty()) _config.OnDeepLink(link, true);
  _config.OnSetupComplete(true);
}

void AndroidProvider::OnDeferredDeepLinkFailed(const std::string&) { _config.OnSetupComplete(false); }

}  // namespace Hux::DeepLinking
