#pragma once

#include "client/sdk/hub/AutoRefreshingManager.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

// Managers that have their place in the hub, and their name and version for the backend, but no work yet, derive from
// one of these. They ask the backend for nothing, and no login waits for them.
namespace Hux::Zentro {

class SubSystemShell : public SubSystem {
 public:
  void Initialize(const Config&) override {}
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override {}
};

class UpdatableShell : public SubSystemShell, public Updatable {
 public:
  void Update() override {}
};

class AutoRefreshingShell : public AutoRefreshingManager {
 public:
  using AutoRefreshingManager::AutoRefreshingManager;
  void Connect() override { SetState(SubSystemState::Connected); }
  bool IsRefreshAllowed() const override { return false; }
  void OnData(const Json&, Action<bool> callback) override { callback(true); }
};

}  // namespace Hux::Zentro
