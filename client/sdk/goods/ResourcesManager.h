#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/goods/ResourcesStatus.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Holds the player's currencies, and counters that grow over time. What the game spends is deducted immediately.
// Without a `uid`, functions refer to the local player.
class ResourcesManager : public SubSystem, public Updatable {
 public:
  Action<const ResourcesStatus&> OnResourceChange;  // an amount has changed
  // A resource has crossed a threshold that the backend watches: its name, the threshold's index and its value.
  Action<const std::string&, std::int32_t, std::int32_t> OnResourceThreshold;

  const ResourcesStatus& Status() const { return _status; }
  ResourcesType* GetResource(std::string_view typeName) { return _status.GetResource(typeName); }
  std::int64_t GetAmount(std::string_view typeName) const { return _status.GetAmount(typeName); }
  void Fetch();

  // Applies a pushed update of one resource. Also used for the resources of alliances.
  static void UpdateResource(ResourcesStatus& status, const Json& update);

  // ---- Buffs on resources
  static std::string_view GetScopeString(ResourcesBuffScope scope);  // returns the scope's name in buffs; empty for Any
  // Returns the buffs on all resources.
  static BuffList GetBuffs(ResourcesBuffScope scope) { return GetBuffs(LocalUserId(), scope); }
  static BuffList GetBuffs(Id uid, ResourcesBuffScope scope) { return GetBuffsForResource(uid, {}, scope); }
  static BuffList GetBuffsForResource(std::string_view resName, ResourcesBuffScope scope) {
    return GetBuffsForResource(LocalUserId(), resName, scope);
  }
  static BuffList GetBuffsForResource(Id uid, std::string_view resName, ResourcesBuffScope scope);

  // ---- For the hub
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}
  void Update() override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  static Id LocalUserId();
  void OnFetch(const std::string& error, const Json& data);
  void Notify();

  ResourcesStatus _status;
  Id _owner;
};

}  // namespace Hux::Zentro
