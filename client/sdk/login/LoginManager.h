#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/login/LoginAPI.h"
#include "client/sdk/login/LoginState.h"

namespace Hux::Zentro {

class Authenticator;
class AuthData;
class LoginListener;
struct Account;
struct LoginConfig;
struct User;

// Logs the player in and out:
//
//   Login -> the backend's settings, once per run -> the accounts that this device can reach -> the listener's choice
//   of an authenticator -> its credentials -> the session's token -> the session's data, which every manager reads when
//   it connects
//
// The listener is told about any failure, during the login or later, and the next Login starts from the beginning. This
// also holds if a manager, an authenticator or the listener throws, or ends the login during one of its steps.
// Callbacks receive an error first, or "".
class LoginManager : public SubSystem {
 public:
  LoginManager();
  ~LoginManager() override;

  void Login();  // reuses the session's authenticator if possible; otherwise the listener chooses
  void Login(Authenticator* authenticator);  // `authenticator`: the listener's choice; null fails the login
  void Login(const std::string& authenticatorName);
  Json loginDataRequestAppendData;  // added to the next login's request for the session's data, then cleared

  Zentro::LoginState LoginState() const { return _loginState; }
  User* LocalUser() const { return _user; }  // null without a session
  Id LocalUserId() const;
  const Json& LoginData() const { return _loginData; }  // the session's data; empty once all managers have logged in
  bool UserHasFaction = false;
  bool TrackingInitComplete = false;  // the attribution services are ready; set by the startup

  std::vector<Authenticator*> Authenticators() const;
  Authenticator* GetAuthenticator(std::string_view name) const;                // null if it isn't available
  const std::string& AuthenticatorName() const { return _lastAuthenticator; }  // name of the session's authenticator
  const std::shared_ptr<Zentro::AuthData>& AuthData() const { return _authData; }
  const std::string& ServerMetaEnvName() const { return _svrMetaEnvName; }
  const std::string& AppsflyerAppId() const { return _appsflyerAppId; }
  const std::string& VarrowDeviceToken() const { return _varrowDeviceToken; }
  bool AdjustEnabled() const { return _initialized; }
  bool AppsflyerEnabled() const { return _initialized; }
  const std::string& SoftMaintenanceMsg() const { return _softMaintenanceMsg; }

  // ---- Accounts
  using Done = Action<const std::string&>;
  void Link(const std::string& authenticatorName);  // notifies the listener of the result
  void GetLinkedAccounts(Action<const std::string&, const std::vector<std::shared_ptr<Zentro::AuthData>>&> callback);
  void Unlink(const Zentro::AuthData& identity, Done callback);
  // The same identity can have several players. AddUid and SwitchUid end the session if the backend asks for that.
  void AddUid(Done callback);
  void SwitchUid(Id target, Done callback);
  void ListUids(Action<const std::string&, const std::vector<Account>&> callback);
  void UnlinkUID(Done callback);
  void DeactivateUID(Done callback);
  void CheckName(const std::string& name, Done callback);
  void SetName(const std::string& name, bool assignUnique, Done callback);
  void GetSupportUrl(Action<const std::string&, const std::string&> callback);
  void DebugSetSessionExpiry(int seconds, Done callback);

  // Separates a name from the number that the backend may have appended to make it unique.
  std::string GetShortName(const std::string& name) const;
  std::string GetNamePostfix(const std::string& name, bool includeSeperator) const;

  void ExternalLogout(const std::string& error);           // ends the session after a logout from the sign-in service
  void DeferredDeeplinkCallback(const std::string& link);  // handles the link through which the game was installed
  static void NewUDID();  // for tests: makes this a new device and deletes all preferences

  // ---- Called by the endpoint
  void BannedUser(const std::string& error);
  void VersioningUpdate(const Json& versions);

  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnLoggedIn() override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  using AuthCallback = Action<const std::string&, const Json&>;

  static constexpr const char* kUnknownError = "ID_ZENTRO_ERROR_UNKNOWN";

  void Begin(const Action<>& step);
  void RunStep(const Action<>& step);
  Coroutines::Routine RunSteps(Coroutines::Routine steps);
  bool SetState(Zentro::LoginState state);
  LoginAPI::Callback ContinueWith(Action<const Json&> step);
  void Init(Action<> callback);
  Coroutines::Routine _PostInit(Json data, Action<> callback);
  void Enumerate();
  Coroutines::Routine _Authorize();
  AuthCallback _WrapAuthCallback(AuthCallback callback, Action<> dropped = {}) const;

  void Authenticate(const std::string& authenticatorName);
  void _PreLogin(Authenticator& authenticator, const Json& credentials);
  void _Login(Authenticator& authenticator, const Json& credentials);
  void OnLoginReply(Authenticator& authenticator, const Json& reply);
  Coroutines::Routine HandlePreLoginData(Json data);
  void _PostLogin();
  void _UpdateUserHasFaction();
  void _WorldJoin();

  void _LoginFailed(const std::string& error);
  void OnLoginRejected(const std::string& error, const Json& reply);
  void EndLogin(Action<LoginListener&> notify);

  void _Link(Authenticator& authenticator, const Json& credentials);
  void RequestFreshCredentials(Done failed, Action<const std::string&, const Json&> callback);
  LoginAPI::Callback DisconnectIfAsked(Done callback);

  const Zentro::LoginConfig* _config = nullptr;
  std::optional<LoginAPI> _api;
  Zentro::LoginState _loginState{};
  int _loginNumber = 0;              // changes whenever a login begins or ends
  bool _isWaitingForPlayer = false;  // the player must choose an account, or sign in
  User* _user = nullptr;
  Json _loginData = Json::Table();
  bool _initialized = false;  // whether the backend's settings have been loaded since the game started
  std::vector<std::unique_ptr<Authenticator>> _authenticators;
  std::string _lastAuthenticator;
  std::shared_ptr<Zentro::AuthData> _authData;
  std::string _svrMetaEnvName, _appsflyerAppId, _varrowDeviceToken;
  bool _assignUnique = false;
  std::string _seperatorToken;  // between a name and its number
  bool _softMaintenance = false;
  std::string _softMaintenanceMsg;
};

}  // namespace Hux::Zentro
