/*
 * Moves a ghost of a building over the grid, for a building that exists or for a new one. A touch
 * becomes a cell through ConfigCursorForTouchPos, and PlaceGhost records that cell in
 * m_lastCursorPos, updates the ground cover and dispatches the position to the view. At the end of
 * a drag the ghost jumps to a valid cell if it was dropped on an invalid one. The derived modes
 * show and end their own ghost and turn the last cell into a move or a placement in
 * ConfirmAndExit. Activate must have run before drags or a confirmation, because these read
 * m_lastCursorPos without checking it.
 */
#include "client/region/input/RegionGameModeDragBuilding.h"

#include <algorithm>

#include "client/fx/CurveManager.h"
#include "client/region/BuildingActions.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/GroundCoverManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/GameData.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"

using ReactiveViewLayer::Dispatcher;

static RegionPos operator+(RegionPos a, RegionPos b) { return {a.px + b.px, a.py + b.py}; }

RegionGameModeDragBuilding::RegionGameModeDragBuilding(RegionManager& regionManager,
                                                       const BuildingConfig& buildingConfig, Vector2 startTouchPos,
                                                       bool buyMissing)
    : RegionGameMode(regionManager),
      m_buildingConfig(buildingConfig),
      m_buyMissing(buyMissing),
      m_startTouchPos(startTouchPos) {}

void RegionGameModeDragBuilding::Activate() {
  RegionGameMode::Activate();
  // Otherwise PlaceGhost would take an unchanged cell for no change when the mode is activated
  // again, and would not dispatch it.
  m_lastCursorPos.reset();
  ConfigCursorForTouchPos(m_startTouchPos);
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::None, HUDCurrencyFlags::None);
}

void RegionGameModeDragBuilding::Deactivate() {
  RegionGameMode::Deactivate();
  // While the region is torn down, just the input listeners are removed; the HUD, the ghost and
  // the ground cover are left alone.
  if (m_regionManager.BeingDestroyed()) return;
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default, HUDCurrencyFlags::Region);
  EndGhost();
  if (auto* groundCover = GroundCoverManager::Instance()) groundCover->UpdateVisibility();
}

// ---- The ghost

void RegionGameModeDragBuilding::ConfigCursorForTouchPos(Vector2 touchPos) {
  // The offset keeps the ghost at the point where it was grabbed instead of centering it on the
  // finger. With an offset of (2, -1), a touch on cell (10, 10) puts the ghost on (12, 9).
  PlaceGhost(RegionViewUtils::RegionPosForBuildingAtTouchPos(m_buildingConfig, touchPos) + m_pressOffset);
}

void RegionGameModeDragBuilding::PlaceGhost(RegionPos pos) {
  // A finger moves many times within one cell, and this spares the ground cover and the view those
  // updates. An empty m_lastCursorPos equals no position, so the first call goes through.
  if (m_lastCursorPos == pos) return;
  m_lastCursorPos = pos;
  if (auto* groundCover = GroundCoverManager::Instance()) groundCover->UpdateVisibility(&m_buildingConfig, pos);
  Dispatcher::Dispatch(SetGhostBuildingPos{pos});
}

void RegionGameModeDragBuilding::ShowPos(RegionPos pos) {
  m_regionManager.MoveToPos(RegionViewUtils::MapPositionForRegionPos(pos));
}

engine::SceneObject* RegionGameModeDragBuilding::HitGhostBuilding(Vector2 pos) const {
  const RegionMapLoader* map = m_regionManager.RegionMap.Get();
  engine::SceneObject* hit = map ? map->CheckRayCollisionWithGameObject(pos) : nullptr;
  if (!hit || hit->Name() == "GhostBuilding") return hit;
  // The frame on the ground belongs to the ghost, too: "GhostGrid/inner/GridCursor".
  const engine::SceneObject* frame = hit->Name() == "GridCursor" && hit->Parent() ? hit->Parent()->Parent() : nullptr;
  return frame && frame->Name() == "GhostGrid" ? hit : nullptr;
}

// ---- Touch input

void RegionGameModeDragBuilding::InputEventDispatcher_OnPress(Vector2 pos) {
  if (const engine::SceneObject* ghost = HitGhostBuilding(pos)) {
    // Measured anew when the ghost is grabbed. A press elsewhere keeps the old offset, since a
    // drag from there moves the camera.
    m_pressOffset = RegionViewUtils::RegionPositionForMapPosition(ghost->Position() -
                                                                  RegionViewUtils::MapPositionForUIPosition(pos));
  }
  RegionGameMode::InputEventDispatcher_OnPress(pos);
}

