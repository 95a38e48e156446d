/*
 * Runs a login as a chain of steps: Init, _PostInit, _Authorize, the player's choice,
 * Authenticate, _PreLogin, _Login, the managers' pre-login data, login data and world data. A
 * known authenticator skips _Authorize. Each step continues from a callback or a coroutine, so the
 * login may be over by then. _loginNumber settles this: it is raised when a login begins or ends,
 * and a step that remembers an older number stops. Failures lead to EndLogin, which tells the
 * listener and returns to Disconnected.
 */
#include "client/sdk/login/LoginManager.h"

#include "client/core/data/Dot.h"
#include "client/core/runtime/BugReport.h"
#include "client/core/runtime/Debug.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/Account.h"
#include "client/sdk/login/Authenticator.h"
#include "client/sdk/login/DeepLinkingManager.h"
#include "client/sdk/login/Device.h"
#include "client/sdk/login/LoginListener.h"
#include "client/sdk/login/UserManager.h"
#include "client/sdk/services/NotificationsManager.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {

using enum Zentro::LoginState;

namespace {

// Stores the arguments of a callback, so that a routine can wait for them.
template <class Value>
struct Answer {
  // Tells "no answer yet" from an answer with an empty error and an empty value, which is a valid
  // reply.
  bool hasArrived = false;
  std::string error;
  Value value{};
};

// The callback shares ownership of the answer, so one that arrives after the waiting routine has
// ended still writes to live memory.
template <class Value>
Action<const std::string&, const Value&> StoreIn(const std::shared_ptr<Answer<Value>>& answer) {
  return [answer](const std::string& error, const Value& value) { *answer = {true, error, value}; };
}

}  // namespace

LoginManager::LoginManager() = default;
LoginManager::~LoginManager() = default;

// Keeps a pointer into `config`, which must therefore outlive this manager. No login can begin
// before this call, as it also creates _api.
void LoginManager::Initialize(const Config& config) {
  _config = &config.LoginConfig;
  if (!_config->Listener) throw std::invalid_argument("Missing Login Listener");
  _api.emplace(*Hub().ApiEndPoint());
}

// Returns false if a listener has ended the login, or begun another one.
bool LoginManager::SetState(Zentro::LoginState state) {
  // The calls below may start or end a login. If the number was 5 and Disconnect is called
  // meanwhile, it is 6 at the end, the result is false, and the caller must not continue.
  const int loginNumber = _loginNumber;
  _loginState = state;
  _isWaitingForPlayer = state == Authenticating;
  Hub().OnLoginStateChanged(state);
  // If the hub's own reaction has already changed the state, the listener is not told of the
  // outdated one.
  if (_loginState == state)
    Hub().NotifyLoginListener([&](LoginListener& listener) { listener.OnLoginStateChanged(state); });
  return loginNumber == _loginNumber;
}

Id LoginManager::LocalUserId() const { return _user ? _user->Id : Id::Null; }

// The list is a copy, so _Authorize can walk through it over many frames. The objects still belong
// to _authenticators.
std::vector<Authenticator*> LoginManager::Authenticators() const {
  std::vector<Authenticator*> authenticators;
  for (const auto& authenticator : _authenticators) authenticators.push_back(authenticator.get());
  return authenticators;
}

// Returns null for an unknown name, and for every name until _PostInit has stored the
// authenticators.
Authenticator* LoginManager::GetAuthenticator(std::string_view name) const {
  for (const auto& authenticator : _authenticators) {
    if (authenticator->Name() == name) return authenticator.get();
  }
  return nullptr;
}

// ---- Steps. An exception ends the login, unless the step had ended it already.

void LoginManager::Begin(const Action<>& step) {
  // Raised before the step runs, so that replies to an earlier login no longer count.
  ++_loginNumber;
  RunStep(step);
}

void LoginManager::RunStep(const Action<>& step) {
  // If the step itself has ended the login before it throws, the number differs and the failure is
  // not reported twice.
  const int loginNumber = _loginNumber;
  if (!engine::Guarded("a login step", step) && loginNumber == _loginNumber) _LoginFailed(kUnknownError);
}

// Does for coroutines what RunStep does for plain calls. RunStep cannot catch what a routine
// throws in a later frame.
Coroutines::Routine LoginManager::RunSteps(Coroutines::Routine steps) {
  const int loginNumber = _loginNumber;
  try {
    co_await std::move(steps);
  } catch (...) {
    engine::log::CurrentException("a login step");
    if (loginNumber == _loginNumber) _LoginFailed(kUnknownError);
  }
}

