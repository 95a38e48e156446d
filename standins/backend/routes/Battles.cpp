#include "standins/backend/routes/Battles.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "client/core/data/Crypto.h"
#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/JSON.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/kernel/HashUtils.h"
#include "client/rules/army/BattleBuffs.h"
#include "client/rules/army/CommanderRules.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/Factions.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Guid.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/battle/BattleRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/DebugBattles.h"
#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/Facts.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Frays.h"
#include "standins/backend/routes/FriendlyBattles.h"
#include "standins/backend/routes/InstanceFights.h"
#include "standins/backend/routes/Logs.h"
#include "standins/backend/routes/Sieges.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using Player = CombatInstanceData::Player;

constexpr double kLateResultsSeconds = 60;     // wait for results that clients send late
constexpr double kMaxPauseSeconds = 600;       // wait for clients on the islands, and after the computer slept
constexpr double kMaxAbsenceSeconds = 86'400;  // wait for clients that are offline or closed
constexpr double kShortAbsenceSeconds = 3600;  // the same while anybody plays, who may want to attack the same camp
constexpr int kMaxReturns = 3;                 // how many times players can return to a battle after a longer absence
constexpr double kKeepSeconds = 3600;          // how long a battle's data is kept after its end
constexpr double kKeepReplaySeconds = 3 * 86'400;  // how long it is kept if there is a replay
constexpr std::size_t kUnitCount = 8;              // units in an army

std::string BattlePart(std::string_view battleId) { return fmt::format("battle-{}", battleId); }

const CombatStateConfig* PhaseConfigOf(const Json& battle) {
  return WorldRulesFacade::Instance().worldRules->CombatStateConfig.Find(battle["CombatStateConfigId"].Text());
}

std::string LayoutOf(std::string_view commanderId) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  return config ? std::string(config->combatLayout) : "";
}

std::int32_t PowerOf(const CombatInstanceData& battle, const Player& player) {
  const std::int32_t* power = battle.WorldData ? battle.WorldData->armyPowers.Find(player.ArmyId) : nullptr;
  return power ? *power : 0;
}

bool IsParticipant(const Json& battle, std::int64_t uid) {
  return std::ranges::any_of(battle["Players"].Items(), [&](const Json& player) { return player["Uid"] == uid; });
}

// Whether the player has entered the battle. The backend cannot see what happens in a battle on the player's own
// client, so it counts as entered if the player was signed in at any time while it lasted.
bool HasEntered(Call& call, const Json& battle, std::int64_t uid) {
  const std::string name = BattlePart(battle["BattleKnobId"].Text());
  return call.state.Has(name) && call.state[name]["tokens"].Has(KeyOf(uid));
}

bool IsRunOnClient(const Json& battle) { return battle["SimState"].Integer() == 0; }

// Whether the battle runs on a player's own client, and anybody has entered it.
bool HasStartedOnClient(Call& call, const Json& battle) {
  return IsRunOnClient(battle) && call.state.Has(BattlePart(battle["BattleKnobId"].Text()));
}

bool IsOnMistIsland(const Json& battle) { return battle["CombatType"].Integer() == static_cast<int>(CombatType::AvE); }

// Whether the battle runs on the client of a player who has entered it and is connected.
bool IsFighterConnected(Call& call, const Json& battle) {
  return IsRunOnClient(battle) && std::ranges::any_of(battle["Players"].Items(), [&](const Json& player) {
           const std::int64_t uid = player["Uid"].Integer();
           return HasEntered(call, battle, uid) && call.backend.IsConnected(uid);
         });
}

// Returns by how many seconds the results of a battle on a player's own client may be late. The backend does not hear
// when players begin to fight, nor when they pause because their window is hidden, and an offline client keeps the
// results until it reconnects. The limit is shorter while anybody plays, and shortest on the islands, where others wait
// for the results.
double MaxOverdueSeconds(Call& call, const Json& battle) {
  if (IsOnMistIsland(battle)) return IsFighterConnected(call, battle) ? kMaxPauseSeconds : kLateResultsSeconds;
  return call.backend.IsConnected(Call::kEverybody) ? kShortAbsenceSeconds : kMaxAbsenceSeconds;
}

// Returns the seconds left for a battle on a player's own client; negative if time is up, or if nobody has entered the
// battle. Players who sign in again fight from the beginning, so while they are connected, the time counts from their
// login. Otherwise it counts from the battle's start, so that even a battle that crashes the game ends some day.
double SecondsLeftOnClient(Call& call, const Json& battle) {
  if (!HasStartedOnClient(call, battle)) return -1;
  const CombatStateConfig* phases = PhaseConfigOf(battle);
  const std::int64_t signedInAt =
      IsFighterConnected(call, battle) ? call.state[BattlePart(battle["BattleKnobId"].Text())]["came"].Integer() : 0;
  const double elapsed =
      static_cast<double>(call.NowMS() - std::max(battle["StartTimestamp"].Integer(), signedInAt)) / 1000;
  return (phases ? phases->TotalDurationSeconds() : 0) + MaxOverdueSeconds(call, battle) - elapsed;
}

