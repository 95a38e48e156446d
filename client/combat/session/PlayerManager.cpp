/*
 * Records who plays a battle, passes those players to the simulation library, and switches control
 * of a player between a human and the computer. The players live in the battle's knob, and their
 * position in that list identifies them in the library too. During a battle, a switch is a request
 * for a coming frame: ReplaceSimPlayer notes it in m_requestedType and passes it on, and m_type
 * follows once ApplyLogicSnapshot reads the new type from a frame. The manager itself holds just
 * the index of the local player.
 */
#include "client/combat/session/PlayerManager.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstring>
#include <span>
#include <stdexcept>
#include <utility>

#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/hud/results/CombatRallySummaryPopup.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/sim/InputRelay.h"
#include "client/combat/sim/PlayerManagerBridge.h"
#include "client/combat/sim/PlayerManagerRelay.h"
#include "client/combat/sim/PVPCommands.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/core/Find.h"

using SimBridge::PlayerManagerBridge;
using WylCommon::HashUtils;

namespace WylGameplay {

// ---- Before the battle

void PlayerManager::AddPlayer(Knob& knob, std::int64_t uid, WylCombatSim::UniqId teamHash, std::int32_t type,
                              SimBridge::Side side) {
  auto& players = knob.userData.playerManagerInfos;
  // This reference holds only until the next player is added, because the growing vector may move
  // its elements.
  PlayerManagerInfo& player = players.emplace_back();
  player.m_userId = uid;
  // Both types start out equal. Frames later change m_type, while m_setup.type keeps the value
  // with which the battle is set up.
  player.m_type = player.m_setup.type = type;
  player.m_teamHash = teamHash;
  player.m_side = side;
  // If two allies fight each other, spectators see the battle from the side of the last one in the list.
  if (IsLocalOrFriendlyPlayer(knob, uid)) m_localPlayerIndex = static_cast<std::int32_t>(players.size()) - 1;
}

// Allies count as friendly only while the user is a spectator. In any other battle, only the
// user's own ID matches.
bool PlayerManager::IsLocalOrFriendlyPlayer(const Knob& knob, std::int64_t uid) {
  return uid == LocalPlayerUtils::uid() ||
         (knob.simContextType == SimBridge::SIMCTXT_Combat_SimObserver && AllianceUtils::IsAlly(uid));
}

void PlayerManager::LastChanceLocalPlayerAssignment(Knob& knob) {
  // A player that AddPlayer recognized as local, or an index set by hand, takes precedence.
  if (m_localPlayerIndex >= 0) return;
  switch (knob.simContextType) {
    case SimBridge::SIMCTXT_Combat_Sandbox:
    case SimBridge::SIMCTXT_Combat_Replay:
    case SimBridge::SIMCTXT_Combat_SimObserver: m_localPlayerIndex = 0; break;
    case SimBridge::SIMCTXT_Combat_SimCombatLoader:
      if (PlayerManagerInfo* second = getPlayerInfo(knob, 1)) {
        // The user takes the second place in the list. With the ID stored here, later searches by
        // the user's ID find this player, while searches by the ID it had before no longer do.
        second->m_userId = LocalPlayerUtils::uid();
        m_localPlayerIndex = 1;
        if (const auto lord = CombatLordCog::GetInstance()->GetContextForSimKnob(&knob)) {
          lord->InsertPlayer(1, second->m_userId);
        }
      }
      break;
    // In the other kinds of battle the index stays -1, so LocalPlayerIndex throws.
    default: break;
  }
}

// Copies a player's battle data into the setup that the simulation's thread reads later. The
// player must have been added before with the same ID; otherwise nothing is stored.
void PlayerManager::InitPlayer(Knob& knob, const CombatInstanceData::Player& player,
                               const CombatStateConfig& combatConfig) {
  const std::int32_t index = GetPlayerIndex(knob, player.Uid);
  if (index < 0) return;
  PlayerManagerInfo& info = knob.userData.playerManagerInfos[index];
  // An empty name keeps m_name as it is, so GetPlayerName can fall back to a name based on the
  // type.
  if (!player.Name.empty()) info.m_name = CombatViewUtils::GetPlayerName(player);
  info.m_combatInstanceDataPlayer = player;

  PlayerSetup& setup = info.m_setup;
  // Without a loaded configuration, the hand size and shuffling keep their earlier values, at
  // first 0 and false.
  if (const auto& config = config::CombatConfigManager::Instance()->Data) {
    setup.handSize = config->DeployLoadoutHandSize;
    setup.isHandShuffled = config->RandomizeDeployLoadout;
  }
  // IDs up to AI_2_UserId, which is 102, get the computer's kind of loadout: ID 101 gives
  // PLAYER_AI_TYPE_AI, and ID 1001 gives PLAYER_AI_TYPE_PLAYER.
  setup.loadoutAiType = player.Uid > AI_2_UserId ? PLAYER_AI_TYPE_PLAYER : PLAYER_AI_TYPE_AI;
  setup.loadout = player.Loadout;
  setup.buffs = player.Buffs;
  setup.simplifiedBuffs = player.SimplifiedBuffs;
  setup.energyMultiplier = player.EnergyMultiplier;
  setup.layout = player.Layout;
  setup.baseLayout = player.BaseLayout;
  setup.commanderLevel = player.CommanderLevel;
  setup.gateLevel = player.GateLevel;
  const bool isLocal = knob.simContextType == SimBridge::SIMCTXT_Combat_Sandbox ||
                       knob.simContextType == SimBridge::SIMCTXT_Combat_Local;
  // Only the first player can be immortal, and only in a sandbox or local battle whose
  // configuration asks for it.
  setup.isImmortal = isLocal && combatConfig.LocalPVE && index == 0;
  setup.destroyedBuildings = player.PersistentBuildingStates;
  // Entries are appended below, so without this a second call for the same player would list each
  // building twice.
  setup.buildingHealths.clear();
  for (const auto& [key, health] : player.BuildingHealth) {
    std::int32_t id = 0;
    const char* end = key.data() + key.size();
    // The number must reach the end of the key. "100" is stored as building 100, whereas "gate"
    // and "12a" stop early and are skipped.
    if (std::from_chars(key.data(), end, id).ptr == end) setup.buildingHealths.emplace_back(id, health);
  }
  // InitPlayersInSimulation leaves out a player until this is set.
  setup.isReady = true;
}

// Adds the players in list order, because an index in the list must mean the same player in the
// library. The type comes from the setup and not from m_type, so a repeated setup starts with the
// recorded types even if frames have changed m_type since.
void PlayerManager::AddPlayersToSimulation(const Knob& knob) {
  for (const PlayerManagerInfo& player : knob.userData.playerManagerInfos) {
    PlayerManagerBridge::LibraryPlayerManagerAddPlayer(knob.simContextId, player.m_teamHash, player.m_setup.type,
                                                       player.m_side);
  }
}

// The pointer refers to the given string's own text, so it is valid only while that string exists
// unchanged.
static const char* TextOrNull(const std::string& text) { return text.empty() ? nullptr : text.c_str(); }

// Passes on one player's settings and leaves out the calls whose setting is empty. It only reads
// the setup, so it can run again for another attempt.
static void InitInSimulation(Wyl::CCDT::SimContextId ctx, std::int32_t index, const PlayerSetup& setup) {
  using Bridge = PlayerManagerBridge;
  if (!setup.loadout.empty()) {
    Bridge::LibraryPlayerManagerInitLoadout(ctx, index, setup.loadoutAiType, setup.handSize, setup.loadout.c_str(),
                                            setup.isHandShuffled);
  }
  if (!setup.buffs.empty() || !setup.simplifiedBuffs.empty()) {
    // One of the two may be empty here, and the library then gets null for it.
    Bridge::LibraryPlayerManagerInitBuffs(ctx, index, TextOrNull(setup.buffs), TextOrNull(setup.simplifiedBuffs));
  }
  Bridge::LibraryPlayerManagerSetEnergyRateMultiplier(ctx, index, setup.energyMultiplier);
  if (!setup.layout.empty()) {
    // The base layout may be empty even if the layout is not. It is passed as empty text, not as
    // null.
    Bridge::LibraryPlayerManagerSetCommander(ctx, index, setup.layout.c_str(), setup.baseLayout.c_str(),
                                             setup.commanderLevel, setup.gateLevel);
    Bridge::LibraryPlayerManagerPostInitPlayer(ctx, index);
  }
  // Immortality and the state of the buildings follow after the commander's layout has been
  // passed.
  if (setup.isImmortal) Bridge::LibraryPlayerManagerSetImmortal(ctx, index, 0);
  for (const std::int32_t id : setup.destroyedBuildings) {
    Bridge::LibraryPlayerManagerSetPersistentBuildingState(ctx, index, id, 0);
  }
  for (const auto& [id, health] : setup.buildingHealths) {
    Bridge::LibraryPlayerManagerSetPersistentBuildingHealth(ctx, index, id, health);
  }
}

void PlayerManager::InitPlayersInSimulation(const Knob& knob) {
  std::int32_t index = 0;
  for (const PlayerManagerInfo& player : knob.userData.playerManagerInfos) {
    if (player.m_setup.isReady) InitInSimulation(knob.simContextId, index, player.m_setup);
    // Players that are not ready count too. If player 0 has no setup, player 1 must still be
    // passed as 1.
    ++index;
  }
}

// ---- Players

std::int32_t PlayerManager::LocalPlayerIndex() const {
  // -1 means that no player has been chosen, and callers use the result as an index. Code that can
  // handle an unknown player uses UnsafeLocalPlayerIndex.
  if (m_localPlayerIndex < 0) throw std::logic_error("LocalPlayerIndex invalid value");
  return m_localPlayerIndex;
}

std::int32_t PlayerManager::GetPlayerIndex(const Knob& knob, std::int64_t uid) const {
  return engine::IndexOf(knob.userData.playerManagerInfos, uid, &PlayerManagerInfo::m_userId);
}

std::int32_t PlayerManager::GetPlayerIndexFromUID(const Knob& knob, std::int64_t uid) const {
  // 0 is the initial value of m_userId, so a search for it could find a player to whom no user was
  // assigned.
  return uid == 0 ? -1 : GetPlayerIndex(knob, uid);
}

// The other getters look up players here, so they accept a wrong index, log it, and return a
// neutral value such as 0 or an empty text.
const PlayerManagerInfo* PlayerManager::getPlayerInfo(const Knob& knob, std::int32_t index) const {
  const auto& players = knob.userData.playerManagerInfos;
  if (index >= 0 && static_cast<std::size_t>(index) < players.size()) return &players[index];
  WylCommon::WylLogger::GetLogger<PlayerManager>().Error("Error, specified invalid player index=" +
                                                         std::to_string(index));
  return nullptr;
}

PlayerManagerInfo* PlayerManager::getPlayerInfo(Knob& knob, std::int32_t index) const {
  // Casting const away is allowed because this overload received a knob that is not const.
  return const_cast<PlayerManagerInfo*>(getPlayerInfo(std::as_const(knob), index));
}

std::int32_t PlayerManager::GetNumPlayers(const Knob& knob) const {
  return static_cast<std::int32_t>(knob.userData.playerManagerInfos.size());
}

std::int32_t PlayerManager::GetPlayerTypeByIndex(const Knob& knob, std::int32_t index) const {
  const PlayerManagerInfo* player = getPlayerInfo(knob, index);
  return player ? player->m_type : 0;
}

SimBridge::Side PlayerManager::GetPlayerSideByIndex(const Knob& knob, std::int32_t index) const {
  const PlayerManagerInfo* player = getPlayerInfo(knob, index);
  return player ? player->m_side : SimBridge::Side_0;
}

bool PlayerManager::AreOnSameSide(const Knob& knob, std::int32_t index, std::int32_t other) const {
  const PlayerManagerInfo* player = getPlayerInfo(knob, index);
  return player && player->m_side == GetPlayerSideByIndex(knob, other);
}

bool PlayerManager::IsOnLocalSide(const Knob& knob, std::int32_t index) const {
  // Throws if the local player is unknown, unlike the getters that take only an index.
  return AreOnSameSide(knob, index, LocalPlayerIndex());
}

// Picks the first name that applies: the user's own, the one from the battle's data, then one made
// from the type. `isLocal` compares user IDs, so it is false for a stranger who is merely shown as
// the local player, as can happen in a replay.
std::string PlayerManager::GetPlayerName(const Knob& knob, std::int32_t index, bool& isLocal) const {
  const PlayerManagerInfo* player = getPlayerInfo(knob, index);
  isLocal = player && player->m_userId == LocalPlayerUtils::uid();
  if (isLocal) return LocalPlayerUtils::Name();
  if (!player) return {};
  if (!player->m_name.empty()) return player->m_name;
  if (player->m_type == PLAYER_TYPE_HUMAN) return "Human Player";
  if (player->m_type == PLAYER_TYPE_AI) return "Computer Player";
  return fmt::format("Type={}", player->m_type);
}

std::string PlayerManager::GetPlayerNameOverride(const Knob& knob, std::int32_t index) const {
  const PlayerManagerInfo* player = getPlayerInfo(knob, index);
  return player ? player->m_name : std::string();
}

std::string PlayerManager::GetPlayerCommanderIdByIndex(const Knob& knob, std::int32_t index) const {
  const CombatInstanceData::Player* player = GetCombatInstanceDataPlayerByIndex(knob, index);
  return player ? player->CommanderId : std::string();
}

const CombatInstanceData::Player* PlayerManager::GetCombatInstanceDataPlayerByIndex(const Knob& knob,
                                                                                    std::int32_t index) const {
  const PlayerManagerInfo* player = getPlayerInfo(knob, index);
  return player && player->m_combatInstanceDataPlayer ? &*player->m_combatInstanceDataPlayer : nullptr;
}

// Levels and buffs are stored by the hash of the unit's ID. A unit that no frame has listed gives
// 0.
static std::int32_t FindUnitValue(const std::unordered_map<WylCombatSim::UniqId, std::int32_t>& numbers,
                                  std::string_view unitConfigId) {
  const std::int32_t* number = engine::FindByKey(numbers, HashUtils::sGenHash(unitConfigId));
  return number ? *number : 0;
}

std::int32_t PlayerManager::GetUnitLevelForPlayer(const Knob& knob, std::int32_t index,
                                                  std::string_view unitConfigId) const {
  const PlayerManagerInfo* player = getPlayerInfo(knob, index);
  return player ? FindUnitValue(player->m_unitLevels, unitConfigId) : 0;
}

std::int32_t PlayerManager::GetUnitBuffsForPlayer(const Knob& knob, std::int32_t index,
                                                  std::string_view unitConfigId) const {
  const PlayerManagerInfo* player = getPlayerInfo(knob, index);
  return player ? FindUnitValue(player->m_unitBuffs, unitConfigId) : 0;
}

float PlayerManager::GetPlayerEnergy(const Knob& knob, std::int32_t index) const {
  return PlayerManagerBridge::LibraryPlayerManagerGetEnergy(knob.simContextId, index);
}

std::string PlayerManager::GetAIDebug() const {
  const auto* depot = WylCombatSim::SimulacrumDepot::GetInstance();
  const auto knob = depot ? depot->GetCurrentKnob() : nullptr;
  if (!knob) return {};
  // The library is told about 4096 of the 4097 bytes. The last one stays zero and ends the text
  // even if the library fills all the others.
  std::array<char, 4096 + 1> text{};
  PlayerManagerBridge::LibraryPlayerManagerGetAIDebug(knob->simContextId, 1, 4096, text.data());
  return text.data();
}

// ---- During the battle

static void ApplyUpgrades(PlayerManagerInfo& player, const WylCombatSim::PlayerUnitUpgradeInfo& upgrades) {
  // Keeps a copy of the last upgrades so that an unchanged frame costs one comparison and no map
  // lookups.
  WylCombatSim::PlayerUnitUpgradeInfo& ownUpgrades = player.m_upgrades;
  // Only the first numIds elements of the array are in use, so only those are compared and copied
  // into the maps.
  const auto count = static_cast<std::size_t>(upgrades.numIds);
  // Upgrades hardly ever change, but frames arrive 30 times per second.
  if (ownUpgrades.numIds == upgrades.numIds &&
      std::memcmp(ownUpgrades.levels, upgrades.levels, count * sizeof(upgrades.levels[0])) == 0) {
    return;
  }
  ownUpgrades = upgrades;
  for (const WylCombatSim::PlayerUnitUpgradeUnitInfo& unit : std::span(upgrades.levels, count)) {
    player.m_unitLevels[unit.id] = unit.level;
    player.m_unitBuffs[unit.id] = unit.buffs;
  }
}

// Announces that a human or the computer has taken over a player. The local player's own changes are announced only in
// replays.
void PlayerManager::NotifyOfChange(const Knob& knob, std::int32_t index, std::int32_t type) const {
  bool isLocal = false;
  const std::string name = GetPlayerName(knob, index, isLocal);
  if (isLocal && knob.simContextType != SimBridge::SIMCTXT_Combat_Replay) return;
  CombatStateWindow::CreatePlayerJoinedNotification(index, name, type == PLAYER_TYPE_HUMAN);
}

// Takes over what a logic frame says about the players. This is where a requested switch becomes
// visible in m_type.
void PlayerManager::ApplyLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame) {
  const WylCombatSim::PlayerFrameDataInfo& data = frame.simBlob.playerFrameDataInfo;
  for (std::int32_t i = 0; i < data.m_numPlayers; ++i) {
    PlayerManagerInfo* player = getPlayerInfo(knob, i);
    // A frame may count more players than the list has. The surplus ones are logged and skipped.
    if (!player) continue;
    const std::int32_t type = data.m_players[i].PlayerType;
    if (knob.simContextType >= SimBridge::SIMCTXT_Combat_Local && type != player->m_type) {
      // The type must be stored before the notification, because GetPlayerName may build the name
      // from it: an unnamed player who changes from 100 to 101 is announced as "Computer Player".
      player->m_type = type;
      NotifyOfChange(knob, i, type);
      CombatStateWindow::UpdatePlayer(i);
    }
    ApplyUpgrades(*player, data.m_playerUnitUpgrades[i]);
  }
}

