// Starts and ends battles of the campaign, which exist only on this device.

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/CombatModeInit.h"
#include "client/combat/session/KeptResults.h"
#include "client/combat/session/SimContextUserData.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Time.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/rules/army/BattleBuffs.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/progression/CampaignEnemy.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/ObjectData.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/commands/CampaignCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/social/AllianceUtils.h"
#include "client/store/OffersManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Guid.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using WorldShared::ArmyPowerUtils;
using WylGameplay::CombatModeInit;
using WylGameplay::GameModeCog;
using BattlePlayer = CombatInstanceData::Player;

namespace {

// Shared by GetArmyPower and GetPlayerDeck, so the enemy's power and the prescribed deck assume
// the same number of slots.
constexpr int kArmySlots = 8;

// Returns a reference, so callers must pass a node that the rules contain. EndCombat uses Find
// instead and copes with a null row.
const CampaignConfig& NodeRow(std::string_view node) { return RulesFacade::Instance().rules->CampaignConfig.At(node); }

struct Troop {
  std::string id;
  std::int32_t level;
};

// Parses a string such as "tl_unit_reedbow|2,tl_unit_mossback|1".
std::vector<Troop> ReadTroops(std::string_view loadout) {
  std::vector<Troop> troops;
  for (std::string_view troop : engine::Split(loadout, ',')) {
    // TakeUntil must come first: it takes the ID off the front of `troop` and leaves the level for
    // the next line. "tl_unit_reedbow|2" gives level 2, and a level that cannot be read becomes 1.
    const std::string id(engine::TakeUntil('|', troop));
    troops.push_back({id, engine::TextToInteger<std::int32_t>(troop).value_or(1)});
  }
  return troops;
}

std::string WriteTroops(const std::vector<Troop>& troops) {
  std::string text;
  // Writes the format that ReadTroops parses. The text is still empty at the first troop, which
  // therefore gets no comma.
  for (const Troop& troop : troops) text += fmt::format("{}{}|{}", text.empty() ? "" : ",", troop.id, troop.level);
  return text;
}

// Returns the army that the node prescribes, with the player's unit levels where they are higher. If it prescribes
// none, returns the player's own deck.
std::vector<Troop> TroopsOf(const CampaignConfig& node, const std::string& commanderId, const std::string& armyId) {
  std::vector<Troop> troops = ReadTroops(node.playerLoadout);
  // Prescribed 2 and own 5 give 5. Buffs are not added here, because MakeLocalPlayer passes them
  // separately in Buffs; the deck view, in contrast, adds them to the level it displays.
  for (Troop& troop : troops) troop.level = std::max(troop.level, LocalUnitUtils::GetUnitLevel(troop.id));
  // The player's deck is looked up just when the node prescribes no troops. Its empty slots are
  // skipped below.
  const auto* deck = troops.empty() ? LocalPlayerUtils::GetDeck(commanderId, armyId) : nullptr;
  if (deck) {
    for (const std::string& unit : *deck) {
      if (!unit.empty()) troops.push_back({unit, LocalUnitUtils::GetUnitLevel(unit)});
    }
  }
  return troops;
}

BattlePlayer MakeLocalPlayer(const CampaignConfig& node, const TargetInfo& target, const std::string& commanderId,
                             const std::string& armyId) {
  const auto commander = LocalPlayerUtils::GetCommanderById(commanderId);
  BattlePlayer me;
  me.Uid = LocalPlayerUtils::uid();
  me.Name = LocalPlayerUtils::Name();
  me.Type = static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN);
  me.Layout = WorldRulesFacade::Instance().GetCommanderConfig(commanderId)->combatLayout;
  me.Loadout = WriteTroops(TroopsOf(node, commanderId, armyId));
  me.Buffs = BattleBuffs::Write(ArmySelectUtils::GetAllRelevantBuffs(commander.get(), target));
  me.CommanderId = commanderId;
  me.CommanderLevel = CommanderUtils::GetCommanderLevel(commander.get());
  if (const auto alliance = AllianceUtils::GetLocalAlliance()) {
    me.AllianceName = alliance->name;
    me.AllianceBadge = AllianceUtils::GetAllianceBadgeId(*alliance);
  }
  me.Team = "Team0";
  return me;
}

