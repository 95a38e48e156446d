// Commands by which developers give themselves goods, or take them away.

#include "standins/backend/routes/Cheats.h"

#include <fmt/format.h>

#include <cstdlib>

#include "client/core/data/Dot.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Enum.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/BaseDamage.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Marches.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// The sign of the count decides between giving and taking, and the good itself carries the
// absolute value: a count of -500 takes back 500.
void DeltaResource(Call& call, const Json& command) {
  const std::string id = Dot::String("res", command);
  const std::int64_t count = Dot::Long("count", command);
  // An id that the account has as a resource counts as one, even if an item has the same id. Only
  // other ids are looked up among the items.
  const bool isResource = call.player["account"]["res"].Has(id);
  if (!isResource && !WorldRulesFacade::Instance().GetItemConfig(id))
    return call.Refuse(fmt::format("^Unknown resource or item: {}", id));
  constexpr std::int64_t kMaxCount = 1'000'000'000'000;
  // The bounds also keep std::abs below defined, which it is not for the lowest 64-bit integer.
  if (count > kMaxCount || count < -kMaxCount) return call.Refuse();
  RedeemerObject good;
  good.type = isResource ? "res" : "inv";
  good.data = id;
  good.quantity = std::abs(count);
  if (count < 0) {
    TakeBack(call, {good});
  } else {
    Give(call, {good});
  }
}

// Gives the same amount of every item whose type has this name in the enum. A name that matches no
// type gives nothing, but is not refused.
void AddItemsByType(Call& call, const Json& command) {
  const std::int64_t amount = Dot::Long("amount", command);
  const std::string type = Dot::String("itemType", command);
  if (amount < 0) return call.Refuse();
  for (const Item* item : WorldRulesFacade::Instance().GetAllItemConfigs()) {
    if (engine::EnumName(item->type) == type) Give(call, {{"inv", item->id, amount}});
  }
}

void ClearInventory(Call& call, const Json&) {
  // The loop runs over a copy, because taking items back changes the inventory that it would
  // otherwise walk through.
  const Json inventory = call.player["account"]["inventory"].DeepCopy();
  for (const auto& [id, count] : inventory.Members()) TakeBack(call, {{"inv", std::string(id), count.Integer()}});
}

void RemoveStealable(Call& call, const Json&) { TakeBack(call, StealableGoods(call, call.Uid())); }

void PurchaseHC(Call& call, const Json& command) {
  const std::int64_t amount = Dot::Long("amount", command);
  if (amount < 0) return call.Refuse();
  Give(call, {{"res", "hc", amount}});
}

// Gives before it takes, so that the spending can be covered by goods from the same command.
void Redeem(Call& call, const Json& command) {
  Give(call, RedeemerObject::FromRedeemerString(Dot::String("redeemerString", command)));
  TakeBack(call, RedeemerObject::FromRedeemerString(Dot::String("spendString", command)));
}

void RedeemForAlliance(Call& call, const Json& command) {
  const Json alliance = FindAlliance(call, Dot::Long("aid", command));
  if (alliance.IsNull()) return call.Refuse();
  const auto goods = RedeemerObject::FromRedeemerString(Dot::String("redeemerString", command));
  // The goods are read once and then given to each member in turn. A member without a player
  // record is skipped, so the others still get theirs.
  for (const auto& [uid, member] : alliance["members"].Members()) {
    const Json player = call.players.Find(IdOf(uid));
    if (player.IsNull()) continue;
    // Give works on the player of the call, so the call has to act for the member during this
    // round of the loop.
    const ActingFor acting(call, player);
    Give(call, goods);
  }
}

void Damage(Call& call, const Json& command) {
  const World::Entity home = OwnBase(call);
  const std::int32_t damage = Dot::Integer("damage", command);
  // Only the player's own base can be hit: the entity in the command must be that base. Damage
  // below 1 is refused, so a negative number cannot raise the health.
  if (!home || home->eid != Dot::String("eid", command) || damage < 1) return call.Refuse();
  DamageBase(call, home, damage);
}

// AsDeveloper sits inside DoCommand, so an effect runs only if the settings allow cheats. A new
// cheat needs the same wrapping, as the effects themselves do not check this.
const Routes routes(
    {{"POST /world/zindleCommand/Player/CheatDeltaResource", DoCommand<AsDeveloper<DeltaResource>>},
     {"POST /world/zindleCommand/Player/CheatAddItemsByType", DoCommand<AsDeveloper<AddItemsByType>>},
     {"POST /world/zindleCommand/Player/CheatClearInventory", DoCommand<AsDeveloper<ClearInventory>>},
     {"POST /world/zindleCommand/Player/CheatHCPurchase", DoCommand<AsDeveloper<PurchaseHC>>},
     {"POST /world/zindleCommand/Player/CheatRedeemers", DoCommand<AsDeveloper<Redeem>>},
     {"POST /world/zindleCommand/Player/CheatAllianceRedeemers", DoCommand<AsDeveloper<RedeemForAlliance>>},
     {"POST /world/zindleCommand/Region/Debug_RemoveAllStealableResources", DoCommand<AsDeveloper<RemoveStealable>>},
     {"POST /world/zindleCommand/Region/BaseHealthDoDamage", DoCommand<AsDeveloper<Damage>>}});

}  // namespace
}  // namespace standins
