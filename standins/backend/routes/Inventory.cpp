// The player's items and balances.

#include "client/core/data/Dot.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/Prices.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Returns the items in the request. Returns nothing if one of them is unknown, or its quantity is not positive.
std::vector<RedeemerObject> ReadItems(const Call& call) {
  std::vector<RedeemerObject> items;
  for (const auto& [item, quantity] : call.data["items"].Members()) {
    if (quantity.Integer() < 1 || !WorldRulesFacade::Instance().GetItemConfig(item)) return {};
    items.push_back({"inv", std::string(item), quantity.Integer()});
  }
  return items;
}

void ReplyWithCounts(Call& call, const std::vector<RedeemerObject>& items) {
  for (const RedeemerObject& item : items) call.result.Set(item.data, CountGoods(call, item.data));
}

void SendInventory(Call& call) { call.result = FindOrAddTable(call.player, "account.inventory"); }
void SendResources(Call& call) { call.result.Set("res", BalancesData(call)); }

// Gives items to a player who has none yet. The game itself never does so, and only developers use this.
void AddItems(Call& call) {
  const auto items = ReadItems(call);
  const bool isAllowed =
      call.backend.Settings().allowsCheats && FindOrAddTable(call.player, "account.inventory").Size() == 0;
  if (items.empty() || !isAllowed) return call.Refuse();
  Give(call, items);
  ReplyWithCounts(call, items);
}

void UseItems(Call& call) {
  const auto items = ReadItems(call);
  if (items.empty()) return call.Refuse();
  if (!Pay(call, items)) return call.Refuse("nsf");
  SendInventory(call);
}

void PurchaseItems(Call& call) {
  const auto items = ReadItems(call);
  // Items that get more expensive with each purchase are only sold when they are used: the price calculated here would
  // ignore the quantity.
  const bool isPriceRising =
      std::ranges::any_of(items, [](const auto& item) { return !Prices::EscalationGroup(item.data).empty(); });
  if (items.empty() || isPriceRising || !Prices::IsForSale(items)) return call.Refuse();
  const std::int32_t price = Prices::OfAll(items, Facts(call), call.NowMS());
  if (price > Dot::Long("cost", call.data)) return call.Refuse();
  if (!Pay(call, {{"res", "hc", price}})) return call.Refuse("nsf");
  Give(call, items);
  ReplyWithCounts(call, items);
}

const Routes routes({{"GET /inventory", SendInventory},
                     {"POST /inventory/add", AddItems},
                     {"POST /inventory/use", UseItems},
                     {"POST /inventory/purchase", PurchaseItems},
                     {"POST /resources/fetch", SendResources}});

}  // namespace
}  // namespace standins
