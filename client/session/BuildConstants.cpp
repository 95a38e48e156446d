/*
 * Reads the settings from text assets, either a whole asset or one entry of the JSON in
 * "services". Nothing is cached, so each call loads its asset again, and a changed `backend` takes
 * effect at the next call. That override applies to the connection check, the server's URL and,
 * through it, a practice shop given as a path.
 */
#include "client/session/BuildConstants.h"

#include "client/core/data/JSON.h"
#include "client/core/data/Serialization.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

static std::string ReadText(std::string_view address) {
  const auto* file = engine::resources::Load<engine::TextAsset>(address);
  // A missing asset gives the same result as a blank one, so callers can't tell them apart.
  return file ? std::string(engine::Trim(file->Text())) : "";
}

static std::string ServiceSetting(std::string_view name) {
  // Copies the text while the parsed JSON, a temporary, still exists.
  return std::string(Hux::JSON::Parse(ReadText("services"))[name].Text());
}

std::string BuildConstants::ConnectionCheckUrl() { return backend.empty() ? ReadText("connection_check") : backend; }
std::string BuildConstants::ZentroApiKey() { return ReadText("api_key"); }
std::string BuildConstants::AppsflyerKey() { return ServiceSetting("AppsflyerKey"); }
std::string BuildConstants::AdjustAppToken() { return ServiceSetting("AdjustAppToken"); }
std::string BuildConstants::AdjustSetPropsToken() { return ServiceSetting("AdjustSetPropsToken"); }
std::string BuildConstants::AdjustSetUserIdToken() { return ServiceSetting("AdjustSetUserIdToken"); }
std::string BuildConstants::GooglePublicKey() { return ServiceSetting("GooglePublicKey"); }
std::string BuildConstants::GooglePlayGamesAppId() { return ServiceSetting("GooglePlayGamesAppId"); }
std::string BuildConstants::GooglePlayGamesWebClientId() { return ServiceSetting("GooglePlayGamesWebClientId"); }
std::string BuildConstants::NotificationSenderId() { return ServiceSetting("NotificationSenderId"); }
std::string BuildConstants::LeaderboardStorageHost() { return ServiceSetting("LeaderboardStorageHost"); }

std::string BuildConstants::PracticeShop() {
  const std::string shop = ServiceSetting("PracticeShop");
  // For "/shop", returns the URL with "/shop" appended. Other text, including an empty setting, is
  // returned unchanged.
  return shop.starts_with('/') ? ServerEnv::Packaged().Url + shop : shop;  // a path on the backend's host
}

ServerEnv ServerEnv::Packaged() {
  ServerEnv env;
  Hux::Serialization::Deserialize(Hux::JSON::Parse(ReadText("env")), env);
  // Must follow Deserialize, which would otherwise replace the override with the packaged URL.
  // Name still comes from the package.
  if (!BuildConstants::backend.empty()) env.Url = BuildConstants::backend;
  // Only logs, so callers still get the settings and must expect an empty Url.
  if (env.Url.empty()) engine::log::Error("Destination unknown");
  return env;
}
