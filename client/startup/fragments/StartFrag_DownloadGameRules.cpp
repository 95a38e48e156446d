/*
 * Brings the rules of the game from the backend into memory in two stages. Entering starts the
 * downloads, and AwaitDownload then polls them together with the managers that load their own
 * data. When everything is there, a labor reads the combat configs, and UpdateUntilDone waits for
 * its flag before it checks the result. Both stages end in Fail when something is missing, and the
 * startup then stays on this fragment.
 */
#include "client/startup/fragments/StartFrag_DownloadGameRules.h"

#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/kernel/LaborPoolCog.h"
#include "client/rules/BalanceDataManager.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/ConfigManager.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/Rules.h"
#include "client/rules/MapConfigManager.h"
#include "client/rules/PyxLocalizationManager.h"
#include "client/rules/RulesManager.h"
#include "client/rules/SpecialPowerConfigManager.h"
#include "client/rules/WorldRulesManager.h"
#include "client/session/AssetClientCog.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/ProgressActions.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"

namespace WylApp {

using ReactiveViewLayer::Dispatcher;

class StartFrag_DownloadGameRules::ReadCombatConfigs : public WylCommon::ILabor {
 public:
  void Labor_Run() override {
    config::ConfigManager::init();
    // Set last: whoever sees true in this atomic flag also sees all that init has written.
    isDone = true;
  }
  std::atomic<bool> isDone = false;
};

// Does not require every map, because an unreadable one only affects the battles on it.
static bool AreBattlesPossible() {
  return config::CombatConfigManager::IsLoaded() && config::CommanderLayoutConfigManager::IsLoaded() &&
         SpecialPowerConfigManager::IsLoaded() && !WylCombatSim::MapConfigManager::Instance()->mapLookup.empty();
}

void StartFrag_DownloadGameRules::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroLogin>(*this);
}

void StartFrag_DownloadGameRules::StartFrag_Enter(StartupSequencer&) {
  cogAssetClient = AssetClientCog::GetInstance();
  LoadTimeProfiler::SegBegin("DownloadGameRules.StartAllDownloads");
  cogAssetClient->StartAllDownloads();
}

bool StartFrag_DownloadGameRules::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  if (statFragment == enFragmentStates::DownloadAwait) AwaitDownload();
  // The state becomes PostDownloadWait only after reading_ has been set, so the pointer is not
  // null here. After Fail the state is DownloadError, and every later update ends on this line.
  if (statFragment != enFragmentStates::PostDownloadWait || !reading_->isDone) return false;
  // Asked only after the labor is done, because the labor fills what is tested here.
  if (!AreBattlesPossible()) {
    Fail();
    return false;
  }
  Dispatcher::Dispatch(MarkDownloadProgressComplete{ProgressFlags::ParseRules});
  LoadTimeProfiler::SegEnd("DownloadGameRules.PostDownloadAction");
  return true;
}

void StartFrag_DownloadGameRules::AwaitDownload() {
  const bool isLoaded[] = {RulesManager::Instance()->dataLoaded, PyxLocalizationManager::Instance()->dataLoaded,
                           WorldRulesManager::Instance()->dataLoaded, BalanceDataManager::Instance()->dataLoaded,
                           cogAssetClient->AreAllDownloadsComplete()};
  const auto count = std::ranges::count(isLoaded, true);
  if (count < std::ssize(isLoaded)) {
    // Adds up finished sources and fetched files into one number that serves only to notice
    // changes: 2 sources and 7 files make 9, and the next file makes 10.
    const int progress = static_cast<int>(count) + cogAssetClient->FetchCount();
    // Each change restarts the stopwatch, so the 60 seconds limit a standstill and not the whole
    // download. A slow connection may take longer as long as something keeps arriving.
    if (engine::SetIfChanged(progress_, progress)) sinceProgress_ = {};
    if (cogAssetClient->HasDownloadFailed() || sinceProgress_.Millis() > kTimeoutMillis) Fail();
    return;
  }
  // Ends the segment that StartFrag_Enter began. The one begun next is ended by UpdateUntilDone
  // once the configs are read.
  LoadTimeProfiler::SegEnd("DownloadGameRules.StartAllDownloads");
  LoadTimeProfiler::SegBegin("DownloadGameRules.PostDownloadAction");
  // The managers' dataLoaded flags do not show whether the parts needed later are present, so
  // these are checked separately.
  if (!DownloadSuccessful()) return Fail();
  Dispatcher::Dispatch(MarkDownloadProgressComplete{ProgressFlags::DownloadRules});
  reading_ = std::make_shared<ReadCombatConfigs>();
  WylCommon::LaborPoolCog::GetInstance()->QueueLaborTask(reading_);
  statFragment = enFragmentStates::PostDownloadWait;
}

bool StartFrag_DownloadGameRules::DownloadSuccessful() const {
  const auto& balanceData = BalanceDataManager::Instance()->balanceData;
  const auto& rules = RulesManager::Instance()->rules;
  // The order matters, because each pointer has to be tested before its members are read. Only the
  // first gap is named: rules without chapters give "rules.CampaignChapterConfig".
  const char* missingName = !balanceData                           ? "balanceData"
                            : !balanceData->global_values          ? "balanceData.global_values"
                            : !rules                               ? "rules"
                            : rules->CampaignChapterConfig.empty() ? "rules.CampaignChapterConfig"
                                                                   : nullptr;
  if (missingName) engine::log::Error("DownloadSuccessful {} == null", missingName);
  return !missingName;
}

// The button of the error window restarts the game.
void StartFrag_DownloadGameRules::Fail() {
  // Leaves both waiting states, so that the next update neither polls again nor opens a second
  // window.
  statFragment = enFragmentStates::DownloadError;
  LoadTimeProfiler::LoadAbort("ColdBoot");  // otherwise it would measure how long the player takes to react
  NoxCriticalError::ShowRulesDownloadFailed();
}

}  // namespace WylApp
