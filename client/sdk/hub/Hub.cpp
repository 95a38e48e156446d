/*
 * Owns the managers and the endpoint of the game's single hub, updates them in each frame and
 * leads them through a session. Login states arrive in OnLoginStateChanged. After a login the
 * sub-systems are connected, OnUpdate polls them until all are ready, and OnConnected then tells
 * the listener and the managers. Disconnect and FatalError both end a session through EndSession.
 * Listeners and managers may call back into the hub at nearly any step, so the state is set before
 * they are notified and checked again afterwards.
 */
#include "client/sdk/hub/Hub.h"

#include <algorithm>

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/EndPointFactory.h"
#include "client/sdk/hub/net/TcpClientFactory.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/hub/Request.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/login/LoginListener.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/services/BenchmarkManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {

REGISTER_CLASS(Hub, engine::Component);
REGISTER_CLASS(ZentroHub, Hub);

namespace {

// Set before the managers are created and cleared after they are destroyed, so they can use
// Hub::Instance() in their constructors and destructors.
Hub* hubInstance = nullptr;

// Keeps the failure of one manager from affecting the others.
template <class Step>
bool Guarded(const Manager& manager, Step&& step) {
  // Returns false if the step has thrown. The qualified call takes the name from the base class,
  // even if a derived class declares its own.
  return engine::Guarded([&] { return manager.Manager::Name(); }, step);
}

constexpr const char* kConnecting = "ZentroHub.Connecting";

// Ends the profiler's segments for a login that has succeeded, failed or been replaced by another one.
void EndConnectingSegments(std::vector<bool>& isConnected, const std::vector<SubSystem*>& subSystems) {
  // The list is cleared at the end, so a second call for the same login, such as by EndSession
  // after OnConnected, does nothing.
  if (isConnected.empty()) return;
  // The list can be shorter than that of the sub-systems, if the session ended while they were
  // being connected. Its size limits the loop to the segments that were begun, and the flags
  // exclude those that CheckConnections has already ended.
  for (std::size_t i = 0; i < isConnected.size(); ++i) {
    if (!isConnected[i]) LoadTimeProfiler::SegEnd(kConnecting, subSystems[i]->Manager::Name());
  }
  LoadTimeProfiler::SegEnd(kConnecting);
  isConnected.clear();
}

}  // namespace

Hub* Hub::Instance() { return hubInstance; }

// Creates the hub on an object that survives changes of the scene, then initializes it. Throws if
// a hub exists already, and passes on exceptions from the creation of managers after it has
// destroyed the object.
Hub& Hub::Create(Zentro::Config config) {
  if (hubInstance) throw std::logic_error("Zentro is already initialized");
  Net::TcpClientFactory::LoadCertStore(config.CertStore);
  engine::SceneObject* object = engine::SceneObject::Create("zentrohub");
  object->KeepAcrossScenes();
  object->Add(config.HubType ? *config.HubType : *engine::Class::Of<ZentroHub>());
  // OnCreate sets the instance during Add, so it is still null if the configured class is not a
  // kind of hub.
  if (!hubInstance) throw std::invalid_argument("The type of the hub is not set");
  try {
    hubInstance->Initialize(std::move(config));
  } catch (...) {
    engine::DestroyNow(object);  // no one must find an incomplete hub
    throw;
  }
  return *hubInstance;
}

void Hub::OnCreate() {
  hubInstance = this;
  Install(this);
}

// The endpoint is created before the components, because managers may use it as soon as they are
// initialized.
void Hub::Initialize(Zentro::Config config) {
  _config = std::make_shared<const Zentro::Config>(std::move(config));
  // An interval of 0 or less turns the keep-alive off; the endpoint then gets neither an address
  // nor an interval for it.
  const bool keepAlive = _config->ApiKeepAlive > 0;
  _apiEndPoint =
      EndPointFactory::Create(_config->ApiEndpoint, {.Key = _config->ApiKey.Value,
                                                     .KeepAlive = keepAlive,
                                                     .KeepAliveUrl = keepAlive ? "/util/ping" : "",
                                                     .KeepAliveInterval = keepAlive ? _config->ApiKeepAlive : 0});
  InitializeComponents();
}

// Destroys the managers in reverse order, so that each can still use the hub, the endpoint and the managers created
// before it.
void Hub::OnDestroy() {
  // All managers are disposed before the first is destroyed, so each can still reach the others
  // here.
  for (Manager* manager : Managers()) Guarded(*manager, [&] { manager->Dispose(); });
  // These lists hold plain pointers to the managers and must not outlive them.
  _subsystems.clear();
  _update.clear();
  while (!_managers.empty()) {
    // Repeated in each round, because the destructor of a manager may look up others and so fill
    // the cache again, with pointers that the next rounds would make invalid.
    _cacheType2Manager.clear();
    _managers.pop_back();
  }
  _apiEndPoint.reset();
  hubInstance = nullptr;
  Install(nullptr);
}

