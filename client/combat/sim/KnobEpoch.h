#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace WylCombatSim {

class KnobEpoch;
struct SimContextKnob;

// Determines how a battle's time advances.
class IEpochMode {
 public:
  virtual ~IEpochMode() = default;
  virtual void MODE_Init() = 0;
  virtual void MODE_ClientMayhemMoment() {}  // called when the battle begins on this device
  virtual void MODE_EngineUpdate(float dt) = 0;
  virtual void MODE_ReceivedSnapshot(int /*logicFrame*/, std::int64_t /*utcMayhemBegunMillis*/) {}
  virtual bool MODE_AllowForwardLeapingPendingSnapshots() const { return false; }
  virtual void MODE_ExplicitEpochTime(float /*gameTime*/) {}
  virtual void MODE_ReceivedSyncTick(int /*logicFrame*/, std::int64_t /*sentMillis*/, std::int64_t /*receivedMillis*/,
                                     const engine::Json& /*payload*/) {}
  virtual void ResetFirstSnapshotFlag() {}  // lets the next snapshot set the clock again
};

// A battle's clock, advanced by the main thread. A frame is shown once the clock has reached its time.
class KnobEpoch {
 public:
  enum enEpochMode { EPOCHMODE_Undecided, EPOCHMODE_FrameDelta, EPOCHMODE_AbsoluteMayhem };

  explicit KnobEpoch(SimContextKnob& parentKnob);
  ~KnobEpoch();

  void PrepareForBattle(bool isNetworked);  // call before the library sets up the battle
  void BattleMayhemBegun();                 // call just before PHASE_Running
  void MarchGameTime(float dt);

  // Handle messages of the battle server.
  void SnapshotReceived(int logicFrame, std::int64_t utcMayhemBegunMillis);
  void ReceivedSyncTick(int logicFrame, std::int64_t sentMillis, std::int64_t receivedMillis,
                        const engine::Json& payload);

  void SetCombatElapsedTime(float seconds) { gameTimePerEngine = seconds; }
  bool AllowForwardLeapingPendingSnapshots() const;
  void ExplicitEpochTime(float seconds);  // sets the clock, but only if leaps are allowed
  bool EnableTimebasedFableCheck() const { return modeTiming == EPOCHMODE_AbsoluteMayhem; }
  IEpochMode* BrieflyDirectAccessMode() { return modeHandler.get(); }

  void Connected();
  void OnEnteredForeground() { Connected(); }

  // Makes the simulation skip to a later frame.
  void SetFastForwarding(float seconds);
  void SetFastForwardFrame(int frame) { idxFastForwardFrame = frame; }
  bool IsFastForwardPending() const { return idxFastForwardFrame != -1; }
  int GetFastForwardFrame(bool clear) { return clear ? idxFastForwardFrame.exchange(-1) : idxFastForwardFrame.load(); }

  std::string_view GetModeName() const;
  std::int64_t DBG_GetMayhemMomentOrBasis() const { return 0; }
  void DBG_GetModeDebugText(std::vector<std::string>& lines) const { lines.clear(); }
  SimContextKnob& GetKnob() const { return parentKnob; }

  std::atomic<float> gameTimePerEngine = 0;  // in seconds
  bool SyncTickLate = false;                 // true for one frame whenever the server has been silent for too long
  bool isAfterLongFrame = false;             // while true, the server's messages may still be waiting to be read

 private:
  void UpdateSyncTick();

  SimContextKnob& parentKnob;
  enEpochMode modeTiming = EPOCHMODE_Undecided;
  std::unique_ptr<IEpochMode> modeHandler;
  // In seconds of the device's clock, because servers send ticks in real time even if the game's clock is stepped:
  double lastSyncTick = 0;  // 0: none yet
  double lastUpdate = 0;
  std::atomic<int> idxFastForwardFrame = -1;
};

// Stops a battle's simulation and its clock before a certain frame.
struct KnobRoadblocker {
  static constexpr int TYPICAL_ROADBLOCK_INCREMENT = 30;

  void EnableRoadblocking(bool enable) { flagRoadblockEnabled = enable; }
  bool LogicMayProceed(int nextLogicFrame) const {
    return !flagRoadblockEnabled || nextLogicFrame < roadblockFrameNumber;
  }
  bool StuckAtRoadblock(int nextLogicFrame) const { return roadblockFrameNumber <= nextLogicFrame; }
  void SetRoadblockFrame(int frame) { roadblockFrameNumber = frame; }
  int SetRoadblockNext() { return roadblockFrameNumber += TYPICAL_ROADBLOCK_INCREMENT; }

  std::atomic<bool> flagRoadblockEnabled = false;
  std::atomic<int> roadblockFrameNumber = -1;
  // The last snapshot that was received. Main thread only.
  float lastSnapshotReceived = 0;  // in seconds since the start of the client
  int lastSnapshotFrame = -1;
};

}  // namespace WylCombatSim
