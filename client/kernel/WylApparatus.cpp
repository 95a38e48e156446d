#include "client/kernel/WylApparatus.h"

#include "client/core/runtime/BugsnagNox.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/kernel/CogRegistry_Apparatus.h"
#include "client/kernel/SceneStacker.h"
#include "client/kernel/WylLumberjack.h"
#include "engine/core/Random.h"
#include "engine/core/Thread.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"

namespace WylApp {

using namespace WylCommon;

REGISTER_CLASS(WylApparatus, engine::Component);

namespace {

constexpr std::string_view BUGSNAG_CLIENT_OVERRIDE_KEY = "bugsnag.client.override";

// Runs a step of the client's life cycle. An exception is reported, then passed on to the engine.
void Step(WylLogger& log, std::string_view message, auto&& step) {
  try {
    step();
  } catch (...) {
    log.ReportException(std::current_exception(), /*suppressed=*/false, message);
    throw;
  }
}

void NameMainThreadIfItIsNameless() {
  static int indexNextUnknownThread = 0;
  if (engine::ThreadName().empty()) engine::NameThread(fmt::format("Main_{:02}", indexNextUnknownThread++));
}

// Whether this run sends crash reports. By default, one run in a thousand does; the backend can set another number per
// thousand, and can select players whose runs all send them.
bool IsSampledForCrashReports() {
  const int rate = engine::preferences::Integer("bugsnag.sample.rate", 1);
  return engine::preferences::Integer(BUGSNAG_CLIENT_OVERRIDE_KEY) >= 1 || engine::random::Range(0, 1000) < rate;
}

void InitBugsnag() {
  if (!IsSampledForCrashReports() || engine::World::Instance().Find("Bugsnag")) return;
  engine::SceneObject* object = engine::SceneObject::Create("Bugsnag");
  object->KeepAcrossScenes();
  object->Add<BugsnagNox>();
  BugsnagNox::Start();
}

}  // namespace

void WylApparatus::OnCreate() {
  LoadTimeProfiler::LoadBegin("ColdBoot");  // restarts the measurement when the first scene is loaded again
  if (Live()) return;
  Owner().KeepAcrossScenes();
  NameMainThreadIfItIsNameless();
  WylLumberjack::HelloLumberjack();
  log = &WylLogger::GetLogger<WylApparatus>();
  InitBugsnag();
  cogGooeyTree = std::make_unique<CogGooeyTree>();
  mgrCogs = std::make_unique<CogManager>(*this);
  SetLive(this);  // cogs may look up others during their construction
  Step(*log, "Registry Inclusion", [this] {
    mgrCogs->IncludeThisRegistry(std::make_unique<CogRegistry_Apparatus>());
    mgrCogs->IncludeThisRegistry(std::make_unique<CogRegistry_GameplayNox>());
  });
}

void WylApparatus::OnEnable() {
  if (!mgrCogs) return;
  Step(*log, "Cog Prepare and AppFlow construct event", [this] {
    mgrCogs->PrepareCogs();
    appFlow = Apparatus_Cog<AppFlowEvents>();
    mgrDrudges = Apparatus_Cog<DrudgeManager>();
    appFlow->ShoutEvent(APPFLOW_AppConstruction);
  });
}

void WylApparatus::OnStart() {
  if (!mgrCogs) return;
  engine::World::Instance().onSceneLoaded += {this, &WylApparatus::OnLevelWasLoadedCallback};
}

void WylApparatus::OnLevelWasLoadedCallback(engine::Scene& scene, engine::World::Mode) {
  SceneStacker::GetInstance()->ShoutEvent(SCENETRANS_RawLoadDone, scene.BuildIndex());
}

void WylApparatus::OnUpdate() {
  if (!appFlow) return;
  ResumeCheck();
  mgrCogs->UpdateCogs_PostRender(engine::time::FrameTime());
}

void WylApparatus::OnPause(bool paused) {
  if (paused) {
    Pause();
  } else {
    ResumeCheck();
  }
}

void WylApparatus::ResumeCheck() {
  if (!appFlow || !flagApplicationIsPaused) return;
  flagApplicationIsPaused = false;
  appFlow->ShoutEvent(APPFLOW_AppResuming);
  mgrDrudges->ShoutCommence();
}

void WylApparatus::Pause() {
  if (!appFlow || flagApplicationIsPaused) return;
  flagApplicationIsPaused = true;
  mgrDrudges->ShoutConclude();
  appFlow->ShoutEvent(APPFLOW_AppPausing);
  LoadTimeProfiler::LoadAbort("ColdBoot");  // otherwise the pause would count as loading time
}

void WylApparatus::OnDisable() {
  if (!appFlow) return;
  Step(*log, "AppFlow destruct and Cog Finish", [this] {
    Pause();
    appFlow->ShoutEvent(APPFLOW_AppDestruction);
    mgrCogs->FinishCogs();
  });
}

void WylApparatus::OnDestroy() {
  if (!mgrCogs) return;
  engine::World::Instance().onSceneLoaded -= {this, &WylApparatus::OnLevelWasLoadedCallback};
  SetLive(nullptr);  // otherwise objects destroyed with one cog could look up cogs that are already gone
  Step(*log, "Cog Destruction", [this] { mgrCogs->AbandonCampaign(); });
  appFlow = nullptr;
  mgrDrudges = nullptr;
  mgrCogs = nullptr;
  WylLumberjack::ByeLumberjack();
  LoadTimeProfiler::LoadAbort("ColdBoot");
}

ISimLogicHooks* WylApparatus::Apparatus_GetSimLogicHooks() { return mgrCogs->CogMgr_FindThatIs<ISimLogicHooks>(); }

}  // namespace WylApp
