#pragma once

#include <string_view>

#include "client/sdk/hub/Manager.h"

// Holds the player's settings.
class PlayerProfileManager : public Hux::Zentro::Manager {
 public:
  PlayerProfileManager() { _instance = this; }
  ~PlayerProfileManager() override {
    if (_instance == this) _instance = nullptr;
  }
  static PlayerProfileManager* Instance() { return _instance; }  // null while there is no hub

  // A switch by its id; what was never set, or set without a hub, is as the caller says.
  static bool GetPreference(std::string_view prefId, bool defaultVal) {
    return _instance ? _instance->mMasterHT[prefId].Bool(defaultVal) : defaultVal;
  }
  static void SetPreference(std::string_view prefId, bool val) {
    if (_instance) _instance->mMasterHT.Set(prefId, val);
  }

  void Initialize(const Hux::Zentro::Config&) override {}

 private:
  static inline PlayerProfileManager* _instance = nullptr;
  Json mMasterHT = Json::Table();  // by the ids of the settings
};
