#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/PreferenceFlag.h"
#include "engine/scene/Component.h"

namespace Hux::Zentro {

// Signs in with Apple's Game Center, if the platform has it. The game's session ends if another player signs in to Game
// Center.
class GameCenterAuthenticator : public Authenticator {
 public:
  static constexpr std::string_view AuthName = "gamecenter";
  static constexpr PreferenceFlag Cancelled{"gc-cancelled"};  // the player declined: silent logins do not ask again
  static GameCenterAuthenticator* Instance();                 // the login manager's; null if not available

  std::string Name() const override { return std::string(AuthName); }
  AuthenticatorQuality Quality() const override { return AuthenticatorQuality::Med; }
  bool IsLoggedIn() const override { return !_currentId.empty(); }
  void Init(const Json& initData, Action<const std::string&, bool> callback) override;
  void Authenticate(bool silent, Action<const std::string&, const Json&> callback) override;
  std::shared_ptr<AuthData> GetAuthData(const Json& record) override;

  // Called by the service when a sign-in has succeeded or failed, even if the game did not request it.
  void OnAuthenticate(const Json& data);
  void OnAuthenticateError(const std::string& error);

 private:
  std::string _currentId;
  Action<const std::string&, const Json&> _authCallback;  // callbacks that wait for the service's next message
};

// Receives the service's messages as long as there is a hub.
class ZentroGameCenterAuthenticator : public engine::Component {
 public:
  void OnAuthenticate(const std::string& json);
  void OnAuthenticateError(const std::string& error);
  static void describe(auto& type) {
    type.method("OnAuthenticate", &ZentroGameCenterAuthenticator::OnAuthenticate);
    type.method("OnAuthenticateError", &ZentroGameCenterAuthenticator::OnAuthenticateError);
  }
};

}  // namespace Hux::Zentro
