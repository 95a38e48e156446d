#pragma once

#include <optional>
#include <string>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/devtools/automation/GorvaneApi.h"

namespace Vardel::Gorvane {

struct AuthTokenResponse : GorvaneResponse {
  std::string authToken;

  static void describe(auto& type) {
    GorvaneResponse::describe(type);
    Fields<&AuthTokenResponse::authToken>(type);
  }
};

struct PreregisterRequest {
  std::string preregistrationId;

  static void describe(auto& type) { Fields<&PreregisterRequest::preregistrationId>(type); }
};

// Signs in to the automation service through a page in the browser. Once the user has filled in the page, the service
// returns a token, which is stored for the next start.
class AuthService : public engine::Component {
 public:
  using OnComplete = Hux::Action<>;  // called if the sign-in cannot begin; otherwise after each request for the token

  Hux::Action<> OnLoginStatusChanged;
  std::string AuthToken() const;
  void SetAuthToken(std::string token) { _authToken = std::move(token); }
  bool IsLoggedIn() const { return !_authToken.empty(); }
  static std::string PersistedAuthToken();
  static inline std::optional<std::string> OverrideAuthToken;  // replaces the stored token

  void LoginFacebook(OnComplete onComplete);
  void LoginGoogle(OnComplete onComplete);
  void Logout();
  static bool IsPriorSessionLoginPending();  // true from the start of a sign-in until CompletePriorSessionLogin
  void CompletePriorSessionLogin(OnComplete onComplete);

 protected:
  void OnCreate() override { _authToken = PersistedAuthToken(); }
  void OnFocus(bool focused) override { _hasFocus = focused; }

 private:
  engine::Routine Login(std::string clientId, std::string page, OnComplete onComplete);
  engine::Routine WaitForPregistrationKey(std::string id, OnComplete onComplete);
  void OnToken(const AuthTokenResponse& response);

  std::string _authToken;
  bool _hasFocus = true;
};

}  // namespace Vardel::Gorvane
