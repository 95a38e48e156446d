/*
 * Decides which authenticator signs the player in, and passes login events on. OnEnumerate
 * receives the accounts found and picks by their number and identities; OnLoggedIn then links the
 * platform's service if OnEnumerate asked for it, and remembers the authenticator used for the
 * next choice. Most events are first broadcast as a message and then handed to the sublisteners.
 */
#include "client/sdk/login/DefaultLoginListener.h"

#include <algorithm>

#include "client/core/data/SecurePrefs.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Util.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/Account.h"
#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/DeviceAuthenticator.h"
#include "client/sdk/login/GoogleAuthenticator.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/login/User.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {
namespace {

// Written after each login and by SetPreferredAuthenticatorName; read when there are several
// accounts to choose from.
constexpr std::string_view kPreferredAuthenticatorKey = "last-auth";

LoginManager& TheLoginManager() { return *Hub::Instance()->LoginManager; }

// On equal quality the current best stays, so the starting candidate and earlier entries win ties.
// With no best yet, the other one is taken whatever its quality.
Authenticator* BetterOf(Authenticator* best, Authenticator& other) {
  return !best || other.Quality() > best->Quality() ? &other : best;
}

}  // namespace

void DefaultLoginListener::AddSublistener(LoginListener& listener) {
  if (!engine::Contains(_subListeners, &listener)) _subListeners.push_back(&listener);
}

void DefaultLoginListener::RemoveSublistener(LoginListener& listener) { std::erase(_subListeners, &listener); }

template <class Notice>
void DefaultLoginListener::NotifySublisteners(Notice notice) {
  // Works on a reversed copy: the listener added last hears first, and listeners may add or remove
  // others while being notified. One added during a notice does not get that notice.
  const std::vector<LoginListener*> listeners(_subListeners.rbegin(), _subListeners.rend());
  for (LoginListener* listener : listeners) {
    const bool hasLeft = !engine::Contains(_subListeners, listener);  // removed listeners may be destroyed
    if (!hasLeft) engine::Guarded("a listener of DefaultLoginListener", [&] { notice(*listener); });
  }
}

// ---- The choice of an account

std::string DefaultLoginListener::PreferredAuthenticatorName() {
  return SecurePrefs::GetString(kPreferredAuthenticatorKey);
}
void DefaultLoginListener::SetPreferredAuthenticatorName(const std::string& name) {
  SecurePrefs::SetString(kPreferredAuthenticatorKey, name);
}
std::string DefaultLoginListener::PlatformName() { return std::string(GoogleAuthenticator::AuthName); }
Authenticator* DefaultLoginListener::GetAuthenticator(std::string_view name) {
  return TheLoginManager().GetAuthenticator(name);
}

// Returns the authenticator of the first account that has an identity under this name, or null if
// none has.
Authenticator* DefaultLoginListener::FindAuthenticator(const std::vector<Account>& accounts, std::string_view name) {
  for (const Account& account : accounts) {
    if (const auto identity = account.GetAuthData(name)) return &identity->Authenticator();
  }
  return nullptr;
}

// The result is `best` unless an identity of the account has strictly higher quality. It is null
// only if `best` is null and the account has no identities.
Authenticator* DefaultLoginListener::GetBest(const Account& account, Authenticator* best) {
  for (const auto& identity : account.Authenticators) best = BetterOf(best, identity->Authenticator());
  return best;
}

// Considers only services the player is already signed in to, so that the choice needs no new
// sign-in there.
Authenticator* DefaultLoginListener::GetBest(Authenticator* best) {
  for (Authenticator* authenticator : TheLoginManager().Authenticators()) {
    if (authenticator->IsLoggedIn()) best = BetterOf(best, *authenticator);
  }
  return best;
}

// Four cases: no account, several accounts, one that knows this device, and one that does not. For
// example, a single account with only a Google identity reaches the last case and is entered
// through Google.
void DefaultLoginListener::OnEnumerate(const std::vector<Account>& accounts) {
  const Authenticator* platform = GetAuthenticator(PlatformName());
  // Set when the player is signed in to the platform's service but no account found has that
  // identity. OnLoggedIn uses it once the login has succeeded.
  _linkPlatform = platform && platform->IsLoggedIn() && !FindAuthenticator(accounts, PlatformName());
  Authenticator* device = GetAuthenticator(DeviceAuthenticator::AuthName);
  if (accounts.empty()) {
    // Nothing to return to, so the device is the default; a signed-in service replaces it only
    // with higher quality.
    TheLoginManager().Login(GetBest(device));
  } else if (accounts.size() > 1) {
    SelectAccount(accounts);
  } else if (accounts.front().GetAuthData(DeviceAuthenticator::AuthName)) {
    // Either choice belongs to this same account, so a better identity can replace the device
    // without changing accounts.
    TheLoginManager().Login(GetBest(accounts.front(), device));
  } else {
    SelectNewOrContinue(accounts.front());
  }
}

void DefaultLoginListener::SelectNewOrContinue(const Account& account) {
  // Starts from null rather than the device, because the device is not among this account's
  // identities.
  TheLoginManager().Login(GetBest(account, nullptr));
}

