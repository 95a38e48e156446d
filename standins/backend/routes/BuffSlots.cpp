// Slots in which items give buffs for a while. Some come with a building of the player, others are rented.

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/SlotRules.h"
#include "engine/core/Class.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Commands.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Slots are cleaned up at each read, so the rules see them as they are at `now`. The result is a
// copy, which is lost unless the command gets as far as `SaveSlots`.
ConsumableBuffData ReadSlots(const Call& call, const PlayerFacts& player, std::int64_t now) {
  auto slots = engine::ReadRecord<ConsumableBuffData>(call.player["account"]["playerData"]["acb"]);
  return SlotRules::CleanUp(slots, player, now);
}

void SaveSlots(Call& call, const ConsumableBuffData& slots) {
  const Json record = engine::WriteRecord(slots);
  FindOrAddTable(call.player, "account.playerData").Set("acb", record);
  call.Push("PlayerDataManager", "updateActiveConsumables", record);
}

void ActivateBuffInSlot(Call& call, const Json& command) {
  const Facts player(call);
  const std::int64_t now = CommandTimeMS(call, command);
  const std::string itemId = Dot::String("itemId", command);
  // A command without a slot gets -1, so that it is not mistaken for slot 0.
  const std::int32_t slot = Dot::Integer("slot", command, -1);
  const bool isRented = Dot::Bool("isHcSlot", command);
  ConsumableBuffData slots = ReadSlots(call, player, now);
  const std::string error = SlotRules::Fill(slots, itemId, slot, isRented, player, now);
  // `Fill` changes only the local copy, and the item is paid for only if there was no error.
  // Saving comes last, so a refusal at either step leaves the stored slots alone.
  if (!error.empty() || !PayForItem(call, command)) return call.Refuse();
  SaveSlots(call, slots);
  // Each slot is a source of its own, so that the same item in two slots counts twice.
  const ConsumableConfigData& item = *WorldRulesFacade::Instance().GetConsumableConfigData(itemId);
  // For slot 0 the sources are "own slot 0" and "rented slot 0". The kind must be part of the
  // name, as both kinds count from 0.
  GiveBuffs(call, item.buffs, item.duration, fmt::format("{} slot {}", isRented ? "rented" : "own", slot));
}

void BuyActiveBuffSlot(Call& call, const Json& command) {
  const Facts player(call);
  const std::int64_t now = CommandTimeMS(call, command);
  const std::int32_t cost = Dot::Integer("cost", command);
  ConsumableBuffData slots = ReadSlots(call, player, now);
  // The cost comes from the client, so `Buy` has to accept it before `Pay` charges that amount.
  const std::string error = SlotRules::Buy(slots, Dot::Integer("slot", command, -1), cost, player, now);
  if (!error.empty() || !Pay(call, {{"res", "hc", cost}})) return call.Refuse();
  SaveSlots(call, slots);
}

const Routes routes({{"POST /world/zindleCommand/Player/ActivateBuffInSlot", DoCommand<ActivateBuffInSlot>},
                     {"POST /world/zindleCommand/Player/BuyActiveBuffSlot", DoCommand<BuyActiveBuffSlot>}});

}  // namespace
}  // namespace standins
