#pragma once

#include <cstdint>

#include "client/sdk/hub/EndPoint.h"

// Fetches sectors of the continent through an EndPoint, not through PortalManager. The results are JSON tables.
class SectorAPI {
 public:
  using ReplyCallback = Hux::Zentro::ReplyCallback;
  static constexpr int SectorAPIVersion = 1;

  explicit SectorAPI(Hux::Zentro::EndPoint& endPoint) : api_(endPoint) {}

  void RequestSectorId(ReplyCallback callback);  // replies with the sector of the player's base, such as {"id": 12}
  void GetSectorData(std::int64_t id, ReplyCallback callback);

 private:
  Hux::Zentro::EndPoint& api_;
};
