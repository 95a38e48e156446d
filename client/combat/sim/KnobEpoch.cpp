/*
 * Advances a battle's clock, gameTimePerEngine, through one of two modes: networked battles derive
 * it from the time since the battle began, local ones add up frame times. PrepareForBattle chooses
 * the mode and must come before BattleMayhemBegun, which uses it unchecked; the other calls cope
 * without one. MarchGameTime lets the mode set the clock and then checks whether the server's sync
 * ticks have stopped. Snapshots and explicit times are forwarded to the mode, which may ignore
 * them.
 */
#include "client/combat/sim/KnobEpoch.h"

#include "client/combat/session/CombatStateManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/session/FeatureKillManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/ScopedTimer.h"

namespace WylCombatSim {
namespace {

const ClientConfig::Info& NetworkBattleSettings() {
  return BalanceDataFacade::Instance().Section(&BalanceData::client_config);
}

// Shows each frame at the same moment on all devices: a little after the server has reached it.
class ModeAbsoluteMayhemMoment : public IEpochMode {
 public:
  explicit ModeAbsoluteMayhemMoment(KnobEpoch& epoch) : epoch(epoch) {
    const ClientConfig::Info& settings = NetworkBattleSettings();
    // Read once, so later changes of the settings affect only battles prepared afterwards.
    displayDelayMS = settings.CombatJitterMill + settings.CombatTrailingMill;
    fastForwardFrameThresholdSecs = static_cast<float>(settings.AMFastForwardFrameThresholdSecs);
  }

  // A provisional start, which the first snapshot replaces with the server's.
  void MODE_Init() override { utcClientMayhemMomentMillis = Hux::Time::NowCombatMS(); }

  void MODE_EngineUpdate(float) override {
    // Measured from the start instead of adding up dt, so slow frames cause no drift. If the
    // battle began at 10000 ms and the delay is 250 ms, the clock shows -0.15 s at 10100 ms and 1
    // s at 11250 ms.
    const std::int64_t elapsed = Hux::Time::NowCombatMS() - utcClientMayhemMomentMillis;
    const float gameTime = static_cast<float>(elapsed) * 0.001f;
    epoch.gameTimePerEngine = gameTime;
    if (HasJoinedLate(gameTime)) epoch.SetFastForwardFrame(static_cast<int>(gameTime * SimContextKnob::TARGET_FPS));
  }

  void MODE_ReceivedSnapshot(int logicFrame, std::int64_t utcMayhemBegunMillis) override {
    // Later snapshots must not move the clock, unless ResetFirstSnapshotFlag has been called.
    if (haveReceivedFirstSnapshot) return;
    haveReceivedFirstSnapshot = true;
    utcClientMayhemMomentMillis = utcMayhemBegunMillis + displayDelayMS;
    const std::int64_t millis = std::int64_t{logicFrame} * SimContextKnob::DFLT_TIMESTEP_MILLIS_PER_FRAME;
    // Puts the clock at the snapshot's frame right away; the next MODE_EngineUpdate computes it
    // from the new start again.
    epoch.gameTimePerEngine = static_cast<float>(millis) * 0.001f;
  }

  void ResetFirstSnapshotFlag() override { haveReceivedFirstSnapshot = false; }

 private:
  // Returns whether to catch up with the other devices: the battle has begun, but this device has not computed a frame
  // yet. In battles with a server, only the first snapshot tells when the battle began.
  bool HasJoinedLate(float gameTime) const {
    const int nextFrame = epoch.GetKnob().frameInfoNextLogic.frameNumber;
    const float secondsBehind = gameTime - static_cast<float>(nextFrame) * SimContextKnob::DFLT_TIMESTEP_SECS_PER_FRAME;
    // With a threshold of 3 s, a clock at 5 s triggers the skip while frame 0 is next. The check
    // for a pending skip keeps later updates from replacing a target that has not been fetched
    // yet.
    return nextFrame <= 1 && secondsBehind >= fastForwardFrameThresholdSecs && !epoch.IsFastForwardPending() &&
           (haveReceivedFirstSnapshot || !epoch.GetKnob().IsNetworkedCombat());
  }

  KnobEpoch& epoch;
  bool haveReceivedFirstSnapshot = false;
  std::int64_t utcClientMayhemMomentMillis = 0;  // time at which the battle begins on this device
  std::int64_t displayDelayMS = 0;               // delay of this device behind the server
  float fastForwardFrameThresholdSecs = 1;
};

// Advances the battle's time with each frame of the screen.
class ModeFrameDelta : public IEpochMode {
 public:
  explicit ModeFrameDelta(KnobEpoch& epoch) : epoch(epoch) {}

  void MODE_Init() override { epoch.gameTimePerEngine = 0; }
  void MODE_ClientMayhemMoment() override { epoch.gameTimePerEngine = 0; }
  void MODE_EngineUpdate(float dt) override {
    // Takes and clears the value in one step, so that a time stored meanwhile by the other thread
    // is not lost. It replaces the sum: with the clock at 10 s and 12 stored, this update gives 12
    // and dt is not added.
    const float adjustedTime = nextTickAdjustGameTimePerEngine.exchange(-1);
    epoch.gameTimePerEngine = adjustedTime > 0 ? adjustedTime : epoch.gameTimePerEngine + dt;
  }
  bool MODE_AllowForwardLeapingPendingSnapshots() const override { return true; }
  // Only stored here, because the update reads and writes the clock in separate steps and could
  // overwrite a direct change.
  void MODE_ExplicitEpochTime(float gameTime) override { nextTickAdjustGameTimePerEngine = gameTime; }

