/*
 * Translates between grid cells, ground and screen, decides where a building may stand, and sends
 * harvested items flying to their counter. Conversions go through MapPositionForRegionPos and its
 * inverse, with half a building's size added or taken off to get from corner to center and back.
 * Placement checks meet in IsBuildingEncroaching, which joins the bounds, the blockers and the
 * other buildings; moving a building and searching for a free spot both ask it. The harvest checks
 * build on RegionHarvestUtils, and the icons need the rack, the doober manager and the text
 * container to exist.
 */
#include "client/region/data/RegionViewUtils.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Time.h"
#include "client/fx/CurveManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/region/harvest/CollectionTargetRack.h"
#include "client/region/harvest/HarvesterPopup.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/BuildingBlockerManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RegionGrid.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/RequirementUtils.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/world/camera/CameraUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/core/Saturate.h"

// Refers to the shared config, so anyone who wants other bounds has to copy it first, as
// IsBuildingWithinCustomBounds does.
static const ClientConfig::RegionConfig& BuildableRegion() {
  return BalanceDataFacade::Instance().Section(&BalanceData::client_config).RegionConfig;
}

// Adds in 64 bits, so a cell near the 32-bit limit cannot overflow before it is clamped. `end`
// itself is a possible result: cell 3 with offset -5 gives 0, and cell 38 with offset 5 and end 40
// gives 40.
static std::int32_t ShiftAndClamp(std::int64_t cell, std::int32_t offset, std::int32_t end) {
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(cell + offset, 0, end));
}

engine::Vector3 RegionViewUtils::MapPositionForRegionPos(RegionPos pos) {
  // The grid's y runs along the world's z: cell (3, 4) lies at (6, 0, 8).
  return WORLD_UNITS_PER_REGION_POS_UNIT * engine::Vector3(pos.px, 0, pos.py);
}

// Finds the nearest cell corner, not the cell that contains the point: x = 7.8 gives 3.9 and so
// cell 4, although cell 3 reaches from 6 to 8. Callers that place a building subtract half its
// size first.
RegionPos RegionViewUtils::RegionPositionForMapPosition(const engine::Vector3& position) {
  const auto toCell = [](float coordinate) {  // halves round to the even cell
    return engine::Saturate<std::int32_t>(std::nearbyint(coordinate / WORLD_UNITS_PER_REGION_POS_UNIT));
  };
  return {toCell(position.x), toCell(position.z)};
}

engine::Vector3 RegionViewUtils::MapPositionForBuilding(const BuildingConfig& config, RegionPos gridPos) {
  // A building of 3 by 3 cells at (4, 4) has its corner at (8, 0, 8) and its center at (11, 0,
  // 11).
  return MapPositionForRegionPos(gridPos) + MapPositionForRegionPos(RegionGrid::SizeOf(config)) * 0.5f;
}

engine::Vector3 RegionViewUtils::MapPositionForBuilding(const BuildingData& building) {
  const BuildingConfig* config = building.Config();
  // Without a row the size is unknown, so the result is the corner instead of the center.
  return config ? MapPositionForBuilding(*config, building.pos) : MapPositionForRegionPos(building.pos);
}

engine::Vector3 RegionViewUtils::MapPositionForBuildingClass(std::string_view buildingClass) {
  const auto buildings = LocalBuildingUtils::GetBuildingsOfClass(buildingClass);
  return buildings.empty() ? engine::Vector3(0) : MapPositionForBuilding(*buildings.front());
}

engine::Vector3 RegionViewUtils::MapPositionForUIPosition(engine::Vector2 screenPos) {
  // Stays at the origin if there is no active director or camera, which the caller cannot tell
  // from a real hit there.
  engine::Vector3 position(0);
  const GroundCameraDirector* director = RegionManager::ActiveCameraDirector();
  if (director && director->Camera()) {
    CameraUtils::ScreenToPlanePosition(*director->Camera(), screenPos, director->GetCollidePlane(), position);
  }
  return position;
}

RegionPos RegionViewUtils::RegionPosForBuildingAtTouchPos(const BuildingConfig& config, engine::Vector2 screenPos) {
  // Reverses MapPositionForBuilding. Half the size has to go before the rounding: a touch at (11,
  // 0, 11) with a building of 3 by 3 cells gives (8, 0, 8) and so cell (4, 4).
  return RegionPositionForMapPosition(MapPositionForUIPosition(screenPos) -
                                      MapPositionForRegionPos(RegionGrid::SizeOf(config)) * 0.5f);
}

