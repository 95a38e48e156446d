// The slots in which items work for a while: some come with the player's building for them, others he rents.

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/BuffRules.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Commands.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr const char* kFree = "free";
constexpr const char* kRented = "hc";

std::int32_t SlotsOf(Call& call, std::string_view kind) {
  const char* buff = kind == kFree ? "bld_buff_unlock" : "bld_hc_buff_unlock";
  return BuffRules::GetBuffAmount(Facts(call), buff, 1, call.NowMS());
}

// Those in which something runs, or whose rent does.
Json ReadSlots(const Call& call, std::int64_t now) {
  const Json kept = call.player["account"]["playerData"]["acb"];
  const auto runs = [&](const Json& slot, const char* end) { return slot[end].Integer() > now; };
  Json free = Json::List(), rented = Json::List();
  for (Json slot : kept[kFree].Items()) {
    if (runs(slot, "expiry")) free.Append(slot);
  }
  for (Json slot : kept[kRented].Items()) {
    const bool isFilled = runs(slot, "expiry");
    if (!isFilled) {
      slot.Set("id", "");
      slot.Set("duration", 0);
      slot.Set("expiry", 0);
    }
    if (isFilled || runs(slot, "slotExpiry")) rented.Append(slot);
  }
  return Json::Table({{kFree, free}, {kRented, rented}});
}

void KeepSlots(Call& call, const Json& slots) {
  Branch(call.player, "account.playerData").Set("acb", slots);
  call.Push("PlayerDataManager", "updateActiveConsumables", slots);
}

Json FindSlot(const Json& slots, std::int64_t number) {
  const auto found = std::ranges::find_if(slots.Items(), [&](const Json& slot) { return slot["slot"] == number; });
  return found == slots.Items().end() ? Json() : *found;
}

void ActivateBuffInSlot(Call& call, const Json& command) {
  const ConsumableConfigData* item =
      WorldRulesFacade::Instance().GetConsumableConfigData(Dot::String("itemId", command));
  const char* kind = Dot::Bool("isHcSlot", command) ? kRented : kFree;
  const std::int64_t number = Dot::Long("slot", command);
  const std::int64_t now = MomentOf(call, command) / 1000;
  const Json slots = ReadSlots(call, now);
  Json ofKind = slots[kind], slot = FindSlot(ofKind, number);
  const bool isOpen = kind == kFree ? slot.IsNull() : !slot.IsNull() && slot["id"].Text().empty();
  if (!item || item->duration < 1 || item->buffs.empty() || !isOpen || number < 0 || number >= SlotsOf(call, kind) ||
      !PayForItem(call, command)) {
    return call.Refuse();
  }
  if (slot.IsNull()) {
    slot = Json::Table({{"slot", number}});
    ofKind.Append(slot);
  }
  slot.Set("id", item->id);
  slot.Set("duration", item->duration);
  slot.Set("expiry", now + item->duration);
  KeepSlots(call, slots);
  GiveBuffs(call, *item);
}

void BuyActiveBuffSlot(Call& call, const Json& command) {
  const GlobalValues::Info& values = BalanceDataFacade::Instance().global_values();
  const std::int64_t number = Dot::Long("slot", command);
  const std::int64_t now = MomentOf(call, command) / 1000;
  const Json slots = ReadSlots(call, now);
  Json rented = slots[kRented];
  const auto& prices = values.BuffActivatorPaidSlotCost;
  const std::int32_t price = prices[std::min(rented.Size(), prices.size() - 1)];
  const bool isOffered = number >= 0 && number < SlotsOf(call, kRented) && FindSlot(rented, number).IsNull();
  if (!isOffered || Dot::Long("cost", command) != price ||
      !Pay(call, {{.type = "res", .data = "hc", .quantity = price, .context = {}, .source = {}}})) {
    return call.Refuse();
  }
  const std::int32_t duration = values.BuffActivatorPaidSlotDuration;
  rented.Append(Json::Table({{"slot", number},
                             {"id", ""},
                             {"duration", 0},
                             {"expiry", 0},
                             {"slotDuration", duration},
                             {"slotExpiry", now + duration}}));
  KeepSlots(call, slots);
}

const Routes routes({{"POST /world/zindleCommand/Player/ActivateBuffInSlot", DoCommand<ActivateBuffInSlot>},
                     {"POST /world/zindleCommand/Player/BuyActiveBuffSlot", DoCommand<BuyActiveBuffSlot>}});

}  // namespace
}  // namespace standins
