#include "client/combat/channel/PortalCombat.h"

#include "client/combat/channel/PortalCombatConnector.h"
#include "engine/core/Log.h"

namespace WylGameplay {

// Closes all connections, because their owners may outlive this object.
void PortalCombat::Cog_Finish(WylCommon::CogManager&) {
  listKnownConns.Shout([](PortalCombatConnector& connector) { connector.Dispose(); });
}

void PortalCombat::Cog_UpdateTickMain(WylCommon::CogManager&, float dt) {
  listKnownConns.Shout([dt](PortalCombatConnector& connector) {
    engine::Guarded("updating a connection to a battle server", [&] { connector.UpdateTick(dt); });
  });
}

}  // namespace WylGameplay
