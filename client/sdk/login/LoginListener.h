#pragma once

#include <string>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

struct Account;
enum class LoginState;

// Hears how the login and the session get on. It decides what the player sees, and, once the accounts that the device
// can reach are known, which way of signing in to take.
//
// Each login ends with exactly one of OnLoggedIn, OnLoginFailed, OnBannedUser, OnUpdateRequired, OnLoginSupportUrl and
// OnDisconnected, in good time, unless another login takes its place; only a link to help or to a newer game may still
// follow OnLoginFailed. After OnLoggedIn the end of the session is told once, by OnDisconnected or OnBannedUser.
//
// All calls come on the main thread. Any of them may throw, which is logged; may call Hub::Login, Logout and
// Disconnect; and may ask who the player is, but for a login that failed. A login that is asked for while an end is
// told begins in the next frame, so it may be asked for at once, though nobody is the wiser when the same goes wrong
// again each frame: wait a little before another try.
class LoginListener {
 public:
  virtual ~LoginListener() = default;
  virtual void OnLoginStateChanged(LoginState state) = 0;
  // The login waits for LoginManager::Login with one of their authenticators, which may be called later; ten times as
  // long as for anything else. With no accounts that makes a new player.
  virtual void OnEnumerate(const std::vector<Account>& accounts) = 0;
  virtual void OnLoggedIn() = 0;  // and connected: all managers have their data, and hear of it after this

  // ---- There is no session, and what it had is let go of once this returns. An error is an id of the string table, or
  // a text for the player behind "^"; empty when the player did not want to sign in.
  virtual void OnLoginFailed(const std::string& error) = 0;
  virtual void OnDisconnected(const std::string& error) = 0;  // with the first reason, if there are several
  virtual void OnBannedUser(const std::string& error) = 0;
  virtual void OnUpdateRequired(const std::string& storeLink) = 0;
  virtual void OnLoginSupportUrl(const std::string& error, const std::string& link) = 0;

  // ---- During a session
  virtual void OnLinkSuccess(const std::string& authenticatorName) = 0;
  virtual void OnLinkAlreadyLinked(const std::string& authenticatorName) = 0;  // to another account
  virtual void OnLinkFailed(const std::string& authenticatorName, const std::string& error) = 0;
  virtual void OnTermsOfService(const engine::Json& data) = 0;
  virtual void OnSoftMaintenance(bool active) = 0;  // soon the backend will be away: nothing long should begin
};

}  // namespace Hux::Zentro
