// The boats that trade with a base. Client and backend calculate the boats' orders from the same seed, which is in the
// base's record.

#include "standins/backend/routes/Trading.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/economy/Caravans.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Cheats.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/Region.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// The boats of the building that a command names, at the time of the command.
struct BoatContext {
  Call& call;
  const Json& command;
  const BuildingConfig& building;
  const Facts player{call};
  Json base = FindBase(call, command);
  const Caravans::Harbor harbor{building, player, CommandTimeMS(call, command), std::string(base["baseId"].Text()),
                                Dot::Long("uid", base)};
  const char* const recordName = Caravans::IsTechTree(building) ? "techOrdersData" : "tradingPostData";
  Caravans::Post post =
      base[recordName].IsTable() ? Caravans::Post(engine::ReadRecord<TradingPostData>(base[recordName])) : std::nullopt;
  const std::int32_t boat = Dot::Integer("caravanIndex", command, -1);

  // Whether the boat is in the harbor, so that the player can trade with it or send it away. On the player's clock, it
  // may have arrived a little earlier.
  bool IsBoatInHarbor() const {
    return post && boat >= 0 && boat < std::ssize(post->caravans) &&
           Caravans::SecondsAway(post->caravans[boat], harbor.now) <= kMaxClockDifferenceMS / 1000;
  }
  void Store(const TradingPostData& changed) { base.Set(recordName, engine::WriteRecord(changed)); }
  void PushChange() {
    const Json& seed = command["debugFinalSeed"];
    const bool isSame = seed.IsNull() || seed == base[recordName]["RNG"]["seed"];
    if (!isSame) engine::log::Warning("A client has drawn different orders for boat {} of {}", boat, building.id);
    if (!isSame || command["nowMS"] != harbor.now) SendBase(call, command);
    call.Push("BaseManager", "caravans-updated", Json::Table({{"index", boat}}));
  }
};

// Runs a command for the boats of an existing building. If the rules refuse it by an exception, nothing has changed
// yet.
template <void (*effect)(BoatContext&)>
void HandleBoatCommand(Call& call, const Json& command) {
  const BuildingConfig* building = BuildingConfigOf(command);
  const Json& buildings = FindBase(call, command)["buildingData"];
  const bool exists =
      building && Caravans::HasBoats(*building) && std::ranges::any_of(buildings.Items(), [&](const Json& each) {
        return each["buildingConfigId"] == command["buildingConfigId"];
      });
  if (!exists) return call.Refuse();
  BoatContext context{call, command, *building};
  try {
    effect(context);
  } catch (const std::exception& error) {
    engine::log::Warning("A command about a boat was refused: {}", error.what());
    call.Refuse();
  }
}

// Returns false if the trade is impossible, the player cannot pay, or the price is above the one that the client
// showed, which is the command's member `priceField`.
bool PayAndGive(BoatContext& context, const std::optional<Caravans::Trade>& trade, const char* priceField) {
  if (!trade || trade->price > Dot::Long(priceField, context.command) || !Pay(context.call, trade->spends))
    return false;
  Give(context.call, trade->redeems);
  context.Store(trade->post);
  return true;
}

void BuyOrder(BoatContext& context) {
  if (!context.IsBoatInHarbor()) return context.call.Refuse();
  const auto trade =
      Caravans::Deliver(context.post, context.boat, Dot::Integer("orderIndex", context.command, -1), context.harbor);
  if (!PayAndGive(context, trade, "hcCost")) return context.call.Refuse();
  if (trade->isComplete) CountForQuests(context.call, Uid(context.call.player), "Trade", {});
  context.PushChange();
}

void RushCaravan(BoatContext& context) {
  if (!PayAndGive(context, Caravans::RushReturn(context.post, context.boat, context.harbor), "rushCost"))
    return context.call.Refuse();
  context.PushChange();
}

void TrashCaravan(BoatContext& context) {
  if (!context.IsBoatInHarbor()) return context.call.Refuse();
  context.Store(Caravans::SendAway(context.post, context.boat, context.harbor));
  context.PushChange();
}

void HalveBoatTime(BoatContext& context) {
  context.Store(Caravans::HalveTimeLeft(context.post, context.boat, context.harbor));
  context.PushChange();
}

const Routes routes({{"POST /world/zindleCommand/TradingPost/DebugReduceTimeout",
                      DoCommand<AsDeveloper<HandleBoatCommand<HalveBoatTime>>>},
                     {"POST /world/zindleCommand/TradingPost/BuyOrder", DoCommand<HandleBoatCommand<BuyOrder>>},
                     {"POST /world/zindleCommand/TradingPost/RushCaravan", DoCommand<HandleBoatCommand<RushCaravan>>},
                     {"POST /world/zindleCommand/TradingPost/TrashCaravan",
                      DoCommand<HandleBoatCommand<TrashCaravan>>}});

}  // namespace

void AddBoats(Call& call, const Json& command, const BuildingConfig& building) {
  if (!Caravans::HasBoats(building)) return;
  BoatContext context{call, command, building};
  Caravans::AddBoats(context.post, Dot::Long("uid", context.base), context.harbor);
  context.Store(*context.post);
}

}  // namespace standins
