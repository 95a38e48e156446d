#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "client/core/runtime/Coroutines.h"
#include "engine/core/Class.h"

namespace Hux::Zentro {

struct Config;
class Hub;

// A service of the backend client. The hub creates all managers once, in a fixed order, keeps them as long as it lives,
// and notifies them of logins, pauses and pushes. Main thread only.
class Manager {
 public:
  using Json = engine::Json;

  Manager() = default;
  virtual ~Manager() = default;
  Manager(const Manager&) = delete;
  Manager& operator=(const Manager&) = delete;

  virtual void Initialize(const Config& config) = 0;
  virtual void OnLoggedIn() {}  // called when every sub-system is connected
  virtual void OnEnteredBackground() {}
  virtual void OnEnteredForeground() {}

  // During a login: receives data that comes before all other data. The login waits until it has been processed.
  virtual void PreLoginData(const Json& /*data*/) {}
  virtual bool IsPreLoginDataComplete() { return true; }
  virtual Json GetLoginInitData() { return {}; }  // a table to send with the first request after the game starts

  // Receives a push for this manager, and passes it to the handler that was registered by On. Override AsyncOnChannel
  // to get the channel, too. Exceptions are logged, and do not affect other pushes.
  virtual void Async(const std::string& message, const Json& payload);
  virtual void AsyncOnChannel(const std::string& /*channel*/, const std::string& message, const Json& payload) {
    Async(message, payload);
  }

  virtual int Version() const { return 1; }  // version of the data that the manager supports
  virtual std::string Name() const;          // the class name without namespaces
  virtual std::string CacheName() const;     // key of the preference that stores the manager's cache
  virtual void Dispose() {}  // called before the hub is destroyed; its endpoint and managers still exist

 protected:
  // Registers a handler for the pushes of this name (case-insensitive), which gets the payload as a record:
  //
  //   AlliancesManager() { On<Alliance>("update", &AlliancesManager::OnUpdate); }
  template <class Record, class Owner, class Parameter>
  void On(std::string_view message, void (Owner::*method)(Parameter)) {
    AddPushHandler(message, [owner = static_cast<Owner*>(this), method, name = std::string(message)](
                                const Json& payload) { (owner->*method)(engine::ReadRecord<Record>(payload, name)); });
  }

  static Zentro::Hub& Hub();
  static Coroutines::RoutineHandle StartRoutine(Coroutines::Routine routine);  // the routine ends with the hub

  // Saves a value for the next run. LoadCache returns null if there is none, or if it is damaged.
  void SaveCache(const Json& value) const;
  Json LoadCache() const;

 private:
  using PushHandler = std::function<void(const Json& payload)>;
  void AddPushHandler(std::string_view message, PushHandler handler);  // throws if the message already has a handler

  std::map<std::string, PushHandler> pushHandlers_;  // by the names of messages, in lower case
};

}  // namespace Hux::Zentro
