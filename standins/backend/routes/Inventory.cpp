// What a player owns: so many of each item, and his balances.

#include "client/core/data/Dot.h"
#include "standins/backend/Routes.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Adds the items of the request, or with -1 takes them away, and answers with the new counts of these.
void ChangeItems(Call& call, std::int64_t sign) {
  Json inventory = Branch(call.player, "account.inventory");
  for (const auto& [item, quantity] : call.data["items"].Members()) {
    const std::int64_t count = inventory[item].Integer() + sign * quantity.Integer();
    if (count < 0) return call.Refuse("nsf");
    inventory.Set(item, count);
    call.result.Set(item, count);
  }
}

void ShowItems(Call& call) { call.result = Branch(call.player, "account.inventory"); }
void ShowResources(Call& call) { call.result.Set("res", call.player["account"]["res"]); }
void AddItems(Call& call) { ChangeItems(call, 1); }

void UseItems(Call& call) {
  ChangeItems(call, -1);
  ShowItems(call);
}

void PurchaseItems(Call& call) {
  Json gems = Branch(call.player, "account.res.hc");
  const std::int64_t cost = Dot::Long("cost", call.data), left = gems["v"].Integer() - cost;
  if (cost < 1) return call.Refuse();
  if (left < 0) return call.Refuse("nsf");
  gems.Set("v", left);
  call.Push("ResourcesManager", "update", Json::Table({{"resource", "hc"}, {"balance", left}}));
  ChangeItems(call, 1);
}

const Routes routes({{"GET /inventory", ShowItems},
                     {"POST /inventory/add", AddItems},
                     {"POST /inventory/use", UseItems},
                     {"POST /inventory/purchase", PurchaseItems},
                     {"POST /resources/fetch", ShowResources}});

}  // namespace
}  // namespace standins
