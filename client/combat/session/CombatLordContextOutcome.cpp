/*
 * Ends a battle and evaluates it. Frames from the simulation, or results fetched from the server
 * after a standstill, set victoryState and victoryWinningPlayer. HandleVictoryCondition then has
 * GetCombatResults fill in the results window, reports battles that ran on this device, and passes
 * the window its data. DecideOutcome and ApplyTieRules may correct victoryWinningPlayer on the
 * way, so reporting has to come after them. The last methods calculate the rewards for destroyed
 * towers.
 */
#include <algorithm>
#include <optional>
#include <span>

#include "client/combat/channel/CombatHealthCare.h"
#include "client/combat/channel/CombatSubscriber.h"
#include "client/combat/hud/CombatResultsWidgetInfo.h"
#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/hud/CombatUIWindow.h"
#include "client/combat/reports/log/CombatLogData.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/core/runtime/Coroutines.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/modes/combat/CombatMode.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/levelups/WorldCombatRewardsManager.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/Factions.h"
#include "client/rules/world/CombatCommands.h"
#include "client/rules/world/CombatUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/logs/LogManager.h"
#include "client/session/RemoteLogger.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace WylGameplay {

using config::CommanderLayoutConfigManager;

// The list of players alternates between the sides, and the first player of each side owns its base.
static std::int32_t FirstPlayerOfSide(std::int32_t playerIndex) { return playerIndex % 2; }
// Player 2 belongs to the side of player 0, so the result is 1; for player 3 it is 0.
static std::int32_t FirstPlayerOfOtherSide(std::int32_t playerIndex) { return 1 - FirstPlayerOfSide(playerIndex); }

// ---- Standstills

static constexpr std::int64_t kMaxFrameMilliseconds = 3000;

// If the device was suspended, perhaps without notifying the game, this client has missed commands for frames that are
// too old to be recalculated, so its battle would differ from the other clients'. Pauses the battle, asks the server
// for results, and resynchronizes if there are none.
void CombatLordContext::DetectStandstill() {
  const std::int64_t now = CombatHorologist::GetSystemTimeMillis();
  // Stores the time on every call, even if the checks below return, so the difference always
  // covers just one gap between updates.
  const std::int64_t before = std::exchange(m_lastUpdate, now);
  // Zero means that there was no earlier update. With an earlier update at 10,000 ms, one at
  // 13,000 is still normal, and one at 13,001 is a standstill.
  if (before == 0 || now - before <= kMaxFrameMilliseconds || !CombatIsNetworkCombat() || IsCombatComplete()) return;
  if (lordState != enLordState::LORD_MayhemBloodAndGore) return;
  engine::log::Info("Battle: this device was not updated for {} ms", now - before);
  simKnob->PauseGame(true);
  // Both callbacks below may run after the battle has moved on or this context is gone. They hold
  // a plain this pointer, so they must ask here before they touch any member.
  const auto isStillFighting = [weak = weak_from_this()] {
    const auto self = weak.lock();
    return self && self->lordState == enLordState::LORD_MayhemBloodAndGore;
  };
  constexpr std::int32_t kTimeoutMS = 10'000;
  // Lets the battle continue after 10 seconds if the server doesn't answer. A later answer is
  // still handled while the fight goes on.
  Hux::Coroutines::SetTimeout(
      [this, isStillFighting] {
        if (isStillFighting()) simKnob->PauseGame(false);
      },
      kTimeoutMS);
  FetchResults([this, isStillFighting](bool isOver) {
    if (!isStillFighting()) return;
    // Has to come before the return, because SimLogic_ApplyForeLogicSnapshot ignores the frames of
    // a paused network battle and so would not get to the fetched results.
    simKnob->PauseGame(false);
    if (isOver) return;
    combatSubscriber->portalCombatConn->combatMessaging.CombatSendResyncRequest(
        m_combatModeInit->combatData->BattleKnobId, LocalPlayerUtils::uid(), [](const auto&...) {});
  });
}

