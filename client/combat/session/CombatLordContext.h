#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/combat/session/CombatErrorEvent.h"
#include "client/combat/session/CombatModeInit.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/CombatRewards.h"
#include "engine/core/Object.h"
#include "engine/scene/Routine.h"

struct CombatResultsWidgetInfo;
namespace WylCombatSim {
struct SimContextKnob;
}

namespace WylGameplay {

class CombatHealthCare;
class CombatSubscriber;
class PortalCombatConnector;

enum class enLordState {
  LORD_PrepBegin,
  LORD_SharpInitBegin,
  LORD_SharpInitAwait,  // loading what is seen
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

// Takes one battle from its loading to its end, whatever goes wrong. The mode of battles makes it and calls Update each
// frame until that returns false.
class CombatLordContext : public std::enable_shared_from_this<CombatLordContext> {
 public:
  using SimContextKnob = WylCombatSim::SimContextKnob;
  using Redeemers = std::vector<RedeemerObject>;

  // Throws when the battle's data lacks somebody who fights.
  explicit CombatLordContext(std::shared_ptr<CombatModeInit> combatModeInit);
  ~CombatLordContext();

  // The battle that runs, or the one whose scene is kept for the next; null for none.
  static std::shared_ptr<CombatLordContext> CurrentCombatContext();
  static bool InCampaignBattle();

  bool Update(float dt);  // false once nothing is left to do
  void SetLordState(enLordState state);

  const std::shared_ptr<SimContextKnob>& GetSimContextKnob() const { return simKnob; }
  const std::string& GetMapName() const { return m_mapName; }
  const std::string& SceneName() const { return m_scene; }
  PortalCombatConnector* GetCombatConnection() const;
  bool CombatIsNetworkCombat() const;  // the battle server leads it
  bool IsLocalPlayerInvolved() const { return m_isLocalPlayerInvolved; }
  bool IsEnergyEnabled() const { return m_useEnergy; }
  bool IsCombatFromLoader() const { return m_combatModeInit->EnteredFrom == eEnteredFrom::Loader; }
  bool IsCombatComplete() const { return victoryState != SimBridge::kVS_None; }
  bool RotatedView() const { return m_rotatedView; }
  bool HasError() const { return flagUnrecoverableError; }
  bool LocalPlayerRallyContinue() const;

  // What the player gets for one tower of the opponent.
  Redeemers GetGateRedeems() const;
  Redeemers GetSentryRedeems() const;
  Redeemers GetMainTowerRedeems() const;

  void EndGame(EndGameType type);  // with the next frame
  void OutcomeAnimationComplete() { isOutcomeAnimComplete = true; }
  void DispatchEmote(const std::string& faction, std::int32_t emoteType);
  void KillBuilding(bool isOwnSide);  // for developers
  void OnEnteredBackground();
  void OnEnteredForeground();
  void OnSnapshotReceived();                                // from any thread
  void InsertPlayer(std::int32_t index, std::int64_t uid);  // somebody else takes a player's place

  // Shows an error to the player, after which the battle ends; without one, that which was recorded. One at a time.
  void ShowErrorMessageModal(const CombatErrorEvent* error, std::function<void()> cbDone);

  // ---- The end, step by step
  void Dispose();
  void Destroy();
  void DoCameraOutro();
  void UnloadScene();
  void DestroyAndUnloadScene();

  std::shared_ptr<CombatModeInit> m_combatModeInit;
  std::shared_ptr<SimContextKnob> simKnob;
  std::shared_ptr<CombatSubscriber> combatSubscriber;
  std::shared_ptr<CombatHealthCare> combatHealthCare;
  engine::Ref<engine::SceneObject> CombatRootObj;
  std::string cidContinent, combatStateConfigId, m_mapName, m_scene;
  float UIAlpha = 0;  // of the battle's windows
  enLordState lordState = enLordState::LORD_PrepBegin;
  SimBridge::eVictoryState victoryState = SimBridge::kVS_None;
  std::int32_t victoryWinningPlayer = -1;
  bool m_useEnergy = false;
  bool m_isLocalPlayerInvolved = false;
  bool m_rotatedView = false;  // the player sees the field from the other side
  std::int32_t m_myArmyPower = 0, m_enemyArmyPower = 0;
  CombatRewards::RewardSet m_potentialRewards;
  std::array<std::int32_t, 3> m_opponentTowerLevels{};
  EndGameType m_endGameType = EndGameType::kEndGame_None;
  bool flagUnrecoverableError = false;
  bool isOutcomeAnimComplete = false;
  std::unique_ptr<CombatErrorEvent> deferredErrorEvent;
};

}  // namespace WylGameplay