// Whether troops could already be deployed. Before, a player can give up, but nobody can win.
bool CanBeWonByNow(Call& call, const Json& battle) {
  const CombatStateConfig* phases = PhaseConfigOf(battle);
  return !phases || call.NowMS() - battle["StartTimestamp"].Integer() >= phases->PreviewSeconds * 1000LL;
}

// Ends a battle whose results never came: the computer plays it.
void EndOverdueBattle(Call& call) {
  const std::string id(call.data["battle"].Text());
  const Json record = FindBattle(call, id);
  if (record.IsNull()) return;
  // If this call is late, the computer slept, or the backend was not running. A connected client slept, too, and
  // continues the battle only now. An absent player gets time to sign in, even if others sign in first, which shortens
  // the limit.
  const double left = SecondsLeftOnClient(call, record);
  if (call.IsLate() && (IsFighterConnected(call, record) || (left > 0 && !IsOnMistIsland(record)))) {
    call.LaterFromNow(kMaxPauseSeconds, EndOverdueBattle, call.data);
    return;
  }
  // A battle on the backend stood still, too. It catches up with the clock within seconds, and then ends by itself.
  if (call.IsLate() && call.Get<BattleRooms>().HasRunningRoom(id)) {
    call.LaterFromNow(kLateResultsSeconds, EndOverdueBattle, call.data);
    return;
  }
  if (left > 0) {
    call.Later(std::min(left, kLateResultsSeconds), EndOverdueBattle, call.data);
    return;
  }
  // Time has passed while the game was closed, so the player gets a chance to sign in. The number of chances is
  // limited, because the battle may crash the game at each start.
  const std::int64_t returns = call.data["returns"].Integer();
  if (call.IsLate() && returns < kMaxReturns && HasStartedOnClient(call, record) && !IsOnMistIsland(record)) {
    call.LaterFromNow(kMaxPauseSeconds, EndOverdueBattle, Json::Table({{"battle", id}, {"returns", returns + 1}}));
    return;
  }
  EndBattle(call, id, call.Get<BattleRooms>().MakeSetup(call, record).SimulateToEnd());
}

void RemoveBattleData(Call& call) { call.state[BattlePart(call.data["battle"].Text())] = {}; }

bool IsAgainstPlayer(const CombatInstanceData& battle, const Player& player) {
  const Player* opponent = battle.GetOpponent(player.Uid);
  return opponent && CombatInstanceData::IsPlayer(opponent->Uid);
}

// Limits how much health a commander loses in a battle that was not lost.
void LimitHealthLoss(const Json& owner, const CombatInstanceData& battle, const Player& player,
                     CombatParticipantResultData& result) {
  ArmyCombatResultData& army = result.armyResult;
  army.healthBackHealth = army.commanderHealth;
  const auto& healing = BalanceDataFacade::Instance().Section(&BalanceData::commanderHealing);
  const auto tags =
      WorldShared::CombatUtils::GetCombatActionTags(result.outcome, !IsAgainstPlayer(battle, player),
                                                    /*isRally=*/false, nullptr, /*isReinforcement=*/false);
  const auto* rule = healing.CombatHealthBackEnabled ? healing.GetMatchingHealthBackData(tags) : nullptr;
  for (const Json& commander : owner["account"]["commanders"].Items()) {
    if (commander["commanderId"].Text() != player.CommanderId) continue;
    const auto before = static_cast<float>(commander["health"].Number(1));
    // Nobody is hurt in friendly battles, in battles of a lobby, at their own base, and on the island of the tutorial.
    const bool isSafe = battle.CombatType == CombatType::FBPvP || IsLobbyBattle(battle) || !player.BaseLayout.empty() ||
                        World::IsOnIsland(owner);
    // Nobody heals in a battle.
    army.commanderHealth = isSafe ? before : std::clamp(army.commanderHealth, 0.0f, before);
    army.healthBackHealth = army.commanderHealth;
    if (!rule || before - rule->HealthRefund <= army.commanderHealth) return;
    army.healthBackId = rule->Id;
    army.healthBackHealth = before - rule->HealthRefund;
  }
}