bool RegionViewUtils::IsBuildingWithinBuildableRegion(const BuildingConfig& config, RegionPos pos) {
  return RegionGrid::IsWithin(BuildableRegion(), config, pos);
}

bool RegionViewUtils::IsBuildingWithinCustomBounds(const BuildingConfig& config, RegionPos customBounds,
                                                   RegionPos pos) {
  // A copy, because the bounds are overwritten below and the config is shared. The region's other
  // settings stay in force.
  ClientConfig::RegionConfig region = BuildableRegion();
  region.InitialBaseBoundsX = customBounds.px;
  region.InitialBaseBoundsY = customBounds.py;
  return RegionGrid::IsWithin(region, config, pos);
}

bool RegionViewUtils::IsBuildingIntersectingBuilding(const BuildingData& building, const BuildingConfig& otherConfig,
                                                     RegionPos otherPos, std::int32_t buffer) {
  const BuildingConfig* config = building.Config();
  if (!config) return false;
  const RegionPos size = RegionGrid::SizeOf(*config);
  // Growing both buildings by `buffer` on each side is the same as growing one of them by twice
  // that. With a buffer of 1, a building at 10 that is 3 cells wide is tested as 7 cells starting
  // at 8.
  return RegionGrid::DoOverlap({building.pos.px - 2 * buffer, building.pos.py - 2 * buffer},
                               {size.px + 4 * buffer, size.py + 4 * buffer}, otherPos, RegionGrid::SizeOf(otherConfig));
}

bool RegionViewUtils::IsBuildingIntersectingAnyBuilding(const BuildingConfig& config, RegionPos pos) {
  const auto state = BuildingStore::Instance().GetState();
  // Goes through the buildings of the home base, while the store only supplies the one being
  // moved. That one is recognized by pointer, so both must share the same objects.
  return std::ranges::any_of(LocalPlayerUtils::HomeBase()->buildingData, [&](const auto& building) {
    return building != state->ghostedBuilding &&
           IsBuildingIntersectingBuilding(*building, config, pos, INTER_BUILDING_BUFFER_SPACING) &&
           building->buildingConfigId != config.id;
  });
}

bool RegionViewUtils::IsRectIntersectingBuilding(const BuildingConfig& config, RegionPos buildingPos, RegionPos rectPos,
                                                 RegionPos rectSize, std::int32_t /*buffer*/) {
  return RegionGrid::DoOverlap(rectPos, rectSize, buildingPos, RegionGrid::SizeOf(config));
}

bool RegionViewUtils::IsRectIntersectingAnyBuilding(const engine::Rect& cells) {
  const RegionPos pos(engine::Saturate<std::int32_t>(cells.x), engine::Saturate<std::int32_t>(cells.y));
  const RegionPos size(engine::Saturate<std::int32_t>(cells.width), engine::Saturate<std::int32_t>(cells.height));
  const auto state = BuildingStore::Instance().GetState();
  return std::ranges::any_of(state->buildings, [&](const auto& building) {
    // A building that is being moved is treated like one without a row: neither can overlap
    // anything.
    const BuildingConfig* config = building == state->ghostedBuilding ? nullptr : building->Config();
    return config && IsRectIntersectingBuilding(*config, building->pos, pos, size, INTER_BUILDING_BUFFER_SPACING);
  });
}

bool RegionViewUtils::CanMoveBuildingToPos(std::string_view buildingConfigId, RegionPos newPos) {
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(buildingConfigId, /*allowInvalid=*/false);
  // An id without a row can never be moved.
  return config && !IsBuildingEncroaching(*config, newPos);
}

bool RegionViewUtils::IsBuildingEncroaching(const BuildingConfig& config, RegionPos pos) {
  const auto* blockers = BuildingBlockerManager::Instance();
  // The checks stop at the first obstacle, so the loop over all buildings runs last and only for
  // positions inside the region. Without a blocker manager nothing counts as blocked.
  return !IsBuildingWithinBuildableRegion(config, pos) ||
         (blockers && blockers->IsBuildingIntersectingAnyBlocker(config, pos)) ||
         IsBuildingIntersectingAnyBuilding(config, pos);
}