BattlePlayer MakeNeutralPlayer() {
  BattlePlayer neutral;
  neutral.Type = static_cast<int>(CombatPlayerType::PLAYER_TYPE_NEUTRAL);
  neutral.Team = "TeamNeutral";
  neutral.Side = 3;
  return neutral;
}

// Returns the key of the preference that counts the player's wins, or losses, at a node.
std::string GetCampaignTrackKey(std::string_view node, bool won) {
  // For example, a loss of player 7 at node "n1" is counted under "n1False7". The player's ID
  // keeps the counts of several players on one device apart, and a changed format would lose the
  // counts stored so far.
  return fmt::format("{}{}{}", node, won ? "True" : "False", LocalPlayerUtils::uid());
}

}  // namespace

// ---- Starting a battle

std::int32_t CampaignManager::GetArmyPower(const CampaignConfig& node) {
  std::vector<std::string> troops;
  std::vector<std::int32_t> levels;
  ArmyPowerUtils::GetTroops(node.loadout, kArmySlots, troops, levels);
  const std::int32_t power = ArmyPowerUtils::CalculateArmyPower(RulesFacade::Instance().rules, troops, levels,
                                                                node.commanderLevel, node.commanderLevel, 0);
  // A multiplier of 0 stands for none, and must not turn the power into 0. Otherwise the result is
  // rounded: 1001 times 1.25 is 1251.25, which gives 1251.
  if (node.armyPowerMultiplier == 0) return power;
  return static_cast<std::int32_t>(std::nearbyint(static_cast<float>(power) * node.armyPowerMultiplier));
}

TargetInfo CampaignManager::CreateTargetInfo(std::string_view nodeId) {
  const CampaignConfig& node = NodeRow(nodeId);
  // Presents the node as an attackable object of the world, so that army selection can treat it as
  // a target. It has no place on the map, hence the invalid position.
  auto target =
      std::make_shared<WorldShared::ObjectData>(WorldShared::ObjectType::Attackable, "", "", node.id, HexPos::Invalid);
  target->commanderId = node.commanderId;
  target->commanderLv = node.commanderLevel;
  target->armyPower = GetArmyPower(node);
  const std::string& faction = LocalPlayerUtils::Faction();
  // Lists what the player can still win, counted from the stars already shown up to all stars.
  target->lootData.emplace().Add(
      faction, CampaignRules::RewardsForStars(node, GetNodeValue(nodeId), CampaignRules::kAllStars, faction));
  TargetInfo info;
  info.type = TargetType::Campaign;
  // The position must be read before the next line moves `target` away and leaves it null.
  info.pos = target->pos;
  info.obj = std::move(target);
  return info;
}

std::vector<std::string> CampaignManager::GetPlayerDeck(std::string_view node) {
  const std::vector<Troop> troops = ReadTroops(NodeRow(node).playerLoadout);
  std::vector<std::string> deck;
  // Repeats the troops until the slots are full: A, B and C become A, B, C, A, B, C, A, B. The
  // test for empty also prevents a remainder by zero.
  for (std::size_t i = 0; !troops.empty() && i < kArmySlots; ++i) deck.push_back(troops[i % troops.size()].id);
  return deck;
}

std::string CampaignManager::GetCombatStateConfig(const CampaignConfig& node) const {
  // Reads the loss counter that ProcessOfferTriggers writes. A count other than 0 selects the
  // node's lost config, if it has one.
  const bool hasLost = engine::preferences::Integer(GetCampaignTrackKey(node.id, /*won=*/false)) != 0;
  if (hasLost && !node.combatStateLostConfig.empty()) return node.combatStateLostConfig;
  return CampaignEnemy::CombatStateConfigId(node);
}

