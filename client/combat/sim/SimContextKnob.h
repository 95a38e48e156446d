#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>

#include "client/combat/session/SimContextUserData.h"
#include "client/combat/sim/KnobEpoch.h"
#include "client/combat/sim/KnobFableState.h"
#include "client/combat/sim/KnobFutureActionQueue.h"
#include "client/combat/sim/KnobMetrics.h"
#include "client/combat/sim/SimLogicFrame.h"
#include "client/core/runtime/Action.h"
#include "client/kernel/IProfiler.h"
#include "client/kernel/SimContextServerId.h"

namespace WylCombatSim {

class ILogicExecutor;
class MemberManager;
class SimLogicThread;

// Sets up a battle in the simulation library, and removes it. The simulation's thread calls each function under the
// think lock until it returns true.
class IKnobPhaser {
 public:
  virtual bool KNOBPHASER_AssembleUntilReady(SimContextKnob& knob) = 0;
  virtual bool KNOBPHASER_DissolveUntilDone(SimContextKnob& knob) = 0;

 protected:
  ~IKnobPhaser() = default;
};

enum enKnobPhase {
  PHASE_ShinyNew,
  PHASE_Assemble,
  PHASE_AssembleComplete,  // set by the simulation's thread
  PHASE_Running,
  PHASE_Dissolve,
  PHASE_DissolveComplete,  // set by the simulation's thread
  PHASE_DullOld
};

// A battle's simulation on this device. The depot creates it; shared_from_this() keeps it alive after the end of the
// battle. Methods with PRODUCING_ are for the simulation's thread, those with CONSUMING_ for the main thread.
struct SimContextKnob : std::enable_shared_from_this<SimContextKnob> {
  static constexpr int TARGET_FPS = 30;  // simulation frames per second
  static constexpr float DFLT_TIMESTEP_SECS_PER_FRAME = 1.0f / TARGET_FPS;
  static constexpr int DFLT_TIMESTEP_MILLIS_PER_FRAME = 33;
  static constexpr int INVALID_FRAME_NUMBER = -1;
  static constexpr float INVALID_FRAME_TIME = -1;
  static constexpr int DESIRE_NUM_FRAMES = 5;  // number of frames computed ahead of the screen

  // The frame on the screen. Main thread.
  struct FrameInfoGameplay {
    void SetCurrentFrame(SimLogicFrame& frame);
    int GetCurrentFrameNumber() const {
      return frameCurrent ? frameCurrent->simBlob.tickInfo.tickFrame : INVALID_FRAME_NUMBER;
    }
    float GetCurrentFrameGameTime() const {
      return frameCurrent ? frameCurrent->simBlob.tickInfo.tickTime : INVALID_FRAME_TIME;
    }
    void NoteVictoryCondition() { flagNoteVictoryConditionAchieved = true; }

    int frameNumber = INVALID_FRAME_NUMBER;
    float gameTime = INVALID_FRAME_TIME;
    bool flagNoteVictoryConditionAchieved = false;
    SimLogicFrame* frameCurrent = nullptr;
    SimLogicFrame* frameStale = nullptr;  // the previous frame, which may still be in use
  };
  // The next frame to compute. The simulation's thread writes it, any thread may read it.
  struct FrameInfoNextLogic {
    void SetNextLogicValues(int number, float time) {
      frameNumber = number;
      logicTime = time;
    }

    std::atomic<int> frameNumber = 1;
    std::atomic<float> logicTime = DFLT_TIMESTEP_SECS_PER_FRAME;
  };

  // The phaser must live until the depot has destroyed the context.
  SimContextKnob(IKnobPhaser* phaser, DepotFramePool& poolFrames, Wyl::CCDT::SimContextId simContextId,
                 std::shared_ptr<const CombatInstanceData> combatInitData, SimBridge::enSimContextTypes simContextType,
                 std::shared_ptr<WylCommon::IProfiler> profiler);
  ~SimContextKnob();

