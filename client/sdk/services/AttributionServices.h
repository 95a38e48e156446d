#pragma once

#include <string>

#include "client/core/runtime/PlatformService.h"
#include "engine/core/Json.h"

// Third-party services that track how players find the game. Callers must make sure that the player has agreed, except
// before DeviceId, which only reads. The implementations for each platform supply the game's keys.
namespace Hux::Zentro {

class AppsFlyerService : public PlatformService<AppsFlyerService> {
 public:
  virtual std::string DeviceId() const { return {}; }  // what the service calls this device
  virtual void SetCustomerUserId(const std::string& /*userId*/) {}
  virtual void Start(const std::string& /*appId*/) {}
  virtual void SendEvent(const std::string& /*name*/, const engine::Json& /*values*/) {}  // a table of texts
};

class AdjustService : public PlatformService<AdjustService> {
 public:
  // Adds a parameter to everything that is reported from then on.
  virtual void AddSessionCallbackParameter(const std::string& /*key*/, const std::string& /*value*/) {}
  virtual void RemoveSessionCallbackParameter(const std::string& /*key*/) {}
  // Reports an event, with a parameter of its own if `key` and `value` are not empty.
  virtual void Track(const std::string& /*token*/, const std::string& /*key*/, const std::string& /*value*/) {}
  virtual void SetDeviceToken(const std::string& /*token*/) {}
  virtual void Start(const std::string& /*appToken*/) {}
};

class FirebaseService : public PlatformService<FirebaseService> {
 public:
  virtual void SetUserId(const std::string& /*userId*/) {}
  virtual void LogEvent(const std::string& /*name*/, const engine::Json& /*parameters*/) {}  // a table of texts
  virtual std::string PushToken() const { return {}; }  // of this device; empty if there is none
};

}  // namespace Hux::Zentro
