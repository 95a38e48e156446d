/*
 * Answers requests on a device without these features by posting the receiver a message at once,
 * so that it is not left waiting for a reply.
 */
#include "client/core/runtime/DeviceBridge.h"

#include "engine/scene/World.h"

namespace Hux {

void DeviceBridge::FetchDeferredDeepLink(const std::string& receiver, const std::string&) {
  engine::World::Instance().PostMessage(receiver, "OnDeferredDeepLinkFailed", "this device has no deferred deep links");
}

void DeviceBridge::FetchAdvertisingId(const std::string& receiver, const std::string& message) {
  engine::World::Instance().PostMessage(receiver, message, R"({"err": "this device has no advertising ID"})");
}

void DeviceBridge::RequestAppPermissionsArray(const std::string&, const std::string& receiver, int requestCode) {
  // Granted without looking at the keys. The code goes back as text, so the receiver can match the
  // answer to its request.
  engine::World::Instance().PostMessage(receiver, "OnPermissionGranted", std::to_string(requestCode));
}

}  // namespace Hux
