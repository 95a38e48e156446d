/*
 * Guides the player to build a building or to raise it to a level. The constructor looks up the
 * building and puts together a tree of steps, which read the tour's `Building` and flags anew at
 * each tick. If there is no building yet, `OnNewBuilding` fills it in while a step waits. When a
 * step such as the wait for construction succeeds, the tree starts over and takes another branch,
 * until a BTAbort ends the tour.
 */
#include "client/progression/tours/BT_BuildOrUpgradeBuildingTour.h"

#include "client/progression/tours/BuildingSteps.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/progression/tours/TourSteps.h"
#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/windows/BuildingUpgradePopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"

using BuildOrUpgrade = BT_BuildOrUpgradeBuildingTour;

// ---- Conditions

bool BuildOrUpgrade::IsBuildingUnfinished() const { return Building && Building->level == 0; }

// Below a required level of 2, any building will do, even an unfinished one at level 0. With 3
// required, level 2 gives false and level 3 true.
bool BuildOrUpgrade::BuildingUpgradedToRequiredLevel() const {
  return Building && (BuildingRequiredLevel < 2 || Building->level >= BuildingRequiredLevel);
}

bool BuildOrUpgrade::IsViewingMatchingBuildingUpgradeUI() const {
  return BuildingSteps::IsViewingWindowOf(BuildingType);
}

// ---- Steps

namespace {

struct BT_Building_PointAtBuildOption : StepOf<BuildOrUpgrade> {
  using StepOf::StepOf;
  void Initialize() override {
    StepOf::Initialize();
    TourManager::Instance().PointToBuildOption(tour.BuildingFirstConfig->id);
  }
  Status Update() override { return TourView().AtRegion() ? Status::Success : Status::Failure; }
};

struct BT_Building_WaitForBuildingPlaced : StepOf<BuildOrUpgrade> {
  using StepOf::StepOf;
  Status Update() override {
    if (!TourView().AtRegion()) return Status::Failure;
    return tour.IsBuildingPlaced() ? Status::Success : Status::Running;
  }
};

struct BT_Building_BuildBuildingSequence : BTSequence {
  explicit BT_Building_BuildBuildingSequence(BuildOrUpgrade& tour) {
    Add<BT_AtRegion>();
    Add<BT_PointAtBuildUIIfNotOpen>();
    Add<BT_Building_PointAtBuildOption>(tour);
    Add<BT_Building_WaitForBuildingPlaced>(tour);
    // With ForceBuildUi the build branch is open even when a building exists, so without the abort
    // the tour would start over and point at the build menu again.
    if (tour.ForceBuildUi) Add<BTAbort>();
  }
};

// Waits for level 1. Its success makes the tour start over, and as the building is no longer
// unfinished, the upgrade branch comes next.
struct BT_Build_PointToUnfinishedBuilding : NodeOf<BuildOrUpgrade> {
  using NodeOf::NodeOf;
  void Initialize() override {
    if (!tour.Building) return;
    TourManager::Instance().ResetTimout();
    TourManager::Instance().PointToBuilding(tour.Building->entityId);
  }
  Status Update() override {
    if (!tour.Building) return Status::Failure;
    return tour.Building->level > 0 ? Status::Success : Status::Running;
  }
};

struct BT_Building_PointAtBuilding : StepOf<BuildOrUpgrade> {
  using StepOf::StepOf;
  Status Update() override {
    if (!TourView().AtRegion() || !tour.Building) return Status::Failure;
    if (tour.IsViewingMatchingBuildingUpgradeUI()) return Status::Success;
    BuildingSteps::PointOnce(m_pendingValidViewState, tour.Building);
    return Status::Running;
  }
  bool m_pendingValidViewState = true;
};

// Shows how to upgrade the building, and shows it again after each new level.
struct BT_Building_UpgradeBuilding : StepOf<BuildOrUpgrade> {
  // The level is taken when the tree is built, and is 0 without a building. If a building is then
  // placed and finished before this step first runs, 1 differs from 0, and Update also points at
  // the building.
  explicit BT_Building_UpgradeBuilding(BuildOrUpgrade& tour)
      : StepOf(tour), m_lastLevel(tour.Building ? tour.Building->level : 0) {}
  Status Update() override {
    TourManager& tours = TourManager::Instance();
    if (!TourView().AtRegion() || !tour.Building) return Status::Failure;
    // ForcePointAtUpgradeButton keeps the step going at a sufficient level until the button has
    // been pointed at, which clears the flag below. The next tick then succeeds.
    if (tour.BuildingUpgradedToRequiredLevel() && !tour.ForcePointAtUpgradeButton) return Status::Success;
    if (tour.Building->level != m_lastLevel) {
      m_lastLevel = tour.Building->level;
      m_pendingPointAtBuilding = m_pendingPointAtUpgradeButton = m_pendingPointAtBigUpgradeButton = true;
      tours.ResetTimout();
    }
    if (m_pendingPointAtUpgradeButton && tour.IsViewingMatchingBuildingUpgradeUI() && tours.PointToUpgradeButton()) {
      m_pendingPointAtUpgradeButton = tour.ForcePointAtUpgradeButton = false;
      tours.ResetTimout();
    }
    if (BuildingUpgradePopup::IsOpen() && !m_pendingPointAtUpgradeButton && m_pendingPointAtBigUpgradeButton &&
        tours.PointToBuildingUpgradePopupUpgradeButton()) {
      m_pendingPointAtBigUpgradeButton = false;
      tours.ResetTimout();
    }
    if (BuildingSteps::PointOnce(m_pendingPointAtBuilding, tour.Building)) tours.ResetTimout();
    return Status::Running;
  }
  std::int32_t m_lastLevel;
  bool m_pendingPointAtBuilding = false, m_pendingPointAtUpgradeButton = true, m_pendingPointAtBigUpgradeButton = true;
};

// The condition succeeds at a sufficient level, and the selector then skips the upgrade step. With
// ForcePointAtUpgradeButton it is left out, or a building of sufficient level would not get its
// button shown.
struct BT_Building_UpgradeIfNotAtRequiredLevel : BTSelector {
  explicit BT_Building_UpgradeIfNotAtRequiredLevel(BuildOrUpgrade& tour) {
    if (!tour.ForcePointAtUpgradeButton) {
      Add<BTConditionFunc>([&tour] { return tour.BuildingUpgradedToRequiredLevel(); });
    }
    Add<BT_Building_UpgradeBuilding>(tour);
  }
};

struct BT_Building_EnterBuildingSequence : BTSequence {
  explicit BT_Building_EnterBuildingSequence(BuildOrUpgrade& tour) {
    // If the level was too low at the start, reaching it makes this condition fail, and the parent
    // selector goes on to its BTAbort. If it was high enough from the start, the check would end
    // the tour before the building was shown.
    if (!tour.StartedAtCorrectLevel) {
      Add<BTConditionFunc>([&tour] { return !tour.BuildingUpgradedToRequiredLevel(); });
    }
    Add<BT_Building_PointAtBuilding>(tour);
    Add<BT_Building_UpgradeIfNotAtRequiredLevel>(tour);
    Add<BTAbort>();
  }
};

// Tries in turn to build, to wait for construction and to upgrade. If all three branches fail, for
// example because the player has left the region, the BTAbort ends the tour.
struct BT_Building_ShowBuildingInRegion : BTSelector {
  explicit BT_Building_ShowBuildingInRegion(BuildOrUpgrade& tour) {
    auto& build = Add<BTSequence>();
    build.Add<BT_AtRegion>();
    build.Add<BTConditionFunc>([&tour] { return !tour.IsBuildingPlaced() || tour.ForceBuildUi; });
    build.Add<BT_Building_BuildBuildingSequence>(tour);
    auto& wait = Add<BTSequence>();
    wait.Add<BT_AtRegion>();
    wait.Add<BTConditionFunc>([&tour] { return tour.IsBuildingUnfinished(); });
    wait.Add<BT_Build_PointToUnfinishedBuilding>(tour);
    Add<BT_Building_EnterBuildingSequence>(tour);
    Add<BTAbort>();
  }
};

}  // namespace

