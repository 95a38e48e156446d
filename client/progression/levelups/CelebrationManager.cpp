#include "client/progression/levelups/CelebrationManager.h"

#include "client/army/units/NewArmyPopup.h"
#include "client/progression/levelups/ChaseScorePopup.h"
#include "client/progression/levelups/LevelUpPopup.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/PlayerInfoOverlay.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

using Hux::Zentro::Hub;
using Hux::Zentro::LevelRewardsManager;
using Hux::Zentro::LevelRewardsStatus;
using Hux::Zentro::LevelUpNode;
using Hux::Zentro::StatsManager;

static constexpr std::string_view kChaseScore = "pcs";

static engine::Ref<CelebrationManager> celebrationManager;

CelebrationManager* CelebrationManager::Instance() { return celebrationManager.Get(); }

void CelebrationManager::Init() {
  if (!celebrationManager) {
    engine::SceneObject* object = engine::SceneObject::Create("CelebrationManager");
    object->KeepAcrossScenes();
    celebrationManager = object->Add<CelebrationManager>();
  }
  celebrationManager->BeginSession();
}

void CelebrationManager::BeginSession() {
  StopListening();
  StopRoutine(m_levelUpWait);
  for (int* item : {&m_levelUpItem, &m_chaseQueueItem}) {  // left from the previous session, possibly of another player
    if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->Finish(*item);
    *item = -1;
  }
  Listen<LevelRewardsManager>(&LevelRewardsManager::OnLevelChange, &CelebrationManager::OnLevelUpped);
  Listen<StatsManager>(&StatsManager::OnStatChange, &CelebrationManager::OnChaseScoreChanged);
  m_oldChaseScore = LocalPlayerUtils::GetStat(kChaseScore);
}

// ---- Levels

void CelebrationManager::OnLevelUpped(const LevelRewardsStatus&) {
  StopRoutine(m_levelUpWait);
  m_levelUpWait = StartRoutine(AwaitIdle());
}

engine::Routine CelebrationManager::AwaitIdle() {
  using ReactiveViewLayer::ViewStateTracker;
  constexpr float kMinIdleSeconds = 1;
  for (float idleSeconds = 0; idleSeconds < kMinIdleSeconds;) {
    co_await engine::NextFrame();
    const auto* tracker = ViewStateTracker::Instance();
    const bool isIdle = !tracker || tracker->CurrentState().View == ViewStateTracker::ViewMode::Idle;
    idleSeconds = isIdle ? idleSeconds + engine::time::FrameTime() : 0;
  }
  DisplayLevelUpScreen();
}

// If the player gained several levels at once, shows only the highest one.
void CelebrationManager::DisplayLevelUpScreen() {
  auto* levels = Hub::Find<LevelRewardsManager>();
  auto* surfaces = UISurfaceQueueManager::Instance();
  std::optional<LevelUpNode> highest;
  while (levels) {
    auto next = levels->GetNextLevelUp(LevelRewardsStatus::DefaultCategory);
    if (!next) break;
    highest = std::move(next);
  }
  if (!surfaces || !highest || highest->NewLevel < 2) return;
  const auto showLevel = [](const engine::Value& level, const engine::Action<>& done) {
    LevelUpPopup::Open(level.As<LevelUpNode>(), done);
  };
  m_levelUpItem = surfaces->Add(showLevel, /*triggerDelay=*/0, UISurfaceQueueManager::kNoTimeout, *highest,
                                UISurfaceQueueManager::TriggerFlags::WaitForIdleView);
}

// ---- Renown

void CelebrationManager::OnChaseScoreChanged(const std::string& stat) {
  if (stat != kChaseScore) return;
  m_chaseScore = LocalPlayerUtils::GetStat(kChaseScore);
  if (m_chaseScore <= m_oldChaseScore) return;
  const std::int64_t oldUid = std::exchange(m_lastChaseUID, LocalPlayerUtils::uid());
  // The first gain after the start of the game or a change of player is not celebrated.
  const bool isFirst = m_oldChaseScore == 0 || oldUid != m_lastChaseUID;
  if (isFirst) m_oldChaseScore = m_chaseScore;
  // Gains during the tutorial are celebrated together with the first gain afterwards.
  if (isFirst || NUEStore::Instance().GetState()->NUEActive()) {
    constexpr float kSeconds = 0.1f;
    return PlayerInfoOverlay::SetChaseFeedbackDelay(kSeconds);  // the HUD counts the gain without a celebration
  }
  DisplayChaseScoreScreen();
}

// Queues the screen. It will include renown that is gained while it waits for its turn.
void CelebrationManager::DisplayChaseScoreScreen() {
  constexpr float kTimeoutSeconds = 0.2f;  // the next celebration does not wait until the screen has closed
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (!surfaces || m_chaseQueueItem >= 0) return;
  m_chaseQueueItem = surfaces->Add({this, &CelebrationManager::DisplayChaseFeedback}, /*triggerDelay=*/0,
                                   kTimeoutSeconds, {}, UISurfaceQueueManager::TriggerFlags::WaitForPopupsToClose);
}

void CelebrationManager::DisplayChaseFeedback(const engine::Value&, const engine::Action<>& done) {
  const std::int32_t gain = m_chaseScore - m_oldChaseScore;
  m_chaseQueueItem = -1;
  m_oldChaseScore = std::exchange(m_chaseScore, 0);
  // Closes the previous screen if it is still open.
  Hux::WindowManager::Instance()->Close(QueltWindowLayer::Overlay(), ChaseScorePopup::NAME);
  UISurfaceQueueManager::CallWhenClosed(ChaseScorePopup::Open(gain), done);
}

// ---- Armies

void CelebrationManager::DisplayNewArmyScreen() {
  constexpr float kTimeoutSeconds = 900;
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (!surfaces) return;
  surfaces->Add([](const engine::Value&, const engine::Action<>& done) { NewArmyPopup::Open(done); },
                /*triggerDelay=*/0, kTimeoutSeconds);
}
