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

// Regularly asks the backend for new versions of the data sets that are due, all in one request.
class AutoRefreshingController : public SubSystem, public Updatable {
 public:
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}
  void Update() override;
  void Async(const std::string& message, const Json& payload) override;

  void AddAutoRefreshingManager(AutoRefreshingManager& manager);  // rejects duplicate names
  void RefreshNow() { _lastCheck = 0; }                           // checks in the next frame
  // Refreshes only this data set, even if it is not due. The callback gets true if new data is in use.
  void Refresh(AutoRefreshingManager& manager, const std::string& reason, Action<bool> callback);

  AutoRefreshCache& Cache() { return _cache; }
  Json GetCachedCheckes() const;  // the check values of the cached data, by name

 private:
  bool IsCurrent(int session) const;
  AutoRefreshingManager* Find(const std::string& name) const;
  std::vector<AutoRefreshingManager*> FindDue(int now) const;  // includes what is due soon; empty if nothing is due now

  AutoRefreshingConfig _config;
  std::optional<AutoRefreshAPI> _api;
  std::vector<AutoRefreshingManager*> _managers;
  int _lastCheck = 0;
  int _session = 0;  // changes whenever a session begins
  AutoRefreshCache _cache;
};

}  // namespace Hux::Zentro