// ---- End of the battle

void CombatLordContext::SimLogic_ApplyForeLogicSnapshot(SimContextKnob& knob, const SimLogicFrame& frame) {
  if (&knob != simKnob.get() || IsCombatComplete()) return;
  const SimBridge::eCombatPhase phase = frame.simBlob.simCombatState.phase;
  // Skips the summary phase, so that an overtime before it is still known when GetCombatResults
  // sets isSuddenDeath.
  if (phase != SimBridge::kCP_Summary) m_lastFightingPhase = phase;
  // Ignores frames while DetectStandstill is asking the server for results, or is about to. If the battle is really
  // over, later frames will say so, too.
  const bool stoodStill = CombatHorologist::GetSystemTimeMillis() - m_lastUpdate > kMaxFrameMilliseconds;
  if (CombatIsNetworkCombat() && (simKnob->IsGamePaused() || (m_lastUpdate != 0 && stoodStill))) return;
  const auto& victory = frame.simBlob.victoryFrameInfo;
  const bool isEnd = victory.state != SimBridge::kVS_None;
  // Called for frames without an end too, so that the prediction can be updated when an earlier
  // end no longer holds.
  const bool isFinal = combatHealthCare->predictedEnd.UpdateIsFinal(frame.simBlob.tickInfo.tickFrame, isEnd);
  // In a network battle, an end counts only once it is final, because recalculated frames can
  // still revoke it. A battle without a network ends at once.
  if (isEnd && (isFinal || !CombatIsNetworkCombat())) {
    victoryState = victory.state;
    victoryWinningPlayer = victory.victoryPlayerIndex;
  } else if (m_endGameType == EndGameType::kEndGame_Lose) {
    // Each request is reset when it is carried out, so that it takes effect once. Giving up makes
    // the first player of the other side the winner.
    m_endGameType = EndGameType::kEndGame_None;
    victoryState = SimBridge::kVS_PlayerWon;
    victoryWinningPlayer = FirstPlayerOfOtherSide(PlayerManager::GetInstance()->LocalPlayerIndex());
  } else if (m_endGameType == EndGameType::kEndGame_Quit && lordState < enLordState::LORD_ErrorDialogPrompt) {
    m_endGameType = EndGameType::kEndGame_None;
    // Quitting skips the results: it goes straight to the finishing state without
    // HandleVictoryCondition.
    return SetLordState(enLordState::LORD_KnobFinishBegin);
  } else if (combatSubscriber && combatSubscriber->FetchedCombatResults) {
    // Stops the simulation, because the server has already decided the battle and further frames
    // wouldn't matter.
    simKnob->PauseGame(true);
    simKnob->roadblockInfo.EnableRoadblocking(true);
    m_endGameType = EndGameType::kEndGame_None;
    victoryState = SimBridge::kVS_PlayersTied;  // placeholder, because DecideOutcome uses the server's results
  } else {
    return;
  }
  HandleVictoryCondition(frame);
}

void CombatLordContext::HandleVictoryCondition(const SimLogicFrame& frame) {
  const auto initInfo = std::make_shared<Hux::WindowInitInfo>();
  // A copy, because GetCombatResults overwrites the lost buildings with the server's data.
  // ReportBattle gets the same corrected copy.
  PlayerFrameDataInfo players = frame.simBlob.playerFrameDataInfo;
  initInfo->data = std::make_shared<CombatResultsWidgetInfo>(GetCombatResults(players));
  engine::log::Info("Battle: {}, player {}", engine::EnumName(victoryState), victoryWinningPlayer);
  simKnob->frameInfoGameplay.NoteVictoryCondition();
  // ReportBattle uses the hub without checking it, so it is called only if there is one.
  if (Hux::Zentro::Hub::Instance()) ReportBattle(players);
  // Popups, the question about leaving and the combat interface go away first, so that they don't
  // cover the results.
  Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  CombatUIWindow::CloseLeaveQuestion();
  WylCommon::GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_HideCombatUI);
  if (auto* window = CombatStateWindow::Instance()) window->CombatEnded(*simKnob, initInfo);
}

