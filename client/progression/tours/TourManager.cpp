/*
 * Turns a request for a location or an item source into a tour and keeps that one tour running.
 * Such a request aborts the current tour, then Begin stores the new one, restarts the timeout and
 * launches the Run coroutine, which calls Step every quarter of a second until the tour is gone or
 * another has begun. GoThere stores the location and source before Begin, because the arrow
 * functions look up the item's icon through them while the tour runs. A null m_tour means that no
 * tour is running.
 */
#include "client/progression/tours/TourManager.h"

#include "client/combat/hud/CombatUIWindow.h"
#include "client/core/runtime/Coroutines.h"
#include "client/progression/tours/BT_BuildOrUpgradeBuildingTour.h"
#include "client/progression/tours/BT_CommanderTour.h"
#include "client/progression/tours/BT_CraftItemTour.h"
#include "client/progression/tours/BT_FindBuildingTour.h"
#include "client/progression/tours/BT_GachaTour.h"
#include "client/progression/tours/BT_GatherItemTour.h"
#include "client/progression/tours/BT_GiverTour.h"
#include "client/progression/tours/BT_OpenUIStackTour.h"
#include "client/progression/tours/BT_OpenUITour.h"
#include "client/progression/tours/BT_UnitTour.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/progression/tours/WorldTours.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/region/data/BuildingData.h"
#include "client/sdk/hub/Hub.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/core/Time.h"

using ItemType = LocationInfo::ItemType;
using Location = LocationInfo::Location;
using ReactiveViewLayer::ViewStateTracker;
using Status = BTBehavior::Status;

// ---- Choosing the tour

static TourManager::Tour MakeTour(const LocationInfo& location) {
  switch (location.itemType) {
    case ItemType::BuildingConfig:
      return std::make_unique<BT_BuildOrUpgradeBuildingTour>(location.item,
                                                             /*forceBuildUi=*/location.location == Location::BuildUI,
                                                             /*forcePointAtUpgradeButton=*/false);
    case ItemType::WorldPos: return std::make_unique<BT_GoToWorldPos>(location.instance.As<HexPos>());
    case ItemType::AvEPos:
      return std::make_unique<BT_GoToAvEPos>(location.instance.As<HexPos>(), location.instanceId, location.uid);
    case ItemType::SacredSite:
      // The second argument is true for a specific item and false for the bare "SacredSite".
      return std::make_unique<BT_GoToNearestSacredSite>(location.item, location.item != "SacredSite");
    default: return nullptr;
  }
}

static TourManager::Tour MakeTour(const ItemSourceInfo& source) {
  using enum ItemSourceInfo::ItemSourceType;
  static const LocationInfo nowhere;
  // An empty location replaces a missing one, so the code below needs no null checks. It is static
  // because `location` refers to it.
  const LocationInfo& location = source.location ? *source.location : nowhere;
  const auto* building = location.instance.GetIf<BuildingPtr>();
  // Craft and gather tours get a building only if the location names that very instance.
  // FindBuilding below takes it whatever the location type is.
  const BuildingPtr ownBuilding = building && location.location == Location::BuildingInstance ? *building : nullptr;
  // Craft and Gather come before the region check, so they keep their own tours even if their
  // location is a region position.
  if (source.sourceType == Craft) return std::make_unique<BT_CraftItemTour>(source.item, ownBuilding, location.item);
  if (source.sourceType == Gather) return std::make_unique<BT_GatherItemTour>(source.item, ownBuilding, location.item);
  // Decided before the switch, so a region position wins over the source type: an Upgrade source
  // with one leads to BT_GoToRegionPos, not to the build tour.
  if (location.location == Location::RegionPosition) {
    return std::make_unique<BT_GoToRegionPos>(location.instance.As<engine::Vector3>());
  }
  switch (source.sourceType) {
    case Order:
    case Upgrade:
      return std::make_unique<BT_BuildOrUpgradeBuildingTour>(location.item, /*forceBuildUi=*/false,
                                                             /*forcePointAtUpgradeButton=*/false);
    case Gacha: return std::make_unique<BT_GachaTour>(source.item);
    case Commander: return std::make_unique<BT_CommanderTour>(source.item);
    case Unit: return std::make_unique<BT_UnitTour>(location.item);
    case FindBuilding:
      return std::make_unique<BT_FindBuildingTour>(building ? *building : nullptr, location.instanceId);
    case OpenUI: return std::make_unique<BT_OpenUITour>(source.item);
    case OpenUIStack: return std::make_unique<BT_OpenUIStackTour>(source.item);
    case Giver: return std::make_unique<BT_GiverTour>(source.item, 0.f);
    case WorldHarvest:
    case Combat:
    case WorldLookAt: return std::make_unique<BT_WorldFindTour>(source);
    case AdvanceTeleport: return std::make_unique<BT_FindHexNearAllianceLeaderTour>(source);
    default: return nullptr;
  }
}

