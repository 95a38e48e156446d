#include "client/sdk/hub/Hub.h"

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/EndPointFactory.h"
#include "client/sdk/hub/net/TcpClientFactory.h"
#include "client/sdk/hub/Request.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/login/LoginListener.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/services/BenchmarkManager.h"
#include "client/ui/text/Localizer.h"
#include "engine/core/TypeName.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {

REGISTER_CLASS(Hub, engine::Component);
REGISTER_CLASS(ZentroHub, Hub);

namespace {

Hub* live = nullptr;

// One that fails costs no other its turn.
template <class Step>
bool Guarded(const Manager& manager, Step&& step) {
  return engine::Guarded([&] { return manager.Manager::Name(); }, step);
}

}  // namespace

Hub* Hub::Instance() { return live; }

Hub& Hub::Create(Zentro::Config config) {
  if (live) throw std::logic_error("Zentro is already initialized");
  Net::TcpClientFactory::LoadCertStore(config.CertStore);
  engine::SceneObject* object = engine::SceneObject::Create("zentrohub");
  object->KeepAcrossScenes();
  object->Add(config.HubType ? *config.HubType : *engine::Class::Of<ZentroHub>());
  if (!live) throw std::invalid_argument("The type of the hub is none");
  try {
    live->Initialize(std::move(config));
  } catch (...) {
    engine::DestroyNow(object);  // nobody finds half a hub
    throw;
  }
  return *live;
}

void Hub::OnCreate() {
  live = this;
  Install(this);
}

void Hub::Initialize(Zentro::Config config) {
  _config = std::move(config);
  const bool keepAlive = _config.ApiKeepAlive > 0;
  _apiEndPoint =
      EndPointFactory::Create(_config.ApiEndpoint, {.Key = _config.ApiKey.Value,
                                                    .KeepAlive = keepAlive,
                                                    .KeepAliveUrl = keepAlive ? "/util/ping" : "",
                                                    .KeepAliveInterval = keepAlive ? _config.ApiKeepAlive : 0});
  InitializeComponents();
}

void Hub::OnDestroy() {
  _apiEndPoint.reset();
  for (const Entry& entry : _managers) entry.manager->Dispose();
  live = nullptr;
  Install(nullptr);
}

Manager* Hub::AddManager(std::unique_ptr<Manager> manager) {
  manager->Initialize(_config);
  const std::string name = engine::TypeName(typeid(*manager));
  Entry& entry = _managers.emplace_back(name.substr(name.rfind('.') + 1), std::move(manager));
  _cacheType2Manager.clear();
  if (auto* subSystem = dynamic_cast<SubSystem*>(entry.manager.get())) _subsystems.push_back(subSystem);
  if (auto* updatable = dynamic_cast<Updatable*>(entry.manager.get())) _update.push_back(updatable);
  return entry.manager.get();
}

Manager* Hub::GetManager(std::string_view className) const {
  className.remove_prefix(className.rfind('.') + 1);
  const auto found = std::ranges::find(_managers, className, &Entry::className);
  return found == _managers.end() ? nullptr : found->manager.get();
}

std::vector<Manager*> Hub::Managers() const {
  std::vector<Manager*> managers;
  for (const Entry& entry : _managers) managers.push_back(entry.manager.get());
  return managers;
}

void Hub::AddOnUpdate(const Action<>& callback) {
  const std::lock_guard lock(updateMutex_);
  _onUpdate += callback;
}

void Hub::RemoveOnUpdate(const Action<>& callback) {
  const std::lock_guard lock(updateMutex_);
  _onUpdate -= callback;
}

void Hub::OnUpdate() {
  const bool isOnline = _state == HubState::Connecting || _state == HubState::Connected;
  for (std::size_t i = 0; i < _update.size(); ++i) {  // one may add another
    Updatable& updatable = *_update[i];
    if (!isOnline && !updatable.UpdateOffline()) continue;
    engine::Guarded([&] { return engine::TypeName(typeid(updatable)); }, [&] { updatable.Update(); });
  }
  if (_state == HubState::Connecting) CheckConnections();
  Action<> callbacks;
  {
    const std::lock_guard lock(updateMutex_);
    callbacks = _onUpdate;
  }
  if (callbacks) callbacks();
}

bool Hub::IsHavingNetworkProblems() const {
  return _apiEndPoint->IsHavingNetworkProblems() ||
         std::ranges::any_of(_subsystems, [](const SubSystem* each) { return each->IsHavingNetworkProblems(); });
}

void Hub::Login() { LoginManager->Login(); }

void Hub::SubSystemStartup() {
  for (SubSystem* subSystem : _subsystems) subSystem->Startup();
}

void Hub::OnLoginStateChanged(LoginState state) {
  switch (state) {
    case LoginState::Initializing:
    case LoginState::Initialized:
    case LoginState::Authenticating: _state = HubState::LoggingIn; break;
    case LoginState::LoggedIn: SubSystemConnect(); break;
    case LoginState::Disconnected:
    case LoginState::LoggingIn: break;
  }
}

