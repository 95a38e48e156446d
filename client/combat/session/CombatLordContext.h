#pragma once

#include <array>
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/combat/session/CombatErrorEvent.h"
#include "client/combat/session/CombatModeInit.h"
#include "client/combat/session/SimulacrumAdmin.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/rules/data/CombatRewards.h"
#include "client/rules/data/MapConfig.h"
#include "engine/core/Object.h"
#include "engine/scene/Routine.h"

struct CombatResultsWidgetInfo;
namespace WylCombatSim {
class Replay;
}
namespace WorldShared {
struct FetchCombatResultsResponse;
}

struct CombatStateConfig;

namespace WylGameplay {

class CombatHealthCare;
class CombatSubscriber;
class PlayerManager;
class PortalCombatConnector;

enum class enLordState {
  LORD_PrepBegin,
  LORD_SharpInitBegin,
  LORD_SharpInitAwait,  // loads the stage, windows and templates
  LORD_KnobPrepareBegin,
  LORD_KnobPrepareAwait,  // the simulation is being set up
  LORD_PortalSubscribeAwait,
  LORD_LetTheMayhemBegin,
  LORD_MayhemBloodAndGore,  // the battle
  LORD_OutcomeAnimation,
  LORD_ErrorDialogPrompt,
  LORD_ErrorDialogAwait,
  LORD_KnobFinishBegin,
  LORD_KnobFinishAwait,
  LORD_Done,
};

// How the player wants to end a battle.
enum class EndGameType { kEndGame_None, kEndGame_Lose, kEndGame_Quit };

// How a player came into a battle, for the metrics.
enum class enCombatJoinMethod {
  JoinFromUnknown,
  JoinFromWorld,
  JoinFromLoader,
  JoinFromCampaign,
  JoinFromReplay,
  JoinFromRally,
  JoinFromQuickJump,
  JoinFromPushNotif,
};

// Runs one battle from loading to its end, whatever goes wrong. The combat mode creates it, and calls Update in each
// frame until Update returns false. Everything runs on the main thread, except for the KNOBPHASER methods: the
// simulation's thread calls them, so they read only data that no longer changes.
class CombatLordContext final : public std::enable_shared_from_this<CombatLordContext>,
                                public WylCombatSim::IKnobPhaser,
                                public IApplySimLogic {
 public:
  using SimContextKnob = WylCombatSim::SimContextKnob;
  using SimLogicFrame = WylCombatSim::SimLogicFrame;
  using PlayerFrameDataInfo = WylCombatSim::PlayerFrameDataInfo;
  using PlayerInfo = WylCombatSim::PlayerInfo;
  using Player = CombatInstanceData::Player;
  using Redeemers = std::vector<RedeemerObject>;

  // Errors of the battle server.
  static constexpr const char* SVR_RESP_ERROR_AlreadySubscribed = "combat_err_already_subscribed";
  static constexpr const char* SVR_RESP_ERROR_UnknownBattle = "unknown_battle";
  static constexpr const char* ERROR_SNAPSHOT_TIMEOUT = "combat_err_snapshot_timeout";
  static constexpr const char* ERROR_SIMID_TIMEOUT = "combat_err_sim_id_timeout";

  // If the battle cannot be set up, Update shows an error message and then ends the battle. The creator must call
  // Dispose and Destroy at the end. Throws std::invalid_argument if `combatModeInit` has no data about the battle.
  explicit CombatLordContext(std::shared_ptr<CombatModeInit> combatModeInit);
  CombatLordContext(const CombatLordContext&) = delete;
  CombatLordContext& operator=(const CombatLordContext&) = delete;

  // Returns the current battle; otherwise the previous one, if its scene is kept for the next battle; otherwise null.
  static std::shared_ptr<CombatLordContext> CurrentCombatContext();
  static bool InCampaignBattle();

  bool Update(float dt);  // returns false once nothing is left to do

  const std::shared_ptr<SimContextKnob>& GetSimContextKnob() const { return simKnob; }  // null if its creation failed
  const std::string& GetMapName() const { return m_mapName; }
  const std::string& SceneName() const { return m_scene; }
  PortalCombatConnector* GetCombatConnection() const;
  void SendCommand(engine::Json command) const;  // does nothing without a connection to the battle server
  bool CombatIsNetworkCombat() const;            // whether a battle server runs the battle
  bool IsLocalPlayerInvolved() const { return m_isLocalPlayerInvolved; }
  bool IsEnergyEnabled() const { return m_useEnergy; }
  bool IsCombatFromLoader() const { return m_combatModeInit->EnteredFrom == eEnteredFrom::Loader; }
  bool IsCombatComplete() const { return victoryState != SimBridge::kVS_None; }
  bool RotatedView() const { return m_rotatedView; }
  bool HasError() const { return flagUnrecoverableError; }
  bool IsErrorShown() const { return flagModalErrorPending; }  // whether an error dialog is open
  bool LocalPlayerRallyContinue() const;

  // Returns the player's rewards for destroying one of the opponent's towers of this kind.
  Redeemers GetGateRedeems() const;
  Redeemers GetSentryRedeems() const;
  Redeemers GetMainTowerRedeems() const;

  void EndGame(EndGameType type);  // takes effect with the next frame
  void OutcomeAnimationComplete() { isOutcomeAnimComplete = true; }
  void DispatchEmote(const std::string& faction, std::int32_t emoteType);
  void KillBuilding(bool isOwnSide);  // destroys a building of one side, as a cheat for developers
  // Lets the player take over from the computer if the battle has begun without them, unless they chose to leave it to
  // the computer.
  void StartForLocalPlayer();
  void OnEnteredBackground();
  void OnEnteredForeground();
  void InsertPlayer(std::int32_t index, std::int64_t uid);  // replaces the player at `index` with this user

  // Returns the contents of the results window. Overwrites the simulated results in `frame` with the server's, if
  // known.
  CombatResultsWidgetInfo GetCombatResults(PlayerFrameDataInfo& frame);

  // Shows an error message, after which the battle ends. If `error` is null, shows the error that was recorded earlier.
  // Only one message is shown at a time.
  void ShowErrorMessageModal(const CombatErrorEvent* error, std::function<void()> cbDone);

  // ---- Teardown, step by step
  void EnableAIForLocalPlayer();  // the computer plays on in place of the player
  void Dispose();
  void Destroy();        // ends the simulation; the battlefield stays visible
  void DoCameraOutro();  // moves the camera away from the battlefield
  void DestroyStage();
  void UnloadScene();
  void DestroyAndUnloadScene();

  // ---- For the simulation
  bool KNOBPHASER_AssembleUntilReady(SimContextKnob& knob) override;
  bool KNOBPHASER_DissolveUntilDone(SimContextKnob&) override { return true; }
  void SimLogic_ApplyForeLogicSnapshot(SimContextKnob& knob, const SimLogicFrame& frame) override;

  const std::shared_ptr<CombatModeInit> m_combatModeInit;
  std::shared_ptr<SimContextKnob> simKnob;
  std::shared_ptr<CombatSubscriber> combatSubscriber;
  engine::Ref<engine::SceneObject> CombatRootObj;
  std::string cidContinent, combatStateConfigId;
  float UIAlpha = 0;  // opacity of the battle's windows
  enLordState lordState = enLordState::LORD_PrepBegin;
  SimBridge::eVictoryState victoryState = SimBridge::kVS_None;
  std::int32_t victoryWinningPlayer = -1;
  std::int32_t m_myArmyPower = 0, m_enemyArmyPower = 0;
  std::array<std::int32_t, 3> m_opponentTowerLevels{};  // gate, sentry and main tower

 private:
  // A timeout by the device's clock, because the game's clock runs fast in a run without a window. Time during which
  // the game is suspended does not count.
  class Timeout {
   public:
    bool IsOver();  // call once per frame

   private:
    std::chrono::steady_clock::time_point last_ = std::chrono::steady_clock::now();
    double seconds_ = 0;
  };

  // ---- Set-up and states
  void Construct();
  void ReadArmyPowers(const CombatModeInit::Sides& sides);
  void SetLordState(enLordState state);
  void UpdateState();
  void Fail(std::string_view reason);  // tells the player that the battle failed, and ends it

  // ---- Loading
  void StartPreKnobInitTasks();
  engine::Routine GetMainThreadInitEnumerator();
  engine::Routine GetLoadStageEnumerator();
  engine::Routine GetLoadPrefabEnumerator(std::string name);
  engine::Routine GetLoadSceneEnumerator(std::string name);
  static engine::Routine WaitFor(const char* what, bool (*isReady)());
  void PlaceVisualObjects(const std::vector<WylCombatSim::VisualObjectInfo>& objects);
  void LoadForAvE();
  void SetUpGround();
  std::int32_t getPlayerIndex() const;
  bool IsBase(const Player& player) const;
  bool IsPlainsBattle() const;

  // ---- The simulation
  void AddPlayers();
  const CombatStateConfig& GetPhases() const;  // throws if the rules have none
  void AwaitAssembly();
  void CreateReplay();  // gives the recorded commands to PVPManager, which plays them when they are due
  void AddComputerTakeover(WylCombatSim::Replay& replay, const engine::Json& event) const;

  // ---- The battle
  void MaintainCombatSubscription();
  bool IsReadyToRun() const;  // whether connected to the server, or the results are already known
  void RunOrResumeKnobMayhem();
  void FetchResults(std::function<void(bool isOver)> onReply);
  void DetectStandstill();
  void UpdateMayhem();
  void UpdateTakeOverFromAI();
  bool IsOutcomeSeen() const;
  void PromptError();
  void BeginFinish();
  void HandleOnActOfSubscribingError(enCombatErrorCodes code, const std::string& message);

  // ---- The outcome
  void HandleVictoryCondition(const SimLogicFrame& frame);
  void DecideOutcome(PlayerFrameDataInfo& frame, CombatResultsWidgetInfo& results);
  bool ApplyTieRules(CombatResultsWidgetInfo& results, const Player* me);
  std::int32_t applySimData(std::int64_t uid, const CombatParticipantResultData& result, PlayerFrameDataInfo& frame);
  std::int32_t getPlayerIndexFromUID(std::int64_t uid) const;
  void ReportBattle(const PlayerFrameDataInfo& frame);
  void EndLocalCombat(const PlayerFrameDataInfo& frame, CombatOutcome localOutcome, CombatOutcome enemyOutcome);
  Redeemers Clamped(const Redeemers& rewards) const;  // scales the rewards by the ratio of the armies' powers

  std::shared_ptr<CombatHealthCare> combatHealthCare;
  std::string m_mapName, m_scene;
  std::uint32_t m_seed = 0;
  bool m_useEnergy = false;
  bool m_isLocalPlayerInvolved = false;
  bool m_rotatedView = false;  // whether the view is turned by 180 degrees, for players on side 1
  CombatRewards::RewardSet m_potentialRewards;
  engine::Routine m_preKnobInitEnumerator;
  Timeout m_stateTimeout;         // limits the time in the current state
  std::int64_t m_lastUpdate = 0;  // milliseconds of the device's clock
  std::int64_t m_backgroundedTime = 0;
  bool m_humanWhenBackgrounding = false;
  bool m_unpauseOnForeground = false;
  bool m_takeOverFromAI = false;  // the player is back and takes over with the next snapshot
  // The last phase before kCP_Summary, for the results window. When the server confirms the end of a battle, the
  // current phase is already kCP_Summary.
  SimBridge::eCombatPhase m_lastFightingPhase = SimBridge::kCP_Uninitialized;
  bool m_destroyed = false;
  EndGameType m_endGameType = EndGameType::kEndGame_None;
  bool isOutcomeAnimComplete = false;
  bool flagUnrecoverableError = false;
  std::unique_ptr<CombatErrorEvent> deferredErrorEvent;
  bool flagErrorDialogComplete = false;
  bool flagModalErrorPending = false;
  bool flagCombatHasBegunRunning = false;
  bool flagKnobPausedWhileReconnect = false;
};

}  // namespace WylGameplay
