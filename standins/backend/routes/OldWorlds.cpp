#include "standins/backend/routes/OldWorlds.h"

namespace standins {
namespace {

using engine::Json;

// Players once began with placeholders for events and daily bonuses, which now hide the real ones, and with stamina
// that does not grow.
void RepairAccounts(Call& call) {
  const Json usual = call.players.ReadTown("town", 0)["account"]["res"];
  for (const Json& player : call.players.All()) {
    Json account = player["account"];
    if (!account.IsTable()) continue;
    for (const char* placeholder : {"events", "dailyBonus"}) account.Remove(placeholder);
    Json balances = account["res"];
    for (const char* stamina : {"pve", "rally"}) {
      const bool isStill = balances.Has(stamina) && !balances[stamina].Has("growthInterval");
      if (isStill) balances.Set(stamina, usual[stamina].DeepCopy());
    }
  }
}

}  // namespace

void RepairOldWorld(Call& call) {
  Json past = call.world["mended"];
  if (past["world"].Bool()) return;
  past.Set("world", true);
  RepairAccounts(call);
}

}  // namespace standins