// Searches ring by ring, each from its lower left corner, column by column. Rings reach one cell further to the lower
// left than to the upper right. Positions outside the region are clamped to its edge.
std::optional<RegionPos> RegionViewUtils::FindValidBuildingPos(const BuildingConfig& config, RegionPos centerPos) {
  constexpr std::int32_t kMaxRings = 200;
  // Handles the center on its own, so a free center costs a single check. The first ring still
  // covers it again.
  if (!IsBuildingEncroaching(config, centerPos)) return centerPos;
  const ClientConfig::RegionConfig& region = BuildableRegion();
  // Ring r covers a square 2r cells wide and adds 8r - 4 positions: 4 for the first ring, 12 for
  // the second. The region's width ends the search too, so with a width of 40 the last ring is 39.
  for (std::int32_t ring = 1; ring <= kMaxRings && ring < region.InitialBaseBoundsX; ++ring) {
    for (std::int32_t x = -ring; x < ring; ++x) {
      // In the inner columns only the ends are new; the previous ring covered the rest.
      const bool isOuterColumn = x == -ring || x == ring - 1;
      // The step in an inner column jumps from the lowest cell straight to the highest: for ring
      // 3, y is -3, then 2, and the next step leaves the loop.
      for (std::int32_t y = -ring; y < ring; y += isOuterColumn ? 1 : 2 * ring - 1) {
        // Clamping can yield the same edge position several times, which costs time but does not
        // change the result. A building that would stick out at the edge is still rejected by the
        // check below.
        const RegionPos pos(ShiftAndClamp(centerPos.px, x, region.InitialBaseBoundsX),
                            ShiftAndClamp(centerPos.py, y, region.InitialBaseBoundsY));
        if (!IsBuildingEncroaching(config, pos)) return pos;
      }
    }
  }
  return std::nullopt;
}

std::shared_ptr<BuildingData> RegionViewUtils::GetUpgradingBuilding() {
  const auto state = BuildingStore::Instance().GetState();
  return engine::FindIf(state->buildings, [](const auto& building) { return building->IsUpgrading(); });
}

bool RegionViewUtils::ShouldShowPick(const BuildingData& building) {
  const HarvesterConfig* config = RegionHarvestUtils::GetHarvesterConfig(&building);
  if (!config || !building.harvestData) return false;
  // Both times are cut to whole seconds before they are subtracted, and the wait must be exceeded,
  // not just reached. With a wait of 60 seconds and a harvest at 1900 ms, 61950 ms gives 61 - 1 =
  // 60, which is not enough; the result turns true at 62000 ms.
  return Hux::Time::NowMS() / 1000 - building.harvestData->lastHarvestTime / 1000 > config->TimeUntilPick;
}

bool RegionViewUtils::IsHarvestReady(const BuildingData& building) {
  // The cheap test on time goes first, because CanCollect looks the building up again and computes
  // a whole harvest.
  return ShouldShowPick(building) && RegionHarvestUtils::CanCollect(building);
}

// ---- Harvested items

void RegionViewUtils::RecordTapPosition(const BuildingData& building) {
  const engine::SceneObject* object = RegionGameObjectStore::Instance().Get(building.entityId);
  const GroundCameraDirector* director = RegionManager::ActiveCameraDirector();
  const engine::Camera* uiCamera = CameraUtils::UICamera();
  // If any part is missing, the position of the previous tap stays in place.
  if (!object || !director || !director->Camera() || !uiCamera) return;
  // The two cameras see different worlds, so the screen is the common ground: the region's camera
  // projects onto it, and the UI camera leads back from it. The depth is dropped on the way.
  const engine::Vector3 onScreen = director->Camera()->WorldToScreen(object->Position());
  DooberManager::LastTappedWorldUiPos = uiCamera->ScreenToWorld({onScreen.x, onScreen.y, 0});
}

