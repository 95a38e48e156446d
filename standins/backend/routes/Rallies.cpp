// What members of an alliance do together. There are no alliances yet.

#include "standins/backend/Routes.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;

void ListNone(Call& call) {
  call.result = ResponseOf("GetActiveRalliesResponse");
  call.result.Set("activeRallies", Json::List());
}

void ListNoneThatGather(Call& call) {
  call.result = ResponseOf("GetPendingRalliesResponse");
  call.result.Set("pendingRallies", Json::List());
}

void Refuse(Call& call) { call.result = ResponseOf("StartRallyResponse", "ID_RALLY_ALLIANCE_REQUIRED"); }

void Ignore(Call& call) { call.result = Json::Table({}); }

const Routes routes({{"GET /world/activeRallies", ListNone},
                     {"GET /world/pendingRallies", ListNoneThatGather},
                     {"GET /rally/fetch", [](Call& call) { call.result = Json::List(); }},
                     {"POST /rally/assembleAndStart/*", Refuse},
                     {"POST /rally/changeMatchType/*", Refuse},
                     {"POST /world/cmd/LaunchRallyCommand/*", Refuse},
                     {"POST /world/cancelRally/*", Ignore},
                     {"POST /world/allianceShareHex/*", Ignore}});

}  // namespace
}  // namespace standins