// ---- Winner

std::int32_t CombatLordContext::getPlayerIndexFromUID(std::int64_t uid) const {
  return engine::IndexOf(m_combatModeInit->combatData->Players, uid, &Player::Uid);
}

// Overwrites a player's lost buildings with the server's list. Returns the player's index, or -1.
std::int32_t CombatLordContext::applySimData(std::int64_t uid, const CombatParticipantResultData& result,
                                             PlayerFrameDataInfo& frame) {
  const std::int32_t index = getPlayerIndexFromUID(uid);
  // Skips participants who aren't in this battle's list or have no slot in the frame.
  if (index < 0 || index >= PlayerFrameDataInfo::NUM_PLAYERS) return -1;
  PlayerInfo& player = frame.m_players[index];
  const ArmyCombatResultData& army = result.armyResult;
  // Copies no more IDs than the frame has room for. Slots behind the new count keep their old
  // content, so readers such as IsBuildingDead must stop at NumPersistentBuildingsDestroyed.
  const std::size_t count =
      std::min(army.persistentBuildingsLost.size(), std::size(player.PersistentBuildingsDestroyed));
  std::copy_n(army.persistentBuildingsLost.begin(), count, player.PersistentBuildingsDestroyed);
  player.NumPersistentBuildingsDestroyed = static_cast<std::int32_t>(count);
  player.MainBuildingsKilled = army.mainBuildingsKilled;
  player.MainBuildingsDestroyed = army.mainBuildingsLost;
  player.DefensiveTowersKilled = army.defenseTowersKilled;
  player.DefensiveTowersDestroyed = army.defenseTowersLost;
  return index;
}

// Returns the outcome that the backend has reported, if any.
static std::optional<CombatOutcome> KnownOutcome(const std::string& battleKnobId) {
  // A buffered event takes precedence over the combat log.
  if (const auto event = WorldCombatRewardsManager::GetBufferedEvent(battleKnobId)) return event->outcome;
  const auto* logs = Hux::Zentro::Hub::Find<LogManager>();
  const auto log = logs ? logs->GetCombatLog(battleKnobId) : nullptr;
  if (!log) return std::nullopt;
  // Ties must be tested first, because the line below would turn every log without a victory into
  // a defeat.
  if (log->result == CombatLogData::Tie) return CombatOutcome::Tie;
  return log->WasVictorious() ? CombatOutcome::Victory : CombatOutcome::Defeat;
}

// Uses the most reliable source there is: first the results fetched from the server, then an
// outcome reported by the backend, and finally the local simulation. With fetched or simulated
// results, a defeat leaves results.victoryState as it was; only a win or a tie is written.
void CombatLordContext::DecideOutcome(PlayerFrameDataInfo& frame, CombatResultsWidgetInfo& results) {
  const std::int32_t me = PlayerManager::GetInstance()->LocalPlayerIndex();
  const std::optional<CombatOutcome> knownOutcome = KnownOutcome(results.battleKnobId);
  if (combatSubscriber && combatSubscriber->FetchedCombatResults) {
    for (const auto& [uid, result] : combatSubscriber->FetchedCombatResults->combatParticipantResultData) {
      // Runs for each participant, whatever the outcome, because it also corrects the building
      // losses that the results window shows.
      const std::int32_t index = applySimData(uid, result, frame);
      if (index < 0) continue;
      if (result.outcome == CombatOutcome::Victory) victoryWinningPlayer = index;
      if (result.outcome == CombatOutcome::Victory && index == me) results.victoryState = SimBridge::kVS_PlayerWon;
      if (result.outcome == CombatOutcome::Tie) results.victoryState = SimBridge::kVS_PlayersTied;
    }
  } else if (knownOutcome == CombatOutcome::Tie) {
    results.victoryState = SimBridge::kVS_PlayersTied;
  } else if (knownOutcome) {
    const bool isWon = knownOutcome == CombatOutcome::Victory;
    results.victoryState = isWon ? SimBridge::kVS_PlayerWon : SimBridge::kVS_None;
    // If local player 2 has lost, the winner is recorded as player 1, the first of the other side.
    victoryWinningPlayer = isWon ? me : FirstPlayerOfOtherSide(me);
  } else if (victoryState != SimBridge::kVS_PlayerWon) {
    results.victoryState = SimBridge::kVS_PlayersTied;
  } else if (PlayerManager::GetInstance()->IsOnLocalSide(*simKnob, victoryWinningPlayer)) {
    results.victoryState = SimBridge::kVS_PlayerWon;
  }
}