void PlayerManager::ApplySnapshot(Knob& knob) {
  // In a battle of two, 1 - index is the opponent: 0 gives 1, and 1 gives 0.
  for (const std::int32_t index : {m_localPlayerIndex, 1 - m_localPlayerIndex}) {
    if (PlayerManagerInfo* player = getPlayerInfo(knob, index)) player->m_type = PLAYER_TYPE_HUMAN;
  }
}

// Counts from the later of the two frames. With gameplay at frame 100, the last snapshot at 120
// and a delay of 6, the switch happens at frame 126.
std::int32_t PlayerManager::replaceFrame(const Knob& knob) {
  return std::max(knob.frameInfoGameplay.frameNumber, knob.roadblockInfo.lastSnapshotFrame) +
         WylCombatSim::InputRelay::DeployDelayFrames();
}

void PlayerManager::ReplaceSimPlayer(Knob& knob, std::int64_t uid, std::int32_t type) {
  const std::int32_t index = GetPlayerIndex(knob, uid);
  // A user who is not in this battle is ignored without a log entry.
  if (index >= 0) ReplaceSimPlayer(knob, index, type, replaceFrame(knob), /*broadcast=*/true);
}

void PlayerManager::ReplaceSimPlayer(Knob& knob, std::int32_t playerIndex, std::int32_t type, std::int32_t frame,
                                     bool broadcast) {
  PlayerManagerInfo* player = getPlayerInfo(knob, playerIndex);
  if (!player) return;
  // Only requests that are sent out count as this device's choice. IsHumanControlled prefers them
  // to m_type, which does not change here.
  if (broadcast) player->m_requestedType = type;
  // After the running phase, the simulation no longer gets the switch. The request stays recorded,
  // and a networked battle still sends the command.
  if (knob.phaseStatus <= WylCombatSim::PHASE_Running) {
    WylCombatSim::PlayerManagerRelay::GetInstance()->ReplaceSimPlayer(knob, playerIndex, player->m_teamHash, type,
                                                                      frame);
  }
  if (broadcast && knob.IsNetworkedCombat()) {
    WylCombatSim::InputRelay::SendCommand(
        WylCombatSim::PVPCommands::GetReplacePlayerData(knob, playerIndex, player->m_teamHash, type, frame));
  }
  knob.metricsInfo.RecordEvent(WylCombatSim::KnobMetrics::AiToggleSent, knob.frameInfoNextLogic.frameNumber);
}

