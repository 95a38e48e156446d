#pragma once

#include <cstddef>
#include <cstdint>

#include "client/kernel/TypedIds.h"
#include "client/kernel/Vec3.h"

// The data that the client and the simulation library exchange for every logic frame: the client fills in the frame
// number, the library the resulting state of the battlefield. Both are built from this file. Simulation libraries that
// are not built from it rely on the sizes and offsets, so these must not change.

namespace SimBridge {

enum eEntityAttackStates : std::int32_t {
  kEAS_None,
  kEAS_PreFire,
  kEAS_PreBurst,
  kEAS_PostBurst,
  kEAS_PostFire,
  kEAS_Cooldown,
  kEAS_ChargeAttack
};

enum eCombatPhase : std::int32_t {
  kCP_Uninitialized,
  kCP_WaitingStart,
  kCP_Preview,
  kCP_Combat1,
  kCP_Combat2,
  kCP_Overtime,
  kCP_Summary
};

enum eVictoryState : std::int32_t { kVS_None, kVS_PlayersTied, kVS_PlayerWon };

enum eSimEventTypes : std::int32_t { kSET_None, kSET_VictoryChanged, kSET_HitTarget, kSET_ScaleEntity };

// Bit numbers in an entity's `flags`.
enum eEntityFlags : std::int32_t {
  kEF_Dead,
  kEF_Damaging,
  kEF_Deploying,
  kEF_Cheering,
  kEF_TurningLeft,
  kEF_TurningRight,
  kEF_DroppedShield,
  kEF_Invisible,
  kEF_HasVacancy,
  kEF_Moving,
  kEF_Gliding,
  kEF_Firing,
  kEF_UnderAttack,
  kEF_Stun,
  kEF_ForcedMove,
  kEF_StarScorer,
  kEF_Charging,
  kEF_Marked,
  kEF_Slowed,
  kEF_Hidden,
  kEF_Aiming,
  kEF_Kill,
  kEF_Attacking,
  kEF_Burning,
  kEF_Poisoned,
  kEF_Converted,
  kEF_Layout,
  kEF_Stuck,
  kEF_GridOverlap,
  kEF_Damaged,
  kEF_HasTarget,
  kEF_HasLoS,
  kEF_NUM
};
constexpr bool HasFlag(std::int32_t flags, eEntityFlags flag) {
  return (static_cast<std::uint32_t>(flags) >> flag & 1) != 0;
}

// Bit numbers in a cell of a battle's map.
enum ePathFlags : std::int32_t {
  kGF_None,
  kGF_Ground,
  kGF_Air,
  kGF_Water,
  kGF_Chasm,
  kGF_Block,
  kGF_Structure,
  kGF_Buffer,
  kGF_Lane,
  kGF_NUM
};

enum Side : std::int32_t { Side_0, Side_1, Side_NUM, Side_Invalid };

// Types of simulations. SingleAgainstAI to Replay run on this device alone; the types after Replay follow a server.
enum enSimContextTypes : std::int32_t {
  SIMCTXT_None = 0,
  SIMCTXT_Combat = 30,
  SIMCTXT_Combat_PVPWorld = 32,
  SIMCTXT_Combat_SingleAgainstAI,
  SIMCTXT_Combat_Sandbox,
  SIMCTXT_Combat_Local,
  SIMCTXT_Combat_Replay,
  SIMCTXT_Combat_SimClient,
  SIMCTXT_Combat_SimObserver,
  SIMCTXT_Combat_SimCombatLoader,
  SIMCTXT_Combat_Fray
};

struct BridgeDataTypes {
  static constexpr const char* kDllName = "wylai";
};

}  // namespace SimBridge

namespace WylCombatSim {

using UniqId = WylCommon::HashUtils::UniqId;
using EntityId = Wyl::CCDT::EntityId;

struct Quat {
  float x = 0, y = 0, z = 0, w = 0;
};

struct FrameHeader {
  static constexpr std::uint32_t SIMLOGICSTRUCT_OSKEL_VERSION = 0x8C8A03F2;
  static constexpr int KNOB_SVRID_BUF_SIZE = 40;

  std::uint32_t oskelSimLogicStruct = 0;
  std::int32_t sizeSimLogicStruct = 0;
  char bytKnobContextServerIdGuid[KNOB_SVRID_BUF_SIZE] = {};  // null-terminated
};

// Marker between the records. It shows whether both sides agree on the layout of everything before it.
struct FrameCheckOff {
  static constexpr std::int32_t MARKER = 0x0E1FD02E;

  std::int32_t checkValue = 0;

