/*
 * Leads the player to the campaign's map and from there into battles. CampaignStore receives
 * dispatched actions: a chosen army goes to CampaignManager::StartCombat, after a question during
 * maintenance, and a click on the campaign goes to OpenCampaign and Enter. Enter then celebrates
 * the unlocking, moves the camera to the ship or switches the mode directly. The first two wait in
 * EnterAfter, and m_isEntering rejects further entries until that wait is over.
 */
#include "client/progression/campaign/CampaignStore.h"

#include <vector>

#include "client/fx/AudioClick.h"
#include "client/modes/campaign/CampaignModeInitData.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/progression/campaign/CampaignActions.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/anim/Animator.h"

using engine::Animator;
using Hux::WindowManager;
using ReactiveViewLayer::Dispatcher;
using WylGameplay::GameModeCog;
using WylGameplay::VisualTransitionCog;

// ---- Starting battles

CampaignStore::CampaignStore() {
  RegisterHandler(&CampaignStore::HandleAssembleAndStartCampaignBattle);
  RegisterHandler(&CampaignStore::HandleCampaignClicked);
}

void CampaignStore::StartCombat(const Assembled& action) {
  CampaignManager::Instance()->StartCombat(action.commanderId, action.armyId, action.nid);
}

void CampaignStore::HandleAssembleAndStartCampaignBattle(const Assembled& action) {
  // Closes the army choice before anything else, so a player who cancels the question below is
  // back at the map.
  WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup());
  const auto* session = WylApp::NetZentroFusionCog::GetInstance();
  // Without a session there is no maintenance to ask about, and the battle starts directly.
  if (!session || !session->SoftMaintenance()) return StartCombat(action);
  // The answer comes after this handler has returned, so the callback keeps its own copy of the
  // action. Cancelling simply starts nothing.
  GenericModal::Open({.title = "ID_UI_SOFT_MAINTENANCE",
                      .msg = "ID_CAMPAIGN_MAINTENANCE_MSG",
                      .leftButtonText = "ID_OK",
                      .rightButtonText = "ID_CANCEL"},
                     [action](bool isConfirmed) {
                       if (isConfirmed) StartCombat(action);
                     });
}

void CampaignStore::HandleCampaignClicked(const CampaignClicked& action) {
  // Checked before the sound, so a disabled campaign gives no response at all.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::CAMPAIGN)) return;
  AudioClick::Play();
  CampaignManager::OpenCampaign({}, action.fromMode);
}

// ---- Opening the map

namespace {

constexpr float kCelebrationSeconds = 3, kCameraPanSeconds = 0.2f;

void GoToMap(const std::string& nid) {
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_CAMPAIGN, CampaignModeInitData{.nid = nid});
}

// Opens the map after a delay, and blocks all input until then.
engine::Routine EnterAfter(float seconds, std::string nid, bool& isEntering) {
  // Refers to the manager's m_isEntering, which must outlive the wait. `nid` is taken by value
  // because the caller's string may be gone when the routine resumes.
  isEntering = true;
  // Compared again after the wait: if it was 4 and is now 5, the map is not opened.
  const int session = Hux::Zentro::Hub::Instance()->Session();
  auto* transition = VisualTransitionCog::GetInstance();
  if (transition) transition->SetTransitioningOverride(true);
  co_await engine::Seconds(seconds);
  // Input is released before the session is compared, so it does not stay blocked when the map is
  // not opened.
  if (transition) transition->SetTransitioningOverride(false);
  isEntering = false;
  if (session == Hux::Zentro::Hub::Instance()->Session()) GoToMap(nid);  // otherwise the game is restarting
}

}  // namespace

void CampaignManager::OpenCampaign(const std::string& highlightNid, std::string_view fromMode) {
  if (CampaignManager* campaign = Instance()) campaign->Enter(highlightNid, fromMode);
}

void CampaignManager::Enter(const std::string& highlightNid, std::string_view fromMode) {
  // A second tap during the camera's 0.2 s or the celebration's 3 s ends here, as does a campaign
  // without chapters.
  if (m_isEntering || Map().Chapters().empty()) return;
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::TO_CAMPAIGN)) return;
  const std::string ship = BySide("Campaign_Tehlani", "Campaign_Kovant");

  // If the ship is not in the scene, the flag stays set and the celebration waits for a later
  // entry.
  engine::SceneObject* object = m_playUnlockCelebration ? RegionGameObjectStore::Instance().Get(ship) : nullptr;
  if (object) {
    // Cleared even if the ship has no animators; the entry then goes on in the ordinary way.
    m_playUnlockCelebration = false;
    std::vector<Animator*> animators;
    object->GetAllInChildren(animators, engine::Inactive::Included);
    if (!animators.empty()) {
      WindowManager::Instance()->CloseAll();
      for (Animator* animator : animators) animator->SetBool("Unlocked", /*value=*/true);
      Dispatcher::Dispatch(UnlockCampaignObject{});
      StartRoutine(EnterAfter(kCelebrationSeconds, highlightNid, m_isEntering));
      return;
    }
  }
  // Only the region has a camera to move to the ship. From a battle, for example, the mode changes
  // at once.
  if (fromMode != GameModeCog::MODE_REGION) return GoToMap(highlightNid);
  WindowManager::Instance()->CloseAll();
  const auto position = LocalBuildingUtils::GetLocatorPosition(ship);
  // The movement takes as long as the wait below, so the map opens when the camera arrives.
  // Without a position the wait still happens.
  if (position && RegionManager::Instance()) RegionManager::Instance()->MoveToPos(*position, {}, {}, kCameraPanSeconds);
  StartRoutine(EnterAfter(kCameraPanSeconds, highlightNid, m_isEntering));
}
