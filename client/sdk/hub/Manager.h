#pragma once

#include <string>

#include "client/core/runtime/Coroutines.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

struct Config;
class Hub;

// A service of the backend client. The hub makes each once, in a fixed order, and keeps them as long as it lives; it
// tells them of logins, pauses and pushes. Main thread.
class Manager {
 public:
  using Json = engine::Json;

  Manager() = default;
  virtual ~Manager() = default;
  Manager(const Manager&) = delete;
  Manager& operator=(const Manager&) = delete;

  virtual void Initialize(const Config& config) = 0;
  virtual void OnLoggedIn() {}  // every sub-system is connected
  virtual void OnEnteredBackground() {}
  virtual void OnEnteredForeground() {}

  // On the way to a login: data that comes before all other; the login waits until it was dealt with.
  virtual void PreLoginData(const Json& /*data*/) {}
  virtual bool IsPreLoginDataComplete() { return true; }
  virtual Json GetLoginInitData() { return {}; }  // a table that goes with the first request of a run

  // A push from the backend that names this manager. Who cares for the channel it came on overrides the second.
  virtual void Async(const std::string& /*message*/, const Json& /*payload*/) {}
  virtual void AsyncOnChannel(const std::string& /*channel*/, const std::string& message, const Json& payload) {
    Async(message, payload);
  }

  virtual int Version() const { return 1; }  // of what it understands
  virtual std::string Name() const;          // its class's, without namespaces
  virtual std::string CacheName() const;     // the preference that keeps its cache
  virtual void Dispose() {}                  // the hub ends; its endpoint and managers are still there

 protected:
  static Zentro::Hub& Hub();
  static Coroutines::RoutineHandle StartRoutine(Coroutines::Routine routine);  // it ends with the hub

  // A value that outlives the run. Null when there is none, or it is damaged.
  void SaveCache(const Json& value) const;
  Json LoadCache() const;
};

}  // namespace Hux::Zentro