void Hub::SubSystemConnect() {
  Debug::Log("[ZentroHub] SubSystemConnect");
  LoadTimeProfiler::SegBegin("ZentroHub.Connecting");
  _state = HubState::Connecting;
  isConnected_.assign(_subsystems.size(), false);
  for (SubSystem* subSystem : _subsystems) {
    LoadTimeProfiler::SegBegin("ZentroHub.Connecting", subSystem->Manager::Name());
    subSystem->SetState(SubSystemState::Connecting);
    if (!Guarded(*subSystem, [&] { subSystem->Connect(); })) subSystem->SetState(SubSystemState::Error);
    if (_state != HubState::Connecting) return;  // it could not, and that ended the session
  }
}

void Hub::CheckConnections() {
  bool allConnected = true;
  for (std::size_t i = 0; i < isConnected_.size(); ++i) {
    switch (_subsystems[i]->State()) {
      case SubSystemState::Disconnected:
      case SubSystemState::Connecting: allConnected = false; break;
      case SubSystemState::Connected:
        if (!isConnected_[i]) LoadTimeProfiler::SegEnd("ZentroHub.Connecting", _subsystems[i]->Manager::Name());
        isConnected_[i] = true;
        break;
      case SubSystemState::Error: FatalError(Localizer::GetString("ID_ZENTRO_ERROR_UNKNOWN")); return;
    }
  }
  if (allConnected) OnConnected();
}

void Hub::OnConnected() {
  Debug::Log("[ZentroHub] SubSystemConnected");
  _state = HubState::Connected;
  LoadTimeProfiler::SegEnd("ZentroHub.Connecting");
  _apiEndPoint->StartKeepAlive();
  if (_config.LoginConfig.Listener) _config.LoginConfig.Listener->OnLoggedIn();
  TellManagers(&Manager::OnLoggedIn);
}

void Hub::TellManagers(void (Manager::*notice)()) {
  for (Manager* manager : Managers()) Guarded(*manager, [&] { (manager->*notice)(); });
}

void Hub::SubSystemDisconnect(bool isLogout) {
  Debug::Log("[ZentroHub] SubSystemDisconnect");
  for (SubSystem* subSystem : _subsystems) {
    Guarded(*subSystem, [&] { subSystem->Disconnect(isLogout); });
    subSystem->SetState(SubSystemState::Disconnected);
  }
  _apiEndPoint->StopKeepAlive();
}

void Hub::Disconnect(bool isLogout) {
  _state = HubState::Idle;
  if (LoginListener* listener = _config.LoginConfig.Listener.get()) {
    listener->OnDisconnected(std::string(isLogout ? ERROR_ZENTRO_LOGGED_OUT : ERROR_ZENTRO_DISCONNECTED));
  }
  SubSystemDisconnect(isLogout);
}

void Hub::FatalError(const std::string& error) {
  if (_state == HubState::Idle) {
    Debug::Log("[ZentroHub] Skipping fatal error because we are idle");
    return;
  }
  if (!IsIgnoredError(error)) Debug::LogError("[ZentroHub] Zentro Fatal Error: {0}", error);
  const bool wasConnected = _state == HubState::Connected;
  _state = HubState::Idle;
  if (LoginListener* listener = _config.LoginConfig.Listener.get()) {
    wasConnected ? listener->OnDisconnected(error) : listener->OnLoginFailed(error);
  }
  SubSystemDisconnect(false);
}

void Hub::OnPause(bool paused) {
  if (_config.BackgroundOnPause) paused ? EnterBackground() : EnterForeground();
}

void Hub::EnterBackground() {
  TellManagers(&Manager::OnEnteredBackground);
  _wasLoggedIn = _state == HubState::Connected;
  _apiEndPoint->StopKeepAlive();
}

// Somebody else may have taken the session meanwhile, or it has expired: a ping tells.
void Hub::EnterForeground() {
  TellManagers(&Manager::OnEnteredForeground);
  if (!std::exchange(_wasLoggedIn, false)) return;
  _apiEndPoint->Service(_apiEndPoint->Post("/util/ping"), [this](Response& response) {
    if (response.sucessful) {
      _apiEndPoint->StartKeepAlive();
    } else if (!response.fatal) {  // which would have ended the session already, and another may have begun
      Disconnect(false);
    }
  });
}

int Hub::LocalUserTimezone() const {
  const User* user = LoginManager ? LoginManager->LocalUser() : nullptr;
  return user ? user->Timezone : 0;
}

std::string Hub::LocalUserFaction() const {
  const User* user = LoginManager ? LoginManager->LocalUser() : nullptr;
  return user ? user->Faction : "";
}

void Hub::ReportLoadtimeDetails(const std::string& payload) {
  if (BenchmarkManager) BenchmarkManager->ReportLoadtimeDetails(payload);
}

}  // namespace Hux::Zentro
