/*
 * Provides the lookups and steps that tours use to guide a player to a building or through the
 * construction of a new one. The lookups turn config ids into rows and entity ids into buildings,
 * and report a miss as null. The build sequence opens the menu, points at an option, and waits
 * until the building is in BuildingStore. Each of these three steps resets the tour's timeout when
 * it starts and fails once the player leaves the region.
 */
#include "client/progression/tours/BuildingSteps.h"

#include "client/progression/tours/PlaceTours.h"
#include "client/progression/tours/TourSteps.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/BuildingData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/SectorHUDButtons.h"
#include "client/ui/hud/WindowHeader.h"

const BuildingConfig* BuildingSteps::FindRow(std::string_view configId) {
  // An unknown id is an expected case and gives null, so callers must test the result before they
  // add steps for it.
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(configId, /*allowInvalid=*/true);
  if (!config) engine::log::Warning("Cannot guide the player to the unknown building \"{}\"", configId);
  return config;
}

bool BuildingSteps::IsOfType(std::string_view configId, std::string_view buildingType) {
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(configId, /*allowInvalid=*/true);
  // An unknown id counts as a different type. Unlike in FindRow, this is not logged.
  return config && config->BuildingType == buildingType;
}

std::shared_ptr<BuildingData> BuildingSteps::FindBuilding(const std::string& entityId, std::string_view fieldName) {
  auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
  if (!building) {
    engine::log::Warning("Error. {} null. Could not find an instance of BuildingData with entityId={}", fieldName,
                         entityId);
  }
  return building;
}

bool BuildingSteps::IsViewingWindowOf(std::string_view buildingType) {
  const WindowHeader* header = WindowHeader::Instance();
  // The header may exist while its bar is hidden, so the visibility flag is tested as well as the
  // building type.
  return header && MenuStore::Instance().GetState()->IsFlagSet(HUDVisibilityFlags::WindowHeaderBar) &&
         header->GetUpgradeBuildingType() == buildingType;
}

bool BuildingSteps::PointOnce(bool& isPending, const std::shared_ptr<BuildingData>& building, bool wantsPointer) {
  // Made to be called on every tick: the flag stays set until pointing is possible, and later
  // calls do nothing. The building must not be null by then, because its entity id is read without
  // a test.
  if (!isPending || !TourView().CanPointAtRegionObjects()) return false;
  TourManager::Instance().PointToBuilding(building->entityId, wantsPointer);
  isPending = false;
  return true;
}

// ---- The build menu

void BT_PointAtBuildUIIfNotOpen::Initialize() { TourManager::Instance().ResetTimout(); }

BTBehavior::Status BT_PointAtBuildUIIfNotOpen::Update() {
  if (!TourView().AtRegion()) return Status::Failure;
  // Comes before the pointing, so a menu that is already open needs no pointer at its button.
  if (TourView().CurrentState().View == ReactiveViewLayer::ViewState::ViewMode::BuildingUI) return Status::Success;
  // The button is tried again on each tick until the manager reports success, and then left alone.
  if (!m_pointedAtBuildButton) m_pointedAtBuildButton = TourManager::Instance().PointToBuildButton();
  return Status::Running;
}

namespace {

class BT_PointAtBuildOption : public BTBehavior {
 public:
  explicit BT_PointAtBuildOption(std::string buildingConfigId) : buildingConfigId(std::move(buildingConfigId)) {}
  void Initialize() override {
    TourManager::Instance().ResetTimout();
    // Points when the step starts, not in Update, so it happens once per run. Update succeeds on
    // its first tick in the region and hands over to the wait for the building.
    TourManager::Instance().PointToBuildOption(buildingConfigId);
  }
  Status Update() override { return TourView().AtRegion() ? Status::Success : Status::Failure; }

 private:
  const std::string buildingConfigId;
};

class BT_WaitForBuildingBuilt : public BTBehavior {
 public:
  explicit BT_WaitForBuildingBuilt(std::string buildingConfigId) : isBuilt(std::move(buildingConfigId)) {}
  void Initialize() override { TourManager::Instance().ResetTimout(); }
  Status Update() override {
    if (!TourView().AtRegion()) return Status::Failure;
    // An unmet condition means "keep waiting" here. That is why the condition is a member and not
    // a child of the sequence, where it would count as a failure.
    return isBuilt.MeetsCondition() ? Status::Success : Status::Running;
  }

 private:
  BT_BuildingBuilt isBuilt;
};

}  // namespace

bool BT_BuildingBuilt::MeetsCondition() {
  return BuildingStore::Instance().GetBuildingDataByBuildingConfigId(buildingConfigId) != nullptr;
}

BT_BuildIfNotAlreadyBuilt::BT_BuildIfNotAlreadyBuilt(const std::string& buildingConfigId) {
  Add<BT_AtRegion>();
  // The condition is inverted, so the sequence fails here if the row exists, and a selector around
  // it can go on to its next child.
  Add<BT_Not>(std::make_unique<BT_BuildingBuilt>(buildingConfigId));
  Add<BT_BuildBuildingSequence>(buildingConfigId);
}

BT_BuildBuildingSequence::BT_BuildBuildingSequence(const std::string& buildingConfigId) {
  const BuildingConfig* config = BuildingSteps::FindRow(buildingConfigId);
  // An unknown id also leaves `first` null, so the one test below covers both a missing row and a
  // type without a first building.
  const BuildingConfig* first =
      config ? RulesFacade::Instance().GetFirstBuilding(config->BuildingType, config->Faction) : nullptr;
  if (!first) {  // the player can't build this type
    Add<BTAbort>();
    return;
  }
  Add<BT_PointAtBuildUIIfNotOpen>();
  Add<BT_PointAtBuildOption>(first->id);
  // Uses the first row again, not the requested one, because a new building starts there. If the
  // row for level 3 was requested, waiting for that row would go on after the building was placed.
  Add<BT_WaitForBuildingBuilt>(first->id);
}