Manager* Hub::AddManager(std::unique_ptr<Manager> manager) {
  // Comes before the registration, so a manager whose initialization throws leaves no trace in the
  // lists. It also means that a manager cannot find itself through the hub yet.
  manager->Initialize(*_config);
  // std::move is just a cast, and the pointer is taken over inside emplace_back. The type can
  // therefore be read in the same call, whatever the order of the arguments.
  Entry& entry = _managers.emplace_back(engine::ShortTypeName(typeid(*manager)), std::move(manager));
  _cacheType2Manager.clear();
  BenchmarkManager::GlobalLoadTimer.AddLabel("AddManager", entry.className);
  if (auto* subSystem = dynamic_cast<SubSystem*>(entry.manager.get())) _subsystems.push_back(subSystem);
  if (auto* updatable = dynamic_cast<Updatable*>(entry.manager.get())) AddUpdatable(*updatable);
  return entry.manager.get();
}

Manager* Hub::GetManager(std::string_view className) const {
  // Drops the namespace: "Hux.Zentro.PushManager" has its last dot at 10, so 11 characters go.
  // Without a dot, npos + 1 overflows to 0 and the name stays whole.
  className.remove_prefix(className.rfind('.') + 1);
  const Entry* found = engine::Find(_managers, className, &Entry::className);
  return found ? found->manager.get() : nullptr;
}

// Returns a copy, so that callers can go through it while a notified manager adds another one. The
// new manager is not part of that round.
std::vector<Manager*> Hub::Managers() const {
  std::vector<Manager*> managers;
  for (const Entry& entry : _managers) managers.push_back(entry.manager.get());
  return managers;
}

void Hub::AddOnUpdate(const Action<>& callback) {
  const std::lock_guard lock(_updateMutex);
  _onUpdate += callback;
}

void Hub::RemoveOnUpdate(const Action<>& callback) {
  // OnUpdate holds this mutex for the whole round of callbacks. When a call from another thread
  // returns, the callback is therefore no longer running.
  const std::lock_guard lock(_updateMutex);
  _onUpdate -= callback;
}

void Hub::OnUpdate() {
  // The member is emptied before the call, so a login that is postponed during this one is kept
  // for the next frame.
  if (const Action<> login = std::exchange(_nextLogin, nullptr)) login();
  // Determined once, so all updates of a frame are treated alike, even if one of them ends the
  // session.
  const bool isOnline = _state == HubState::Connecting || _state == HubState::Connected;
  for (std::size_t i = 0; i < _update.size(); ++i) {  // by index, because an update may add an Updatable
    Updatable& updatable = *_update[i];
    if (!isOnline && !updatable.UpdateOffline()) continue;
    engine::Guarded([&] { return engine::TypeName(typeid(updatable)); }, [&] { updatable.Update(); });
  }
  if (_state == HubState::Connecting) CheckConnections();
  // The state is checked again, because CheckConnections may have completed the login or ended the
  // session.
  if (_state == HubState::Connecting) CheckPushSocket();
  const std::lock_guard lock(_updateMutex);
  engine::NotifyAll("Hub.OnUpdate", _onUpdate);
}

bool Hub::IsHavingNetworkProblems() const {
  return _apiEndPoint->IsHavingNetworkProblems() ||
         std::ranges::any_of(_subsystems, [](const SubSystem* each) { return each->IsHavingNetworkProblems(); });
}

// Returns false if the listener has thrown. A missing listener counts as success.
bool Hub::NotifyLoginListener(const Action<LoginListener&>& notify) const {
  LoginListener* listener = _config->LoginConfig.Listener.get();
  return !listener || engine::Guarded("the login listener", [&] { notify(*listener); });
}

// ---- Login

void Hub::Login() { LoginManager->Login(); }

// A login requested while a session is ending waits for the next OnUpdate, so that it does not
// start among listeners and sub-systems that are still being told about the end. If there are
// several, the last one counts, and a later Disconnect cancels it.
void Hub::BeginLogin(Action<> login) {
  if (_isEnding) {
    _nextLogin = std::move(login);
  } else {
    _nextLogin = nullptr;
    login();
  }
}

void Hub::SubSystemStartup() {
  for (SubSystem* subSystem : _subsystems) Guarded(*subSystem, [&] { subSystem->Startup(); });
}