// Returns the entry for the player's log. It has the battle's id only if there is a replay.
Json BattleLogEntry(const CombatInstanceData& battle, const Player& player, const CombatParticipantResultData& result,
                    const BattleResults& results, const Spoils& spoils, bool isRecorded) {
  enum Winner { kAttacker = 1, kDefender, kNobody };
  const Player* attacker = battle.GetPlayerByUid(battle.AttackerUid);
  const bool isAttacker = attacker && attacker->Side == player.Side;
  const bool isWinner = result.outcome == CombatOutcome::Victory;
  const Player* opponent = battle.GetOpponent(player.Uid);
  const bool isAgainstPlayer = IsAgainstPlayer(battle, player);
  // The health right after the battle, even if the commander then gets all of it back.
  const CombatParticipantResultData* ownResult = engine::FindByKey(results, player.Uid);
  const float healthLeft = ownResult ? ownResult->armyResult.commanderHealth : 0;
  const float health = std::min(result.armyResult.commanderHealth, healthLeft);
  const std::string kind = player.ActionTags.empty() ? "" : player.ActionTags.back();  // only sieges have any
  const bool isAgainstRaiders = !isAgainstPlayer && battle.CombatType != CombatType::FBPvP && !IsLobbyBattle(battle);
  Json combat = Json::Table({{"battleId", isRecorded ? battle.BattleKnobId : ""},
                             {"myCommander", player.CommanderId},
                             {"myCommanderLevel", player.CommanderLevel},
                             {"myCommanderHealth", health},
                             {"myCommanderHBHealth", result.armyResult.healthBackHealth},
                             {"healthBackId", result.armyResult.healthBackId.value_or("")},
                             {"healthLost", 1 - health},
                             {"myArmyPower", PowerOf(battle, player)},
                             {"isAttacker", isAttacker},
                             {"tags", LogTags(isAgainstRaiders, kind, isAttacker)},
                             {"result", result.outcome == CombatOutcome::Tie ? kNobody
                                        : isAttacker == isWinner             ? kAttacker
                                                                             : kDefender}});
  if (opponent) {
    combat.Set("theirUid", isAgainstPlayer ? opponent->Uid : 0);
    combat.Set("theirDisplayName", opponent->Name);
    combat.Set("theirCommander", opponent->CommanderId);
    combat.Set("theirLevel", opponent->CommanderLevel);
    const CombatParticipantResultData* opponentResult = engine::FindByKey(results, opponent->Uid);
    combat.Set("theirCommanderHealth", opponentResult ? opponentResult->armyResult.commanderHealth : 0);
    combat.Set("enemyArmyPower", PowerOf(battle, *opponent));
  }
  const bool isOnMap = battle.WorldData && battle.CombatType != CombatType::FBPvP;
  return Json::Table({{"type", "combat"},
                      {"hexPos", isOnMap ? engine::WriteRecord(battle.WorldData->pos) : Json()},
                      {"rewards", engine::WriteRecord(spoils.rewards)},
                      {"lost", engine::WriteRecord(spoils.loot)},
                      {"combatData", combat}});
}

// Returns what the player has achieved. Towers only count if the battle was long enough to bring one down.
BattleScore FinalScore(Call& call, const Json& record, const Player* opponent, const BattleResults& results,
                       bool isWon) {
  const CombatParticipantResultData* opponentResult = opponent ? engine::FindByKey(results, opponent->Uid) : nullptr;
  if (!opponentResult || !CanBeWonByNow(call, record)) return {isWon};
  const ArmyCombatResultData& losses = opponentResult->armyResult;
  // A gate's towers can be ruins from an earlier battle, which count as lost, but not as killed.
  return {isWon, losses.gateTowersKilled, losses.defenseTowersLost, losses.mainBuildingsLost};
}

void NotifyOfOutcome(Call& call, const CombatInstanceData& battle, const Player& player,
                     const CombatParticipantResultData& result, const Spoils& spoils) {
  CombatOutcomeEvent event;
  event.battleKnobId = battle.BattleKnobId;
  if (IsAgainstPlayer(battle, player)) event.opponentName = battle.GetOpponent(player.Uid)->Name;
  std::vector<RedeemerObject> won = spoils.rewards;  // includes what the army still carries home
  won.insert(won.end(), spoils.loot.begin(), spoils.loot.end());
  event.rewardsData = {player.Uid, battle.BattleKnobId, spoils.eid, RedeemerObject::Flatten(won)};
  event.commanderId = player.CommanderId;
  event.commanderHealth = result.armyResult.commanderHealth;
  event.healthBackId = result.armyResult.healthBackId.value_or("");
  event.healthBackHealth = result.armyResult.healthBackHealth;
  event.outcome = result.outcome;
  call.Push(player.Uid, "CombatManager", "CombatRemoved", engine::WriteRecord(event));
}

