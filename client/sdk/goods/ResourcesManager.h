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

  const ResourcesStatus& Status() const { return _status; }
  ResourcesType* GetResource(std::string_view typeName) { return _status.GetResource(typeName); }
  std::int64_t GetAmount(std::string_view typeName) const { return _status.GetAmount(typeName); }
  void Fetch();

  // Takes over one resource, as pushes tell of it. Alliances have resources of their own.
  static void UpdateResource(ResourcesStatus& status, const Json& update);

  // ---- For the hub
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}
  void Update() override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  void OnFetch(const std::string& error, const Json& data);
  void Notify();

  ResourcesStatus _status;
  Id owner_;
};

}  // namespace Hux::Zentro