void PlayerManager::StartCombatForLocalPlayer(Knob& knob) {
  // Control stays as it is while the rally summary is open and during stress tests.
  if (CombatRallySummaryPopup::IsShowing() || DeveloperSettings::Instance().isStressTest) return;
  switch (knob.simContextType) {
    case SimBridge::SIMCTXT_Combat_Local:
    case SimBridge::SIMCTXT_Combat_SimClient:
    case SimBridge::SIMCTXT_Combat_SimCombatLoader: break;
    default: return;
  }
  const std::int64_t uid = LocalPlayerUtils::uid();
  const std::int32_t index = GetPlayerIndexFromUID(knob, uid);
  if (index < 0) {
    WylCommon::WylLogger::GetLogger<PlayerManager>().Error(
        "invalid localPlayerIndex={0} GetPlayerIndexFromUID failed. uid={1}", index, uid);
    return;
  }
  ReplaceSimPlayer(knob, index, PLAYER_TYPE_HUMAN, replaceFrame(knob), /*broadcast=*/true);
}

bool PlayerManager::IsHumanControlled(const Knob& knob, std::int32_t index) const {
  const PlayerManagerInfo* player = getPlayerInfo(knob, index);
  // A request outranks the type from the frames, since it describes what is about to happen.
  // Without one, m_type decides.
  return player && player->m_requestedType.value_or(player->m_type) == PLAYER_TYPE_HUMAN;
}

