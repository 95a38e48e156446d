/*
 * Runs battles that developers start by hand, and keeps a record of each in the state while it
 * lasts. StartDebugBattle checks the request, starts the battle on the backend, stores the record,
 * tells the players and schedules an end in case no results come. EndDebugBattle removes the
 * record and tells the players how it ended. Both requests are refused unless the settings allow
 * cheats.
 */
#include "standins/backend/routes/DebugBattles.h"

#include "client/rules/data/CombatRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Guid.h"
#include "standins/backend/Backend.h"
#include "standins/backend/battle/BattleRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/ComputerPlayers.h"

namespace standins {
namespace {

using engine::Json;

constexpr std::string_view kBattles = "debug-battles";  // part of the state with the battles' records, by battle id

// Ends a battle whose results never came.
void EndOverdueDebugBattle(Call& call) { EndBattle(call, call.data["battle"].Text(), {}); }

void StartDebugBattle(Call& call) {
  constexpr std::size_t kMinPlayers = 2, kMaxPlayers = 8;
  constexpr double kMaxOverdueSeconds = 30;
  if (!call.backend.Settings().allowsCheats) return call.Refuse();
  auto battle = engine::ReadRecord<CombatInstanceData>(call.data["instanceData"], "a developer's battle");
  const auto* phases = WorldRulesFacade::Instance().worldRules->CombatStateConfig.Find(battle.CombatStateConfigId);
  // The id is the key of the record, so one that is already in use would overwrite a running
  // battle. It must also be a valid GUID.
  const bool isNew = engine::Guid::Parse(battle.BattleKnobId) && FindBattle(call, battle.BattleKnobId).IsNull();
  if (!isNew || !phases || battle.Players.size() < kMinPlayers || battle.Players.size() > kMaxPlayers)
    return call.Refuse();
  // Set here whatever the request says, because IsDebugBattle recognizes these battles by this
  // type. The start time likewise comes from the backend's clock.
  battle.CombatType = CombatType::CombatLoader;
  battle.StartTimestamp = call.NowMS();
  RunOnBackend(call, battle);
  const Json record = engine::WriteRecord(battle);
  call.state[kBattles].Set(battle.BattleKnobId, record);
  for (const CombatInstanceData::Player& player : battle.Players) {
    // Participants without an account, such as computer players who have none yet, have nobody to
    // tell.
    if (call.players.Find(player.Uid).IsNull()) continue;
    call.Push(player.Uid, "CombatManager", "CombatCreated", Json::Table({{"instanceData", record.DeepCopy()}}));
  }
  // Allows 30 seconds beyond all phases: if they take 180 seconds in total, the battle is ended
  // after 210.
  call.Later(phases->TotalDurationSeconds() + kMaxOverdueSeconds, EndOverdueDebugBattle,
             Json::Table({{"battle", battle.BattleKnobId}}));
}

void SendDebugBattles(Call& call) {
  if (!call.backend.Settings().allowsCheats) return call.Refuse();
  call.result = Json::List();
  if (!call.state.Has(kBattles)) return;
  for (const Json::Member& battle : call.state[kBattles].Members()) {
    // Names are changed in a copy, so that the stored record keeps those it started with.
    Json listedBattle = battle.value.DeepCopy();
    const std::vector<std::int64_t> uids = call.Get<BattleRooms>().UidsIn(std::string(battle.name));
    for (std::size_t i = 0; i < uids.size(); ++i) {  // players who have joined replace the computer
      Json player = listedBattle["Players"][i];
      // Players who joined are matched to places by position. Where the uid in a place differs,
      // only the displayed name changes, and the listed uid stays.
      if (player["Uid"] != uids[i]) player.Set("Name", NameOf(call, uids[i]));
    }
    call.result.Append(listedBattle);
  }
}

const Routes routes({{"POST /combat/startDebugCombat", StartDebugBattle},
                     {"GET /combat/debugCombats", SendDebugBattles},
                     {"EVENT debug-battle-times-out", EndOverdueDebugBattle}});

}  // namespace

bool IsDebugBattle(const Json& battle) {
  return battle["CombatType"].Integer() == static_cast<int>(CombatType::CombatLoader);
}

Json FindDebugBattle(const Call& call, std::string_view battleId) {
  // The table appears with the first battle, so its absence simply means that there is no such
  // battle.
  return call.state.Has(kBattles) ? call.state[kBattles][battleId] : Json();
}

// Players without an entry in `results` get a tie, so empty results, as after a timeout, end in a
// tie for everyone. The messages are built from `battle`, not from the record, which is removed
// first.
void EndDebugBattle(Call& call, const CombatInstanceData& battle, const BattleResults& results) {
  call.state[kBattles].Remove(battle.BattleKnobId);
  for (const CombatInstanceData::Player& player : battle.Players) {
    if (call.players.Find(player.Uid).IsNull()) continue;
    CombatOutcomeEvent event;
    event.battleKnobId = battle.BattleKnobId;
    const CombatParticipantResultData* result = engine::FindByKey(results, player.Uid);
    event.outcome = result ? result->outcome : CombatOutcome::Tie;
    call.Push(player.Uid, "CombatManager", "CombatRemoved", engine::WriteRecord(event));
  }
}

}  // namespace standins
