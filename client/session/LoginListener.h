#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/kernel/WylLogger.h"
#include "client/sdk/login/Account.h"
#include "client/sdk/login/DefaultLoginListener.h"

// The game's ear at the login: keeps the session cog up to date and tells whoever listens. When a session ends, the
// game begins anew, by itself or when he says so; what only he can mend, he sees. Hux::Zentro's is what the hub calls.
class LoginListener : public Hux::Zentro::DefaultLoginListener {
 public:
  static const std::shared_ptr<LoginListener>& Instance();

  Hux::Action<> onLoggedIn;
  Hux::Action<const std::string&> onLoginFailed, onDisconnected;       // why
  Hux::Action<const std::string&> onLinkSuccess, onLinkAlreadyLinked;  // the authenticator's name
  Hux::Action<const std::string&, const std::string&> onLinkFailed;    // and why; who listens tells the player
  Hux::Action<bool> onSoftMaintenance;

  // Those that this device leads to.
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
  void GoOnAfter(const std::string& error);
  static void ShowDisconnection(const std::string& error);
  void LogAlreadyLinked(const std::string& authenticatorName);

  std::vector<Hux::Zentro::Account> _accounts;
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<LoginListener>();
};