bool PlayerManager::EndCombatForLocalPlayer(Knob& knob, bool& wasHuman) {
  // Set first, so that callers read false whenever this returns early.
  wasHuman = false;
  switch (knob.simContextType) {
    case SimBridge::SIMCTXT_Combat_Local:
    case SimBridge::SIMCTXT_Combat_Replay:
    case SimBridge::SIMCTXT_Combat_SimClient:
    case SimBridge::SIMCTXT_Combat_SimCombatLoader: break;
    default: return false;
  }
  // After the end of the session, the player may be playing the battle on another device, so this device must not hand
  // it to the computer.
  const auto* hub = Hux::Zentro::Hub::Instance();
  if (knob.IsNetworkedCombat() && hub && !hub->IsConnected()) return false;
  const std::int32_t index = GetPlayerIndexFromUID(knob, LocalPlayerUtils::uid());
  if (index < 0) return false;
  // Must be read before ReplaceSimPlayer, which overwrites m_requestedType with the computer's
  // type.
  wasHuman = IsHumanControlled(knob, index);
  // The index was just found in the list, so the pointer cannot be null.
  PlayerManagerInfo& player = *getPlayerInfo(knob, index);
  const auto requestedType = player.m_requestedType;
  ReplaceSimPlayer(knob, index, PLAYER_TYPE_AI, replaceFrame(knob), /*broadcast=*/true);
  // This request does not count as the player's choice, so a player who has not taken over yet can still do so later.
  if (!wasHuman) player.m_requestedType = requestedType;
  return true;
}

