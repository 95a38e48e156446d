/*
 * Makes the response classes known to the engine by name, so that Response::Read can turn the type
 * in a server's JSON into an object of the right class. A response class that is not registered is
 * read as null, so a new one that the server may send needs a registration too.
 */
#include "client/rules/world/ArmyCommands.h"
#include "client/rules/world/BaseCommands.h"
#include "client/rules/world/CombatCommands.h"
#include "client/rules/world/DebugCommands.h"
#include "client/rules/world/FindCommands.h"
#include "client/rules/world/PlayerCommands.h"
#include "client/rules/world/RallyCommands.h"

// Registers the responses that Response::Read finds by name.
namespace WorldShared {

// The root of the hierarchy has no base. The other lines name Response as theirs, which the IsA
// check in Response::Read depends on.
REGISTER_CLASS(Response, engine::NoBase);
REGISTER_CLASS(DebugFetchOutpostsResponse, Response);
REGISTER_CLASS(DebugGetPlayerStatsResponse, Response);
REGISTER_CLASS(DebugGetWorldStatsResponse, Response);
REGISTER_CLASS(FetchCombatResultsResponse, Response);
REGISTER_CLASS(FindObjectResponse, Response);
REGISTER_CLASS(FindTargetsResponse, Response);
REGISTER_CLASS(GetActiveRalliesResponse, Response);
REGISTER_CLASS(GetMoveCostResponse, Response);
REGISTER_CLASS(GetObjectsByIdResponse, Response);
REGISTER_CLASS(GetPendingRalliesResponse, Response);
REGISTER_CLASS(GetUserEntitiesResponse, Response);
REGISTER_CLASS(HostCombatLoaderCombatResponse, Response);
REGISTER_CLASS(HostCombatResponse, Response);
REGISTER_CLASS(MoveArmyResponse, Response);
REGISTER_CLASS(StartRallyResponse, Response);
REGISTER_CLASS(TeleportBaseResponse, Response);
REGISTER_CLASS(UseItemResponse, Response);
REGISTER_CLASS(VerifyCanHealCommanderResponse, Response);
REGISTER_CLASS(VerifyCanLeaveAllianceResponse, Response);

}  // namespace WorldShared
