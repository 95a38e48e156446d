#pragma once

#include <string>

#include "client/core/runtime/PlatformService.h"

// Services of others that learn how players come to the game. Who tells them of a player makes sure that the player
// agreed. The platform's form of each brings the game's keys to it.
namespace WylApp {

class AppsFlyerService : public Hux::PlatformService<AppsFlyerService> {
 public:
  virtual void SetCustomerUserId(const std::string& /*userId*/) {}
  virtual void Start(const std::string& /*appId*/) {}
};

class AdjustService : public Hux::PlatformService<AdjustService> {
 public:
  // What goes with all that is told from then on.
  virtual void AddSessionCallbackParameter(const std::string& /*key*/, const std::string& /*value*/) {}
  virtual void RemoveSessionCallbackParameter(const std::string& /*key*/) {}
  virtual void TrackSetUserId(const std::string& /*userId*/) {}
  virtual void TrackSetProps() {}
  virtual void SetDeviceToken(const std::string& /*token*/) {}
  virtual void Start(const std::string& /*appToken*/) {}
};

class FirebaseService : public Hux::PlatformService<FirebaseService> {
 public:
  virtual void SetUserId(const std::string& /*userId*/) {}
  virtual std::string PushToken() const { return {}; }  // of this device; empty when there is none
};

}  // namespace WylApp
