#pragma once

#include <string_view>
#include <vector>

#include "client/core/runtime/PlatformService.h"
#include "engine/core/Json.h"

namespace Hux::IAP {

// Calls static methods of the device's app store, which answers with messages to the provider's scene object. Every
// call except Samsung's "Init" is answered in a later frame. After each "Enumerate", Google's store also sends the open
// receipts. This base class stands for a device without an app store.
class BillingBridge : public PlatformService<BillingBridge> {
 public:
  static constexpr std::string_view kGoogle = "com.quenmark.iap.Manager";
  static constexpr std::string_view kSamsung = "com.belmoor.android.iap.samsung.SamsungIAPManager";
  static constexpr const char* kGoogleObject = "iap_plugin_android";
  static constexpr const char* kSamsungObject = "iap_plugin_samsung";

  virtual void Call(std::string_view className, std::string_view method, const std::vector<engine::Json>& arguments);
};

}  // namespace Hux::IAP
