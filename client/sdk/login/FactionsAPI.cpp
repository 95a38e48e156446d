/*
 * Posts the chosen faction to the backend along with the API version, and hands the reply to the
 * callback.
 */
#include "client/sdk/login/FactionsAPI.h"

#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

void FactionsAPI::SelectFaction(const std::string& faction, Action<const std::string&, const engine::Json&> callback) {
  EndPoint.Post("/factions/select", {{"api", FactionsAPIVersion}, {"f", faction}}, std::move(callback));
}

}  // namespace Hux::Zentro
