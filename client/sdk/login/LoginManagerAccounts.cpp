/*
 * Carries out account requests for the current player. A method checks the session as far as it
 * needs, sends its request through `_api`, and reports to the caller's callback or, for Link, to
 * the listener. Requests about several players of one identity first get new credentials through
 * RequestFreshCredentials. A reply can arrive after the session has ended, so _Link and SetName
 * check again before they change the player's data.
 */
#include <vector>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/Account.h"
#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/LoginListener.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/UserManager.h"

// Account management for players who are logged in.
namespace Hux::Zentro {
namespace {

// Reported when a request needs a session that doesn't exist, and also when the session ends
// before the answer arrives.
constexpr const char* kNoSession = "ID_ZENTRO_ERROR_NO_LOGGED_IN";

// Adapts a callback that only wants the error to the API's signature. Anything that the reply
// contains is dropped, including a `disconnect` flag.
LoginAPI::Callback IgnoreResult(LoginManager::Done callback) {
  return [callback = std::move(callback)](const std::string& error, const engine::Json&) { callback(error); };
}

}  // namespace

void LoginManager::Link(const std::string& authenticatorName) {
  // Captures by value, because copies of it run in callbacks after Link has returned, when the
  // caller's string may be gone.
  const auto fail = [this, authenticatorName](std::string_view error) {
    Hub().NotifyLoginListener(
        [&](LoginListener& listener) { listener.OnLinkFailed(authenticatorName, std::string(error)); });
  };
  // A login that is still in progress is refused too, since only the LoggedIn state passes.
  if (_loginState != Zentro::LoginState::LoggedIn) return fail("ID_ZENTRO_ERROR_LINK_NOT_SIGNED_IN");
  Authenticator* authenticator = GetAuthenticator(authenticatorName);
  if (!authenticator) return fail(kUnknownError);
  authenticator->Authenticate(/*silent=*/false, _WrapAuthCallback(
                                                    [=, this](const std::string& error, const Json& credentials) {
                                                      // Null credentials without an error mean that the
                                                      // player cancelled. The listener then gets
                                                      // OnLinkFailed with an empty error.
                                                      if (!error.empty() || credentials.IsNull()) return fail(error);
                                                      _Link(*authenticator, credentials);
                                                    },
                                                    [fail] { fail(kNoSession); }));
}

// The authenticator is captured by reference and must outlive the request. The login number is
// captured by value: if it was 3 when the request was sent and is 4 when the reply arrives, the
// reply belongs to a past session.
void LoginManager::_Link(Authenticator& authenticator, const Json& credentials) {
  const std::string name = authenticator.Name();
  _api->Link(name, credentials,
             [=, this, &authenticator, loginNumber = _loginNumber](const std::string& error, const Json& reply) {
               const bool isOver = loginNumber != _loginNumber;  // the player has logged out in the meantime
               // Without the second condition, a late success would overwrite the player and the
               // identity of the next session.
               if (error.empty() && !isOver) {
                 // Keeps the current player if the reply contains no usable one.
                 if (User* user = Hub().UserManager->GetUser(reply["user"])) _user = user;
                 _authData = authenticator.GetAuthData(reply["auth_data"]);
                 // From now on, RequestFreshCredentials asks the newly linked authenticator.
                 _lastAuthenticator = name;
               }
               Hub().NotifyLoginListener([&](LoginListener& listener) {
                 // A success that arrives too late counts as a failure for the listener, although
                 // the backend has accepted the link.
                 if (error.empty() && isOver) {
                   listener.OnLinkFailed(name, kNoSession);
                 } else if (error.empty()) {
                   listener.OnLinkSuccess(name);
                 } else if (Dot::Bool("already_linked", reply)) {
                   // The flag decides this, not the error's text: an error without it is reported
                   // as an ordinary failure.
                   listener.OnLinkAlreadyLinked(name);
                 } else {
                   listener.OnLinkFailed(name, error);
                 }
               });
             });
}

void LoginManager::GetLinkedAccounts(
    Action<const std::string&, const std::vector<std::shared_ptr<Zentro::AuthData>>&> callback) {
  if (_loginState != Zentro::LoginState::LoggedIn) return callback(kNoSession, {});
  _api->GetLinkedAccounts([this, callback = std::move(callback)](const std::string& error, const Json& reply) {
    std::vector<std::shared_ptr<Zentro::AuthData>> identities;
    for (const Json& record : reply.Items()) {
      // Identities whose authenticator isn't available here are left out, so the list can be
      // shorter than the backend's.
      Authenticator* authenticator = GetAuthenticator(Dot::String("authenticator", record));
      if (authenticator) identities.push_back(authenticator->GetAuthData(record["auth_data"]));
    }
    callback(error, identities);
  });
}

void LoginManager::Unlink(const Zentro::AuthData& identity, Done callback) {
  if (_loginState != Zentro::LoginState::LoggedIn) return callback(kNoSession);
  _api->Unlink(identity.Authenticator().Name(), identity.Id(), IgnoreResult(std::move(callback)));
}

// Requests fresh credentials from the session's authenticator, and passes its name and the credentials to `callback`.
void LoginManager::RequestFreshCredentials(Done failed, Action<const std::string&, const Json&> callback) {
  Authenticator* authenticator = GetAuthenticator(_lastAuthenticator);
  // The lookup finds nothing before the first login. The authenticator must also still be signed
  // in itself.
  if (!authenticator || !authenticator->IsLoggedIn()) return failed(kNoSession);
  authenticator->Authenticate(/*silent=*/false, _WrapAuthCallback(
                                                    [=](const std::string& error, const Json& credentials) {
                                                      if (error.empty()) {
                                                        callback(authenticator->Name(), credentials);
                                                      } else {
                                                        failed(error);
                                                      }
                                                    },
                                                    [failed] { failed(kNoSession); }));
}

// The session ends before `callback` runs, so the callback already sees the disconnected state. A
// failed request leaves the session alone, even if its reply has the flag.
LoginAPI::Callback LoginManager::DisconnectIfAsked(Done callback) {
  return [callback = std::move(callback)](const std::string& error, const Json& reply) {
    if (error.empty() && Dot::Bool("disconnect", reply)) Hub().Disconnect(/*isLogout=*/false);
    callback(error);
  };
}

void LoginManager::AddUid(Done callback) {
  // `callback` is copied, not moved, because it has two uses: it hears about missing credentials,
  // and otherwise about the request's result.
  RequestFreshCredentials(callback, [=, this](const std::string& authenticator, const Json& credentials) {
    _api->AddUid(authenticator, credentials, DisconnectIfAsked(callback));
  });
}

void LoginManager::SwitchUid(Id target, Done callback) {
  RequestFreshCredentials(callback, [=, this](const std::string& authenticator, const Json& credentials) {
    _api->SwitchUid(target, authenticator, credentials, DisconnectIfAsked(callback));
  });
}

void LoginManager::ListUids(Action<const std::string&, const std::vector<Account>&> callback) {
  // Adapts the failure callback, which has only an error, by adding an empty list.
  RequestFreshCredentials([callback](const std::string& error) { callback(error, {}); },
                          [=, this](const std::string& authenticator, const Json& credentials) {
                            _api->ListUids(authenticator, credentials,
                                           [=](const std::string& error, const Json& reply) {
                                             std::vector<Account> accounts;
                                             for (const Json& record : reply["accounts"].Items())
                                               accounts.emplace_back(record);
                                             callback(error, accounts);
                                           });
                          });
}

void LoginManager::UnlinkUID(Done callback) { _api->UnlinkUID(IgnoreResult(std::move(callback))); }
void LoginManager::DeactivateUID(Done callback) { _api->DeactivateUID(IgnoreResult(std::move(callback))); }

void LoginManager::CheckName(const std::string& name, Done callback) {
  if (!_user) return callback(kUnknownError);
  _api->CheckName(name, IgnoreResult(std::move(callback)));
}

void LoginManager::SetName(const std::string& name, bool assignUnique, Done callback) {
  if (!_user) return callback(kUnknownError);
  _api->SetName(name, assignUnique, [=, this](const std::string& error, const Json& reply) {
    if (!error.empty()) return callback(error);
    // Checks the player again, since a logout during the request sets `_user` to null.
    if (!_user || !reply["user"].IsTable()) return callback(kUnknownError);
    // Changes the existing object, so pointers obtained from LocalUser() show the new name.
    _user->Update(reply["user"]);
    callback("");
  });
}

void LoginManager::GetSupportUrl(Action<const std::string&, const std::string&> callback) {
  _api->GetSupportUrl([callback = std::move(callback)](const std::string& error, const Json& reply) {
    callback(error, Dot::String("url", reply));
  });
}

void LoginManager::DebugSetSessionExpiry(int seconds, Done callback) {
  _api->DebugSetSessionExpiry(seconds, IgnoreResult(std::move(callback)));
}

// Cuts at the last separator, so that a name may contain the separator itself: with "·", "a·b·3"
// becomes "a·b". If there is none, rfind returns npos and substr keeps the whole name.
std::string LoginManager::GetShortName(const std::string& name) const {
  return _assignUnique && !_seperatorToken.empty() ? name.substr(0, name.rfind(_seperatorToken)) : name;
}

std::string LoginManager::GetNamePostfix(const std::string& name, bool includeSeperator) const {
  if (!_assignUnique || _seperatorToken.empty()) return {};
  const std::size_t separator = name.rfind(_seperatorToken);
  // Skips the separator's size in bytes, as "·" has two in UTF-8. With "##", "Bob#1##12" is split
  // at 5 and continues at 7, which gives "12". A name without a separator is returned whole, so
  // "5ª" gives "·5ª" if the separator is included.
  const std::string postfix = separator == std::string::npos ? name : name.substr(separator + _seperatorToken.size());
  return includeSeperator ? _seperatorToken + postfix : postfix;
}

}  // namespace Hux::Zentro
