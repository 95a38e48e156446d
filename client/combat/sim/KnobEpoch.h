#pragma once

#include <atomic>
#include <cstdint>
#include <memory>

#include "engine/core/Json.h"

namespace WylCombatSim {

class KnobEpoch;
struct SimContextKnob;

// How a battle's time goes on.
class IEpochMode {
 public:
  virtual ~IEpochMode() = default;
  virtual void MODE_Init() = 0;
  virtual void MODE_ClientMayhemMoment() {}  // the battle begins on this device
  virtual void MODE_EngineUpdate(float dt) = 0;
  virtual void MODE_ReceivedSnapshot(int /*logicFrame*/, std::int64_t /*utcMayhemBegunMillis*/) {}
  virtual bool MODE_AllowForwardLeapingPendingSnapshots() const { return false; }
  virtual void MODE_ExplicitEpochTime(float /*gameTime*/) {}
  virtual void ResetFirstSnapshotFlag() {}  // the next snapshot sets the clock again
};

// A battle's clock. A frame is shown once the clock has reached its time. The main thread moves it.
class KnobEpoch {
 public:
  enum enEpochMode { EPOCHMODE_Undecided, EPOCHMODE_FrameDelta, EPOCHMODE_AbsoluteMayhem };

  explicit KnobEpoch(SimContextKnob& parentKnob);
  ~KnobEpoch();

  void PrepareForBattle(bool isNetworked);  // before the library is told of the battle
  void BattleMayhemBegun();                 // just before the phase becomes PHASE_Running
  void MarchGameTime(float dt);

  // From the battle's server.
  void SnapshotReceived(int logicFrame, std::int64_t utcMayhemBegunMillis);
  void ReceivedSyncTick(int logicFrame, std::int64_t sentMillis, std::int64_t receivedMillis,
                        const engine::Json& payload);

  void SetCombatElapsedTime(float seconds) { gameTimePerEngine = seconds; }
  bool AllowForwardLeapingPendingSnapshots() const;
  void ExplicitEpochTime(float seconds);  // ignored where leaps are not allowed
  bool EnableTimebasedFableCheck() const { return modeTiming == EPOCHMODE_AbsoluteMayhem; }
  IEpochMode* BrieflyDirectAccessMode() { return modeHandler.get(); }

  void Connected();
  void OnEnteredForeground() { Connected(); }

  // Makes the simulation skip frames, so that the next one is a later one.
  void SetFastForwarding(float seconds);
  void SetFastForwardFrame(int frame) { idxFastForwardFrame = frame; }
  bool IsFastForwardPending() const { return idxFastForwardFrame != -1; }
  int GetFastForwardFrame(bool clear) { return clear ? idxFastForwardFrame.exchange(-1) : idxFastForwardFrame.load(); }

  SimContextKnob& GetKnob() const { return parentKnob; }

  std::atomic<float> gameTimePerEngine = 0;  // in seconds
  bool SyncTickLate = false;                 // for one frame each time that the server has been silent for too long

 private:
  void UpdateSyncTick();

  SimContextKnob& parentKnob;
  enEpochMode modeTiming = EPOCHMODE_Undecided;
  std::unique_ptr<IEpochMode> modeHandler;
  double lastSyncTick = 0;  // by the device's clock, in seconds; 0: none yet
  std::atomic<int> idxFastForwardFrame = -1;
};

// Holds a battle's simulation and its clock before a certain frame.
struct KnobRoadblocker {
  static constexpr int TYPICAL_ROADBLOCK_INCREMENT = 30;

  void EnableRoadblocking(bool enable) { flagRoadblockEnabled = enable; }
  bool LogicMayProceed(int nextLogicFrame) const {
    return !flagRoadblockEnabled || nextLogicFrame < roadblockFrameNumber;
  }
  void SetRoadblockFrame(int frame) { roadblockFrameNumber = frame; }
  int SetRoadblockNext() { return roadblockFrameNumber += TYPICAL_ROADBLOCK_INCREMENT; }

  std::atomic<bool> flagRoadblockEnabled = false;
  std::atomic<int> roadblockFrameNumber = -1;
  // The last snapshot that was received. Main thread only.
  float lastSnapshotReceived = 0;  // in seconds since the start of the client
  int lastSnapshotFrame = -1;
};

}  // namespace WylCombatSim
