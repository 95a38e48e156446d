#pragma once

#include <string>

#include "client/core/runtime/PlatformService.h"
#include "engine/core/Json.h"

// Third-party services that track how players find the game. Callers need the player's consent for everything but
// DeviceId, which only reads. The implementations for each platform supply the game's API keys.
namespace Hux::Zentro {

class AppsFlyerService : public PlatformService<AppsFlyerService> {
 public:
  virtual std::string DeviceId() const { return {}; }  // the service's ID for this device
  virtual void SetCustomerUserId(const std::string& /*userId*/) {}
  virtual void Start(const std::string& /*appId*/) {}
  virtual void SendEvent(const std::string& /*name*/, const engine::Json& /*values*/) {}  // a table of strings
};

class AdjustService : public PlatformService<AdjustService> {
 public:
  // Adds a parameter to all later reports.
  virtual void AddSessionCallbackParameter(const std::string& /*key*/, const std::string& /*value*/) {}
  virtual void RemoveSessionCallbackParameter(const std::string& /*key*/) {}
  // Reports an event, with an extra parameter if `key` and `value` are not empty.
  virtual void Track(const std::string& /*token*/, const std::string& /*key*/, const std::string& /*value*/) {}
  virtual void SetDeviceToken(const std::string& /*token*/) {}
  virtual void Start(const std::string& /*appToken*/) {}
};

class FirebaseService : public PlatformService<FirebaseService> {
 public:
  virtual void SetUserId(const std::string& /*userId*/) {}
  virtual void LogEvent(const std::string& /*name*/, const engine::Json& /*parameters*/) {}  // a table of strings
  virtual std::string PushToken() const { return {}; }  // this device's token for push messages; empty if there is none
};

}  // namespace Hux::Zentro
