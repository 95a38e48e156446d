#pragma once

#include "client/sdk/hub/Manager.h"

namespace Hux::Zentro {

// Keeps documents of each player on the backend, with a copy here.
class DataManager : public Manager {
 public:
  void Initialize(const Config&) override {}
};

}  // namespace Hux::Zentro
