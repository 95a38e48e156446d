#pragma once

#include <string>
#include <vector>

#include "client/sdk/hub/Manager.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/PreferenceFlag.h"

namespace Hux::Zentro {

// The player's Facebook account. Facebook is not contacted before InitializeSDK, which is not called until the player
// has been offered this way to sign in. The first argument of callbacks is an error or "".
class FacebookManager : public Manager, public IUseAppboy {
 public:
  static constexpr PreferenceFlag BrazeLinked{"fb-appoy-linked"};
  using Done = Action<const std::string&>;

  bool IsLoggedIn() const;
  std::string AccessToken() const;  // for the backend; empty if the player is not signed in

  // `options` are from the backend. The callback gets false if Facebook is not available to the game.
  void InitializeSDK(const Json& options, Action<const std::string&, bool> callback);
  // Asks the player to sign in, unless they are signed in and have granted all permissions in `scope`. If the player
  // declines, there is no error, but IsLoggedIn stays false.
  void Login(const std::vector<std::string>& scope, Done callback);
  void LogOut();

  void MaybeUpdateAppboy() override;
  void MaybeClearAppboy() override;
  void Initialize(const Config&) override {}

 private:
  void DoLogin(Done callback);
  void DoMe(Done callback);
  bool HasPermissions(const std::vector<std::string>& scope) const;

  bool _sdkInitialized = false;
  Json _me;  // the player's Facebook profile; null until requested
};

}  // namespace Hux::Zentro
