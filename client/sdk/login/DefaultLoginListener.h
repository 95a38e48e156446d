#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/login/LoginListener.h"

namespace Hux::Zentro {

class Authenticator;

// Chooses the account and accepts the terms of service automatically. Passes all other events on to its sub-listeners,
// and broadcasts them, except changes of the state, to the scene as messages with the event's name.
class DefaultLoginListener : public LoginListener {
 public:
  void AddSublistener(LoginListener& listener);
  void RemoveSublistener(LoginListener& listener);

  void OnLoginStateChanged(LoginState state) override;
  void OnEnumerate(const std::vector<Account>& accounts) override;
  void OnLoggedIn() override;
  void OnLoginFailed(const std::string& error) override;
  void OnLinkFailed(const std::string& authenticatorName, const std::string& error) override;
  void OnLinkAlreadyLinked(const std::string& authenticatorName) override;
  void OnLinkSuccess(const std::string& authenticatorName) override;
  void OnDisconnected(const std::string& error) override;
  void OnUpdateRequired(const std::string& storeLink) override;
  void OnLoginSupportUrl(const std::string& error, const std::string& link) override;
  void OnTermsOfService(const engine::Json& data) override;
  void OnBannedUser(const std::string& error) override;
  void OnSoftMaintenance(bool active) override;

  static std::string PreferredAuthenticatorName();  // used for the last login; empty if there was none
  static void SetPreferredAuthenticatorName(const std::string& name);  // for the next login

 protected:
  // Called if there are several accounts, or a single one that is not linked to this device.
  virtual void SelectAccount(const std::vector<Account>& accounts);
  virtual void SelectNewOrContinue(const Account& account);
  virtual void Login(Authenticator* authenticator);  // null: signs in with the device

  static std::string PlatformName();
  static Authenticator* GetAuthenticator(std::string_view name);
  // Returns the named authenticator if one of the accounts has an identity for it, otherwise null.
  static Authenticator* FindAuthenticator(const std::vector<Account>& accounts, std::string_view name);
  // Returns the account's authenticator with the highest quality, or `best` if none is better.
  static Authenticator* GetBest(const Account& account, Authenticator* best);
  // Returns the authenticator with the highest quality that the player is already signed in to, or `best` if none is
  // better.
  static Authenticator* GetBest(Authenticator* best);

 private:
  template <class Notice>
  void NotifySublisteners(Notice notice);

  std::vector<LoginListener*> _subListeners;
  bool _linkPlatform = false;  // whether to link the player's account to their platform account after this login
};

}  // namespace Hux::Zentro
