#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/HubLink.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/login/LoginState.h"
#include "engine/scene/Component.h"

namespace Hux::Zentro {

struct Config;
class EndPoint;
class LoginListener;
class Manager;
class SubSystem;

enum class HubState { Idle = 0, LoggingIn = 1, Connecting = 2, Connected = 3 };

// The root of the backend client: creates the managers, sends their requests through its endpoint, connects them after
// each login, and ends the session after errors that cannot be repaired. There is one for the whole run. Main thread
// only.
//
// A login ends with the listener's OnLoggedIn or with an error, even if a manager or the listener throws. It waits as
// long as a sub-system is connecting. Login, Logout and Disconnect can be called at any time, even by listeners to the
// end of a session or login: in that case, a new login begins in the next frame, after the old session was cleaned up.
class Hub : public engine::Component, public HubLink {
 public:
  // The string-table ids of errors that end a session.
  static constexpr std::string_view ERROR_INVALID_SESSION = "ID_ZENTRO_ERROR_SESSION";
  static constexpr std::string_view ERROR_GAMECENTER_LOGGED_IN = "ID_ZENTRO_ERROR_GAMECENTER_LOGGED_IN";
  static constexpr std::string_view ERROR_GAMECENTER_LOGGED_OUT = "ID_ZENTRO_ERROR_GAMECENTER_LOGGED_OUT";
  static constexpr std::string_view ERROR_GAMECENTER_CHANGED = "ID_ZENTRO_ERROR_GAMECENTER_CHANGED";
  static constexpr std::string_view ERROR_FACEBOOK = "ID_ZENTRO_ERROR_FACEBOOK";
  static constexpr std::string_view ERROR_ZENTRO_DISCONNECTED = "ID_ZENTRO_ERROR_ZENTRO_DISCONNECTED";
  static constexpr std::string_view ERROR_ZENTRO_LOGGED_OUT = "ID_ZENTRO_ERROR_ZENTRO_LOGGED_OUT";
  static constexpr std::string_view ERROR_ZENTRO_MIN_VERSION = "ID_ZENTRO_ERROR_MIN_VERSION";
  static constexpr std::string_view ERROR_ZENTRO_MAINTENANCE = "ID_ZENTRO_ERROR_MAINTENANCE";
  static constexpr std::string_view ERROR_LINK_ALREADY_LINKED = "ID_ZENTRO_ERROR_LINK_ALREADY_LINKED";
  static constexpr std::string_view ERROR_DUPLICATE_LOGIN = "ID_ZENTRO_ERROR_DUPLICATE_LOGIN";
  static constexpr std::string_view ERROR_CLOCK = "ID_ZENTRO_ERROR_CLOCK";
  // Whether an error is part of normal operation, and not logged.
  static bool IsIgnoredError(std::string_view error) { return error == ERROR_ZENTRO_MAINTENANCE; }

  static Hub* Instance();                     // null until created
  static Hub& Create(Zentro::Config config);  // throws if there already is one

  // The built-in managers, in the order of their creation. Null if switched off in the settings.
  class LocalizationManager* LocalizationManager{};
  class URLManager* URLManager{};
  class AutoRefreshingController* AutoRefreshingController{};
  class ODRManager* ODRManager{};
  class BenchmarkManager* BenchmarkManager{};
  class TelemetryManager* TelemetryManager{};
  class UserManager* UserManager{};
  class UserProfileManager* UserProfileManager{};
  class UserTitleManager* UserTitleManager{};
  class LoginManager* LoginManager{};
  class TosManager* TosManager{};
  class DataManager* DataManager{};
  class SaveLoadManager* SaveLoadManager{};
  class PaymentsManager* PaymentsManager{};
  class LeaderboardManager* LeaderboardManager{};
  class LeaderboardS3Manager* LeaderboardS3Manager{};
  class FacebookManager* FacebookManager{};
  class GachaManager* GachaManager{};
  class GameEntitlementsManager* GameEntitlementsManager{};
  class GameStoreManager* GameStoreManager{};
  class PerformanceManager* PerformanceManager{};
  class MOTDManager* MOTDManager{};
  class LoginRewardsManager* LoginRewardsManager{};
  class LoginRewards2Manager* LoginRewards2Manager{};
  class RedeemerManager* RedeemerManager{};
  class LevelRewardsManager* LevelRewardsManager{};
  class ResourcesManager* ResourcesManager{};
  class EventsManager* EventsManager{};
  class PrizesManager* PrizesManager{};
  class ChatManager* ChatManager{};
  class MessageManager* MessageManager{};
  class StatsManager* StatsManager{};
  class NotificationsManager* NotificationsManager{};
  class OffersManager* OffersManager{};
  class RateMyAppManager* RateMyAppManager{};
  class AlliancesManager* AlliancesManager{};
  class DeepLinkingManager* DeepLinkingManager{};
  class CurvesManager* CurvesManager{};
  class BookmarkManager* BookmarkManager{};
  class SkillTreesManager* SkillTreesManager{};
  class InvitesManager* InvitesManager{};
  class BuffsManager* BuffsManager{};
  class ProdderManager* ProdderManager{};
  class GooglePlayGamesManager* GooglePlayGamesManager{};
  class GameCenterManager* GameCenterManager{};
  class PushManager* PushManager{};
  class InventoryManager* InventoryManager{};

