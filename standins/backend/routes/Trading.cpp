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
struct Quay {
  Call& call;
  const Json& command;
  const BuildingConfig& building;
  const Facts player{call};
  Json base = FindBase(call, command);
  const Caravans::Harbour harbour{building, player, MomentOf(call, command), std::string(base["baseId"].Text()),
                                  Dot::Long("uid", base)};
  const char* const recordName = Caravans::IsTechTree(building) ? "techOrdersData" : "tradingPostData";
  Caravans::Post post =
      base[recordName].IsTable() ? Caravans::Post(engine::ReadRecord<TradingPostData>(base[recordName])) : std::nullopt;
  const std::int32_t boat = Dot::Integer("caravanIndex", command, -1);

  // Whether the boat is in the harbor, so that the player can trade with it or send it away. On the player's clock, it
  // may have arrived a little earlier.
  bool IsBoatInHarbor() const {
    return post && boat >= 0 && boat < std::ssize(post->caravans) &&
           Caravans::SecondsAway(post->caravans[static_cast<std::size_t>(boat)], harbour.now) <=
               kMaxClockDifference / 1000;
  }
  void Store(const TradingPostData& changed) { base.Set(recordName, engine::WriteRecord(changed)); }
  void PushChange() {
    const Json& seed = command["debugFinalSeed"];
    const bool isSame = seed.IsNull() || seed == base[recordName]["RNG"]["seed"];
    if (!isSame) engine::log::Warning("A client has drawn different orders for boat {} of {}", boat, building.id);
    if (!isSame || command["nowMS"] != harbour.now) ShowBase(call, command);
    call.Push("BaseManager", "caravans-updated", Json::Table({{"index", boat}}));
  }
};

// Runs a command for the boats of an existing building. If the rules refuse it by an exception, nothing has changed
// yet.
template <void (*effect)(Quay&)>
void AtQuay(Call& call, const Json& command) {
  const BuildingConfig* building = BuildingConfigOf(command);
  const Json& buildings = FindBase(call, command)["buildingData"];
  const bool exists =
      building && Caravans::HasBoats(*building) && std::ranges::any_of(buildings.Items(), [&](const Json& each) {
        return each["buildingConfigId"] == command["buildingConfigId"];
      });
  if (!exists) return call.Refuse();
  Quay quay{call, command, *building};
  try {
    effect(quay);
  } catch (const std::exception& refusal) {
    engine::log::Warning("A command about a boat was refused: {}", refusal.what());
    call.Refuse();
  }
}

// `priceField` names the member of the command with the price that the client showed.
bool PayAndGive(Quay& quay, const std::optional<Caravans::Trade>& trade, const char* priceField) {
  if (!trade || trade->price > Dot::Long(priceField, quay.command) || !Pay(quay.call, trade->spends)) return false;
  Give(quay.call, trade->redeems);
  quay.Store(trade->post);
  return true;
}

void BuyOrder(Quay& quay) {
  if (!quay.IsBoatInHarbor()) return quay.call.Refuse();
  const auto trade =
      Caravans::Deliver(quay.post, quay.boat, Dot::Integer("orderIndex", quay.command, -1), quay.harbour);
  if (!PayAndGive(quay, trade, "hcCost")) return quay.call.Refuse();
  if (trade->isComplete) CountForQuests(quay.call, Uid(quay.call.player), "Trade", {});
  quay.PushChange();
}

void RushCaravan(Quay& quay) {
  if (!PayAndGive(quay, Caravans::CallBack(quay.post, quay.boat, quay.harbour), "rushCost")) return quay.call.Refuse();
  quay.PushChange();
}

void TrashCaravan(Quay& quay) {
  if (!quay.IsBoatInHarbor()) return quay.call.Refuse();
  quay.Store(Caravans::SendAway(quay.post, quay.boat, quay.harbour));
  quay.PushChange();
}

void HurryBoat(Quay& quay) {
  quay.Store(Caravans::HalveTimeLeft(quay.post, quay.boat, quay.harbour));
  quay.PushChange();
}

const Routes routes({{"POST /world/zindleCommand/TradingPost/DebugReduceTimeout",
                      DoCommand<AsDeveloper<AtQuay<HurryBoat>>>},
                     {"POST /world/zindleCommand/TradingPost/BuyOrder", DoCommand<AtQuay<BuyOrder>>},
                     {"POST /world/zindleCommand/TradingPost/RushCaravan", DoCommand<AtQuay<RushCaravan>>},
                     {"POST /world/zindleCommand/TradingPost/TrashCaravan", DoCommand<AtQuay<TrashCaravan>>}});

}  // namespace

void AddBoats(Call& call, const Json& command, const BuildingConfig& building) {
  if (!Caravans::HasBoats(building)) return;
  Quay quay{call, command, building};
  Caravans::AddBoats(quay.post, Dot::Long("uid", quay.base), quay.harbour);
  quay.Store(*quay.post);
}

}  // namespace standins
