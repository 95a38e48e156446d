/*
 * Pays out chapter and daily rewards and lets tokens fly to the HUD. For a chapter,
 * showChapterEndModal pauses the other popups and opens the reward; closing it ends the pause,
 * sends the claim, starts the tokens and finally hands control back to CampaignPopup. Daily
 * rewards need no modal and go straight from the command to the tokens. The pause's ID is the only
 * state, and it must be released whether the modal or the window goes first.
 */
#include "client/progression/campaign/CampaignRewards.h"

#include "client/core/runtime/Coroutines.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/VFXManager.h"
#include "client/progression/campaign/CampaignActions.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/CampaignModals.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "client/session/commands/CampaignCommands.h"
#include "client/session/ZindleManager.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(CampaignRewards, engine::Component);

using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using WylGameplay::AudioManager;

// ---- The end of a chapter

bool CampaignRewards::showChapterEndModal() {
  constexpr float kTimeoutSeconds = 900;
  auto& campaign = *CampaignManager::Instance();
  for (const CampaignMap::Chapter& chapter : campaign.Map().Chapters()) {
    // Opens at most one reward per call. If the first chapter is claimed and the second is
    // finished, the second one opens.
    if (campaign.HasClaimedChapterReward(chapter.id) || !campaign.IsChapterFinished(chapter.id)) continue;
    // Starts before the modal opens and lasts at most 15 minutes. The ID is kept so that closing
    // the modal or destroying the component can end it.
    m_chapterFinishedQueueId = UISurfaceQueueManager::Instance()->PauseQueue(kTimeoutSeconds);
    OpenChapterEnd(std::string(chapter.id));
    return true;
  }
  return false;
}

void CampaignRewards::OpenChapterEnd(const std::string& cid) {
  // The modal can outlive this component, hence the checked reference. `cid` is copied because the
  // caller's string may be gone by then.
  UISurfaceQueueManager::CallWhenClosed(CampaignChapterEndModalContent::Open(cid), [rewards = engine::Ref(this), cid] {
    if (rewards) rewards->OnChapterEndModalClosed(cid);  // otherwise the reward waits for the next visit
  });
}

void CampaignRewards::OnDestroy() {
  // Covers a window that is destroyed while the reward is still open. After a normal close the ID
  // is already 0.
  if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->Finish(m_chapterFinishedQueueId);
}

void CampaignRewards::OnChapterEndModalClosed(const std::string& cid) {
  constexpr float kHudDelaySeconds = 1;
  // Clears the ID in the same step, so OnDestroy cannot end this pause a second time.
  UISurfaceQueueManager::Instance()->Finish(std::exchange(m_chapterFinishedQueueId, 0));
  ZindleManager::TryCommand(std::make_shared<Zindle::Campaign::CollectChapterReward>(cid));
  SpawnRewardDoobers(Vector3(0), kHudDelaySeconds);
  StartRoutine(GoToNextChapter());
}

engine::Routine CampaignRewards::GoToNextChapter() {
  constexpr float kFlightSeconds = 1.5f;
  // Leaves the tokens 1.5 s to fly before the map starts to move.
  co_await engine::Seconds(kFlightSeconds);
  Owner().Get<CampaignPopup>()->SetState(CampaignPopup::VisualState::ShowNextChapterStart);
}

// ---- Daily rewards

bool CampaignRewards::OnCollectAll(const Vector3& from) {
  constexpr float kHudDelaySeconds = 2;
  const auto& campaign = *CampaignManager::Instance();
  if (!campaign.CanCollect()) return false;
  // Also returns false if the command is refused, so tokens fly only for rewards that were really
  // requested.
  if (!ZindleManager::TryCommand(std::make_shared<Zindle::Campaign::CollectAll>())) return false;
  SpawnRewardDoobers(from, kHudDelaySeconds);
  Dispatcher::Dispatch(CampaignCollectAll{});
  return true;
}

// ---- Flying tokens

static engine::Routine PlayTravelSound() {
  co_await engine::Seconds(1);
  AudioManager::Play("ui_softcurrency_travel");
}

void CampaignRewards::SpawnRewardDoobers(const Vector3& from, float hudDelay) {
  constexpr int kTokens = 15, kMaxEffects = 1000;
  constexpr float kSize = 0.75f, kSpreadAngle = 120;
  // Sent before the tokens start, so that the count waits for them: 1 s for a chapter, 2 s for
  // daily rewards.
  Dispatcher::Dispatch(SetHUDCurrencyAnimationDelay{hudDelay, HUDCurrencyFlags::Camp, true});
  VFXManager::CreateFX("ui_buildMenuCTAVFX", from, engine::kNoRotation, Vector3(1), {}, kMaxEffects);
  auto* doobers = DooberManager::Instance();
  const auto* texts = FloatingTextManager::Instance();
  if (!doobers || !texts) return;
  engine::SceneObject& container = *texts->GetContainer();
  // The counter's position is converted to the container's space, whereas `from` is passed on as a
  // world position.
  const Vector3 counter =
      container.ToLocal(DooberManager::DooberAnchors.GetDooberAnchor(DooberAnchorsContainer::DOOBER_TYPE_CAMPAIGN));
  // The number of tokens is fixed and says nothing about the amount of the reward.
  for (int i = 0; i < kTokens; ++i) {
    doobers
        ->SpawnDoober(from, container,
                      {.itemId = std::string(DooberAnchorsContainer::DOOBER_TYPE_CAMPAIGN),
                       .prefab = DooberManager::PrefabType::Sprite},
                      {.target = counter, .angleRange = kSpreadAngle}, /*autoDestruct=*/true, /*useWorldPos=*/true)
        ->SetLocalScale(Vector3(kSize));
  }
  AudioManager::Play("ui_softcurrency_appear");
  // Runs outside any component, because this function is static and has none to start the routine
  // on.
  Hux::Coroutines::Run(PlayTravelSound());
}