void RegionViewUtils::SpawnDoobers(const std::string& item, std::int32_t amount, const engine::Vector3& uiWorldPos,
                                   float scaleMultiplier) {
  const CurveManager& curves = CurveManager::Instance();
  // The spread grows with the amount up to a limit: at 10 degrees per item and a range of 90, 5
  // items spread over 50 degrees and 20 items over 90.
  const float angle = std::min(curves.dr_anglePerItem * static_cast<float>(amount), curves.dr_angleRange);
  if (amount > 0) SpawnHarvestItemDoober(uiWorldPos, item, amount, angle, 0, scaleMultiplier);
}

void RegionViewUtils::SpawnHarvestItemDoober(const engine::Vector3& uiWorldPos, const std::string& itemId,
                                             std::int32_t count, float angleRange, float angleOffset,
                                             float scaleMultiplier) {
  constexpr int kMaxDoobers = 10;
  constexpr float kDelayStepSeconds = 0.005f, kMaxExtraDelaySeconds = 0.05f;
  const CurveManager& curves = CurveManager::Instance();
  auto* rack = CollectionTargetRack::Instance();
  auto* doobers = DooberManager::Instance();
  const auto* texts = FloatingTextManager::Instance();
  // Leaves before anything is queued, so the rack is not told of the items either when one of
  // these is missing.
  if (!rack || !doobers || !texts) return;
  engine::SceneObject& container = *texts->GetContainer();
  // Measured in half screen heights, so the timing that is based on it does not depend on the size
  // of the UI.
  const float travelDistance = glm::distance(engine::Vector2(uiWorldPos), engine::Vector2(rack->Owner().Position())) /
                               ScreenRatioManager::Instance().uiHalfHeight();
  // The rack gets the full count in one call, however few icons fly, and answers with the place
  // they fly to. The time passed along grows with the distance: 0.3 fixed and 0.4 per unit make
  // 0.9 for a distance of 1.5.
  const engine::Vector3 target = container.ToLocal(
      rack->QueueDelta(DooberManager::GetCollectionSpriteName(itemId), count,
                       curves.dr_explosionDurationFudge + travelDistance * curves.dr_movementDurationFudge));
  // While the popup is open, the icons start at the container's origin and `uiWorldPos` only
  // affects the timing.
  const engine::Vector3 start = HarvesterPopup::IsOpen() ? engine::Vector3(0) : container.ToLocal(uiWorldPos);

  const auto [small, medium, large] = DooberManager::GetDooberAmounts(count);
  // The cap cuts the small icons first, because the loop hands out sizes from large to small: 3
  // large, 4 medium and 8 small become 3, 4 and 3.
  const int dooberCount = std::min(small + medium + large, kMaxDoobers);
  for (int i = 0; i < dooberCount; ++i) {
    // The icons leave one after the other, with a random part on top so that they do not look
    // evenly spaced. The tenth one waits 0.045 seconds plus up to 0.05 more.
    const float delay = curves.dr_sitDelay + static_cast<float>(i) * kDelayStepSeconds +
                        engine::random::Range(0.f, kMaxExtraDelaySeconds);
    auto* doober = doobers->SpawnDoober(
        start, container, {itemId, /*count=*/1, /*hideBackground=*/true, DooberManager::PrefabType::Texture},
        {target, angleRange, angleOffset, delay, DooberManager::DooberMotionFlavor::Region,
         DooberManager::DooberTrail::Trail});
    float size = curves.dr_scaleSmall;
    if (i < large) {
      size = curves.dr_scaleLarge;
    } else if (i < large + medium) {
      size = curves.dr_scaleMedium;
    }
    const float variance = engine::random::Range(-curves.dr_scaleVariance, curves.dr_scaleVariance);
    // A variance of 0.1 makes each icon between 0.9 and 1.1 times its size.
    doober->SetLocalScale(engine::Vector3(size * scaleMultiplier * (1 + variance)));
  }
}

// ---- Armies

bool RegionViewUtils::IsSlotUnlockable(std::string_view slotId) {
  const UnlocksConfig* slot = RulesFacade::Instance().GetUnlocksConfig(slotId);
  // An unknown slot and one that is already unlocked both give false. The player must also be able
  // to pay, not just meet the requirements.
  return slot && !LocalPlayerUtils::IsUnlocked(slotId) && RequirementUtils::FulfillsRequirementsAndCosts(*slot);
}

bool RegionViewUtils::ShouldUnlockSlot1Perch() { return IsSlotUnlockable(BySide("slot1", "slot1_Kovant")); }
