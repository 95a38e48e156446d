#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/AvERows.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/WorldMapRows.h"
#include "standins/backend/battle/BattleSetup.h"
#include "standins/backend/Call.h"

namespace standins {

// Battles that players join. Each participant has the battle's record in "account.combats". The results are kept for an
// hour.

// Returns a new battle with an id of its own, as described in text/standins/battle.json. `BeginBattle` starts it.
CombatInstanceData NewBattle(Call& call);
// Returns the map that the seed selects for a battle between players.
const std::string& SelectDuelMap(std::string_view seed);
// Fills in a participant: a player's commander, by default the first one, with one of their decks.
void SetUpParticipant(Call& call, CombatInstanceData::Player& participant, const engine::Json& player,
                      std::string_view commanderId = {}, std::string_view deck = "0");
// Does the same, but leaves out the player's buffs.
void SetUpParticipant(CombatInstanceData::Player& participant, const engine::Json& player,
                      std::string_view commanderId = {}, std::string_view deck = "0");
// Fills in the army of a camp, or of an island in the mist.
void SetUpParticipant(CombatInstanceData::Player& participant, const WorldNPCConfig& camp);
void SetUpParticipant(CombatInstanceData::Player& participant, const AvENPCConfig& island);
std::string ValidDeckNumber(std::string_view number);  // checks a deck number from a client; "0" if it is invalid
// Gives each of a commander's towers the health of the commander. Only needed on the islands and, for players, on the
// map: in other battles everybody has full health.
void SetTowerHealth(Table<float>& towers, float health);
// Gives a participant's towers the current health of the player's commander.
void SetTowerHealth(Call& call, CombatInstanceData::Player& participant);
// Has the second player defend their base, with a gate of that level.
void SetUpBaseDefense(CombatInstanceData& battle, int gateLevel);
// Makes the backend run the battle instead of one client.
void RunOnBackend(const Call& call, CombatInstanceData& battle);

void BeginBattle(Call& call, CombatInstanceData battle);  // starts it, and notifies its players
// Call this when the player signs in. For battles that run on the player's own client, the backend then waits longer
// for the results.
void RecordLoginDuringBattles(Call& call);
engine::Json FindBattle(const Call& call, std::string_view battleId);  // its record; null once it is over
// Returns the player's token for that battle, which their client sends with each command in it.
std::string FindOrCreateToken(Call& call, std::string_view battleId, std::int64_t uid);
bool IsValidToken(Call& call, std::string_view battleId, std::int64_t uid, std::string_view token);
void SaveReplay(Call& call, std::string_view battleId, const engine::Json& replay);
// Records that the backend runs the battle from now on. Returns whether it already ran the battle before a restart.
bool MarkAsRunOnBackend(Call& call, std::string_view battleId);
bool HasReplay(const Call& call, std::string_view battleId);
// Ends a battle: gives the players what they have won, updates their armies, and notifies them. Players without an
// entry in `results` have lost.
void EndBattle(Call& call, std::string_view battleId, const BattleResults& results);

// Starts a battle for the player of the call, like "/_s/battle". README.md lists the `options`.
engine::Json StartBattleWithOptions(Call& call, const engine::Json& options);

}  // namespace standins
