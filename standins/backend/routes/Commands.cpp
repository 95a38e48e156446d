#include "standins/backend/routes/Commands.h"

#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Saturate.h"

namespace standins {
namespace {

using engine::Json;

std::int64_t CountOf(const Call& call, const RedeemerObject& good) {
  const Json& account = call.player["account"];
  return good.type == "res" ? account["res"][good.data]["v"].Integer() : account["inventory"][good.data].Integer();
}

void SetCount(Call& call, const RedeemerObject& good, std::int64_t count) {
  if (good.type == "res") {
    Branch(call.player, "account.res." + good.data).Set("v", count);
    call.Push("ResourcesManager", "update", Json::Table({{"resource", good.data}, {"balance", count}}));
  } else {
    Branch(call.player, "account.inventory").Set(good.data, count);
    call.Push("InventoryManager", "update", Json::Table({{"item", good.data}, {"quantity", count}}));
  }
}

bool IsKept(const RedeemerObject& good) { return good.type == "res" || good.type == "inv"; }

}  // namespace

Json ReadCommand(Call& call) {
  const Json command = Hux::JSON::Parse(call.data["cmd"].Text());
  if (Hux::Dot::Long("uid", command) != Uid(call.player)) {
    call.Refuse("ID_ZENTRO_ERROR_UNKNOWN");
    return {};
  }
  call.result.Set(command["tid"].Text(), Json::Table());
  return command;
}

bool Pay(Call& call, const std::vector<RedeemerObject>& costs, bool buyMissing) {
  RedeemerObject premium{.type = "res", .data = "hc", .quantity = 0, .context = {}, .source = {}};
  for (const RedeemerObject& cost : RedeemerObject::Flatten(costs)) {
    if (!IsKept(cost) || cost.quantity < 0) return false;
    if (cost.quantity == 0) continue;
    const std::int64_t left = CountOf(call, cost) - cost.quantity;
    const Item* item = WorldRulesFacade::Instance().GetItemConfig(cost.data);
    if (left < 0 && !(buyMissing && item)) return false;
    if (left < 0) {
      premium.quantity += engine::Saturate<std::int32_t>(std::ceil(item->calculatedValue * static_cast<float>(-left)));
    }
    SetCount(call, cost, std::max<std::int64_t>(left, 0));
  }
  return premium.quantity == 0 || Pay(call, {premium});
}

void Give(Call& call, const std::vector<RedeemerObject>& goods) {
  for (const RedeemerObject& good : RedeemerObject::Flatten(goods)) {
    if (IsKept(good)) SetCount(call, good, CountOf(call, good) + good.quantity);
  }
}

bool PayForItem(Call& call, const Json& command) {
  const std::string itemId = Hux::Dot::String("itemId", command);
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(itemId);
  if (!item) return false;
  RedeemerObject cost{.type = "inv", .data = itemId, .quantity = 1, .context = {}, .source = {}};
  if (Hux::Dot::Bool("needsBuy", command)) {
    cost.type = "res";
    cost.data = "hc";
    cost.quantity = engine::Saturate<std::int32_t>(std::ceil(item->calculatedValue));
  }
  return Pay(call, {cost});
}

}  // namespace standins
