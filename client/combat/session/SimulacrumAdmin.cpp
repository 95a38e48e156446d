/*
 * Each main tick advances simulation time, then takes the current battle's due frames one after
 * another and passes each to the attached IApplySimLogic listeners. Cog_Prepare must run before
 * the first tick, which works through simDepot.
 */
#include "client/combat/session/SimulacrumAdmin.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "client/combat/sim/SimulacrumDepot.h"
#include "client/kernel/CogManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/session/TimeUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

using WylCombatSim::SimContextKnob;

namespace WylApp {

void SimulacrumAdmin::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  simDepot = mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>();
}
void SimulacrumAdmin::Cog_Finish(WylCommon::CogManager&) { simDepot = nullptr; }

void SimulacrumAdmin::Cog_UpdateTickMain(WylCommon::CogManager&, float dt) {
  const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
  // Without a configured limit above zero, the last limit stays in force, which is 5 at the start.
  if (balance && balance->client_config && balance->client_config->KetchupCallLimit > 0) {
    AMT_KETCHUP_PER_CALL = balance->client_config->KetchupCallLimit;
  }
  simDepot->MarchKnobsThroughTime(dt);
  // The shared pointer keeps the knob alive until processing returns, even if a listener ends the
  // battle meanwhile.
  if (const std::shared_ptr<SimContextKnob> knob = simDepot->GetCurrentKnob()) ProcessForegroundKnob(*knob);
}

// If the game's clock advances by a fixed step per frame, waits until the simulation has computed the next frame that
// is due. Without the wait, such a clock could run far ahead of the simulation, and repeated runs would differ.
static void AwaitDueFrame(const SimContextKnob& knob) {
  // After frame 7, with 0.05 seconds per frame, frame 8 is awaited only once game time has reached
  // 0.4.
  const int next = std::max(knob.frameInfoGameplay.frameNumber, 0) + 1;
  const auto isMissing = [&] {
    return knob.CONSUMING_PeekLogicTimeNextFrame() < 0 && knob.phaseStatus == WylCombatSim::PHASE_Running &&
           !knob.hasFailed && static_cast<float>(next) * knob.secondsPerLogicFrame <= knob.epochInfo.gameTimePerEngine;
  };
  if (!engine::time::HasFixedStep() || knob.IsNetworkedCombat() || TimeUtils::IsPaused()) return;
  using Clock = std::chrono::steady_clock;
  // The limit is in real time, so a stalled simulation cannot block the main thread for good.
  const auto deadline = Clock::now() + std::chrono::seconds(10);  // enough for a busy machine
  while (isMissing() && Clock::now() < deadline) std::this_thread::sleep_for(std::chrono::microseconds(50));
}

void SimulacrumAdmin::ProcessForegroundKnob(SimContextKnob& knob) {
  // The cap spreads a backlog over several ticks: with a limit of 5 and 8 frames due, 3 are left
  // for the next tick.
  for (int i = 0; i < AMT_KETCHUP_PER_CALL; ++i) {
    AwaitDueFrame(knob);
    const float time = knob.CONSUMING_PeekLogicTimeNextFrame();
    // A negative time means that no next frame is available.
    if (time < 0 || time > knob.epochInfo.gameTimePerEngine) return;
    WylCombatSim::SimLogicFrame* frame = knob.CONSUMING_GetGameplayFrame();
    if (!frame) return;
    knob.CONSUMING_NoticeSetAsCurrentFrame(*frame);
    ShoutApplyForegroundSnapshot(knob, *frame);
    // Comparing addresses is enough, because the caller's shared pointer keeps this knob's address
    // from being reused.
    if (simDepot->GetCurrentKnob().get() != &knob) return;  // a listener has ended the battle
  }
}

void SimulacrumAdmin::ShoutApplyForegroundSnapshot(SimContextKnob& knob, const WylCombatSim::SimLogicFrame& frame) {
  shouterSimLogic.Shout([&](IApplySimLogic& ear) {
    const auto name = [&] { return engine::TypeName(typeid(ear)) + ".SimLogic_ApplyForeLogicSnapshot"; };
    // Read once, so that BeginSample and EndSample stay paired even if a listener switches the
    // profiler.
    const bool isProfiled = knob.profiler && knob.profiler->IsEnabled();
    if (isProfiled) knob.profiler->BeginSample(name(), /*emitConsoleLog=*/false);
    engine::Guarded(name, [&] { ear.SimLogic_ApplyForeLogicSnapshot(knob, frame); });
    if (isProfiled) knob.profiler->EndSample();
  });
}

}  // namespace WylApp
