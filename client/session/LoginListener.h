#pragma once

#include <memory>

#include "client/core/runtime/Action.h"
#include "client/sdk/login/DefaultLoginListener.h"

// The game's ear at the login: keeps the session cog up to date, and tells whoever listens. What only the player can
// mend, the player sees.
class LoginListener : public Hux::Zentro::DefaultLoginListener {
 public:
  static const std::shared_ptr<LoginListener>& Instance();

  Hux::Action<> onLoggedIn;
  Hux::Action<const std::string&> onLoginFailed, onDisconnected;  // why
  Hux::Action<bool> onSoftMaintenance;

  void OnLoggedIn() override;
  void OnLoginFailed(const std::string& error) override;
  void OnDisconnected(const std::string& error) override;
  void OnUpdateRequired(const std::string& storeLink) override;
  void OnLoginSupportUrl(const std::string& error, const std::string& link) override;
  void OnBannedUser(const std::string& error) override;
  void OnSoftMaintenance(bool active) override;
};
