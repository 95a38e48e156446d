/*
 * Implements tour steps that bring the player to the home base, the world map, the islands or a
 * sacred site, and then show the spot there. Steps are polled through Update: Running means ask
 * again, Failure hands over to the next step of a selector, and Abort ends the tour, also when its
 * goal is reached. Most steps that change the game mode remember in a flag that the change has
 * begun, and then wait until the destination is ready. The sacred site steps pass their findings
 * along in a shared SiteSearch.
 */
#include "client/progression/tours/PlaceTours.h"

#include <algorithm>

#include "client/fx/CurveManager.h"
#include "client/kernel/WylLogger.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/modes/ave/AvEModeInitData.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/region/RegionModeInitData.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/tours/TourSteps.h"
#include "client/region/data/BaseData.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/world/HexUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/SelectionActions.h"
#include "client/world/sacred-sites/SiteLocationViews.h"
#include "engine/core/SetIfChanged.h"

using ReactiveViewLayer::Dispatcher;
using WylGameplay::GameModeCog;

// Begins a transition to another game mode. Returns false and does nothing while one is running.
static bool BeginTransition(std::string_view mode, engine::Value data = {}) {
  GameModeCog* modes = GameModeCog::GetInstance();
  // Callers stay Running after a false and try again in a later Update, so a tour that starts
  // during another transition is only delayed.
  if (modes->IsTransitioning()) return false;
  modes->TransitionTo(mode, std::move(data));
  return true;
}

// Whether to show the player the way instead of taking them there.
static bool ShouldPointToButton() {
  const int minLevelWithoutPointer =
      BalanceDataFacade::Instance().Section(&BalanceData::client_config).MinSHLevelForGoToModeWithoutPointer;
  // With a minimum level of 5, a player at level 4 is shown the button and one at level 5 is taken
  // there. In combat, the level doesn't matter and nobody is shown the button.
  return TourView().CurrentState().GMode != ReactiveViewLayer::ViewState::GameMode::Combat &&
         LocalPlayerUtils::GetCommonsLevel() < minLevelWithoutPointer;
}

static BTBehavior::Status WaitFor(bool isReady) {
  return isReady ? BTBehavior::Status::Success : BTBehavior::Status::Running;
}

bool BT_AtRegion::MeetsCondition() { return TourView().AtRegion(); }
bool BT_AtWorld::MeetsCondition() { return TourView().AtWorld(); }
BTBehavior::Status BT_IsRegionReady::Update() { return WaitFor(TourView().RegionReady()); }

// Also waits for the end of the transition, because it shows the HUD, which would cover a cinematic that has already
// begun. In a battle of the campaign, the player is asked before the transition. Aborts the tour if the player leaves
// the home base again: some tours would otherwise wait forever, and hold back the tutorial.
BTBehavior::Status BT_AutoGoToRegion::Update() {
  const bool isChanging = GameModeCog::IsTransitioning();
  if (TourView().AtRegion()) return WaitFor(TourView().RegionReady() && !isChanging);
  const bool isInBattle = TourView().CurrentState().GMode == ReactiveViewLayer::ViewState::GameMode::Combat;
  // In a battle the step keeps waiting, since the player may still be answering the question.
  // Outside of one, a finished transition that didn't end in the home base means that the player
  // has gone elsewhere.
  if (goingToRegion) return isChanging || isInBattle ? Status::Running : Status::Abort;
  goingToRegion = BeginTransition(GameModeCog::MODE_REGION,
                                  RegionModeInitData{.currentBaseId = LocalPlayerUtils::HomeBase()->baseId});
  return Status::Running;
}

BTBehavior::Status BT_GoToRegion::Update() {
  // Once the way is shown or the transition has begun, neither is repeated; the step only waits
  // for the home base.
  if (m_waitForRegion) return WaitFor(TourView().RegionReady());
  if (!ShouldPointToButton()) {
    m_waitForRegion = BeginTransition(GameModeCog::MODE_REGION);
  } else if (TourView().AtCampaign()) {
    m_waitForRegion = TourManager::Instance().PointToCampaignCloseButton();
    // Dispatched only once the close button is pointed at, not on each attempt.
    if (m_waitForRegion) Dispatcher::Dispatch(ClearSelectionAction());
  } else {
    m_waitForRegion = TourManager::Instance().PointToHomeButton();
  }
  return m_waitForRegion ? WaitFor(TourView().RegionReady()) : Status::Running;
}