// ---- Requests

void SendBattles(Call& call) { call.result = call.player["account"]["combats"]; }

void SendBattle(Call& call) {
  call.result = FindBattle(call, call.data["battleKnobId"].Text());
  const bool isPrivate = IsRunOnClient(call.result) && !IsParticipant(call.result, call.Uid());
  if (isPrivate || (IsDebugBattle(call.result) && Dot::Long("dbg", call.data) == 0)) call.result = {};
  if (call.result.IsNull()) call.result = Json::Table({{"message", "combat_not_found"}});
}

// Takes the results of a battle that ran on the player's own client.
void AcceptResults(Call& call) {
  const std::string id(call.data["battleKnobId"].Text());
  const Json battle = FindBattle(call, id);
  const std::int64_t uid = call.Uid();
  if (call.data["results"].Size() == 0) return call.Refuse();
  if (!IsParticipant(battle, uid) || !IsRunOnClient(battle)) return;
  auto results = engine::ReadRecord<BattleResults>(call.data["results"], "the results of a battle");
  std::erase_if(results, [&](const auto& result) { return !IsParticipant(battle, result.first); });
  const CombatParticipantResultData* ownResult = engine::FindByKey(results, uid);
  const bool isLost = !ownResult || ownResult->outcome == CombatOutcome::Defeat;
  if (!isLost && !CanBeWonByNow(call, battle)) return call.Refuse();
  EndBattle(call, id, results);
}

// Sends the player's token for a battle, even if it has just ended: a latecomer's client then finds the results.
void SendToken(Call& call) {
  const Json query = Hux::JSON::Parse(call.data["query"].Text());
  const std::string id(query["uuidCombatConverterId"].Text());
  const std::string name = BattlePart(id);
  const bool hasEnded = call.state.Has(name) && call.state[name].Has("results");
  if (!hasEnded && FindBattle(call, id).IsNull()) return call.Refuse();
  Json answer = query.DeepCopy();
  answer.Set("combatToken", FindOrCreateToken(call, id, call.Uid()));
  call.result.Set("prepInfo", answer.ToText());
}

void SendResults(Call& call) {
  const std::string name = BattlePart(call.data["battleKnobId"].Text());
  if (call.state.Has(name)) call.result = call.state[name]["results"];
  if (call.result.IsNull()) call.result = Json::Table();
}

void SendReplay(Call& call) {
  const std::string_view id = call.data["battleKnobId"].Text();
  if (HasReplay(call, id)) {
    call.result = call.state[BattlePart(id)]["replay"];
  } else {
    call.Refuse();
  }
}

// Returns the phase that a battle must be in by now, and the time left in it.
Json CurrentPhaseOf(const Call& call, const Json& battle) {
  using namespace SimBridge;
  const CombatStateConfig* config = PhaseConfigOf(battle);
  const CombatStateConfig phases = config ? *config : CombatStateConfig();
  const std::int64_t start = battle["StartTimestamp"].Integer();
  double secondsLeft = static_cast<double>(start - call.NowMS()) / 1000;
  std::int32_t phase = kCP_Preview;
  for (const std::int32_t seconds :
       {phases.PreviewSeconds, phases.Combat1Seconds, phases.Combat2Seconds, phases.OvertimeSeconds}) {
    secondsLeft += seconds;
    if (secondsLeft > 0) break;
    ++phase;
  }
  return Json::Table(
      {{"utcMayhemBegunMillis", start}, {"timeRemainingSecs", std::max(secondsLeft, 0.0)}, {"combatPhase", phase}});
}

// Returns the commander's health at the start of the battle, or now if that is less.
float CommanderHealthOf(Call& call, const Json& player, const CombatParticipantResultData* now) {
  const World::Entity army = World::Of(call).FindEntity(player["ArmyId"].Text());
  const float before = army ? WorldShared::EntityUtils::GetHealth(World::Of(call).Context(), *army) : 1;
  return now ? std::min(before, now->armyResult.commanderHealth) : before;
}