void RegionGameModeDragBuilding::InputEventDispatcher_OnRelease(Vector2 pos) {
  m_initialPressReleased = true;
  RegionGameMode::InputEventDispatcher_OnRelease(pos);
}

void RegionGameModeDragBuilding::InputEventDispatcher_OnDragStart(Vector2 startPos, Vector2 curPos) {
  m_edgeScreenFactor = 0;
  // The finger that opened this mode is still down from the long press or the menu, so its drag
  // belongs to the ghost wherever it starts. After the first release, the ghost must be hit.
  dragOnBuilding = !m_initialPressReleased || HitGhostBuilding(startPos);
  if (!dragOnBuilding) RegionGameMode::InputEventDispatcher_OnDragStart(startPos, curPos);
}

void RegionGameModeDragBuilding::InputEventDispatcher_OnDrag(Vector2 prevPos, Vector2 curPos) {
  if (!dragOnBuilding) return RegionGameMode::InputEventDispatcher_OnDrag(prevPos, curPos);
  // The ghost goes first, because PanAtEdge tests the cell it has just reached against the bounds.
  ConfigCursorForTouchPos(curPos);
  PanAtEdge(curPos);
}

void RegionGameModeDragBuilding::InputEventDispatcher_OnDragEnd(Vector2 prevPos, Vector2 endPos) {
  if (!dragOnBuilding) return RegionGameMode::InputEventDispatcher_OnDragEnd(prevPos, endPos);
  dragOnBuilding = false;
  EndPan();
  const RegionPos droppedPos = *m_lastCursorPos;
  // When no valid cell is found, a moved building returns to its stored position, while a new one
  // gets the default position.
  const RegionPos pos = RegionViewUtils::FindValidBuildingPos(m_buildingConfig, droppedPos).value_or(FallbackPos());
  if (pos == droppedPos) return;
  PlaceGhost(pos);
  ShowPos(pos);
}

// ---- Panning at the edge of the screen

void RegionGameModeDragBuilding::PanAtEdge(Vector2 curPos) {
  constexpr float kInnerHalf = 0.3f;    // half the inner part, as a fraction of the screen
  constexpr std::int32_t kMargin = 10;  // cells around the town
  constexpr float kPanSpeed = 24;       // pixels per frame
  constexpr float kPanSpeedUp = 8;      // less at the top, where a pixel covers more ground
  const auto& region = BalanceDataFacade::Instance().Section(&BalanceData::client_config).RegionConfig;
  const RegionPos bounds =
      RegionPos(region.InitialBaseBoundsX, region.InitialBaseBoundsY) + RegionPos(kMargin, kMargin);
  const Vector2 size(engine::screen::Width(), engine::screen::Height());
  const Vector2 center = size * 0.5f, fromCenter = curPos - center;
  // How much of the way from the center to the finger lies in the inner part of the screen, along each axis. Below 1,
  // the finger is outside.
  const Vector2 insideFraction = size * kInnerHalf / glm::abs(fromCenter);
  const float fraction = std::min(insideFraction.x, insideFraction.y);
  // Written as a negation so that a NaN, as from a screen without size, also ends here. The reset
  // makes the next pan begin with a drag start and from standstill.
  if (!(fraction < 1) || !RegionViewUtils::IsBuildingWithinCustomBounds(m_buildingConfig, bounds, *m_lastCursorPos)) {
    m_edgeScreenFactor = 0;
    return;
  }
  const CurveManager& curves = CurveManager::Instance();
  const Vector2 edge = center + fromCenter * fraction;
  // The slower speed applies when the finger is above the center and the vertical axis is the one
  // that limits the fraction; in a corner the other axis may win.
  const float panSpeed = fromCenter.y > 0 && insideFraction.y <= insideFraction.x ? kPanSpeedUp : kPanSpeed;
  const Vector2 step =
      glm::normalize(fromCenter) * panSpeed * curves.BuildingPlacementEdgePanSpeed * m_edgeScreenFactor;
  // Begins the pan with a drag start, because the camera takes a drag by zero for a finger that has come to rest.
  if (m_edgeScreenFactor == 0) {
    RegionGameMode::InputEventDispatcher_OnDragStart(edge, edge);
  } else {
    // Simulates a finger pulling the ground from beyond the edge point back to it, which moves the
    // view toward the real finger. At the right edge, a step of 12 pixels is a drag of 12 to the
    // left.
    RegionGameMode::InputEventDispatcher_OnDrag(edge + step, edge);
  }
  // Builds the speed up gradually: at 2 per second and frames of 0.02 seconds, each call adds
  // 0.04, and full speed comes after 25 calls.
  m_edgeScreenFactor =
      std::min(m_edgeScreenFactor + engine::time::FrameTime() * curves.BuildingPlacementEdgeFactorPerSec, 1.f);
}