// ---- The tour

BuildOrUpgrade::BT_BuildOrUpgradeBuildingTour(const std::string& buildingConfigId, bool forceBuildUi,
                                              bool forcePointAtUpgradeButton)
    : BuildingConfigId(buildingConfigId),
      ForceBuildUi(forceBuildUi),
      ForcePointAtUpgradeButton(forcePointAtUpgradeButton) {
  engine::log::Info("BuildingConfigId= {}", buildingConfigId);
  BuildingConfig = BuildingSteps::FindRow(buildingConfigId);
  if (!BuildingConfig) return;
  BuildingType = BuildingConfig->BuildingType;
  BuildingRequiredLevel = BuildingConfig->Level;
  BuildingFirstConfig = RulesFacade::Instance().GetFirstBuilding(BuildingType, BuildingConfig->Faction);
  Building = LocalBuildingUtils::GetHighestLevelBuildingOfType(BuildingType);
  StartedAtCorrectLevel = BuildingUpgradedToRequiredLevel();
  if (Building) {
    engine::log::Info("Building NOT null. GetHighestLevelBuildingOfType for BuildingType: {} Found {}", BuildingType,
                      Building->buildingConfigId);
  } else {
    engine::log::Info("Building null. Adding listener for onNewBuilding");
    Listen<BaseManager>(&BaseManager::onNewBuilding, &BuildOrUpgrade::OnNewBuilding);
  }
  // BT_Building_PointAtBuildOption reads the id of BuildingFirstConfig without a null check, so
  // the build branch must not run without it. Returning leaves the tour without children: its tick
  // gives Invalid, and Terminate stops the listener.
  if ((!Building || ForceBuildUi) && !BuildingFirstConfig) {
    engine::log::Warning("BT_Building_PointAtBuildOption GetFirstBuilding failed with BuildingType={} Faction={}",
                         BuildingType, BuildingConfig->Faction);
    return;
  }

  Add<BT_ComeToRegion>();
  auto& show = Add<BTSequence>();
  show.Add<BT_AtRegion>();
  show.Add<BT_Building_ShowBuildingInRegion>(*this);
  Add<BT_Building_UpgradeIfNotAtRequiredLevel>(*this);
}

// After Success or Failure the tour starts over and may still need to hear of the new building, so
// the listener stays.
void BuildOrUpgrade::Terminate(Status status) {
  if (status == Status::Abort || status == Status::Invalid) StopListening();
}

void BuildOrUpgrade::OnNewBuilding(const std::string& configId, const std::string& entityId) {
  engine::log::Info("{}", std::string(95, '~'));
  engine::log::Info("~~~~ OnNewBuilding configId: {}, entityId: {}", configId, entityId);
  if (!BuildingSteps::IsOfType(configId, BuildingType)) return engine::log::Info("Not a match. Returning.");
  Building = BuildingSteps::FindBuilding(entityId, "Building");
}