Json ScorecardOf(Call& call, const Json& battle) {
  constexpr int kVersion = 2, kRunning = 2;
  const BattleResults standing = call.Get<BattleRooms>().CurrentResultsOf(std::string(battle["BattleKnobId"].Text()));
  Json fighters = Json::List();
  for (const Json& player : battle["Players"].Items()) {
    const std::int64_t uid = player["Uid"].Integer();
    if (uid == CombatInstanceData::UID_NEUTRAL) continue;
    const CombatParticipantResultData* now = engine::FindByKey(standing, uid);
    fighters.Append(Json::Table({{"uidPlayer", std::to_string(uid)},
                                 {"isPlayerHuman", uid > CombatInstanceData::UID_NPC},
                                 {"commanderHealth", CommanderHealthOf(call, player, now)},
                                 {"numStars", now ? now->stars : 0}}));
  }
  return Json::Table(
      {{"identityInfo", Json::Table({{"cidContinent", battle["cid"]}, {"uuidBattleKnobId", battle["BattleKnobId"]}})},
       {"headerInfo", Json::Table({{"verScorecard", kVersion},
                                   {"statusScorecard", kRunning},
                                   {"utcScorecardUpdatedMillis", call.NowMS()},
                                   {"idxSequence", 0}})},
       {"combatOverview", CurrentPhaseOf(call, battle)},
       {"combatantStatus", fighters}});
}

void SendScores(Call& call) {
  constexpr std::size_t kMaxAtOnce = 100;
  Json ids = Json::List();
  Json scores = Json::List();
  const Json battleIds = Hux::JSON::Parse(call.data["inquiry"].Text())["listUuidBattleKnobIds"];
  for (const Json& id : battleIds.Items() | std::views::take(kMaxAtOnce)) {
    const Json battle = FindBattle(call, id.Text());
    if (battle.IsNull()) continue;
    ids.Append(id);
    scores.Append(ScorecardOf(call, battle).ToText());
  }
  const Json reply =
      Json::Table({{"verLiveScoreApi", 1}, {"listUuidBattleKnobIds", ids}, {"listLiveScoreJson", scores}});
  call.result.Set("payload", reply.ToText());
}

// Invites all players who are online to watch the battle.
void InviteEverybodyToWatch(Call& call, const Json& battle) {
  Json players = Json::List();
  for (std::size_t side = 0; side < 2; ++side) {
    const Json& player = battle["Players"][side];
    const Json alliance = AllianceOf(call, player["Uid"].Integer());
    players.Append(Json::Table({{"uid", player["Uid"]}, {"name", player["Name"]}, {"aTag", alliance["tag"]}}));
  }
  call.Notify(Call::kEverybody, "qtv",
              Json::Table({{"subType", WorldShared::CombatUtils::SOCIAL_FEATURED_BATTLE},
                           {"battleKnobId", battle["BattleKnobId"]},
                           {"players", players}}));
}

void StartBattleByScript(Call& call) {
  if (call.player.IsNull()) return call.Refuse("unknown player: \"uid\" is missing or wrong");
  call.result = StartBattleWithOptions(call, call.data);
  if (call.data.Has("featured")) InviteEverybodyToWatch(call, call.result);
}

const Routes routes({{"GET /combat/fetch", SendBattles},
                     {"GET /combat/fetchCombat", SendBattle},
                     {"GET /combat/fetchReplay", SendReplay},
                     {"POST /combat/end", AcceptResults},
                     {"POST /combat/combatPrepare", SendToken},
                     {"POST /combat/fetchLiveScore", SendScores},
                     {"GET /world/fetchCombatResults/*", SendResults},
                     {"EVENT battle-times-out", EndOverdueBattle},
                     {"EVENT battle-is-forgotten", RemoveBattleData},
                     {"SCRIPT battle", StartBattleByScript}});

}  // namespace

CombatInstanceData NewBattle(Call& call) {
  constexpr std::string_view kText = "text/standins/battle.json";
  auto battle =
      engine::ReadRecordText<CombatInstanceData>(engine::AsText(call.package.Read(std::string(kText))), kText);
  battle.BattleKnobId = battle.WorldData->battleKnobId = engine::Guid::New().ToString();
  battle.StartTimestamp = call.NowMS();
  return battle;
}

const std::string& SelectDuelMap(std::string_view seed) {
  const Biomes::Info& biomes = BalanceDataFacade::Instance().Section(&BalanceData::biomes);
  return biomes.GetMap("Duel", static_cast<int>(WylCommon::HashUtils::sGenHash(seed).Value()));
}

void SetTowerHealth(Table<float>& towers, float health) {
  if (health >= 1) return;
  for (const char* tower : {"100", "101", "102"}) towers[tower] = health;  // their ids in commander_layouts.json
}

// Returns the buffs for a player's troops: the player's own buffs, and the buffs from the commander's talents. The
// player sees the same buffs when choosing troops.
static std::string TroopBuffsOf(Call& call, const Json& player, std::string_view commanderId) {
  const ActingFor owner(call, player);
  const Facts facts(call);
  BattleBuffs::Levels levels = BattleBuffs::OfPlayer(facts, static_cast<std::int32_t>(call.Now()));
  const auto commander = engine::ReadRecord<CommanderData>(FindCommander(call, commanderId));
  if (const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId)) {
    for (const auto& talent : config->talents) {
      const std::int32_t rank = CommanderRules::GetTalentRank(commander, talent.talentId);
      const CommanderTalentConfig* row = BattleBuffs::FindTalent(talent.talentId, rank);
      if (row) BattleBuffs::AddTalent(facts.BuffCatalog(), *row, {"combatBuff"}, levels);
    }
  }
  return BattleBuffs::Write(levels);
}

