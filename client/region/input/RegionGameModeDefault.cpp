/*
 * Sorts the input of the home base into taps on objects, long presses that pick up a building, and
 * drags that go to the camera, a harvest pile or both. A press clears the long press flag and a
 * completed long press sets it, which makes the tap handler ignore that touch. The choice made at
 * the start of a drag is kept in m_pile and m_movesCamera and followed until the drag ends.
 * EnableObjectInteraction switches off everything but the camera.
 */
#include "client/region/input/RegionGameModeDefault.h"

#include <algorithm>
#include <utility>

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUETapBlocker.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/HomeHUD.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/CraftEntityInfo.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/FeatureBlockerManager.h"

static RegionGameModeDefault* defaultMode = nullptr;

RegionGameModeDefault* RegionGameModeDefault::Instance() { return defaultMode; }

RegionGameModeDefault::RegionGameModeDefault(RegionManager& regionManager) : RegionGameMode(regionManager) {
  defaultMode = this;
}

RegionGameModeDefault::~RegionGameModeDefault() {
  // A newer mode may have registered itself before this one is destroyed, and its entry must
  // survive.
  if (defaultMode == this) defaultMode = nullptr;
}

void RegionGameModeDefault::Activate() {
  RegionGameMode::Activate();
  // The flag may still be set from the long press that led to another mode, and would suppress
  // taps here.
  m_longPressActive = false;
}

// ---- Taps

void RegionGameModeDefault::InputEventDispatcher_OnTap(Vector2 pos) {
  const RegionMapLoader* map = m_regionManager.RegionMap.Get();
  if (!EnableObjectInteraction || m_longPressActive || !map || map->IsTapOnCooldown()) return;
  if (NUETapBlocker::IsBlockingTaps()) return;
  const engine::Ref<engine::SceneObject> hitObject = map->CheckRayCollisionWithGameObject(pos);
  if (!hitObject) return;
  m_regionManager.NotifyGroundObjectTapped(*hitObject);
  // Checked again, because a reaction to the notification may have destroyed the object.
  if (hitObject) HomeMapController::MapObjectTapped(*hitObject);
}

// ---- Moving buildings by a long press

// Returns false while the tutorial leads the player, because moving a building would block the taps that the tutorial
// waits for. Checking the game element is not enough: between the tutorial's steps, none is blocked.
bool RegionGameModeDefault::MayMoveBuildings() const {
  return EnableObjectInteraction && !NUEUtils::IsNUEOnRails() && !NUETapBlocker::IsBlockingTaps() &&
         FeatureBlockerManager::Instance().IsElementEnabled(GameElement::MOVE_BUILDING);
}

// Follows the chain from the touched object to its CraftEntityInfo, its BuildingData and its
// rules, and returns null as soon as a link is missing. Callers can therefore treat null as
// "nothing to move here", whatever the reason.
std::shared_ptr<BuildingData> RegionGameModeDefault::GetMovableBuildingDataAtPos(Vector2 pos) const {
  const RegionMapLoader* map = m_regionManager.RegionMap.Get();
  const engine::SceneObject* hitObject = map ? map->CheckRayCollisionWithGameObject(pos) : nullptr;
  const auto* info = hitObject ? hitObject->Get<CraftEntityInfo>() : nullptr;
  if (!info) return nullptr;
  if (info->EntityKey.empty()) {
    engine::log::Warning(
        "The template of a building is used as a prop, {}: the prop must have neither a collider nor a "
        "CraftEntityInfo",
        hitObject->Path());
    return nullptr;
  }
  auto building = BuildingStore::Instance().GetBuildingData(info->EntityKey);
  if (!building) {
    engine::log::Error("BuildingData not found EntityKey={} hitObject={}", info->EntityKey, hitObject->Name());
    return nullptr;
  }
  const BuildingConfig* config = building->Config();
  // A building without rules counts as immovable.
  return config && LocalBuildingUtils::CanBuildingMove(*config) ? building : nullptr;
}

void RegionGameModeDefault::InputEventDispatcher_OnLongPressHint(Vector2 pos, float normalizedDuration) {
  // Makes the same checks as the long press itself, so that the bar does not promise a move that
  // would then not happen.
  if (MayMoveBuildings() && GetMovableBuildingDataAtPos(pos)) ShowLongPressHintUI(pos, normalizedDuration);
}

