/*
 * Plans raids on a player's base and picks the raider. ScheduleRaids starts a chain of events in
 * which SendScheduledRaider tries to send somebody and then books its own next run, late after a
 * success and soon after a failure. The chain ends when the player has no base on the continent or
 * no connection. The player's `isRaidPlanned` keeps a second chain from starting beside the first.
 * SendRaider also works alone, without touching the chain.
 */
#include "standins/backend/routes/Raids.h"

#include <algorithm>

#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HexUtils.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/ComputerArmies.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Terms.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::CombatUtils;
using WorldShared::EntityUtils;

// The overdue delay applies when a chain has ended and is planned again, so that reconnecting does
// not cost the player the full wait for a first raid.
constexpr double kSecondsUntilFirstRaid = 900, kSecondsUntilNextRaid = 7'200, kSecondsUntilOverdueRaid = 180;
constexpr double kSecondsUntilRetry = 300;  // if the base can't be attacked now
constexpr double kMarchSeconds = 180;       // long enough for the player to see the raider coming
constexpr double kSecondsUntilQuickRaid = 10, kQuickMarchSeconds = 20;  // with --siege quick

bool HasQuickSieges(const Call& call) { return call.backend.Settings().siege == "quick"; }

// Whether nobody may raid the base now. Beginners are only attacked with --siege quick, and players who have not agreed
// to the terms yet have not even seen their base.
bool IsProtectedFromRaids(Call& call, const World::Entity& base) {
  const auto& context = World::Of(call).Context();
  const std::int32_t level = BalanceDataFacade::Instance().global_values().MinLvToBeAtkd;
  // Quick sieges only lift the level limit. A shield, a running battle or missing consent still
  // protect the base.
  return CombatUtils::HasShield(context, *base) || context.IsInCombat(*base) || !TermsOf(call)["accepted"].Bool() ||
         (!HasQuickSieges(call) && EntityUtils::GetCommonsLevel(context, *base) < level);
}

void SendScheduledRaider(Call& call) {
  const World::Entity base = World::IsOnIsland(call.player) ? nullptr : OwnBase(call);
  // Stores false instead of removing the key: ScheduleRaids takes a missing key for a first raid
  // and false for an interrupted chain.
  if (!base || !call.backend.IsConnected(base->uid)) return call.player.Set("isRaidPlanned", /*value=*/false);
  const bool isQuick = HasQuickSieges(call);
  // SendRaider comes last because it really sends an army; the checks before it must be able to
  // prevent that. A late event sends nobody but still books a retry below.
  const bool isSent = !call.IsLate() && !IsProtectedFromRaids(call, base) &&
                      SendRaider(call, base->uid, isQuick ? kQuickMarchSeconds : kMarchSeconds);
  const double secondsUntilRetry = isQuick ? kSecondsUntilQuickRaid : kSecondsUntilRetry;
  call.LaterFromNow(isSent ? kSecondsUntilNextRaid : secondsUntilRetry, SendScheduledRaider);
}

const Routes routes({{"EVENT raider-sets-out", SendScheduledRaider}});

}  // namespace

bool SendRaider(Call& call, std::int64_t owner, double secondsUntilArrival) {
  const World& world = World::Of(call);
  const World::Entity base = EntityUtils::GetHomeBase(world.Context(), owner);
  if (!base) return false;
  const std::int32_t level = BalanceDataFacade::Instance().global_values().MinLvToBeAtkd;
  std::vector<std::pair<int, std::int64_t>> raiders;  // the nearest first
  for (const ComputerPlayer& computerPlayer : call.Get<ComputerPlayers>().all) {
    if (computerPlayer.faction == FactionOf(call, owner) || computerPlayer.commonsLevel < level) continue;
    const World::Entity home = EntityUtils::GetHomeBase(world.Context(), computerPlayer.uid);
    // Somebody without a base gets the continent's width as distance, which ranks them behind
    // nearer neighbours without excluding them.
    const int distance = home ? WorldShared::HexUtils::GetHexDistance(home->pos.next, base->pos.next)
                              : world.Context().continent().Width();
    raiders.emplace_back(distance, computerPlayer.uid);
  }
  // Compares distances only, so equally near players keep their order in the list.
  std::ranges::stable_sort(raiders, {}, &std::pair<int, std::int64_t>::first);
  // An empty result of RaidBase means success. any_of stops there, so at most one raider sets out.
  return std::ranges::any_of(
      raiders, [&](const auto& each) { return RaidBase(call, each.second, *base, secondsUntilArrival).empty(); });
}

void ScheduleRaids(Call& call) {
  const std::string& siege = call.backend.Settings().siege;
  if (siege.empty() || World::IsOnIsland(call.player) || call.player["isRaidPlanned"].Bool()) return;
  const bool isFirst = !call.player.Has("isRaidPlanned");
  call.player.Set("isRaidPlanned", /*value=*/true);
  call.Later(!isFirst               ? kSecondsUntilOverdueRaid
             : HasQuickSieges(call) ? kSecondsUntilQuickRaid
                                    : kSecondsUntilFirstRaid,
             SendScheduledRaider);
}

}  // namespace standins
