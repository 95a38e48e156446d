/*
 * Runs the startup as a graph of fragments. A run registers them all in mapFragmentBucket, and
 * those without open dependencies move to listRunningFragments and are entered. Each main tick
 * updates the running ones; a finished fragment is struck from the dependencies of those still
 * waiting, which may free them in the same tick. The run completes when both lists are empty. A
 * failure on the main thread freezes it until DoSoftRestart. Changes to the running list are made
 * under protectRunning_, because Cog_UpdateTickCogBackman walks it under the same lock.
 */
#include "client/startup/StartupSequencer.h"

#include <mutex>
#include <stdexcept>

#include "client/core/runtime/BugsnagNox.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/kernel/CogGooeyTree.h"
#include "client/kernel/CogManager.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/ProgressCog.h"
#include "client/startup/StartupFragmentRegistry.h"
#include "client/startup/StartupMetrics.h"
#include "client/startup/StartupPreferencesAndOverrides.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

namespace WylApp {

REGISTER_CLASS(StartupPreferencesAndOverrides, engine::Component);

StartupSequencer::StartupSequencer() : StartupSequencer(&StartupFragmentRegistry::AddFragmentsForExecution) {}

// ---- Registration

void StartupSequencer::RegisterFragment(std::unique_ptr<IStartFrag> fragment) {
  std::string name = GetFragName(*fragment);
  for (const auto& other : mapFragmentBucket) {
    if (other->fragmentName == name) throw std::logic_error(name + " is registered twice");
  }
  const auto registered = std::make_shared<FragTrax>(std::move(fragment), std::move(name));
  // Has to come before StartFrag_Init, because AddDependency looks its caller up in this list and
  // does nothing if it isn't there.
  mapFragmentBucket.push_back(registered);
  Try(*registered, [&] { registered->frag->StartFrag_Init(*this); });
}

void StartupSequencer::AddDependency(const IStartFrag& depender, std::string awaited) {
  for (const auto& fragment : mapFragmentBucket) {
    // Compares addresses, so a call has an effect only while the fragment is waiting. Once it has
    // been entered, it is no longer in the bucket.
    if (fragment->frag.get() != &depender) continue;
    auto& names = fragment->listDependencies;
    if (!engine::Contains(names, awaited)) names.push_back(std::move(awaited));
  }
}

// A fragment that waits for an unregistered one would block the startup forever.
void StartupSequencer::DropUnknownDependencies() {
  const auto isKnown = [this](const std::string& name) {
    return engine::Contains(mapFragmentBucket, name, &FragTrax::fragmentName);
  };
  for (const auto& fragment : mapFragmentBucket) {
    std::erase_if(fragment->listDependencies, [&](const std::string& name) {
      if (isKnown(name)) return false;
      log.Error("{0} waits for {1}, which is not registered", fragment->fragmentName, name);
      return true;
    });
  }
}

// ---- Execution

void StartupSequencer::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  startupMetrics = mgrCogs.CogMgr_GetCog<StartupMetrics>();
}

StartupPreferencesAndOverrides& StartupSequencer::PrefsStartupOverrides() {
  CogGooeyTree& tree = *CogGooeyTree::GetInstance();
  engine::SceneObject* object = tree.FindGooey("Configs:StartupOverrides");
  if (!object) object = tree.CreateGooey("Configs:StartupOverrides_Stubbed");
  return object->GetOrAdd<StartupPreferencesAndOverrides>();
}

void StartupSequencer::Cog_UpdateTickMain(WylCommon::CogManager&, float dt) {
  // The run begins here and not on construction. The fragments entered by Begin get their first
  // update in this same tick.
  if (std::exchange(flagDoColdStartOnUpdate, false)) {
    BugsnagNox::LeaveBreadcrumb("StartupSequencer::PrepColdStart");
    Begin(/*isRestart=*/false);
  }
  // After a failure the run still counts as in progress, so IsSequenceRunning() stays true until a
  // restart has completed.
  if (!flagSequencerInProgress || hasFailed_) return;
  const bool anyRuns = UpdateRunningFragments(dt);
  // Dependencies must not form a circle: its fragments would stay in the bucket, and the run would
  // never complete.
  if (!anyRuns && mapFragmentBucket.empty() && !hasFailed_) Complete();
}

