#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/AvERows.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/WorldMapRows.h"
#include "standins/backend/battle/BattleSetup.h"
#include "standins/backend/Call.h"

namespace standins {

// Battles that players join. Who has a part in one finds its record in his "account.combats"; what came of it is known
// for an hour.

// A new one, as text/standins/battle.json has it, with an id of its own. It is there once it begins.
CombatInstanceData NewBattle(Call& call);
// The field of a battle between players: another one for each seed. It needs the rules in use.
const std::string& FieldOfDuel(std::string_view seed);
// Puts a player's commander in a place of it, or his first one, with one of his decks; or the army of a camp, or of an
// island in the mist.
void TakePlace(Call& call, CombatInstanceData::Player& place, const engine::Json& player,
               std::string_view commanderId = {}, std::string_view deck = "0");
void TakePlace(CombatInstanceData::Player& place, const engine::Json& player, std::string_view commanderId = {},
               std::string_view deck = "0");  // without what he and his commander have learned
void TakePlace(CombatInstanceData::Player& place, const WorldNPCConfig& camp);
void TakePlace(CombatInstanceData::Player& place, const AvENPCConfig& island);
std::string DeckNamed(std::string_view number);  // as others hear it; the first where that is no number
// The towers of a wounded commander are no better off than he is: on the islands, and on the map, where the player's
// commander brings his wounds along. Other battles are fought in good health.
void HurtTowers(Table<float>& towers, float health);
void BringWounds(Call& call, CombatInstanceData::Player& place);
// The second player fights from his base, behind a gate of that level.
void DefendBase(CombatInstanceData& battle, int gateLevel);
void RunHere(const Call& call, CombatInstanceData& battle);  // for several to join; else a player's client fights it alone

void BeginBattle(Call& call, CombatInstanceData battle);                        // its players hear of it
engine::Json FindBattle(const Call& call, std::string_view battleId);           // its record; null once it is over
std::string TokenFor(Call& call, std::string_view battleId, std::int64_t uid);  // with which he speaks in it
bool IsToken(Call& call, std::string_view battleId, std::int64_t uid, std::string_view token);
void KeepReplay(Call& call, std::string_view battleId, const engine::Json& replay);  // for who wants to see it again
bool IsRecorded(const Call& call, std::string_view battleId);                        // whether he can
// Its players hear of it, and their armies leave. Of whom `results` tells nothing, he has lost.
void EndBattle(Call& call, std::string_view battleId, const BattleResults& results);

// What "/_s/battle" does for the player of the call; README.md tells what `wishes` may say.
engine::Json StartBattle(Call& call, const engine::Json& wishes);

}  // namespace standins
