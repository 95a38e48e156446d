#pragma once

#include <string>
#include <vector>

#include "client/sdk/hub/Manager.h"
#include "client/sdk/login/OutsideServices.h"
#include "client/sdk/login/PreferenceFlag.h"

namespace Hux::Zentro {

// The player's account at Facebook. Nothing is asked there before InitializeSDK, which the player's wish to sign in
// with Facebook leads to. Callbacks begin with what went wrong, or nothing.
class FacebookManager : public Manager, public IUseAppboy {
 public:
  static constexpr PreferenceFlag BrazeLinked{"fb-appoy-linked"};
  using Done = Action<const std::string&>;

  bool IsLoggedIn() const;
  std::string AccessToken() const;  // for the backend; empty before there is one

  // With what the backend says for it. False: Facebook is not open to this game.
  void InitializeSDK(const Json& options, Action<const std::string&, bool> callback);
  // Asks the player, unless Facebook knows them and they allowed all of the scope. Who does not want to is not logged
  // in afterwards.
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
  Json _me;  // what Facebook says of the player; null until it was asked
};

}  // namespace Hux::Zentro
