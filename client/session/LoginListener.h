#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/kernel/WylLogger.h"
#include "client/sdk/login/Account.h"
#include "client/sdk/login/DefaultLoginListener.h"

// Handles the login events of the hub for the game: updates the session cog and notifies listeners. When a session
// ends, the game restarts, either by itself or once the player agrees; problems that only the player can solve are
// shown. The hub calls it through Hux::Zentro::LoginListener.
class LoginListener : public Hux::Zentro::DefaultLoginListener {
 public:
  static const std::shared_ptr<LoginListener>& Instance();

  Hux::Action<> onLoggedIn;
  Hux::Action<const std::string&> onLoginFailed, onDisconnected;       // the error
  Hux::Action<const std::string&> onLinkSuccess, onLinkAlreadyLinked;  // the authenticator's name
  Hux::Action<const std::string&, const std::string&> onLinkFailed;    // name and error; listeners must show the error
  Hux::Action<bool> onSoftMaintenance;

  // Returns the accounts that this device can log in to.
  const std::vector<Hux::Zentro::Account>& Accounts() const { return _accounts; }
  void UpdateAccounts(std::vector<Hux::Zentro::Account> accounts) { _accounts = std::move(accounts); }

  void OnEnumerate(const std::vector<Hux::Zentro::Account>& accounts) override;
  void OnLoggedIn() override;
  void OnLoginFailed(const std::string& error) override;
  void OnDisconnected(const std::string& error) override;
  void OnLinkSuccess(const std::string& authenticatorName) override;
  void OnLinkAlreadyLinked(const std::string& authenticatorName) override;
  void OnLinkFailed(const std::string& authenticatorName, const std::string& error) override;
  void OnUpdateRequired(const std::string& storeLink) override;
  void OnLoginSupportUrl(const std::string& error, const std::string& link) override;
  void OnBannedUser(const std::string& error) override;
  void OnSoftMaintenance(bool active) override;

 protected:
  void SelectAccount(const std::vector<Hux::Zentro::Account>& accounts) override;

 private:
  void HandleDisconnection(const std::string& error);
  static void ShowDisconnection(const std::string& error);
  void LogAlreadyLinked(const std::string& authenticatorName);

  std::vector<Hux::Zentro::Account> _accounts;
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<LoginListener>();
};