void Hub::OnLoginStateChanged(LoginState state) {
  BenchmarkManager::GlobalLoadTimer.AddLabel(fmt::format("LoginState.{}", engine::EnumName(state)));
  switch (state) {
    case LoginState::Initializing:
    case LoginState::Initialized:
    // From here on, FatalError reports problems as a failed login instead of skipping them.
    case LoginState::Authenticating: _state = HubState::LoggingIn; break;
    case LoginState::LoggedIn: SubSystemConnect(); break;
    case LoginState::Disconnected: {  // the login failed; it may have begun in the middle of a session
      // Sub-systems that are still connecting or have failed count too, since they also need to be
      // disconnected.
      const auto isConnected = [](const SubSystem* each) { return each->State() != SubSystemState::Disconnected; };
      if (_isLogout || std::ranges::any_of(_subsystems, isConnected)) SubSystemDisconnect();
      break;
    }
    case LoginState::LoggingIn: break;
  }
}

void Hub::SubSystemConnect() {
  Debug::Log("[ZentroHub] SubSystemConnect");
  // A new login can replace one that is still connecting. This also empties the flags, whose
  // indices must match those of the sub-systems.
  EndConnectingSegments(_isConnected, _subsystems);
  LoadTimeProfiler::SegBegin(kConnecting);
  _state = HubState::Connecting;
  _secondsSinceSocketCheck = 0;
  for (SubSystem* subSystem : _subsystems) {
    LoadTimeProfiler::SegBegin(kConnecting, subSystem->Manager::Name());
    // Added before Connect, so that the segment just begun is also ended if Connect ends the
    // session.
    _isConnected.push_back(false);
    // Set before the call, because Connect may change the state itself, for example if it finishes
    // at once.
    subSystem->SetState(SubSystemState::Connecting);
    // An exception is not reported here. CheckConnections finds the error in the next update and
    // ends the session.
    if (!Guarded(*subSystem, [&] { subSystem->Connect(); })) subSystem->SetState(SubSystemState::Error);
    BenchmarkManager::GlobalLoadTimer.AddLabel("SubSystemConnect", subSystem->Manager::Name());
    if (_state != HubState::Connecting) return;  // the sub-system failed, which ended the session
  }
}

void Hub::CheckConnections() {
  bool allConnected = true;
  for (std::size_t i = 0; i < _isConnected.size(); ++i) {
    switch (_subsystems[i]->State()) {
      case SubSystemState::Disconnected:
      case SubSystemState::Connecting: allConnected = false; break;
      case SubSystemState::Connected:
        // Leaves the switch and not the loop: this sub-system's segment was ended in an earlier
        // frame.
        if (_isConnected[i]) break;
        LoadTimeProfiler::SegEnd(kConnecting, _subsystems[i]->Manager::Name());
        _isConnected[i] = true;
        break;
      // Must return at once, because the end of the session clears the flags over which this loop
      // runs.
      case SubSystemState::Error: FatalError(Localizer::GetString("ID_ZENTRO_ERROR_UNKNOWN")); return;
    }
  }
  if (allConnected) OnConnected();
}

// If the push socket does not open, either its address is outdated or the backend no longer knows the session. A
// request for a new address solves the first problem, and ends the session in the second case.
void Hub::CheckPushSocket() {
  constexpr float kMaxFrameSeconds = 1;  // a longer frame means that the game was paused
  constexpr float kDelaySeconds = 8;
  // Time during which a request is pending does not count toward the delay.
  if (!_apiEndPoint->IsIdle()) return;
  // After a pause of 30 seconds, the long frame counts as 1 second. The limit of 8 therefore takes
  // at least 8 frames, which gives the socket time to open after the game resumes.
  _secondsSinceSocketCheck += std::min(engine::time::UnscaledFrameTime(), kMaxFrameSeconds);
  if (_secondsSinceSocketCheck < kDelaySeconds) return;
  // Starts the count again, so the request is repeated about every 8 seconds while the socket
  // stays closed.
  _secondsSinceSocketCheck = 0;
  if (ProdderManager && ProdderManager->GetSocketState() != Net::WebSocketState::Open) ProdderManager->UpdateToken();
}

void Hub::OnConnected() {
  Debug::Log("[ZentroHub] SubSystemConnected");
  _state = HubState::Connected;
  BenchmarkManager::GlobalLoadTimer.AddLabel("HubState.Connected");
  EndConnectingSegments(_isConnected, _subsystems);
  // Must come before the notifications: if a listener ends the session, SubSystemDisconnect stops
  // the keep-alive, and a later start would leave it running without a session.
  _apiEndPoint->StartKeepAlive();
  NotifyLoginListener([](LoginListener& listener) { listener.OnLoggedIn(); });
  for (Manager* manager : Managers()) {
    if (_state != HubState::Connected) return;  // a listener has ended the session
    Guarded(*manager, [&] { manager->OnLoggedIn(); });
    BenchmarkManager::GlobalLoadTimer.AddLabel("OnLoggedIn", manager->Manager::Name());
  }
}

void Hub::NotifyManagers(void (Manager::*method)()) {
  for (Manager* manager : Managers()) Guarded(*manager, [&] { (manager->*method)(); });
}

// ---- The end of a session