void SetUpParticipant(Player& participant, const Json& player, std::string_view commanderId, std::string_view deck) {
  const Json& account = player["account"];
  participant.Uid = Uid(player);
  participant.Name = player["user"]["name"].Text();
  for (const Json& commander : account["commanders"].Items()) {
    if (!commanderId.empty() && commander["commanderId"].Text() != commanderId) continue;
    participant.CommanderId = commander["commanderId"].Text();
    participant.CommanderLevel = static_cast<int>(commander["level"].Integer(1));
    participant.Loadout.clear();
    const auto index = engine::TextToInteger<std::size_t>(deck).value_or(0);
    for (const Json& unit : commander["decks"][index].Items()) {
      const std::int64_t level = account["playerData"]["ud"][unit.Text()]["upgradeLevel"].Integer(1);
      participant.Loadout += fmt::format("{}{}|{}", participant.Loadout.empty() ? "" : ",", unit.Text(), level);
    }
    break;
  }
  participant.Layout = LayoutOf(participant.CommanderId);
}

void SetUpParticipant(Call& call, Player& participant, const Json& player, std::string_view commanderId,
                      std::string_view deck) {
  SetUpParticipant(participant, player, commanderId, deck);
  participant.Buffs = TroopBuffsOf(call, player, participant.CommanderId);
}

std::string ValidDeckNumber(std::string_view number) {
  return std::to_string(engine::TextToInteger<std::size_t>(number).value_or(0));
}

void SetTowerHealth(Call& call, Player& participant) {
  const ActingFor owner(call, call.players.Find(participant.Uid));
  SetTowerHealth(participant.BuildingHealth,
                 static_cast<float>(FindCommander(call, participant.CommanderId)["health"].Number(1)));
}

void SetUpParticipant(Player& participant, const WorldNPCConfig& camp) {
  participant.Name = participant.CommanderId = camp.commanderId;
  participant.CommanderLevel = camp.commanderLv;
  participant.Layout = LayoutOf(camp.commanderId);
  if (camp.loadouts.empty()) return;
  participant.Loadout.clear();
  for (std::size_t i = 0; i < kUnitCount; ++i) {
    const TroopLoadout& unit = camp.loadouts[i % camp.loadouts.size()];
    participant.Loadout += fmt::format("{}{}|{}", i == 0 ? "" : ",", unit.troop, unit.level);
  }
}

void SetUpParticipant(Player& participant, const AvENPCConfig& island) {
  WorldNPCConfig camp;
  camp.commanderId = island.commanderId;
  camp.commanderLv = island.commanderLv;
  camp.loadouts = island.loadouts;
  SetUpParticipant(participant, camp);
  if (!island.layout.empty()) participant.Layout = island.layout;
}

// Returns who fights, as shown on the map. A camp is not an entity, and so has no `eid`.
static std::vector<WorldCombatParticipantData> ParticipantsOf(Call& call, const CombatInstanceData& battle) {
  std::vector<WorldCombatParticipantData> participants;
  for (const Player& player : battle.Players) {
    if (player.Uid == CombatInstanceData::UID_NEUTRAL) continue;
    WorldCombatParticipantData& participant = participants.emplace_back();
    participant.uid = player.Uid;
    participant.armyId = player.ArmyId;
    if (World::Of(call).FindEntity(player.ArmyId)) participant.eid = player.ArmyId;
    participant.commanderId = player.CommanderId;
    participant.commanderLevel = player.CommanderLevel;
    participant.gateLevel = player.GateLevel;
    participant.name = player.Name;
    participant.allianceName = player.AllianceName;
    participant.allianceBadge = player.AllianceBadge;
  }
  return participants;
}

static void SetAllianceNames(Call& call, std::vector<Player>& players) {
  for (Player& player : players) {
    const Json alliance = call.players.Find(player.Uid).IsNull() ? Json() : AllianceOf(call, player.Uid);
    if (alliance.IsNull()) continue;
    player.AllianceName = alliance["tag"].Text();
    player.AllianceBadge = Hux::Dot::Integer("data.badge", alliance);
  }
}