// Applies the rules for ties. At some campaign nodes, the player wins a tie; returns true in this case only. Between
// players, the defender wins.
bool CombatLordContext::ApplyTieRules(CombatResultsWidgetInfo& results, const Player* me) {
  if (results.victoryState != SimBridge::kVS_PlayersTied) return false;
  if (results.combatType == ::CombatType::Campaign) {
    // Looks up the node by results.data, so the caller must have filled that in.
    const auto* node = RulesFacade::Instance().rules->CampaignConfig.Find(results.data);
    if (node && node->tieWins >= 1) {
      results.victoryState = SimBridge::kVS_PlayerWon;
      // ReportBattle compares this index with the local player's, so the report to the campaign
      // follows the changed result.
      victoryWinningPlayer = 0;
      return true;
    }
  }
  // Computer players and players without action tags keep the tie. Of two real players, the one
  // tagged "defending" gets a win and the other one none.
  if (me && !me->ActionTags.empty() && CombatInstanceData::IsPlayer(me->Uid)) {
    const bool isDefending = engine::Contains(me->ActionTags, "defending");
    results.victoryState = isDefending ? SimBridge::kVS_PlayerWon : SimBridge::kVS_None;
  }
  return false;
}

// ---- Both sides in the results window

static std::string GetCommanderIconPath(const std::string& spriteName, std::string_view faction) {
  // The rules may contain the word NULL, in any case, in place of a sprite. It is treated like an
  // empty name and leads to the generic icon of the faction.
  if (!spriteName.empty() && engine::ToUpper(spriteName) != "NULL") return Hux::UIUtils::GetUITexturePath(spriteName);
  return Hux::UIUtils::GetUITexturePath(Factions::IsKovant(faction) ? "cmd_kovant_military_02_01"
                                                                    : "cmd_tl_warrior_02_01");
}

static bool IsBuildingActive(const std::string& layoutId, std::int32_t id) {
  constexpr int kMaxLayouts = 16;  // limit for a chain of extended layouts, which may be circular
  const auto* layouts = CommanderLayoutConfigManager::Instance();
  const CommanderLayoutConfigManager::ConfigData* layout = layouts ? layouts->Data.Find(layoutId) : nullptr;
  // Searches the layout and then those it extends. If A extends B and only B has the tower, the
  // second round finds it. The chain ends when Extends names no known layout.
  for (int i = 0; layout && i < kMaxLayouts; ++i) {
    if (engine::Contains(layout->Objects, id, &CommanderLayoutConfigManager::ConfigObject::PersistentId)) return true;
    layout = layouts->Data.Find(layout->Extends);
  }
  return false;
}

static bool IsBuildingActive(const CombatInstanceData::Player& player, std::int32_t id) {
  // A layout given for this battle replaces the commander's usual one; the two are not combined.
  if (!player.Layout.empty()) return IsBuildingActive(player.Layout, id);
  const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(player.CommanderId);
  return commander && IsBuildingActive(commander->combatLayout, id);
}

