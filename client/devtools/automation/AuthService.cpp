#include "client/devtools/automation/AuthService.h"

#include <algorithm>

#include "client/core/data/SecurePrefs.h"
#include "client/core/data/Uri.h"
#include "client/devtools/automation/GorvaneSettings.h"
#include "client/devtools/automation/ServiceFactory.h"
#include "client/rules/world/CommonUtils.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "engine/platform/Platform.h"

using Hux::SecurePrefs;

namespace Vardel::Gorvane {
namespace {

constexpr const char *kTokenKey = "Gorvane.AuthKey", *kPreregistrationKey = "Gorvane.PreregId";
constexpr int kOk = 200;

std::string StatusName(int code) {
  constexpr std::pair<int, const char*> kNames[] = {
      {400, "BadRequest"}, {401, "Unauthorized"},       {403, "Forbidden"},
      {404, "NotFound"},   {408, "RequestTimeout"},     {500, "InternalServerError"},
      {502, "BadGateway"}, {503, "ServiceUnavailable"}, {504, "GatewayTimeout"}};
  const auto* found = std::ranges::find(kNames, code, &std::pair<int, const char*>::first);
  return found == std::end(kNames) ? std::to_string(code) : found->second;
}

}  // namespace

std::string AuthService::AuthToken() const {
  const std::string custom = GorvaneSettings::CustomAuthToken();
  return custom.empty() ? _authToken : custom;
}

std::string AuthService::PersistedAuthToken() {
  const std::string custom = GorvaneSettings::CustomAuthToken();
  return !custom.empty() ? custom : OverrideAuthToken ? *OverrideAuthToken : SecurePrefs::GetString(kTokenKey);
}

void AuthService::LoginFacebook(OnComplete onComplete) {
  const std::string& id = GorvaneSettings::Instance().FacebookClientId;
  StartRoutine(Login(id,
                     "https://www.facebook.com/v2.12/dialog/oauth?redirect_uri=" +
                         Hux::Uri::EscapeDataString(GorvaneApi::ApiRootUrl() + "facebooklogin"),
                     std::move(onComplete)));
}

void AuthService::LoginGoogle(OnComplete onComplete) {
  const std::string& id = GorvaneSettings::Instance().GoogleClientId;
  StartRoutine(Login(id,
                     "https://accounts.google.com/o/oauth2/v2/auth?scope=profile&response_type=code&redirect_uri=" +
                         Hux::Uri::EscapeDataString(GorvaneApi::ApiRootUrl() + "googlelogin"),
                     std::move(onComplete)));
}

engine::Routine AuthService::Login(std::string clientId, std::string page, OnComplete onComplete) {
  if (clientId.empty() || GorvaneApi::ApiRootUrl().empty()) {
    engine::log::Warning("Cannot sign in: Gorvane Project Settings lacks the address of the service or the client ID");
    engine::NotifyAll("the callback of AuthService.Login", onComplete);
    co_return;
  }
  const std::string id = WorldShared::CommonUtils::NewID();
  const auto response = std::make_shared<GorvaneResponse>();
  const auto onResponse = [response](const GorvaneResponse& received) { *response = received; };
  const engine::RoutineHandle request = ServiceFactory::Resolve<GorvaneApi>()->Post<GorvaneResponse>(
      "users/preregister", PreregisterRequest{id}, onResponse);
  co_await engine::Ended(request);
  if (response->httpStatusCode != kOk) {
    engine::log::Error("error while preregistering for login: {} {}", StatusName(response->httpStatusCode),
                       response->error);
    engine::NotifyAll("the callback of AuthService.Login", onComplete);
    co_return;
  }
  SecurePrefs::SetString(kPreregistrationKey, id);
  engine::platform::OpenUrl(page + "&state=" + id + "&client_id=" + Hux::Uri::EscapeDataString(clientId));
  co_await WaitForPregistrationKey(id, onComplete);
}

engine::Routine AuthService::WaitForPregistrationKey(std::string id, OnComplete onComplete) {
  constexpr float kRetryPauseSeconds = 2, kTimeoutSeconds = 60;
  const float startTime = engine::time::Real();
  while (!IsLoggedIn() && engine::time::Real() - startTime < kTimeoutSeconds) {
    if (_hasFocus) {  // the user has returned from the browser
      const engine::RoutineHandle request = ServiceFactory::Resolve<GorvaneApi>()->Get<AuthTokenResponse>(
          "users/fulfilledAuthToken/" + id, {this, &AuthService::OnToken});
      co_await engine::Ended(request);
      engine::NotifyAll("the callback of AuthService.WaitForPregistrationKey", onComplete);
    }
    co_await engine::RealSeconds(kRetryPauseSeconds);
  }
}

void AuthService::OnToken(const AuthTokenResponse& response) {
  if (response.httpStatusCode != kOk || response.authToken.empty()) return;
  _authToken = response.authToken;
  SecurePrefs::SetString(kTokenKey, _authToken);
  engine::NotifyAll("AuthService.OnLoginStatusChanged", OnLoginStatusChanged);
}

void AuthService::Logout() {
  _authToken.clear();
  SecurePrefs::DeleteKey({kTokenKey});
  engine::NotifyAll("AuthService.OnLoginStatusChanged", OnLoginStatusChanged);
}

bool AuthService::IsPriorSessionLoginPending() { return !SecurePrefs::GetString(kPreregistrationKey).empty(); }

void AuthService::CompletePriorSessionLogin(OnComplete onComplete) {
  const std::string id = SecurePrefs::GetString(kPreregistrationKey);
  SecurePrefs::DeleteKey({kPreregistrationKey});
  if (id.empty()) return engine::NotifyAll("the callback of AuthService.CompletePriorSessionLogin", onComplete);
  StartRoutine(WaitForPregistrationKey(id, std::move(onComplete)));
}

}  // namespace Vardel::Gorvane