void RecordLoginDuringBattles(Call& call) {
  for (const Json& battle : call.player["account"]["combats"].Items()) {
    if (!IsRunOnClient(battle)) continue;
    const std::string id(battle["BattleKnobId"].Text());
    FindOrCreateToken(call, id, call.Uid());
    // On the islands, repeated logins could otherwise keep the run from ending.
    if (!IsOnMistIsland(battle)) call.state[BattlePart(id)].Set("came", call.NowMS());
  }
}

void BeginBattle(Call& call, CombatInstanceData battle) {
  SetAllianceNames(call, battle.Players);
  const Json record = engine::WriteRecord(battle);
  if (battle.WorldData)
    FindOrAddTable(record, "WorldData").Set("participants", engine::WriteRecord(ParticipantsOf(call, battle)));
  for (const Player& player : battle.Players) {
    const Json account = call.players.Find(player.Uid)["account"];
    if (account.IsNull()) continue;
    FindOrAddList(account, "combats").Append(record.DeepCopy());
    call.Push(player.Uid, "CombatManager", "CombatCreated", Json::Table({{"instanceData", record}}));
    if (IsRunOnClient(record) && call.backend.IsConnected(player.Uid))
      FindOrCreateToken(call, battle.BattleKnobId, player.Uid);
  }
  const CombatStateConfig* phases = PhaseConfigOf(record);
  const double duration = phases ? phases->TotalDurationSeconds() : 0;
  // A battle on a player's own client begins only when the player enters it, so it can take twice as long.
  call.Later((IsRunOnClient(record) ? 2 : 1) * duration + kLateResultsSeconds, EndOverdueBattle,
             Json::Table({{"battle", battle.BattleKnobId}}));
}

Json FindBattle(const Call& call, std::string_view battleId) {
  for (const Json& player : call.players.All()) {
    for (const Json& battle : player["account"]["combats"].Items()) {
      if (battle["BattleKnobId"].Text() == battleId) return battle;
    }
  }
  return FindDebugBattle(call, battleId);
}

std::string FindOrCreateToken(Call& call, std::string_view battleId, std::int64_t uid) {
  Json tokens = FindOrAddTable(call.state[BattlePart(battleId)], "tokens");
  const std::string name = KeyOf(uid);
  if (!tokens.Has(name)) tokens.Set(name, Hux::Encoding::ToBase64Url(Hux::Crypto::RandomBytes(16)));
  return std::string(tokens[name].Text());
}

bool IsValidToken(Call& call, std::string_view battleId, std::int64_t uid, std::string_view token) {
  const std::string name = BattlePart(battleId);
  return !token.empty() && call.state.Has(name) && call.state[name]["tokens"][KeyOf(uid)].Text() == token;
}

void SaveReplay(Call& call, std::string_view battleId, const Json& replay) {
  call.state[BattlePart(battleId)].Set("replay", replay);
  call.state[BattlePart(battleId)].Set("form", Simulation::Battle::kVersion);
}

bool MarkAsRunOnBackend(Call& call, std::string_view battleId) {
  Json record = call.state[BattlePart(battleId)];
  const bool wasMarked = record.Has("isOpen");
  record.Set("isOpen", /*value=*/true);
  return wasMarked;
}

bool HasReplay(const Call& call, std::string_view battleId) {
  const std::string name = BattlePart(battleId);
  if (!call.state.Has(name) || !call.state[name].Has("replay")) return false;
  // Another version of the simulation would play it differently.
  return call.state[name]["form"].Integer() == Simulation::Battle::kVersion;
}