// For players on side 1, the IDs of the two defense towers are swapped.
static bool IsBuildingDead(const CombatInstanceData::Player& player, const WylCombatSim::PlayerInfo& info,
                           std::int32_t id) {
  constexpr std::int32_t kBothTowers = CommanderLayoutConfigManager::COMMANDER_DEFENSE_LOWER_ID +
                                       CommanderLayoutConfigManager::COMMANDER_DEFENSE_UPPER_ID;
  // Subtracting one tower's ID from the sum of both leaves the other: (lower + upper) - lower =
  // upper. The base has no counterpart, so its ID stays.
  if (player.Side == SimBridge::Side_1 && id != CommanderLayoutConfigManager::COMMANDER_BASE_ID) id = kBothTowers - id;
  const auto* first = info.PersistentBuildingsDestroyed;
  // Keeps the search inside the array: a negative count becomes 0, and one that is too large
  // becomes the array's size.
  const auto* last = first + std::clamp<std::int32_t>(info.NumPersistentBuildingsDestroyed, 0,
                                                      std::size(info.PersistentBuildingsDestroyed));
  return std::find(first, last, id) != last;
}

namespace {

// What the results window shows of a commander, for either side.
struct CommanderAppearance {
  std::string faction, iconPath, name;
  ItemRarity rarity = ItemRarity::common;
};

// A commander without a row in the rules gets the generic look of the faction.
CommanderAppearance FindCommanderAppearance(const std::string& commanderId, std::string_view factionWithoutRow) {
  const auto* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (!config) return {std::string(factionWithoutRow), GetCommanderIconPath({}, factionWithoutRow), {}};
  // The icon is chosen with the adjusted faction, so that it matches the faction that is returned.
  const std::string faction(WorldShared::CombatUtils::FixFaction(config->faction));
  return {faction, GetCommanderIconPath(config->spriteName, faction), config->FlavorName(),
          StyleGuide::GetRarityByInt(config->rarity)};
}

std::string NameOf(const CombatInstanceData::Player& player) { return player.Name.empty() ? "No Name" : player.Name; }

void FillInLocalPlayer(const CombatInstanceData::Player& player, CombatResultsWidgetInfo& results) {
  const CommanderAppearance appearance = FindCommanderAppearance(player.CommanderId, LocalPlayerUtils::Faction());
  results.localCommanderId = player.CommanderId;
  results.leftFaction = appearance.faction;
  results.leftPlayerName = NameOf(player);
  results.leftPlayerClanName = player.AllianceName;
  results.leftPlayerClanBadge = player.AllianceBadge;
  results.leftPlayerIconPath = appearance.iconPath;
  results.leftPlayerCommanderRarity = appearance.rarity;
  results.leftCommanderName = appearance.name;
  results.leftCommanderLevel = player.CommanderLevel;
}

void FillInOpponent(const CombatInstanceData::Player& player, CombatResultsWidgetInfo& results) {
  const CommanderAppearance appearance =
      FindCommanderAppearance(player.CommanderId, BySide(Factions::Kovant, Factions::Tehlani));
  results.rightFaction = appearance.faction;
  results.rightPlayerIconPath = appearance.iconPath;
  results.rightPlayerCommanderRarity = appearance.rarity;
  results.rightCommanderName = appearance.name;
  results.rightCommanderLevel = player.CommanderLevel;
  // If the name is itself a commander ID, the window gets a text key in its place: faction "abc"
  // gives ID_NPC_GENERICNAME_ABC. Clan fields are not filled in then.
  if (WorldRulesFacade::Instance().GetCommanderConfig(player.Name)) {  // computer players are named by commander ID
    results.rightPlayerName = "ID_NPC_GENERICNAME_" + engine::ToUpper(appearance.faction);
    return;
  }
  results.rightPlayerName = NameOf(player);
  // A computer player with an ordinary name keeps it, but has no clan to show.
  if (player.Uid == CombatInstanceData::UID_NPC) return;
  results.rightPlayerClanName = player.AllianceName;
  results.rightPlayerClanBadge = player.AllianceBadge;
}

void FillInBuildings(const CombatInstanceData::Player& me, const WylCombatSim::PlayerInfo& ownInfo,
                     const CombatInstanceData::Player& opponent, const WylCombatSim::PlayerInfo& opponentInfo,
                     bool isForcedWin, CombatResultsWidgetInfo& results) {
  constexpr int kTop = CommanderLayoutConfigManager::COMMANDER_DEFENSE_UPPER_ID;
  constexpr int kBottom = CommanderLayoutConfigManager::COMMANDER_DEFENSE_LOWER_ID;
  constexpr int kMiddle = CommanderLayoutConfigManager::COMMANDER_BASE_ID;
  results.leftTopDead = IsBuildingDead(me, ownInfo, kTop);
  results.leftMidDead = IsBuildingDead(me, ownInfo, kMiddle);
  results.leftBotDead = IsBuildingDead(me, ownInfo, kBottom);
  // The opponent's layout may lack a tower. Such a tower is neither active nor dead, not even
  // after a forced win.
  results.rightTopActive = IsBuildingActive(opponent, kTop);
  results.rightBotActive = IsBuildingActive(opponent, kBottom);
  // When a tie is turned into a win, the opponent's buildings may still be standing in the data.
  // They are shown as destroyed, to fit the victory.
  const auto isDead = [&](int id) { return isForcedWin || IsBuildingDead(opponent, opponentInfo, id); };
  results.rightTopDead = results.rightTopActive && isDead(kTop);
  results.rightMidDead = isDead(kMiddle);
  results.rightBotDead = results.rightBotActive && isDead(kBottom);
}

}  // namespace

