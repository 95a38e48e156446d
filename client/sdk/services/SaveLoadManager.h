#pragma once

#include <initializer_list>

#include "client/sdk/hub/ManagerShell.h"
#include "client/sdk/services/ISaveLoadInterface.h"

namespace Hux::Zentro {

// Saves what other objects hand it in the player's document, and gives it back after a login.
class SaveLoadManager : public UpdatableShell {
 public:
  void Register(ISaveLoadInterface&) {}
  void Unregister(ISaveLoadInterface&) {}
  void Load(Id /*userId*/, bool /*ignoreLoginData*/) {}
  void Save(std::initializer_list<ISaveLoadInterface*> /*saveLoad*/) {}
};

}  // namespace Hux::Zentro