void StartupSequencer::DoSoftRestart() {
  BugsnagNox::LeaveBreadcrumb("StartupSequencer::PrepSoftStart");
  // A restart before the first tick replaces the cold start; otherwise that tick would begin a
  // second run on top of this one.
  flagDoColdStartOnUpdate = false;
  mapFragmentBucket.clear();
  AbortRunningFragments();
  // After a completed run the segment is already closed. The segments of the aborted fragments end
  // first, inside this one.
  if (flagSequencerInProgress) LoadTimeProfiler::SegEnd("StartupSequencer");
  Begin(/*isRestart=*/true);
}

void StartupSequencer::Begin(bool isRestart) {
  LoadTimeProfiler::SegBegin("StartupSequencer");
  stopwatch_ = {};
  flagSequencerInProgress = true;
  flagIsRestart = isRestart;
  hasFailed_ = false;
  engine::NotifyAll("StartupSequencer.ActionSeq_OnSequencerStarting", ActionSeq_OnSequencerStarting,
                    SequencerStartEvent{isRestart});
  registerFragments_(*this);
  DropUnknownDependencies();
  // Taken before the first fragments leave the bucket, as they would otherwise be missing from the
  // total.
  totalFragCount = mapFragmentBucket.size();
  EnterEligibleFragments();
  ShowProgress();
}

void StartupSequencer::Complete() {
  BugsnagNox::LeaveBreadcrumb("StartupSequencer::SeqComplete");
  engine::log::Info("The start has ended after {} ms", stopwatch_.Millis());
  engine::NotifyAll("StartupSequencer.ActionSeq_OnSequencerComplete", ActionSeq_OnSequencerComplete,
                    SequencerDoneEvent{});
  // Cleared after the event, so its listeners can still ask IsRestart() about the run that is
  // ending.
  flagSequencerInProgress = flagIsRestart = false;
  LoadTimeProfiler::SegEnd("StartupSequencer");
}

void StartupSequencer::EnterEligibleFragments() {
  const auto isEligible = [](const auto& fragment) { return fragment->listDependencies.empty(); };
  Fragments eligible;
  // Keeps the order of registration. Both calls must use the same condition, or a fragment would
  // be lost or entered twice.
  std::ranges::copy_if(mapFragmentBucket, std::back_inserter(eligible), isEligible);
  std::erase_if(mapFragmentBucket, isEligible);
  // Held across StartFrag_Enter, so that a fragment gets no StartFrag_BackmanTick before it has
  // been entered.
  const std::lock_guard lock(protectRunning_);
  for (const auto& fragment : eligible) {
    if (hasFailed_) return;
    const std::string& name = fragment->fragmentName;
    listRunningFragments.push_back(fragment);
    BugsnagNox::LeaveBreadcrumb(name + "_Entered");
    engine::log::Info("{} begins", name);
    // The stopwatch has been running since registration; the reset leaves out the time spent
    // waiting.
    fragment->durFragment = {};
    LoadTimeProfiler::SegBegin("StartupSequencer", name);
    if (!Try(*fragment, [&] { fragment->frag->StartFrag_Enter(*this); })) return;
    engine::NotifyAll("StartupSequencer.ActionSeq_OnFragmentBegun", ActionSeq_OnFragmentBegun,
                      FragmentBegunEvent{name});
  }
}

bool StartupSequencer::UpdateRunningFragments(float dt) {
  // Finish removes entries from the member while this loop runs. The copy also keeps each fragment
  // alive until the loop is over.
  const Fragments running = listRunningFragments;
  for (const auto& fragment : running) {
    bool isDone = false;
    // Returning true after a failure keeps the caller from completing the run.
    if (!Try(*fragment, [&] { isDone = fragment->frag->StartFrag_UpdateUntilDone(*this, dt); })) return true;
    if (isDone && !Finish(fragment)) return true;
  }
  // Nothing is added during the loop, so a shorter list means that something finished. Dependents
  // are entered after all exits of this tick and get their first update in the next one.
  if (listRunningFragments.size() < running.size()) {
    EnterEligibleFragments();
    ShowProgress();
  }
  return !listRunningFragments.empty();
}