CombatResultsWidgetInfo CombatLordContext::GetCombatResults(PlayerFrameDataInfo& frame) {
  const CombatInstanceData& data = *m_combatModeInit->combatData;
  const PlayerManager& players = *PlayerManager::GetInstance();
  const std::int32_t localIndex = players.LocalPlayerIndex();
  // In battles with more than two players, the window shows the base owner of the other side. For
  // local player 2, that is player 1.
  const std::int32_t otherIndex = FirstPlayerOfOtherSide(localIndex);
  const Player* me = players.GetCombatInstanceDataPlayerByIndex(*simKnob, localIndex);
  const Player* opponent = players.GetCombatInstanceDataPlayerByIndex(*simKnob, otherIndex);

  CombatResultsWidgetInfo results;
  results.wantsAutoClose =
      CombatMode::ShouldTransitionToRallySummary(*this) || DeveloperSettings::Instance().isStressTest;
  results.battleKnobId = simKnob->GetFriendlyIdent().PackToString();
  results.isRotatedView = m_rotatedView;
  results.isSuddenDeath =
      m_lastFightingPhase == SimBridge::kCP_Overtime || simKnob->userData.combatState.phase == SimBridge::kCP_Overtime;
  results.simContextType = m_combatModeInit->CombatType;
  results.combatType = data.CombatType;
  results.data = data.cid;
  // The order matters. DecideOutcome needs battleKnobId and may change the frame, ApplyTieRules
  // needs combatType and data, and victoryStateOriginal must be stored between them to keep the
  // result from before the tie rules.
  DecideOutcome(frame, results);
  results.victoryStateOriginal = results.victoryState;
  const bool isForcedWin = ApplyTieRules(results, me);
  if (FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_VICTORY_REMOTE_LOG)) {
    RemoteLogger::LogFormat(
        "CombatLordContext GetCombatResults battleKnobId={0} currentFrame={1} victoryWinningPlayer={2} now={3} "
        "combatTimeAdjustment={4} uid0={5} uid1={6}",
        results.battleKnobId, simKnob->frameInfoGameplay.frameNumber, victoryWinningPlayer,
        CombatHorologist::CombatWallTimeMillis(), Hux::Time::CombatTimeAdjustment(), data.Players[0].Uid,
        data.Players[1].Uid);
  }
  // Buildings belong to the first player of a side, so local player 2 sees the losses of player 0,
  // but the name and commander are still their own.
  const PlayerInfo& ownInfo = frame.m_players[FirstPlayerOfSide(localIndex)];
  const PlayerInfo& opponentInfo = frame.m_players[otherIndex];
  // One main building lost on either side is enough, so this is also true for a total defeat.
  results.isTotalVictory = isForcedWin || ownInfo.MainBuildingsDestroyed > 0 || opponentInfo.MainBuildingsDestroyed > 0;
  if (me) FillInLocalPlayer(*me, results);
  if (opponent) FillInOpponent(*opponent, results);
  if (me && opponent) FillInBuildings(*me, ownInfo, *opponent, opponentInfo, isForcedWin, results);
  return results;
}

