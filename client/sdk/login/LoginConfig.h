#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/sdk/login/Authenticator.h"

namespace Hux::Zentro {

class LoginListener;

struct LoginConfig {
  LoginConfig();
  std::shared_ptr<LoginListener> Listener;        // a DefaultLoginListener unless the game has its own
  std::vector<AuthenticatorType> Authenticators;  // the ways to sign in, in the order in which they are tried
  std::vector<std::string> Factions;              // valid factions of players; empty: all are valid
};

}  // namespace Hux::Zentro