// Tries the last used authenticator, then the device, then the best identity of the account with
// the latest login. The list must not be empty, as the last step dereferences its maximum.
void DefaultLoginListener::SelectAccount(const std::vector<Account>& accounts) {
  Authenticator* choice = FindAuthenticator(accounts, PreferredAuthenticatorName());
  if (!choice) choice = FindAuthenticator(accounts, DeviceAuthenticator::AuthName);
  if (!choice) {
    // An account without a user counts as date 0. With dates 100, 300 and no user, the second
    // account is chosen; on a tie, the earlier one.
    const auto loginDate = [](const Account& account) { return account.User ? account.User->LoginDate : 0; };
    choice = GetBest(*std::ranges::max_element(accounts, {}, loginDate), nullptr);
  }
  Login(choice);
}

void DefaultLoginListener::Login(Authenticator* authenticator) {
  // Happens when the account chosen by date has no identity that this client supports.
  if (!authenticator) {
    Debug::LogError("[DefaultLoginListener] Error logging in with NULL authenticator, defaulting to device");
    authenticator = GetAuthenticator(DeviceAuthenticator::AuthName);
  }
  TheLoginManager().Login(authenticator);
}

// ---- Events

void DefaultLoginListener::OnLoginStateChanged(LoginState state) {
  NotifySublisteners([&](LoginListener& listener) { listener.OnLoginStateChanged(state); });
}

void DefaultLoginListener::OnLoggedIn() {
  Util::BroadcastMessage("OnLoggedIn");
  const User* user = TheLoginManager().LocalUser();
  // Clears the request as it is read, so a later login without a new enumeration does not link
  // again.
  const bool linkPlatform = std::exchange(_linkPlatform, false);
  // The user may have a Google id even though the enumeration did not show one; then no link is
  // needed.
  if (linkPlatform && !(user && user->HasGoogleId())) TheLoginManager().Link(PlatformName());
  // Stored before the sublisteners run, so they already see the new preference.
  SecurePrefs::SetString(kPreferredAuthenticatorKey, TheLoginManager().AuthenticatorName());
  NotifySublisteners([](LoginListener& listener) { listener.OnLoggedIn(); });
}

void DefaultLoginListener::OnLoginFailed(const std::string& error) {
  Util::BroadcastMessage("OnLoginFailed", error);
  NotifySublisteners([&](LoginListener& listener) { listener.OnLoginFailed(error); });
}

void DefaultLoginListener::OnDisconnected(const std::string& error) {
  Util::BroadcastMessage("OnDisconnected", error);
  NotifySublisteners([&](LoginListener& listener) { listener.OnDisconnected(error); });
}

void DefaultLoginListener::OnBannedUser(const std::string& error) {
  Util::BroadcastMessage("OnBannedUser", error);
  NotifySublisteners([&](LoginListener& listener) { listener.OnBannedUser(error); });
}

void DefaultLoginListener::OnSoftMaintenance(bool active) {
  Util::BroadcastMessage("OnSoftMaintenance", active);
  NotifySublisteners([&](LoginListener& listener) { listener.OnSoftMaintenance(active); });
}

void DefaultLoginListener::OnUpdateRequired(const std::string& storeLink) {
  Util::BroadcastMessage("OnUpdateRequired", storeLink);
  NotifySublisteners([&](LoginListener& listener) { listener.OnUpdateRequired(storeLink); });
}

void DefaultLoginListener::OnLoginSupportUrl(const std::string& error, const std::string& link) {
  // The broadcast takes a single value, so both strings are packed into a table; sublisteners get
  // them separately.
  Util::BroadcastMessage("OnLoginSupportUrl", engine::Json::Table({{"err", error}, {"url", link}}));
  NotifySublisteners([&](LoginListener& listener) { listener.OnLoginSupportUrl(error, link); });
}

void DefaultLoginListener::OnLinkFailed(const std::string& authenticatorName, const std::string& error) {
  // The broadcast carries only the error; sublisteners also learn which authenticator failed.
  Util::BroadcastMessage("OnLinkFailed", error);
  NotifySublisteners([&](LoginListener& listener) { listener.OnLinkFailed(authenticatorName, error); });
}

void DefaultLoginListener::OnLinkAlreadyLinked(const std::string& authenticatorName) {
  Util::BroadcastMessage("OnLinkAlreadyLinked", authenticatorName);
  NotifySublisteners([&](LoginListener& listener) { listener.OnLinkAlreadyLinked(authenticatorName); });
}

void DefaultLoginListener::OnLinkSuccess(const std::string& authenticatorName) {
  Util::BroadcastMessage("OnLinkSuccess", authenticatorName);
  NotifySublisteners([&](LoginListener& listener) { listener.OnLinkSuccess(authenticatorName); });
}

// Ends here: the terms passed in are not read, and neither a broadcast nor a sublistener notice
// follows.
void DefaultLoginListener::OnTermsOfService(const engine::Json&) { Hub::Instance()->TosManager->Accept(); }

}  // namespace Hux::Zentro
