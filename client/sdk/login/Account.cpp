/*
 * Turns a backend record into an account with typed identities. Each "auth" entry goes to the
 * authenticator registered under its name, which builds the matching AuthData, and lookups then
 * search that list.
 */
#include "client/sdk/login/Account.h"

#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/login/UserManager.h"
#include "engine/core/Format.h"

namespace Hux::Zentro {

Account::Account(const engine::Json& record) : User(Hub::Instance()->UserManager->GetUser(record["user"])) {
  for (const auto& [name, identity] : record["auth"].Members()) {
    Authenticator* authenticator = Hub::Instance()->LoginManager->GetAuthenticator(name);
    // Entries without a registered authenticator are dropped, so the list can be shorter than the
    // record's "auth" table and GetAuthData returns null for such a name.
    if (authenticator) Authenticators.push_back(authenticator->GetAuthData(identity));
  }
}

std::shared_ptr<AuthData> Account::GetAuthData(std::string_view authenticatorName) const {
  for (const auto& identity : Authenticators) {
    if (identity->Authenticator().Name() == authenticatorName) return identity;
  }
  return nullptr;
}

std::string Account::ToString() const {
  std::string identities;
  for (const auto& identity : Authenticators) identities += identity->ToString() + ", ";
  return engine::Format("[Account: User={0}, Authenticators={1}]", User ? User->Naid : "", identities);
}

}  // namespace Hux::Zentro
