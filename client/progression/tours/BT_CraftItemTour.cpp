/*
 * Leads the player to the building that crafts an item, through the upgrades it still needs, and
 * to the item's craft button. The steps share the tour's `SourceBuilding` and run in sequence,
 * moving on when the window is open or the level is reached. A BTAbort at the end keeps the tour
 * from starting over.
 */
#include "client/progression/tours/BT_CraftItemTour.h"

#include "client/progression/tours/BuildingSteps.h"
#include "client/progression/tours/TourSteps.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/data/BuildingData.h"

bool BT_CraftItemTour::IsViewingMatchingCraftUI() const { return BuildingSteps::IsViewingWindowOf(SourceBuildingType); }

namespace {

struct BT_PointAtCraftBuilding : StepOf<BT_CraftItemTour> {
  using StepOf::StepOf;
  Status Update() override {
    if (!TourView().AtRegion() || !tour.SourceBuilding) return Status::Failure;
    if (tour.IsViewingMatchingCraftUI()) return Status::Success;
    BuildingSteps::PointOnce(m_pendingValidViewState, tour.SourceBuilding, NUEUtils::AllowPointingToBuildings());
    return Status::Running;
  }
  bool m_pendingValidViewState = true;
};

// Shows how to upgrade the building, and shows it again after each new level.
struct BT_UpgradeCraftBuilding : StepOf<BT_CraftItemTour> {
  // Without a building the level starts at 0, so a building that appears later and has level 1 by
  // then counts as changed and is pointed at.
  explicit BT_UpgradeCraftBuilding(BT_CraftItemTour& tour)
      : StepOf(tour), m_lastLevel(tour.SourceBuilding ? tour.SourceBuilding->level : 0) {}
  Status Update() override {
    TourManager& tours = TourManager::Instance();
    if (!TourView().AtRegion() || !tour.SourceBuilding) return Status::Failure;
    if (tour.IsBuildingUpgraded()) return Status::Success;
    if (tour.SourceBuilding->level != m_lastLevel) {
      m_lastLevel = tour.SourceBuilding->level;
      m_pendingPointAtBuilding = m_pendingPointAtUpgradeButton = true;
      tours.ResetTimout();
    }
    if (m_pendingPointAtUpgradeButton && tour.IsViewingMatchingCraftUI()) {
      tours.PointToUpgradeButton();
      m_pendingPointAtUpgradeButton = false;
      tours.ResetTimout();
    }
    if (BuildingSteps::PointOnce(m_pendingPointAtBuilding, tour.SourceBuilding)) tours.ResetTimout();
    return Status::Running;
  }
  std::int32_t m_lastLevel;
  // The building's flag starts as false because BT_PointAtCraftBuilding has just led to the
  // building and succeeded with its window open.
  bool m_pendingPointAtBuilding = false, m_pendingPointAtUpgradeButton = true;
};

struct BT_UpgradeIfNotUnlocked : BTSelector {
  explicit BT_UpgradeIfNotUnlocked(BT_CraftItemTour& tour) {
    Add<BTConditionFunc>([&tour] { return tour.IsBuildingUpgraded(); });
    Add<BT_UpgradeCraftBuilding>(tour);
  }
};

// Needed because the upgrade step succeeds by level alone, and the player may have closed the
// window meanwhile. If it is still open, this succeeds at once.
struct BT_WaitForCraftUIToOpen : StepOf<BT_CraftItemTour> {
  using StepOf::StepOf;
  Status Update() override {
    if (tour.IsViewingMatchingCraftUI()) return Status::Success;
    BuildingSteps::PointOnce(m_pendingPoint, tour.SourceBuilding);
    return Status::Running;
  }
  bool m_pendingPoint = true;
};

struct BT_ShowCraftItem : StepOf<BT_CraftItemTour> {
  using StepOf::StepOf;
  // Points at once if the window is open; the flag then keeps the Update of the same tick from
  // pointing again. Otherwise Update waits for the window.
  void Initialize() override {
    StepOf::Initialize();
    if (tour.IsViewingMatchingCraftUI()) Point();
  }
  Status Update() override {
    if (!TourView().AtRegion()) return Status::Failure;
    if (!tour.IsViewingMatchingCraftUI()) return Status::Running;
    if (!m_pointedAtItem) Point();
    return Status::Success;
  }
  void Point() {
    m_pointedAtItem = true;
    TourManager::Instance().PointToCraftButton(tour.ItemId());
  }
  bool m_pointedAtItem = false;
};

}  // namespace

BT_CraftItemTour::BT_CraftItemTour(const std::string& itemId, const BuildingPtr& sourceBuilding,
                                   const std::string& sourceBuildingConfigId)
    : BT_SourceBuildingTour(itemId, sourceBuilding, sourceBuildingConfigId) {
  if (!SourceBuildingConfig) return;
  // An existing building's own config id takes precedence over the one passed in.
  auto& next = AddCommonSteps(sourceBuilding ? sourceBuilding->buildingConfigId : sourceBuildingConfigId);
  auto& enter = next.Add<BTSequence>();
  enter.Add<BT_PointAtCraftBuilding>(*this);
  enter.Add<BT_UpgradeIfNotUnlocked>(*this);
  enter.Add<BT_WaitForCraftUIToOpen>(*this);
  enter.Add<BT_ShowCraftItem>(*this);
  enter.Add<BTAbort>();
}
