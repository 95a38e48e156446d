/*
 * Turns what the attribution service reports into claims for the backend. The callbacks of the
 * scene object log their text and hand it to one of two readers, one for installs and one for
 * opened links. Both build a JSON claim and pass it to ClaimAppsFlyerReward(), which posts it
 * unless the preferences say that this campaign has been claimed. That mark is set only when the
 * backend has accepted the claim. AdjustEvents is independent of all this and shares no state with
 * it.
 */
#include "client/startup/PyxAttributionManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/data/Uri.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/services/AttributionServices.h"
#include "client/session/BuildConstants.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"

namespace WylApp {

using engine::Json;
using Hux::Dot;

// ---- Attribution data

void PyxAttributionManager::AppsFlyerOnConversionData(bool isError, const std::string& text) {
  if (isError) return engine::log::Error("[AppsFlyerOnConversionData] Error: {}", text);
  engine::log::Info("[AppsFlyerOnConversionData] Data: {}", text);
  const auto [data, error] = engine::ReadJson(text);
  if (!error.empty())
    return engine::log::Error("[AppsFlyerOnConversionData] Error processing conversion data: {}", error);
  // Only an install that a campaign brought goes on; an "Organic" one ends here without a request.
  if (data["af_status"].Text() != "Non-organic") return;
  ClaimAppsFlyerReward("AppsFlyerOnConversionData", Json::Table({{"installType", data["af_status"]},
                                                                 {"campaign", Dot::String("campaign", data)},
                                                                 {"media_source", Dot::String("media_source", data)},
                                                                 {"raw", text}}));
}

void PyxAttributionManager::AppsFlyerOnAttributionData(bool isError, const std::string& text) {
  if (isError) return engine::log::Error("[AppsFlyerOnAttributionData] Error: {}", text);
  engine::log::Info("[AppsFlyerOnAttributionData] Data: {}", text);
  const std::string link = Dot::String("link", engine::ReadJson(text).value);
  engine::log::Info("[AppsFlyerOnAttributionData] linkData: {}", link);
  Hux::Uri uri;
  const bool isLink = uri.Parse(link);
  if (isLink) engine::log::Info("[AppsFlyerOnAttributionData] uri: {}", uri.ToString());
  // Without a query there can be no campaign, so nothing is posted. A query that merely lacks a
  // `c` passes this test and is posted without a campaign.
  if (!isLink || uri.Query().empty()) {
    return engine::log::Error("[AppsFlyerOnAttributionData] Error processing attribution data: no campaign in {}",
                              link);
  }
  std::string path = uri.Path();
  // Removes every slash, not just the leading one, so "/to/town" and "/tot/own" give the same
  // path.
  std::erase(path, '/');
  Json claimData =
      Json::Table({{"link", link}, {"host", uri.Host()}, {"path", path}, {"query", '?' + uri.Query()}, {"raw", text}});
  // The first part that starts with "c=" wins: "x=1&c=spring&c=late" gives "spring". A part such
  // as "abc=1" doesn't match, since the name must begin the part.
  for (const std::string_view part : engine::Split(uri.Query(), '&')) {
    if (!part.starts_with("c=")) continue;
    claimData.Set("campaign", part.substr(2));
    break;
  }
  ClaimAppsFlyerReward("AppsFlyerOnAttributionData", claimData);
}

// Takes the claim by value, because it adds the source to it and then keeps a copy for the reply
// handler.
void PyxAttributionManager::ClaimAppsFlyerReward(const char* source, Json claimData) {
  const std::string campaign = Dot::String("campaign", claimData);
  // The campaign "spring" is remembered as "APPSFLYER:spring". The source is not in the key, so a
  // campaign claimed after an install isn't claimed again when a link with the same campaign opens
  // the game. A claim without a campaign has no key and is posted each time.
  const std::string postedKey = campaign.empty() ? "" : "APPSFLYER:" + campaign;
  if (campaign.empty()) {
    engine::log::Warning("[ClaimAppsFlyerReward] No 'campaign' entry found!");
  } else if (engine::preferences::Has(postedKey)) {
    return engine::log::Info("[ClaimAppsFlyerReward] User device has already posted link {}", campaign);
  }
  claimData.Set("appsflyer_source", source);
  // The handler runs when the reply comes, which may be after this method has returned, so it
  // holds its own copies of the key and the claim.
  Hux::Zentro::Hub::Instance()->ApiEndPoint()->Post(
      "/attribution/appsflyer", claimData, [postedKey, claimData](Hux::Zentro::Response& response) {
        // Returning before the key is set leaves the campaign unclaimed on this device, so the
        // next callback that names it posts it again.
        if (!response.sucessful || response.result.IsNull()) {
          return engine::log::Error("[ClaimAppsFlyerReward] Error sending attribution data: {}",
                                    response.localizedError());
        }
        if (!postedKey.empty()) {
          // Only the presence of the key is tested above; the value 1 has no meaning of its own.
          engine::preferences::SetInteger(postedKey, 1);
          engine::preferences::Save();
          engine::log::Info("[ClaimAppsFlyerReward] Set PlayerPref for {}", postedKey);
        }
        Telemetry::Event("attribution/appsflyer/claimed", 1, claimData);
      });
}

// ---- Events

std::string AdjustEvents::SetProps() { return BuildConstants::AdjustSetPropsToken(); }
std::string AdjustEvents::SetUserId() { return BuildConstants::AdjustSetUserIdToken(); }

// A std::exception from the service is logged and goes no further, so callers needn't guard their
// own work against a failed report.
void AdjustEvents::Track(const std::string& token, const std::string& key, const std::string& value) {
  if (token.empty()) return;
  try {
    Hux::Zentro::AdjustService::Instance().Track(token, key, value);
  } catch (const std::exception& error) {
    engine::log::Error("[AdjustEvents] exception while tracking event {}: {}", token, error.what());
  }
}

// ---- Callbacks of the attribution service

REGISTER_CLASS(AppsFlyerCallbacks, engine::Component);

// The success callbacks pass on JSON, the failure callbacks a plain error message. `isError` tells
// the reader which it is, so that a message is logged and never parsed.
void AppsFlyerCallbacks::onConversionDataSuccess(const std::string& data) {
  engine::log::Info("AppsFlyerTrackerCallbacks:: got conversion data = {}", data);
  PyxAttributionManager::AppsFlyerOnConversionData(/*isError=*/false, data);
}
void AppsFlyerCallbacks::onConversionDataFail(const std::string& error) {
  engine::log::Info("AppsFlyerTrackerCallbacks:: got conversion data error = {}", error);
  PyxAttributionManager::AppsFlyerOnConversionData(/*isError=*/true, error);
}
void AppsFlyerCallbacks::onAppOpenAttribution(const std::string& data) {
  engine::log::Info("AppsFlyerTrackerCallbacks:: got onAppOpenAttribution  = {}", data);
  PyxAttributionManager::AppsFlyerOnAttributionData(/*isError=*/false, data);
}
void AppsFlyerCallbacks::onAppOpenAttributionFailure(const std::string& error) {
  engine::log::Info("AppsFlyerTrackerCallbacks:: got onAppOpenAttributionFailure error = {}", error);
  PyxAttributionManager::AppsFlyerOnAttributionData(/*isError=*/true, error);
}
// From here on the callbacks claim nothing. They log what they get, and only
// onOpenStoreLinkGenerated() also acts on it, by opening the link.
void AppsFlyerCallbacks::didFinishValidateReceipt(const std::string& result) {
  engine::log::Info("AppsFlyerTrackerCallbacks:: got didFinishValidateReceipt  = {}", result);
}
void AppsFlyerCallbacks::didFinishValidateReceiptWithError(const std::string& error) {
  engine::log::Info("AppsFlyerTrackerCallbacks:: got idFinishValidateReceiptWithError error = {}", error);
}
void AppsFlyerCallbacks::onInAppBillingSuccess() {
  engine::log::Info("AppsFlyerTrackerCallbacks:: got onInAppBillingSuccess succcess");
}
void AppsFlyerCallbacks::onInAppBillingFailure(const std::string& error) {
  engine::log::Info("AppsFlyerTrackerCallbacks:: got onInAppBillingFailure error = {}", error);
}
void AppsFlyerCallbacks::onInviteLinkGenerated(const std::string& link) {
  engine::log::Info("AppsFlyerTrackerCallbacks:: generated userInviteLink {}", link);
}
void AppsFlyerCallbacks::onOpenStoreLinkGenerated(const std::string& link) {
  engine::log::Info("onOpenStoreLinkGenerated:: generated store link {}", link);
  engine::platform::OpenUrl(link);
}

}  // namespace WylApp
