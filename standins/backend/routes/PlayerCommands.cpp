// The player's commands for items and unlocks.

#include "client/core/data/Dot.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/Factions.h"
#include "client/rules/progression/UnlockRules.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Commands.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// The result may be null, so callers check it before they use the item.
const ConsumableConfigData* ItemOf(const Json& command) {
  return WorldRulesFacade::Instance().GetConsumableConfigData(Dot::String("itemId", command));
}

void UseConsumableBuff(Call& call, const Json& command) {
  const ConsumableConfigData* item = ItemOf(command);
  // Items with the tag "buff" are used by ActivateBuffInSlot.
  const bool needsSlot = item && engine::ContainsText(item->tags, "buff");
  // Payment comes last in the condition, so that nothing is paid when the item is unknown, has no
  // buffs or belongs in a slot.
  if (!item || item->buffs.empty() || needsSlot || !PayForItem(call, command)) return call.Refuse();
  GiveBuffs(call, *item);
}

void UseResourceItem(Call& call, const Json& command) {
  const ConsumableConfigData* item = ItemOf(command);
  const std::string resource = Dot::String("resourceId", command);
  // The command names the resource, so the item must be checked for it: the resource "wood" needs
  // "res_wood" in the item.
  if (!item || !item->Contains("res_" + resource) || !PayForItem(call, command)) return call.Refuse();
  // The amount comes from the item's data, not from the command.
  Give(call, {{"res", resource, static_cast<std::int64_t>(item->dataValue)}});
}

void DoUnlock(Call& call, const Json& command) {
  const std::string id = Dot::String("unlockId", command);
  const UnlocksConfig* unlock = WorldRulesFacade::Instance().GetUnlocksConfig(id);
  const Json record = FindOrAddTable(call.player, "account.playerData");
  Json unlocks = FindOrAddList(record, "unlocks");
  // The null check must come first, because the other conditions read the unlock, and Pay last, so
  // that only a permitted unlock costs anything.
  if (!unlock || !UnlockRules::CanUnlock(*unlock, Facts(call)) ||
      !Pay(call, unlock->spends, Dot::Bool("buyMissingIngredients", command))) {
    return call.Refuse();
  }
  // Added before the push below, so that the client receives a list that includes the new unlock.
  unlocks.Append(id);
  const bool isKovant = Factions::IsKovant(call.player["user"]["faction"].Text());
  const auto& goods = isKovant ? unlock->kovant_unlockedRedeemers : unlock->tehlani_unlockedRedeemers;
  Give(call, goods);
  GiveBuffs(call, goods, /*duration=*/0, id);
  call.Push("PlayerDataManager", "newUnlock", Json::Table({{"unlockId", id}, {"unlocks", unlocks}}));
}

// HandleCommands looks up these same paths, so the handlers also serve commands that arrive in a
// batch.
const Routes routes({{"POST /world/zindleCommand/Player/UseConsumableBuff", DoCommand<UseConsumableBuff>},
                     {"POST /world/zindleCommand/Player/UseResourceItem", DoCommand<UseResourceItem>},
                     {"POST /world/zindleCommand/Player/DoUnlock", DoCommand<DoUnlock>}});

}  // namespace
}  // namespace standins