// Returns a callback for the backend's reply, which continues with `step`. Replies are ignored if the login is over by
// then: the player may have left or started another login, or the hub may have ended this one because of the same
// error. Only an error with a link for the player is still reported.
LoginAPI::Callback LoginManager::ContinueWith(Action<const Json&> step) {
  // The number is taken when the request is made, not when the reply comes. A request made under
  // number 5 and answered under number 6 does not run its step.
  return [this, loginNumber = _loginNumber, step = std::move(step)](const std::string& error, const Json& reply) {
    const bool isOver = loginNumber != _loginNumber;
    if (error.empty()) {
      if (!isOver) RunStep([&] { step(reply); });
    } else if (!isOver || (_loginState == Disconnected && !Dot::String("url", reply).empty())) {
      OnLoginRejected(error, reply);
    }
  };
}

// ---- Authenticators

void LoginManager::Login() {
  Hub().BeginLogin([this] {
    Begin([this] {
      _loginState = Disconnected;  // so that credentials for an earlier login are ignored
      Hub().ApiEndPoint()->Clear();
      Authenticator* lastAuthenticator = GetAuthenticator(_lastAuthenticator);
      // Skips the enumeration if the last authenticator is still signed in. The inner Login would
      // ignore the call if the state were still Authenticating, so it depends on the reset above.
      if (lastAuthenticator && lastAuthenticator->IsLoggedIn()) {
        Login(lastAuthenticator);
      } else {
        Enumerate();
      }
    });
  });
}

void LoginManager::Init(Action<> callback) {
  if (_initialized) {
    // When the player picks an account after OnEnumerate, the state is Initialized already, so it
    // stays and listeners are not notified again.
    const bool mustBecomeInitialized = _loginState == Disconnected || _loginState == Initializing;
    if (!mustBecomeInitialized || SetState(Initialized)) callback();
    return;
  }
  if (_loginState == Disconnected && !SetState(Initializing)) return;
  const LoginAPI::Callback onReply = ContinueWith([this, callback = std::move(callback)](const Json& result) {
    StartRoutine(RunSteps(_PostInit(result, callback)));
  });
  Json initData = Json::Table();
  Json auth = Json::Table();
  for (Manager* manager : Hub().Managers()) {
    if (const Json data = manager->GetLoginInitData(); data.IsTable()) initData.Set(manager->Name(), data);
  }
  // These authenticators live only long enough to describe themselves; _PostInit makes the ones
  // that are kept. Google, for example, adds its "sdk" and "oauth2" values under "google".
  for (const AuthenticatorType make : _config->Authenticators) {
    const auto authenticator = make();
    if (const Json data = authenticator->GetDataForInit(); !data.IsNull()) auth.Set(authenticator->Name(), data);
  }
  if (auth.Size() > 0) initData.Set("auth", auth);
  _api->Init(initData, onReply);
}

// Takes its parameters by value, because the routine runs on after the reply it came from is gone.
Coroutines::Routine LoginManager::_PostInit(Json data, Action<> callback) {
  // Without a rate in the reply, the default of -1 leaves the stored preference alone; 0 is a
  // valid rate and is stored.
  if (const int rate = Dot::Integer("bugsnag_sample_rate", data, -1); rate >= 0) {
    engine::preferences::SetInteger("bugsnag.sample.rate", rate);
  }
  const int loginNumber = _loginNumber;
  const auto linksAreReady = std::make_shared<bool>(false);
  Hub().DeepLinkingManager->Setup(Dot::Object("deeplinking", data),
                                  [linksAreReady](const std::string&) { *linksAreReady = true; });
  while (!*linksAreReady) {
    if (loginNumber != _loginNumber) co_return;
    co_await engine::NextFrame();
  }

  std::vector<std::unique_ptr<Authenticator>> availableAuthenticators;
  for (const AuthenticatorType make : _config->Authenticators) {
    std::unique_ptr<Authenticator> authenticator = make();
    const std::string name = authenticator->Name();
    const auto answer = std::make_shared<Answer<bool>>();
    const Json initData = Dot::Object(name, data);
    authenticator->Init(initData.IsTable() ? initData : Json::Table(),
                        [answer](const std::string& error, bool isUsable) {
                          *answer = {true, error, isUsable};
                        });
    // The authenticator must exist until it answers, even if the login is over.
    while (!answer->hasArrived) co_await engine::NextFrame();
    if (loginNumber != _loginNumber) co_return;
    // An error from one authenticator ends the whole login, whereas an unusable one is merely left
    // out.
    if (!answer->error.empty()) {
      _LoginFailed(answer->error);
      co_return;
    }
    // The backend can switch off an authenticator, for example with "google" set to false under
    // "auth". A missing entry counts as true.
    if (answer->value && Dot::Bool("auth." + name, data, /*defaultValue=*/true))
      availableAuthenticators.push_back(std::move(authenticator));
  }
  if (availableAuthenticators.empty()) {
    Debug::LogError("LoginManager: no valid authenticators found!");
    _LoginFailed(kUnknownError);
    co_return;
  }
  // Stored only after all of them have answered. If the login ends earlier, _initialized stays
  // false and the next login repeats the whole initialization.
  _authenticators = std::move(availableAuthenticators);
  _initialized = true;
  SetState(Initialized);
  co_await engine::NextFrame();
  // Also covers a listener that ended the login during SetState above, whose result is not checked
  // there.
  if (loginNumber == _loginNumber) callback();
}