BTBehavior::Status BT_GoToWorld::Update() {
  if (!m_waitForWorld) {
    m_waitForWorld =
        ShouldPointToButton() ? TourManager::Instance().PointToHomeButton() : BeginTransition(GameModeCog::MODE_WORLD);
  }
  return m_waitForWorld ? WaitFor(TourView().WorldReady()) : Status::Running;
}

BT_ComeToRegion::BT_ComeToRegion() {
  // In the home base this condition fails and with it the sequence, so BT_GoToRegion isn't reached
  // and no transition to the current mode begins.
  Add<BT_Not>(std::make_unique<BT_AtRegion>());
  Add<BT_GoToRegion>();
}

BTBehavior::Status BT_ShowDefaultHUD::Update() {
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default);
  return Status::Success;
}

BTBehavior::Status BT_PointToButton::Update() {
  // Reset on each Update, so that the time spent waiting for the button doesn't count toward the
  // timeout.
  TourManager::Instance().ResetTimout();
  return WaitFor(TourManager::Instance().PointToUnlockButton());
}

// ---- Positions in the home base, on the world map and on the islands

BT_GoToRegionPos::BT_GoToRegionPos(const engine::Vector3& position) {
  // Outside the home base, this step brings the player there. Inside, it fails, and the selector
  // goes on to the step that points at the position.
  Add<BT_ComeToRegion>();
  Add<BT_GoToRegionPosWhileInRegion>(position);
}

BTBehavior::Status BT_GoToRegionPosWhileInRegion::Update() {
  // The player may have left since the previous step; without this check, the step would wait for
  // a home base that isn't shown.
  if (!TourView().AtRegion()) return Status::Failure;
  if (!TourView().RegionReady()) return Status::Running;
  TourManager::Instance().PointToRegionPosition(pos, engine::Vector3(0));
  return Status::Abort;
}

BTBehavior::Status BT_GoToWorldPos::Update() {
  if (TourView().AtWorld()) {
    if (!TourView().WorldReady()) return Status::Running;
    TourManager::Instance().PointToWorldHex(sitePos);
    return Status::Abort;
  }
  // Stays false while another transition is running, so the request is repeated until it is
  // accepted.
  if (!goingToWorld) {
    goingToWorld =
        BeginTransition(GameModeCog::MODE_WORLD, WorldModeInitData{.worldType = WorldType::PrimaryContinent});
  }
  return Status::Running;
}

BT_GoToAvEPos::BT_GoToAvEPos(HexPos destinationPos, std::string instanceId, std::int64_t uid)
    : destinationPos(destinationPos), instanceId(std::move(instanceId)), uid(uid) {
  // The parameter of the same name has been moved from by now, so the member has to be tested.
  if (!this->instanceId.empty()) return;
  WylCommon::WylLogger::GetLogger<BT_GoToAvEPos>().Error("Cannot have null or empty instanceId");
}

BTBehavior::Status BT_GoToAvEPos::Go() {
  goingToAvE = BeginTransition(GameModeCog::MODE_AVE, AvEModeInitData{.aveInstanceId = instanceId});
  // Running even if the transition was refused: goingToAvE is then false, and the next Update
  // outside the islands calls Go again.
  return Status::Running;
}

BTBehavior::Status BT_GoToAvEPos::Update() {
  if (!TourView().AtAvE()) return goingToAvE ? Status::Running : Go();
  if (!TourView().AvEReady()) return Status::Running;
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  // The player can already be on the islands but in another instance, which takes a transition of
  // its own. While that runs, further calls of Go begin nothing.
  if (!instance || instance->_id != instanceId) return Go();
  // Looked up this late because the participants are only known once the data of the right
  // instance is there.
  if (destinationPos == HexPos::Invalid) {
    if (const auto* player = AvEUtils::GetParticipant(std::as_const(*instance), uid)) destinationPos = player->pos;
  }
  Dispatcher::Dispatch(CenterOnAvEHex{destinationPos});
  return Status::Abort;
}

// ---- Sacred sites

namespace {

struct SiteSearch {
  std::string item;
  bool onlyActive = false;
  bool isRequested = false, hasResponse = false;
  std::shared_ptr<const WorldShared::EntityData> closestSS;  // null: there is none
  std::int64_t opensInTS = 0;                                // 0: unknown

