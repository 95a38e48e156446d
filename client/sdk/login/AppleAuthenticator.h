#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/PreferenceFlag.h"

namespace Hux::Zentro {

// Describes the Apple identities that players use on other devices, and can end the marketing mail that such an
// identity has enabled. Cannot sign in players on this platform.
class AppleAuthenticator : public Authenticator, public IUseAppboy {
 public:
  static constexpr std::string_view AuthName = "apple";
  static constexpr PreferenceFlag Cancelled{"com.apple.sso.cancelled", /*defaultValue=*/true};
  static constexpr PreferenceFlag BrazeLinked{"com.apple.sso.braze.linked"};

  std::string Name() const override { return std::string(AuthName); }
  AuthenticatorQuality Quality() const override { return AuthenticatorQuality::High; }
  bool IsLoggedIn() const override { return false; }
  void Init(const Json&, Action<const std::string&, bool> callback) override { callback("", false); }
  void Authenticate(bool, Action<const std::string&, const Json&> callback) override { callback("", {}); }
  std::shared_ptr<AuthData> GetAuthData(const Json& record) override;

  void MaybeUpdateAppboy() override {}
  void MaybeClearAppboy() override;
};

}  // namespace Hux::Zentro
