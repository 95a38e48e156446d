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
// Each login ends with exactly one of OnLoggedIn, OnLoginFailed, OnBannedUser, OnUpdateRequired, OnLoginSupportUrl and
// OnDisconnected, unless it is replaced by another login. Only OnLoginSupportUrl or OnUpdateRequired may still follow
// OnLoginFailed. After OnLoggedIn, the end of the session is reported once, by OnDisconnected or OnBannedUser. The data
// of a login or session is released after the call that reports its end. An error is a string-table id, or a text for
// the player that begins with "^"; it is empty if the player did not want to sign in.
//
// All calls are on the main thread. A listener may throw, which is logged; may call Hub::Login, Logout and Disconnect;
// and may use the local user, except after a failed login. If it requests a new login while the end of the old one is
// being reported, the new login begins in the next frame. But wait a little before you try again: otherwise, a lasting
// problem would cause a failed login in every frame.
class LoginListener {
 public:
  virtual ~LoginListener() = default;
  virtual void OnLoginStateChanged(LoginState state) = 0;
  // Must call LoginManager::Login, now or later, with an authenticator of one of the accounts. If there are no
  // accounts, that call creates a new player. The login waits for it without a time limit.
  virtual void OnEnumerate(const std::vector<Account>& accounts) = 0;
  virtual void OnLoggedIn() = 0;  // all managers have their data, and are notified after this call

  // ---- End of a login or session
  virtual void OnLoginFailed(const std::string& error) = 0;
  virtual void OnDisconnected(const std::string& error) = 0;  // `error`: the first reason, if there are several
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