// Removes the fragment from the running ones before it exits, so that it isn't aborted as well.
bool StartupSequencer::Finish(const std::shared_ptr<FragTrax>& fragment) {
  const std::string& name = fragment->fragmentName;
  {
    const std::lock_guard lock(protectRunning_);
    std::erase(listRunningFragments, fragment);
  }
  for (const auto& waiting : mapFragmentBucket) std::erase(waiting->listDependencies, name);
  const bool hasExited = Try(*fragment, [&] { fragment->frag->StartFrag_Exit(*this); });
  // Survives restarts. A fragment whose exit threw isn't noted, so WasDoneBefore() doesn't vouch
  // for it.
  if (hasExited) doneBefore_.insert(name);
  const std::int64_t millis = fragment->durFragment.Millis();
  BugsnagNox::LeaveBreadcrumb(name + "_Exited");
  engine::log::Info("{} ends after {} ms", name, millis);
  // Null if Cog_Prepare was never called, as in the tests.
  if (startupMetrics) startupMetrics->RecordSeqDatapoint_FragmentDuration(name, millis);
  LoadTimeProfiler::SegEnd("StartupSequencer", name);
  engine::NotifyAll("StartupSequencer.ActionSeq_OnFragmentEnded", ActionSeq_OnFragmentEnded,
                    FragmentEndedEvent{name, false});
  return hasExited;
}

void StartupSequencer::AbortRunningFragments() {
  const std::lock_guard lock(protectRunning_);
  // Includes a fragment that threw in its enter or update, but not one that threw in its exit, as
  // Finish had already removed it.
  for (const auto& fragment : listRunningFragments) {
    const std::string& name = fragment->fragmentName;
    engine::Guarded("aborting the startup step " + name, [&] { fragment->frag->StartFrag_Abort(*this); });
    BugsnagNox::LeaveBreadcrumb(name + "_Aborted");
    LoadTimeProfiler::SegEnd("StartupSequencer", name);
    engine::NotifyAll("StartupSequencer.ActionSeq_OnFragmentEnded", ActionSeq_OnFragmentEnded,
                      FragmentEndedEvent{name, true});
  }
  listRunningFragments.clear();
}

void StartupSequencer::Cog_UpdateTickCogBackman(WylCommon::CogManager&, float dt) {
  if (!flagSequencerInProgress) return;
  // The main thread can't enter, finish or abort a fragment during this pass, so long ticks hold
  // it up.
  const std::lock_guard lock(protectRunning_);
  try {
    for (const auto& fragment : listRunningFragments) fragment->frag->StartFrag_BackmanTick(*this, dt);
  } catch (...) {
    log.ReportException(std::current_exception(), /*suppressed=*/false, "StartFrag Backman");
    throw;
  }
}

// The startup fills the first part of the loading bar.
void StartupSequencer::ShowProgress() const {
  // With 4 fragments, 2 waiting and 1 running, 4 - 2 - 1 = 1 has ended, which gives a quarter of
  // the range. No fragments at all count as finished, which also avoids dividing by zero.
  const std::size_t endedCount = totalFragCount - mapFragmentBucket.size() - listRunningFragments.size();
  const float fraction = totalFragCount ? static_cast<float>(endedCount) / static_cast<float>(totalFragCount) : 1;
  ReactiveViewLayer::Dispatcher::Dispatch(ProgressBarUpdateAction{fraction * ProgressCog::startFragProgBarRange});
}

bool StartupSequencer::Try(const FragTrax& fragment, const std::function<void()>& hook) {
  try {
    hook();
    return true;
  } catch (...) {
    log.ReportException(std::current_exception(), /*suppressed=*/true, fragment.fragmentName);
    hasFailed_ = true;
    NoxCriticalError::ShowError();  // has a button for a restart
    return false;
  }
}

}  // namespace WylApp