  Wyl::CCDT::SimContextId GetInternalIdent() const { return simContextId; }
  const Wyl::CCDT::SimContextServerId& GetFriendlyIdent() const { return simContextServerId; }
  // Must be called before PHASE_Assemble.
  void AssignFriendlyIdent(const Wyl::CCDT::SimContextServerId& id) { simContextServerId = id; }
  bool IsNetworkedCombat() const;
  bool IsCampaignCombat() const { return combatInitData->CombatType == CombatType::Campaign; }
  static int GetFrameQueueSize() { return DESIRE_NUM_FRAMES; }
  void SetNextPhase(enKnobPhase phase);
  const std::shared_ptr<ILogicExecutor>& Knob_GetExecutor(MemberManager& mgrMembers);

  bool PRODUCING_NeedLogicFrame() const { return listReadyFrames.IsLogicFrameNeeded(); }
  SimLogicFrame& PRODUCING_GetEmptyFrameForLogicProcessing(int fastForwardFrame);
  void PRODUCING_IncludeReadyFrame(SimLogicFrame& frame);

  float CONSUMING_PeekLogicTimeNextFrame() const { return listReadyFrames.PeekTimeOfFrontmostFrame(); }
  SimLogicFrame* CONSUMING_GetGameplayFrame();  // null: none is ready
  void CONSUMING_NoticeSetAsCurrentFrame(SimLogicFrame& frame) { frameInfoGameplay.SetCurrentFrame(frame); }

  void DiscardingKnob();  // returns all frames to the pool when the battle ends
  // Makes the simulation continue at another frame, when it loads a snapshot.
  void InvokeStompAndZoom(int nextLogicFrame, float nextLogicTime);
  // With `postTick`, the action runs before the simulation's step, despite the name.
  void QueueFutureAction(int frame, std::shared_ptr<IFutureAction> action, bool postTick);
  void QueueFutureAction(std::shared_ptr<IFutureAction> action, bool postTick);  // queues the action for the next frame
  // Runs all due actions of one kind: with `postTick`, the actions for after the simulation's step, otherwise the
  // actions for before it.
  void PerformUnsafeActions(bool postTick, int logicFrame);

  void PauseGame(bool pause);  // pauses or resumes the simulation and the views
  bool IsGamePaused() const;
  float GetCurrentEnergyRate() const;  // energy per second
  void NoticeSyncTickReceived(int logicFrame, std::int64_t sentMillis, std::int64_t receivedMillis,
                              const engine::Json& payload);

  const float secondsPerLogicFrame = DFLT_TIMESTEP_SECS_PER_FRAME;
  SimContextUserData userData;
  const std::shared_ptr<WylCommon::IProfiler> profiler;
  KnobMetrics metricsInfo;
  // Receives the logic frame, the times at which the server sent the tick and this client received it (in
  // milliseconds), and the payload.
  Hux::Action<int, std::int64_t, std::int64_t, const engine::Json&> OnReceivedSyncTick;
  const SimBridge::enSimContextTypes simContextType;
  const Wyl::CCDT::SimContextId simContextId;
  Wyl::CCDT::SimContextServerId simContextServerId;
  std::string combatSimAppId;
  std::string combatToken;
  DepotFramePool& poolFrames;
  KnobFrameQueue listReadyFrames{DESIRE_NUM_FRAMES};
  IKnobPhaser* const cbKnobPhaser;
  std::atomic<enKnobPhase> phaseStatus = PHASE_ShinyNew;
  std::atomic<bool> hasFailed = false;        // a step has failed, and no more will run
  std::atomic<bool> snapshotApplied = false;  // set whenever a snapshot has been loaded; clear it to await the next one
  KnobFutureActionQueue actionQueue;
  KnobRoadblocker roadblockInfo;
  KnobFableState pendingFableState;
  const std::shared_ptr<const CombatInstanceData> combatInitData;
  FrameInfoGameplay frameInfoGameplay;
  FrameInfoNextLogic frameInfoNextLogic;
  KnobEpoch epochInfo{*this};

 private:
  SimLogicThread* const simLogicThread;  // null without a running client
  std::shared_ptr<ILogicExecutor> knobExecutor;
};

}  // namespace WylCombatSim
