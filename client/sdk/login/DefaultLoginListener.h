#pragma once

#include <string_view>

#include "client/sdk/login/LoginListener.h"

namespace Hux::Zentro {

class Authenticator;

// Chooses the account by itself, and tells the scene of every event by a message of the event's name. What it hears,
// its sub-listeners hear too.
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

  static std::string PreferredAuthenticatorName();  // of the last login; empty when there was none
  static void SetPreferredAuthenticatorName(const std::string& name);  // for the next one

 protected:
  // There are several accounts, or one that this device alone does not lead to.
  virtual void SelectAccount(const std::vector<Account>& accounts);
  virtual void SelectNewOrContinue(const Account& account);
  virtual void Login(Authenticator* authenticator);  // null: with the device

  static std::string PlatformName();
  static Authenticator* GetAuthenticator(std::string_view name);
  // Of the first account that has such an identity; null when none has.
  static Authenticator* FindAuthenticator(const std::vector<Account>& accounts, std::string_view name);
  // The one of the highest quality: of the account, or of all that know the player now.
  static Authenticator* GetBest(const Account& account, Authenticator* best);
  static Authenticator* GetBest(Authenticator* best);

 private:
  template <class Tell>
  void TellSublisteners(Tell tell);

  std::vector<LoginListener*> _subListeners;
  bool _linkPlatform = false;  // the account to the platform's, after this login
};

}  // namespace Hux::Zentro
