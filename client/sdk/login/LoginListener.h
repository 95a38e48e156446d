#pragma once

#include <string>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

struct Account;
enum class LoginState;

// Hears how the login and the session get on. It decides what the player sees, and, once the accounts that the device
// can reach are known, which way of signing in to take.
class LoginListener {
 public:
  virtual ~LoginListener() = default;
  virtual void OnLoginStateChanged(LoginState state) = 0;
  virtual void OnEnumerate(const std::vector<Account>& accounts) = 0;  // the login waits for a choice
  virtual void OnLoggedIn() = 0;                                       // and connected
  virtual void OnLoginFailed(const std::string& error) = 0;
  virtual void OnLinkFailed(const std::string& authenticatorName, const std::string& error) = 0;
  virtual void OnLinkAlreadyLinked(const std::string& authenticatorName) = 0;  // to another account
  virtual void OnLinkSuccess(const std::string& authenticatorName) = 0;
  virtual void OnDisconnected(const std::string& error) = 0;  // the session is over
  virtual void OnUpdateRequired(const std::string& storeLink) = 0;
  virtual void OnLoginSupportUrl(const std::string& error, const std::string& link) = 0;
  virtual void OnTermsOfService(const engine::Json& data) = 0;
  virtual void OnBannedUser(const std::string& error) = 0;
  virtual void OnSoftMaintenance(bool active) = 0;  // soon the backend will be away: nothing long should begin
};

}  // namespace Hux::Zentro
