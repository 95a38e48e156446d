#pragma once

#include <atomic>
#include <cstddef>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/kernel/Cog.h"
#include "client/kernel/CritProtect.h"
#include "client/kernel/WylLogger.h"
#include "client/startup/IStartFrag.h"
#include "client/startup/StartupRuntimeInfo.h"
#include "client/startup/Stopwatch.h"

namespace WylApp {

class StartupMetrics;
struct StartupPreferencesAndOverrides;

struct SequencerStartEvent {
  bool isRestart = false;
};
struct SequencerDoneEvent {};
struct FragmentBegunEvent {
  std::string fragmentName;
};
struct FragmentEndedEvent {
  std::string fragmentName;
  bool wasAborted = false;
};

// Takes the client from its first frame to its first mode. Each fragment of the startup begins as soon as all its
// dependencies have finished, so independent ones run side by side. The startup begins in the first frame, and starts
// over after a lost session.
//
// If a fragment throws on the main thread, the startup stops and the player is asked to restart it.
class StartupSequencer : public WylCommon::Cog<StartupSequencer> {
 public:
  using Registry = std::function<void(StartupSequencer&)>;  // registers the fragments of one run

  StartupSequencer();
  explicit StartupSequencer(Registry registry) : registerFragments_(std::move(registry)) {}

  Hux::Action<const SequencerStartEvent&> ActionSeq_OnSequencerStarting;
  Hux::Action<const SequencerDoneEvent&> ActionSeq_OnSequencerComplete;
  Hux::Action<const FragmentBegunEvent&> ActionSeq_OnFragmentBegun;
  Hux::Action<const FragmentEndedEvent&> ActionSeq_OnFragmentEnded;

  bool IsSequenceRunning() const { return flagSequencerInProgress; }
  bool IsRestart() const { return flagIsRestart; }
  // Whether this fragment has already finished before a restart, so that what it set up still exists.
  bool WasDoneBefore(const IStartFrag& fragment) const { return doneBefore_.contains(GetFragName(fragment)); }
  StartupRuntimeInfo& SharedStartupRuntimeInfo() { return sharedStartupRuntimeInfo; }
  static StartupPreferencesAndOverrides& PrefsStartupOverrides();  // default values if the scene has none

  // Aborts the running fragments and starts over with new ones. Fragments must not call it.
  void DoSoftRestart();

  void RegisterFragment(std::unique_ptr<IStartFrag> fragment);  // throws std::logic_error if already registered

  // Call this in StartFrag_Init: AddDependency<StartFrag_ZentroLogin, StartFrag_InitAdjust>(*this).
  template <class... Awaited>
  void AddDependency(const IStartFrag& depender) {
    (AddDependency(depender, GetFragName<Awaited>()), ...);
  }

  static std::string GetFragName(const IStartFrag& fragment) { return engine::ShortTypeName(typeid(fragment)); }
  template <class T>
  static std::string GetFragName() {
    return engine::ShortTypeName(typeid(T));
  }

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;
  void Cog_UpdateTickCogBackman(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  struct FragTrax {
    std::unique_ptr<IStartFrag> frag;
    std::string fragmentName;
    std::vector<std::string> listDependencies;  // unfinished dependencies
    Stopwatch durFragment{};                    // time since the fragment began
  };
  using Fragments = std::vector<std::shared_ptr<FragTrax>>;

  void AddDependency(const IStartFrag& depender, std::string awaited);
  void Begin(bool isRestart);
  void DropUnknownDependencies();
  void EnterEligibleFragments();
  bool UpdateRunningFragments(float dt);                   // returns whether any is still running
  bool Finish(const std::shared_ptr<FragTrax>& fragment);  // false if StartFrag_Exit fails
  void AbortRunningFragments();
  void Complete();
  void ShowProgress() const;
  // Calls the hook. If it throws, stops the startup and returns false.
  bool Try(const FragTrax& fragment, const std::function<void()>& hook);

  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<StartupSequencer>();
  const Registry registerFragments_;
  StartupRuntimeInfo sharedStartupRuntimeInfo;

  StartupMetrics* startupMetrics = nullptr;

  Fragments mapFragmentBucket;  // fragments that haven't begun, in the order of their registration
  WylCommon::CritProtect protectRunning_{"StartFrags"};
  Fragments listRunningFragments;  // changed only by the main thread, under protectRunning_
  std::set<std::string> doneBefore_;
  std::size_t totalFragCount = 0;
  Stopwatch stopwatch_;

  bool flagDoColdStartOnUpdate = true;
  std::atomic<bool> flagSequencerInProgress = false;
  bool flagIsRestart = false;
  bool hasFailed_ = false;  // a fragment has failed; reset by a restart
};

}  // namespace WylApp