void LoginManager::Enumerate() {
  Init([this] { StartRoutine(RunSteps(_Authorize())); });
}

// Gets the credentials of all authenticators silently, one after another. Then asks the backend which accounts they
// lead to.
Coroutines::Routine LoginManager::_Authorize() {
  const Zentro::LoginState stateBefore = _loginState;
  const int loginNumber = _loginNumber;
  Json credentials = Json::Table();
  for (Authenticator* authenticator : Authenticators()) {
    const auto answer = std::make_shared<Answer<Json>>();
    // The wrapper drops an answer if the state or the login number has changed, and hasArrived
    // then stays false. The loop below must check the same two values, or it would wait forever.
    authenticator->Authenticate(/*silent=*/true, _WrapAuthCallback(StoreIn(answer)));
    while (!answer->hasArrived) {
      if (_loginState != stateBefore || loginNumber != _loginNumber) co_return;
      co_await engine::NextFrame();
    }
    if (!answer->error.empty()) {
      _LoginFailed(answer->error);
      co_return;
    }
    // Null means that this authenticator has no credentials now, for example because the player
    // declined; the others are still asked.
    if (!answer->value.IsNull()) credentials.Set(authenticator->Name(), answer->value);
  }
  _api->Enumerate(credentials, ContinueWith([this](const Json& result) {
                    std::vector<Account> accounts;
                    for (const Json& record : result.Items()) accounts.emplace_back(record);
                    // Set before the call, because the listener may log in from within
                    // OnEnumerate, and SetState then updates the flag.
                    _isWaitingForPlayer = true;
                    const bool isNotified =
                        Hub().NotifyLoginListener([&](LoginListener& listener) { listener.OnEnumerate(accounts); });
                    if (!isNotified && _isWaitingForPlayer) _LoginFailed(kUnknownError);  // the listener threw
                  }));
}

// Returns a callback that passes on the credentials only if the login's state has not changed by then. Otherwise, it
// calls `dropped`.
LoginManager::AuthCallback LoginManager::_WrapAuthCallback(AuthCallback callback, Action<> dropped) const {
  // The state is compared too, because it changes within one login: after a first answer has led
  // to LoggingIn, a second answer from the same authenticator is dropped.
  return [this, stateBefore = _loginState, loginNumber = _loginNumber, callback = std::move(callback),
          dropped = std::move(dropped)](const std::string& error, const Json& credentials) {
    if (_loginState == stateBefore && loginNumber == _loginNumber) {
      callback(error, credentials);
    } else if (dropped) {
      dropped();
    }
  };
}

// ---- Signing in

void LoginManager::Login(Authenticator* authenticator) {
  if (authenticator) return Login(authenticator->Name());
  Hub().BeginLogin([this] { _LoginFailed(kUnknownError); });
}

void LoginManager::Login(const std::string& authenticatorName) {
  Hub().BeginLogin([=, this] {
    // Ignores a second tap while the player is still being asked. An unknown name is let through,
    // so that it fails in Authenticate.
    if (_loginState == Authenticating && GetAuthenticator(authenticatorName)) {
      Debug::LogError("Error: Login called twice! skipping second call");
    } else {
      // Begin runs its step at once and can take references. The inner callback may wait for the
      // backend, so it copies the name.
      Begin([&] { Init([=, this] { Authenticate(authenticatorName); }); });
    }
  });
}