void CampaignManager::StartCombat(const std::string& commanderId, const std::string& armyId,
                                  const std::string& nodeId) {
  const CampaignConfig& node = NodeRow(nodeId);
  auto battle = std::make_shared<CombatInstanceData>();
  battle->CombatType = CombatType::Campaign;
  // Each battle gets a new ID, even at the same node, because EndCombat stores results under such
  // an ID and two battles must not share an entry.
  battle->BattleKnobId = engine::Guid::New().ToString();
  battle->cid = nodeId;
  battle->configSet = "default";
  battle->CombatStateConfigId = GetCombatStateConfig(node);
  battle->StartTimestamp = Hux::Time::NowMS();
  battle->MapName = CampaignEnemy::MapName(node);
  battle->UseEnergy = 1;
  // The order matters: the attacker is taken from the front, and EndCombat reads index 0 as the
  // player and index 1 as the enemy.
  battle->Players = {MakeLocalPlayer(node, CreateTargetInfo(nodeId), commanderId, armyId),
                     CampaignEnemy::MakePlayer(node), MakeNeutralPlayer()};
  battle->AttackerUid = battle->Players.front().Uid;

  // Set before the switch to combat, because EndCombat ignores results while no node is active,
  // and RestartCombat repeats what m_restart holds.
  m_activeCombatNID = nodeId;
  m_restart = {commanderId, armyId, nodeId};
  CombatLost.clear();
  auto init = std::make_shared<CombatModeInit>();
  init->EnteredFrom = WylGameplay::eEnteredFrom::Campaign;
  init->CombatType = SimBridge::SIMCTXT_Combat_SingleAgainstAI;
  init->combatData = std::move(battle);
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_COMBAT, std::move(init));
}

void CampaignManager::RestartCombat() {
  if (auto* battles = Hux::Zentro::Hub::Find<CombatManager>()) battles->UseExistingScene = true;
  // StartCombat takes its arguments by reference and overwrites m_restart, so it gets the strings
  // of a copy.
  const Restart restart = m_restart;
  StartCombat(restart.commander, restart.army, restart.nid);
}

void CampaignManager::EnterMode() {
  if (auto* windows = Hux::WindowManager::Instance()) windows->CloseAll();
  // From here on EndCombat returns at once, so a battle that was left for the map is not counted.
  m_activeCombatNID.clear();
}

// ---- Ending a battle

void CampaignManager::EndCombat(std::string_view battleKnobId, const SimContextUserData& userData, bool won, bool tie) {
  if (m_activeCombatNID.empty()) return;
  // Empties the active node while taking it, so a second call for the same battle stops at the
  // check above and the result counts once.
  const std::string node = std::exchange(m_activeCombatNID, {});
  const CampaignConfig* row = RulesFacade::Instance().rules->CampaignConfig.Find(node);
  const bool tieWins = tie && row && row->tieWins > 0;

  std::int32_t score = 0;
  if (tieWins) {
    score = CampaignRules::kAllStars;
  } else if (won && userData.playerInfos) {  // index 1 has the enemy's losses
    const auto& enemyInfo = userData.playerInfos[1];
    // Destroying the main building gives all stars, otherwise each defensive tower gives one: two
    // towers with the main building still standing give 2. A tie that counts as a win skips this
    // and gives all stars.
    score = enemyInfo.MainBuildingsKilled == 1 ? CampaignRules::kAllStars : enemyInfo.DefensiveTowersKilled;
  }
  const bool isVictory = won || tieWins;
  // Must be read before setLocalState records the new score, because the report to the backend
  // contains both.
  const std::int32_t oldScore = CampaignRules::StarsOf(m_data, node);
  const bool chapterEnd = isVictory && IsChapterComplete(node);
  if (isVictory) {
    setLocalState(node, score);
  } else {
    CombatLost = node;
  }
  if (row) ProcessOfferTriggers(*row, isVictory);

  Zindle::Campaign::EndCombat::CombatData combat;
  const auto fighter = [&](std::size_t index) {
    const auto& players = userData.playerManagerInfos;
    // If the data has no such fighter, the commander fields keep their defaults and the result is
    // still reported.
    return index < players.size() ? players[index].m_combatInstanceDataPlayer : std::nullopt;
  };
  if (const auto me = fighter(0)) {
    combat.commander0 = me->CommanderId;
    combat.level0 = me->CommanderLevel;
  }
  if (const auto enemy = fighter(1)) {
    combat.commander1 = enemy->CommanderId;
    combat.level1 = enemy->CommanderLevel;
  }
  constexpr std::int32_t kWon = 1, kLost = 2, kTie = 3;
  combat.result = isVictory ? kWon : kLost;
  // A tie at a node where ties win is reported as 1. Any other tie is reported as 3, although
  // CombatLost and the offer triggers treat it as a loss.
  if (tie && !tieWins) combat.result = kTie;
  const auto command = std::make_shared<Zindle::Campaign::EndCombat>(node, std::string(battleKnobId), oldScore, score,
                                                                     chapterEnd, combat, CampaignMap::HashOf(node));
  // Stored before it is sent, so a result that is cut off on the way is still there for
  // SendStoredResults at the next login.
  StoredResults().Keep(command->battleKnobId, command->ToText());
  ZindleManager::TryCommand(command);
}