  bool Validate() const { return checkValue == MARKER; }
};

struct SimTickInfo {
  std::int32_t tickFrame = -1;
  float tickTime = -1;  // seconds
};

struct SimTimeWarpInfo {
  std::int32_t fastForwardFrame = 0;  // the frame to skip to; -1: none
};

struct EntityInfo {
  EntityId id;
  EntityId parentId;  // entity that this one is mounted on
  EntityId spawnerId;
  EntityId coverId;
  std::int32_t index = 0;  // slot on the parent
  SimBridge::eEntityAttackStates attackState = SimBridge::kEAS_None;
  Vec3 position;
  Quat rotation;
  float moveSpeedMult = 0;
  float wpnSpeedMult = 0;
  float scale = 0;
  std::int32_t playerIdx = 0;
  std::int32_t level = 0;
  float health = 0;
  float shieldAmount = 0;
  std::int32_t occupants = 0;
  UniqId entityIDHash;  // identifies its EntityConfig
  EntityId targetId;
  std::int32_t flags = 0;  // see eEntityFlags
  std::int32_t persistentId = 0;
};

struct EntitiesSnapshot {
  static constexpr int MAX_ENTITIES = 175;

  std::int32_t m_numEntityInfos = 0;
  EntityInfo m_entityInfos[MAX_ENTITIES];
  std::int32_t m_numEntitiesDestroyed = 0;
  std::int32_t m_deserialized = 0;  // whether this frame comes from a snapshot
  EntityId m_entitiesDestroyed[MAX_ENTITIES];
};

// A player's deployments that are in progress.
struct DeployInfo {
  static constexpr int NUM_SLOTS = 4;

  std::int32_t numDeploys = 0;
  float percents[NUM_SLOTS] = {};  // progress, from 0 to 1
  std::int32_t deployBarIndices[NUM_SLOTS] = {};
};

struct EntityDeployInfo {
  static constexpr int NUM_PLAYERS = 8;

  DeployInfo deploys[NUM_PLAYERS];
};

struct PlayerInfo {
  static constexpr int NUM_PERSISTENT_BUILDINGS = 8;

  std::int32_t PersistentBuildingsDestroyed[NUM_PERSISTENT_BUILDINGS] = {};
  std::int32_t PersistentBuildingIds[NUM_PERSISTENT_BUILDINGS] = {};
  float PersistentBuildingHealth[NUM_PERSISTENT_BUILDINGS] = {};
  float PersistentBuildingPosX[NUM_PERSISTENT_BUILDINGS] = {};
  float PersistentBuildingPosZ[NUM_PERSISTENT_BUILDINGS] = {};
  std::int32_t BuildingMaxHealth[NUM_PERSISTENT_BUILDINGS] = {};  // id in the top 8 bits, health in the other 24
  std::uint32_t NumStars = 0;
  float Energy = 0;
  float SkillPercent = 0;  // negative: no skill
  float CommanderHealth = 0;
  std::int32_t GateTowersDestroyed = 0;
  std::int32_t DefensiveTowersDestroyed = 0;
  std::int32_t MainBuildingsDestroyed = 0;
  std::int32_t GateTowersKilled = 0;
  std::int32_t DefensiveTowersKilled = 0;
  std::int32_t MainBuildingsKilled = 0;
  std::int32_t NumPersistentBuildingsDestroyed = 0;
  std::int32_t NumPersistentBuildingsDamaged = 0;
  std::int32_t NumBuildingMaxHealths = 0;
  std::int32_t PlayerType = 0;  // see CombatPlayerType
};

struct PlayerUnitUpgradeUnitInfo {
  UniqId id;
  std::int32_t level = 0;
  std::int32_t buffs = 0;  // levels that buffs have added
};

struct PlayerUnitUpgradeInfo {
  static constexpr int MAX_UNITS = 16;

  std::int32_t numIds = 0;
  PlayerUnitUpgradeUnitInfo levels[MAX_UNITS];
};

struct DeploySlotInfo {
  UniqId m_unitID;
  float m_prepFraction = 0;    // fraction of the card's cost that the player still lacks
  std::int32_t m_id = 0;       // id of the dealt card
  std::int32_t m_preview = 0;  // 1: the card is hidden
};

// A player's hand.
struct LoadoutInfo {
  static constexpr int NUM_DEPLOY_HAND_SLOTS = 8;

  std::int32_t m_numDeploySlotInfos = 0;
  DeploySlotInfo m_deploySlotInfos[NUM_DEPLOY_HAND_SLOTS];
  UniqId m_deployPreview;  // unit of the next card to be dealt
};

struct PlayerFrameDataInfo {
  static constexpr int NUM_PLAYERS = 8;
  static constexpr int NUM_TIMED_DEPLOYS = 4;

