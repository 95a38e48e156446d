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
  std::vector<AuthenticatorType> Authenticators;  // the ways of signing in, those to try first before the others
  std::vector<std::string> Factions;              // to which players can belong; without any, all names will do
  int Patience = 60;  // for so many seconds a login may wait for something else than replies; then it has failed
};

}  // namespace Hux::Zentro
