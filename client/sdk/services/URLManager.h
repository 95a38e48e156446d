#pragma once

#include "client/sdk/hub/Manager.h"

namespace Hux::Zentro {

// Turns addresses from messages and links into actions of the game.
class URLManager : public Manager {
 public:
  void Initialize(const Config&) override {}
};

}  // namespace Hux::Zentro