void LoginManager::Authenticate(const std::string& authenticatorName) {
  Authenticator* authenticator = GetAuthenticator(authenticatorName);
  if (!authenticator) return _LoginFailed(kUnknownError);
  if (!SetState(Authenticating)) return;
  authenticator->Authenticate(
      /*silent=*/false, _WrapAuthCallback([this, authenticator](const std::string& error, const Json& credentials) {
        // The answer may come long after the step that asked for it, so it needs its own guard
        // against exceptions.
        RunStep([&] {
          // A player who declines gives null credentials and an empty error, which the listener
          // gets as it is.
          if (!error.empty() || credentials.IsNull()) return _LoginFailed(error);
          if (SetState(LoggingIn)) _PreLogin(*authenticator, credentials);
        });
      }));
}

void LoginManager::_PreLogin(Authenticator& authenticator, const Json& credentials) {
  // The credentials are copied for the later call; the authenticator is only referenced, as
  // _authenticators keeps it alive. The content of a successful reply is not used.
  _api->PreLogin("", ContinueWith([=, this, &authenticator](const Json&) { _Login(authenticator, credentials); }));
}

void LoginManager::_Login(Authenticator& authenticator, const Json& credentials) {
  Json addData = Json::Table();
  if (const Json referrers = Hub().DeepLinkingManager->ConsumePendingReferrers(); referrers.Size() > 0) {
    addData.Set("referrers", referrers);
  }
  _api->Login(authenticator.Name(), credentials, addData,
              ContinueWith([this, &authenticator](const Json& reply) { OnLoginReply(authenticator, reply); }));
}

void LoginManager::OnLoginReply(Authenticator& authenticator, const Json& reply) {
  // Lets the next Login() go straight to this authenticator. Disconnect clears it.
  _lastAuthenticator = authenticator.Name();
  _user = Hub().UserManager->GetUser(reply["user"]);
  if (!_user) return _LoginFailed(kUnknownError);
  _authData = authenticator.GetAuthData(reply["auth_data"]);
  _svrMetaEnvName = Dot::String("svrMetaEnvName", reply, "unknown");
  _appsflyerAppId = Dot::String("appsflyer_app_id", reply);
  _varrowDeviceToken = Dot::String("varrow_device_token", reply);
  BugReport::AddData("uid", LocalUserId().ToString());
  StartRoutine(RunSteps(HandlePreLoginData(Dot::Object("prelogin_data", reply))));
}

// Managers take their turn: the next one gets the data only when the one before is complete, which
// may take many frames.
Coroutines::Routine LoginManager::HandlePreLoginData(Json data) {
  const int loginNumber = _loginNumber;
  for (Manager* manager : Hub().Managers()) {
    manager->PreLoginData(data);
    while (loginNumber == _loginNumber && !manager->IsPreLoginDataComplete()) co_await engine::NextFrame();
    if (loginNumber != _loginNumber) co_return;
  }
  _PostLogin();
}

void LoginManager::_PostLogin() {
  // The appended data is used for one login only; the exchange leaves it empty for the next.
  Json extraData = std::exchange(loginDataRequestAppendData, Json());
  const auto* notifications = Hub().NotificationsManager;
  if (const auto* note = notifications ? notifications->PrioritizedLocalNotification() : nullptr) {
    extraData.Set("nid", note->Id);
    extraData.Set("ncat", note->Category);
    if (!note->CallToAction.empty()) extraData.Set("ncta", note->CallToAction);
  }
  _api->LoginData(extraData, ContinueWith([this](const Json& data) {
                    if (data.IsTable()) _loginData = data;
                    _UpdateUserHasFaction();
                    if (UserHasFaction) {
                      _WorldJoin();
                    } else {
                      SetState(LoggedIn);
                    }
                  }));
}

// A player who is not in the "nueData" flow counts as having a faction. If it is enabled,
// chosenFaction decides: enabled and not chosen gives false, and the login then finishes without
// world data.
void LoginManager::_UpdateUserHasFaction() {
  UserHasFaction = !Dot::Bool("nueData.enabled", _loginData) || Dot::Bool("nueData.chosenFaction", _loginData);
}

void LoginManager::_WorldJoin() {
  _api->WorldData(ContinueWith([this](const Json& data) {
    for (const auto& [key, value] : data.Members()) {
      // Login data wins over world data: {a: 1} joined with {a: 2, b: 3} becomes {a: 1, b: 3}.
      if (!_loginData.Has(key)) _loginData.Set(key, value);
    }
    SetState(LoggedIn);
  }));
}

// ---- Failed logins

void LoginManager::EndLogin(Action<LoginListener&> notify) {
  // Raised first, so that pending replies and routines of this login stop even if the listener
  // begins a new one.
  ++_loginNumber;
  _user = nullptr;
  // The function refers to local variables, so EndSession must run it before it returns. The
  // listener hears the reason before the state becomes Disconnected.
  Hub().EndSession([&] {
    Hub().NotifyLoginListener(notify);
    SetState(Disconnected);
  });
}

