#include "standins/backend/routes/Commands.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Saturate.h"

namespace standins {
namespace {

using engine::Json;

// A balance with what has grown since it was kept, as the client reckons it.
struct Balance {
  std::int64_t count, nextGrowth;  // 0: it does not grow
};

Balance BalanceOf(const Call& call, const Json& kept) {
  constexpr std::int64_t kNoMax = std::numeric_limits<std::int64_t>::max();
  const std::int64_t count = kept["v"].Integer(), most = kept["max"].Integer(kNoMax);
  const std::int64_t interval = kept["growthInterval"].Integer(), next = kept["nextGrowthTime"].Integer();
  if (interval <= 0) return {count, 0};
  const std::int64_t steps = next > call.Now() ? 0 : (call.Now() - next) / interval + 1;
  const std::int64_t grown = count + steps * kept["nextGrowthAmount"].Integer();
  // One that is full begins anew when something is taken from it.
  if (std::max(count, grown) >= most) return {std::max(count, most), call.Now() + interval};
  return {grown, next + steps * interval};
}

std::int64_t CountOf(const Call& call, const RedeemerObject& good) {
  const Json& account = call.player["account"];
  return good.type == "res" ? BalanceOf(call, account["res"][good.data]).count
                            : account["inventory"][good.data].Integer();
}

void SetCount(Call& call, const RedeemerObject& good, std::int64_t count) {
  if (good.type == "res") {
    Json kept = Branch(call.player, "account.res." + good.data);
    const Balance before = BalanceOf(call, kept);
    Json update = Json::Table({{"resource", good.data}, {"balance", count}});
    if (before.nextGrowth > 0) {
      kept.Set("nextGrowthTime", before.nextGrowth);
      update.Set("nextGrowthTime", before.nextGrowth);
    }
    kept.Set("v", count);
    call.Push("ResourcesManager", "update", update);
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
    call.Refuse();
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

bool HasBuilding(const Call& call, std::string_view type, std::int32_t level) {
  const auto isIt = [&](const Json& building) {
    const auto* config = RulesFacade::Instance().GetBuildingConfig(building["buildingConfigId"].Text(), true);
    return config && config->BuildingType == type && config->Level >= level;
  };
  return type.empty() || std::ranges::any_of(call.player["account"]["bases"].Items(), [&](const Json& base) {
           return std::ranges::any_of(base["buildingData"].Items(), isIt);
         });
}

}  // namespace standins
