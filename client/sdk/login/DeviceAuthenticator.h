/*
 * Provides the sign-in that depends on no other service, so that a login is possible without any
 * account elsewhere.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/login/Authenticator.h"

namespace Hux::Zentro {

// Signs in whoever uses this device. Always succeeds.
class DeviceAuthenticator : public Authenticator {
 public:
  static constexpr std::string_view AuthName = "device";

  std::string Name() const override { return std::string(AuthName); }
  // Lets better services win: an account with device and facebook identities is opened with
  // facebook.
  AuthenticatorQuality Quality() const override { return AuthenticatorQuality::Low; }
  bool IsLoggedIn() const override { return true; }
  // Needs no settings, and calls back before it returns.
  void Init(const Json&, Action<const std::string&, bool> callback) override { callback("", true); }
  void Authenticate(bool silent, Action<const std::string&, const Json&> callback) override;
  std::shared_ptr<AuthData> GetAuthData(const Json& record) override;
};

}  // namespace Hux::Zentro