  void ChooseSite(const WorldManager::Entities* sites) {
    // Set before the early return, so that a reply without sites, or a missing home base, ends the
    // waiting as well and counts as no site found.
    hasResponse = true;
    const auto home = WorldManager::HomeBaseEntity();
    if (!sites || !home) return;
    const auto distanceTo = [&](const auto& site) {
      return WorldShared::HexUtils::GetHexDistance(home->pos.next, site.pos.next);
    };
    for (const auto& site : *sites) {
      // With onlyActive, an inactive site can't be chosen, but its expireTS tells when it opens,
      // and the earliest is kept: 500 and 300 give 300, while 0 is skipped as unknown. Without
      // onlyActive, inactive sites compete by distance like the others and opensInTS stays 0.
      if (!onlyActive || site->ssState != WorldShared::SacredSiteState::Inactive) {
        // The strict comparison keeps the first of several sites at the same distance.
        if (!closestSS || distanceTo(*site) < distanceTo(*closestSS)) closestSS = site;
      } else if (site->expireTS > 0) {
        opensInTS = opensInTS == 0 ? site->expireTS : std::min(opensInTS, site->expireTS);
      }
    }
  }
};

struct BT_SacredSitesBehavior : BTBehavior {
  explicit BT_SacredSitesBehavior(std::shared_ptr<SiteSearch> shared) : m_shared(std::move(shared)) {}
  // Shared with the request, whose reply may arrive after the tour has ended.
  const std::shared_ptr<SiteSearch> m_shared;
};

struct BT_PrefetchSacredSites : BT_SacredSitesBehavior {
  using BT_SacredSitesBehavior::BT_SacredSitesBehavior;
  Status Update() override {
    constexpr auto kType = static_cast<std::int32_t>(WorldShared::EntityType::SacredSite);
    auto* world = Hux::Zentro::Hub::Find<WorldManager>();
    // SetIfChanged is true only the first time, so the request is sent once, however often the
    // step is polled. Until a WorldManager exists, nothing is marked as requested.
    if (world && engine::SetIfChanged(m_shared->isRequested, /*value=*/true)) {
      world->GetEntitiesByType(LocalPlayerUtils::cid(), kType,
                               [search = m_shared](const WorldManager::Entities* sites) { search->ChooseSite(sites); });
      return Status::Running;
    }
    // Failure is the normal result here: it makes the selector go on to the next step, whether or
    // not a site was found.
    return m_shared->hasResponse ? Status::Failure : Status::Running;
  }
};

struct BT_FBGoToWorldOrShowPopup : BT_SacredSitesBehavior {
  using BT_SacredSitesBehavior::BT_SacredSitesBehavior;
  Status Update() override {
    if (m_shared->closestSS) {
      // Failure again passes control on, this time to the camera step, once the world map is
      // ready.
      if (TourView().AtWorld()) return TourView().WorldReady() ? Status::Failure : Status::Running;
      if (!m_goingToWorld && RegionManager::Instance()) m_goingToWorld = BeginTransition(GameModeCog::MODE_WORLD);
      return Status::Running;
    }
    if (!m_shared->item.empty()) GotoSacredSiteView::Open(m_shared->item, m_shared->opensInTS);
    // Ends the tour before BT_FBGoToSacredSite, which uses closestSS without checking it for null.
    return Status::Abort;
  }
  bool m_goingToWorld = false;
};

struct BT_FBGoToSacredSite : BT_SacredSitesBehavior {
  using BT_SacredSitesBehavior::BT_SacredSitesBehavior;
  Status Update() override {
    constexpr float kZoom = 1.5f, kSeconds = 4.5f;
    const CurveManager& curves = CurveManager::Instance();
    // Without a camera director the movement is skipped, and the tour ends all the same.
    if (auto* camera = WorldCameraStore::Instance().CameraDirector()) {
      camera->MoveTo(HexGrid::HexToWorld(m_shared->closestSS->pos.next), kZoom, kSeconds, curves.SacredSiteMoveCurve,
                     curves.SacredSiteZoomCurve);
    }
    return Status::Abort;
  }
};

}  // namespace

BT_GoToNearestSacredSite::BT_GoToNearestSacredSite(const std::string& item, bool onlyActive) {
  const auto shared = std::make_shared<SiteSearch>();
  shared->item = item;
  shared->onlyActive = onlyActive;
  // The order matters: the search has to be answered before the second step reads closestSS, and
  // the third needs both a site and the world map.
  Add<BT_PrefetchSacredSites>(shared);
  Add<BT_FBGoToWorldOrShowPopup>(shared);
  Add<BT_FBGoToSacredSite>(shared);
}
