/*
 * Turns sector queries into GET requests that carry the API version, and moves the caller's
 * callback into the EndPoint.
 */
#include "client/world/data/SectorAPI.h"

#include <utility>

void SectorAPI::RequestSectorId(ReplyCallback callback) {
  api_.Get("/worldMap/requestSectorId", {{"api", SectorAPIVersion}}, std::move(callback));
}

void SectorAPI::GetSectorData(std::int64_t id, ReplyCallback callback) {
  api_.Get("/worldMap/sector/" + std::to_string(id), {{"api", SectorAPIVersion}}, std::move(callback));
}
