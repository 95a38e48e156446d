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

// Holds the player's currencies, and those counters that grow by themselves. What the game spends counts at once.
class ResourcesManager : public SubSystem, public Updatable {
 public:
  Action<const ResourcesStatus&> OnResourceChange;  // an amount is another one
  // A resource has crossed one of the thresholds that the backend watches: its name, which one, and its value.
  Action<const std::string&, std::int32_t, std::int32_t> OnResourceThreshold;

  const ResourcesStatus& Status() const { return _status; }
  ResourcesType* GetResource(std::string_view typeName) { return _status.GetResource(typeName); }
  std::int64_t GetAmount(std::string_view typeName) const { return _status.GetAmount(typeName); }
  void Fetch();

  // Takes over one resource, as pushes tell of it. Alliances have resources of their own.
  static void UpdateResource(ResourcesStatus& status, const Json& update);

  // ---- What buffs change of resources, or of one of them: of this device's player, or of the one with that `uid`
  static std::string_view GetScopeString(ResourcesBuffScope scope);  // as buffs name it; empty for any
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
