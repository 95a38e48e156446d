/*
 * Looks up a continent with a GET whose path ends in its id.
 */
#include "client/world/data/PortalAPI.h"

#include "engine/core/Class.h"

void PortalAPI::LocateContinent(const std::string& cid, LocateCallback callback) {
  api_.Get("/world/locate/" + cid, {}, std::move(callback));
}
