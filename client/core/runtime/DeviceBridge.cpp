#include "client/core/runtime/DeviceBridge.h"

#include "engine/scene/World.h"

namespace Hux {
namespace {
std::unique_ptr<DeviceBridge>& Installed() {
  static std::unique_ptr<DeviceBridge> bridge = std::make_unique<DeviceBridge>();
  return bridge;
}
}  // namespace

DeviceBridge& DeviceBridge::Instance() { return *Installed(); }
void DeviceBridge::Install(std::unique_ptr<DeviceBridge> bridge) { Installed() = std::move(bridge); }

void DeviceBridge::FetchDeferredDeepLink(const std::string& receiver, const std::string&) {
  engine::World::Instance().PostMessage(receiver, "OnDeferredDeepLinkFailed", "this device keeps none");
}

void DeviceBridge::RequestAppPermissionsArray(const std::string&, const std::string& receiver, int requestCode) {
  engine::World::Instance().PostMessage(receiver, "OnPermissionGranted", std::to_string(requestCode));
}

}  // namespace Hux