// ---- Reporting battles that ran on this device only

void CombatLordContext::ReportBattle(const PlayerFrameDataInfo& frame) {
  const bool isWon = victoryWinningPlayer == PlayerManager::GetInstance()->LocalPlayerIndex();
  // The campaign gets its result only while connected. The tie flag comes from the member
  // victoryState, not from the window's results, so a tie that the node turns into a win can be
  // reported as both won and tied.
  if (m_combatModeInit->CombatType == SimBridge::SIMCTXT_Combat_SingleAgainstAI) {
    auto* campaign = Hux::Zentro::Hub::Find<CampaignManager>();
    if (campaign && Hux::Zentro::Hub::Instance()->IsConnected()) {
      campaign->EndCombat(simKnob->GetFriendlyIdent().PackToString(), simKnob->userData, isWon,
                          victoryState == SimBridge::kVS_PlayersTied);
    }
    return;
  }
  // Other types of battle are not reported from here.
  if (m_combatModeInit->CombatType != SimBridge::SIMCTXT_Combat_Local) return;
  // An index of -1 means that nobody has won. It must be handled before isWon is used, or the tie
  // would be reported as a defeat.
  if (victoryWinningPlayer == -1) return EndLocalCombat(frame, CombatOutcome::Tie, CombatOutcome::Tie);
  EndLocalCombat(frame, isWon ? CombatOutcome::Victory : CombatOutcome::Defeat,
                 isWon ? CombatOutcome::Defeat : CombatOutcome::Victory);
}

// Fills in only what is reported for both sides. EndLocalCombat adds the details of single
// buildings for the local player.
static ArmyCombatResultData ArmyResult(std::int64_t uid, const WylCombatSim::PlayerInfo& player) {
  ArmyCombatResultData result;
  result.uid = uid;
  result.gateTowersLost = player.GateTowersDestroyed;
  result.defenseTowersLost = player.DefensiveTowersDestroyed;
  result.mainBuildingsLost = player.MainBuildingsDestroyed;
  result.commanderHealth = player.CommanderHealth;
  return result;
}

// Zero marks an unused slot, so {5, 0, 7} becomes {5, 7}.
static std::vector<int> getNonZeroValueList(std::span<const std::int32_t> values) {
  std::vector<int> found;
  std::ranges::copy_if(values, std::back_inserter(found), [](std::int32_t value) { return value != 0; });
  return found;
}

// Returns the first values, up to the given size or the end of the array. From 10 values, size 3
// takes the first 3, and size 50 takes all 10.
template <class T>
static std::vector<T> getBoundedList(std::span<const T> values, std::size_t size) {
  const auto boundedValues = values.first(std::min(size, values.size()));
  return {boundedValues.begin(), boundedValues.end()};
}