void PlayerManager::LocalPlayerReconnected(Knob& knob) {
  // Takes control back for the user, in case the computer was put in charge in the meantime.
  // Battles without a network need no such request.
  if (knob.IsNetworkedCombat()) ReplaceSimPlayer(knob, LocalPlayerUtils::uid(), PLAYER_TYPE_HUMAN);
}

std::int32_t PlayerManager::TogglePlayerType(Knob& knob) {
  if (m_localPlayerIndex < 0) return -1;
  const std::int32_t type = GetPlayerTypeByIndex(knob, m_localPlayerIndex);
  if (knob.simContextType < SimBridge::SIMCTXT_Combat_Local ||
      knob.simContextType == SimBridge::SIMCTXT_Combat_SimObserver) {
    // Spectators and the kinds of battle before Combat_Local cannot switch, so they get the
    // current type back.
    return type;
  }
  // Any type other than the computer's turns into the computer's: 101 gives 100, while 100 and 102
  // give 101.
  const std::int32_t next = type == PLAYER_TYPE_AI ? PLAYER_TYPE_HUMAN : PLAYER_TYPE_AI;
  ReplaceSimPlayer(knob, m_localPlayerIndex, next, replaceFrame(knob), /*broadcast=*/true);
  // This is the requested type. m_type follows only when a frame shows the switch.
  return next;
}

}  // namespace WylGameplay
