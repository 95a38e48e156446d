#pragma once

#include "client/sdk/hub/Manager.h"

// Holds the player's settings, which the backend keeps.
class PlayerProfileManager : public Hux::Zentro::Manager {
 public:
  void Initialize(const Hux::Zentro::Config&) override {}
};