// Stops the camera immediately, unless it must glide back from beyond its bounds.
void RegionGameModeDragBuilding::EndPan() {
  GroundCameraDirector& camera = *m_regionManager.CameraDirector();
  RegionGameMode::InputEventDispatcher_OnDragEnd({}, {});
  // The bounds lie in the ground plane, hence x and z without the height.
  const engine::Vector3& lookAt = camera.CurrentLookAtPoint();
  if (camera.IsInBounds({lookAt.x, lookAt.z})) camera.StopRigCameraGlide();
}

// ---- Moving an existing building

static const BuildingConfig& ConfigOf(const BuildingData& building) {
  // The base class keeps a reference to the rules, which cannot be null. Throwing here, in the
  // initializer list, prevents a mode without rules from being created.
  const BuildingConfig* config = building.Config();
  if (!config) throw std::runtime_error("No rules for the building " + building.entityId);
  return *config;
}

RegionGameModeMoveBuilding::RegionGameModeMoveBuilding(RegionManager& regionManager, const BuildingData& building,
                                                       Vector2 startTouchPos, bool buyMissing)
    : RegionGameModeDragBuilding(regionManager, ConfigOf(building), startTouchPos, buyMissing),
      entityId_(building.entityId) {
  // Taken from where the building stands, so that it does not jump to the finger when the mode
  // starts.
  m_pressOffset = RegionViewUtils::RegionPositionForMapPosition(
      RegionViewUtils::MapPositionForBuilding(building) - RegionViewUtils::MapPositionForUIPosition(startTouchPos));
}

void RegionGameModeMoveBuilding::Activate() {
  // Turns the ghost on before the base class dispatches its first position.
  Dispatcher::Dispatch(SetBuildingGhostState{entityId_, true});
  RegionGameModeDragBuilding::Activate();
}

void RegionGameModeMoveBuilding::EndGhost() { Dispatcher::Dispatch(SetBuildingGhostState{entityId_, false}); }

void RegionGameModeMoveBuilding::ConfirmAndExit() {
  Dispatcher::Dispatch(MoveBuilding{entityId_, *m_lastCursorPos});
  Exit();
}

RegionPos RegionGameModeMoveBuilding::FallbackPos() const {
  // Looked up again by id, because the mode keeps no hold on the BuildingData it was created with.
  const auto building = BuildingStore::Instance().GetBuildingData(entityId_);
  return building ? building->pos : RegionPos();
}

// ---- Placing a new building

void RegionGameModePlaceBuilding::Activate() {
  // The base class first puts the ghost at the starting touch; the search below then replaces that
  // with a valid cell for the middle of the screen.
  RegionGameModeDragBuilding::Activate();
  const Vector2 center(engine::screen::Width() / 2, engine::screen::Height() / 2);
  const RegionPos centerPos =
      RegionViewUtils::RegionPositionForMapPosition(RegionViewUtils::MapPositionForUIPosition(center));
  const auto pos = RegionViewUtils::FindValidBuildingPos(m_buildingConfig, centerPos);
  if (!pos) {
    Exit();
    return m_regionManager.ShowPlacementError("ID_UI_BUILDING_BOUNDS");
  }
  Dispatcher::Dispatch(SetBuildingConfigGhostState{m_buildingConfig.UpgradesTo, *pos, true});
  // Dispatches nothing if the base class already chose this cell, which is why the ghost state
  // above carries the position too.
  PlaceGhost(*pos);
  // The camera stays put when the middle of the screen is itself valid.
  if (*pos != centerPos) ShowPos(*pos);
}

void RegionGameModePlaceBuilding::EndGhost() {
  Dispatcher::Dispatch(SetBuildingConfigGhostState{m_buildingConfig.id, {}, false});
}

void RegionGameModePlaceBuilding::ConfirmAndExit() {
  m_regionManager.RequestBuildingPlacement(m_buildingConfig, *m_lastCursorPos, m_buyMissing);
  Exit();
}