bool TourManager::GoThere(const LocationInfo& location) {
  // The current tour ends even if this call then returns false.
  CancelActiveTour();
  // Drops the source of an earlier request, otherwise this tour's arrows would show that item's
  // icon.
  ResetVars();
  Tour tour = MakeTour(location);
  if (!tour) return false;
  m_locationInfo = std::make_shared<LocationInfo>(location);
  Begin(std::move(tour));
  return true;
}

void TourManager::GoThere(const ItemSourceInfo& source) {
  using enum ItemSourceInfo::ItemSourceType;
  // This type only wraps a location. Without one, nothing happens and the current tour goes on.
  if (source.sourceType == Location) {
    if (source.location) GoThere(*source.location);
    return;
  }
  CancelActiveTour();
  m_sourceInfo = std::make_unique<ItemSourceInfo>(source);
  m_locationInfo = source.location;
  if (Tour tour = MakeTour(source)) return Begin(std::move(tour));
  // No tour is made for AvE unless its location is a region position, so a single arrow at the
  // button does the job.
  if (source.sourceType == AvE) PointToAvEButton();
}

// ---- The current tour

void TourManager::StartTour(Tour tour) {
  CancelActiveTour();
  ResetVars();
  Begin(std::move(tour));
}

void TourManager::Begin(Tour tour) {
  m_tour = std::move(tour);
  ResetTimout();
  if (auto* views = ViewStateTracker::Instance()) {
    const Hux::Action<> listener(this, &TourManager::OnViewStateChange);
    previousCanPointAtObjects = views->CanPointAtObjects();
    // Removing the listener first keeps it subscribed just once when this tour takes over from one
    // whose Run has not unsubscribed yet.
    views->OnViewStateChange -= listener;
    views->OnViewStateChange += listener;
  }
  Hux::Coroutines::Run(Run(++m_run));
}

void TourManager::CancelActiveTour() {
  // m_tour is already null while Terminate runs, so HasTour returns false there and a nested
  // cancel does nothing.
  if (const auto tour = std::exchange(m_tour, nullptr)) tour->Terminate(Status::Abort);
}

const std::type_info* TourManager::GetTourType() const {
  const BTBehavior* tour = m_tour.get();
  // Dereferencing gives the type of the concrete tour, not BTBehavior.
  return tour ? &typeid(*tour) : nullptr;
}

void TourManager::ResetTimout() { m_expireTimeStamp = engine::time::Game() + TIMEOUT_DURATION; }

void TourManager::ResetVars() {
  m_locationInfo = nullptr;
  m_sourceInfo = nullptr;
}

engine::Routine TourManager::Run(int run) {
  constexpr float kStepIntervalSeconds = 0.25f;
  while (m_tour && run == m_run) {
    Step();
    co_await engine::Seconds(kStepIntervalSeconds);
  }
  // The listener now belongs to the newer run, so it must stay subscribed.
  if (run != m_run) co_return;  // another tour has begun
  if (auto* views = ViewStateTracker::Instance()) {
    views->OnViewStateChange -= {this, &TourManager::OnViewStateChange};
  }
}

void TourManager::Step() {
  // Tick may start or cancel a tour, which replaces m_tour. This copy keeps the ticked tour alive
  // until the step is over.
  const std::shared_ptr<BTBehavior> tour = m_tour;
  if (CombatUIWindow::IsLeaveQuestionOpen()) ResetTimout();  // the answer may lead to the next step
  // A timeout set at game time 100 lets the tour go on through 115 and ends it at the first step
  // after that.
  if (tour->AllowTimeout() && engine::time::Game() > m_expireTimeStamp) return CancelActiveTour();
  Status status = Status::Invalid;
  if (!engine::Guarded("updating a guided tour", [&] { status = tour->Tick(); })) tour->Terminate(Status::Abort);
  // Success and Failure keep the tour, which is ticked again at the next step. If Tick does not
  // complete, the status is still Invalid and the tour is dropped. A tour that was started during
  // Tick is left alone.
  if (m_tour == tour && (status == Status::Invalid || status == Status::Abort)) m_tour = nullptr;
}

void TourManager::OnViewStateChange() {
  const auto* views = ViewStateTracker::Instance();
  const bool canPoint = views && views->CanPointAtObjects();
  // Reacts only to the change from able to unable to point, so an unrelated view change does not
  // remove the arrow.
  if (previousCanPointAtObjects && !canPoint) HidePreviousPointer();
  previousCanPointAtObjects = canPoint;
}

// The condition is a lambda, so it reads the manager's state whenever it is evaluated.
static const NUEStatus noActiveTours("NoActiveTours", [] { return !TourManager::Instance().HasTour(); });