void CombatLordContext::EndLocalCombat(const PlayerFrameDataInfo& frame, CombatOutcome localOutcome,
                                       CombatOutcome enemyOutcome) {
  constexpr int kStarsOfPlayer = 3;  // the backend expects 3, whatever the outcome
  const PlayerManager& players = *PlayerManager::GetInstance();
  const std::int32_t localIndex = players.LocalPlayerIndex();
  const PlayerInfo& ownInfo = frame.m_players[localIndex];
  const std::int64_t uid = LocalPlayerUtils::uid();

  ArmyCombatResultData army = ArmyResult(uid, ownInfo);
  army.persistentBuildingIds = getNonZeroValueList(ownInfo.PersistentBuildingIds);
  // Takes as many health values as there are IDs, from the front. The two lists match as long as
  // the used slots are at the front of the ID array, because gaps are removed from the IDs only.
  army.persistentBuildingHealth =
      getBoundedList<float>(ownInfo.PersistentBuildingHealth, army.persistentBuildingIds.size());
  // A negative count would turn into a huge unsigned size and so select the whole array; max makes
  // it 0.
  army.buildingMaxHealths = getBoundedList<int>(ownInfo.BuildingMaxHealth, std::max(0, ownInfo.NumBuildingMaxHealths));
  army.persistentBuildingsLost = getNonZeroValueList(ownInfo.PersistentBuildingsDestroyed);
  const ArmyCombatResultData enemy =
      ArmyResult(CombatInstanceData::UID_NPC, frame.m_players[FirstPlayerOfOtherSide(localIndex)]);
  // The computer's side is reported under the shared NPC ID and gets no stars.
  const CombatManager::Results results{{uid, {localOutcome, army, kStarsOfPlayer}},
                                       {CombatInstanceData::UID_NPC, {enemyOutcome, enemy, 0}}};
  CombatManager& battles = *Hux::Zentro::Hub::Find<CombatManager>();
  // Must come before the check of the connection, so that the results are handed over offline too.
  battles.EndActiveCombat(&results, {});
  if (!Hux::Zentro::Hub::Instance()->IsConnected()) return;  // the next session sends the results

  CombatOutcomeEvent outcome;
  outcome.battleKnobId = simKnob->GetFriendlyIdent().PackToString();
  outcome.outcome = localOutcome;
  outcome.commanderId = players.GetPlayerCommanderIdByIndex(*simKnob, localIndex);
  outcome.commanderHealth = outcome.healthBackHealth = ownInfo.CommanderHealth;
  battles.CombatOutcome(outcome);
}

// ---- Rewards for destroyed towers

CombatLordContext::Redeemers CombatLordContext::Clamped(const Redeemers& rewards) const {
  // Limits the rewards according to the power of both armies. The three methods below return their
  // rewards through it.
  return CombatRewards::RewardSet::GetClampedRewards(rewards, m_myArmyPower, m_enemyArmyPower);
}

// m_opponentTowerLevels holds the level of the gate tower at 0, of the sentry tower at 1 and of
// the commander's tower at 2. The level determines what is added.
CombatLordContext::Redeemers CombatLordContext::GetGateRedeems() const {
  Redeemers rewards;
  m_potentialRewards.AddRedeemersForDestroyedGateTower(rewards, m_opponentTowerLevels[0]);
  return Clamped(rewards);
}

CombatLordContext::Redeemers CombatLordContext::GetSentryRedeems() const {
  Redeemers rewards;
  m_potentialRewards.AddRedeemersForDestroyedSentryTower(rewards, m_opponentTowerLevels[1]);
  return Clamped(rewards);
}

// Starts from an empty set like the other two, so each kind of tower is limited on its own. Adding
// up the three results applies no limit to the sum.
CombatLordContext::Redeemers CombatLordContext::GetMainTowerRedeems() const {
  Redeemers rewards;
  m_potentialRewards.AddRedeemersForDestroyedCommanderTower(rewards, m_opponentTowerLevels[2]);
  return Clamped(rewards);
}

}  // namespace WylGameplay
