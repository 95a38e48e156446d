#pragma once

#include <string>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

struct Account;
enum class LoginState;

// Gets notified about logins and sessions. Decides what the player sees and, once the accounts for this device are
// known, how to sign in.
//
// Each login ends in due time with exactly one of OnLoggedIn, OnLoginFailed, OnBannedUser, OnUpdateRequired,
// OnLoginSupportUrl and OnDisconnected, unless it is replaced by another login. Only a link to support or to a newer
// version of the game may still follow OnLoginFailed. After OnLoggedIn, the end of the session is reported once, by
// OnDisconnected or OnBannedUser. The data of a login or session is released after the call that reports its end. The
// error is a string-table id, or a text for the player that begins with "^"; it is empty if the player did not want to
// sign in.
//
// All calls are on the main thread. Each of them may throw, which is logged; may call Hub::Login, Logout and
// Disconnect; and may ask for the local user, except after a failed login. If a new login is requested while the end of
// the old one is being reported, it begins in the next frame. But wait a little before another attempt: otherwise, a
// lasting problem would lead to a failed login every frame.
class LoginListener {
 public:
  virtual ~LoginListener() = default;
  virtual void OnLoginStateChanged(LoginState state) = 0;
  // The login waits until LoginManager::Login is called with an authenticator of one of the accounts, now or later. It
  // waits ten times as long as for anything else. If there are no accounts, LoginManager::Login creates a new player.
  virtual void OnEnumerate(const std::vector<Account>& accounts) = 0;
  virtual void OnLoggedIn() = 0;  // all managers have their data, and are notified after this call

  // ---- End of a login or session
  virtual void OnLoginFailed(const std::string& error) = 0;
  virtual void OnDisconnected(const std::string& error) = 0;  // with the first reason, if there are several
  virtual void OnBannedUser(const std::string& error) = 0;
  virtual void OnUpdateRequired(const std::string& storeLink) = 0;
  virtual void OnLoginSupportUrl(const std::string& error, const std::string& link) = 0;

  // ---- During a session
  virtual void OnLinkSuccess(const std::string& authenticatorName) = 0;
  virtual void OnLinkAlreadyLinked(const std::string& authenticatorName) = 0;  // already linked to another account
  virtual void OnLinkFailed(const std::string& authenticatorName, const std::string& error) = 0;
  virtual void OnTermsOfService(const engine::Json& data) = 0;
  virtual void OnSoftMaintenance(bool active) = 0;  // the backend will soon be unavailable: nothing long should begin
};

}  // namespace Hux::Zentro
