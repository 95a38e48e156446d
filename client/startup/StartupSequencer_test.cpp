/*
 * Drives a sequencer by hand, tick by tick, and compares the calls its fragments receive with an
 * expected string. The steps form a small graph: A and B are free, C waits for both, and D waits
 * for C and for a step that is never registered. Tests steer them through globals, because each
 * run creates its own steps and the sequencer owns them. The handler for the bar catches the
 * progress that is dispatched along the way.
 */
#include "client/startup/StartupSequencer.h"

#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowTest.h"
#include "engine/core/LogForTest.h"

namespace WylApp {
namespace {

struct SequencerRoot : WylCommon::ApparatusForTest {
  WylCommon::CogManager cogs{*this};
  WylCommon::ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override { return cogs.CogMgr_FindCog(id); }
};

std::string calls;
std::map<std::string, bool> isDone;  // by the letter of a step
std::string failingStep;             // call that throws, such as "B.enter"

void RecordStep(const std::string& step) {
  // Recorded before the throw, so a failing call appears in the log as well.
  calls += step + " ";
  if (step == failingStep) throw std::runtime_error("this step fails");
}

// Records the calls it gets in `calls`, and finishes once isDone is set for its letter.
template <char Letter>
struct RecordingStep : IStartFrag {
  const std::string name{Letter};
  void StartFrag_Enter(StartupSequencer&) override { RecordStep(name + ".enter"); }
  void StartFrag_Exit(StartupSequencer&) override { RecordStep(name + ".exit"); }
  void StartFrag_Abort(StartupSequencer&) override { RecordStep(name + ".abort"); }
  bool StartFrag_UpdateUntilDone(StartupSequencer&, float) override { return isDone[name]; }
};
struct StepA : RecordingStep<'A'> {};
struct StepB : RecordingStep<'B'> {};
struct StepC : RecordingStep<'C'> {
  void StartFrag_Init(StartupSequencer& sequencer) override { sequencer.AddDependency<StepA, StepB>(*this); }
};
struct Forgotten : IStartFrag {};
struct StepD : RecordingStep<'D'> {
  void StartFrag_Init(StartupSequencer& sequencer) override { sequencer.AddDependency<StepC, Forgotten>(*this); }
};

struct SequencerTest : Hux::WindowTest {
  const engine::LogForTest log;
  SequencerRoot root;
  StartupSequencer sequencer{[](StartupSequencer& registering) {
    // Registered with the dependents first, to show that dependencies and not this order decide
    // when a step begins.
    registering.RegisterFragment(std::make_unique<StepD>());
    registering.RegisterFragment(std::make_unique<StepC>());
    registering.RegisterFragment(std::make_unique<StepA>());
    registering.RegisterFragment(std::make_unique<StepB>());
  }};
  // A value that the startup never dispatches, so a 0 must have come from the sequencer.
  float bar = -1;
  const ReactiveViewLayer::Dispatcher::Handler<ProgressBarUpdateAction> showBar = [this](const auto& action) {
    bar = action.Value;
  };

  SequencerTest() {
    ReactiveViewLayer::Dispatcher::RegisterHandler<ProgressBarUpdateAction>(this, showBar);
    // The globals outlive a test and would carry over into the next one.
    isDone.clear();
    failingStep.clear();
    calls.clear();
  }
  ~SequencerTest() override {
    ReactiveViewLayer::Dispatcher::UnregisterHandler<ProgressBarUpdateAction>(this, showBar);
  }
  std::string Tick() {
    sequencer.Cog_UpdateTickMain(root.cogs, 0.1f);
    // Also returns and clears what was recorded since the last call outside a tick, such as by
    // DoSoftRestart.
    return std::exchange(calls, {});
  }
};

TEST_F(SequencerTest, StepBeginsInTheFrameInWhichItsLastDependencyEnds) {
  EXPECT_EQ(Tick(), "A.enter B.enter ");
  EXPECT_FLOAT_EQ(bar, 0);
  isDone["A"] = true;
  EXPECT_EQ(Tick(), "A.exit ");
  // One of four steps has ended, and the startup's part of the bar is 0.3 wide. C still waits for
  // B.
  EXPECT_FLOAT_EQ(bar, 0.3f / 4);
  isDone["B"] = isDone["C"] = true;
  // C is already set to finish but was entered after this tick's updates, so it exits in the next
  // one.
  EXPECT_EQ(Tick(), "B.exit C.enter ");
  EXPECT_EQ(Tick(), "C.exit D.enter ");  // D's other dependency is never registered, so it is ignored
  EXPECT_TRUE(sequencer.IsSequenceRunning());
  isDone["D"] = true;
  EXPECT_EQ(Tick(), "D.exit ");
  EXPECT_FLOAT_EQ(bar, 0.3f);
  EXPECT_FALSE(sequencer.IsSequenceRunning());
  EXPECT_EQ(Tick(), "");
}

TEST_F(SequencerTest, RestartAbortsRunningStepsAndCreatesNewOnes) {
  int aborted = 0;
  sequencer.ActionSeq_OnFragmentEnded = [&](const FragmentEndedEvent& event) { aborted += event.wasAborted; };
  isDone["A"] = true;
  Tick();
  sequencer.DoSoftRestart();
  // A had already exited and isn't aborted, yet it runs again as a new object.
  EXPECT_EQ(std::exchange(calls, {}), "B.abort A.enter B.enter ");
  EXPECT_EQ(aborted, 1);
  EXPECT_FLOAT_EQ(bar, 0);
  EXPECT_TRUE(sequencer.IsRestart());
  // A temporary will do, because the lookup goes by type name.
  EXPECT_TRUE(sequencer.WasDoneBefore(StepA()));
  EXPECT_FALSE(sequencer.WasDoneBefore(StepB()));
  isDone["B"] = isDone["C"] = isDone["D"] = true;
  // Three ticks finish the run: A and B exit and C enters, C exits and D enters, D exits. The
  // fourth finds nothing to do.
  for (int i = 0; i < 4; ++i) Tick();
  EXPECT_FALSE(sequencer.IsSequenceRunning() || sequencer.IsRestart());
}

TEST_F(SequencerTest, FailingStepStopsTheStartupUntilARestart) {
  isDone["A"] = isDone["B"] = true;
  failingStep = "A.exit";
  // B is done too, but the failure of A ends the tick before B is updated.
  EXPECT_EQ(Tick(), "A.enter B.enter A.exit ");
  EXPECT_EQ(Tick(), "");
  EXPECT_TRUE(sequencer.IsSequenceRunning());
  EXPECT_TRUE(windows->Peek(Layer("Critical")));  // asks the player to restart
  failingStep.clear();
  sequencer.DoSoftRestart();
  // The first three calls come from the restart and the rest from the tick. A isn't aborted, since
  // it had left the running steps before its exit threw.
  EXPECT_EQ(Tick(), "B.abort A.enter B.enter A.exit B.exit C.enter ");
}

}  // namespace
}  // namespace WylApp
