#pragma once

#include <string>

#include "engine/core/Json.h"
#include "engine/scene/Component.h"

namespace WylApp {

// Reports to the backend which campaign brought the player. The player gets the campaign's reward once per device.
// `text` is the attribution service's JSON.
struct PyxAttributionManager {
  static void AppsFlyerOnConversionData(bool isError, const std::string& text);   // reads how the game was installed
  static void AppsFlyerOnAttributionData(bool isError, const std::string& text);  // reads which link opened the game

 private:
  static void ClaimAppsFlyerReward(const char* source, engine::Json claimData);
};

// Reports events to the second attribution service.
struct AdjustEvents {
  static std::string SetProps();  // returns the event's token, as does SetUserId
  static std::string SetUserId();

  // Reports the event with this token, unless the token is empty. `key` and `value` are an optional parameter of the
  // event.
  static void Track(const std::string& token, const std::string& key = "", const std::string& value = "");
};

// Receives the callbacks of the attribution service, which calls them by name on the scene object `kName`.
class AppsFlyerCallbacks : public engine::Component {
 public:
  static constexpr const char* kName = "AppsFlyerCallbacks";

  static void describe(auto& type) {
    type.method("onConversionDataSuccess", &AppsFlyerCallbacks::onConversionDataSuccess);
    type.method("onConversionDataFail", &AppsFlyerCallbacks::onConversionDataFail);
    type.method("onAppOpenAttribution", &AppsFlyerCallbacks::onAppOpenAttribution);
    type.method("onAppOpenAttributionFailure", &AppsFlyerCallbacks::onAppOpenAttributionFailure);
    type.method("didFinishValidateReceipt", &AppsFlyerCallbacks::didFinishValidateReceipt);
    type.method("didFinishValidateReceiptWithError", &AppsFlyerCallbacks::didFinishValidateReceiptWithError);
    type.method("onInAppBillingSuccess", &AppsFlyerCallbacks::onInAppBillingSuccess);
    type.method("onInAppBillingFailure", &AppsFlyerCallbacks::onInAppBillingFailure);
    type.method("onInviteLinkGenerated", &AppsFlyerCallbacks::onInviteLinkGenerated);
    type.method("onOpenStoreLinkGenerated", &AppsFlyerCallbacks::onOpenStoreLinkGenerated);
  }

 private:
  void onConversionDataSuccess(const std::string& data);
  void onConversionDataFail(const std::string& error);
  void onAppOpenAttribution(const std::string& data);
  void onAppOpenAttributionFailure(const std::string& error);
  void didFinishValidateReceipt(const std::string& result);
  void didFinishValidateReceiptWithError(const std::string& error);
  void onInAppBillingSuccess();
  void onInAppBillingFailure(const std::string& error);
  void onInviteLinkGenerated(const std::string& link);
  void onOpenStoreLinkGenerated(const std::string& link);
};

}  // namespace WylApp
