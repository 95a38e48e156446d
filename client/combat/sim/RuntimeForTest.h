/*
 * Lets a test run battles on a real simulation thread with scripted library calls. The constructor
 * registers the cogs, installs the stubs and starts the thread last; Begin then creates a context
 * and leads it through its phases until it runs, with the fixture itself as the phaser. The stubs
 * capture nothing and reach the fixture through the static `current`, so only one fixture can be
 * in use at a time.
 */
#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <stdexcept>

#include "client/combat/session/SimulacrumAdmin.h"
#include "client/combat/sim/KnobTickerBridge.h"
#include "client/combat/sim/SimChassisBridge.h"
#include "client/combat/sim/SimLogicThread.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "engine/core/Await.h"
#include "engine/core/Time.h"

namespace WylCombatSim {

constexpr float kFrame = SimContextKnob::DFLT_TIMESTEP_SECS_PER_FRAME;

// For tests: the runtime of the battle simulation with its thread, but with a stub in place of the library. The clock
// is stepped, so a tick waits for the frames that are due.
struct RuntimeForTest : WylCommon::ApparatusForTest, IKnobPhaser {
  RuntimeForTest() {
    current = this;
    SetLive(this);
    WylCommon::IApparatus& self = *this;
    cogs.CogMgr_RegisterCog<WylApp::SimulacrumAdmin>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<SimulacrumLogic>(WylCommon::WANT_None, self);
    cogs.CogMgr_RegisterCog<SimulacrumDepot>(WylCommon::WANT_None);
    // The stubs must be in place before the thread starts, or a step could reach the real library.
    ReplaceLibrary();
    depot().Cog_Prepare(cogs);
    admin().Cog_Prepare(cogs);
    thread().StartThread();
  }
  ~RuntimeForTest() override {
    // The context goes first, while the thread still runs, because that thread calls the phaser to
    // dissolve it. The stubs are removed only once the thread has stopped, so no late step can
    // find them gone.
    depot().DestroyContext();
    thread().StopThread();
    SimBridge::SimChassisBridge::LibrarySimContextSpinUp.Replace(nullptr);
    SimBridge::SimChassisBridge::LibrarySimContextSpinDown.Replace(nullptr);
    SimBridge::KnobTickerBridge::SimTicker_LogicContextProcess.Replace(nullptr);
  }

  WylCommon::ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override { return cogs.CogMgr_FindCog(id); }
  // True on every third call: calls 1 and 2 return false and call 3 returns true, so tests also
  // cover a setup that needs several attempts.
  bool KNOBPHASER_AssembleUntilReady(SimContextKnob&) override { return ++assemblies % 3 == 0; }
  bool KNOBPHASER_DissolveUntilDone(SimContextKnob&) override { return true; }

  SimulacrumDepot& depot() { return *cogs.CogMgr_GetCog<SimulacrumDepot>(); }
  WylApp::SimulacrumAdmin& admin() { return *cogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>(); }
  SimLogicThread& thread() { return cogs.CogMgr_GetCog<SimulacrumLogic>()->GetMember<SimLogicThread>(); }

  static bool Until(const auto& condition) {
    return engine::Await(condition, [] {});
  }
  SimContextKnob& Begin(SimBridge::enSimContextTypes type = SimBridge::SIMCTXT_Combat_Local) {
    SimContextKnob& knob = *depot().CreateSimContext(this, std::make_shared<CombatInstanceData>(), type, nullptr);
    // The epoch is prepared before the phase changes, since the thread may begin the setup as soon
    // as it is notified.
    knob.epochInfo.PrepareForBattle(knob.IsNetworkedCombat());
    knob.SetNextPhase(PHASE_Assemble);
    // The simulation's thread sets this phase, so the test has to wait for it before it may start
    // the battle.
    if (!Until([&] { return knob.phaseStatus == PHASE_AssembleComplete; }))
      throw std::runtime_error("setting up the battle takes too long");
    knob.epochInfo.BattleMayhemBegun();
    knob.SetNextPhase(PHASE_Running);
    return knob;
  }
  bool WaitForFullQueue() {
    return Until([&] { return !depot().GetCurrentKnob()->PRODUCING_NeedLogicFrame(); });
  }

  static inline RuntimeForTest* current = nullptr;
  int contexts = 0, assemblies = 0;
  // Atomic because the test sets it while the simulation's thread reads it. Frames count from 1,
  // so -1 matches none and no step fails by default.
  std::atomic<int> frameThatFails = -1;
  WylCommon::CogManager cogs{*this};
  // Two of these clock steps make up one kFrame of 1/30 second.
  const engine::time::FixedStep step{1.0f / 60};

 private:
  static void ReplaceLibrary() {
    SimBridge::SimChassisBridge::LibrarySimContextSpinUp.Replace([](auto...) { return ++current->contexts; });
    SimBridge::SimChassisBridge::LibrarySimContextSpinDown.Replace([](std::int32_t) {});
    SimBridge::KnobTickerBridge::SimTicker_LogicContextProcess.Replace([](auto, auto, SimLogicStruct* frame, auto) {
      if (frame->tickInfo.tickFrame == current->frameThatFails)
        throw std::runtime_error("a step that is meant to fail");
      frame->entitiesSnapshot.m_numEntityInfos = 1000;  // more than the maximum
    });
  }
};

}  // namespace WylCombatSim
