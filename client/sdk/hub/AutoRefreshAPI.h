#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/AutoRefreshingUpdate.h"

namespace Hux::Zentro {

class AutoRefreshingManager;
class EndPoint;

class AutoRefreshAPI {
 public:
  using Updates = std::map<std::string, AutoRefreshingUpdate>;  // by name

  explicit AutoRefreshAPI(EndPoint& endPoint) : _endPoint(endPoint) {}
  void Refresh(const AutoRefreshingManager& manager, const std::string& reason,
               Action<const AutoRefreshingUpdate&> callback);
  // The callback gets an error or "", and the updates; a failed reply may contain some, too.
  void GroupRefresh(const std::vector<AutoRefreshingManager*>& managers,
                    Action<const std::string&, const Updates&> callback);

 private:
  EndPoint& _endPoint;
};

}  // namespace Hux::Zentro