void RegionGameModeDefault::InputEventDispatcher_OnLongPress(Vector2 pos) {
  if (!MayMoveBuildings()) return;
  HideLongPressHintUI();
  // Set even if no movable building is under the finger, so that holding the finger anywhere does
  // not end in a tap.
  m_longPressActive = true;
  if (const auto building = GetMovableBuildingDataAtPos(pos)) m_regionManager.BeginBuildingMove(building, pos);
}

static toolkit::ProgressBar* LongPressBar() {
  const HomeHUD* hud = HomeHUD::Instance();
  return hud ? hud->ProgressBar() : nullptr;
}

// Shows the bar above the finger, where it is not covered, and keeps it within the screen.
void RegionGameModeDefault::ShowLongPressHintUI(Vector2 pos, float normalizedDuration) {
  static constexpr float HINT_UI_VIEWPORT_Y_OFFSET = 0.1f, HINT_UI_VIEWPORT_BORDER = 0.075f;
  toolkit::ProgressBar* bar = LongPressBar();
  const engine::Camera* camera = m_regionManager.CameraDirector()->Camera();
  const engine::Camera* uiCamera = m_regionManager.GUICamera();
  if (!bar || !camera || !uiCamera) return;
  // Viewport coordinates run from 0 to 1 across the screen, which lets the point pass from the
  // camera of the scene to that of the GUI. A finger at (0.02, 0.88) is first raised to y = 0.98
  // and then clamped to (0.075, 0.925).
  engine::Vector3 point = camera->ScreenToViewport(engine::Vector3(pos, 0));
  point.y += HINT_UI_VIEWPORT_Y_OFFSET;
  for (float* coordinate : {&point.x, &point.y})
    *coordinate = std::clamp(*coordinate, HINT_UI_VIEWPORT_BORDER, 1 - HINT_UI_VIEWPORT_BORDER);
  bar->Owner().SetPosition(uiCamera->ViewportToWorld(point));
  bar->SetValue(normalizedDuration);
  bar->Owner().SetActive(true);
}

void RegionGameModeDefault::HideLongPressHintUI() {
  if (toolkit::ProgressBar* bar = LongPressBar()) bar->Owner().SetActive(false);
}

// ---- Camera and harvest piles

void RegionGameModeDefault::InputEventDispatcher_OnPress(Vector2 pos) {
  m_longPressActive = false;
  RegionGameMode::InputEventDispatcher_OnPress(pos);
}

void RegionGameModeDefault::InputEventDispatcher_OnRelease(Vector2 pos) {
  // Covers a press that is let go before it becomes a long one.
  HideLongPressHintUI();
  RegionGameMode::InputEventDispatcher_OnRelease(pos);
}

void RegionGameModeDefault::InputEventDispatcher_OnDragStart(Vector2 startPos, Vector2 curPos) {
  HideLongPressHintUI();
  // There are three outcomes. A collectible pile takes the drag alone and the camera stays still;
  // a pile that is merely touched gets the drag along with the camera; without a pile, the camera
  // has the drag to itself.
  m_pile = EnableObjectInteraction ? HarvestPileView::FindCollectible(startPos, curPos) : nullptr;
  m_movesCamera = !m_pile;
  if (m_movesCamera && EnableObjectInteraction) m_pile = HarvestPileView::FindTouched(startPos, curPos);
  if (m_pile) m_pile->Pile->DragStart(startPos, curPos);
  if (m_movesCamera) RegionGameMode::InputEventDispatcher_OnDragStart(startPos, curPos);
}

void RegionGameModeDefault::InputEventDispatcher_OnDrag(Vector2 prevPos, Vector2 curPos) {
  // The camera's share does not depend on the pile, so the drag goes on for the camera if the pile
  // disappears on the way.
  if (m_pile) m_pile->Pile->DragInput(prevPos, curPos);
  if (m_movesCamera) RegionGameMode::InputEventDispatcher_OnDrag(prevPos, curPos);
}

void RegionGameModeDefault::InputEventDispatcher_OnDragEnd(Vector2 prevPos, Vector2 endPos) {
  m_pile = nullptr;
  // The camera gets the end of a drag just when it got the start. The exchange also restores the
  // default for the next gesture.
  if (std::exchange(m_movesCamera, true)) RegionGameMode::InputEventDispatcher_OnDragEnd(prevPos, endPos);
}

void RegionGameModeDefault::InputEventDispatcher_OnTwoPress(Vector2 p1, Vector2 p2) {
  m_longPressActive = false;
  RegionGameMode::InputEventDispatcher_OnTwoPress(p1, p2);
}