  std::int32_t m_numPlayers = 0;
  PlayerInfo m_players[NUM_PLAYERS];
  PlayerUnitUpgradeInfo m_playerUnitUpgrades[NUM_PLAYERS];
  std::int32_t m_numLoadouts = 0;
  LoadoutInfo m_loadouts[NUM_PLAYERS];
  std::int32_t m_numTimedDeploys = 0;
  std::int32_t m_timedDeploySlots[NUM_TIMED_DEPLOYS] = {};
  std::int32_t m_timedDeployTotalFrames[NUM_TIMED_DEPLOYS] = {};
  std::int32_t m_timedDeployRemainingFrames[NUM_TIMED_DEPLOYS] = {};
  UniqId m_timedDeployIds[NUM_TIMED_DEPLOYS];
};

struct SimCombatState {
  SimBridge::eCombatPhase phase = SimBridge::kCP_Uninitialized;
  float durationRemaining = 0;  // rest of the phase, in seconds
};

struct VictoryFrameInfo {
  SimBridge::eVictoryState state = SimBridge::kVS_None;
  std::int32_t victoryPlayerIndex = 0;  // the winner; -1: tie
};

struct BattlefieldInfo {
  float m_battleLineX[2] = {};  // limits of the area in which each side may deploy
};

struct SimEvent {
  EntityId entity0;
  EntityId entity1;
  SimBridge::eSimEventTypes eventType = SimBridge::kSET_None;
  std::int32_t intParam0 = 0;  // hit: hash of the attacker; victory: eVictoryState
  std::int32_t intParam1 = 0;
  float floatParam0 = 0;  // scaled entity: its radius
};

struct SimEventInfo {
  static constexpr int MAX_NUM_EVENTS = 60;

  std::int32_t m_numSimEvents = 0;
  SimEvent m_simEvents[MAX_NUM_EVENTS];
};

struct SimLogicStruct {
  FrameHeader headerInfo;
  SimTickInfo tickInfo;
  SimTimeWarpInfo timeWarpInfo;
  EntitiesSnapshot entitiesSnapshot;
  EntityDeployInfo entityDeployInfo;
  PlayerFrameDataInfo playerFrameDataInfo;
  FrameCheckOff CKPT_check_25;
  SimCombatState simCombatState;
  VictoryFrameInfo victoryFrameInfo;
  FrameCheckOff CKPT_check_50;
  BattlefieldInfo battlefieldInfo;
  SimEventInfo simEventInfo;
  FrameCheckOff CKPT_check_75;
  std::int32_t sizeofFrameHeader = 0;
  std::int32_t sizeofTickInfo = 0;
  std::int32_t sizeofSimTimeWarpInfo = 0;
  std::int32_t sizeofEntitiesSnapshot = 0;
  std::int32_t sizeofEntityDeployInfo = 0;
  std::int32_t sizeofPlayerFrameDataInfo = 0;
  std::int32_t sizeofCombatState = 0;
  std::int32_t sizeofVictoryFrameInfo = 0;
  std::int32_t sizeofBattlefieldInfo = 0;
  std::int32_t sizeofSimEventInfo = 0;
  FrameCheckOff CKPT_check_100;

  SimLogicStruct() { Resetenizer(); }
  // Called before each step. Members that it does not reset keep their old values until the library overwrites them.
  void Resetenizer();
  // Clamps the library's counts to the sizes of their arrays, so that nobody reads out of bounds.
  void ClampCountsToArrays();
};

// A snapshot of a whole battle, passed into the library or out of it.
struct FablerInfo {
  static constexpr std::uint32_t SIMBLOB_VERSION = 0x7BABD039;
  static constexpr int SIZE_SYMBIOTE = 262144;
  static constexpr std::uint32_t SNAPACT_LoadFromJson = 1;
  static constexpr std::uint32_t SNAPACT_GenerateJson = 2;
  static constexpr int ENCMODE_LABEL_SIZE = 32;

  std::uint32_t oskelSnapshotVersion = SIMBLOB_VERSION;
  void* ptrSymbioteBuffer = nullptr;     // SIZE_SYMBIOTE bytes that all frames share
  std::int32_t numSnapBufBytesUsed = 0;  // length of the text in the buffer
  std::uint32_t flagsJsonDesires = 0;    // see SNAPACT_...
  char bytSnapEncodeModeLabel[ENCMODE_LABEL_SIZE] = {};
  std::int32_t lenSnapEncodeModeLabel = 0;
  std::int32_t numBytesCompressed = 0;
  std::int32_t numBytesUncompressed = 0;
  std::uint32_t valCrc32 = 0;  // checksum of the compressed bytes

  void SIMDATA_ResetMinimalist();  // called before each step; keeps the buffer
};

static_assert(sizeof(EntityInfo) == 120 && sizeof(EntitiesSnapshot) == 22416 && sizeof(EntityDeployInfo) == 288 &&
              sizeof(PlayerInfo) == 248 && sizeof(PlayerFrameDataInfo) == 4716 && sizeof(SimEventInfo) == 1928);
static_assert(sizeof(SimLogicStruct) == 29496);
static_assert(offsetof(SimLogicStruct, entitiesSnapshot) == 64 && offsetof(SimLogicStruct, entityDeployInfo) == 22480 &&
              offsetof(SimLogicStruct, playerFrameDataInfo) == 22768 &&
              offsetof(SimLogicStruct, simCombatState) == 27488 && offsetof(SimLogicStruct, battlefieldInfo) == 27508 &&
              offsetof(SimLogicStruct, simEventInfo) == 27520 && offsetof(SimLogicStruct, CKPT_check_100) == 29492);
static_assert(sizeof(void*) != 8 || sizeof(FablerInfo) == 72);

}  // namespace WylCombatSim