  const Zentro::Config& Config() const { return *_config; }
  HubState State() const { return _state; }
  EndPoint* ApiEndPoint() const { return _apiEndPoint.get(); }

  // The callbacks are called every frame, in every state. They can be added and removed on any thread; a removed one is
  // never called again.
  void AddOnUpdate(const Action<>& callback);
  void RemoveOnUpdate(const Action<>& callback);

  // ---- Managers
  // Creates a manager, which the hub owns, and initializes it before GetManager can find it.
  template <class T>
  T* AddManager() {
    auto manager = std::make_unique<T>();
    T* added = manager.get();
    AddManager(std::move(manager));
    return added;
  }
  Manager* AddManager(std::unique_ptr<Manager> manager);
  void AddUpdatable(Updatable& updatable) { _update.push_back(&updatable); }  // for non-managers; must outlive the hub
  // Returns the first manager of this class or a derived class, or null.
  template <class T>
  T* GetManager() const {
    const auto [entry, isNew] = _cacheType2Manager.try_emplace(typeid(T));
    if (isNew) {
      for (const auto& [name, manager] : _managers) {
        if (dynamic_cast<T*>(manager.get())) {
          entry->second = manager.get();
          break;
        }
      }
    }
    return dynamic_cast<T*>(entry->second);
  }
  Manager* GetManager(std::string_view className) const;  // `className` may include namespaces
  // Like GetManager, for the current hub. Null if there is no hub.
  template <class T>
  static T* Find() {
    const Hub* hub = Instance();
    return hub ? hub->GetManager<T>() : nullptr;
  }
  std::vector<Manager*> Managers() const;  // in the order in which they were added
  const std::vector<SubSystem*>& SubSystems() const { return _subsystems; }

  bool IsHavingNetworkProblems() const;

  // ---- Session
  void Login();
  void Logout() { Disconnect(true); }
  void Disconnect(bool isLogout);
  // Ends the session or login, if there is one. `error` is a string-table id, or a text for the player.
  void FatalError(const std::string& error);
  void SubSystemStartup();
  int Session() const { return _session; }  // changes when a session or login ends

  // ---- For the login manager
  void OnLoginStateChanged(LoginState state);  // called before any listener
  void BeginLogin(Action<> login);             // calls `login` now, or in the next frame if a session is just ending
  void EndSession(const Action<>& steps);      // ends a session or login; `steps` must notify listeners
  // Returns false if the listener threw an exception.
  bool NotifyLoginListener(const Action<LoginListener&>& notify) const;

  bool IsConnected() const override { return _state == HubState::Connected; }
  int LocalUserTimezone() const override;
  std::int64_t LocalUserId() const override;
  std::string LocalUserFaction() const override;
  void ReportLoadtimeDetails(const std::string& payload) override;

 protected:
  virtual void InitializeComponents();  // creates the managers

  void OnCreate() override;
  void OnUpdate() override;
  void OnPause(bool paused) override;
  void OnDestroy() override;

 private:
  struct Entry {
    std::string className;
    std::unique_ptr<Manager> manager;
  };

  void Initialize(Zentro::Config config);
  void SubSystemConnect();
  void CheckConnections();
  void CheckPushSocket();
  void OnConnected();
  void SubSystemDisconnect();
  void NotifyManagers(void (Manager::*method)());
  void EnterBackground();
  void EnterForeground();

  std::shared_ptr<const Zentro::Config> _config;
  HubState _state = HubState::Idle;
  std::unique_ptr<EndPoint> _apiEndPoint;
  std::vector<Entry> _managers;
  std::vector<SubSystem*> _subsystems;
  std::vector<Updatable*> _update;
  mutable std::unordered_map<std::type_index, Manager*> _cacheType2Manager;
  std::vector<bool> _isConnected;      // whether each of `_subsystems` has connected since the login
  float _secondsSinceSocketCheck = 0;  // counted while the managers connect
  bool _isEnding = false;              // listeners are being notified of the end of a session or login
  bool _isLogout = false;              // the session ends because the player logs out
  int _session = 0;
  Action<> _nextLogin;                // login requested while a session was ending; may be null
  bool _wasLoggedIn = false;          // whether the player was logged in when the game was paused
  std::recursive_mutex _updateMutex;  // held while callbacks run, which may add and remove callbacks
  Action<> _onUpdate;
};

// The default for Config::HubType.
class ZentroHub : public Hub {};

}  // namespace Hux::Zentro
