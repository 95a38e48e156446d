#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

class AuthData;
struct User;

// An account that the player can sign in to.
struct Account {
  explicit Account(const engine::Json& record);
  // Returns the account's identity for this authenticator, or null.
  std::shared_ptr<AuthData> GetAuthData(std::string_view authenticatorName) const;
  std::string ToString() const;

  Zentro::User* User = nullptr;
  std::vector<std::shared_ptr<AuthData>> Authenticators;  // the account's identities that this client supports
};

}  // namespace Hux::Zentro