void Hub::EndSession(const Action<>& steps) {
  const bool wasEnding = std::exchange(_isEnding, true);
  EndConnectingSegments(_isConnected, _subsystems);
  _state = HubState::Idle;
  ++_session;
  // Guarded, because an exception that left this method would keep `_isEnding` set, and later
  // logins would be postponed forever.
  engine::Guarded("Hub.EndSession", steps);
  _isEnding = wasEnding;
  if (!wasEnding) _isLogout = false;
}

void Hub::SubSystemDisconnect() {
  Debug::Log("[ZentroHub] SubSystemDisconnect");
  for (SubSystem* subSystem : _subsystems) {
    // The flag is read anew for each sub-system, so a logout requested during this loop still
    // reaches the remaining ones.
    Guarded(*subSystem, [&] { subSystem->Disconnect(_isLogout); });
    // Set even if Disconnect has thrown, so that a failed sub-system does not count as connected
    // at the next login.
    subSystem->SetState(SubSystemState::Disconnected);
  }
  _apiEndPoint->StopKeepAlive();
}

void Hub::Disconnect(bool isLogout) {
  _nextLogin = nullptr;
  // Collected before the early return: a logout during a plain disconnection turns the rest of it
  // into a logout, while a plain disconnection does not undo a logout.
  _isLogout |= isLogout;
  if (_isEnding) return;  // all listeners are already being notified
  EndSession([&] {
    NotifyLoginListener([&](LoginListener& listener) {
      listener.OnDisconnected(std::string(isLogout ? ERROR_ZENTRO_LOGGED_OUT : ERROR_ZENTRO_DISCONNECTED));
    });
    SubSystemDisconnect();
  });
}

void Hub::FatalError(const std::string& error) {
  // Several sub-systems may report the same failure. The first report ends the session, and the
  // listener does not hear of the others.
  if (_state == HubState::Idle) {
    Debug::Log("[ZentroHub] Skipping fatal error because we are idle");
    return;
  }
  if (!IsIgnoredError(error)) engine::log::Warning("[ZentroHub] Zentro Fatal Error: {}", Response::WithoutData(error));
  // Read before EndSession sets the state to idle. It decides whether the listener is told of a
  // lost session or of a failed login.
  const bool wasConnected = _state == HubState::Connected;
  EndSession([&] {
    NotifyLoginListener([&](LoginListener& listener) {
      if (wasConnected) {
        listener.OnDisconnected(error);
      } else {
        listener.OnLoginFailed(error);
      }
    });
    SubSystemDisconnect();
  });
}

void Hub::OnPause(bool paused) {
  // The timer is paused in any case, while the session is affected only if the config asks for it.
  BenchmarkManager::GlobalLoadTimer.Pause(paused);
  if (!_config->BackgroundOnPause) return;
  if (paused) {
    EnterBackground();
  } else {
    EnterForeground();
  }
}

void Hub::EnterBackground() {
  NotifyManagers(&Manager::OnEnteredBackground);
  // Read after the notification, because a manager may end the session there.
  _wasLoggedIn = _state == HubState::Connected;
  _apiEndPoint->StopKeepAlive();
}

// Checks the session with a ping: while the game was in the background, it may have expired, or another device may have
// taken it over.
void Hub::EnterForeground() {
  NotifyManagers(&Manager::OnEnteredForeground);
  // The flag is reset, so one stay in the background leads to one check. Without a session at that
  // time, there is nothing to check and no keep-alive to resume.
  if (!std::exchange(_wasLoggedIn, false)) return;
  // The session's number is captured by value, so a reply that arrives after a logout or a new
  // login neither starts the keep-alive nor disconnects the new session.
  _apiEndPoint->Service(_apiEndPoint->Post("/util/ping"), [this, session = _session](Response& response) {
    if (session != _session) return;  // the session has ended, perhaps by this reply; the listener was notified
    if (response.sucessful) {
      _apiEndPoint->StartKeepAlive();
    } else {
      Disconnect(false);
    }
  });
}

int Hub::LocalUserTimezone() const {
  // Without a login manager or a user the result is 0, which callers cannot tell from a user whose
  // time zone is 0.
  const User* user = LoginManager ? LoginManager->LocalUser() : nullptr;
  return user ? user->Timezone : 0;
}

std::int64_t Hub::LocalUserId() const {
  const User* user = LoginManager ? LoginManager->LocalUser() : nullptr;
  return user ? user->Id.Value() : 0;
}

std::string Hub::LocalUserFaction() const {
  const User* user = LoginManager ? LoginManager->LocalUser() : nullptr;
  return user ? user->Faction : "";
}

void Hub::ReportLoadtimeDetails(const std::string& payload) {
  if (BenchmarkManager) BenchmarkManager->ReportLoadtimeDetails(payload);
}

}  // namespace Hux::Zentro