void LoginManager::_LoginFailed(const std::string& error) {
  EndLogin([&](LoginListener& listener) { listener.OnLoginFailed(error); });
}

void LoginManager::BannedUser(const std::string& error) {
  EndLogin([&](LoginListener& listener) { listener.OnBannedUser(error); });
}

// Ends a login that the backend has rejected. The reply may have a link to help or to a newer version of the game.
void LoginManager::OnLoginRejected(const std::string& error, const Json& reply) {
  // A link takes precedence over "banned". With a link, "support" chooses between help and an
  // update; without one, "banned" chooses between a ban and a plain failure.
  const std::string link = Dot::String("url", reply);
  if (link.empty()) {
    if (Dot::Bool("banned", reply)) {
      BannedUser(error);
    } else {
      _LoginFailed(error);
    }
  } else if (Dot::Bool("support", reply)) {
    EndLogin([&](LoginListener& listener) { listener.OnLoginSupportUrl(error, link); });
  } else {
    EndLogin([&](LoginListener& listener) { listener.OnUpdateRequired(link); });
  }
}

// ---- The session

void LoginManager::Connect() {
  // Reads _loginData, so it must run before OnLoggedIn empties it. Without "usernames", the
  // earlier values stay.
  if (const Json names = Dot::Object("usernames", _loginData); names.IsTable()) {
    _assignUnique = Dot::Bool("assign_unique", names);
    _seperatorToken = Dot::String("seperator_token", names);
  }
  SubSystem::SetState(SubSystemState::Connected);
}

void LoginManager::OnLoggedIn() { _loginData = Json::Table(); }

void LoginManager::VersioningUpdate(const Json& versions) {
  if (!versions.Has("soft_maintenance")) return;
  const bool isActive = Dot::Bool("soft_maintenance", versions);
  // The message is stored even if the state stays the same, but the listener hears only of
  // changes: starting from false, the values true, true, false cause two calls.
  _softMaintenanceMsg =
      versions.Has("soft_maintenance_msg") ? Dot::String("soft_maintenance_msg", versions) : "default";
  if (!engine::SetIfChanged(_softMaintenance, isActive)) return;
  Hub().NotifyLoginListener([&](LoginListener& listener) { listener.OnSoftMaintenance(isActive); });
}

// Ends the session when the backend sends "logout", with the reason as payload.
void LoginManager::Async(const std::string& message, const Json& payload) {
  if (engine::ToLower(message) != "logout") return;
  std::string reason = engine::Printable(payload).ToText();
  // A duplicate login and a text with "^" pass unchanged. Another reason is looked up in the
  // string table, and one that is not found there becomes the unknown error.
  if (reason != Hub::ERROR_DUPLICATE_LOGIN && !reason.starts_with('^')) {
    reason = Localizer::GetString(Localizer::HasString(reason) ? reason : kUnknownError);
  }
  FatalError(reason);
}

// Resets the login but keeps the initialized authenticators for the next one. The state is set
// directly, so listeners are not notified from here.
void LoginManager::Disconnect(bool isLogout) {
  ++_loginNumber;
  _authData = nullptr;
  _user = nullptr;
  _lastAuthenticator.clear();
  if (isLogout) {
    for (const auto& authenticator : _authenticators) {
      // Each logout is guarded on its own, so that one that throws does not keep the others signed
      // in.
      engine::Guarded([&] { return "logging out of " + authenticator->Name(); }, [&] { authenticator->Logout(); });
    }
  }
  _loginData = Json::Table();
  _loginState = Disconnected;
  _isWaitingForPlayer = false;
}

void LoginManager::ExternalLogout(const std::string& error) {
  // The name is needed for the lookup, so it is cleared only afterwards. Only the authenticator of
  // the last login is signed out.
  if (Authenticator* authenticator = GetAuthenticator(_lastAuthenticator)) authenticator->Logout();
  _lastAuthenticator.clear();
  FatalError(error);
}

void LoginManager::DeferredDeeplinkCallback(const std::string& link) {
  Debug::Log("Deferred deeplink URL: {0}", link);
  Hub().DeepLinkingManager->OnDeepLink(link, /*deferred=*/true);
}

// The preferences are emptied first, so that whatever the new identifier stores there is not
// deleted again. Later requests send the new one, as LoginAPI reads it each time.
void LoginManager::NewUDID() {
  engine::preferences::DeleteAll();
  Device::NewUniqueIdentifier();
}

}  // namespace Hux::Zentro
