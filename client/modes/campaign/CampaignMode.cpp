/*
 * Runs a visit to the campaign, whose map is a window and not a scene. OnTransitioningIn opens the
 * map with a callback that notes in m_isMapClosed whether the player closed it without entering a
 * battle, and Update turns that note into a transition back to the mode remembered in
 * CampaignManager. On the way out the map outlives the other windows: Unregister spares it,
 * OnTransitioningOut sends it an event, and Cleanup finally closes it.
 */
#include "client/modes/campaign/CampaignMode.h"

#include <utility>

#include "client/fx/VFXManager.h"
#include "client/modes/campaign/CampaignModeInitData.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/campaign/CampaignActions.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "client/progression/tours/TourManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/sdk/hub/Hub.h"
#include "client/store/OffersManager.h"
#include "client/ui/hud/SharedHUD.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "engine/scene/World.h"

namespace WylGameplay {

using Hux::WindowManager;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;

static constexpr const char* kCampaignPopup = "CampaignPopup";

static const Table<std::string> kSilence;  // the campaign's map is drawn on paper, so it has no ambient sounds

// ---- Entering the mode

engine::Routine CampaignMode::Prepare(TransitionStatePtr state) {
  if (auto* tracker = ViewStateTracker::Instance()) tracker->Push(ViewStateTracker::GameMode::Campaign);
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Campaign, HUDCurrencyFlags::Minimal);
  ::OffersManager::MaybeShowOfferForTrigger("campaign_update");
  const std::string& from = state->FromModeName;
  // Only the world map and the base are remembered as places to return to. After a campaign battle
  // the earlier value stays, so closing the map doesn't lead back into combat.
  if (from == GameModeCog::MODE_WORLD || from == GameModeCog::MODE_REGION)
    CampaignManager::Instance()->FromModeName = from;
  // A note left from an earlier visit would make Update leave the campaign at once.
  m_isMapClosed = false;
  co_return;
}

engine::Routine CampaignMode::OnTransitioningIn(TransitionStatePtr state) {
  const auto& sounds = BalanceDataFacade::Instance().Section(&BalanceData::audio);
  m_audioMusic.startAudio(sounds.WorldMusic, kSilence, kSilence, sounds.WorldMix);
  Dispatcher::Dispatch(CampaignInitialized());
  CampaignManager::Instance()->EnterMode();
  gameObject = engine::SceneObject::Create("CampaignModeComponents");
  gameObject->Add<VFXManagerBehaviour>()->LOD = VFXLOD::High;
  co_await m_hud.ShowShared(HomeButtonType::Region);
  co_await engine::NextFrame();

  const auto* initData = state->Data.GetIf<CampaignModeInitData>();
  // The exchange empties HighlightNID, so that the node is pointed out once and not again on the
  // next visit. It takes precedence over the node in the init data.
  std::string nid = std::exchange(CampaignManager::Instance()->HighlightNID, {});
  if (nid.empty() && initData) nid = initData->nid;
  ::OffersManager::EnableOffersListener(true);
  CampaignPopup::Open({this, &CampaignMode::OnCombatPopupClosed}, nid, state->FromModeName);
}

// ---- Leaving the mode

void CampaignMode::OnCombatPopupClosed(bool isEnteringCombat) { m_isMapClosed = !isEnteringCombat; }

// Changes the mode here and not in OnCombatPopupClosed, because no transition can begin during another one.
WylStateMachine::State::Result CampaignMode::Update(float dt) {
  // Cleared as it is read, so that one closing of the map starts one transition.
  if (std::exchange(m_isMapClosed, false)) {
    const std::string& from = CampaignManager::Instance()->FromModeName;
    // FromModeName is empty if the campaign was never entered from the world map or the base; the
    // base is the default then.
    GameModeCog::GetInstance()->TransitionTo(from.empty() ? GameModeCog::MODE_REGION : std::string_view(from));
  }
  return GameMode::Update(dt);
}

// Closes all windows except the map, which stays open during the transition.
void CampaignMode::Unregister(TransitionStatePtr) {
  TourManager::Instance().HidePreviousPointer();
  if (auto* windows = WindowManager::Instance())
    windows->CloseAll({}, /*forceDisableAllWindowCloseCallbacks=*/false, QueltWindowLayer::GameplayOverlay());
}

engine::Routine CampaignMode::OnTransitioningOut(TransitionStatePtr state) {
  const std::string& to = state->ToModeName;
  m_audioMusic.stopAudio(to == GameModeCog::MODE_COMBAT || to == GameModeCog::MODE_REGION);
  // Only the components go here. The map is a window of its own and remains until Cleanup.
  engine::Destroy(gameObject);
  const auto* windows = WindowManager::Instance();
  const auto map = windows ? windows->GetWindow(QueltWindowLayer::GameplayOverlay(), kCampaignPopup) : nullptr;
  if (map && map->window) map->window->HandleBroadcastEvent("OnTransitioningOut", {});
  ::OffersManager::EnableOffersListener(false);
  co_return;
}

engine::Routine CampaignMode::Cleanup(TransitionStatePtr) {
  CampaignModeTransition().TransitionComplete();
  co_return;
}

void CampaignModeTransition::TransitionComplete() const {
  if (auto* windows = WindowManager::Instance()) windows->Close(QueltWindowLayer::GameplayOverlay(), kCampaignPopup);
}

}  // namespace WylGameplay
