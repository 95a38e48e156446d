#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/login/Authenticator.h"

namespace Hux::Zentro {

// Signs in with Facebook, which is not contacted before the player has been offered this option.
class FacebookAuthenticator : public Authenticator {
 public:
  static constexpr std::string_view AuthName = "facebook";
  static constexpr std::string_view PREF_FACEBOOK_AUTH_ENABLED = "zentro.auth.facebook";
  static void Enable();  // called when the option is shown

  std::string Name() const override { return std::string(AuthName); }
  AuthenticatorQuality Quality() const override { return AuthenticatorQuality::High; }
  bool IsLoggedIn() const override;
  void Init(const Json& initData, Action<const std::string&, bool> callback) override;
  void Authenticate(bool silent, Action<const std::string&, const Json&> callback) override;
  std::shared_ptr<AuthData> GetAuthData(const Json& record) override;

 private:
  std::vector<std::string> _scope;  // permissions that the player must grant
  Json _initData;
};

}  // namespace Hux::Zentro
