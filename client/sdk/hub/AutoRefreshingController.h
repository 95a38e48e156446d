#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/sdk/hub/AutoRefreshAPI.h"
#include "client/sdk/hub/AutoRefreshCache.h"
#include "client/sdk/hub/AutoRefreshingConfig.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Asks the backend now and then for those data sets that are due, all in one request.
class AutoRefreshingController : public SubSystem, public Updatable {
 public:
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}
  void Update() override;
  void Async(const std::string& message, const Json& payload) override;

  void AddAutoRefreshingManager(AutoRefreshingManager& manager);  // a name that is taken already is refused
  void RefreshNow() { _lastCheck = 0; }                           // looks in the next frame
  // That one alone, whenever it is due. True when new data is in use.
  void Refresh(AutoRefreshingManager& manager, const std::string& reason, Action<bool> callback);

  AutoRefreshCache& Cache() { return _cache; }
  Json GetCachedCheckes() const;  // what is kept on the device, by name

 private:
  bool IsCurrent(int session) const;
  AutoRefreshingManager* Find(const std::string& name) const;
  std::vector<AutoRefreshingManager*> FindDue(int now) const;  // none unless one cannot wait

  AutoRefreshingConfig _config;
  std::optional<AutoRefreshAPI> _api;
  std::vector<AutoRefreshingManager*> _managers;
  int _lastCheck = 0;
  int _session = 0;  // another one whenever a session begins
  AutoRefreshCache _cache;
};

}  // namespace Hux::Zentro