void EndBattle(Call& call, std::string_view battleId, const BattleResults& results) {
  const Json record = FindBattle(call, battleId);
  if (record.IsNull()) return;
  const auto battle = engine::ReadRecord<CombatInstanceData>(record);
  if (IsDebugBattle(record)) {
    call.state[BattlePart(battle.BattleKnobId)] = {};
    return EndDebugBattle(call, battle, results);
  }
  CombatParticipantResultData lost;
  lost.outcome = CombatOutcome::Defeat;
  const std::string name = BattlePart(battle.BattleKnobId);
  const bool isRecorded = HasReplay(call, battle.BattleKnobId);
  const bool isSiegeBattle = battle.WorldData && !battle.WorldData->matchmakerEntity.empty();
  BattleResults finalResults;
  for (const Player& player : battle.Players) {
    Json battles = call.players.Find(player.Uid)["account"]["combats"];
    for (std::size_t i = battles.Size(); i-- > 0;) {
      if (battles[i]["BattleKnobId"].Text() == battle.BattleKnobId) battles.Remove(i);
    }
    if (battles.IsNull()) continue;
    const CombatParticipantResultData* found = engine::FindByKey(results, player.Uid);
    CombatParticipantResultData result = found ? *found : lost;
    if (battle.CombatType == CombatType::AvE) {  // health and log are kept with the island
      const CombatParticipantResultData* other = engine::FindByKey(results, CombatInstanceData::UID_NPC);
      result.armyResult.healthBackHealth = result.armyResult.commanderHealth;
      if (result.outcome == CombatOutcome::Victory) CountForEventsAndGoals(call, player.Uid, "fight");
      NotifyOfOutcome(call, battle, player, result, EndIslandFight(call, {battle, result, other}));
      continue;
    }
    LimitHealthLoss(call.players.Find(player.Uid), battle, player, result);
    const bool isWon = result.outcome == CombatOutcome::Victory;
    const double health = result.armyResult.healthBackHealth;
    const BattleScore score = FinalScore(call, record, battle.GetOpponent(player.Uid), results, isWon);
    const Spoils spoils = isSiegeBattle ? RewardRound(call, battle, player, score)
                          : IsLobbyBattle(battle)
                              ? RewardScuffle(call, player, isWon && HasEntered(call, record, player.Uid))
                              : EndFight(call, player.Uid, battle.BattleKnobId, score, health);
    finalResults[player.Uid] = result;
    // On the tutorial's island, a lost battle costs nothing. So it is not logged if the player was away, or if the
    // tutorial has called it off to begin again.
    const bool isMissed = !isWon && World::IsOnIsland(call.players.Find(player.Uid)) &&
                          (results.empty() || !HasEntered(call, record, player.Uid));
    if (!isMissed) AddToLog(call, player.Uid, BattleLogEntry(battle, player, result, results, spoils, isRecorded));
    NotifyOfOutcome(call, battle, player, result, spoils);
  }
  call.state[name].Set("results", Json::Table({{"type", "WorldShared.FetchCombatResultsResponse"},
                                               {"battleKnobId", battle.BattleKnobId},
                                               {"combatParticipantResultData", engine::WriteRecord(results)}}));
  call.Later(isRecorded ? kKeepReplaySeconds : kKeepSeconds, RemoveBattleData,
             Json::Table({{"battle", battle.BattleKnobId}}));
  if (isSiegeBattle) EndRound(call, battle, finalResults);
  if (battle.CombatType == CombatType::FBPvP) EndFriendlyBattle(call, battle);
  if (IsLobbyBattle(battle)) EndScuffle(call, battle);
}

void SetUpBaseDefense(CombatInstanceData& battle, int gateLevel) {
  Player& defender = battle.Players[1];
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(defender.CommanderId);
  const bool isKovant = commander && engine::ContainsText(commander->faction, Factions::Kovant);
  defender.BaseLayout = isKovant ? "Kovant_Base_0" : "Tehlani_Base_0";
  defender.GateLevel = gateLevel;
  battle.WorldData->towerLevels[defender.ArmyId] = {gateLevel, defender.CommanderLevel, defender.CommanderLevel};
  battle.MapName = isKovant ? "GroundBase_kovant" : "GroundBase_tl";
}

void RunOnBackend(const Call& call, CombatInstanceData& battle) {
  battle.SimState = CombatInstanceData::ServerSimState::Established;
  battle.SimId = engine::Guid::New().ToString();
  battle.shardInfo.urlProdderr = fmt::format("ws{}/battle", std::string_view(call.url).substr(4));
  battle.shardInfo.idShard = 1;
  for (Player& player : battle.Players) {  // the computer plays until the players join
    if (player.Uid > CombatInstanceData::UID_NPC) player.Type = static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI);
  }
}

Json StartBattleWithOptions(Call& call, const Json& options) {
  CombatInstanceData battle = NewBattle(call);
  SetUpParticipant(call, battle.Players[0], call.player);
  battle.AttackerUid = battle.Players[0].Uid;
  if (const Json opponent = call.players.Find(options["opponent"].Integer()); !opponent.IsNull()) {
    SetUpParticipant(call, battle.Players[1], opponent);
  }
  if (options.Has("gate")) SetUpBaseDefense(battle, static_cast<int>(options["gate"].Integer()));
  battle.CombatStateConfigId = options["state"].Text(battle.CombatStateConfigId);
  const bool isNetworked = options["kind"].Text() == "network";
  if (isNetworked && !options.Has("gate")) battle.MapName = SelectDuelMap(battle.BattleKnobId);
  battle.MapName = options["map"].Text(battle.MapName);
  if (isNetworked) {
    RunOnBackend(call, battle);
    battle.WorldData->combatType = WorldCombatType::PVP;
  }
  BeginBattle(call, battle);
  return engine::WriteRecord(battle);
}

}  // namespace standins