KeptResults CampaignManager::StoredResults() { return KeptResults("campaign"); }

// Sends the results that earlier sessions could not deliver, in order, because each victory can unlock the next battle.
// Sends each one repeatedly until the backend responds. They are not sent as ordinary commands, because a result that
// always fails would then end every session.
void CampaignManager::SendStoredResults() {
  const Json results = StoredResults().All();
  if (results.Size() == 0) return;
  // Handles one result per call. The reply removes it, and the callback of the Sync that follows
  // calls this method again, until nothing is stored.
  const Json::Member& first = results.Members().front();
  Hux::Zentro::EndPoint& api = *Hub().ApiEndPoint();
  const Hux::Zentro::RequestPtr request = api.Post("/world/zindleCommand/Campaign/EndCombat");
  request->AddData("cmd", first.value);
  request->mayFail = true;
  // Repeating is left to the timer below, so the request does not retry by itself.
  request->numRetries = 0;
  // `first` points into `results`, which is gone when the reply arrives, so the ID is copied. The
  // session is kept to notice a new login in the meantime.
  api.Service(request, [this, id = std::string(first.name), session = Hub().Session()](Hux::Zentro::Response& reply) {
    constexpr int kRetryDelayMS = 5000;
    if (reply.sessionError) return;  // the next session sends them
    if (reply.response.IsNull()) {
      const auto sendAgain = [session] {
        // Five seconds later the hub may be gone or serve another session, so both are checked
        // again and the manager is looked up anew instead of captured.
        const auto* hub = Hux::Zentro::Hub::Instance();
        if (hub && hub->Session() == session) hub->Find<CampaignManager>()->SendStoredResults();
      };
      Hux::Coroutines::SetTimeout(sendAgain, kRetryDelayMS);
      return;
    }
    // Any response removes the result, even a refusal, so that one rejected result cannot hold up
    // those behind it.
    StoredResults().Remove(id);
    // Fetches the progress again before the next result goes out. After a change of session this
    // chain ends, because OnLoggedIn starts its own.
    if (session == Hub().Session()) Sync([this](const CampaignData&) { SendStoredResults(); });
  });
}

// Triggers the node's offer once the player has won, or lost, there often enough, and again after each further win or
// loss. OffersManager decides whether to show the offer.
void CampaignManager::ProcessOfferTriggers(const CampaignConfig& node, bool won) const {
  const std::int32_t threshold = won ? node.offerTriggerAfterWins : node.offerTriggerAfterLosses;
  if (node.offerTrigger.empty() || threshold < 1) return;
  const std::string key = GetCampaignTrackKey(node.id, won);
  // Includes the battle that has just ended: with 2 stored and a threshold of 3, this one makes 3
  // and triggers the offer.
  const int count = engine::preferences::Integer(key) + 1;
  engine::preferences::SetInteger(key, count);
  if (count >= threshold) OffersManager::MaybeShowOfferForTrigger(node.offerTrigger);
}