 private:
  KnobEpoch& epoch;
  std::atomic<float> nextTickAdjustGameTimePerEngine = -1;  // new time, from the simulation's thread; -1: none
};

}  // namespace

KnobEpoch::KnobEpoch(SimContextKnob& parentKnob) : parentKnob(parentKnob) {
  parentKnob.OnReceivedSyncTick += {this, &KnobEpoch::ReceivedSyncTick};
}
KnobEpoch::~KnobEpoch() = default;

void KnobEpoch::PrepareForBattle(bool isNetworked) {
  // modeTiming must match the handler, since EnableTimebasedFableCheck and SetFastForwarding go by
  // it alone.
  modeTiming = isNetworked ? EPOCHMODE_AbsoluteMayhem : EPOCHMODE_FrameDelta;
  if (isNetworked) {
    modeHandler = std::make_unique<ModeAbsoluteMayhemMoment>(*this);
  } else {
    modeHandler = std::make_unique<ModeFrameDelta>(*this);
  }
  modeHandler->MODE_Init();
}

void KnobEpoch::BattleMayhemBegun() { modeHandler->MODE_ClientMayhemMoment(); }

void KnobEpoch::MarchGameTime(float dt) {
  if (!modeHandler) return;
  modeHandler->MODE_EngineUpdate(dt);
  UpdateSyncTick();
}

void KnobEpoch::SnapshotReceived(int logicFrame, std::int64_t utcMayhemBegunMillis) {
  if (modeHandler) modeHandler->MODE_ReceivedSnapshot(logicFrame, utcMayhemBegunMillis);
}

void KnobEpoch::ReceivedSyncTick(int logicFrame, std::int64_t sentMillis, std::int64_t receivedMillis,
                                 const engine::Json& payload) {
  parentKnob.metricsInfo.RecordEvent(KnobMetrics::SyncTickRecv, SimContextKnob::INVALID_FRAME_NUMBER);
  // Neither mode in this file handles ticks, so their main effect is to restart this measurement
  // of silence.
  lastSyncTick = engine::SecondsNow();
  if (modeHandler) modeHandler->MODE_ReceivedSyncTick(logicFrame, sentMillis, receivedMillis, payload);
}

bool KnobEpoch::AllowForwardLeapingPendingSnapshots() const {
  return modeHandler && modeHandler->MODE_AllowForwardLeapingPendingSnapshots();
}

void KnobEpoch::ExplicitEpochTime(float seconds) {
  // The check also covers a missing mode, so the handler is not null here.
  if (AllowForwardLeapingPendingSnapshots()) modeHandler->MODE_ExplicitEpochTime(seconds);
}

void KnobEpoch::Connected() {
  SyncTickLate = false;
  // Makes UpdateSyncTick measure from its next check, so that time spent disconnected or in the
  // background does not count as silence.
  lastSyncTick = 0;
}

void KnobEpoch::SetFastForwarding(float seconds) {
  // The networked mode would overwrite the clock at its next update, so only the skip applies
  // there.
  if (modeTiming == EPOCHMODE_FrameDelta) gameTimePerEngine = seconds;
  SetFastForwardFrame(static_cast<int>(seconds * SimContextKnob::TARGET_FPS));
}

std::string_view KnobEpoch::GetModeName() const { return engine::EnumName(modeTiming); }

void KnobEpoch::UpdateSyncTick() {
  SyncTickLate = false;
  // Until the end of the battle is final, this device may only have predicted it, and still needs the server's
  // messages.
  const bool isFighting = WylGameplay::CombatStateManager::ValidForUnitDeploy(parentKnob) ||
                          (parentKnob.userData.combatState.phase == SimBridge::kCP_Summary &&
                           !parentKnob.frameInfoGameplay.flagNoteVictoryConditionAchieved);
  // Compares by the order of the enum, so a new context type's place in it decides whether ticks
  // are expected.
  if (!isFighting || parentKnob.simContextType < SimBridge::SIMCTXT_Combat_SimClient) return;
  constexpr double kLongFrameSeconds = 1;
  const double now = engine::SecondsNow();
  // The exchange stores the current time and yields the previous one: 10 s followed by 11.5 s
  // counts as a long frame.
  isAfterLongFrame = now - std::exchange(lastUpdate, now) > kLongFrameSeconds;
  if (lastSyncTick == 0) lastSyncTick = now;
  const auto secondsSinceTick = static_cast<float>(now - lastSyncTick);
  const float timeout = NetworkBattleSettings().CombatSyncTickTimeout;
  if (secondsSinceTick <= timeout) return;
  SyncTickLate = FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_SYNC_TICK_RECONNECT);
  // Restarts the measurement, so continued silence is reported about once per timeout and not in
  // each update.
  lastSyncTick = 0;
  engine::log::Error("UpdateSyncTick late timeSinceLastSyncTick={} timeout={}", secondsSinceTick, timeout);
}

}  // namespace WylCombatSim
