#pragma once

#include <string>

#include "client/sdk/hub/EndPoint.h"

// Finds the world server of a continent through an EndPoint.
class PortalAPI {
 public:
  struct LocateResultData {
    std::string worldId, requestId, cid;

    static void describe(auto& type) {
      Fields<&LocateResultData::worldId, &LocateResultData::requestId, &LocateResultData::cid>(type);
    }
  };
  // Receives an error (empty on success) and the result.
  using LocateCallback = Hux::Action<const std::string&, const LocateResultData&>;
  static constexpr int PortalAPIVersion = 1;

  explicit PortalAPI(Hux::Zentro::EndPoint& endPoint) : api_(endPoint) {}

  void LocateContinent(const std::string& cid, LocateCallback callback);

 private:
  Hux::Zentro::EndPoint& api_;
};
